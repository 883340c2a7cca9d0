/*
 * Ukrainian texts of the campaign's map of worlds and levels, and of the note shown to a player
 * who is signed out.
 */
import type { Translation } from "../../translation";
import type { CAMPAIGN_MAP_TEXTS as ENGLISH } from "../en/campaignMap";

/**
 * `cmap.rivalsOne` has its 1 written out and takes no value. `cmap.rivals` sets the number after a
 * colon, so its noun keeps one form for 2 and for 5.
 */
export const CAMPAIGN_MAP_TEXTS: Translation<typeof ENGLISH> = {
  "cmap.worlds": "Світи",
  "cmap.here": "Ти тут",
  "cmap.world": "Світ {n}",
  "cmap.level": "Рівень {n}",
  "cmap.prev": "Попередній світ",
  "cmap.next": "Наступний світ",
  "cmap.swipeHint": "Гортай світи або тисни на стрілки",
  "cmap.lockedPrev": "Спершу пройди попередній рівень",
  "cmap.lockedStars": "До цього світу бракує зірок: {n}",
  "cmap.rivalsOne": "1 суперник",
  "cmap.rivals": "Суперників: {n}",
  "cmap.boss": "Бос: {name}",
  "cmap.claimed": "Нагороду отримано",
  "cmap.allStars": "за проходження",
  "cmap.inWorld": "{got} / {total} у цьому світі",
  "cmap.mission": "Завдання",
  "signedOut.title": "Ти не в акаунті",
  "signedOut.sub": "Прогрес зберігається лише на цьому телефоні",
  "signedOut.signIn": "Увійти",
};
