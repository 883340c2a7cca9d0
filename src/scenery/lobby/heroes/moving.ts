/** What moves behind the heroes' lobby. All of it is baked with the layout: a frame only copies and strokes. */
import { freeCanvas } from "../../baking";
import { strokeSame } from "../../kit";
import type { Ctx } from "../../types";
import { type BakedSprite, makeSparkleSprite } from "../kit";
import {
  bakeCloud,
  type Cloud,
  drawBird,
  drawClouds,
  drawGlitter,
  makeGlitter,
  type SunPath,
} from "../sunset";
import { type HeroesLayout, shorePath } from "./layout";
import { drawMeadow, freeMeadow, type Meadow, plantMeadow } from "./meadow";
import { bakeFarShip, drawFarShip, drawHeroesShip, launchTeamShips, type TeamShip } from "./ships";

/**
 * All that one layout has baked. Sizes and scales are fixed in it, so a new size of the window
 * needs a new set.
 */
export interface HeroesPieces {
  layout: HeroesLayout;
  ships: TeamShip[];
  farShip: BakedSprite;
  clouds: Cloud[];
  sunPath: SunPath;
  meadow: Meadow;
  sparkle: HTMLCanvasElement;
}

/** After the backdrop: the meadow adds to the still layer. */
export function populateHeroesScene(still: Ctx, layout: HeroesLayout): HeroesPieces {
  const { v, dpr, horizon, shore } = layout;
  return {
    layout,
    ships: launchTeamShips(layout),
    farShip: bakeFarShip(layout),
    clouds: [0, 1, 2].map((n) => {
      // The later clouds are smaller and lower but faster: scales of 0.9, 0.76 and 0.62 at 0.16,
      // 0.41 and 0.66 of the horizon's height. The sprite is baked with the same `k` it is drawn
      // with.
      const k = (0.9 - 0.14 * n) * v;
      return {
        sprite: bakeCloud(41 + 9 * n, k * dpr),
        y: Math.max(46 * v, horizon * (0.16 + 0.25 * n)),
        k,
        speed: (3.5 + 2.2 * n) * v,
        offset: 0.15 + 0.33 * n,
      };
    }),
    sunPath: { glitter: makeGlitter(30, 1.4, 3.8), width: 16, spread: 0.55, bottom: shore - 4 * v },
    meadow: plantMeadow(still, layout),
    sparkle: makeSparkleSprite(24),
  };
}

/**
 * Frees the canvases made by populateHeroesScene. The pieces must not be drawn afterwards; the two
 * layers themselves belong to the scene.
 */
export function freeHeroesPieces({ ships, farShip, clouds, meadow, sparkle }: HeroesPieces): void {
  for (const { sprite } of [...ships, ...clouds]) freeCanvas(sprite.c);
  for (const { reflection } of ships) freeCanvas(reflection);
  freeCanvas(farShip.c);
  freeCanvas(sparkle);
  freeMeadow(meadow);
}

/** Replaces the layer's picture by the one of the time `t`, in seconds. */
export function drawHeroesPieces(ctx: Ctx, pieces: HeroesPieces, t: number): void {
  const { layout, sparkle } = pieces;
  // The extra pixel also clears a last row or column that the size covers only in part.
  ctx.clearRect(0, 0, layout.w + 1, layout.h + 1);
  // From the back to the front: the surf runs over the ships' reflections, and the meadow over the
  // surf. Each step relies on the one before to leave the transform and the alpha as they were.
  drawClouds(ctx, pieces.clouds, layout.w, 0.9, t);
  drawBirds(ctx, layout, t);
  drawFarShip(ctx, layout, pieces.farShip, t);
  drawGlitter(ctx, layout, pieces.sunPath, sparkle, t);
  for (const ship of pieces.ships) drawHeroesShip(ctx, layout, ship, t);
  drawSurf(ctx, layout, t);
  drawMeadow(ctx, layout, pieces.meadow, sparkle, t);
}

function drawBirds(ctx: Ctx, { w, v, horizon }: HeroesLayout, t: number): void {
  for (let n = 0; n < 3; n++) {
    // Wraps over 80 pixels more than the width, so a bird leaves and enters 40 pixels outside the
    // window. With w = 400 and v = 1 the second starts at 148 - 40 = 108. The time must not be
    // negative, as `%` keeps the sign.
    const x = (((12 + 3 * n) * v * t + 0.37 * n * w) % (w + 80)) - 40;
    const y = horizon * (0.3 + 0.12 * n) + 6 * v * Math.sin(0.8 * t + n);
    drawBird(ctx, x, y, v, (5.5 - n) * v, Math.sin(5.5 * t + 2 * n));
  }
}

function drawSurf(ctx: Ctx, layout: HeroesLayout, t: number): void {
  const { w, v, shore } = layout;
  // Rises and falls between 0 and 5 units, once in about 5.7 seconds.
  const lift = (0.5 * Math.sin(1.1 * t) + 0.5) * 5 * v;
  // Only begins the path, along the same curve as the sand's edge; strokeSame draws it.
  shorePath(ctx, layout, 4 * v + lift);
  strokeSame(ctx, "rgba(255,255,255,0.8)", 2.2 * v);
  // The outer line moves 1.8 times as far as the inner one, so the distance between them changes
  // with the wave.
  const y = shore - 1.8 * lift;
  ctx.beginPath();
  ctx.moveTo(-10, y - 6 * v);
  ctx.bezierCurveTo(0.3 * w, y - 22 * v, 0.64 * w, y - 4 * v, w + 10, y - 20 * v);
  strokeSame(ctx, "rgba(255,255,255,0.45)", 1.4 * v);
}
