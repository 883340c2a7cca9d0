import type { Ctx } from "../../scenery/types";
import type { Monster, Projectile, ShotKind } from "../../sim/types";

export interface MonsterSprite {
  canvas: HTMLCanvasElement;
  /** Where it is drawn, in sprite units from the foot point. */
  ox: number;
  oy: number;
  w: number;
  h: number;
}

export interface MonsterBillboard {
  sprite: MonsterSprite;
  /** World pixels for each sprite unit. */
  size: number;
  /** World pixels above the ground. */
  lift: number;
  /** Size of its shadow. */
  shrink: number;
  /** Factor on its size while it aims. */
  swell: number;
  /** 1 faces right, -1 left. */
  face: number;
  /** Radians by which it reels while stunned. */
  sway: number;
  /** Squash and stretch of its run, and its lean in radians. */
  shape: { sx: number; sy: number; tilt: number };
  /** The ring around it while it aims; `pulse` is 0..1. */
  aim: { glow: string; pulse: number } | null;
}

export interface ProjectileSprite {
  /** Square, with the projectile in its middle, heading right. */
  img: HTMLCanvasElement;
  /** Radians by which it is to be turned. */
  rot: number;
}

/** Art of the boss rush, which fills this record when it loads. What is missing is not drawn. */
interface CreaturePainters {
  /** In the world transform, with its ground shadow; `pixelScale` is device pixels per world pixel. */
  drawMonster?(ctx: Ctx, monster: Monster, pixelScale: number, shot: ShotKind | null): void;
  /** After every frame: bakes a little of what the monsters are going to show. */
  warmMonsters?(monsters: readonly Monster[], pixelScale: number, shot: ShotKind | null): void;
  /** In the world transform. */
  drawProjectile?(ctx: Ctx, projectile: Projectile): void;
  /** For the 3D view: how a monster stands at this moment. The record holds until the next call. */
  monsterBillboard?(monster: Monster, pixelScale: number, shot: ShotKind | null): MonsterBillboard | null;
  /** For the 3D view: a part of a shot as a still picture, and the opacity of both parts. */
  projectileSprite?(projectile: Projectile, part: "trail" | "body"): ProjectileSprite | null;
  projectileAlpha?(projectile: Projectile): number;
  /** The revive post's ring around the origin, squeezed vertically by `flattening`; `clock` in seconds. */
  drawShopRing?(ctx: Ctx, clock: number, near: boolean, flattening: number): void;
  /** The post's light and the figure in it, rising from the origin. */
  drawShopBeam?(ctx: Ctx, clock: number): void;
}

export const creaturePainters: CreaturePainters = {};
