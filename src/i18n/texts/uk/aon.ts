/*
 * Ukrainian texts of the mode in which knocking out a player takes all of their land, and of the
 * screen where a way to play is chosen.
 */
import type { Translation } from "../../translation";
import type { AON_TEXTS as ENGLISH } from "../en/aon";

/**
 * "гравця {name}" lets the noun carry the case, so the name stays as the player wrote it. The 90%
 * in `iomodes.aonSub` is plain text, unlike `{pct}` in `aon.goal`.
 */
export const AON_TEXTS: Translation<typeof ENGLISH> = {
  "aon.youTook": "Уся земля гравця {name} тепер твоя!",
  "aon.youWin": "ПЕРЕМОГА!",
  "aon.wins": "ПЕРЕМАГАЄ {name}!",
  "aon.title": "УСЕ АБО НІЧОГО",
  "aon.reward": "+{n} монет",
  "aon.nextMatch": "Новий матч через {n}",
  "aon.tagline": "Вибий гравця й забери ВСЮ його землю",
  "aon.goal": "Перемагає той, хто першим здобуде {pct}%!",
  "aon.leader": "Лідер",
  "aon.took": "{name} забирає все!",
  "iomodes.title": "IO",
  "iomodes.sub": "Обери, як грати",
  "iomodes.classic": "КЛАСИКА",
  "iomodes.classicSub": "Відкритий світ. Розфарбуй його у свій колір.",
  "iomodes.aonSub": "Вибиваєш — забираєш усю землю. Перемагає той, хто першим здобуде 90%.",
  "iomodes.new": "НОВЕ",
};
