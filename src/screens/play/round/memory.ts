/** The rounds that a device remembers: for a page that is reloaded, and until the server has paid. */
import {
  keepOwed,
  OWED_KEYS,
  type Owed,
  type OwedList,
  openEntries,
  owedEntries,
  readOwed,
} from "../../../data/player/owed";
import { type RoundResult, readResult } from "../../../online/rooms/results";
import type { Lives } from "../../../online/rooms/session";
import { isCount, isFields, isNumber, isNumbers } from "../../../online/wire";
import { encodeOwnedRuns } from "../../../sim/peers/codec";
import type { MatchState } from "../../../sim/types";

/** No round lasts any longer: the server closes its room. */
const LONGEST_MS = 3_600_000;
/** A page that still shows a round to its fallen player says so for the next three minutes, four times a minute. */
const WATCHED_MS = 180_000;
const SAY_AGAIN_MS = 15_000;
/** A page that has gone for no longer may have been loaded anew. */
export const RELOAD_MS = 20_000;

/** Its id is that of the match. */
export interface KeptRound extends Owed {
  /** The same again, by the name under which older versions of the game look for it. */
  matchId: string;
  roomId: string;
  round: number;
  /** Id of the player's entry in the result: the id of their team, or their own uid. */
  side: string;
  /** The player is the only person in it, so nobody else can report its end. */
  alone: boolean;
  /**
   * Device time in ms by which the round is over, even if nobody has reported its end. Without other people it is
   * over when its page is, which keeps this time ahead until then.
   */
  overBy: number;
  /** The last state of the player and of the computer players that this device drives. */
  lives: Lives;
  /** Coins that the player has picked up and that are credited already. */
  coins: number;
  /** What the page knew of the end when it told the server. It counts later on, if nobody has reported the end. */
  known?: RoundResult;
  /**
   * The result on the player's card, from its first appearance on; null if nobody saw the end. It is the one
   * that is paid, and later reports change it no more.
   */
  shown?: RoundResult | null;
}

function readLives(stored: unknown): Lives {
  const lives: Record<string, Lives[string]> = {};
  for (const [uid, life] of Object.entries(isFields(stored) ? stored : {})) {
    if (!isFields(life) || !isCount(life.kos) || !isCount(life.boxes)) continue;
    const land = isNumbers(life.land) ? life.land : undefined;
    lives[uid] = { alive: life.alive !== false, kos: life.kos, boxes: life.boxes, land };
  }
  return lives;
}

export const ROUNDS: OwedList<KeptRound> = {
  key: OWED_KEYS.rounds,
  keepsSettled: true,
  read(stored) {
    const { matchId, roomId, round, side, overBy, coins } = stored;
    // Older versions store no time of their own, and the round began no later than this one.
    const owed = readOwed({ ...stored, id: matchId, at: stored.at ?? overBy });
    const names = { matchId, roomId, side };
    if (!owed || !Object.values(names).every((name) => typeof name === "string")) return null;
    if (!isCount(round) || !isNumber(overBy) || !isNumber(coins)) return null;
    return {
      ...owed,
      ...(names as Record<keyof typeof names, string>),
      ...{ round, overBy, coins, lives: readLives(stored.lives) },
      alone: stored.alone === true,
      known: readResult(stored.known) ?? undefined,
      shown: stored.shown === undefined ? undefined : readResult(stored.shown),
    };
  },
};

export const findRound = (matchId: string, userId: string): KeptRound | undefined =>
  owedEntries(ROUNDS).find(({ id, userId: owner }) => id === matchId && owner === userId);

/** Whether the player has lately played a round of this room. */
export const comesFromRoom = (roomId: string, userId: string): boolean =>
  owedEntries(ROUNDS).some((round) => round.roomId === roomId && round.userId === userId);

/** The account's rounds that may be asked for now. */
export const openRounds = (userId: string): KeptRound[] => openEntries(ROUNDS, userId);

/** Stores the round as it is now. */
export const keepRound = (round: KeptRound): boolean => keepOwed(ROUNDS, round);

export function newRound(
  own: Pick<KeptRound, "matchId" | "roomId" | "round" | "userId" | "side" | "alone">,
): KeptRound {
  const at = Date.now();
  return { ...own, id: own.matchId, at, overBy: at + LONGEST_MS, lives: {}, coins: 0 };
}

// ---------------------------------------------------------------- rounds without other people

/**
 * Call it in every frame, and about once a second while the page is hidden. While the round's page lives, no other one
 * may collect the reward: its player may still rise as computer players fall. `isWatched`: the player has fallen.
 */
export function holdRound(round: KeptRound, isWatched: boolean): void {
  if (!round.alone || round.isSettled) return;
  const overBy = Date.now() + (isWatched ? WATCHED_MS : LONGEST_MS);
  if (Math.abs(overBy - round.overBy) < SAY_AGAIN_MS) return;
  round.overBy = overBy;
  keepRound(round);
}

/** Call it when the player has left, or the page goes and may be loaded anew: the round ends there. */
export function endAlone(round: KeptRound, isReload = false): void {
  if (!round.alone || round.isSettled) return;
  round.overBy = Date.now() + (isReload ? RELOAD_MS : 0);
  keepRound(round);
}

/** Returns a function for every frame, which stores the lives when they have changed. */
export function createLivesKeeper(round: KeptRound, match: MatchState): () => void {
  const { entities } = match;
  let stored = -1;
  return () => {
    // Tells whether any life has changed, or the land of the fallen. All falls together weigh less than one knockout
    // or box, and all land less than one fall.
    let sum = 0;
    for (const { remote, alive, kos, boxes, cells } of entities)
      if (!remote) sum += kos + boxes + (alive ? 0 : 0.01 + 1e-7 * cells);
    if (sum === stored) return;
    stored = sum;
    const own = entities.filter(({ remote, departed }) => !remote && !departed);
    round.lives = Object.fromEntries(
      own.map((entity) => {
        const { uid, alive, kos, boxes } = entity;
        return [uid, { alive, kos, boxes, land: alive ? undefined : encodeOwnedRuns(match, entity) }];
      }),
    );
    keepRound(round);
  };
}
