/*
 * Hebrew wording for the sales tab, its sets, the purchase prompt and the collection names.
 */
import type { Translation } from "../../translation";
import type { SALES_TEXTS as ENGLISH } from "../en/sales";

/**
 * The time units are abbreviated with a geresh, so one form serves for 1 and for many: {d} as 1
 * and {h} as 4 needs no singular text. HEROES and ZEVORA RIZU stay in Latin letters, unlike the
 * other collections.
 */
export const SALES_TEXTS: Translation<typeof ENGLISH> = {
  "sales.tab": "מבצעים",
  "sales.today": "מבצע היום",
  "sales.setOf": "סט {name}",
  "sales.buySet": "לקנות את הסט",
  "sales.ownedAll": "כל הסט כבר שלכם",
  "sales.owned": "שלכם",
  "sales.onSale": "במבצע",
  "sales.none": "אין מבצעים כרגע. חזרו בקרוב!",
  "sales.endsDays": "עוד {d} ימ׳ ו-{h} שע׳",
  "sales.endsHours": "עוד {h} שע׳ ו-{m} דק׳",
  "sales.endsMinutes": "עוד {m} דק׳",
  "sales.confirmTitle": "לקנות את {name}?",
  "sales.youPay": "לתשלום",
  "sales.bought": "הסט שלכם - תתחדשו!",
  "sales.signIn": "התחברו כדי לקנות סטים",
  "sales.col.heroes": "HEROES",
  "sales.col.bossrush": "ZEVORA RIZU",
  "sales.col.island": "האי",
  "sales.col.cool": "מגניב",
  "sales.col.live": "בתנועה",
  "sales.col.halloween": "ליל המכשפות",
  "sales.col.hiphop": "היפ-הופ",
  "sales.col.neo": "ניאו",
};
