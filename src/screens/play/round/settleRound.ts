import { addMyPassMatch } from "../../../data/player/colorPass";
import { loadSave } from "../../../data/player/save";
import { playWin } from "../../../shell/audio/effects";
import type { MatchState } from "../../../sim/types";
import { keepAccountFigures, keepSave } from "../../keepSave";
import { countMatch } from "../settle";
import { keepRoundCoins } from "./coins";
import type { KeptRound } from "./memory";
import { collectReward, type GrantedReward } from "./openRounds";
import type { RoundOutcome } from "./outcome";

/**
 * Reports an ended round. `show` is called at once, and again with all that the round has brought. `isFirst`: the card
 * has not been shown before the page was loaded anew.
 */
export async function settleRound(
  match: MatchState,
  kept: KeptRound,
  outcome: RoundOutcome,
  isFirst: boolean,
  show: (granted: GrantedReward | null) => void,
): Promise<void> {
  const { won } = outcome;
  if (won) playWin();
  if (isFirst) {
    const save = loadSave();
    keepSave({ ...save, stats: countMatch(save.stats, match, outcome) });
    addMyPassMatch(won, kept.id);
  }
  show(null);

  const credited = keepRoundCoins(match, kept);
  const [granted] = await Promise.all([collectReward(kept, outcome, match.playerKOs), credited]);
  show({ ...granted, coins: granted.coins + kept.coins });

  // The card may show a new level, and the next round's HUD needs the figures too.
  await keepAccountFigures();
}
