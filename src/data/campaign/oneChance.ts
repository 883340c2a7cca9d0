/** ONE CHANCE: a ladder of maps played one after the other on a single life. */
import { callRpc } from "../../core/rpc";
import type { BotDifficulty } from "../../core/tuning";
import type { Amounts, LookColumns } from "../types";

export interface OneChanceMap {
  /** A campaign world. */
  worldId: string;
  /** The same island on every device. */
  seed: number;
  difficulty: BotDifficulty;
  /** Factor on the bots' speed. */
  botSpeedScale: number;
  /** 0..1. */
  botIQ: number;
  /** Factor on the bots' error rate. */
  botMistakeScale: number;
  /** Bots never chase the player. */
  gentleBots?: true;
}

function makeMap(
  worldId: string,
  seed: number,
  difficulty: BotDifficulty,
  botSpeedScale: number,
  botIQ: number,
  botMistakeScale: number,
): OneChanceMap {
  return { worldId, seed, difficulty, botSpeedScale, botIQ, botMistakeScale };
}

export const ONE_CHANCE_MAPS: readonly OneChanceMap[] = [
  { ...makeMap("summer", 11, "EASY", 0.88, 0.06, 1.5), gentleBots: true },
  makeMap("jungle", 91, "EASY", 1.02, 0.3, 0.85),
  makeMap("magic", 181, "NORMAL", 1, 0.42, 0.9),
  makeMap("sunset", 271, "NORMAL", 1.03, 0.56, 0.75),
  makeMap("volcano", 331, "HARD", 1, 0.7, 0.85),
  makeMap("cloud", 383, "HARD", 1.04, 0.84, 0.7),
  makeMap("cosmic", 433, "EXPERT", 1.06, 1, 0.8),
  makeMap("candy", 487, "EXPERT", 1.07, 1, 0.78),
  makeMap("park", 540, "EXPERT", 1.08, 1, 0.76),
  makeMap("ice", 593, "EXPERT", 1.09, 1, 0.74),
  makeMap("underwater", 646, "EXPERT", 1.1, 1, 0.71),
  makeMap("space", 699, "EXPERT", 1.11, 1, 0.68),
  makeMap("cemetery", 752, "EXPERT", 1.12, 1, 0.65),
  makeMap("dragon", 805, "EXPERT", 1.13, 1, 0.61),
  makeMap("darkcastle", 858, "EXPERT", 1.14, 1, 0.58),
  makeMap("ninja", 911, "EXPERT", 1.15, 1, 0.55),
  makeMap("robot", 964, "EXPERT", 1.16, 1, 0.52),
  makeMap("pirate", 1017, "EXPERT", 1.17, 1, 0.49),
  makeMap("carnival", 1070, "EXPERT", 1.18, 1, 0.46),
  makeMap("egypt", 1123, "EXPERT", 1.19, 1, 0.43),
  makeMap("savanna", 1176, "EXPERT", 1.2, 1, 0.39),
  makeMap("wildwest", 1229, "EXPERT", 1.21, 1, 0.36),
  makeMap("music", 1282, "EXPERT", 1.22, 1, 0.33),
  makeMap("chocolate", 1335, "EXPERT", 1.23, 1, 0.3),
];

/** Index of a map for any number; the first one's for what is no number. */
export function clampMapIndex(index: number): number {
  if (!Number.isFinite(index)) return 0;
  return Math.max(0, Math.min(ONE_CHANCE_MAPS.length - 1, Math.floor(index)));
}

export function mapAt(index: number): OneChanceMap {
  return ONE_CHANCE_MAPS[clampMapIndex(index)];
}

/** The map after this one; null after the last. */
export function nextMapIndex(index: number): number | null {
  const next = clampMapIndex(index) + 1;
  return next < ONE_CHANCE_MAPS.length ? next : null;
}

/** What a map brings beside what was collected on it. */
export function mapRunRewards(index: number, survived: boolean): Amounts {
  if (!survived) return { xp: 25, coins: 10 };
  const place = clampMapIndex(index);
  // Rewards rise steeply up to the seventh map, and less from there.
  const steep = Math.min(place, 6);
  const flat = place - steep;
  return { xp: 90 + 40 * steep + 15 * flat, coins: 45 + 20 * steep + 8 * flat };
}

// ---------------------------------------------------------------- the server's record of the run

/** A row of the board; maps count from 1. */
interface OneChanceEntry {
  /** Account id. */
  id: string;
  name: string;
  /** Place, from 1. */
  rank: number;
  /** The farthest map reached. */
  map: number;
  /** The caller's own row. */
  me: boolean;
  look: LookColumns;
}

export interface OneChanceBoard {
  /** Best first. */
  top: OneChanceEntry[];
  /** The caller's own standing. */
  me: { map: number; rank: number } | null;
}

export async function fetchOneChanceBoard(): Promise<OneChanceBoard> {
  const board = await callRpc<Partial<OneChanceBoard> | null>("get_one_chance_board");
  return { top: board?.top ?? [], me: board?.me ?? null };
}
