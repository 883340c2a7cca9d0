import type { Dictionary } from "../languages";

/** Classic IO: the choice of a map and its win screen. */
export const CLASSIC_IO_TEXTS: Dictionary = {
  en: {
    "cio.worldSub": "First to 85% of a map wins it - and stands on it",
    "cio.playing": "{n} playing now",
    "cio.empty": "Nobody playing now",
    "cio.yours": "You are the last winner",
    "cio.holds": "Last winner: {name}",
    "cio.needStars": "{n} more stars open it",
    "cio.keepIt": "Win again to stay on it",
    "cio.takeIt": "Reach 85% and the map is yours",
    "cio.free": "Nobody has won here yet - be the first",
    "cio.enter": "ENTER",
    "cio.goal": "Goal 85%",
    "cio.youWin": "YOU WIN!",
    "cio.wins": "{name} WINS!",
    "cio.sub": "First to 85% of the map",
    "cio.reward": "+{n} coins",
    "cio.onMap": "Your character now stands on this map",
    "cio.nextRound": "New round in {n}",
  },
  he: {},
  es: {},
  ar: {},
  ru: {},
  uk: {},
};
