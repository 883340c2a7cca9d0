/** The pirate ships of the two teams, and a third far out. */
import { tintPicture } from "../../baking";
import { paintBaseProp } from "../../base/baseProps";
import { fillEllipse, fillRect, frac, strokeEllipse, strokeSame } from "../../kit";
import type { Ctx } from "../../types";
import { type BakedSprite, bakeSprite, downward, drawSprite, makeCanvas, SCENE_INK } from "../kit";
import type { HeroesLayout } from "./layout";

/**
 * Fill of the cloth, then the light line below its upper edge.
 */
type PennantColors = readonly [fill: string, highlight: string];

export interface TeamShip {
  sprite: BakedSprite;
  reflection: HTMLCanvasElement;
  /**
   * The place at rest; drawHeroesShip adds drift and bobbing to it.
   */
  x: number;
  y: number;
  /** Pixels to a unit. */
  k: number;
  /**
   * Already baked into the sprite. Pennants and waves are drawn live and must be turned by it
   * themselves.
   */
  mirrored: boolean;
  pennant: PennantColors;
  /** Of the waves under it. */
  phase: number;
}

/** Units below a ship's anchor. */
const WATERLINE = 1.5;
/** In landscape the lobby's cards take so many pixels in the middle. */
const CARDS_WIDTH = 600;
/**
 * Used for baking and for drawing, which have to agree.
 */
const FAR_SHIP_SIZE = 0.36;

function bakeHeroesShip(
  { v, dpr, sun }: HeroesLayout,
  size: number,
  x: number,
  y: number,
  mirrored: boolean,
  hue: number,
): BakedSprite {
  // Cuts away the hull below the waterline, so that the sea shows there. The cleared strip is
  // symmetric about the anchor and fits the mirrored ship too.
  function paint(ctx: Ctx): void {
    if (mirrored) ctx.scale(-1, 1);
    paintBaseProp(ctx, "pirateship", hue);
    ctx.clearRect(-60, WATERLINE, 120, 30);
  }
  // The direction to the sun from a point 40 units above the ship's anchor. It is taken in the
  // layout, not in the mirrored drawing, so both ships are lit by the same sun.
  const light = {
    sunX: sun.x - x,
    sunY: sun.y - (y - 40 * size * v),
    line: 1.25,
    rim: 1.8,
    rimColor: "#ffd08a",
  };
  // The anchor is 50 units from the left in a box of 104, so mirrored it is 104 - 50 = 54.
  return bakeSprite(104, 92, mirrored ? 54 : 50, 80, v * dpr * size, paint, light);
}

/** Upside down, squashed, and fading into the sea. */
function makeShipReflection({ c, oy, hu }: BakedSprite): HTMLCanvasElement {
  // The rows of the sprite from its top down to the waterline: (80 + 1.5) / 92, or about 89
  // percent of its height.
  const rows = Math.max(1, Math.round(((oy + WATERLINE) / hu) * c.height));
  const reflection = makeCanvas(c.width, Math.round(0.42 * rows));
  const { width, height } = reflection;
  const ctx = reflection.getContext("2d");
  if (!ctx) return reflection;
  // Flips the picture so that the waterline comes to lie at the top, where the reflection touches
  // the ship.
  ctx.setTransform(1, 0, 0, -1, 0, height);
  ctx.drawImage(c, 0, 0, width, rows, 0, 0, width, height);
  ctx.resetTransform();
  tintPicture(ctx, "rgba(22,70,124,0.45)");
  // Keeps the picture only as far as the gradient is opaque, from one half at the waterline to
  // nothing at the bottom. It has to come after picture and tint, since it fades what is already
  // there.
  ctx.globalCompositeOperation = "destination-in";
  fillRect(
    ctx,
    0,
    0,
    width,
    height,
    downward(ctx, 0, height, [
      [0, "rgba(0,0,0,0.5)"],
      [1, "rgba(0,0,0,0)"],
    ]),
  );
  return reflection;
}

/** Blue on the left, red on the right. */
export function launchTeamShips(layout: HeroesLayout): TeamShip[] {
  const { w, v, portrait, horizon, shore } = layout;
  const margin = (w - CARDS_WIDTH) / 2;
  // Centers a ship in the space beside the cards if that is wide enough. At w = 1440 the margin is
  // 420 and the ship stands at 210; at w = 900 it is only 150, and the ship stands at 0.2 * 900 =
  // 180.
  const beside = margin > 170 ? Math.max(0.12 * w, margin / 2) : 0.2 * w;
  const side = portrait ? 0.24 * w : beside;
  // In landscape the ships lie a little over halfway from the horizon to the shore, but at least
  // 12 units before it.
  const line = portrait ? shore - 32 * v : Math.min(shore - 12 * v, horizon + 0.55 * (shore - horizon));
  const full = portrait ? 1.18 : 1.1;
  const ships = [
    {
      x: side,
      y: line + 2 * v,
      size: full,
      mirrored: false,
      hue: 0.25,
      phase: 0,
      pennant: ["#2f6dff", "#9cc2ff"],
    },
    {
      x: w - side,
      y: line - 6 * v,
      size: 0.94 * full,
      mirrored: true,
      hue: 0.75,
      phase: 2.4,
      pennant: ["#ff3b30", "#ffb0a4"],
    },
  ] as const;
  // `size` and `hue` only matter for baking. `k` is the baked scale without `dpr`, so the sprite
  // is drawn at the density it was made for.
  return ships.map(({ size, hue, ...ship }) => {
    const sprite = bakeHeroesShip(layout, size, ship.x, ship.y, ship.mirrored, hue);
    return { ...ship, sprite, reflection: makeShipReflection(sprite), k: v * size };
  });
}

export function bakeFarShip(layout: HeroesLayout): BakedSprite {
  const sprite = bakeHeroesShip(layout, FAR_SHIP_SIZE, layout.w / 2, layout.horizon, false, 0.5);
  const ctx = sprite.c.getContext("2d");
  // getContext gives the same context the sprite was painted with, so a transform may still be
  // set; the tint is applied in plain canvas pixels.
  ctx?.resetTransform();
  if (ctx) tintPicture(ctx, "rgba(170,110,160,0.5)");
  return sprite;
}

export function drawFarShip(ctx: Ctx, { w, v, horizon }: HeroesLayout, sprite: BakedSprite, t: number): void {
  const run = w + 80 * v;
  // Runs from 40 units left of the window to 40 right of it and starts over unseen. With w = 1440
  // and v = 1 it starts at 492 and needs 1520 / 3.2 = 475 seconds for a round.
  const x = ((0.35 * run + 3.2 * v * t) % run) - 40 * v;
  drawSprite(ctx, sprite, x, horizon + 3 * v + 0.5 * v * Math.sin(1.1 * t), v * FAR_SHIP_SIZE);
}

export function drawHeroesShip(ctx: Ctx, layout: HeroesLayout, ship: TeamShip, t: number): void {
  const { v, dpr } = layout;
  const { sprite, k, phase, pennant } = ship;
  const x = ship.x + 6 * v * Math.sin(0.09 * t + phase);
  const y = ship.y + 1.6 * v * Math.sin(1.1 * t + phase);
  const water = y + WATERLINE * k;
  // Reflection and wash come before the ship, so the hull covers their upper edges. They stay
  // level while the ship rolls.
  drawReflection(ctx, layout, ship, x + 1.2 * v * Math.sin(1.7 * t + phase), water);
  drawWash(ctx, v, ship, x, water, t);

  ctx.translate(x, y);
  ctx.rotate(0.028 * Math.sin(0.8 * t + phase));
  drawSprite(ctx, sprite, 0, 0, k);
  // From here on one unit is a unit of the ship. The sprite had to be drawn before, as it takes
  // `k` itself and is already mirrored.
  ctx.scale(ship.mirrored ? -k : k, k);
  drawPennant(ctx, -12, -62, 17, 5.2 * t + phase, pennant);
  drawPennant(ctx, 17, -56, 14, 5.2 * t + phase + 1.3, pennant);
  // Undoes translation, roll and scale at once; without it the next piece would be drawn in the
  // ship's frame.
  ctx.setTransform(dpr, 0, 0, dpr, 0, 0);
}

/** It ends where the surf begins. */
function drawReflection(
  ctx: Ctx,
  { v, shore }: HeroesLayout,
  { sprite, reflection, k }: TeamShip,
  x: number,
  water: number,
): void {
  const rowHeight = (sprite.hu * k) / sprite.c.height;
  // Cuts the reflection off 14 units before the shore. The same number of rows is read and drawn,
  // so it is cropped and not squeezed.
  const rows = Math.min(reflection.height, (shore - 14 * v - water) / rowHeight);
  // Also covers a reflection without any rows, since drawImage throws on a canvas of zero height.
  if (rows <= 0) return;
  ctx.drawImage(
    reflection,
    0,
    0,
    reflection.width,
    rows,
    x - sprite.ox * k,
    water,
    sprite.wu * k,
    rows * rowHeight,
  );
}

/** Wake, foam and bow wave. */
function drawWash(
  ctx: Ctx,
  v: number,
  { k, mirrored, phase }: TeamShip,
  x: number,
  water: number,
  t: number,
): void {
  // Signed, so that a positive number of units always points to the bow.
  const ahead = mirrored ? -k : k;
  for (let n = 0; n < 4; n++) {
    // Four waves, a quarter of a life apart, each lasting about 3.3 seconds. With its age a wave
    // falls back from 30 to 70 units behind the ship's middle, widens and fades.
    const age = frac(0.3 * t + n / 4 + phase);
    const middle = x - (30 + 40 * age) * ahead;
    const y = water + (1 + 5 * age) * k;
    const half = (4 + 12 * age) * k;
    ctx.globalAlpha = 0.65 * (1 - age);
    ctx.beginPath();
    ctx.moveTo(middle - half, y);
    ctx.quadraticCurveTo(middle, y - 3 * v, middle + half, y);
    strokeSame(ctx, "#fff", (1.9 - age) * v, "round");
  }
  const swell = 0.5 * Math.sin(1.1 * t + phase + 0.6) + 0.5;
  ctx.globalAlpha = 0.28;
  fillEllipse(ctx, x, water + k, 33 * k, (2.6 + swell) * k, "#fff");
  ctx.globalAlpha = 0.85;
  // As y grows downward, these angles give the lower half of the ellipse, the foam in front of the
  // hull. The bow wave below uses the upper half.
  strokeEllipse(ctx, x, water + 0.5 * k, 31 * k, 2.4 * k, "#fff", 1.6 * v, 0.08 * Math.PI, 0.92 * Math.PI);
  strokeEllipse(
    ctx,
    x + 31 * ahead,
    water,
    (4 + 3 * swell) * k,
    (1.6 + swell) * k,
    "#fff",
    2 * v,
    1.1 * Math.PI,
    1.9 * Math.PI,
  );
  // The ship itself is drawn next and must be opaque.
  ctx.globalAlpha = 1;
}

const PENNANT_STEPS = 6;

/** The flutter grows toward the tip and travels outward. `s` runs from 0 at the mast to 1. */
const flutter = (s: number, wave: number): number => 1.6 * s * Math.sin(wave - 3.2 * s);

/** Continues the path along the upper edge, outward (`side` -1), or along the lower one, back to the mast (1). */
function pennantEdge(ctx: Ctx, x: number, y: number, length: number, wave: number, side: -1 | 1): void {
  // Gives seven points either way. Half the height of the cloth shrinks from 2.6 at the mast to
  // 2.6 * 0.45 = 1.17 at the tip.
  for (let step = 0; step <= PENNANT_STEPS; step++) {
    const s = (side < 0 ? step : PENNANT_STEPS - step) / PENNANT_STEPS;
    ctx.lineTo(x + s * length, y + flutter(s, wave) + side * 2.6 * (1 - 0.55 * s));
  }
}

function drawPennant(
  ctx: Ctx,
  x: number,
  y: number,
  length: number,
  wave: number,
  colors: PennantColors,
): void {
  // After beginPath the first lineTo only sets the starting point, so pennantEdge needs no moveTo.
  ctx.beginPath();
  pennantEdge(ctx, x, y, length, wave, -1);
  // The notch between the two tips, at 0.8 of the length. It takes the flutter of the tip and so
  // moves along with it.
  ctx.lineTo(x + 0.8 * length, y + flutter(1, wave));
  pennantEdge(ctx, x, y, length, wave, 1);
  ctx.closePath();
  // The outline comes before the fill, which covers its inner half and leaves a thin rim outside.
  strokeSame(ctx, SCENE_INK, 1.6, "round");
  ctx.fillStyle = colors[0];
  ctx.fill();
  ctx.beginPath();
  pennantEdge(ctx, x, y + 0.6, length, wave, -1);
  strokeSame(ctx, colors[1], 0.9, "round");
}
