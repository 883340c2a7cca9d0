/*
 * Hebrew wording for the keyboard and renderer notes in the settings.
 */
import type { Translation } from "../../translation";
import type { SETTINGS_UI_TEXTS as ENGLISH } from "../en/settingsUi";

/**
 * setui.touchNote names the button with the word in setui.dash, so change both together.
 */
export const SETTINGS_UI_TEXTS: Translation<typeof ENGLISH> = {
  "setui.keyboard": "מקלדת",
  "setui.move": "תנועה",
  "setui.dash": "זינוק",
  "setui.or": "או",
  "setui.touchNote": "בטלפון או בטאבלט קובעים כאן את המקום והגודל של כפתור הזינוק.",
  "setui.d2Note": "הכי חלק, מתאים לכל טלפון",
  "setui.d3Note": "מראה עם עומק",
  "setui.beta": "בטא",
  "setui.nextGame": "השינוי ייכנס לתוקף במשחק הבא.",
};
