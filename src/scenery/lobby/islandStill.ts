/** What stands still on the main menu's island: painted once for each layout. */
import { withAlpha } from "../../art/kit/artKit";
import { mix, TAU } from "../../core/numbers";
import { freeCanvas } from "../baking";
import {
  fillCircle,
  fillDome,
  fillEllipse,
  fillPolygon,
  fillRect,
  inClip,
  inFrame,
  starPoints,
  strokeEllipse,
  strokeLine,
  strokeSame,
} from "../kit";
import type { Ctx, Paint } from "../types";
import { type IslandLayout, shorePath, TORCH_SIZE } from "./islandLayout";
import {
  type BakeOptions,
  downward,
  drawSprite,
  outward,
  paintVignette,
  SCENE_INK,
  type SpriteBox,
  type Stops,
  VIGNETTE_CLEAR,
  xorshiftRandom,
} from "./kit";
import {
  BUSH_BOX,
  LEAF_BOX,
  paintFlowerBush,
  paintLeaf,
  paintRock,
  paintTorchPost,
  ROCK_BOX,
  TORCH_BOX,
} from "./pieces";
import { bakeProp, paintFarPalm, paintSea, paintSky, paintStreak, paintSun, paintWaves } from "./sunset";

/** Everything behind what moves. */
export function paintIslandBack(ctx: Ctx, layout: IslandLayout): void {
  // Painted from back to front: the sea covers what hangs below the horizon, and the beach and the
  // islet cover the sea.
  paintSky(ctx, layout, SKY, 0.85);
  paintHaze(ctx, layout);
  paintSun(ctx, layout);
  paintFarIslands(ctx, layout);
  paintSea(ctx, layout, DEEP_SEA, 90, 4.2);
  paintWaves(ctx, layout, 21, 70, layout.h);
  paintBeach(ctx, layout);
  paintIslet(ctx, layout);
  paintIsletProps(ctx, layout);
  // Only the upper part of the vignette, and last, so that it darkens the finished picture. The
  // lower part belongs to the front layer, where it also darkens what moves.
  paintVignette(ctx, layout.w, layout.h, 0, VIGNETTE_CLEAR[0] * layout.h);
}

/** The plants in the bottom corners, which the foam washes behind, and the lower part of the vignette. */
export function paintIslandFront(ctx: Ctx, layout: IslandLayout): void {
  const { w, h, v, shore, frontTop } = layout;
  // The strip's own top is y 0, so this shift lets the rest use window coordinates. With frontTop
  // 700, a point at y 844 lands at 144 on the strip.
  ctx.translate(0, -frontTop);
  paintProp(ctx, layout, 0.06 * w, shore + 30 * v, 1.25, BUSH_BOX, (c) => paintFlowerBush(c, 13));
  paintProp(ctx, layout, 0.95 * w, shore + 22 * v, 1.15, BUSH_BOX, (c) => paintFlowerBush(c, 29));
  const light = { rim: 2.4, shade: 0.1 };
  const [wu, hu, ox, oy] = LEAF_BOX;
  const paintMirrored = (c: Ctx): void => inFrame(c, [0, 0, 0, -1], () => paintLeaf(c, 140));
  paintProp(ctx, layout, -18 * v, h + 8 * v, 1, LEAF_BOX, (c) => paintLeaf(c, 150), light);
  // The mirrored leaf needs its origin as far from the right edge of the box as it was from the
  // left: in a box 100 wide, 20 becomes 80. With the old origin the sprite would cut the leaf off.
  paintProp(ctx, layout, w + 18 * v, h + 8 * v, 1, [wu, hu, wu - ox, oy], paintMirrored, light);
  paintVignette(ctx, w, h, frontTop, h);
}

function paintProp(
  ctx: Ctx,
  layout: IslandLayout,
  x: number,
  y: number,
  k: number,
  box: SpriteBox,
  painter: (ctx: Ctx) => void,
  options?: Partial<BakeOptions>,
): void {
  // A still prop is needed once, so its sprite is baked, drawn and freed at once. Baking gets the
  // position and k that drawing uses, so light and size fit the place.
  const sprite = bakeProp(layout, x, y, k, box, painter, options);
  drawSprite(ctx, sprite, x, y, layout.v * k);
  freeCanvas(sprite.c);
}

// ---------------------------------------------------------------- sky and sea

const SKY: Stops = [
  [0, "#5a45a8"],
  [0.28, "#9a5fb8"],
  [0.55, "#ec7ea6"],
  [0.78, "#ffab80"],
  [0.92, "#ffd394"],
  [1, "#fff0c6"],
];

const DEEP_SEA: Stops = [
  [0.45, "#2f93b0"],
  [0.8, "#1c6c98"],
  [1, "#174f82"],
];

function paintHaze(ctx: Ctx, { w, v, horizon }: IslandLayout): void {
  // The fixed seed repeats the same streaks on each layout; changing the order of the calls below
  // would rearrange them.
  const random = xorshiftRandom(7);
  for (let n = 0; n < 7; n++) {
    const y = horizon * (0.12 + 0.55 * random());
    const x = random() * w;
    const rx = (120 + 200 * random()) * v;
    const ry = (3 + 5 * random()) * v;
    paintStreak(ctx, x, y, rx, ry, (random() - 0.5) * 0.05);
  }
}

/** `from` and `to` are parts of the width. */
const FAR_ISLANDS = [
  { from: -0.05, to: 0.3, height: 22, color: "rgba(176,112,160,0.55)", seed: 3 },
  { from: 0.08, to: 0.2, height: 12, color: "rgba(150,92,140,0.6)", seed: 5 },
  { from: 0.72, to: 1.08, height: 28, color: "rgba(170,106,156,0.5)", seed: 9 },
  { from: 0.8, to: 0.95, height: 14, color: "rgba(140,86,136,0.62)", seed: 11 },
];

function paintFarIslands(ctx: Ctx, { w, v, horizon }: IslandLayout): void {
  for (const { from, to, height, color, seed } of FAR_ISLANDS) {
    const random = xorshiftRandom(seed);
    // The sine is about zero at the first and last point, so the outline begins and ends on the
    // horizon and closes along it.
    const heights = Array.from(
      { length: 7 },
      (_, k) => Math.sin((Math.PI * k) / 6) ** 0.8 * height * v * (0.75 + 0.35 * random()),
    );
    const outline = heights.flatMap((up, k) => [mix(from, to, k / 6) * w, horizon - up]);
    fillPolygon(ctx, outline, color);
    for (let n = 0; n < 3; n++) {
      // Between 0.25 and 0.75 of the island, so k below is 1 to 4 and heights[k + 1] exists.
      const s = 0.25 + 0.5 * random();
      const k = Math.floor(6 * s);
      // Puts the foot on the slope between two corners of the outline: s = 0.4 gives 6 * s = 2.4,
      // which is 0.4 of the way from corner 2 to corner 3.
      const ground = horizon - mix(heights[k], heights[k + 1], 6 * s - k);
      paintFarPalm(ctx, mix(from, to, s) * w, ground, v, color);
    }
  }
}

// ---------------------------------------------------------------- sand

function paintBeach(ctx: Ctx, layout: IslandLayout): void {
  const { w, h, v, shore } = layout;
  // The gradient starts 16 v above the shore, as high as the beach's edge climbs at its right end.
  const sand = downward(ctx, shore - 16 * v, h, [
    [0, "#ffe2a8"],
    [0.35, "#f6bf82"],
    [1, "#d9905e"],
  ]);
  // Fills from the raised edge down to the bottom of the window. The edge runs from left to right,
  // so the two corners close the shape without crossing it.
  function band(lift: number, paint: Paint): void {
    shorePath(ctx, layout, lift * v);
    ctx.lineTo(w + 10, h);
    ctx.lineTo(-10, h);
    ctx.fillStyle = paint;
    ctx.fill();
  }
  // Each band covers the lower part of the one before: two strips of shallow water, 9 v and 6 v,
  // and 3 v of wet rim stay visible above the sand.
  band(18, "rgba(130,230,220,0.35)");
  band(9, "rgba(170,245,230,0.4)");
  band(3, "#c98a62");
  band(0, sand);
  // Clips to the path that the last band left, so nothing may begin another path in between. On
  // the left the edge dips 14 v below the shore, and unclipped grains would land in the water.
  inClip(ctx, () => sprinkleSand(ctx, v, 0, shore, w, h - shore, 91));
  // Traced again without the corners, so that only the edge gets the bright line.
  shorePath(ctx, layout, 0);
  strokeSame(ctx, "rgba(255,246,214,0.9)", 2 * v);
  drawStarfish(ctx, v, 0.3 * w, shore + 26 * v, 7, "#ff8a5c");
  drawShell(ctx, v, 0.74 * w, shore + 20 * v, 6);
}

function paintIslet(ctx: Ctx, { v, islet: { x, y, rx, ry } }: IslandLayout): void {
  // The ellipses under the sand shrink step by step and sit lower than the islet, so more shallow
  // water shows in front than behind: the widest reaches 2.65 ry below the centre but 1.75 ry
  // above it.
  fillEllipse(ctx, x, y + 0.45 * ry, 1.32 * rx, 2.2 * ry, "rgba(110,225,215,0.3)");
  fillEllipse(ctx, x, y + 0.3 * ry, 1.14 * rx, 1.6 * ry, "rgba(170,248,232,0.42)");
  fillEllipse(ctx, x, y + 0.28 * ry, 1.02 * rx, 1.16 * ry, "#c28560");
  const sand = downward(ctx, y - ry, y + ry, [
    [0, "#fff0c2"],
    [0.35, "#ffd394"],
    [1, "#e59f68"],
  ]);
  // Both stops have the same colour, so the light fades out without a tint.
  const light = outward(ctx, x, y - 0.2 * ry, 0.8 * rx, [
    [0, "rgba(255,248,215,0.75)"],
    [1, "rgba(255,248,215,0)"],
  ]);
  fillEllipse(ctx, x, y, rx, ry, sand);
  fillEllipse(ctx, x, y, rx, ry, light);
  // The clip is the ellipse filled last; the grains are scattered over its whole bounding box.
  inClip(ctx, () => sprinkleSand(ctx, v, x - rx, y - ry, 2 * rx, 2 * ry, 17));
  // Angles past half a turn lie on the upper side, so this lights the islet's far edge.
  strokeEllipse(ctx, x, y, rx, ry, "rgba(255,250,225,0.95)", 2 * v, 1.08 * Math.PI, 1.92 * Math.PI);
}

const PROP_SHADOW = "rgba(120,60,50,0.22)";
const TORCH_LIGHT = "rgba(255,190,110,0.45)";

function paintIsletProps(ctx: Ctx, layout: IslandLayout): void {
  const { v, islet, torches } = layout;
  // The side, then the seeds of its bush and its rock.
  for (const [side, bushSeed, rockSeed] of [
    [-1, 8, 6],
    [1, 4, 2],
  ]) {
    const bushX = islet.x + side * 0.8 * islet.rx;
    const bushY = islet.y + 0.05 * islet.ry;
    // The shadow goes first, so that the bush stands on it.
    fillEllipse(ctx, bushX, bushY, 30 * v, 6 * v, PROP_SHADOW);
    paintProp(ctx, layout, bushX, bushY, 1, BUSH_BOX, (c) => paintFlowerBush(c, bushSeed));
    const rockX = islet.x + side * 0.55 * islet.rx;
    const rockY = islet.y + 0.5 * islet.ry;
    fillEllipse(ctx, rockX, rockY, 18 * v, 4 * v, PROP_SHADOW);
    paintProp(ctx, layout, rockX, rockY, 0.55, ROCK_BOX, (c) => paintRock(c, rockSeed));
  }
  // One gradient of radius 1 about the origin serves both torches: the frame below moves it and
  // stretches it to 46 v by 14 v, a pool of light lying flat on the sand.
  const glow = outward(ctx, 0, 0, 1, [
    [0, TORCH_LIGHT],
    [1, withAlpha(TORCH_LIGHT, 0)],
  ]);
  for (const { x, y } of torches) {
    inFrame(ctx, [x, y, 0, 46 * v, 14 * v], () => fillCircle(ctx, 0, 0, 1, glow));
    paintProp(ctx, layout, x, y, TORCH_SIZE, TORCH_BOX, paintTorchPost, { rim: 1.4 });
  }
}

function sprinkleSand(ctx: Ctx, v: number, x: number, y: number, w: number, h: number, seed: number): void {
  const random = xorshiftRandom(seed);
  // One grain for every 140 square units, up to 260: with v 1, an area of 200 x 70 gets 100. The
  // cap bounds the work on a wide beach.
  const grains = Math.min(260, Math.round((w * h) / (140 * v * v)));
  for (let n = 0; n < grains; n++) {
    const size = (0.6 + 1.1 * random()) * v;
    // One grain in four is light, the rest dark.
    const color = n % 4 === 0 ? "rgba(255,250,230,0.55)" : "rgba(170,100,60,0.22)";
    fillRect(ctx, x + random() * w, y + random() * h, size, size, color);
  }
}

function drawStarfish(ctx: Ctx, v: number, x: number, y: number, size: number, color: string): void {
  // The smaller vertical scale makes the starfish lie flat on the sand.
  inFrame(ctx, [x, y, 0, v, 0.6 * v], () => {
    // A larger star in ink under the coloured one serves as its outline.
    fillPolygon(ctx, starPoints(0, 0, size + 1.2, 0.45 * size + 1.2), SCENE_INK);
    fillPolygon(ctx, starPoints(0, 0, size, 0.42 * size), color);
  });
}

function drawShell(ctx: Ctx, v: number, x: number, y: number, size: number): void {
  inFrame(ctx, [x, y, 0, v], () => {
    ctx.beginPath();
    // Half a turn to a full turn draws the upper half of the ellipse; the fill closes it through
    // the point below.
    ctx.ellipse(0, 0, size + 1.2, 0.75 * size + 1.2, 0, Math.PI, TAU);
    ctx.lineTo(0.2 * size, 0.3 * size);
    ctx.fillStyle = SCENE_INK;
    ctx.fill();
    fillDome(ctx, 0, 0, size, 0.75 * size, "#ffe1d0");
    // The ribs fan out from the middle of the base, and the outer ones run past the dome, so they
    // are clipped to the shape that fillDome has just left.
    inClip(ctx, () => {
      for (let k = -2; k <= 2; k++) {
        strokeLine(ctx, [0, 0, 0.4 * k * size, -0.7 * size], "rgba(200,120,120,0.7)", 0.8);
      }
    });
  });
}
