/*
 * Spanish wording for saving and wearing looks.
 */
import type { Translation } from "../../translation";
import type { PRESET_TEXTS as ENGLISH } from "../en/preset";

/**
 * A slot is itself called a look here, so number 2 reads "LOOK 2" and "Guardado como look 2." The
 * button words carry no number; the two Aria texts do, which tells equal buttons apart.
 */
export const PRESET_TEXTS: Translation<typeof ENGLISH> = {
  "presets.title": "MIS LOOKS",
  "presets.hint": "Guarda el look que llevas y recupéralo cuando quieras.",
  "presets.signIn": "Inicia sesión para guardar tus looks en tu cuenta.",
  "presets.slot": "LOOK {n}",
  "presets.empty": "VACÍO",
  "presets.save": "GUARDAR",
  "presets.load": "USAR",
  "presets.savingBusy": "GUARDANDO…",
  "presets.loadingBusy": "CARGANDO…",
  "presets.saved": "Guardado como look {n}.",
  "presets.loaded": "Ya llevas el look {n}.",
  "presets.saveAria": "Guardar el look actual como look {n}",
  "presets.loadAria": "Ponerse el look {n}",
};
