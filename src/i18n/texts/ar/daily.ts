/*
 * Arabic wording for the daily missions, together with the sale badge and the notices that the
 * day's limit of XP or coins is reached.
 */
import type { Translation } from "../../translation";
import type { DAILY_TEXTS as ENGLISH } from "../en/daily";

/**
 * The 5 in `dm.campaign_5` is part of the text and has to match the task itself, while the coins
 * of a reward come in through {n}.
 */
export const DAILY_TEXTS: Translation<typeof ENGLISH> = {
  "dm.title": "المهام اليومية",
  "dm.open": "المهام اليومية",
  "dm.newIn": "مهام جديدة بعد {time}",
  "dm.io_win": "اربح مباراة IO",
  "dm.online_win": "اربح ONLINE MATCH ضد أصدقائك",
  "dm.campaign_5": "أكمل 5 مستويات جديدة في المغامرة",
  "dm.claim": "استلم {n}",
  "dm.claimed": "تم الاستلام",
  "dm.signIn": "سجّل الدخول لتستلم",
  "dm.foot": "كل مهمة: {n} عملة · مهام جديدة كل يوم",
  "dm.loading": "جارٍ تحميل المهام…",
  "dm.failed": "تعذّر تحميل المهام الآن.",
  "dm.claimFailed": "تعذّر استلام الجائزة - حاول مجددًا.",
  "dm.got": "\u200e+{n} عملة!",
  "sale.open": "تخفيض: خصم {n}%",
  "xp.dayCap": "بلغت حدّ XP لهذا اليوم - المزيد غدًا",
  "coins.dayCap": "بلغت حدّ العملات لهذا اليوم - المزيد غدًا",
};
