/*
 * Russian texts of the campaign of that mode, from the state of each land to the stages and the
 * winner of a round.
 */
import type { Translation } from "../../translation";
import type { AON_CAMPAIGN_TEXTS as ENGLISH } from "../en/aonCampaign";

/**
 * Values go in as they are, so the wording around them must not need another case or gender:
 * "Открыто: {world}!" fits a world of whatever name. With n = 3 and total = 12, `aoncamp.progress`
 * reads "Покорено: 3 из 12".
 */
export const AON_CAMPAIGN_TEXTS: Translation<typeof ENGLISH> = {
  "aoncamp.worldSub": "Один мир, а земель в нём {n} — покори их все",
  "aoncamp.progress": "Покорено: {n} из {total}",
  "aoncamp.notRecorded": "Не удалось сохранить победу.",
  "aoncamp.nextLand": "Твоя следующая земля",
  "aoncamp.yours": "Твоя земля",
  "aoncamp.holds": "Земля игрока {name}",
  "aoncamp.locked": "Сначала выиграй предыдущий этап",
  "aoncamp.keepIt": "Сыграй ещё, чтобы удержать её",
  "aoncamp.takeIt": "Выиграй здесь раунд — и корона твоя",
  "aoncamp.free": "Хозяина пока нет — успей раньше всех",
  "aoncamp.enter": "ВОЙТИ",
  "aoncamp.you": "Ты",
  "aoncamp.unlocked": "Открыто: {world}!",
  "aoncamp.allDone": "Все этапы пройдены!",
  "aoncamp.title": "КАМПАНИЯ «ВСЁ ИЛИ НИЧЕГО»",
  "aoncamp.sub": "Победи в одном мире — откроется следующий. Правило то же: набери 90% раньше всех.",
  "aoncamp.stage": "Этап {n}",
  "aoncamp.winner": "Победитель: {name}",
  "aoncamp.play": "ИГРАТЬ",
};
