/** The small pictures that float through the air of every world, each painted once per colour and step. */
import { TAU } from "../../core/numbers";
import { type AtlasPage, type AtlasPlace, packSprite, releasePages } from "../../scenery/atlas";
import { createContext, tintPicture } from "../../scenery/baking";
import {
  blend,
  fillCircle,
  fillEllipse,
  fillRect,
  glowing,
  inFrame,
  radialGradient,
  strokeCurve,
  strokeEllipse,
  strokeLine,
} from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import type { WorldMap } from "../../sim/types";

type Palette = WorldMap["theme"]["palette"];
type Box = readonly [x: number, y: number, w: number, h: number];

/**
 * A sprite is painted once around its own origin and then copied. Paint outside the box is cut off
 * by the edge of the canvas.
 */
interface AmbientSprite {
  /** What it covers around its place, in world pixels at size 1. */
  box: Box | ((variant: number) => Box);
  /** `variant` is a colour, a step of a movement, or both as 32 * colour + step: 0..511. */
  paint(ctx: Ctx, variant: number, palette: Palette): void;
}

/**
 * Picked by variant >> 5. Callers make that number with k % 5, so a change in length concerns them
 * too.
 */
const WING_COLORS = ["#ff8fd0", "#ffd24a", "#7fe0ff", "#c9a6ff", "#ff9f6b"];
const MEADOW_WING_COLORS = ["#ff8ab8", "#ffd93d", "#7be3ff", "#c07bff", "#8fe36a"];
const LEAF_COLORS = ["#d8ee4b", "#7fc65a", "#3f8f43"];
const CANDY_COLORS = ["#ff8fc4", "#ffd23f", "#7ce0ff", "#fff0f7"];
const CONFETTI_COLORS = ["#ff4d6d", "#4dc3ff", "#ffd45c", "#68e08a", "#c07bff"];
const RAINBOW_COLORS = ["#ff6e9c", "#ffd85d", "#70e59a", "#76cfff", "#c39bff"];

/** The box around a centred disc. */
const around = (r: number): Box => [-r, -r, 2 * r, 2 * r];

/**
 * Steps are quarters of a pixel: variant 56 is step 24, an arm of 6. Box and painting share this
 * function, so they agree.
 */
const sparkleArm = (variant: number) => (variant % 32) / 4;
/**
 * Steps 0 to 20 give a radius from 1.6 to 3.
 */
const emberRadius = (variant: number) => 1.6 + (1.4 * (variant % 32)) / 20;
const flakeRadius = (variant: number) => 1.4 + 0.7 * variant;
const bubbleRadius = (variant: number) => 1.8 + 1.1 * variant;
const meadowSpan = (variant: number) => (variant % 32) / 4;

/** A bird far off: two wings that meet in the middle, raised by `lift`. */
function paintWings(ctx: Ctx, reach: number, lift: number, color: string): void {
  // A negative lift bends the wings down, as y grows downwards.
  strokeCurve(ctx, [-reach, 0, -reach / 2, -lift, 0, 0, reach / 2, -lift, reach, 0], color, 2);
}

function paintButterfly(ctx: Ctx, variant: number): void {
  // Variant 72 is colour 72 >> 5 = 2 and step 72 % 32 = 8, which leaves the wings 8 / 20 = 0.4
  // open.
  const color = WING_COLORS[variant >> 5];
  const open = (variant % 32) / 20;
  // This shadow lies well below the body, which is why the butterfly's box reaches down to 12.
  fillEllipse(ctx, 0, 10, 3.5 + open, 1.4, "rgba(60,40,50,0.35)");
  for (const side of [-1, 1]) {
    fillEllipse(ctx, side * (1.2 + 3 * open), -1.6, 1.2 + 2.8 * open, 3, color, 0.5 * side);
    fillEllipse(ctx, side * (1 + 2.4 * open), 1.8, 1 + 2.2 * open, 2.2, color, -0.4 * side);
  }
  fillEllipse(ctx, 0, 0, 0.9, 3.2, "rgba(50,35,45,0.9)");
}

/**
 * The order of the entries gives each sprite its number in the cache key. `satisfies` checks them
 * and still keeps their names for the id type.
 */
const SPRITES = {
  parrot: {
    box: [-8, -8, 16, 13],
    paint(ctx, variant) {
      // Variant 10 holds the wings level: 0 to 20 become a lift of -5 to 5, so the variant itself
      // never has to be negative.
      paintWings(ctx, 6, (variant - 10) / 2, "rgba(30,60,40,0.55)");
      fillEllipse(ctx, 1, 0, 2.8, 1.8, "#3fae4f");
      fillCircle(ctx, 4, -0.8, 1.6, "#e8434f");
      strokeLine(ctx, [-2, 1, -4.6, 2.8], "#e8434f", 1.2);
    },
  },
  gull: {
    box: around(8),
    paint: (ctx, variant) => paintWings(ctx, 7, (variant - 12) / 2, "rgba(80,50,60,0.5)"),
  },
  bird: {
    box: around(8),
    paint: (ctx, variant) => paintWings(ctx, 7, (variant - 12) / 2, "rgba(60,60,80,0.45)"),
  },
  wave: {
    box: [-28, -8, 56, 11],
    // The variant is four times the rise of the middle point: 8 to 32 become 2 to 8 pixels.
    paint: (ctx, variant) => strokeCurve(ctx, [-26, 0, 0, -variant / 4, 26, 0], "rgba(255,255,255,0.35)", 2),
  },
  reflection: {
    box: [-9, 0, 18, 2],
    paint: (ctx) => fillRect(ctx, -9, 0, 18, 2, "rgba(255,214,160,0.7)"),
  },
  waterSpark: {
    box: around(3.4),
    paint: (ctx) => fillCircle(ctx, 0, 0, 3.2, "rgba(255,255,255,0.5)"),
  },
  leaf: {
    box: [-7, -3.5, 14, 7],
    paint(ctx, variant) {
      fillEllipse(ctx, 0, 0, 6, 2.6, LEAF_COLORS[variant]);
      strokeLine(ctx, [-6, 0, 6, 0], "rgba(30,70,30,0.5)", 0.8);
    },
  },
  butterfly: { box: [-12, -6, 24, 18], paint: paintButterfly },
  petal: {
    box: [-5, -3, 10, 6],
    paint: (ctx, variant) =>
      fillEllipse(ctx, 0, 0, 4, 2, variant === 0 ? "rgba(255,170,205,0.85)" : "rgba(255,224,150,0.85)"),
  },
  insect: { box: around(2), paint: (ctx) => fillCircle(ctx, 0, 0, 1.4, "rgba(50,40,20,0.55)") },
  firefly: {
    box: around(7.5),
    paint(ctx) {
      ctx.globalAlpha = 0.28;
      fillCircle(ctx, 0, 0, 6.5, "#c9ff6a");
      ctx.globalAlpha = 1;
      fillCircle(ctx, 0, 0, 2.1, "#eaff9c");
    },
  },
  sparkle: {
    box: (variant) => around(sparkleArm(variant) + 1),
    paint(ctx, variant, { glow, accent }) {
      const arm = sparkleArm(variant);
      const color = variant >= 32 ? glow : accent;
      strokeLine(ctx, [-arm, 0, arm, 0], color, 1.4);
      strokeLine(ctx, [0, -arm, 0, arm], color, 1.4);
    },
  },
  ash: { box: [0, 0, 2, 2], paint: (ctx) => fillRect(ctx, 0, 0, 2, 2, "#c3b4b9") },
  ember: {
    // The 6 pixels beyond the disc leave room for its glow.
    box: (variant) => around(emberRadius(variant) + 6),
    paint: (ctx, variant) =>
      glowing(ctx, "#ff7a2a", 8, () =>
        fillCircle(ctx, 0, 0, emberRadius(variant), variant >= 32 ? "#ffd338" : "#ff5f22"),
      ),
  },
  steam: {
    box: around(19.5),
    paint(ctx) {
      const puff = radialGradient(ctx, 0, 0, 0, 0, 0, 19, [
        [0.2, "rgba(232,221,224,1)"],
        [1, "rgba(232,221,224,0)"],
      ]);
      fillCircle(ctx, 0, 0, 19, puff);
    },
  },
  cloud: {
    box: [-39, -18, 78, 32],
    paint(ctx) {
      // Both ellipses are filled as one path; filled one by one, their overlap would be more
      // opaque.
      ctx.fillStyle = "rgba(255,255,255,0.3)";
      ctx.beginPath();
      ctx.ellipse(0, 0, 38, 13, 0, 0, TAU);
      ctx.ellipse(-12, -7, 18, 10, 0, 0, TAU);
      ctx.fill();
    },
  },
  feather: {
    box: [-3, -8, 6, 16],
    paint: (ctx, variant) => fillEllipse(ctx, 0, 0, 2.4, 7, variant === 1 ? "#ffffff" : "#ffd9ef"),
  },
  rainbow: {
    box: [-73, -73, 146, 55],
    paint(ctx) {
      // This may stay set: bakeSprite resizes the canvas before the next sprite, which resets the
      // context.
      ctx.globalAlpha = 0.35;
      RAINBOW_COLORS.forEach((color, i) => {
        // Radii 70, 65, 60, 55 and 50 with strokes 5 wide make bands that touch without
        // overlapping.
        const r = 70 - 5 * i;
        strokeEllipse(ctx, 0, 0, r, r, color, 5, 1.15 * Math.PI, 1.85 * Math.PI);
      });
    },
  },
  star: {
    box: [0, 0, 3, 3],
    paint: (ctx, variant, { glow }) => fillRect(ctx, 0, 0, 3, 3, variant === 1 ? glow : "#ffffff"),
  },
  meteor: {
    box: [-2, -36, 50, 38],
    // The sprite's place is the bright head. The tail fades up and to the right, against the way
    // in which drawMeteors moves it.
    paint: (ctx, _variant, { glow }) =>
      strokeLine(ctx, [0, 0, 46, -34], blend(ctx, 0, 0, 46, -34, glow, "rgba(255,255,255,0)"), 3),
  },
  warmDust: { box: around(2.2), paint: (ctx) => fillCircle(ctx, 0, 0, 1.7, "#ffe3ad") },
  candyfloat: {
    box: [-2.5, -1.7, 5.5, 3.4],
    paint: (ctx, variant) => fillRect(ctx, -2, -1.2, 4.5, 2.4, CANDY_COLORS[variant]),
  },
  confetti: {
    box: [-3, -1.9, 6, 3.8],
    paint: (ctx, variant) => fillRect(ctx, -2.5, -1.4, 5, 2.8, CONFETTI_COLORS[variant]),
  },
  snow: {
    box: (variant) => around(flakeRadius(variant) + 0.5),
    paint: (ctx, variant) => fillCircle(ctx, 0, 0, flakeRadius(variant), "#ffffff"),
  },
  bubble: {
    box: (variant) => around(bubbleRadius(variant) + 1.2),
    paint(ctx, variant) {
      const r = bubbleRadius(variant);
      strokeEllipse(ctx, 0, 0, r, r, "rgba(223,252,255,0.75)", 1.3);
    },
  },
  spacedust: {
    box: [0, 0, 2, 2],
    paint: (ctx, variant) => fillRect(ctx, 0, 0, 2, 2, variant === 1 ? "#ff9d3d" : "#7cf3ff"),
  },
  spirit: {
    box: (variant) => (variant === 0 ? [-7.5, -10.5, 15, 21] : around(3)),
    // The variants are two parts of one figure, separate so that the caller can give each its own
    // opacity.
    paint: (ctx, variant) =>
      variant === 0 ? fillEllipse(ctx, 0, 0, 7, 10, "#c9ffb8") : fillCircle(ctx, 0, 0, 2.4, "#c9ffb8"),
  },
  meadowButterfly: {
    box: (variant) => [-3 - meadowSpan(variant), -4.5, 2 * meadowSpan(variant) + 6, 9],
    paint(ctx, variant) {
      const color = MEADOW_WING_COLORS[variant >> 5];
      for (const side of [-1, 1]) fillEllipse(ctx, 2 * side, 0, meadowSpan(variant), 3, color, -0.4 * side);
    },
  },
} satisfies Record<string, AmbientSprite>;

export type AmbientSpriteId = keyof typeof SPRITES;

export const AMBIENT_SPRITE_IDS = Object.keys(SPRITES) as AmbientSpriteId[];

/**
 * These numbers serve only as keys in memory, so entries may be reordered freely.
 */
const spriteNumbers = Object.fromEntries(AMBIENT_SPRITE_IDS.map((id, i) => [id, i])) as Record<
  AmbientSpriteId,
  number
>;

// ---------------------------------------------------------------- baking and drawing

interface BakedSprite extends AtlasPlace {
  /** Size on the page in pixels. */
  w: number;
  h: number;
  box: Box;
}

/**
 * The test comes before a bake and uses >, so the cache can hold 3001 sprites before all are
 * dropped at once.
 */
const MAX_SPRITES = 3000;
/** Width and height of an atlas page: new sprites come in the middle of play. */
const PAGE_PX = 256;

/** By sprite, variant and step of resolution. They take colours from one world's palette. */
const ambientSpriteCache = new Map<number, BakedSprite>();
const atlasPages: AtlasPage[] = [];

/**
 * Cache and pages must go together: each cached sprite points to a place on one of these pages.
 */
function dropSprites(): void {
  ambientSpriteCache.clear();
  releasePages(atlasPages);
}

/**
 * Set by beginAmbientSprites and used by every sprite drawn until its next call. The scale is read
 * only there, so a target whose zoom changes needs a new call.
 */
let target: Ctx;
let world: WorldMap | null = null;
/** Pixels per world pixel that the target asks for. */
let targetScale = 1;

/** Resolutions go in steps of half an octave, from 0.5 to 8 pixels per world pixel. */
function resolutionStep(scale: number): number {
  // Rounded up, so that pictures are shrunk rather than stretched, up to the limit: scale 3 gives
  // 2 * log2(3) = 3.17, thus step 4, or 4 pixels. The 0.3 keeps the logarithm away from zero.
  return Math.min(6, Math.max(-2, Math.ceil(2 * Math.log2(Math.max(0.3, scale)))));
}

/** To be called before sprites are drawn: they go to this context, in the colours of this world. */
export function beginAmbientSprites(ctx: Ctx, shownWorld: WorldMap): void {
  // Baked sprites contain palette colours, so one world id has to mean one palette.
  if (world?.id !== shownWorld.id) dropSprites();
  world = shownWorld;
  target = ctx;
  // The longer of the two transformed axes counts, so a turned or unevenly scaled target still
  // gets enough pixels.
  const { a, b, c, d } = ctx.getTransform();
  targetScale = 2 ** (resolutionStep(Math.sqrt(Math.max(a * a + b * b, c * c + d * d))) / 2);
}

/** Every sprite is painted here first. */
let easel: Ctx | null = null;

/**
 * Gives null without a canvas or before the first beginAmbientSprites. The caller caches no null,
 * so a later draw tries again.
 */
function bakeSprite(id: AmbientSpriteId, variant: number, res: number): BakedSprite | null {
  easel ??= createContext(1, 1);
  if (!easel || !world) return null;
  // This has to happen before packing, or the new sprite would lie on a page just released.
  if (ambientSpriteCache.size > MAX_SPRITES) dropSprites();
  const sprite: AmbientSprite = SPRITES[id];
  const box = typeof sprite.box === "function" ? sprite.box(variant) : sprite.box;
  const { canvas } = easel;
  const w = Math.max(1, Math.ceil(box[2] * res));
  const h = Math.max(1, Math.ceil(box[3] * res));
  // Setting the size also wipes the picture and resets the transform and opacity that the last
  // sprite left.
  canvas.width = w;
  canvas.height = h;
  // Not simply `res`, as the size was rounded up: a box 6.8 wide at 1 pixel each takes 7, and the
  // scale 7 / 6.8 makes it fill them exactly.
  easel.scale(w / box[2], h / box[3]);
  easel.translate(-box[0], -box[1]);
  sprite.paint(easel, variant, world.theme.palette);
  return { ...packSprite(atlasPages, canvas, 0, 0, w, h, PAGE_PX), w, h, box };
}

/** Draws a sprite at a place in world pixels. */
export function drawAmbientSprite(
  id: AmbientSpriteId,
  variant: number,
  x: number,
  y: number,
  size = 1,
): void {
  // Size counts too, so small distant particles use smaller pictures.
  const step = resolutionStep(targetScale * size);
  // The variant must be a whole number from 0 to 511, or it runs into the next sprite's keys. The
  // step, -2 to 6, becomes 6 to 14 and fits below 32. Parrot is number 0, so its variant 10 at
  // step 2 has key 10 * 32 + 2 + 8 = 330.
  const key = (spriteNumbers[id] * 512 + variant) * 32 + step + 8;
  let sprite = ambientSpriteCache.get(key);
  if (!sprite) {
    const baked = bakeSprite(id, variant, 2 ** (step / 2));
    if (!baked) return;
    ambientSpriteCache.set(key, baked);
    sprite = baked;
  }
  const { canvas, x: sx, y: sy, w, h, box } = sprite;
  // The offset grows with the size, so the sprite scales about its place and not from its corner.
  const left = x + box[0] * size;
  const top = y + box[1] * size;
  target.drawImage(canvas, sx, sy, w, h, left, top, box[2] * size, box[3] * size);
}

/** The same, turned by radians about its place. */
export function drawTurnedSprite(
  id: AmbientSpriteId,
  variant: number,
  x: number,
  y: number,
  angle: number,
  size = 1,
): void {
  // Turning leaves the scale as it is, so the resolution chosen for the target still fits.
  inFrame(target, [x, y, angle], () => drawAmbientSprite(id, variant, 0, 0, size));
}

// ---------------------------------------------------------------- mist and glows

const GLOW_SIZE = 128;
/**
 * Kept by colour alone, so glows outlast a change of world, unlike the sprites.
 */
const glows = new Map<string, HTMLCanvasElement>();

/** A soft round light to be stretched to any size; null without a canvas. */
function ambientGlow(color: string): HTMLCanvasElement | null {
  const known = glows.get(color);
  if (known) return known;
  if (typeof document === "undefined") return null;
  const ctx = createContext(GLOW_SIZE, GLOW_SIZE);
  if (!ctx) return null;
  const r = GLOW_SIZE / 2;
  const light = ctx.createRadialGradient(r, r, 0, r, r, r);
  // Opacities 0.6, 0.34, 0.15, 0.04 and 0: the light ends at the rim, so no square edge shows when
  // it is stretched.
  for (let i = 0; i <= 4; i++) light.addColorStop(i / 4, `rgba(0,0,0,${0.6 * (1 - i / 4) ** 2})`);
  fillRect(ctx, 0, 0, GLOW_SIZE, GLOW_SIZE, light);
  // Coloured afterwards: a gradient from a colour to nothing turns grey on its way.
  tintPicture(ctx, color);
  glows.set(color, ctx.canvas);
  return ctx.canvas;
}

/** Draws a glow of this size centred on a place, all in world pixels. */
export function drawGlow(ctx: Ctx, color: string, x: number, y: number, w: number, h: number): void {
  // Draws to the context it is given, not to the shared target, and does nothing if no glow could
  // be made.
  const glow = ambientGlow(color);
  if (glow) ctx.drawImage(glow, x - w / 2, y - h / 2, w, h);
}
