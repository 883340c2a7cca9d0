/*
 * Ukrainian texts of the dialogs for leaving a match or the whole game.
 */
import type { Translation } from "../../translation";
import type { BACK_TEXTS as ENGLISH } from "../en/back";

/**
 * The `back.exit` texts speak of closing the game, the `back.leave` texts of going back to the
 * lobby, so their verbs should stay distinct.
 */
export const BACK_TEXTS: Translation<typeof ENGLISH> = {
  "back.exitTitle": "Вихід із гри",
  "back.exitBody": "Вийти з гри?",
  "back.cancel": "Скасувати",
  "back.exitConfirm": "Вийти",
  "back.leaveBody": "Покинути матч і повернутися до лобі?",
  "back.liveNote": "Поки ти вирішуєш, матч триває.",
  "back.resume": "Грати далі",
  "back.leaveConfirm": "Покинути",
  "back.pausedTitle": "Пауза",
  "back.liveTitle": "Матч триває",
  "back.leaveTitle": "Покинути матч",
};
