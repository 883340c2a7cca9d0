/*
 * Arabic wording for the results of a match or round and for the missions within it.
 */
import type { Translation } from "../../translation";
import type { RESULTS_TEXTS as ENGLISH } from "../en/results";

/**
 * `rs.rankOf` holds only "of {n}", so the rank itself has to be shown beside it. `rs.andMore` puts
 * its number last, "and the rest: 4", which fits any count.
 */
export const RESULTS_TEXTS: Translation<typeof ENGLISH> = {
  "rs.eliminated": "تم إقصاؤك!",
  "rs.by": "على يد {name}",
  "rs.ownTrail": "اصطدمت بأثرك",
  "rs.newBest": "رقم قياسي جديد!",
  "rs.unsaved": "لا يمكن حفظ تقدّمك على هذا الجهاز.",
  "rs.territory": "الأرض",
  "rs.rankOf": "من {n}",
  "rs.time": "الوقت",
  "rs.xpToGo": "بقي {n} XP",
  "rs.levelUp": "المستوى {n}!",
  "rs.watch": "شاهد",
  "rs.nextMap": "الخريطة التالية",
  "rs.allCleared": "اجتزت كل الخرائط!",
  "rs.mission": "المهمة",
  "rs.andMore": "والبقية: {n}",
  "rs.kos": "الإقصاءات",
  "rs.boxes": "الصناديق",
  "rs.round": "الجولة {n}",
  "rs.winner": "الفائز",
  "rs.you": "أنت",
  "mission.eliminate": "أقصِ لاعبًا",
  "mission.coins": "اجمع {n} عملة",
  "mission.done": "أنجزت المهمة!",
  "mission.failed": "انتهى الوقت",
};
