/*
 * Russian texts of the dialogs for leaving a match or the whole game.
 */
import type { Translation } from "../../translation";
import type { BACK_TEXTS as ENGLISH } from "../en/back";

/**
 * No text here has a placeholder, so each is shown just as written and its English one must have
 * none either.
 */
export const BACK_TEXTS: Translation<typeof ENGLISH> = {
  "back.exitTitle": "Выход из игры",
  "back.exitBody": "Выйти из игры?",
  "back.cancel": "Отмена",
  "back.exitConfirm": "Выйти",
  "back.leaveBody": "Покинуть матч и вернуться в лобби?",
  "back.liveNote": "Пока ты решаешь, матч продолжается.",
  "back.resume": "Играть дальше",
  "back.leaveConfirm": "Покинуть",
  "back.pausedTitle": "Пауза",
  "back.liveTitle": "Идёт матч",
  "back.leaveTitle": "Покинуть матч",
};
