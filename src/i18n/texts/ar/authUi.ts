/*
 * Arabic wording for the tabs, perks and password switch of signing in. The perks' emoji are part
 * of the text; `textOf` strips them before it matches.
 */
import type { Translation } from "../../translation";
import type { AUTH_UI_TEXTS as ENGLISH } from "../en/authUi";

export const AUTH_UI_TEXTS: Translation<typeof ENGLISH> = {
  "authui.tabIn": "تسجيل الدخول",
  "authui.tabUp": "حساب جديد",
  "authui.perkOnline": "🌐 أونلاين",
  "authui.perkPrizes": "🏆 جوائز",
  "authui.perkSaved": "💾 حفظ التقدّم",
  "authui.show": "إظهار كلمة المرور",
  "authui.hide": "إخفاء كلمة المرور",
};
