/** The rounds that a device remembers: for a page that is reloaded, and until the server has paid. */
import { readJson, writeJson } from "../../../core/storage";
import { type RoundResult, readResult } from "../../../online/rooms/results";
import type { Lives } from "../../../online/rooms/session";
import { isCount, isFields, isNumber } from "../../../online/wire";
import type { MatchState } from "../../../sim/types";

const KEY = "quillmoor.round";
/** More than anybody leaves unpaid within the day for which the server remembers a round. */
const MOST = 20;

export interface KeptRound {
  matchId: string;
  roomId: string;
  round: number;
  /** The account that plays it. */
  userId: string;
  /** Id of the player's entry in the result: the id of their team, or their own uid. */
  side: string;
  /** The player is the only person in it, so nobody else can report its end. */
  alone: boolean;
  /** Device time in ms by which the round is over, even if nobody has reported its end. */
  overBy: number;
  /** The last state of the player and of the computer players that this device drives. */
  lives: Lives;
  /** Coins that the player has picked up and that are credited already. */
  coins: number;
  /**
   * The result on the player's card, from its first appearance on; null if nobody saw the end. It is the one
   * that is paid, and later reports change it no more.
   */
  shown?: RoundResult | null;
  /** The server has paid it, or has nothing to pay. */
  isSettled: boolean;
}

function readLives(stored: unknown): Lives {
  const lives: Record<string, Lives[string]> = {};
  for (const [uid, life] of Object.entries(isFields(stored) ? stored : {})) {
    if (!isFields(life) || !isCount(life.kos) || !isCount(life.boxes)) continue;
    lives[uid] = { alive: life.alive !== false, kos: life.kos, boxes: life.boxes };
  }
  return lives;
}

function readRound(stored: unknown): KeptRound | null {
  if (!isFields(stored)) return null;
  const { matchId, roomId, round, userId, side, overBy, coins } = stored;
  const names = { matchId, roomId, userId, side };
  if (!Object.values(names).every((name) => typeof name === "string")) return null;
  if (!isCount(round) || !isNumber(overBy) || !isNumber(coins)) return null;
  return {
    ...(names as Record<keyof typeof names, string>),
    ...{ round, overBy, coins, lives: readLives(stored.lives) },
    alone: stored.alone === true,
    shown: stored.shown === undefined ? undefined : readResult(stored.shown),
    isSettled: stored.isSettled === true,
  };
}

function readRounds(): KeptRound[] {
  const stored = readJson(KEY);
  return Array.isArray(stored) ? stored.map(readRound).filter((round) => round !== null) : [];
}

export const findRound = (matchId: string, userId: string): KeptRound | undefined =>
  readRounds().find((round) => round.matchId === matchId && round.userId === userId);

/** The account's rounds that the server has not paid yet. */
export const openRounds = (userId: string): KeptRound[] =>
  readRounds().filter((round) => round.userId === userId && !round.isSettled);

/** Stores the round as it is now. A new one takes the place of those that are settled. */
export function keepRound(round: KeptRound): void {
  const rounds = readRounds();
  const index = rounds.findIndex(
    ({ matchId, userId }) => matchId === round.matchId && userId === round.userId,
  );
  if (index >= 0) rounds[index] = round;
  const kept = index >= 0 ? rounds : [...rounds.filter(({ isSettled }) => !isSettled), round];
  writeJson(KEY, kept.slice(-MOST));
}

/** Call it when the player has fallen or left: without other people the round ends there. */
export function endAlone(round: KeptRound): void {
  if (!round.alone || round.isSettled) return;
  round.overBy = Date.now();
  keepRound(round);
}

/** Returns a function for every frame, which stores the lives when they have changed. */
export function createLivesKeeper(round: KeptRound, { entities, boxRush }: MatchState): () => void {
  let stored = -1;
  return () => {
    // Tells whether any life has changed. All falls together weigh less than one knockout or box.
    let sum = 0;
    for (const { remote, alive, kos, boxes } of entities)
      if (!remote) sum += kos + boxes + (alive ? 0 : 0.01);
    if (sum === stored) return;
    stored = sum;
    const own = entities.filter(({ remote, departed }) => !remote && !departed);
    round.lives = Object.fromEntries(own.map(({ uid, alive, kos, boxes }) => [uid, { alive, kos, boxes }]));
    keepRound(round);
    if (!entities[0].alive && !boxRush) endAlone(round);
  };
}
