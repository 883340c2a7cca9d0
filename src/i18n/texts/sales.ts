import type { Dictionary } from "../languages";

/** The sales tab of the shop. */
export const SALES_TEXTS: Dictionary = {
  en: {
    "sales.tab": "SALES",
    "sales.today": "DEAL OF THE DAY",
    "sales.setOf": "{name} Set",
    "sales.buySet": "BUY THE SET",
    "sales.ownedAll": "The whole set is yours",
    "sales.owned": "Yours",
    "sales.onSale": "On sale",
    "sales.endsDays": "Ends in {d}d {h}h",
    "sales.endsHours": "Ends in {h}h {m}m",
    "sales.endsMinutes": "Ends in {m} min",
    "sales.confirmTitle": "Buy the {name}?",
    "sales.youPay": "You pay",
    "sales.bought": "Set bought - enjoy!",
    "sales.signIn": "Sign in to buy sets",
    "sales.col.heroes": "HEROES",
    "sales.col.bossrush": "ZEVORA RIZU",
    "sales.col.island": "Island",
    "sales.col.cool": "Cool",
    "sales.col.live": "Live",
    "sales.col.halloween": "Halloween",
    "sales.col.hiphop": "Hip-Hop",
  },
  he: {},
  es: {},
  ar: {},
  ru: {},
  uk: {},
};
