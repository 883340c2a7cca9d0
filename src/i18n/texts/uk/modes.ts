/*
 * Ukrainian texts of the choice between modes, the list of open maps and the button that leads to
 * the next stage.
 */
import type { Translation } from "../../translation";
import type { MODES_TEXTS as ENGLISH } from "../en/modes";

/**
 * `modes.live` stays as in English, which the test expects. With n = 4 and total = 9,
 * `modes.progress` reads "Етап 4 з 9"; the 90% in `modes.aonSub` is plain text.
 */
export const MODES_TEXTS: Translation<typeof ENGLISH> = {
  "modes.aonTitle": "УСЕ АБО НІЧОГО",
  "modes.kicker": "Обери режим",
  "modes.classicTitle": "КЛАСИКА IO",
  "modes.classicSub": "Відкритий світ — захопи якнайбільше землі",
  "modes.aonSub": "Здобудь 90% раніше за всіх — етап за етапом",
  "modes.maps": "Мап: {n}",
  "modes.stages": "Етапів: {n}",
  "modes.live": "LIVE {n}",
  "modes.allWon": "Усі етапи пройдено!",
  "modes.progress": "Етап {n} з {total}",
  "modes.start": "Почни з етапу 1",
  "classic.playNow": "ДО ГРИ",
  "classic.playNowSub": "На найлюднішу з доступних мап",
  "classic.open": "Доступні тобі",
  "classic.stars": "Відкриються за зірки",
  "classic.playing": "У грі: {n}",
  "journey.quick": "ШВИДКА ГРА",
  "journey.quickSub": "Спільна кімната, без етапів",
  "journey.next": "ТВІЙ НАСТУПНИЙ ЕТАП",
  "journey.play": "ГРАТИ",
};
