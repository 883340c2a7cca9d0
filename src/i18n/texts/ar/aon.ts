/*
 * Arabic wording for all-or-nothing matches and for the menu of IO modes, typed against the
 * English table.
 */
import type { Translation } from "../../translation";
import type { AON_TEXTS as ENGLISH } from "../en/aon";

/**
 * The left-to-right mark that opens `aon.reward` keeps the plus sign left of the number in
 * right-to-left text: +5, not 5+. `aon.goal` takes its percentage from {pct}, but `iomodes.aonSub`
 * has 90% written out.
 */
export const AON_TEXTS: Translation<typeof ENGLISH> = {
  "aon.youTook": "أخذت كل أرض {name}!",
  "aon.youWin": "لقد فزت!",
  "aon.wins": "الفائز {name}!",
  "aon.title": "الكل أو لا شيء",
  "aon.reward": "\u200e+{n} عملة",
  "aon.nextMatch": "المباراة التالية بعد {n}",
  "aon.tagline": "أقصِ لاعبًا وخذ أرضه كلها",
  "aon.goal": "أول من يبلغ {pct}% يفوز!",
  "aon.leader": "المتصدر",
  "aon.took": "صار كل شيء لدى {name}!",
  "iomodes.title": "IO",
  "iomodes.sub": "اختر طريقة اللعب",
  "iomodes.classic": "كلاسيكي",
  "iomodes.classicSub": "العالم المفتوح. لوّنه بلونك.",
  "iomodes.aonSub": "كل إقصاء يمنحك الأرض كلها. أول من يبلغ 90% يفوز.",
  "iomodes.new": "جديد",
};
