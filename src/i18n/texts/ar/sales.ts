/*
 * Arabic wording for the sales tab: today's offer, buying a set and the names of the collections.
 */
import type { Translation } from "../../translation";
import type { SALES_TEXTS as ENGLISH } from "../en/sales";

/**
 * The time left has three forms, each with at most two units: 1 day, 2 hours and 5 minutes fill
 * {d} and {h} of `sales.endsDays`, and the minutes drop out. The single letters after the numbers
 * are the Arabic short forms of the units.
 */
export const SALES_TEXTS: Translation<typeof ENGLISH> = {
  "sales.tab": "التخفيضات",
  "sales.today": "عرض اليوم",
  "sales.setOf": "طقم {name}",
  "sales.buySet": "اشترِ الطقم",
  "sales.ownedAll": "الطقم كله لك",
  "sales.owned": "لك",
  "sales.onSale": "في التخفيضات",
  "sales.none": "لا توجد تخفيضات الآن. عُد قريبًا!",
  "sales.endsDays": "ينتهي بعد {d} ي {h} س",
  "sales.endsHours": "ينتهي بعد {h} س {m} د",
  "sales.endsMinutes": "ينتهي بعد {m} د",
  "sales.confirmTitle": "هل تشتري {name}؟",
  "sales.youPay": "تدفع",
  "sales.bought": "اشتريت الطقم - مبروك!",
  "sales.signIn": "سجّل الدخول لتشتري الأطقم",
  "sales.col.heroes": "HEROES",
  "sales.col.bossrush": "ZEVORA RIZU",
  "sales.col.island": "الجزيرة",
  "sales.col.cool": "الأناقة",
  "sales.col.live": "الحركة",
  "sales.col.halloween": "الهالوين",
  "sales.col.hiphop": "الهيب هوب",
  "sales.col.neo": "نيو",
};
