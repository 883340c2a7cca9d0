/** What happens in a room of the lab: who plays, who falls when, and who looks away. */
import type { TroubleKind } from "../../../../online/lab/pagePlayer";
import { GAME_MODES, type GameMode } from "../../../../online/rooms/teams";
import { withSeed } from "../../../../sim/lab/headless";

/** Seats. */
export const HOST = 0;
export const GUEST = 1;

/** The call of a start, in seconds after its GO. */
export const CALL = -10.5;

/** Shorter than in the game, since the rest would only repeat itself. */
export const BOX_RUSH_SECONDS = 30;

export interface Trouble {
  kind: TroubleKind;
  seat: number;
  round: number;
  /** When it begins: seconds after the round's GO, or after its first card. */
  after: "GO" | "card";
  at: number;
  /** How long it lasts. */
  seconds: number;
}

export interface RoundsPlan {
  /** Seed of everything that is left to chance. */
  seed: number;
  mode: GameMode;
  humans: number;
  npcs: number;
  rounds: number;
  /**
   * Played seconds after which each player falls in a battle, people first. Every round moves the times on by
   * one.
   */
  falls: number[];
  troubles: Trouble[];
}

const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)];
const between = (least: number, most: number): number => least + Math.random() * (most - least);

/** Two rounds in which everything is the seed's choice. */
export function choosePlan(seed: number): RoundsPlan {
  // Spread out, because neighbouring seeds would start with similar numbers.
  return withSeed(Math.imul(seed, 2654435761) >>> 0, () => {
    const humans = 2 + Math.floor(Math.random() ** 2 * 5);
    const npcs = Math.floor(Math.random() ** 2 * 5);
    // Rounds stay short because all but one fall.
    const falls = Array.from({ length: humans + npcs }, () => between(4, 30));
    falls[Math.floor(Math.random() * humans)] = Infinity;
    const troubles = [1, 2].flatMap((round) => chooseTroubles(round, humans));
    if (Math.random() < 0.1) {
      const after = pick(["GO", "card"] as const);
      troubles.push({ kind: "gone", seat: HOST, round: 2, after, at: between(0, 8), seconds: Infinity });
    }
    if (humans > 2 && Math.random() < 0.5) {
      const seat = 1 + Math.floor(Math.random() * (humans - 1));
      troubles.push({ kind: "gone", seat, round: 1, after: "GO", at: between(0, 32), seconds: Infinity });
    }
    return { seed, mode: GAME_MODES[seed % GAME_MODES.length], humans, npcs, rounds: 2, falls, troubles };
  });
}

/** One or two, at times for several players at once. */
function chooseTroubles(round: number, humans: number): Trouble[] {
  return Array.from({ length: pick([1, 1, 2]) }, (): Trouble[] => {
    const kind = pick(["hidden", "cut off", "socket lost", "asleep", "late", "reloaded"] as const);
    const after = kind !== "late" && Math.random() < 0.3 ? "card" : "GO";
    const at = kind === "late" ? CALL : after === "card" ? between(-1, 9) : between(-4, 32);
    const seconds = kind === "late" || Math.random() < 0.5 ? between(12, 60) : between(1, 12);
    const seats = [...Array(humans).keys()].filter(() => Math.random() < 1.3 / humans);
    return (seats.length > 0 ? seats : [HOST]).map((seat) => ({ kind, seat, round, after, at, seconds }));
  }).flat();
}

/** A readable summary, for debugging a seed. */
export function describePlan({ seed, mode, humans, npcs, troubles }: RoundsPlan): string {
  const lines = troubles.map(({ kind, seat, round, after, at, seconds }) => {
    const who = seat === HOST ? "the host" : `Pilot ${seat}`;
    return `round ${round}, ${at.toFixed(1)} s after ${after}: ${who} ${kind} for ${seconds.toFixed(1)} s`;
  });
  return [`seed ${seed}: ${humans} people and ${npcs} computer players in ${mode}`, ...lines].join("\n  ");
}
