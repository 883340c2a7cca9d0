/*
 * Ukrainian texts of the run on a single life, with its table of the ten best.
 */
import type { Translation } from "../../translation";
import type { ONE_CHANCE_TEXTS as ENGLISH } from "../en/oneChance";

/**
 * `oc.rule` must end in a no-break space, 1 and a full stop, which the test checks, so that the
 * number stays beside its word. `oc.rank` uses the same space.
 */
export const ONE_CHANCE_TEXTS: Translation<typeof ENGLISH> = {
  "oc.cardSub": "Топ-10 · до мапи {n}",
  "oc.ask": "Як далеко ти зайдеш?",
  "oc.rule": "Протримаєшся — ідеш далі. Програєш хоч раз — знову мапа\u00a01.",
  "oc.life": "Одне життя",
  "oc.maps": "Мап: {n}",
  "oc.top": "Топ-10",
  "oc.map": "Мапа {n}",
  "oc.best": "Твій рекорд",
  "oc.rank": "Місце\u00a0{n}",
  "oc.noBest": "Забігів ще не було",
  "oc.start": "СТАРТ",
  "oc.from": "з мапи 1",
  "oc.empty": "Рекордів ще немає — встанови перший!",
  "oc.loading": "Завантаження…",
  "oc.failed": "Зараз не вдається завантажити таблицю.",
  "oc.signIn": "Увійди, щоб потрапити до таблиці.",
  "oc.newBest": "Новий рекорд: мапа {n}!",
};
