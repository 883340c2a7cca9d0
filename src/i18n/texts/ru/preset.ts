/*
 * Russian texts of the slots in which a player stores looks and puts them on again.
 */
import type { Translation } from "../../translation";
import type { PRESET_TEXTS as ENGLISH } from "../en/preset";

/**
 * The Aria texts name the slot, which the short labels "ЗАПИСАТЬ" and "НАДЕТЬ" leave out: with n =
 * 2 one reads "Сохранить образ в ячейке 2".
 */
export const PRESET_TEXTS: Translation<typeof ENGLISH> = {
  "presets.title": "МОИ ОБРАЗЫ",
  "presets.hint": "Сохрани свой нынешний образ и возвращай его, когда захочешь.",
  "presets.signIn": "Войди, чтобы хранить образы в аккаунте.",
  "presets.slot": "ЯЧЕЙКА {n}",
  "presets.empty": "ПУСТО",
  "presets.save": "ЗАПИСАТЬ",
  "presets.load": "НАДЕТЬ",
  "presets.savingBusy": "СОХРАНЯЕМ…",
  "presets.loadingBusy": "НАДЕВАЕМ…",
  "presets.saved": "Образ сохранён в ячейке {n}.",
  "presets.loaded": "Образ из ячейки {n} надет.",
  "presets.saveAria": "Сохранить образ в ячейке {n}",
  "presets.loadAria": "Надеть образ из ячейки {n}",
};
