/*
 * Arabic wording for saving outfits in numbered slots and wearing them again.
 */
import type { Translation } from "../../translation";
import type { PRESET_TEXTS as ENGLISH } from "../en/preset";

/**
 * `presets.save` and `presets.load` read the same for every slot; `presets.saveAria` and
 * `presets.loadAria` spell out the action with {n}, which tells slot 1 from slot 2.
 */
export const PRESET_TEXTS: Translation<typeof ENGLISH> = {
  "presets.title": "إطلالاتي",
  "presets.hint": "احفظ إطلالتك الحالية، وعُد إليها متى شئت.",
  "presets.signIn": "سجّل الدخول لتحفظ إطلالاتك في حسابك.",
  "presets.slot": "الخانة {n}",
  "presets.empty": "فارغة",
  "presets.save": "احفظ",
  "presets.load": "البس",
  "presets.savingBusy": "جارٍ الحفظ…",
  "presets.loadingBusy": "جارٍ التحميل…",
  "presets.saved": "حُفظت الإطلالة في الخانة {n}.",
  "presets.loaded": "لبست إطلالة الخانة {n}.",
  "presets.saveAria": "احفظ الإطلالة الحالية في الخانة {n}",
  "presets.loadAria": "البس الإطلالة المحفوظة في الخانة {n}",
};
