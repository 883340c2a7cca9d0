import type { Ctx } from "../scenery/types";
import type { Monster, Projectile, ShotKind } from "../sim/types";

/** Art of the boss rush, which fills this record when it loads. What is missing is not drawn. */
export interface CreaturePainters {
  /** In the world transform, with its ground shadow; `pixelScale` is device pixels per world pixel. */
  drawMonster?(ctx: Ctx, monster: Monster, pixelScale: number, shot: ShotKind | null): void;
  /** After every frame: bakes a little of what the monsters are going to show. */
  warmMonsters?(monsters: readonly Monster[], pixelScale: number, shot: ShotKind | null): void;
  /** In the world transform. */
  drawProjectile?(ctx: Ctx, projectile: Projectile): void;
  /** The revive post's ring around the origin, squeezed vertically by `flattening`; `clock` in seconds. */
  drawShopRing?(ctx: Ctx, clock: number, near: boolean, flattening: number): void;
  /** The post's light and the figure in it, rising from the origin. */
  drawShopBeam?(ctx: Ctx, clock: number): void;
}

export const creaturePainters: CreaturePainters = {};
