/*
 * Hebrew wording for the prompts before leaving the game or a match.
 */
import type { Translation } from "../../translation";
import type { BACK_TEXTS as ENGLISH } from "../en/back";

/**
 * One Hebrew word serves for both game and match, so the exit and leave prompts differ mainly by
 * their verbs; keep those distinct when rewording.
 */
export const BACK_TEXTS: Translation<typeof ENGLISH> = {
  "back.exitTitle": "יציאה מהמשחק",
  "back.exitBody": "לצאת מהמשחק?",
  "back.cancel": "ביטול",
  "back.exitConfirm": "יציאה",
  "back.leaveBody": "לעזוב את המשחק ולחזור ללובי?",
  "back.liveNote": "המשחק ממשיך בזמן שהחלון פתוח.",
  "back.resume": "להמשיך לשחק",
  "back.leaveConfirm": "לעזוב",
  "back.pausedTitle": "המשחק בהפסקה",
  "back.liveTitle": "המשחק בעיצומו",
  "back.leaveTitle": "עזיבת המשחק",
};
