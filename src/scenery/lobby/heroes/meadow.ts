/** The meadow in front of the heroes' lobby: bushes, chest, flowers in the wind, and what floats above them. */
import { clamp, TAU } from "../../../core/numbers";
import { freeCanvas } from "../../baking";
import { paintBaseProp } from "../../base/baseProps";
import { blend, fillCurve, fillEllipse, frac, inFrame, strokeLine, strokeSame } from "../../kit";
import type { Ctx } from "../../types";
import type { Spot } from "../islandLayout";
import { type BakedSprite, drawSprite, makeGlowSprite, type SpriteBox, xorshiftRandom } from "../kit";
import { BUSH_BOX, paintFlowerBush } from "../pieces";
import { addLight, bakeProp, beginLights, endLights } from "../sunset";
import { bakeFlowers, type FlowerSprite } from "./flowers";
import { type HeroesLayout, meadowTop } from "./layout";

/**
 * The spot is the foot of the prop in layout pixels, where the anchor of its sprite is put.
 */
interface Prop extends Spot {
  sprite: BakedSprite;
  /** Pixels to a unit. */
  k: number;
}

interface Flower extends Prop {
  /**
   * Shared with other flowers and owned by `flowerSprites` of the meadow.
   */
  sprite: FlowerSprite;
  /** Its shear in the strongest gust. */
  sway: number;
  /**
   * Shifts its swing against that of its neighbors, in radians.
   */
  phase: number;
  /** The part of the time between two twinkles that has passed at time 0. */
  twinkle: number;
}

/** It blows across the whole window once in `life` seconds. */
interface Petal {
  color: string;
  /** Down the meadow, 0..1. */
  depth: number;
  phase: number;
  /**
   * From 9 to 15 seconds, so the petals drift apart instead of crossing in step.
   */
  life: number;
  offset: number;
  size: number;
}

/** A speck of light that hovers; `x` and `y` are parts of the meadow. */
interface Mote extends Spot {
  phase: number;
  pace: number;
  /**
   * Half the width of its glow, in layout pixels.
   */
  r: number;
}

export interface Meadow {
  /** They reach above the shore, so they are drawn in every frame, over the surf. */
  props: Prop[];
  /**
   * Kept beside `flowers` so that freeMeadow frees each canvas once, however many flowers share
   * it.
   */
  flowerSprites: FlowerSprite[];
  /** From the back to the front. */
  flowers: Flower[];
  petals: Petal[];
  motes: Mote[];
  /**
   * Serves the motes and the sparkles of the chest.
   */
  glow: HTMLCanvasElement;
}

const CHEST_BOX: SpriteBox = [44, 40, 22, 34];
const SHADOW = "rgba(16,70,44,0.3)";
const PETAL_COLORS = ["#ff6fae", "#ffc94a", "#56d8ec", "#b67cf2", "#ff8a5c", "#ffd6ea"];
/** From the chest's foot, before the layout's scale. */
const CHEST_SPARKLES = [
  { x: -8, y: -22, phase: 0 },
  { x: 4, y: -16, phase: 2.1 },
  { x: 12, y: -24, phase: 4.2 },
];
/** The part of the time in which a flower twinkles. */
const TWINKLE = 0.022;

/** Paints shadows and tufts onto the still layer, and gives what is drawn above them. */
export function plantMeadow(still: Ctx, layout: HeroesLayout): Meadow {
  const { w, v, dpr } = layout;
  // A flower is drawn with at most about 1.31 * v pixels to a unit, so its sprite is always scaled
  // down, never up.
  const flowerSprites = bakeFlowers(2.4 * v * dpr);
  // The fixed seed makes the same layout give the same meadow. Each value depends on the number of
  // draws before it, so an added or moved call changes all that follow.
  const random = xorshiftRandom(211);
  // The properties are evaluated in this order: the shadows of the props reach the still layer
  // before the tufts do.
  return {
    props: placeProps(still, layout),
    flowerSprites,
    flowers: plantFlowers(still, layout, flowerSprites),
    petals: Array.from({ length: Math.min(7, 3 + Math.round(w / 220)) }, (_, n) => ({
      color: PETAL_COLORS[n % PETAL_COLORS.length],
      depth: random(),
      phase: TAU * random(),
      life: 9 + 6 * random(),
      offset: random(),
      size: (2.6 + 1.4 * random()) * v,
    })),
    motes: Array.from({ length: Math.min(8, 3 + Math.round(w / 160)) }, () => ({
      x: random(),
      y: random(),
      phase: TAU * random(),
      pace: 0.4 + 0.5 * random(),
      r: (5 + 4 * random()) * v,
    })),
    glow: makeGlowSprite(48, "rgba(255,248,214,1)", "rgba(255,180,90,0.45)"),
  };
}

export function freeMeadow({ props, flowerSprites, glow }: Meadow): void {
  for (const { sprite } of props) freeCanvas(sprite.c);
  for (const { c } of flowerSprites) freeCanvas(c);
  freeCanvas(glow);
}

/**
 * Paints the shadows onto the still layer at once and bakes the props for the moving one. The
 * chest comes last in the list and is thus drawn over the bushes.
 */
function placeProps(still: Ctx, layout: HeroesLayout): Prop[] {
  const { w, h, v, chest } = layout;
  function bush(x: number, size: number, seed: number): Prop {
    // The foot lies below the window's lower edge, so the bush grows in from outside.
    const y = h + 4 * v;
    fillEllipse(still, x, y - 6 * v, 40 * v, 7 * v, SHADOW);
    const sprite = bakeProp(layout, x, y, size, BUSH_BOX, (ctx) => paintFlowerBush(ctx, seed));
    return { sprite, x, y, k: size * v };
  }
  fillEllipse(still, chest.x, chest.y, 22 * v, 5 * v, SHADOW);
  const paintChest = (ctx: Ctx) => paintBaseProp(ctx, "chest", 0.5);
  const sprite = bakeProp(layout, chest.x, chest.y, 1.35, CHEST_BOX, paintChest, { line: 1.2, rim: 1.4 });
  return [bush(0.02 * w, 1.2, 13), bush(0.98 * w, 1.1, 29), { ...chest, sprite, k: 1.35 * v }];
}

/**
 * Plants clusters around tufts first, then single flowers between them. All draws come from one
 * seeded sequence, so their order is part of the picture.
 */
function plantFlowers(still: Ctx, layout: HeroesLayout, sprites: FlowerSprite[]): Flower[] {
  const { w, h, v, chest } = layout;
  const random = xorshiftRandom(97);
  const flowers: Flower[] = [];
  const pick = (): FlowerSprite => sprites[Math.floor(random() * sprites.length)];
  // Keeps the place around the chest free, also in front of it; what stands more than 40 units
  // behind its foot may stay.
  const nearChest = (x: number, y: number, reach: number): boolean =>
    Math.abs(x - chest.x) < reach * v && y > chest.y - 40 * v;

  /** `depth` runs from 0 at the back of the meadow to 1 in front. */
  function groundAt(x: number, depth: number): number {
    const back = meadowTop(layout, x) + 3 * v;
    // The front is 3 units above the window's lower edge, but at least 4 below the back, so the
    // depth keeps its direction in a low window. With v = 1 in portrait, at x = 0, the back is h -
    // 40 and the front h - 3.
    return back + depth * Math.max(4 * v, h - 3 * v - back);
  }

  function plant(x: number, depth: number): void {
    const y = groundAt(x, depth);
    if (nearChest(x, y, 34)) return;
    const first = pick();
    // Scale grows with depth, from about 0.78 at the back to 1.2 in front, give or take a tenth. A
    // white flower is drawn anew in six of ten cases, which lowers its share from 6.3 to about 2.7
    // percent.
    flowers.push({
      x,
      y,
      sprite: first.white && random() < 0.6 ? pick() : first,
      k: v * (0.78 + 0.42 * depth) * (0.9 + 0.2 * random()),
      sway: 0.07 + 0.06 * random(),
      phase: TAU * random(),
      twinkle: random(),
    });
  }

  const clusters = Math.max(6, Math.round(w / (46 * v)));
  for (let n = 0; n < clusters; n++) {
    // Each cluster keeps to the middle 60 percent of its own strip of the window, so chance leaves
    // neither large gaps nor heaps.
    const x = ((n + 0.2 + 0.6 * random()) / clusters) * w;
    const count = 4 + Math.floor(4 * random());
    const depth = 0.2 + 0.55 * random();
    const y = groundAt(x, depth) + 2 * v;
    // The tuft has a seed of its own. Leaving one out near the chest therefore does not change the
    // flowers that follow.
    if (!nearChest(x, y, 40)) inFrame(still, [x, y, 0, v], () => paintTuft(still, 16 + 2 * count, 300 + n));
    for (let i = 0; i < count; i++) {
      plant(x + (random() - 0.5) * 34 * v, clamp(depth + (random() - 0.5) * 0.45, 0.02, 0.98));
    }
  }
  for (let n = Math.round(w / (34 * v)); n > 0; n--) plant(random() * w, 0.9 * random());
  // What stands lower in the window is nearer, so it has to be drawn later.
  return flowers.sort((a, b) => a.y - b.y);
}

/**
 * Draws nine blades, each in its own turned frame, over a flat shadow. `radius` sets the spread of
 * their feet, not their length.
 */
function paintTuft(ctx: Ctx, radius: number, seed: number): void {
  const random = xorshiftRandom(seed);
  fillEllipse(ctx, 0, 1.5, radius, 0.22 * radius, "rgba(16,70,44,0.18)");
  for (let k = 0; k < 9; k++) {
    const turn = (-Math.PI + (k * Math.PI) / 8 + (random() - 0.5) * 0.3) / 2;
    // The tip lies 6 to 11 units above the foot; outline, gradient and light streak all follow it.
    const tip = -6 - 5 * random();
    inFrame(ctx, [(random() - 0.5) * 1.3 * radius, 0, turn], () => {
      const green = blend(ctx, 0, 0, 0, tip, "#26713a", "#86da66");
      fillCurve(ctx, [0, 0, -3.2, tip / 2, 0, tip, 3.2, tip / 2, 0, 0], green);
      strokeLine(ctx, [0, -1, 0, 0.8 * tip], "rgba(222,255,190,0.5)", 0.5);
    });
  }
}

/**
 * Expects and leaves a transform of plain layout pixels. The petals are drawn between two spells
 * of light, since they are ordinary paint, and the chest's sparkles shine over them.
 */
export function drawMeadow(
  ctx: Ctx,
  layout: HeroesLayout,
  meadow: Meadow,
  sparkle: HTMLCanvasElement,
  t: number,
): void {
  const { dpr } = layout;
  for (const { sprite, x, y, k } of meadow.props) drawSprite(ctx, sprite, x, y, k);
  for (const flower of meadow.flowers) {
    // The shear moves a point sideways in proportion to its height, so the foot stays put: at a
    // shear of 0.1 a blossom 10 pixels up moves 1 pixel to the left. setTransform replaces the
    // whole matrix, hence the `dpr` in each term.
    ctx.setTransform(dpr, 0, dpr * shearOf(flower, t), dpr, dpr * flower.x, dpr * flower.y);
    drawSprite(ctx, flower.sprite, 0, 0, flower.k);
  }
  ctx.setTransform(dpr, 0, 0, dpr, 0, 0);
  beginLights(ctx);
  for (const flower of meadow.flowers) drawTwinkle(ctx, flower, sparkle, t);
  drawMotes(ctx, layout, meadow, t);
  endLights(ctx);
  drawPetals(ctx, layout, meadow, t);
  beginLights(ctx);
  drawChestSparkles(ctx, layout, meadow, t);
  endLights(ctx);
}

/** Gusts come and go, and a ripple runs across the meadow. */
function shearOf({ x, sway, phase }: Flower, t: number): number {
  // Swings between 0.5 and 1, so the wind never dies down entirely.
  const gust = 0.75 + 0.25 * Math.sin(0.23 * t);
  // The term in x makes the wave travel to the right, at 1.3 / 0.012 or about 108 pixels a second.
  const ripple = Math.sin(1.3 * t - 0.012 * x + 0.35 * phase);
  return gust * sway * (0.75 * ripple + 0.35 * Math.sin(0.55 * t + phase));
}

function drawTwinkle(ctx: Ctx, flower: Flower, sparkle: HTMLCanvasElement, t: number): void {
  // One round takes 1 / 0.07 or about 14 seconds, and the twinkle about 0.3 of them. `shine` rises
  // from 0 to 1 and falls back in that time.
  const part = frac(0.07 * t + flower.twinkle);
  if (part > TWINKLE) return;
  const { sprite, x, y, k } = flower;
  const shine = Math.sin((Math.PI * part) / TWINKLE);
  const up = (sprite.head + 2.5) * k;
  const size = 2 * (1.6 + 2.6 * shine) * k;
  // Subtracts the same shear that drawMeadow applies, so the twinkle stays with the swaying
  // blossom. Both need the same `t`.
  addLight(ctx, sparkle, x - shearOf(flower, t) * up + 2 * k, y - up, size, size, 0.6 * shine);
}

function drawMotes(ctx: Ctx, { w, h, v, shore }: HeroesLayout, { motes, glow }: Meadow, t: number): void {
  const top = shore + 4 * v;
  for (const { x, y, phase, pace, r } of motes) {
    const alpha = 0.35 + 0.35 * Math.sin(1.6 * pace * t + phase);
    // The alpha runs from 0 to 0.7; a mote that can hardly be seen is skipped.
    if (alpha <= 0.05) continue;
    const across = x * w + 26 * v * Math.sin(0.3 * pace * t + phase);
    const down = top + 0.8 * y * (h - top) - 6 * v + 7 * v * Math.sin(0.7 * pace * t + 2 * phase);
    addLight(ctx, glow, across, down, 2 * r, 2 * r, alpha);
  }
}

function drawPetals(ctx: Ctx, { w, h, v, shore }: HeroesLayout, { petals }: Meadow, t: number): void {
  const top = shore + 4 * v;
  for (const { color, depth, phase, life, offset, size } of petals) {
    // The path starts and ends 20 units outside the window, and the alpha below is 0 at both ends,
    // so the jump back to the start is not seen.
    const way = frac(t / life + offset);
    const x = -20 * v + way * (w + 40 * v) + 10 * v * Math.sin(0.9 * t + phase);
    const y = top - 4 * v + 0.7 * depth * (h - top) + 5 * v * Math.sin(1.7 * t + phase);
    // The width shrinks to 0.35 and grows again, which looks like a petal turning over.
    const flutter = 0.35 + 0.65 * Math.abs(Math.cos(3.1 * t + phase));
    ctx.globalAlpha = 0.95 * Math.min(1, 1.6 * Math.sin(Math.PI * way));
    fillEllipse(ctx, x, y, size * flutter, 0.6 * size, color, 1.3 * t + phase);
  }
  // The alpha stays set on the context, so what is drawn next would otherwise be translucent.
  ctx.globalAlpha = 1;
}

function drawChestSparkles(ctx: Ctx, { v, chest }: HeroesLayout, { glow }: Meadow, t: number): void {
  for (const spot of CHEST_SPARKLES) {
    const shine = Math.sin(2.6 * t + spot.phase);
    // Leaves out the negative half of the wave and its faint edges. The phases lie a third of a
    // round apart, so the three spots light up in turn.
    if (shine < 0.2) continue;
    const x = chest.x + spot.x * v;
    const y = chest.y + spot.y * v;
    const size = 2 * (6 + 7 * shine) * v;
    addLight(ctx, glow, x, y, size, size, 0.9 * shine);
    const arm = (1.5 + 2.5 * shine) * v;
    ctx.beginPath();
    ctx.moveTo(x - arm, y);
    ctx.lineTo(x + arm, y);
    ctx.moveTo(x, y - arm);
    ctx.lineTo(x, y + arm);
    strokeSame(ctx, "#fff6c0", 1.1 * v, "round");
  }
}
