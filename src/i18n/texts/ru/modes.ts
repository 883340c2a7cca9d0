/*
 * Russian texts of the choice between modes, the list of open maps and the button that leads to
 * the next stage.
 */
import type { Translation } from "../../translation";
import type { MODES_TEXTS as ENGLISH } from "../en/modes";

/**
 * `modes.live` must read as in English, since the test lists it among the equal texts. "Карт: {n}"
 * and "Этапов: {n}" keep one form of the noun for 1, 3 or 5.
 */
export const MODES_TEXTS: Translation<typeof ENGLISH> = {
  "modes.aonTitle": "ВСЁ ИЛИ НИЧЕГО",
  "modes.kicker": "Выбери режим",
  "modes.classicTitle": "КЛАССИКА IO",
  "modes.classicSub": "Открытый мир — захвати как можно больше земли",
  "modes.aonSub": "Набери 90% раньше всех — этап за этапом",
  "modes.maps": "Карт: {n}",
  "modes.stages": "Этапов: {n}",
  "modes.live": "LIVE {n}",
  "modes.allWon": "Все этапы пройдены!",
  "modes.progress": "Этап {n} из {total}",
  "modes.start": "Начни с этапа 1",
  "classic.playNow": "В ИГРУ",
  "classic.playNowSub": "На самую людную из доступных карт",
  "classic.open": "Доступны тебе",
  "classic.stars": "Откроются за звёзды",
  "classic.playing": "В игре: {n}",
  "journey.quick": "БЫСТРАЯ ИГРА",
  "journey.quickSub": "Общая комната, без этапов",
  "journey.next": "ТВОЙ СЛЕДУЮЩИЙ ЭТАП",
  "journey.play": "ИГРАТЬ",
};
