import { addMyPassMatch } from "../../../data/player/colorPass";
import { loadSave } from "../../../data/player/save";
import { type RoundReward, settleOnlineRound } from "../../../online/rooms/calls";
import { playWin } from "../../../shell/audio/effects";
import type { MatchState } from "../../../sim/types";
import { keepAccountFigures, keepSave } from "../../keepSave";
import { countMatch } from "../settle";
import type { RoundAddress } from "./address";
import type { RoundOutcome } from "./outcome";

/** Reports an ended round. `show` is called at once, and again with what the server has paid. */
export async function settleRound(
  match: MatchState,
  { roomId, round }: RoundAddress,
  outcome: RoundOutcome,
  show: (granted: RoundReward | null) => void,
): Promise<void> {
  const { position, totalPlayers, percent, eliminated, won } = outcome;
  if (won) playWin();
  const save = loadSave();
  keepSave({ ...save, stats: countMatch(save.stats, match, outcome) });
  show(null);

  addMyPassMatch(won).catch(() => {}); // the season's points are no reason to bother the player
  const data = { roomId, round, position, totalPlayers, percent, eliminated, kos: match.playerKOs };
  const granted = await settleOnlineRound({ data }).catch((error) => {
    console.warn("[play] the round could not be reported", error);
    return { xp: 0, coins: 0 };
  });
  show(granted);

  // For the card's news of a level, and the next round's HUD.
  await keepAccountFigures();
}
