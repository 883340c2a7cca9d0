/*
 * Ukrainian texts of the shop's sales, from the time left to the names of the collections.
 */
import type { Translation } from "../../translation";
import type { SALES_TEXTS as ENGLISH } from "../en/sales";

/**
 * "год" is short for hours here, though the same letters mean a year in Russian: h = 3 and m = 20
 * give "Ще 3 год 20 хв". The collections in Latin letters are expected to equal the English ones.
 */
export const SALES_TEXTS: Translation<typeof ENGLISH> = {
  "sales.tab": "ЗНИЖКИ",
  "sales.today": "ЗНИЖКА ДНЯ",
  "sales.setOf": "Набір «{name}»",
  "sales.buySet": "КУПИТИ НАБІР",
  "sales.ownedAll": "Увесь набір уже твій",
  "sales.owned": "Маєш",
  "sales.onSale": "Зі знижкою",
  "sales.none": "Зараз знижок немає. Зазирни пізніше!",
  "sales.endsDays": "Ще {d} д {h} год",
  "sales.endsHours": "Ще {h} год {m} хв",
  "sales.endsMinutes": "Ще {m} хв",
  "sales.confirmTitle": "Купити: {name}?",
  "sales.youPay": "До сплати",
  "sales.bought": "Набір куплено — носи на радість!",
  "sales.signIn": "Увійди, щоб купувати набори",
  "sales.col.heroes": "HEROES",
  "sales.col.bossrush": "ZEVORA RIZU",
  "sales.col.island": "Острів",
  "sales.col.cool": "Cool",
  "sales.col.live": "Live",
  "sales.col.halloween": "Гелловін",
  "sales.col.hiphop": "Хіп-хоп",
  "sales.col.neo": "Нео",
};
