import { callUntilAnswered, Refusal } from "../../../core/rpc";
import { accountStore } from "../../../data/player/account";
import { addMyPassMatch } from "../../../data/player/colorPass";
import { loadSave } from "../../../data/player/save";
import { type RoundReward, settleOnlineRound } from "../../../online/rooms/calls";
import type { MatchPlan } from "../../../online/rooms/plan";
import { tellRoundResult } from "../../../online/rooms/results";
import { playWin } from "../../../shell/audio/effects";
import type { MatchState } from "../../../sim/types";
import { keepAccountFigures, keepSave } from "../../keepSave";
import { countMatch } from "../settle";
import type { RoundAddress } from "./address";
import type { RoundOutcome } from "./outcome";

/** What the server has paid; `failed` where it never answered. */
export interface GrantedReward extends RoundReward {
  failed?: true;
}

/** Reports an ended round. `show` is called at once, and again with what the server has paid. */
export async function settleRound(
  match: MatchState,
  address: RoundAddress,
  outcome: RoundOutcome,
  show: (granted: GrantedReward | null) => void,
): Promise<void> {
  const { won } = outcome;
  if (won) playWin();
  const save = loadSave();
  keepSave({ ...save, stats: countMatch(save.stats, match, outcome) });
  show(null);

  addMyPassMatch(won).catch(() => {}); // the season's points are no reason to bother the player
  const granted = await report(address, outcome, match.playerKOs);
  show(granted);

  // For the card's news of a level, and the next round's HUD.
  await keepAccountFigures();
}

/** For a player whose page was closed when the others found the result. */
export async function settleMissedRound(address: RoundAddress, { myTeam }: MatchPlan): Promise<void> {
  const { user } = accountStore.get();
  const { roomId, round } = address;
  const ask = () => tellRoundResult({ roomId, round, seen: null });
  const [result] = await callUntilAnswered(ask).catch(() => []);
  const place = result?.findIndex(({ id }) => id === (myTeam ?? `u:${user?.id}`)) ?? -1;
  if (place < 0) return;
  const { percent, kos, eliminated } = result[place];
  const outcome = { position: place + 1, totalPlayers: result.length, percent, eliminated };
  await report(address, outcome, myTeam ? 0 : kos);
  await keepAccountFigures();
}

/** The server pays once, and also later. */
async function report(
  { roomId, round }: RoundAddress,
  { position, totalPlayers, percent, eliminated }: Omit<RoundOutcome, "rows" | "won">,
  kos: number,
): Promise<GrantedReward> {
  const data = { roomId, round, position, totalPlayers, percent, eliminated, kos };
  try {
    return await callUntilAnswered(() => settleOnlineRound({ data }));
  } catch (error) {
    console.warn("[play] the round could not be reported", error);
    // Whom the server refuses has given the seat up, and has nothing to come.
    return { xp: 0, coins: 0, failed: error instanceof Refusal ? undefined : true };
  }
}
