/*
 * Arabic wording for the campaign of all-or-nothing stages: progress through its lands, who holds
 * one, and what opens the next.
 */
import type { Translation } from "../../translation";
import type { AON_CAMPAIGN_TEXTS as ENGLISH } from "../en/aonCampaign";

/**
 * `aoncamp.worldSub` puts {n} after "the number of its lands", because an Arabic noun that follows
 * a number changes its form with it. This way 3 and 11 fit the same text.
 */
export const AON_CAMPAIGN_TEXTS: Translation<typeof ENGLISH> = {
  "aoncamp.worldSub": "عالم واحد وعدد أراضيه {n} - استولِ عليها كلها",
  "aoncamp.progress": "استوليت على {n} من {total}",
  "aoncamp.notRecorded": "تعذّر حفظ الفوز.",
  "aoncamp.nextLand": "أرضك التالية",
  "aoncamp.yours": "أرضك",
  "aoncamp.holds": "أرض {name}",
  "aoncamp.locked": "فُز بالمرحلة السابقة لتفتحها",
  "aoncamp.keepIt": "العب مجددًا لتحتفظ بها",
  "aoncamp.takeIt": "اربح جولة هنا ويصبح التاج لك",
  "aoncamp.free": "لا يملكها أحد بعد - كن الأول",
  "aoncamp.enter": "ادخل",
  "aoncamp.you": "أنت",
  "aoncamp.unlocked": "انفتح لك: {world}!",
  "aoncamp.allDone": "فزت بكل المراحل!",
  "aoncamp.title": "مغامرة الكل أو لا شيء",
  "aoncamp.sub": "اربح عالمًا لينفتح التالي. القاعدة نفسها: أول من يبلغ 90% يفوز.",
  "aoncamp.stage": "المرحلة {n}",
  "aoncamp.winner": "الفائز: {name}",
  "aoncamp.play": "العب",
};
