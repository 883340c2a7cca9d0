/*
 * Russian texts of the shop's sales, from the time left to the names of the collections.
 */
import type { Translation } from "../../translation";
import type { SALES_TEXTS as ENGLISH } from "../en/sales";

/**
 * The short forms "д", "ч" and "мин" suit every number: d = 2 and h = 5 give "Ещё 2 д 5 ч". The
 * collections left in Latin letters are listed as equal to English in the test, so translating one
 * means changing that list.
 */
export const SALES_TEXTS: Translation<typeof ENGLISH> = {
  "sales.tab": "СКИДКИ",
  "sales.today": "СКИДКА ДНЯ",
  "sales.setOf": "Набор «{name}»",
  "sales.buySet": "КУПИТЬ НАБОР",
  "sales.ownedAll": "Весь набор уже твой",
  "sales.owned": "Есть",
  "sales.onSale": "Со скидкой",
  "sales.none": "Сейчас скидок нет. Загляни позже!",
  "sales.endsDays": "Ещё {d} д {h} ч",
  "sales.endsHours": "Ещё {h} ч {m} мин",
  "sales.endsMinutes": "Ещё {m} мин",
  "sales.confirmTitle": "Купить: {name}?",
  "sales.youPay": "К оплате",
  "sales.bought": "Набор куплен — носи на здоровье!",
  "sales.signIn": "Войди, чтобы покупать наборы",
  "sales.col.heroes": "HEROES",
  "sales.col.bossrush": "ZEVORA RIZU",
  "sales.col.island": "Остров",
  "sales.col.cool": "Cool",
  "sales.col.live": "Live",
  "sales.col.halloween": "Хэллоуин",
  "sales.col.hiphop": "Хип-хоп",
  "sales.col.neo": "Нео",
};
