/*
 * Ukrainian texts of the panels after a match or round, and of the missions within a match.
 */
import type { Translation } from "../../translation";
import type { RESULTS_TEXTS as ENGLISH } from "../en/results";

/**
 * "Суперник: {name}" keeps the name in its basic form, whatever it is. In `mission.coins` a
 * no-break space holds number and noun together: n = 20 gives "Збери 20 монет" on one line.
 */
export const RESULTS_TEXTS: Translation<typeof ENGLISH> = {
  "rs.eliminated": "ТЕБЕ ВИБИЛИ!",
  "rs.by": "Суперник: {name}",
  "rs.ownTrail": "Ой, це був твій слід!",
  "rs.newBest": "НОВИЙ РЕКОРД!",
  "rs.unsaved": "На цьому пристрої прогрес не зберігається.",
  "rs.territory": "Територія",
  "rs.rankOf": "з {n}",
  "rs.time": "Час",
  "rs.xpToGo": "Ще {n} XP",
  "rs.levelUp": "Рівень {n}!",
  "rs.watch": "Дивитися",
  "rs.nextMap": "Наступна мапа",
  "rs.allCleared": "УСІ МАПИ ПРОЙДЕНО!",
  "rs.mission": "Завдання",
  "rs.andMore": "і ще {n}",
  "rs.kos": "Нокаути",
  "rs.boxes": "Скриньки",
  "rs.round": "Раунд {n}",
  "rs.winner": "Переможець",
  "rs.you": "Ти",
  "mission.eliminate": "Вибий гравця",
  "mission.coins": "Збери {n}\u00a0монет",
  "mission.done": "Завдання виконано!",
  "mission.failed": "Час вийшов",
};
