/** Saved looks. */
export const PRESET_TEXTS = {
  "presets.title": "MY LOOKS",
  "presets.hint": "Save the look you are wearing now, and bring it back whenever you want.",
  "presets.signIn": "Sign in to keep your looks on your account.",
  "presets.slot": "SLOT {n}",
  "presets.empty": "EMPTY",
  "presets.save": "SAVE",
  "presets.load": "LOAD",
  "presets.savingBusy": "SAVING…",
  "presets.loadingBusy": "LOADING…",
  "presets.saved": "Look saved in slot {n}.",
  "presets.loaded": "The look from slot {n} is on.",
  "presets.saveAria": "Save the current look in slot {n}",
  "presets.loadAria": "Wear the look saved in slot {n}",
};
