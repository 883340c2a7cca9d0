/** What tunes the boss rush. Times are in seconds, distances in cells. */
import type { MatchState, MonsterKind, ShotKind } from "../../sim/types";
import type { LandBoard } from "../../sim/world/land";

export const BOSS_RUSH = {
  worldId: "bossrush",
  gridSize: 170,
  /** Everybody builds the same arena. */
  seed: 2026,
  team: "blue",
  /**
   * A frame is a message about the monsters that have changed, a keyframe one about all of them. At least so long
   * between two frames, and then at most so long between two keyframes.
   */
  sendInterval: 0.125,
  keyframeInterval: 2,
  /** After so long without a frame the monsters stand still. A leader whose own ticks are so far apart steps down. */
  staleSeconds: 4,
  /** After so long without a frame the leader is passed over. */
  takeoverSeconds: 6,
  /** So long somebody who has left the revive post still counts as there. */
  postGraceSeconds: 5,
  channelFor: (runId: string): string => `quillmoor-bossrush-${runId}`,
  monsterChannelFor: (runId: string): string => `quillmoor-bossrush-${runId}-m`,
  maxMonsters: 32,
  /** Factor on the speed of a monster that chases. */
  chaseSpeed: 1.35,
  /** Protection at a stage's start, after a revive and after a shield has saved. */
  graceSeconds: 3,
  /** Count-in of a new stage. */
  interStageSeconds: 3,
  /** Least distance between a player who appears and a monster, and between a spawn point and a monster or the post. */
  spawnClearance: 16,
  /** Whoever comes into a running stage starts anew elsewhere when a monster is nearer. */
  arrivalClearance: 12,
  /** Least distance between a player who appears and a monster that cuts trails. */
  cutterClearance: 38,
  /** Monsters are placed within this distance of a spawn point. */
  spawnBand: 40,
} as const;

export function arenaField({ world }: MatchState): LandBoard {
  return { land: world.land, w: BOSS_RUSH.gridSize, h: BOSS_RUSH.gridSize };
}

export interface MonsterKindDef {
  /** Factor on the size at which it is drawn. */
  scale: number;
  /** Factors on the stage's speed and chase radius. */
  speed: number;
  chase: number;
  /** Radius within which it touches. */
  touch: number;
  /** "stage" fires the stage's `championShot`. */
  shot: ShotKind | "stage" | null;
  /** Rest after a shot, and how near a player has to be for one. */
  cool: number;
  range: number;
  /** Downs a player by standing on the open trail. */
  cutsTrail?: true;
}

export const MONSTER_KINDS: Readonly<Record<MonsterKind, MonsterKindDef>> = {
  splotch: { scale: 1, speed: 1, chase: 1, touch: 1.1, shot: null, cool: 0, range: 0 },
  wraith: { scale: 0.95, speed: 1.15, chase: 1.8, touch: 1, shot: null, cool: 0, range: 0, cutsTrail: true },
  brute: { scale: 1.9, speed: 0.55, chase: 1.1, touch: 2, shot: null, cool: 0, range: 0 },
  hexer: { scale: 1.1, speed: 0.95, chase: 1.4, touch: 1.15, shot: "hex", cool: 1.6, range: 15 },
  tide: { scale: 1.15, speed: 0.85, chase: 1.35, touch: 1.2, shot: "wave", cool: 2.4, range: 15 },
  ember: { scale: 1, speed: 0.8, chase: 1.3, touch: 1.1, shot: "fire", cool: 2.6, range: 14 },
  volt: { scale: 0.92, speed: 1.05, chase: 0.95, touch: 1.05, shot: "volt", cool: 2, range: 9 },
  gale: { scale: 1, speed: 0.9, chase: 1.45, touch: 1.1, shot: "gust", cool: 2.2, range: 16 },
  champion: { scale: 1.45, speed: 0.95, chase: 1.5, touch: 1.6, shot: "stage", cool: 2.2, range: 13 },
  boss: { scale: 2.3, speed: 1.05, chase: 2.2, touch: 2.4, shot: "fire", cool: 1.4, range: 19 },
};

export interface ShotKindDef {
  /** Cells per second. */
  speed: number;
  life: number;
  /** Within which it hits. */
  radius: number;
  /** How long the monster stands aiming before it fires. */
  windup: number;
  effect: "down" | "slow";
}

export const SHOT_KINDS: Readonly<Record<ShotKind, ShotKindDef>> = {
  fire: { speed: 13, life: 1.8, radius: 0.75, windup: 0.5, effect: "down" },
  volt: { speed: 18, life: 0.62, radius: 0.6, windup: 0.42, effect: "down" },
  gust: { speed: 11, life: 2.4, radius: 1, windup: 0.5, effect: "slow" },
  hex: { speed: 15, life: 1.5, radius: 0.8, windup: 0.45, effect: "down" },
  wave: { speed: 9.5, life: 2.6, radius: 1.6, windup: 0.55, effect: "down" },
};

export const SLOW_EFFECT = { factor: 0.55, seconds: 3 } as const;
