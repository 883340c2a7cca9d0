/*
 * Hebrew wording for the ONE CHANCE run and its board.
 */
import type { Translation } from "../../translation";
import type { ONE_CHANCE_TEXTS as ENGLISH } from "../en/oneChance";

export const ONE_CHANCE_TEXTS: Translation<typeof ENGLISH> = {
  "oc.cardSub": "10 המובילים · עד מפה {n}",
  "oc.ask": "עד לאן תגיעו?",
  "oc.rule": "שרדתם מפה - ממשיכים לבאה. הפסדתם פעם אחת - חוזרים למפה\u00a01.",
  "oc.life": "ניסיון אחד",
  "oc.maps": "{n} מפות",
  "oc.top": "10 המובילים",
  "oc.map": "מפה {n}",
  "oc.best": "השיא שלכם",
  "oc.rank": "מקום\u00a0{n}",
  "oc.noBest": "עוד לא ניסיתם",
  "oc.start": "מתחילים",
  "oc.from": "ממפה 1",
  "oc.empty": "עוד אין שיאים - היו הראשונים!",
  "oc.loading": "טוענים…",
  "oc.failed": "אי אפשר לטעון את הטבלה כרגע.",
  "oc.signIn": "התחברו כדי להיכנס לטבלה.",
  "oc.newBest": "שיא חדש: מפה {n}!",
};
