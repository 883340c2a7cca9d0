/** What the art of projectiles and of the revive post's figure is made with. */
import { fillOutline, inFrame, linearGradient, pointsPath, starPoints } from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import type { Projectile, ShotKind } from "../../sim/types";

export const PROJECTILE_COLORS: Readonly<Record<ShotKind, string>> = {
  fire: "#ff8a3c",
  volt: "#fff36b",
  gust: "#dff7ff",
  hex: "#e879ff",
  wave: "#57b0ff",
};

/** Pixels of a projectile's sprite for each world pixel. */
export const SHOT_SPRITE_SCALE = 3;

/** Sprites by projectile kind and part, joined by a bar. */
export const projectileSpriteCache = new Map<string, HTMLCanvasElement>();

/** A tail that tapers off behind a projectile whose head is at the origin; sizes in world pixels. */
export function drawCometTail(
  ctx: Ctx,
  { a }: Projectile,
  length: number,
  halfWidth: number,
  color: string,
): void {
  inFrame(ctx, [0, 0, a], () => {
    const tail = linearGradient(ctx, -length, 0, 0, 0, [
      [0, "rgba(255,255,255,0)"],
      [1, color],
    ]);
    const outline = [
      [-length, 0],
      [-0.45 * length, -halfWidth, 0, -0.55 * halfWidth],
      [0, 0.55 * halfWidth],
      [-0.45 * length, halfWidth, -length, 0],
    ];
    fillOutline(ctx, outline, tail);
  });
}

/** Fills a five-pointed star in the context's colour. */
export function fillStar(ctx: Ctx, x: number, y: number, radius: number): void {
  pointsPath(ctx, starPoints(x, y, radius, 0.45 * radius));
  ctx.fill();
}
