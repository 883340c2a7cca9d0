/*
 * Russian texts of the mode in which knocking out a player takes all of their land, and of the
 * screen where a way to play is chosen.
 */
import type { Translation } from "../../translation";
import type { AON_TEXTS as ENGLISH } from "../en/aon";

/**
 * `aon.goal` takes its share from `{pct}`, but the 90% in `iomodes.aonSub` is plain text that no
 * value can change. `iomodes.title` must stay the same as in English.
 */
export const AON_TEXTS: Translation<typeof ENGLISH> = {
  "aon.youTook": "Вся земля игрока {name} теперь твоя!",
  "aon.youWin": "ПОБЕДА!",
  "aon.wins": "ПОБЕЖДАЕТ {name}!",
  "aon.title": "ВСЁ ИЛИ НИЧЕГО",
  "aon.reward": "+{n} монет",
  "aon.nextMatch": "Новый матч через {n}",
  "aon.tagline": "Выбей игрока и забери ВСЮ его землю",
  "aon.goal": "Кто первым наберёт {pct}%, тот победил!",
  "aon.leader": "Лидер",
  "aon.took": "{name} забирает всё!",
  "iomodes.title": "IO",
  "iomodes.sub": "Выбери, как играть",
  "iomodes.classic": "КЛАССИКА",
  "iomodes.classicSub": "Открытый мир. Раскрась его в свой цвет.",
  "iomodes.aonSub": "Выбиваешь — забираешь всю землю. Кто первым наберёт 90%, тот победил.",
  "iomodes.new": "НОВОЕ",
};
