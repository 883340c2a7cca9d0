/*
 * Ukrainian texts of the open rounds that are won by taking 85% of a map, and of the map's last
 * winner.
 */
import type { Translation } from "../../translation";
import type { CLASSIC_IO_TEXTS as ENGLISH } from "../en/classicIo";

/**
 * Four texts state the 85% as plain text: `cio.worldSub`, `cio.takeIt`, `cio.goal` and `cio.sub`.
 * No value passed in can change it, so they have to be edited together.
 */
export const CLASSIC_IO_TEXTS: Translation<typeof ENGLISH> = {
  "cio.worldSub": "Хто першим займе 85% мапи, той на ній і красується",
  "cio.playing": "Зараз у грі: {n}",
  "cio.empty": "Зараз ніхто не грає",
  "cio.yours": "Остання перемога — твоя",
  "cio.holds": "Останній переможець: {name}",
  "cio.needStars": "Бракує зірок: {n}",
  "cio.keepIt": "Переможи знову, щоб лишитися на мапі",
  "cio.takeIt": "Займи 85% — і мапа твоя",
  "cio.free": "Тут іще ніхто не перемагав — випереди всіх",
  "cio.enter": "УВІЙТИ",
  "cio.goal": "Мета: 85%",
  "cio.youWin": "ПЕРЕМОГА!",
  "cio.wins": "ПЕРЕМАГАЄ {name}!",
  "cio.sub": "85% мапи — раніше за всіх",
  "cio.reward": "+{n} монет",
  "cio.onMap": "Тепер на цій мапі стоїть твій герой",
  "cio.nextRound": "Новий раунд через {n}",
};
