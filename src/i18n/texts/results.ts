import type { Dictionary } from "../languages";

/** Result panels and the missions of an IO match. */
export const RESULTS_TEXTS: Dictionary = {
  en: {
    "rs.eliminated": "ELIMINATED!",
    "rs.by": "By {name}",
    "rs.ownTrail": "You ran into your own trail",
    "rs.newBest": "NEW BEST!",
    "rs.unsaved": "Your progress can't be saved on this device.",
    "rs.territory": "Territory",
    "rs.rankOf": "of {n}",
    "rs.time": "Time",
    "rs.xpToGo": "{n} XP to go",
    "rs.levelUp": "Level {n}!",
    "rs.watch": "Watch",
    "rs.nextMap": "Next map",
    "rs.allCleared": "ALL MAPS CLEARED!",
    "rs.mission": "Mission",
    "rs.andMore": "and {n} more",
    "rs.kos": "KOs",
    "rs.boxes": "Boxes",
    "rs.round": "Round {n}",
    "rs.winner": "Winner",
    "rs.you": "You",

    "mission.eliminate": "Eliminate a player",
    "mission.coins": "Collect {n} coins",
    "mission.done": "Mission complete!",
    "mission.failed": "Time's up",

    "family.VEHICLES": "VEHICLES",
    "family.SNACKS": "SNACKS",
  },
  he: { "rs.unsaved": "אי אפשר לשמור את ההתקדמות במכשיר הזה." },
  es: { "rs.unsaved": "Tu progreso no se puede guardar en este dispositivo." },
  ar: { "rs.unsaved": "لا يمكن حفظ تقدّمك على هذا الجهاز." },
  ru: { "rs.unsaved": "На этом устройстве прогресс не сохраняется." },
  uk: { "rs.unsaved": "На цьому пристрої прогрес не зберігається." },
};
