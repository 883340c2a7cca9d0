/*
 * Hebrew wording for saving and wearing looks.
 */
import type { Translation } from "../../translation";
import type { PRESET_TEXTS as ENGLISH } from "../en/preset";

/**
 * presets.load, presets.loaded and presets.loadAria share the verb "to wear", so the button and
 * its message agree. {n} is the slot number, as in "cell 2".
 */
export const PRESET_TEXTS: Translation<typeof ENGLISH> = {
  "presets.title": "הלוקים שלי",
  "presets.hint": "שמרו את הלוק הנוכחי, וחזרו אליו מתי שתרצו.",
  "presets.signIn": "התחברו כדי לשמור את הלוקים בחשבון.",
  "presets.slot": "תא {n}",
  "presets.empty": "ריק",
  "presets.save": "לשמור",
  "presets.load": "ללבוש",
  "presets.savingBusy": "שומרים…",
  "presets.loadingBusy": "טוענים…",
  "presets.saved": "הלוק נשמר בתא {n}.",
  "presets.loaded": "לבשתם את הלוק מתא {n}.",
  "presets.saveAria": "שמירת הלוק הנוכחי בתא {n}",
  "presets.loadAria": "לבישת הלוק ששמור בתא {n}",
};
