/*
 * Russian texts of the settings for controls and graphics.
 */
import type { Translation } from "../../translation";
import type { SETTINGS_UI_TEXTS as ENGLISH } from "../en/settingsUi";

/**
 * `setui.beta` is written in Cyrillic here and so counts as translated, while Spanish lists it as
 * equal to English.
 */
export const SETTINGS_UI_TEXTS: Translation<typeof ENGLISH> = {
  "setui.keyboard": "Клавиатура",
  "setui.move": "Движение",
  "setui.dash": "Рывок",
  "setui.or": "или",
  "setui.touchNote": "На телефоне или планшете здесь настраиваются место и размер кнопки рывка.",
  "setui.d2Note": "Самая плавная, для любого телефона",
  "setui.d3Note": "Объёмная картинка",
  "setui.beta": "бета",
  "setui.nextGame": "Изменится со следующей игры.",
};
