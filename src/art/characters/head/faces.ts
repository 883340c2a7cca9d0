/** The expression of a face for every mood, in the frame of the head. */
import {
  ellipsePath,
  fillInked,
  INK,
  mixColor,
  quadCurvePath,
  roundBoxPath,
  shadedFill,
  starPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { SIDES, spot } from "../shapes";
import { hasEyesOnTop } from "../speciesRig";
import type { Blink, CharacterPalette, FaceMood, Gaze, SpeciesRig } from "../types";
import { drawEye, type EyeState } from "./eyes";
import { line } from "./faceLines";
import { eyeGroundColor } from "./headFrame";
import { placeOnSide } from "./headWarp";
import { drawMouth, type MouthShape } from "./mouths";

type Sign = "sparkle" | "sweat" | "question" | "alarm";

interface Expression {
  eyes: EyeState;
  mouth: MouthShape;
  /** Tilt of the brows: positive lifts their inner ends (worried), negative drops them (angry). */
  brow: number;
  /** Lifts both brows, in units. */
  raise: number;
  /** What shows the mood beside the face: most species have no brows to tell it. */
  sign?: Sign;
}

const HAPPY: Expression = { eyes: "open", mouth: "smile", brow: 0, raise: 0 };

/**
 * Keys are typed as FaceMood but looked up as plain strings, so any mood may be asked for. The
 * compiler does not demand an entry for every FaceMood: one left out falls back to HAPPY at the
 * lookup.
 */
const EXPRESSIONS: ReadonlyMap<string, Expression> = new Map<FaceMood, Expression>([
  ["HAPPY", HAPPY],
  ["EXCITED", { eyes: "open", mouth: "grin", brow: 0.2, raise: 1, sign: "sparkle" }],
  ["SURPRISED", { eyes: "wide", mouth: "o", brow: 0.5, raise: 1.8 }],
  ["WORRIED", { eyes: "open", mouth: "wave", brow: 1, raise: 0.6, sign: "sweat" }],
  ["CONFUSED", { eyes: "open", mouth: "wave", brow: 0.4, raise: 0.8, sign: "question" }],
  ["ANGRY", { eyes: "angry", mouth: "teeth", brow: -1, raise: -0.4 }],
  ["CELEBRATE", { eyes: "happy", mouth: "grin", brow: 0.1, raise: 1, sign: "sparkle" }],
  ["SHOCKED", { eyes: "wide", mouth: "gasp", brow: 1, raise: 2, sign: "alarm" }],
  ["DEFEATED", { eyes: "sad", mouth: "frown", brow: 1, raise: 0.2 }],
]);

/** Some moods keep their eyes closed. */
export function canBlink(mood: string): boolean {
  const { eyes } = EXPRESSIONS.get(mood) ?? HAPPY;
  // drawFace makes the same test before it closes the eyes for a blink, so a new eye state that
  // must not blink has to be added in both places.
  return eyes !== "happy" && eyes !== "sad";
}

/**
 * Height of the mouth in the frame of the head, where y grows downward. The order matters: eyes on
 * top give a fixed height whatever eyeY is, then the id decides, and only the remaining species go
 * by their kind of mouth.
 */
function mouthLine(rig: SpeciesRig): number {
  if (hasEyesOnTop(rig)) return 4;
  switch (rig.id) {
    case "hippo":
      return rig.eyeY + 9.6;
    case "dolphin":
    case "pig":
    case "rhino":
      // Under the snout.
      return rig.eyeY + 9.3;
    case "car":
    case "bus":
    case "scooter":
    case "ufo":
      // Clear of what lies below the face.
      return rig.eyeY + 5.7;
  }
  if (rig.mouth === "muzzle") return rig.eyeY + 7.6;
  return rig.eyeY + (rig.mouth === "led" ? 6.2 : 7);
}

function drawBlush(ctx: CanvasRenderingContext2D, x: number, y: number, sparkle: boolean): void {
  // The glow reaches zero alpha at 3.6, the half width of the ellipse, so its left and right ends
  // are soft. Above and below, the ellipse cuts it at 2.6, where about 0.15 alpha is left.
  const blush = ctx.createRadialGradient(x, y, 0, x, y, 3.6);
  blush.addColorStop(0, "rgba(255,110,150,0.55)");
  blush.addColorStop(1, "rgba(255,110,150,0)");
  ctx.fillStyle = blush;
  ctx.fill(ellipsePath(x, y, 3.6, 2.6));
  if (!sparkle) return;
  for (const left of [x - 1.2, x + 0.4]) {
    strokeRound(ctx, line(left, y + 0.8, left + 0.8, y - 0.8), "rgba(255,255,255,0.8)", 0.6);
  }
}

function drawBrow(
  ctx: CanvasRenderingContext2D,
  color: string,
  side: number,
  x: number,
  eyeY: number,
  { brow, raise }: Expression,
): void {
  const y = eyeY - 6.2 - raise;
  // Worried (brow 1, raise 0.6) puts the inner end at eyeY - 8.2 and the outer at eyeY - 5.9.
  // Angry (brow -1, raise -0.4) gets the extra 1.6 and ends at eyeY - 2.8 and eyeY - 6.7, a much
  // steeper slope toward the nose.
  const inner = y - 1.4 * brow + (brow < 0 ? 1.6 : 0);
  const outer = y + 0.9 * brow;
  // Multiplying by side mirrors the brow, so its inner end faces the middle of the head on both
  // sides. The control point lies above the higher end, which keeps the arch upward for either
  // tilt.
  const path = quadCurvePath(x - 2.8 * side, inner, x, Math.min(inner, outer) - 1.1, x + 2.9 * side, outer);
  strokeRound(ctx, path, color, 1.6);
}

/** Marks round the head that tell the mood from afar. */
function drawSign(ctx: CanvasRenderingContext2D, sign: Sign, rx: number, ry: number): void {
  // The wider ink goes first: 1.5 of white over 3 of ink leaves a rim of 0.75 on each side.
  const white = (path: Path2D): void => {
    strokeRound(ctx, path, INK, 3);
    strokeRound(ctx, path, "#ffffff", 1.5);
  };
  switch (sign) {
    case "sparkle":
      ctx.fillStyle = "#ffffff";
      ctx.fill(starPath(rx - 1, -ry + 2, 2.6, 0.9, 4, 0));
      ctx.fill(starPath(-rx - 1, -ry + 6, 1.8, 0.7, 4, 0));
      return;
    case "sweat": {
      const drop = new Path2D();
      const x = 0.78 * rx;
      const y = -0.5 * ry;
      drop.moveTo(x, y - 5);
      // Starts and ends at the tip, with control points on opposite sides, so one curve makes the
      // whole drop: about 4 wide and down to y + 1.75.
      drop.bezierCurveTo(x + 7, y + 4, x - 7, y + 4, x, y - 5);
      fillInked(ctx, drop, "#a5e6ff", 0.9, "#2b6fa8");
      spot(ctx, "#ffffff", x - 1, y - 0.2, 0.7, 1);
      return;
    }
    case "question": {
      const x = rx + 1;
      const y = -ry - 1;
      const mark = quadCurvePath(x - 2.2, y - 2, x - 1.8, y - 4.4, x + 0.2, y - 4.4);
      mark.bezierCurveTo(x + 3.4, y - 4.4, x + 2.8, y - 1.2, x + 0.4, y - 0.4);
      mark.lineTo(x + 0.2, y + 1);
      mark.moveTo(x + 0.1, y + 3.8);
      mark.lineTo(x + 0.1, y + 3.9);
      white(mark);
      return;
    }
    case "alarm": {
      const rays = new Path2D();
      // Angles in radians from straight up, positive toward +x: hence sine for x and negative
      // cosine for y. Two rays stand on each side, and the top stays free.
      for (const angle of [-0.95, -0.6, 0.6, 0.95]) {
        rays.moveTo(Math.sin(angle) * (rx + 2.5), -Math.cos(angle) * (ry + 2.5));
        rays.lineTo(Math.sin(angle) * (rx + 6), -Math.cos(angle) * (ry + 6));
      }
      white(rays);
    }
  }
}

/** A mood without an expression of its own shows as HAPPY. */
export function drawFace(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  mood: string,
  blink: Blink,
  look: Gaze,
  side = false,
): void {
  const expression = EXPRESSIONS.get(mood) ?? HAPPY;
  const { eyes, mouth, sign } = expression;
  const { eyeY, eyeGap, headRx: rx, headRy: ry } = rig;
  const { eyes: count, eyeStyle } = rig.sp;
  const state = blink === 2 && eyes !== "happy" && eyes !== "sad" ? "closed" : eyes;
  // EXCITED has open eyes too, so it must be named here or a sleepy species would stay half-lidded
  // in it.
  const sleepy = eyeStyle === "sleepy" && eyes === "open" && mood !== "EXCITED";

  // In profile the far eye is hidden and the near one keeps clear of the edge of the head.
  const profile = side && !hasEyesOnTop(rig);
  const sides: readonly number[] = profile ? [1] : SIDES;
  // With headRx 12 the limit is 4.32, so an eyeGap of 5 shrinks to 4.32 while one of 4 stays.
  const eyeX = profile ? Math.min(eyeGap, 0.36 * rx) : eyeGap;

  ctx.save();
  if (side) placeOnSide(ctx, rig);
  if (rig.blush && rig.eye !== "led") {
    const y = hasEyesOnTop(rig) ? 2 : eyeY + 4.6;
    const beside = profile ? (rig.head === "tall" ? 0.6 : 2.2) : 3.6;
    // Painted before the eyes, so that an eye that reaches this far down covers the blush.
    for (const n of sides) drawBlush(ctx, n * (eyeX + beside), y, sign === "sparkle");
  }

  const drawOne = (dir: number, x: number, y: number, factor: number): void =>
    drawEye(ctx, rig, pal, {
      x,
      y,
      size: factor * rig.eyeSize,
      state,
      halfLid: blink === 1 || sleepy,
      dir,
      look,
      lidColor: eyeGroundColor(rig, pal),
    });
  if (count === 1) {
    // So large an eye would cover the mouth.
    drawOne(1, 0, eyeY - 2.6, 1.55);
  } else {
    // Three eyes are smaller and the outer pair moves apart: an eyeGap of 5 puts them at 5.75 from
    // the middle. The third sits 4 higher and is left out whenever side is set, even for species
    // with eyes on top.
    const three = count === 3;
    for (const n of sides) drawOne(n, n * eyeX * (three ? 1.15 : 1), eyeY, three ? 0.72 : 1);
    if (three && !side) drawOne(0, 0, eyeY - 4, 0.72);
  }

  if (rig.brows) {
    const color = rig.skin ? mixColor(pal.hair, INK, 0.25) : mixColor(pal.base, INK, 0.6);
    for (const n of sides) drawBrow(ctx, color, n, n * eyeX, eyeY, expression);
  }
  drawMouth(ctx, rig, pal, mouth, 0.4 * look, mouthLine(rig));
  ctx.restore();

  // Comes after the restore, because signs are placed by the half axes of the head and must not
  // follow the face when it is moved to the side.
  if (sign) drawSign(ctx, sign, rx, ry);
}

// ---------------------------------------------------------------- the glass dome

export function wearsGlassDome(rig: SpeciesRig): boolean {
  return rig.id === "cosmo" || rig.id === "spacecat";
}

/** Over the head and the glasses, under the hat. */
export function drawGlassDome(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  // The larger half axis counts, so the round dome clears the head in both directions: 12 by 11
  // gives a radius of 16.5.
  const r = Math.max(rig.headRx, rig.headRy) + 4.5;
  const dome = ellipsePath(0, -1, r, r);
  const glass = ctx.createRadialGradient(-0.35 * r, -0.45 * r, 0.1 * r, 0, 0, r);
  glass.addColorStop(0, "rgba(255,255,255,0.32)");
  glass.addColorStop(0.7, "rgba(190,230,255,0.08)");
  glass.addColorStop(1, "rgba(160,215,255,0.35)");
  ctx.fillStyle = glass;
  ctx.fill(dome);
  strokeRound(ctx, dome, withAlpha(mixColor(pal.light, "#dff6ff", 0.6), 0.95), 1.6);
  // In multiples of pi, clockwise from +x on a canvas: a long glint at the upper left and a short
  // one just before the top.
  for (const [from, to] of [
    [1.1, 1.35],
    [1.42, 1.48],
  ]) {
    const glint = new Path2D();
    glint.arc(0, -1, r - 3, from * Math.PI, to * Math.PI);
    strokeRound(ctx, glint, "rgba(255,255,255,0.9)", 1.6);
  }
  // Drawn last to cover the bottom of the glass, which ends at r - 1: the collar spans r - 4.5 to
  // r - 0.5.
  const collar = { x: -0.72 * r, y: r - 4.5, w: 1.44 * r, h: 4 };
  shadedFill(ctx, roundBoxPath(collar.x, collar.y, collar.w, collar.h, 2), {
    box: collar,
    fill: pal.chrome,
    metal: true,
    line: 1.3,
  });
}
