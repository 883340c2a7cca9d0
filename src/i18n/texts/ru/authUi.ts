/*
 * Russian texts of the sign-in form.
 */
import type { Translation } from "../../translation";
import type { AUTH_UI_TEXTS as ENGLISH } from "../en/authUi";

/**
 * The leading emoji of a perk belongs to the text, and the test compares it with the English one.
 */
export const AUTH_UI_TEXTS: Translation<typeof ENGLISH> = {
  "authui.tabIn": "Вход",
  "authui.tabUp": "Новый аккаунт",
  "authui.perkOnline": "🌐 Онлайн",
  "authui.perkPrizes": "🏆 Призы",
  "authui.perkSaved": "💾 Сохранение",
  "authui.show": "Показать пароль",
  "authui.hide": "Скрыть пароль",
};
