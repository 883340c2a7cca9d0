/*
 * Arabic wording for the campaign's map of worlds and levels, and for the notice that a signed-out
 * player's progress is kept on this phone only.
 */
import type { Translation } from "../../translation";
import type { CAMPAIGN_MAP_TEXTS as ENGLISH } from "../en/campaignMap";

/**
 * The isolate characters in `cmap.inWorld` hold the pair in left-to-right order: 3 and 30 show as
 * 3 / 30, where right-to-left text would turn them into 30 / 3.
 */
export const CAMPAIGN_MAP_TEXTS: Translation<typeof ENGLISH> = {
  "cmap.worlds": "العوالم",
  "cmap.here": "أنت هنا",
  "cmap.world": "العالم {n}",
  "cmap.level": "المستوى {n}",
  "cmap.prev": "العالم السابق",
  "cmap.next": "العالم التالي",
  "cmap.swipeHint": "اسحب أو اضغط على الأسهم لتغيير العالم",
  "cmap.lockedPrev": "اربح المستوى السابق لتفتح هذا",
  "cmap.lockedStars": "النجوم الناقصة لفتح هذا العالم: {n}",
  "cmap.rivalsOne": "منافس واحد",
  "cmap.rivals": "المنافسون: {n}",
  "cmap.boss": "الزعيم: {name}",
  "cmap.claimed": "استلمت الجائزة",
  "cmap.allStars": "عند الإكمال",
  "cmap.inWorld": "\u2066{got} / {total}\u2069 في هذا العالم",
  "cmap.mission": "المهمة",
  "signedOut.title": "لم تسجّل الدخول",
  "signedOut.sub": "تقدّمك محفوظ على هذا الهاتف فقط",
  "signedOut.signIn": "دخول",
};
