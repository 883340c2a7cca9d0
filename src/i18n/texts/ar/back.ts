/*
 * Arabic wording for the questions asked before the game is closed or a match is left.
 */
import type { Translation } from "../../translation";
import type { BACK_TEXTS as ENGLISH } from "../en/back";

/**
 * A paused match and a running one have titles of their own; `back.liveNote` warns that play goes
 * on while the window is open.
 */
export const BACK_TEXTS: Translation<typeof ENGLISH> = {
  "back.exitTitle": "الخروج من اللعبة",
  "back.exitBody": "هل تريد الخروج من اللعبة؟",
  "back.cancel": "إلغاء",
  "back.exitConfirm": "خروج",
  "back.leaveBody": "هل تغادر المباراة وتعود إلى الردهة؟",
  "back.liveNote": "المباراة مستمرة وهذه النافذة مفتوحة.",
  "back.resume": "تابع اللعب",
  "back.leaveConfirm": "غادر",
  "back.pausedTitle": "إيقاف مؤقت",
  "back.liveTitle": "المباراة جارية",
  "back.leaveTitle": "مغادرة المباراة",
};
