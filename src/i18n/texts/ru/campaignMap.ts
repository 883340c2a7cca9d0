/*
 * Russian texts of the campaign's map of worlds and levels, and of the note shown to a player who
 * is signed out.
 */
import type { Translation } from "../../translation";
import type { CAMPAIGN_MAP_TEXTS as ENGLISH } from "../en/campaignMap";

/**
 * `cmap.rivals` puts the number after a colon, so "Соперников: 2" and "Соперников: 5" both read
 * right without another form of the noun.
 */
export const CAMPAIGN_MAP_TEXTS: Translation<typeof ENGLISH> = {
  "cmap.worlds": "Миры",
  "cmap.here": "Ты здесь",
  "cmap.world": "Мир {n}",
  "cmap.level": "Уровень {n}",
  "cmap.prev": "Предыдущий мир",
  "cmap.next": "Следующий мир",
  "cmap.swipeHint": "Листай миры или жми на стрелки",
  "cmap.lockedPrev": "Сначала пройди предыдущий уровень",
  "cmap.lockedStars": "Не хватает звёзд: {n}",
  "cmap.rivalsOne": "1 соперник",
  "cmap.rivals": "Соперников: {n}",
  "cmap.boss": "Босс: {name}",
  "cmap.claimed": "Награда получена",
  "cmap.allStars": "за прохождение",
  "cmap.inWorld": "{got} / {total} в этом мире",
  "cmap.mission": "Задание",
  "signedOut.title": "Ты не в аккаунте",
  "signedOut.sub": "Прогресс хранится только на этом телефоне",
  "signedOut.signIn": "Войти",
};
