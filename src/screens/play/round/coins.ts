import type { MatchState } from "../../../sim/types";
import { keepCoins } from "../../keepSave";
import { type KeptRound, keepRound } from "./memory";

/** Credits the coins picked up since the last call, and adds them to `kept` for the card. */
export async function keepRoundCoins(match: MatchState, kept: KeptRound): Promise<void> {
  const { coins } = match;
  if (coins === 0) return;
  kept.coins += coins;
  keepRound(kept);
  const granted = await keepCoins(match);
  // The rest was beyond the daily limit.
  kept.coins -= coins - granted;
}
