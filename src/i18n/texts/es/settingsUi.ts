/*
 * Spanish wording for the keyboard and renderer notes in the settings.
 */
import type { Translation } from "../../translation";
import type { SETTINGS_UI_TEXTS as ENGLISH } from "../en/settingsUi";

/**
 * The dash is called "turbo" in both setui.dash and setui.touchNote; change the word in both, or
 * the note names a button the player can't match.
 */
export const SETTINGS_UI_TEXTS: Translation<typeof ENGLISH> = {
  "setui.keyboard": "Teclado",
  "setui.move": "Moverse",
  "setui.dash": "Turbo",
  "setui.or": "o",
  "setui.touchNote": "En un teléfono o una tableta, aquí eliges el lugar y el tamaño del botón de turbo.",
  "setui.d2Note": "El más fluido, para cualquier teléfono",
  "setui.d3Note": "Con más profundidad",
  "setui.beta": "beta",
  "setui.nextGame": "El cambio se aplica en la próxima partida.",
};
