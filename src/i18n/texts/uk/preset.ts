/*
 * Ukrainian texts of the slots in which a player stores looks and puts them on again.
 */
import type { Translation } from "../../translation";
import type { PRESET_TEXTS as ENGLISH } from "../en/preset";

/**
 * Every `{n}` here is the number of a slot: with n = 2, `presets.slot` reads "КОМІРКА 2" and
 * `presets.loaded` "Образ із комірки 2 вдягнено."
 */
export const PRESET_TEXTS: Translation<typeof ENGLISH> = {
  "presets.title": "МОЇ ОБРАЗИ",
  "presets.hint": "Збережи свій теперішній образ і повертай його, коли заманеться.",
  "presets.signIn": "Увійди, щоб зберігати образи в акаунті.",
  "presets.slot": "КОМІРКА {n}",
  "presets.empty": "ПУСТО",
  "presets.save": "ЗБЕРЕГТИ",
  "presets.load": "ВДЯГТИ",
  "presets.savingBusy": "ЗБЕРІГАЄМО…",
  "presets.loadingBusy": "ВДЯГАЄМО…",
  "presets.saved": "Образ збережено в комірці {n}.",
  "presets.loaded": "Образ із комірки {n} вдягнено.",
  "presets.saveAria": "Зберегти образ у комірці {n}",
  "presets.loadAria": "Вдягти образ із комірки {n}",
};
