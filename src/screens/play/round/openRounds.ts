/** Collects the rewards of rounds. The server pays each once, however late and often it is asked. */
import { callUntilAnswered, Refusal } from "../../../core/rpc";
import { accountStore } from "../../../data/player/account";
import { type RoundReward, settleOnlineRound } from "../../../online/rooms/calls";
import { placeIn, tellRoundResult } from "../../../online/rooms/results";
import { keepAccountFigures } from "../../keepSave";
import { type KeptRound, keepRound, openRounds } from "./memory";
import type { RoundOutcome } from "./outcome";

/** What the server has paid; `failed` if it never answered. */
export interface GrantedReward extends RoundReward {
  failed?: true;
}

/** Asks for a round's reward. Until there is an answer the round stays open on the device. */
export async function collectReward(
  kept: KeptRound,
  { position, totalPlayers, percent, eliminated }: Omit<RoundOutcome, "rows" | "won">,
  kos: number,
): Promise<GrantedReward> {
  const { roomId, round } = kept;
  const data = { roomId, round, position, totalPlayers, percent, eliminated, kos };
  try {
    const granted = await callUntilAnswered(() => settleOnlineRound({ data }));
    closeRound(kept);
    return granted;
  } catch (error) {
    console.warn("[play] the round could not be reported", error);
    return { xp: 0, coins: 0, failed: isRefused(kept, error) ? undefined : true };
  }
}

/** Collects this account's rewards for rounds that it left, or whose page was closed, before the payment. */
export async function settleOpenRounds(userId: string): Promise<void> {
  const paid = await Promise.all(openRounds(userId).map(settleOpenRound));
  if (paid.includes(true)) await keepAccountFigures();
}

/** Whether the round was paid. */
async function settleOpenRound(kept: KeptRound): Promise<boolean> {
  const { roomId, round, side, userId } = kept;
  let result = kept.shown;
  if (result === undefined) {
    const ask = () => tellRoundResult({ roomId, round, seen: null });
    const told = await callUntilAnswered(ask).catch((error) => void isRefused(kept, error));
    // Without any report the round may still be played.
    if (!told || (told.length === 0 && Date.now() < kept.overBy)) return false;
    result = told[0] ?? null;
  }

  const position = placeIn(result, side);
  const { percent, eliminated } = result?.[position - 1] ?? { percent: 0, eliminated: true };
  const totalPlayers = Math.max(position, result?.length ?? 0);
  await collectReward(
    kept,
    { position, totalPlayers, percent, eliminated },
    kept.lives[`u:${userId}`]?.kos ?? 0,
  );
  return true;
}

/** Whether the server has refused for good: the account didn't play the round, or it is forgotten by now. */
function isRefused(kept: KeptRound, error: unknown): boolean {
  // After a change of account the refusal was meant for the other one.
  const refused = error instanceof Refusal && accountStore.get().user?.id === kept.userId;
  if (refused) closeRound(kept);
  return refused;
}

function closeRound(kept: KeptRound): void {
  kept.isSettled = true;
  keepRound(kept);
}
