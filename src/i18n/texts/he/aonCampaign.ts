/*
 * Hebrew wording for the all-or-nothing campaign, its lands, their holders and its stages.
 */
import type { Translation } from "../../translation";
import type { AON_CAMPAIGN_TEXTS as ENGLISH } from "../en/aonCampaign";

/**
 * The player is addressed in the plural, which suits one player of either gender, so new lines
 * should do the same. aoncamp.you is the exception: it says "me". aoncamp.winner sets {name} after
 * a colon, again without a gendered verb.
 */
export const AON_CAMPAIGN_TEXTS: Translation<typeof ENGLISH> = {
  "aoncamp.worldSub": "{n} ארצות, עולם אחד - כבשו את כולן",
  "aoncamp.progress": "נכבשו {n} מתוך {total}",
  "aoncamp.notRecorded": "לא הצלחנו לשמור את הניצחון.",
  "aoncamp.nextLand": "הארץ הבאה שלכם",
  "aoncamp.yours": "הארץ שלכם",
  "aoncamp.holds": "הארץ של {name}",
  "aoncamp.locked": "נצחו בשלב הקודם כדי לפתוח",
  "aoncamp.keepIt": "שחקו שוב כדי לשמור עליה",
  "aoncamp.takeIt": "נצחו כאן בסיבוב אחד והכתר שלכם",
  "aoncamp.free": "היא עוד לא של אף אחד - היו הראשונים",
  "aoncamp.enter": "כניסה",
  "aoncamp.you": "אני",
  "aoncamp.unlocked": "נפתח: {world}!",
  "aoncamp.allDone": "ניצחתם בכל השלבים!",
  "aoncamp.title": "מסע הכול או כלום",
  "aoncamp.sub": "נצחו בעולם אחד כדי לפתוח את הבא. אותם חוקים: מי שמגיע ראשון ל-90% מנצח.",
  "aoncamp.stage": "שלב {n}",
  "aoncamp.winner": "ניצחון: {name}",
  "aoncamp.play": "לשחק",
};
