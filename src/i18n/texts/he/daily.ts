/*
 * Hebrew wording for the daily missions, the sale label and the daily limits.
 */
import type { Translation } from "../../translation";
import type { DAILY_TEXTS as ENGLISH } from "../en/daily";

export const DAILY_TEXTS: Translation<typeof ENGLISH> = {
  "dm.title": "משימות יומיות",
  "dm.open": "משימות יומיות",
  "dm.newIn": "משימות חדשות בעוד {time}",
  "dm.io_win": "נצחו במשחק IO",
  "dm.online_win": "נצחו חברים ב-ONLINE MATCH",
  "dm.campaign_5": "סיימו 5 שלבים חדשים במסע",
  "dm.claim": "לאסוף {n}",
  "dm.claimed": "נאסף",
  "dm.signIn": "התחברו כדי לאסוף",
  "dm.foot": "כל משימה: {n} מטבעות · משימות חדשות כל יום",
  "dm.loading": "טוענים משימות…",
  "dm.failed": "אי אפשר לטעון את המשימות כרגע.",
  "dm.claimFailed": "לא הצלחנו לאסוף את הפרס - נסו שוב.",
  "dm.got": "\u2066+{n}\u2069 מטבעות!",
  "sale.open": "מבצע: {n}% הנחה",
  "xp.dayCap": "הגעתם למכסת ה-XP של היום - מחר יהיה עוד",
  "coins.dayCap": "הגעתם למכסת המטבעות של היום - מחר יהיו עוד",
};
