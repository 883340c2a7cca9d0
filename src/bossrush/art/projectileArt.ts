/** Shots: drawn as they fly in 2D, and as still sprites that the 3D view turns and fades. */

import { clamp01 } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import type { ProjectileSprite } from "../../render2d/things/creaturePainters";
import {
  drawCometTail,
  PROJECTILE_COLORS,
  projectileSpriteCache,
  SHOT_SPRITE_SCALE,
} from "../../render2d/things/projectileKit";
import { createContext } from "../../scenery/baking";
import { fillCircle, fillPolygon, starPoints, strokeLine, strokeSame } from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import type { Projectile, ShotKind } from "../../sim/types";
import { SHOT_KINDS } from "../monsters/config";
import { newProjectile } from "../monsters/projectiles";

export type ProjectilePart = "all" | "body" | "trail";

/** The share of its life over which a shot fades. */
const FADE = 0.18;

/** All sizes are in radii of the shot. */
interface ShotArt {
  trail?: { length: number; halfWidth: number; color: string };
  /** Radians per second by which the body spins; without any it points ahead. */
  spin?: number;
  paint(ctx: Ctx): void;
}

/** Read backwards, x and y change places: its first tip points right. */
const HEX_STAR = starPoints(0, 0, 1.25, 0.5, 6).reverse();
const ZIGZAG = [-1.8, 0, -0.6, -0.5, 0.2, 0.4, 1.5, 0];
const SPIRAL_ARMS = [1, -1].map((sign) =>
  Array.from({ length: 19 }, (_, k) => {
    const angle = (sign * k * 1.5 * Math.PI) / 18;
    const distance = 0.25 + (0.85 * k) / 18;
    return [sign * Math.cos(angle) * distance, Math.sin(angle) * distance];
  }).flat(),
);

function paintSpiral(ctx: Ctx): void {
  for (const arm of SPIRAL_ARMS) strokeLine(ctx, arm, "rgba(223,247,255,0.95)", 0.3, "round");
  fillCircle(ctx, 0, 0, 0.28, "rgba(255,255,255,0.5)");
}

const SHOT_ART: Record<ShotKind, ShotArt> = {
  fire: {
    trail: { length: 3.4, halfWidth: 0.8, color: "rgba(255,138,60,0.55)" },
    spin: 0,
    paint(ctx) {
      fillCircle(ctx, 0, 0, 1.5, "rgba(255,120,40,0.35)");
      fillCircle(ctx, 0, 0, 1, PROJECTILE_COLORS.fire);
      fillCircle(ctx, -0.15, -0.15, 0.52, "#ffe066");
    },
  },
  volt: {
    trail: { length: 5, halfWidth: 0.5, color: "rgba(255,243,107,0.5)" },
    paint(ctx) {
      strokeLine(ctx, ZIGZAG, PROJECTILE_COLORS.volt, 0.72, "round");
      strokeSame(ctx, "#ffffff", 0.28, "round");
    },
  },
  hex: {
    trail: { length: 3.8, halfWidth: 0.7, color: "rgba(232,121,255,0.5)" },
    spin: 11,
    paint(ctx) {
      fillPolygon(ctx, HEX_STAR, "#8e2fb0");
      fillCircle(ctx, 0, 0, 0.52, "#f5a8ff");
    },
  },
  gust: { spin: 9, paint: paintSpiral },
  wave: {
    spin: 9,
    paint(ctx) {
      // It fells where a gust only slows, so it wears its monster's blue.
      for (const arm of SPIRAL_ARMS) strokeLine(ctx, arm, PROJECTILE_COLORS.wave, 0.62, "round");
      paintSpiral(ctx);
    },
  },
};

const radiusOf = (kind: ShotKind): number => SHOT_KINDS[kind].radius * GRID.cell;

function bodyTurn({ kind, a, age }: Projectile): number {
  const { spin } = SHOT_ART[kind];
  return spin === undefined ? a : spin * age;
}

export function projectileAlpha({ kind, age }: Projectile): number {
  return clamp01((1 - age / SHOT_KINDS[kind].life) / FADE);
}

/** In the world transform. */
export function drawProjectile(ctx: Ctx, projectile: Projectile, part: ProjectilePart = "all"): void {
  const { trail, paint } = SHOT_ART[projectile.kind];
  const radius = radiusOf(projectile.kind);
  ctx.save();
  ctx.globalAlpha = projectileAlpha(projectile);
  ctx.translate(projectile.x * GRID.cell, projectile.y * GRID.cell);
  ctx.scale(radius, radius);
  if (trail && part !== "body") drawCometTail(ctx, projectile, trail.length, trail.halfWidth, trail.color);
  if (part !== "trail") {
    ctx.rotate(bodyTurn(projectile));
    paint(ctx);
  }
  ctx.restore();
}

function bakePart(kind: ShotKind, part: "trail" | "body"): HTMLCanvasElement | null {
  const half = Math.ceil(radiusOf(kind) * (part === "trail" ? 5.3 : 2.1) * SHOT_SPRITE_SCALE);
  const ctx = createContext(2 * half, 2 * half);
  if (!ctx) return null;
  ctx.setTransform(SHOT_SPRITE_SCALE, 0, 0, SHOT_SPRITE_SCALE, half, half);
  drawProjectile(ctx, { ...newProjectile(), kind }, part);
  return ctx.canvas;
}

/** Null for the trail of a shot that has none. The caller fades it by `projectileAlpha`. */
export function projectileSprite(projectile: Projectile, part: "trail" | "body"): ProjectileSprite | null {
  const { kind } = projectile;
  if (part === "trail" && !SHOT_ART[kind].trail) return null;
  const key = `${kind}|${part}`;
  const img = projectileSpriteCache.get(key) ?? bakePart(kind, part);
  if (!img) return null;
  projectileSpriteCache.set(key, img);
  return { img, rot: part === "trail" ? projectile.a : bodyTurn(projectile) };
}
