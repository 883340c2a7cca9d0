/*
 * Hebrew wording for the campaign map and the note to signed-out players.
 */
import type { Translation } from "../../translation";
import type { CAMPAIGN_MAP_TEXTS as ENGLISH } from "../en/campaignMap";

export const CAMPAIGN_MAP_TEXTS: Translation<typeof ENGLISH> = {
  "cmap.worlds": "עולמות",
  "cmap.here": "אתם כאן",
  "cmap.world": "עולם {n}",
  "cmap.level": "שלב {n}",
  "cmap.prev": "העולם הקודם",
  "cmap.next": "העולם הבא",
  "cmap.swipeHint": "החליקו או לחצו על החצים כדי להחליף עולם",
  "cmap.lockedPrev": "נצחו בשלב הקודם כדי לפתוח את השלב הזה",
  "cmap.lockedStars": "כוכבים שחסרים לפתיחת העולם: {n}",
  "cmap.rivalsOne": "יריב אחד",
  "cmap.rivals": "{n} יריבים",
  "cmap.boss": "בוס: {name}",
  "cmap.claimed": "הפרס נאסף",
  "cmap.allStars": "בסיום השלב",
  "cmap.inWorld": "\u2066{got} / {total}\u2069 בעולם הזה",
  "cmap.mission": "משימה",
  "signedOut.title": "אתם לא מחוברים",
  "signedOut.sub": "ההתקדמות נשמרת רק בטלפון הזה",
  "signedOut.signIn": "התחברות",
};
