/*
 * Arabic wording for the run on a single life from map to map, and for its top ten.
 */
import type { Translation } from "../../translation";
import type { ONE_CHANCE_TEXTS as ENGLISH } from "../en/oneChance";

/**
 * The no-break spaces tie a word to its number, so that a narrow line can't wrap between "map" and
 * 1 in `oc.rule`.
 */
export const ONE_CHANCE_TEXTS: Translation<typeof ENGLISH> = {
  "oc.cardSub": "أفضل\u00a010 · حتى الخريطة {n}",
  "oc.ask": "إلى أين ستصل؟",
  "oc.rule": "اصمد في خريطة تنتقل إلى التالية. اخسر مرة تعُد إلى الخريطة\u00a01.",
  "oc.life": "حياة واحدة",
  "oc.maps": "الخرائط: {n}",
  "oc.top": "أفضل 10",
  "oc.map": "الخريطة {n}",
  "oc.best": "أفضل نتيجة لك",
  "oc.rank": "المركز\u00a0{n}",
  "oc.noBest": "لا محاولات بعد",
  "oc.start": "ابدأ",
  "oc.from": "من الخريطة 1",
  "oc.empty": "لا أرقام قياسية بعد - كن الأول!",
  "oc.loading": "جارٍ التحميل…",
  "oc.failed": "تعذّر تحميل الترتيب الآن.",
  "oc.signIn": "سجّل الدخول لتظهر في الترتيب.",
  "oc.newBest": "رقم قياسي جديد: الخريطة {n}!",
};
