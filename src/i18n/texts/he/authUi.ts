/*
 * Hebrew wording for the sign-in tabs, the perks and the password toggle.
 */
import type { Translation } from "../../translation";
import type { AUTH_UI_TEXTS as ENGLISH } from "../en/authUi";

/**
 * Labels are nouns such as "showing the password", which avoids a gendered command.
 */
export const AUTH_UI_TEXTS: Translation<typeof ENGLISH> = {
  "authui.tabIn": "התחברות",
  "authui.tabUp": "חשבון חדש",
  "authui.perkOnline": "🌐 ברשת",
  "authui.perkPrizes": "🏆 פרסים",
  "authui.perkSaved": "💾 ההתקדמות נשמרת",
  "authui.show": "הצגת הסיסמה",
  "authui.hide": "הסתרת הסיסמה",
};
