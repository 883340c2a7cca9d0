/*
 * Ukrainian texts of the sign-in form.
 */
import type { Translation } from "../../translation";
import type { AUTH_UI_TEXTS as ENGLISH } from "../en/authUi";

/**
 * Each perk must begin with the same emoji as its English text, because the test compares the
 * leading signs.
 */
export const AUTH_UI_TEXTS: Translation<typeof ENGLISH> = {
  "authui.tabIn": "Вхід",
  "authui.tabUp": "Новий акаунт",
  "authui.perkOnline": "🌐 Онлайн",
  "authui.perkPrizes": "🏆 Призи",
  "authui.perkSaved": "💾 Збереження",
  "authui.show": "Показати пароль",
  "authui.hide": "Сховати пароль",
};
