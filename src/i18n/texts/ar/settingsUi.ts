/*
 * Arabic wording for the settings: keyboard and touch controls, notes on the two kinds of
 * graphics, and the reminder that a change waits for the next match.
 */
import type { Translation } from "../../translation";
import type { SETTINGS_UI_TEXTS as ENGLISH } from "../en/settingsUi";

export const SETTINGS_UI_TEXTS: Translation<typeof ENGLISH> = {
  "setui.keyboard": "لوحة المفاتيح",
  "setui.move": "الحركة",
  "setui.dash": "الاندفاع",
  "setui.or": "أو",
  "setui.touchNote": "على الهاتف أو الجهاز اللوحي تضبط هنا مكان زر الاندفاع وحجمه.",
  "setui.d2Note": "الأكثر سلاسة، لكل هاتف",
  "setui.d3Note": "منظر أعمق",
  "setui.beta": "تجريبي",
  "setui.nextGame": "يبدأ التغيير من المباراة التالية.",
};
