/** What stands still on the main menu's island: painted once for each layout. */
import { withAlpha } from "../../art/kit/artKit";
import { clamp01, mix } from "../../core/numbers";
import {
  fillCircle,
  fillDome,
  fillEllipse,
  fillPolygon,
  fillRect,
  inClip,
  inFrame,
  linearGradient,
  starPoints,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
  TAU,
} from "../kit";
import type { Ctx, Paint } from "../types";
import { type IslandLayout, shorePath, TORCH_SIZE } from "./islandLayout";
import {
  type BakeOptions,
  bakeSprite,
  downward,
  drawSprite,
  freeCanvas,
  makeVignette,
  outward,
  SCENE_INK,
  type SpriteBox,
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

/** Everything behind what moves. */
export function paintIslandBack(ctx: Ctx, layout: IslandLayout): void {
  paintSky(ctx, layout);
  paintSun(ctx, layout);
  paintFarIslands(ctx, layout);
  paintSea(ctx, layout);
  paintWaves(ctx, layout);
  paintBeach(ctx, layout);
  paintIslet(ctx, layout);
  paintIsletProps(ctx, layout);
}

/** The plants in the bottom corners, which the foam washes behind, and the vignette over it all. */
export function paintIslandFront(ctx: Ctx, layout: IslandLayout): void {
  const { w, h, v, shore } = layout;
  paintProp(ctx, layout, 0.06 * w, shore + 30 * v, 1.25, BUSH_BOX, (c) => paintFlowerBush(c, 13));
  paintProp(ctx, layout, 0.95 * w, shore + 22 * v, 1.15, BUSH_BOX, (c) => paintFlowerBush(c, 29));
  const light = { rim: 2.4, shade: 0.1 };
  const [wu, hu, ox, oy] = LEAF_BOX;
  const paintMirrored = (c: Ctx): void => inFrame(c, [0, 0, 0, -1], () => paintLeaf(c, 140));
  paintProp(ctx, layout, -18 * v, h + 8 * v, 1, LEAF_BOX, (c) => paintLeaf(c, 150), light);
  paintProp(ctx, layout, w + 18 * v, h + 8 * v, 1, [wu, hu, wu - ox, oy], paintMirrored, light);
  const vignette = makeVignette(w, h);
  // Its steps are too fine to see, and smoothing a whole window is dear.
  ctx.imageSmoothingEnabled = false;
  ctx.drawImage(vignette, 0, 0, w, h);
  freeCanvas(vignette);
}

function paintProp(
  ctx: Ctx,
  { v, dpr, sun }: IslandLayout,
  x: number,
  y: number,
  k: number,
  box: SpriteBox,
  painter: (ctx: Ctx) => void,
  options?: Partial<BakeOptions>,
): void {
  const light = { sunX: sun.x - x, sunY: sun.y - (y - 20 * v), ...options };
  const sprite = bakeSprite(...box, v * k * dpr, painter, light);
  drawSprite(ctx, sprite, x, y, v * k);
  freeCanvas(sprite.c);
}

// ---------------------------------------------------------------- sky

function paintSky(ctx: Ctx, { w, h, v, horizon, sun }: IslandLayout): void {
  const sky = downward(ctx, 0, horizon, [
    [0, "#5a45a8"],
    [0.28, "#9a5fb8"],
    [0.55, "#ec7ea6"],
    [0.78, "#ffab80"],
    [0.92, "#ffd394"],
    [1, "#fff0c6"],
  ]);
  const haze = outward(ctx, sun.x, sun.y, 0.85 * Math.max(w, h), [
    [0, "rgba(255,252,232,1)"],
    [0.035, "rgba(255,244,200,0.95)"],
    [0.1, "rgba(255,214,140,0.55)"],
    [0.3, "rgba(255,160,110,0.2)"],
    [1, "rgba(255,160,110,0)"],
  ]);
  // The sea covers the rest; one pixel more leaves no seam at a broken pixel ratio.
  fillRect(ctx, 0, 0, w, horizon + 1, sky);
  fillRect(ctx, 0, 0, w, horizon + 1, haze);
  const random = xorshiftRandom(7);
  for (let n = 0; n < 7; n++) {
    const y = horizon * (0.12 + 0.55 * random());
    const x = random() * w;
    const rx = (120 + 200 * random()) * v;
    const ry = (3 + 5 * random()) * v;
    const streak = downward(ctx, -ry, ry, [
      [0, "rgba(200,150,220,0)"],
      [0.6, "rgba(255,190,190,0.35)"],
      [1, "rgba(255,226,170,0.55)"],
    ]);
    inFrame(ctx, [x, y, (random() - 0.5) * 0.05], () => fillEllipse(ctx, 0, 0, rx, ry, streak));
  }
}

function paintSun(ctx: Ctx, { w, v, sun }: IslandLayout): void {
  const disc = outward(ctx, sun.x, sun.y, 1.25 * sun.r, [
    [0, "#fffef4"],
    [0.72, "#fff4cf"],
    [0.86, "rgba(255,226,150,0.7)"],
    [1, "rgba(255,226,150,0)"],
  ]);
  fillCircle(ctx, sun.x, sun.y, 1.25 * sun.r, disc);
  const glare = linearGradient(ctx, 0, 0, w, 0, [
    [0, "rgba(255,246,220,0)"],
    [clamp01(sun.x / w), "rgba(255,246,220,0.55)"],
    [1, "rgba(255,246,220,0)"],
  ]);
  fillRect(ctx, 0, sun.y - 1.2 * v, w, 2.4 * v, glare);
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
    const heights = Array.from(
      { length: 7 },
      (_, k) => Math.sin((Math.PI * k) / 6) ** 0.8 * height * v * (0.75 + 0.35 * random()),
    );
    const outline = heights.flatMap((up, k) => [mix(from, to, k / 6) * w, horizon - up]);
    fillPolygon(ctx, outline, color);
    for (let n = 0; n < 3; n++) {
      const s = 0.25 + 0.5 * random();
      const k = Math.floor(6 * s);
      const ground = horizon - mix(heights[k], heights[k + 1], 6 * s - k);
      paintFarPalm(ctx, mix(from, to, s) * w, ground, v, color);
    }
  }
}

/** The silhouette of a palm on the horizon that stands at (x, y). */
function paintFarPalm(ctx: Ctx, x: number, y: number, v: number, color: string): void {
  inFrame(ctx, [x, y, 0, v], () => {
    strokeCurve(ctx, [0, 0, 3, -8, 1, -16], color, 1.4);
    for (let k = 0; k < 5; k++) {
      const angle = Math.PI + (k * Math.PI) / 4;
      fillEllipse(ctx, 1 + 4 * Math.cos(angle), -16 + 3 * Math.sin(angle), 5, 1.3, color, angle);
    }
  });
}

// ---------------------------------------------------------------- sea

function paintSea(ctx: Ctx, { w, h, v, horizon, sun }: IslandLayout): void {
  const sea = downward(ctx, horizon, h, [
    [0, "#ffd9a8"],
    [0.05, "#e8a9a6"],
    [0.2, "#7fa6c0"],
    [0.45, "#2f93b0"],
    [0.8, "#1c6c98"],
    [1, "#174f82"],
  ]);
  fillRect(ctx, 0, horizon, w, h - horizon, sea);
  const haze = downward(ctx, horizon - 14 * v, horizon + 18 * v, [
    [0, "rgba(255,238,205,0)"],
    [0.5, "rgba(255,238,205,0.7)"],
    [1, "rgba(255,238,205,0)"],
  ]);
  fillRect(ctx, 0, horizon - 14 * v, w, 32 * v, haze);
  const sunPath = outward(ctx, 0, 0, 90, [
    [0, "rgba(255,244,200,0.95)"],
    [0.35, "rgba(255,206,140,0.5)"],
    [1, "rgba(255,206,140,0)"],
  ]);
  inFrame(ctx, [sun.x, horizon, 0, v, 4.2 * v], () => fillRect(ctx, -90, 0, 180, 90, sunPath));
}

function paintWaves(ctx: Ctx, { w, h, v, horizon, sun }: IslandLayout): void {
  const random = xorshiftRandom(21);
  for (let n = 0; n < 70; n++) {
    const depth = random();
    const y = horizon + (h - horizon) * depth * depth + 2;
    const x = random() * w;
    const half = (6 + 40 * depth + 18 * random()) * v;
    const lit = Math.max(0, 1 - Math.abs(x - sun.x) / (0.35 * w));
    const color =
      n % 3 === 0
        ? `rgba(20,50,100,${0.12 + 0.12 * depth})`
        : `rgba(255,${214 + 30 * lit},${170 + 50 * lit},${0.14 + 0.3 * lit})`;
    const arch = [x - half, y, x, y - 2 * (1 + 2 * depth) * v, x + half, y];
    strokeCurve(ctx, arch, color, (0.8 + 1.8 * depth) * v, "round");
  }
}

// ---------------------------------------------------------------- sand

function paintBeach(ctx: Ctx, layout: IslandLayout): void {
  const { w, h, v, shore } = layout;
  const sand = downward(ctx, shore - 16 * v, h, [
    [0, "#ffe2a8"],
    [0.35, "#f6bf82"],
    [1, "#d9905e"],
  ]);
  function band(lift: number, paint: Paint): void {
    shorePath(ctx, layout, lift * v);
    ctx.lineTo(w + 10, h);
    ctx.lineTo(-10, h);
    ctx.fillStyle = paint;
    ctx.fill();
  }
  band(18, "rgba(130,230,220,0.35)");
  band(9, "rgba(170,245,230,0.4)");
  band(3, "#c98a62");
  band(0, sand);
  inClip(ctx, () => sprinkleSand(ctx, v, 0, shore, w, h - shore, 91));
  shorePath(ctx, layout, 0);
  strokeSame(ctx, "rgba(255,246,214,0.9)", 2 * v);
  drawStarfish(ctx, v, 0.3 * w, shore + 26 * v, 7, "#ff8a5c");
  drawShell(ctx, v, 0.74 * w, shore + 20 * v, 6);
}

function paintIslet(ctx: Ctx, { v, islet: { x, y, rx, ry } }: IslandLayout): void {
  fillEllipse(ctx, x, y + 0.45 * ry, 1.32 * rx, 2.2 * ry, "rgba(110,225,215,0.3)");
  fillEllipse(ctx, x, y + 0.3 * ry, 1.14 * rx, 1.6 * ry, "rgba(170,248,232,0.42)");
  fillEllipse(ctx, x, y + 0.28 * ry, 1.02 * rx, 1.16 * ry, "#c28560");
  const sand = downward(ctx, y - ry, y + ry, [
    [0, "#fff0c2"],
    [0.35, "#ffd394"],
    [1, "#e59f68"],
  ]);
  const light = outward(ctx, x, y - 0.2 * ry, 0.8 * rx, [
    [0, "rgba(255,248,215,0.75)"],
    [1, "rgba(255,248,215,0)"],
  ]);
  fillEllipse(ctx, x, y, rx, ry, sand);
  fillEllipse(ctx, x, y, rx, ry, light);
  inClip(ctx, () => sprinkleSand(ctx, v, x - rx, y - ry, 2 * rx, 2 * ry, 17));
  strokeEllipse(ctx, x, y, rx, ry, "rgba(255,250,225,0.95)", 2 * v, 1.08 * Math.PI, 1.92 * Math.PI);
}

const PROP_SHADOW = "rgba(120,60,50,0.22)";
const TORCH_LIGHT = "rgba(255,190,110,0.45)";

function paintIsletProps(ctx: Ctx, layout: IslandLayout): void {
  const { v, islet, torches } = layout;
  for (const [side, bushSeed, rockSeed] of [
    [-1, 8, 6],
    [1, 4, 2],
  ]) {
    const bushX = islet.x + side * 0.8 * islet.rx;
    const bushY = islet.y + 0.05 * islet.ry;
    fillEllipse(ctx, bushX, bushY, 30 * v, 6 * v, PROP_SHADOW);
    paintProp(ctx, layout, bushX, bushY, 1, BUSH_BOX, (c) => paintFlowerBush(c, bushSeed));
    const rockX = islet.x + side * 0.55 * islet.rx;
    const rockY = islet.y + 0.5 * islet.ry;
    fillEllipse(ctx, rockX, rockY, 18 * v, 4 * v, PROP_SHADOW);
    paintProp(ctx, layout, rockX, rockY, 0.55, ROCK_BOX, (c) => paintRock(c, rockSeed));
  }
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
  const grains = Math.min(260, Math.round((w * h) / (140 * v * v)));
  for (let n = 0; n < grains; n++) {
    const size = (0.6 + 1.1 * random()) * v;
    const color = n % 4 === 0 ? "rgba(255,250,230,0.55)" : "rgba(170,100,60,0.22)";
    fillRect(ctx, x + random() * w, y + random() * h, size, size, color);
  }
}

function drawStarfish(ctx: Ctx, v: number, x: number, y: number, size: number, color: string): void {
  inFrame(ctx, [x, y, 0, v, 0.6 * v], () => {
    fillPolygon(ctx, starPoints(0, 0, size + 1.2, 0.45 * size + 1.2), SCENE_INK);
    fillPolygon(ctx, starPoints(0, 0, size, 0.42 * size), color);
  });
}

function drawShell(ctx: Ctx, v: number, x: number, y: number, size: number): void {
  inFrame(ctx, [x, y, 0, v], () => {
    ctx.beginPath();
    ctx.ellipse(0, 0, size + 1.2, 0.75 * size + 1.2, 0, Math.PI, TAU);
    ctx.lineTo(0.2 * size, 0.3 * size);
    ctx.fillStyle = SCENE_INK;
    ctx.fill();
    fillDome(ctx, 0, 0, size, 0.75 * size, "#ffe1d0");
    inClip(ctx, () => {
      for (let k = -2; k <= 2; k++) {
        strokeLine(ctx, [0, 0, 0.4 * k * size, -0.7 * size], "rgba(200,120,120,0.7)", 0.8);
      }
    });
  });
}
