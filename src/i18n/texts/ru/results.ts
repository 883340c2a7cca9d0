/*
 * Russian texts of the panels after a match or round, and of the missions within a match.
 */
import type { Translation } from "../../translation";
import type { RESULTS_TEXTS as ENGLISH } from "../en/results";

/**
 * "Соперник: {name}" leaves the name undeclined, which a direct translation of "By {name}" would
 * not. The no-break space in `mission.coins` keeps the number and its noun on one line.
 */
export const RESULTS_TEXTS: Translation<typeof ENGLISH> = {
  "rs.eliminated": "ТЕБЯ ВЫБИЛИ!",
  "rs.by": "Соперник: {name}",
  "rs.ownTrail": "Ой, это был твой след!",
  "rs.newBest": "НОВЫЙ РЕКОРД!",
  "rs.unsaved": "На этом устройстве прогресс не сохраняется.",
  "rs.territory": "Земля",
  "rs.rankOf": "из {n}",
  "rs.time": "Время",
  "rs.xpToGo": "Ещё {n} XP",
  "rs.levelUp": "Уровень {n}!",
  "rs.watch": "Смотреть",
  "rs.nextMap": "Следующая карта",
  "rs.allCleared": "ВСЕ КАРТЫ ПРОЙДЕНЫ!",
  "rs.mission": "Задание",
  "rs.andMore": "и ещё {n}",
  "rs.kos": "Нокауты",
  "rs.boxes": "Ящики",
  "rs.round": "Раунд {n}",
  "rs.winner": "Победитель",
  "rs.you": "Ты",
  "mission.eliminate": "Выбей игрока",
  "mission.coins": "Собери {n}\u00a0монет",
  "mission.done": "Задание выполнено!",
  "mission.failed": "Время вышло",
};
