/*
 * Arabic wording for the choice between classic IO and all-or-nothing, for the classic maps and
 * for the way through the stages.
 */
import type { Translation } from "../../translation";
import type { MODES_TEXTS as ENGLISH } from "../en/modes";

/**
 * `modes.progress` takes two values, so 4 and 12 read "stage 4 of 12". The 90% in `modes.aonSub`
 * and the 1 in `modes.start` are fixed text that no value replaces.
 */
export const MODES_TEXTS: Translation<typeof ENGLISH> = {
  "modes.aonTitle": "الكل أو لا شيء",
  "modes.kicker": "اختر نمطًا",
  "modes.classicTitle": "IO الكلاسيكي",
  "modes.classicSub": "عالم مفتوح - استولِ على أكبر أرض تستطيعها",
  "modes.aonSub": "أول من يبلغ 90% يفوز - مرحلة بعد مرحلة",
  "modes.maps": "الخرائط: {n}",
  "modes.stages": "المراحل: {n}",
  "modes.live": "مباشر {n}",
  "modes.allWon": "فزت بكل المراحل!",
  "modes.progress": "المرحلة {n} من {total}",
  "modes.start": "ابدأ من المرحلة 1",
  "classic.playNow": "العب الآن",
  "classic.playNowSub": "اقفز إلى أكثر خرائطك المفتوحة ازدحامًا",
  "classic.open": "مفتوحة لك",
  "classic.stars": "تُفتح بالنجوم",
  "classic.playing": "يلعبون: {n}",
  "journey.quick": "لعب سريع",
  "journey.quickSub": "الغرفة المفتوحة - بلا مراحل",
  "journey.next": "مرحلتك التالية",
  "journey.play": "العب",
};
