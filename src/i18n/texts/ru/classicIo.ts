/*
 * Russian texts of the open rounds that are won by taking 85% of a map, and of the map's last
 * winner.
 */
import type { Translation } from "../../translation";
import type { CLASSIC_IO_TEXTS as ENGLISH } from "../en/classicIo";

/**
 * The 85% is plain text in `cio.worldSub`, `cio.takeIt`, `cio.goal` and `cio.sub`, so a new share
 * means changing all four, here and in the other languages.
 */
export const CLASSIC_IO_TEXTS: Translation<typeof ENGLISH> = {
  "cio.worldSub": "Кто первым займёт 85% карты, тот на ней и красуется",
  "cio.playing": "Сейчас в игре: {n}",
  "cio.empty": "Сейчас никто не играет",
  "cio.yours": "Последняя победа — твоя",
  "cio.holds": "Последний победитель: {name}",
  "cio.needStars": "Не хватает звёзд: {n}",
  "cio.keepIt": "Победи снова, чтобы остаться на карте",
  "cio.takeIt": "Займи 85% — и карта твоя",
  "cio.free": "Здесь ещё никто не побеждал — успей раньше всех",
  "cio.enter": "ВОЙТИ",
  "cio.goal": "Цель: 85%",
  "cio.youWin": "ПОБЕДА!",
  "cio.wins": "ПОБЕЖДАЕТ {name}!",
  "cio.sub": "85% карты — раньше всех",
  "cio.reward": "+{n} монет",
  "cio.onMap": "Теперь на этой карте стоит твой герой",
  "cio.nextRound": "Новый раунд через {n}",
};
