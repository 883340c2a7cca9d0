/*
 * Russian texts of the daily missions, with the notes on discounts and on the daily limits of XP
 * and coins.
 */
import type { Translation } from "../../translation";
import type { DAILY_TEXTS as ENGLISH } from "../en/daily";

/**
 * The 5 of `dm.campaign_5` is part of the text and not a placeholder, so it has to change along
 * with the mission. In `dm.got` the plus is written here, so the value is a bare number.
 */
export const DAILY_TEXTS: Translation<typeof ENGLISH> = {
  "dm.title": "Задания дня",
  "dm.open": "Задания дня",
  "dm.newIn": "Новые задания через {time}",
  "dm.io_win": "Победи в IO",
  "dm.online_win": "Выиграй ONLINE MATCH у друзей",
  "dm.campaign_5": "Пройди 5 новых уровней кампании",
  "dm.claim": "Забрать {n}",
  "dm.claimed": "Получено",
  "dm.signIn": "Войди, чтобы забрать",
  "dm.foot": "За задание — {n} монет · каждый день новые задания",
  "dm.loading": "Загружаем задания…",
  "dm.failed": "Сейчас не удаётся загрузить задания.",
  "dm.claimFailed": "Не удалось забрать награду. Попробуй ещё раз.",
  "dm.got": "+{n} монет!",
  "sale.open": "Скидка {n}%",
  "xp.dayCap": "На сегодня лимит XP исчерпан — завтра будет ещё",
  "coins.dayCap": "На сегодня лимит монет исчерпан — завтра будет ещё",
};
