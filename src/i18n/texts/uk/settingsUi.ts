/*
 * Ukrainian texts of the settings for controls and graphics.
 */
import type { Translation } from "../../translation";
import type { SETTINGS_UI_TEXTS as ENGLISH } from "../en/settingsUi";

/**
 * None of these takes a value, so a brace added here would break the test's comparison of
 * placeholders with English.
 */
export const SETTINGS_UI_TEXTS: Translation<typeof ENGLISH> = {
  "setui.keyboard": "Клавіатура",
  "setui.move": "Рух",
  "setui.dash": "Ривок",
  "setui.or": "або",
  "setui.touchNote": "На телефоні чи планшеті тут налаштовують місце й розмір кнопки ривка.",
  "setui.d2Note": "Найплавніша, для будь-якого телефона",
  "setui.d3Note": "Об’ємна картинка",
  "setui.beta": "бета",
  "setui.nextGame": "Зміниться з наступної гри.",
};
