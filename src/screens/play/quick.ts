/*
 * Supplies the rules of a quick game: how its match is built, when it ends and what it pays.
 */
import { grantProgress } from "../../data/player/progress";
import { buildPlayMatch, type MatchOptions, optionRules } from "./build";
import type { SoloRules } from "./state";

/** A timed game against seven bots. Only addresses lead here, such as one with a seed. */
export function quickGame(options: MatchOptions = {}): SoloRules {
  return {
    worldId: "island",
    recordKey: "quick:island",
    home: "/",
    label: "QUILLMOOR",
    // The options are spread last, so they can replace the number of bots and the difficulty.
    build: (save) => buildPlayMatch(save, { bots: 7, difficulty: "NORMAL", ...optionRules(options) }),
    judge: (match) => match.over,
    settle(match, save, result) {
      // A match with 50 xp pays 170 when won and 80 otherwise.
      const credit = {
        xp: match.xp + (result.won ? 120 : 30),
        coins: match.coins + (result.won ? 60 : 15),
      };
      return {
        save: grantProgress(save, credit.xp, credit.coins),
        credit,
        card: { kind: "run", result, granted: credit, place: null },
      };
    },
    // Passes no options on: a repeat falls back to the defaults.
    again: () => quickGame(),
  };
}
