/*
 * Hebrew wording for the all-or-nothing match and the iomodes choice.
 */
import type { Translation } from "../../translation";
import type { AON_TEXTS as ENGLISH } from "../en/aon";

export const AON_TEXTS: Translation<typeof ENGLISH> = {
  "aon.youTook": "לקחתם את כל השטח של {name}!",
  "aon.youWin": "ניצחתם!",
  "aon.wins": "הניצחון של {name}!",
  "aon.title": "הכול או כלום",
  "aon.reward": "\u200e+{n} מטבעות",
  "aon.nextMatch": "המשחק הבא בעוד {n}",
  "aon.tagline": "הדיחו שחקן וקחו את כל השטח שלו",
  "aon.goal": "מי שמגיע ראשון ל-{pct}% מנצח!",
  "aon.leader": "בראש",
  "aon.took": "הכול עבר אל {name}!",
  "iomodes.title": "IO",
  "iomodes.sub": "איך תרצו לשחק?",
  "iomodes.classic": "קלאסי",
  "iomodes.classicSub": "העולם הפתוח. צבעו אותו בצבע שלכם.",
  "iomodes.aonSub": "כל הדחה לוקחת את כל השטח. מי שמגיע ראשון ל-90% מנצח.",
  "iomodes.new": "חדש",
};
