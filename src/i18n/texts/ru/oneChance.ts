/*
 * Russian texts of the run on a single life, with its table of the ten best.
 */
import type { Translation } from "../../translation";
import type { ONE_CHANCE_TEXTS as ENGLISH } from "../en/oneChance";

/**
 * The no-break space in `oc.rule` keeps the map's number from starting a line alone, and the test
 * demands that exact ending. `oc.rank` ties its number to the word likewise.
 */
export const ONE_CHANCE_TEXTS: Translation<typeof ENGLISH> = {
  "oc.cardSub": "Топ-10 · до карты {n}",
  "oc.ask": "Как далеко ты дойдёшь?",
  "oc.rule": "Продержишься — идёшь дальше. Проиграешь хоть раз — снова карта\u00a01.",
  "oc.life": "Одна жизнь",
  "oc.maps": "Карт: {n}",
  "oc.top": "Топ-10",
  "oc.map": "Карта {n}",
  "oc.best": "Твой рекорд",
  "oc.rank": "Место\u00a0{n}",
  "oc.noBest": "Забегов пока нет",
  "oc.start": "СТАРТ",
  "oc.from": "с карты 1",
  "oc.empty": "Рекордов пока нет — поставь первый!",
  "oc.loading": "Загрузка…",
  "oc.failed": "Сейчас не удаётся загрузить таблицу.",
  "oc.signIn": "Войди, чтобы попасть в таблицу.",
  "oc.newBest": "Новый рекорд: карта {n}!",
};
