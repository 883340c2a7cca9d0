/** The revive post around the origin: a ring on the ground, and a wizard who floats in a beam of light. */
import { TAU } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import { fillStar } from "../../render2d/things/projectileKit";
import { SHOP_RING_COLOR, WIZARD_INK } from "../../render2d/things/revivePost";
import {
  blend,
  fillBowl,
  fillCircle,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRoundRect,
  inClip,
  inFrame,
  radialGradient,
  strokeEllipse,
  strokeLine,
  strokeSame,
} from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import { NEAR_CELLS } from "../../sim/revivePost";

/** World pixels. */
const RADIUS = NEAR_CELLS * GRID.cell;
/**
 * One unit of the wizard's own drawing, in world pixels. His shapes below are all given in these
 * units.
 */
const WIZARD_UNIT = 0.85 * GRID.cell;

const SKIN = "#ffd2b0";
const GOLD = "#ffe36e";
const BRIGHT = "#fff6b0";

/**
 * Gradients end in this same colour at alpha 0, so they fade out without a shift of hue.
 */
const light = (alpha: number): string => `rgba(87,245,255,${alpha})`;
/**
 * Swings between 0 and 1 in about 2.9 seconds, starting from 0.5 at time 0.
 */
const pulseAt = (time: number): number => 0.5 + 0.5 * Math.sin(2.2 * time);

/** `squash` flattens the ring. */
export function drawShopRing(ctx: Ctx, time: number, near: boolean, squash: number): void {
  // The vertical radius: a squash of 1 keeps the circle, 0.5 halves its height.
  const depth = RADIUS * squash;
  ctx.save();
  ctx.globalAlpha = near ? 0.55 : 0.32;
  const glow = radialGradient(ctx, 0, 0, 0.15 * RADIUS, 0, 0, RADIUS, [
    [0, light(0.5)],
    [1, light(0)],
  ]);
  fillEllipse(ctx, 0, 0, RADIUS, depth, glow);
  ctx.globalAlpha = near ? 1 : 0.7;
  // The rim swells from 2 to 3.6 pixels with the pulse.
  strokeEllipse(ctx, 0, 0, RADIUS, depth, SHOP_RING_COLOR, 2 + 1.6 * pulseAt(time));
  ctx.globalAlpha = 0.85;
  // The ticks run along the rim: a flattened ring that was turned as a whole would leave it.
  for (let k = 0; k < 8; k++) {
    // Eight ticks start 45 degrees apart and go round together at 0.6 radians per second, a lap in
    // about 10.5 seconds.
    const from = 0.6 * time + (k * TAU) / 8;
    ctx.beginPath();
    ctx.ellipse(0, 0, RADIUS, depth, 0, from, from + 0.16);
    strokeSame(ctx, "#ffffff", 2.4, "round");
  }
  ctx.restore();
}

export function drawShopBeam(ctx: Ctx, time: number): void {
  const pulse = pulseAt(time);
  // The last number of the frame is its scale, so the beam's height of 3.2 means 3.2 ring radii.
  inFrame(ctx, [0, 0, 0, RADIUS], () => {
    ctx.globalAlpha = 0.28 + 0.2 * pulse;
    fillPolygon(
      ctx,
      [-0.3, 0, 0.3, 0, 0.14, -3.2, -0.14, -3.2],
      blend(ctx, 0, 0, 0, -3.2, light(0.75), light(0)),
    );
  });
  // Negative y is up. The sine moves him between 2.35 and 2.85 of his units above the ground,
  // while his robe reaches down at most 2.1, so the hem stays clear of the ring.
  const hover = WIZARD_UNIT * (0.25 * Math.sin(1.7 * time) - 2.6);
  // He gets the beam's own pulse, so that beam, aura and stars swell together.
  inFrame(ctx, [0, hover, 0, WIZARD_UNIT], () => drawShopWizard(ctx, time, pulse));
}

// ---------------------------------------------------------------- the wizard, in units of his own

/** Outlines the shape that was filled last. */
function ink(ctx: Ctx, width: number): void {
  // Works on whatever path is current, so it has to follow directly on the fill it outlines.
  // Another shape drawn in between would get the ink instead.
  ctx.closePath();
  strokeSame(ctx, WIZARD_INK, width, "round");
}

function star(ctx: Ctx, x: number, y: number, radius: number, color: string): void {
  ctx.fillStyle = color;
  fillStar(ctx, x, y, radius);
}

// biome-ignore format: a shape on each line
const ROBE = [[-0.75, -0.55], [-0.9, 0.7, -1.35, 1.7], [0, 2.1, 1.35, 1.7], [0.9, 0.7, 0.75, -0.55], [0, -0.95, -0.75, -0.55]];
// biome-ignore format: a shape on each line
const BEARD = [[-0.55, -0.85], [-0.8, 0.2, 0, 0.95], [0.8, 0.2, 0.55, -0.85], [0, -0.45, -0.55, -0.85]];
// biome-ignore format: a shape on each line
const HAT = [[-0.75, -1.25], [-0.45, -2.7, 0.2, -3], [0.7, -3.1, 0.95, -2.55], [0.6, -2.72, 0.45, -2.45], [0.5, -1.8, 0.75, -1.25]];

function drawRobe(ctx: Ctx): void {
  fillOutline(ctx, ROBE, blend(ctx, -1.35, 0, 1.35, 0, "#9a6bff", "#5b33c9"));
  ink(ctx, 0.16);
  star(ctx, -0.55, 0.9, 0.16, GOLD);
  star(ctx, 0.5, 1.25, 0.13, GOLD);
  star(ctx, 0.15, 0.35, 0.11, GOLD);
}

function drawFace(ctx: Ctx): void {
  fillEllipse(ctx, 0, -0.95, 0.55, 0.5, SKIN);
  ink(ctx, 0.14);
  fillOutline(ctx, BEARD, "#ffffff");
  ink(ctx, 0.14);
  // No shape is passed: the beard's path, still current after its ink, is what keeps the strands
  // inside it.
  inClip(ctx, () => {
    for (const x of [-0.22, 0, 0.22])
      strokeLine(ctx, [x, -0.4, x, 0.6], "rgba(36,26,79,0.18)", 0.06, "round");
  });
  for (const side of [-1, 1]) {
    fillCircle(ctx, 0.33 * side, -0.86, 0.11, "rgba(255,120,140,0.45)");
    fillEllipse(ctx, 0.21 * side, -0.95, 0.085, 0.11, WIZARD_INK);
    // The shift of 0.03 is not mirrored by `side`, so both eyes catch the light from the same
    // direction.
    fillCircle(ctx, 0.21 * side + 0.03, -0.99, 0.03, "#ffffff");
    // Half of the moustache, with its tilt mirrored. It comes after the beard in order to lie on
    // top of it.
    fillEllipse(ctx, 0.15 * side, -0.72, 0.17, 0.08, "#ffffff", -0.25 * side);
    ink(ctx, 0.08);
  }
}

function drawHat(ctx: Ctx, pulse: number): void {
  fillOutline(ctx, HAT, blend(ctx, -1, -2, 1, -1.4, "#4fa8ff", "#2a5fd1"));
  ink(ctx, 0.14);
  fillEllipse(ctx, 0, -1.3, 0.85, 0.16, "#ffd23a");
  ink(ctx, 0.1);
  fillBowl(ctx, 0, -1.22, 1.05, 0.2, "#3a6fe0");
  ink(ctx, 0.12);
  star(ctx, -0.15, -1.85, 0.17, GOLD);
  star(ctx, 0.22, -2.35, 0.12, GOLD);
  // Sits on the tip of the hat and grows from 0.16 to 0.2 with the pulse.
  star(ctx, 0.95, -2.55, 0.16 + 0.04 * pulse, BRIGHT);
}

/** Around the hand that holds it. */
function drawWand(ctx: Ctx, time: number, pulse: number): void {
  // The hand is the origin. The stick runs from 1.7 above it to 0.05 below, and the hand is
  // painted last to cover that lower end.
  fillRoundRect(ctx, -0.09, -1.7, 0.18, 1.75, 0.09, "#7b4f2a");
  ink(ctx, 0.1);
  star(ctx, 0, -1.85, 0.36 + 0.06 * pulse, BRIGHT);
  ink(ctx, 0.09);
  for (let k = 0; k < 4; k++) {
    // 1.57 is about a quarter turn, so four sparks circle the star evenly, a lap in about 2.1
    // seconds.
    const angle = 3 * time + 1.57 * k;
    fillCircle(ctx, 0.6 * Math.cos(angle), 0.6 * Math.sin(angle) - 1.85, 0.08, "rgba(255,255,255,0.95)");
  }
  fillCircle(ctx, 0, 0, 0.22, SKIN);
  ink(ctx, 0.1);
}

/**
 * Paints from back to front, each part over the one before: aura, robe, face, hat, wand.
 */
function drawShopWizard(ctx: Ctx, time: number, pulse: number): void {
  const aura = radialGradient(ctx, 0, 0, 0.4, 0, 0, 3.2, [
    [0, light(0.45 + 0.2 * pulse)],
    [1, light(0)],
  ]);
  fillCircle(ctx, 0, 0, 3.2, aura);
  drawRobe(ctx);
  drawFace(ctx);
  // Pushed back, so that the brim leaves his eyes free.
  inFrame(ctx, [0, -0.2], () => drawHat(ctx, pulse));
  // The frame's origin is the hand, at his side. The wand rocks about it between 0.27 and 0.63
  // radians, leaning outward.
  inFrame(ctx, [1, -0.15, 0.45 + 0.18 * Math.sin(2.4 * time)], () => drawWand(ctx, time, pulse));
}
