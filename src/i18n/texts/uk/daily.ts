/*
 * Ukrainian texts of the daily missions, with the notes on discounts and on the daily limits of XP
 * and coins.
 */
import type { Translation } from "../../translation";
import type { DAILY_TEXTS as ENGLISH } from "../en/daily";

/**
 * `dm.newIn` takes `{time}` as finished text, so its units must already be in Ukrainian when it is
 * passed in. The 5 of `dm.campaign_5` is written out and takes no value.
 */
export const DAILY_TEXTS: Translation<typeof ENGLISH> = {
  "dm.title": "Завдання дня",
  "dm.open": "Завдання дня",
  "dm.newIn": "Нові завдання через {time}",
  "dm.io_win": "Переможи в IO",
  "dm.online_win": "Виграй ONLINE MATCH у друзів",
  "dm.campaign_5": "Пройди 5 нових рівнів кампанії",
  "dm.claim": "Забрати {n}",
  "dm.claimed": "Отримано",
  "dm.signIn": "Увійди, щоб забрати",
  "dm.foot": "За завдання — {n} монет · щодня нові завдання",
  "dm.loading": "Завантажуємо завдання…",
  "dm.failed": "Зараз не вдається завантажити завдання.",
  "dm.claimFailed": "Не вдалося забрати нагороду. Спробуй ще раз.",
  "dm.got": "+{n} монет!",
  "sale.open": "Знижка {n}%",
  "xp.dayCap": "На сьогодні ліміт XP вичерпано — завтра буде ще",
  "coins.dayCap": "На сьогодні ліміт монет вичерпано — завтра буде ще",
};
