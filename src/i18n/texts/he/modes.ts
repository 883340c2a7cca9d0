/*
 * Hebrew wording for choosing an IO mode, the classic map list and the stage journey.
 */
import type { Translation } from "../../translation";
import type { MODES_TEXTS as ENGLISH } from "../en/modes";

/**
 * modes.aonTitle matches aon.title and is part of aoncamp.title, so rename the mode in all three.
 * classic.playing puts {n} after a colon, which spares the number from having to agree with a
 * noun.
 */
export const MODES_TEXTS: Translation<typeof ENGLISH> = {
  "modes.aonTitle": "הכול או כלום",
  "modes.kicker": "בחרו מצב משחק",
  "modes.classicTitle": "IO קלאסי",
  "modes.classicSub": "עולם פתוח - כבשו כמה שיותר שטח",
  "modes.aonSub": "מי שמגיע ראשון ל-90% מנצח - שלב אחרי שלב",
  "modes.maps": "{n} מפות",
  "modes.stages": "{n} שלבים",
  "modes.live": "LIVE {n}",
  "modes.allWon": "ניצחתם בכל השלבים!",
  "modes.progress": "שלב {n} מתוך {total}",
  "modes.start": "מתחילים בשלב 1",
  "classic.playNow": "לשחק עכשיו",
  "classic.playNowSub": "ישר למפה הכי עמוסה שפתוחה לכם",
  "classic.open": "פתוחות לכם",
  "classic.stars": "נפתחות בכוכבים",
  "classic.playing": "משחקים: {n}",
  "journey.quick": "משחק מהיר",
  "journey.quickSub": "החדר הפתוח - בלי שלבים",
  "journey.next": "השלב הבא שלכם",
  "journey.play": "לשחק",
};
