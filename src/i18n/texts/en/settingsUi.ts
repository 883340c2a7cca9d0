/** Keyboard and renderer notes of the settings panel. */
export const SETTINGS_UI_TEXTS = {
  "setui.keyboard": "Keyboard",
  "setui.move": "Move",
  "setui.dash": "Dash",
  "setui.or": "or",
  "setui.touchNote": "On a phone or a tablet, the dash button's place and size are set here.",
  "setui.d2Note": "The smoothest, for every phone",
  "setui.d3Note": "A deeper look",
  "setui.beta": "beta",
  "setui.nextGame": "The change starts with the next game.",
};
