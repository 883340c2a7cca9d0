/*
 * Ukrainian texts of the campaign of that mode, from the state of each land to the stages and the
 * winner of a round.
 */
import type { Translation } from "../../translation";
import type { AON_CAMPAIGN_TEXTS as ENGLISH } from "../en/aonCampaign";

/**
 * The 90% in `aoncamp.sub` is plain text and has to follow the rule of the game by hand.
 * Placeholders may stand anywhere in the sentence, as in `aoncamp.worldSub`, but their names must
 * be those of the English text.
 */
export const AON_CAMPAIGN_TEXTS: Translation<typeof ENGLISH> = {
  "aoncamp.worldSub": "Світ один, а земель у ньому {n} — підкори їх усі",
  "aoncamp.progress": "Підкорено: {n} з {total}",
  "aoncamp.notRecorded": "Не вдалося зберегти перемогу.",
  "aoncamp.nextLand": "Твоя наступна земля",
  "aoncamp.yours": "Твоя земля",
  "aoncamp.holds": "Земля гравця {name}",
  "aoncamp.locked": "Спершу виграй попередній етап",
  "aoncamp.keepIt": "Зіграй іще, щоб її втримати",
  "aoncamp.takeIt": "Виграй тут раунд — і корона твоя",
  "aoncamp.free": "Господаря поки немає — випереди всіх",
  "aoncamp.enter": "УВІЙТИ",
  "aoncamp.you": "Ти",
  "aoncamp.unlocked": "Відкрито: {world}!",
  "aoncamp.allDone": "Усі етапи пройдено!",
  "aoncamp.title": "КАМПАНІЯ «УСЕ АБО НІЧОГО»",
  "aoncamp.sub":
    "Переможи в одному світі — відкриється наступний. Правило те саме: здобудь 90% раніше за всіх.",
  "aoncamp.stage": "Етап {n}",
  "aoncamp.winner": "Переможець: {name}",
  "aoncamp.play": "ГРАТИ",
};
