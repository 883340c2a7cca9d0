/*
 * Spanish wording for the sign-in tabs, the perks and the password toggle.
 */
import type { Translation } from "../../translation";
import type { AUTH_UI_TEXTS as ENGLISH } from "../en/authUi";

/**
 * The emoji belongs to each perk's value, so a reworded perk has to keep it.
 */
export const AUTH_UI_TEXTS: Translation<typeof ENGLISH> = {
  "authui.tabIn": "Iniciar sesión",
  "authui.tabUp": "Cuenta nueva",
  "authui.perkOnline": "🌐 Online",
  "authui.perkPrizes": "🏆 Premios",
  "authui.perkSaved": "💾 Progreso a salvo",
  "authui.show": "Mostrar la contraseña",
  "authui.hide": "Ocultar la contraseña",
};
