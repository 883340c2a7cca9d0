/** What stands still behind the heroes' lobby: painted once for each layout. */
import { mix } from "../../../core/numbers";
import { fillPolygon, fillRect, strokeCurve, strokeSame } from "../../kit";
import type { Ctx, Paint } from "../../types";
import { downward, type Stops, xorshiftRandom } from "../kit";
import { paintFarPalm, paintSea, paintSky, paintStreak, paintSun, paintWaves } from "../sunset";
import { type HeroesLayout, meadowTop, SAND_WIDTH, shorePath } from "./layout";

const SKY: Stops = [
  [0, "#3b2f86"],
  [0.3, "#7a4fae"],
  [0.58, "#e07aa6"],
  [0.8, "#ffab80"],
  [0.93, "#ffd394"],
  [1, "#fff0c6"],
];

const DEEP_SEA: Stops = [
  [0.5, "#2f8fb0"],
  [0.85, "#1c6594"],
  [1, "#174f82"],
];

/**
 * Paints from back to front, since each step covers part of the one before: the sea must follow
 * the sun and islands, and the grass needs the meadow under it.
 */
export function paintHeroesBackdrop(ctx: Ctx, layout: HeroesLayout): void {
  const { w, h, horizon, shore } = layout;
  paintSky(ctx, layout, SKY, 0.8);
  paintHaze(ctx, layout);
  paintStars(ctx, layout);
  paintSun(ctx, layout);
  paintIslands(ctx, layout);
  paintSea(ctx, layout, DEEP_SEA, 80, 5);
  // The fourth argument grows with the sea's area and stops at 110: with w 400 and 500 pixels from
  // horizon to bottom it is 50 + 200000 / 5000 = 90.
  paintWaves(ctx, layout, 23, Math.round(Math.min(110, 50 + (w * (h - horizon)) / 5000)), shore);
  paintHeroesShore(ctx, layout);
  paintGrass(ctx, layout);
}

function paintHaze(ctx: Ctx, { w, v, horizon }: HeroesLayout): void {
  // The fixed seed gives the same streaks on a repaint. The calls share one sequence, so an added
  // or moved call of random() changes the ones after it.
  const random = xorshiftRandom(19);
  for (let n = 0; n < 8; n++) {
    const y = horizon * (0.1 + 0.6 * random());
    paintStreak(
      ctx,
      random() * w,
      y,
      (110 + 190 * random()) * v,
      (3 + 4 * random()) * v,
      (random() - 0.5) * 0.05,
    );
  }
}

function paintStars(ctx: Ctx, { w, v, horizon }: HeroesLayout): void {
  const random = xorshiftRandom(5);
  for (let n = 0; n < 22; n++) {
    const side = (0.6 + 1.1 * random()) * v;
    const color = `rgba(255,236,246,${0.25 + 0.45 * random()})`;
    // Stars keep to the top 34 percent of the sky, where it is darkest.
    fillRect(ctx, random() * w, random() * 0.34 * horizon, side, side, color);
  }
}

/** `from` and `to` are parts of the width. */
const ISLANDS = [
  { from: -0.06, to: 0.26, height: 26, seed: 3, color: "rgba(164,104,156,0.6)", lighthouse: true },
  { from: 0.1, to: 0.2, height: 12, seed: 5, color: "rgba(140,86,136,0.62)" },
  { from: 0.62, to: 0.72, height: 10, seed: 9, color: "rgba(170,106,156,0.55)" },
  { from: 0.86, to: 1.08, height: 20, seed: 11, color: "rgba(156,96,148,0.58)" },
];

function paintIslands(ctx: Ctx, { w, v, horizon }: HeroesLayout): void {
  for (const { from, to, height, seed, color, lighthouse } of ISLANDS) {
    const random = xorshiftRandom(seed);
    const xAt = (part: number): number => mix(from, to, part) * w;
    // The sine is about zero at k = 0 and k = 7, so the outline starts and ends on the horizon and
    // the polygon needs no further corners.
    const tops = Array.from(
      { length: 8 },
      (_, k) => horizon - height * v * Math.sin((Math.PI * k) / 7) ** 0.7 * (0.72 + 0.4 * random()),
    );
    fillPolygon(
      ctx,
      tops.flatMap((y, k) => [xAt(k / 7), y]),
      color,
    );
    if (lighthouse) {
      // The peak is the smallest y, because y grows downward.
      const peak = Math.min(...tops);
      paintLighthouse(ctx, xAt(tops.indexOf(peak) / 7), peak, 0.9 * height * v, v, color);
      continue;
    }
    // Palms keep to the middle 40 percent of the island. Their feet lie a little inside the
    // silhouette whatever the dice give: for height 20 they are 10.4 v up, while the outline there
    // is at least about 12 v up.
    for (let n = 0; n < 2; n++) {
      paintFarPalm(ctx, xAt(0.3 + 0.4 * random()), horizon - (0.72 * height - 4) * v, v, color);
    }
  }
}

function paintLighthouse(ctx: Ctx, x: number, foot: number, height: number, v: number, color: string): void {
  const top = foot - height;
  // The tower reaches v below its foot, so no gap opens above the ground.
  fillRect(ctx, x - 2.5 * v, top, 5 * v, height + v, color);
  fillPolygon(ctx, [x - 5 * v, top, x, top - 6 * v, x + 5 * v, top], color);
  fillRect(ctx, x - v, foot - 0.7 * height - 1.2 * v, 2 * v, 2.4 * v, "#fff3b8");
}

function paintHeroesShore(ctx: Ctx, layout: HeroesLayout): void {
  const { w, h, v, shore } = layout;
  const sand = downward(ctx, shore - 8 * v, shore + 16 * v, [
    [0, "#ffe2a8"],
    [1, "#f0b87c"],
  ]);
  const meadow = downward(ctx, shore, h, [
    [0, "#9ee070"],
    [0.25, "#5fbf55"],
    [1, "#2c8a48"],
  ]);
  // Painted in this order, each band covers the lower part of the one before and leaves a strip of
  // it: 8 v, 6 v and 2 v for the first three, then SAND_WIDTH of sand.
  const bands: [lift: number, paint: Paint][] = [
    [16, "rgba(130,230,220,0.3)"],
    [8, "rgba(170,245,230,0.38)"],
    [2, "#c98a62"],
    [0, sand],
    [-SAND_WIDTH, meadow],
  ];
  for (const [lift, paint] of bands) {
    shorePath(ctx, layout, lift * v);
    ctx.lineTo(w + 10, h + 1);
    ctx.lineTo(-10, h + 1);
    ctx.fillStyle = paint;
    ctx.fill();
  }
  // The edge is traced again without the bottom corners, so that the stroke follows only the
  // meadow's rim.
  shorePath(ctx, layout, -SAND_WIDTH * v);
  strokeSame(ctx, "rgba(214,255,160,0.9)", 1.8 * v);
}

function paintGrass(ctx: Ctx, layout: HeroesLayout): void {
  const { w, h, v } = layout;
  const random = xorshiftRandom(61);
  // One blade for every 5 v of width; the countdown also alternates dark and light blades.
  for (let n = Math.round(w / (5 * v)); n > 0; n--) {
    const x = random() * w;
    const y = mix(meadowTop(layout, x), h, random());
    const tall = (4 + 6 * random()) * v;
    const bend = (random() - 0.5) * 6 * v;
    const color = n % 2 ? "rgba(30,110,56,0.6)" : "rgba(190,245,140,0.6)";
    // The middle point stands straight above the foot, so a blade rises upright and bends only
    // toward its tip.
    strokeCurve(ctx, [x, y, x, y - 0.6 * tall, x + bend, y - tall], color, 1.1 * v, "round");
  }
}
