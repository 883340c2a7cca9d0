/** Collects the rewards of rounds. The server pays each once, however late and often it is asked. */
import { Refusal } from "../../../core/rpc";
import { addMyPassMatch } from "../../../data/player/colorPass";
import { callFor, sendOwed } from "../../../data/player/owed";
import { type RoundReward, settleOnlineRound } from "../../../online/rooms/calls";
import { placeIn, type RoundResult, tellRoundResult } from "../../../online/rooms/results";
import { keepAccountFigures } from "../../keepSave";
import { type KeptRound, openRounds, ROUNDS } from "./memory";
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
  tries?: number,
): Promise<GrantedReward> {
  const { roomId, round } = kept;
  const data = { roomId, round, position, totalPlayers, percent, eliminated, kos };
  try {
    return await sendOwed(ROUNDS, kept, () => settleOnlineRound({ data }), tries);
  } catch (error) {
    console.warn("[play] the round could not be reported", error);
    return { xp: 0, coins: 0, failed: error instanceof Refusal ? undefined : true };
  }
}

/** Collects this account's rewards for rounds that it left, or whose page was closed, before the payment. */
export async function settleOpenRounds(userId: string, tries?: number): Promise<void> {
  await Promise.all(openRounds(userId).map((round) => settleOpenRound(round, tries)));
}

export async function settleOpenRound(kept: KeptRound, tries?: number): Promise<void> {
  const { roomId, round, side, userId } = kept;
  let result = kept.shown;
  if (result === undefined) {
    const isOver = Date.now() >= kept.overBy;
    const ask = (seen: RoundResult | null) =>
      callFor(kept, () => tellRoundResult({ roomId, round, seen }), tries).catch(() => null);
    let told = await ask(null);
    if (told?.length === 0 && isOver && kept.known) told = await ask(kept.known);
    // Without any report the round may still be played.
    if (!told || (told.length === 0 && !isOver)) return;
    result = told[0] ?? null;
  }

  const position = placeIn(result, side);
  const { percent, eliminated } = result?.[position - 1] ?? { percent: 0, eliminated: true };
  const totalPlayers = Math.max(position, result?.length ?? 0);
  const kos = kept.lives[`u:${userId}`]?.kos ?? 0;
  const granted = await collectReward(kept, { position, totalPlayers, percent, eliminated }, kos, tries);
  // A card has counted the match already. Where the round's page still lives and shows one later, the id is the same.
  if (kept.isSettled && kept.shown === undefined) addMyPassMatch(position === 1, kept.id);
  if (!granted.failed) await keepAccountFigures();
}
