/*
 * Hebrew wording for the results of a run and its mission.
 */
import type { Translation } from "../../translation";
import type { RESULTS_TEXTS as ENGLISH } from "../en/results";

/**
 * rs.by is only "by {name}" and reads as the end of rs.eliminated, so the two must fit together.
 * rs.kos uses the noun from that same verb. rs.you says "me", like aoncamp.you.
 */
export const RESULTS_TEXTS: Translation<typeof ENGLISH> = {
  "rs.eliminated": "הודחתם!",
  "rs.by": "על ידי {name}",
  "rs.ownTrail": "התנגשתם בשובל של עצמכם",
  "rs.newBest": "שיא חדש!",
  "rs.unsaved": "אי אפשר לשמור את ההתקדמות במכשיר הזה.",
  "rs.territory": "שטח",
  "rs.rankOf": "מתוך {n}",
  "rs.time": "זמן",
  "rs.xpToGo": "עוד {n} XP",
  "rs.levelUp": "רמה {n}!",
  "rs.watch": "לצפות",
  "rs.nextMap": "המפה הבאה",
  "rs.allCleared": "עברתם את כל המפות!",
  "rs.mission": "משימה",
  "rs.andMore": "ועוד {n}",
  "rs.kos": "הדחות",
  "rs.boxes": "תיבות",
  "rs.round": "סיבוב {n}",
  "rs.winner": "ניצחון",
  "rs.you": "אני",
  "mission.eliminate": "הדיחו שחקן",
  "mission.coins": "אספו {n} מטבעות",
  "mission.done": "המשימה הושלמה!",
  "mission.failed": "הזמן נגמר",
};
