/** Vehicles and snacks: their still bodies, and the parts that move on them. */
import { TAU, wrapped } from "../../../core/numbers";
import {
  CREAM,
  ellipsePath,
  fillInked,
  INK,
  mixColor,
  type Painter,
  roundBoxPath,
  strokeRound,
} from "../../kit/artKit";
import type { SpriteContext } from "../../kit/bakeCache";
import { headSkinColor } from "../palette";
import { SIDES, spot } from "../shapes";
import type { CharacterPalette, PartPainter, SpeciesRig } from "../types";
import { SNACK_BODIES } from "./snacks";
import { VEHICLE_BODIES } from "./vehicles";

/** Draws a sprite of the local box at the current transform; it is painted once and kept under its key. */
type DrawSprite = (key: string, x: number, y: number, w: number, h: number, paint: Painter) => void;

export const drawObjectBody: PartPainter = (ctx, rig, pal) => {
  // Vehicles are looked up first, then snacks; an id in neither map draws nothing.
  (VEHICLE_BODIES.get(rig.id) ?? SNACK_BODIES.get(rig.id))?.(ctx, rig, pal);
};

/**
 * How far the face slides as the object turns, in units for a yaw whose sine is 1: as far as its window, its
 * lamps or the body leave room.
 */
const FACE_SLIDES: ReadonlyMap<string, number> = new Map([
  ["helicopter", 4.5],
  ["car", 2.2],
  ["plane", 2.2],
  ["bus", 1.5],
  ["train", 4],
  ["rocket", 2.4],
  ["ufo", 3],
  ["scooter", 2],
  ["tractor", 2],
  ["donut", 8],
  ["pizza", 3],
  ["icecream", 3],
  ["cupcake", 5.5],
  ["burger", 8],
  ["cookie", 8],
  ["chocolate", 6],
  ["lollipop", 4.5],
  ["watermelon", 7],
  ["banana", 2],
]);

/**
 * With a yaw of 30 degrees, whose sine is 0.5, a slide of 4.5 moves the helicopter's face by 2.25.
 * An id that isn't listed gives 0, so its face stays in place.
 */
export function objectFaceSlide({ id }: SpeciesRig): number {
  return FACE_SLIDES.get(id) ?? 0;
}

// ---------------------------------------------------------------- moving parts

interface Motion {
  ctx: SpriteContext;
  rig: SpeciesRig;
  pal: CharacterPalette;
  /** Seconds. */
  time: number;
  /** The walking weight, 0..1. */
  move: number;
  /** The entity's, which keeps neighbours from moving in step. */
  id: number;
  drawSprite: DrawSprite;
}

/** Every sprite is painted at a limited number of positions. */
function stepped(x: number, step: number): number {
  // Here `step` is the distance between positions: with 0.25, 1.13 becomes 4.52, then 5, then
  // 1.25. Callers put the result into the sprite key, so a finer step means more sprites.
  return Math.round(x / step) * step;
}

/**
 * Position and fade are applied around `draw` and stay out of the sprite keys, so one sprite
 * serves every stage of a fade. The alpha is multiplied, which keeps a fade already set on the
 * context.
 */
function drawFaded({ ctx }: Motion, x: number, y: number, alpha: number, draw: () => void): void {
  ctx.save();
  ctx.translate(x, y);
  ctx.globalAlpha *= alpha;
  draw();
  ctx.restore();
}

function drawRotor({ rig, time, id, drawSprite }: Motion): void {
  const top = -rig.headRy - 10.5;
  const hub = top + 5;
  // Steps of 15 degrees, about 0.262 radians, so three decimals in the key are enough to tell them
  // apart.
  const angle = stepped(wrapped(26 * time + id, TAU), TAU / 24);
  drawSprite(`heli|${angle.toFixed(3)}|${rig.headRy}`, -32, top, 64, 10, (ctx) => {
    spot(ctx, "rgba(255,255,255,0.28)", 0, hub, 30, 3.4);
    for (const blade of [angle, angle + TAU / 4]) {
      // Each blade is an ellipse centred halfway to its tip, so it reaches from the hub to twice
      // `half`: 30 units when side on, 15 at 60 degrees. The cosine can be negative, hence the
      // absolute value for the radius.
      const half = 15 * Math.cos(blade);
      const y = hub + 1.4 * Math.sin(blade);
      spot(ctx, INK, half, y, Math.abs(half) + 1.2, 1.9);
      spot(ctx, "#5c5f78", half, y - 0.3, Math.abs(half) + 0.4, 0.9);
    }
    // Painted last to cover the point where the blades meet.
    fillInked(ctx, ellipsePath(0, hub, 2.4, 2.4), "#9aa0b8", 1.2, INK);
  });
}

/** Glints that run over the tread of the wheels. */
function drawSpin({ rig, time, move, drawSprite }: Motion): void {
  // This `id` is the species, not the entity id in `Motion`.
  const { id, headRx: rx, headRy: ry } = rig;
  // Three evenly spaced glints look the same after a third of a turn, so the angle wraps there. At
  // 10 degrees a step that leaves about a dozen sprites instead of three times as many.
  const angle = stepped(wrapped(time * (6 + 14 * move), TAU / 3), TAU / 36);
  drawSprite(`${id}|${angle.toFixed(3)}|${rx}|${ry}`, -rx - 2, ry - 7, 2 * rx + 4, 12, (ctx) => {
    const glints = new Path2D();
    for (let k = 0; k < 3; k++) {
      const at = angle + (k * TAU) / 3;
      // The upper half of the wheel turns away.
      if (Math.sin(at) < 0) continue;
      // The scooter's glints run up and down on one wheel in the middle; the others have a wheel
      // on each side, rx - 4 from the centre.
      if (id === "scooter") {
        glints.moveTo(-1.6, ry - 2.5 + 3.4 * Math.sin(at));
        glints.lineTo(1.6, ry - 2.5 + 3.4 * Math.sin(at));
        continue;
      }
      for (const side of SIDES) {
        const x = side * (rx - 4) + 3.4 * Math.cos(at);
        glints.moveTo(x - 0.9, ry - 1 + 2.6 * Math.sin(at));
        glints.lineTo(x + 0.9, ry - 1 + 2.6 * Math.sin(at));
      }
    }
    strokeRound(ctx, glints, "rgba(255,255,255,0.55)", 1.1);
  });
}

function drawWings({ ctx, rig, pal, time, move, id, drawSprite }: Motion): void {
  const { base } = pal;
  // The flap reaches 0.32 radians at rest and 0.44 at full walking weight.
  const flap = Math.sin(13 * time + id) * (0.32 + 0.12 * move);
  for (const side of SIDES) {
    ctx.save();
    ctx.translate(side * (rig.headRx - 2.2), 1.5);
    // The sign makes both tips rise together. The mirroring that follows lets one sprite of the
    // right wing serve the left side too, and the context is restored before the next wing.
    ctx.rotate(-side * flap);
    ctx.scale(side, 1);
    drawSprite(`wing|${base}`, -1, -4, 18, 8, (wing) => {
      // Open at the root, where it grows out of the hull.
      fillInked(wing, new Path2D("M0 -2.6 L13 -1.2 Q16.6 .3 13 2 L0 3"), base, 1.5, INK);
      wing.fillStyle = "rgba(255,255,255,0.45)";
      wing.fill(new Path2D("M1 -1.7 L12.6 -.5 L1 .3 Z"));
    });
    ctx.restore();
  }
}

function drawPuffs(motion: Motion): void {
  const { rig, time, id, drawSprite } = motion;
  const steam = rig.id === "train";
  for (let k = 0; k < 3; k++) {
    // The three puffs are a third of a life apart. Each fades to nothing as its age nears 1, so
    // its jump back to the chimney isn't seen.
    const age = wrapped(time * (steam ? 0.9 : 1.2) + k / 3 + 0.13 * id, 1);
    const x = (steam ? 0 : 11) + 1.6 * Math.sin(3 * age + k) - 4 * age;
    const y = -rig.headRy - (steam ? 7.5 : 3) - 12 * age;
    // Steam grows from 2.2 to 5.2, in quarter units. Only this rounded radius and the kind of puff
    // enter the key, while the position moves smoothly.
    const r = stepped((steam ? 2.2 : 1.6) + 3 * age, 0.25);
    drawFaded(motion, x, y, 1 - age, () =>
      drawSprite(`puff|${steam ? 1 : 0}|${r}`, -r - 1, -r - 1, 2 * r + 2, 2 * r + 2, (puff) => {
        const color = steam ? "rgba(255,255,255,0.85)" : "rgba(150,150,170,0.75)";
        fillInked(puff, ellipsePath(0, 0, r, r), color, 1, "rgba(36,26,79,0.35)");
      }),
    );
  }
}

function drawFlame({ rig, time, move, id, drawSprite }: Motion): void {
  const ry = rig.headRy;
  // At rest the flame is 4.6 to 7.4 long before rounding, and full walking weight adds 4.
  const length = stepped(6 + 1.4 * Math.sin(40 * time + id) + 4 * move, 0.25);
  drawSprite(`flame|${length}|${ry}`, -6, ry - 1, 12, length + 2, (ctx) => {
    // `control` and `tip` are fractions of the flame's length, so both tongues stretch together.
    // They start at ry - 0.5, slightly inside the hull, which avoids a gap.
    const tongue = (half: number, control: number, tip: number, color: string): void => {
      const path = new Path2D();
      path.moveTo(-half, ry - 0.5);
      path.quadraticCurveTo(-0.8 * half, ry + control * length, 0, ry + tip * length);
      path.quadraticCurveTo(0.8 * half, ry + control * length, half, ry - 0.5);
      ctx.fillStyle = color;
      ctx.fill(path);
    };
    // The wide orange tongue goes first; the yellow one, 0.68 as long, would otherwise be hidden.
    tongue(5, 0.6, 1, "#ff7a3d");
    tongue(2.6, 0.4, 0.68, "#ffe36b");
  });
}

function drawRimLights({ time, id, drawSprite }: Motion): void {
  // The floor comes before the wrap so that `lit` is a whole number from 0 to 4 that can equal
  // `n`. At seven steps a second the light goes round in 5/7 of a second.
  const lit = wrapped(Math.floor(7 * time + id), 5);
  drawSprite(`ufo|${lit}`, -18, 1.5, 36, 9.5, (ctx) => {
    for (let n = 0; n < 5; n++) {
      const x = 6.6 * (n - 2);
      // The middle lamp sits at 6.2 and the outer ones at 5.2, which follows the curve of the rim.
      const y = 6.2 - 0.5 * Math.abs(n - 2);
      if (n === lit) spot(ctx, "rgba(255,240,140,0.45)", x, y, 3.2);
      const color = n === lit ? "#fff7b0" : n % 2 ? "#7be3ff" : "#ff7ab8";
      fillInked(ctx, ellipsePath(x, y, 1.4, 1.4), color, 0.9, INK);
    }
  });
}

function drawCheese({ rig, pal, time, id, drawSprite }: Motion): void {
  const cheese = headSkinColor(rig, pal);
  // The string is 3 to 8 long in half units. Sway runs at another speed, so length and sideways
  // swing don't repeat together.
  const length = stepped(3 + 5 * (0.5 + 0.5 * Math.sin(2.4 * time + id)), 0.5);
  const sway = stepped(0.8 * Math.sin(3.1 * time + id), 0.2);
  drawSprite(`cheese|${length}|${sway.toFixed(1)}`, 2.6, 1.5, 7, length + 5, (ctx) => {
    const endX = 5.6 + sway / 2;
    const endY = 3.5 + length;
    const string = new Path2D();
    string.moveTo(5.6, 3.5);
    string.quadraticCurveTo(6 + sway, 3.5 + length / 2, endX, endY);
    strokeRound(ctx, string, INK, 3.2);
    fillInked(ctx, ellipsePath(endX, endY + 0.6, 1.5, 1.5), cheese, 1, INK);
    // The colour of the string waits until the blob is painted, so that it covers the blob's
    // outline where the two join.
    strokeRound(ctx, string, cheese, 1.8);
    // It flows out of the slice.
    spot(ctx, cheese, 5.2, 3.6, 2, 1.8);
  });
}

function drawDrip(motion: Motion): void {
  const { time, id, drawSprite } = motion;
  const { base } = motion.pal;
  // The drop grows from 1.2 to 4.4 over one phase, in 32 steps.
  const phase = stepped(wrapped(0.45 * time + 0.21 * id, 1), 1 / 32);
  const length = 0.8 * (1.5 + 4 * phase);
  // Full strength up to a phase of 0.85, then a fade over the rest: 0.9375 gives 0.0625 / 0.15,
  // about 0.42. This hides the jump back to a short drop.
  drawFaded(motion, 0, 0, Math.min(1, (1 - phase) / 0.15), () =>
    drawSprite(`drip|${base}|${phase.toFixed(4)}`, -11.9, -2.8, 5, length + 4, (ctx) => {
      // Open at the top, where it flows out of the scoop.
      const drop = new Path2D();
      drop.moveTo(-10.5, -1.8);
      drop.lineTo(-10.5, length - 1.6);
      // With y pointing down, the anticlockwise arc from the left to the right passes through the
      // bottom and rounds off the drop.
      drop.arc(-9.4, length - 1.6, 1.1, Math.PI, 0, true);
      drop.lineTo(-8.3, -1.8);
      fillInked(ctx, drop, mixColor(base, CREAM, 0.25), 1, INK);
    }),
  );
}

function drawCrumbs(motion: Motion): void {
  const { rig, time, move, id, drawSprite } = motion;
  // Crumbs fall only while walking. Their strength then grows with `move` and stops growing at two
  // thirds.
  if (move < 0.15) return;
  for (let k = 0; k < 3; k++) {
    const fall = wrapped(1.7 * time + k / 3 + 0.17 * id, 1);
    // The offset depends on `k` alone, so each crumb falls straight down: at about -6, 1.7 and
    // 4.3.
    const x = -6 + 6 * k + 2 * Math.sin(2.1 * k);
    const y = rig.headRy - 1 + 7 * fall;
    drawFaded(motion, x, y, (1 - fall) * Math.min(1, 1.5 * move), () =>
      drawSprite("crumb", -1.4, -1.4, 2.8, 2.8, (crumb) => {
        crumb.fillStyle = "rgb(190,128,62)";
        crumb.fillRect(-0.9, -0.9, 1.8, 1.8);
      }),
    );
  }
}

function drawStick({ ctx, rig, pal, time, move, id, drawSprite }: Motion): void {
  const { base } = pal;
  const ry = rig.headRy;
  ctx.save();
  ctx.translate(0, 9.4);
  // The stick swings about its upper end, which the shift puts at y = 9.4: up to 0.12 radians at
  // rest and 0.24 at full walking weight. The angle stays out of the key, as the sprite is only
  // turned.
  ctx.rotate(0.12 * (1 + move) * Math.sin(5 * time + id));
  // The stick is ry - 9 long, so the head radius has to exceed 9.
  drawSprite(`stick|${base}|${ry}`, -6, -2, 12, ry - 6, (stick) => {
    fillInked(stick, roundBoxPath(-1.4, 0, 2.8, ry - 9, 1.2), "#fffaf2", 1.2, INK);
    const bow = new Path2D("M0 2 L4.4 0 V4.4 Z M0 2 L-4.4 0 V4.4 Z");
    fillInked(stick, bow, base, 1.2, INK);
    fillInked(stick, ellipsePath(0, 2.2, 1.3, 1.3), base, 1.2, INK);
  });
  ctx.restore();
}

/**
 * Keyed by species id, like `FACE_SLIDES`. An object without an entry has no moving parts, and
 * `drawObjectParts` then does nothing.
 */
const MOVING_PARTS: ReadonlyMap<string, (motion: Motion) => void> = new Map([
  ["helicopter", drawRotor],
  ["car", drawSpin],
  ["scooter", drawSpin],
  ["plane", drawWings],
  ["train", drawPuffs],
  ["tractor", drawPuffs],
  ["rocket", drawFlame],
  ["ufo", drawRimLights],
  ["pizza", drawCheese],
  ["icecream", drawDrip],
  ["cookie", drawCrumbs],
  ["lollipop", drawStick],
]);

/** The moving parts, drawn every frame over the body. `move` is the walking weight, 0..1. */
export function drawObjectParts(
  ctx: SpriteContext,
  rig: SpeciesRig,
  pal: CharacterPalette,
  time: number,
  move: number,
  entityId: number,
  drawSprite: DrawSprite,
): void {
  MOVING_PARTS.get(rig.id)?.({ ctx, rig, pal, time, move, id: entityId, drawSprite });
}
