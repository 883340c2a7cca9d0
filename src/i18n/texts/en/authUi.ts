/** Tabs and perks of the sign-in page. */
export const AUTH_UI_TEXTS = {
  "authui.tabIn": "Sign in",
  "authui.tabUp": "New account",
  "authui.perkOnline": "🌐 Online",
  "authui.perkPrizes": "🏆 Prizes",
  "authui.perkSaved": "💾 Progress saved",
  "authui.show": "Show the password",
  "authui.hide": "Hide the password",
};
