/*
 * Hebrew wording for the classic IO maps, their last winners and their rounds.
 */
import type { Translation } from "../../translation";
import type { CLASSIC_IO_TEXTS as ENGLISH } from "../en/classicIo";

export const CLASSIC_IO_TEXTS: Translation<typeof ENGLISH> = {
  "cio.worldSub": "מי שמגיע ראשון ל-85% מהמפה זוכה בה - ועומד עליה",
  "cio.playing": "משחקים עכשיו: {n}",
  "cio.empty": "אף אחד לא משחק עכשיו",
  "cio.yours": "הניצחון האחרון הוא שלכם",
  "cio.holds": "הניצחון האחרון: {name}",
  "cio.needStars": "כוכבים שחסרים: {n}",
  "cio.keepIt": "נצחו שוב כדי להישאר על המפה",
  "cio.takeIt": "הגיעו ל-85% והמפה שלכם",
  "cio.free": "עוד אף אחד לא ניצח כאן - היו הראשונים",
  "cio.enter": "כניסה",
  "cio.goal": "היעד: 85%",
  "cio.youWin": "ניצחתם!",
  "cio.wins": "הניצחון של {name}!",
  "cio.sub": "85% מהמפה, לפני כולם",
  "cio.reward": "\u200e+{n} מטבעות",
  "cio.onMap": "הדמות שלכם עומדת עכשיו על המפה הזאת",
  "cio.nextRound": "סיבוב חדש בעוד {n}",
};
