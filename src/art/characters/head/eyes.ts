/** Eyes of every kind and state, in the frame of the head. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  highlightTone,
  INK,
  mixColor,
  polylinePath,
  quadCurvePath,
  roundBoxPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { clipped } from "../../kit/flatShapes";
import { spot } from "../shapes";
import type { CharacterPalette, Gaze, SpeciesRig } from "../types";
import { isDark, line, lineColor } from "./faceLines";

export type EyeState = "open" | "wide" | "angry" | "happy" | "sad" | "closed";

/**
 * One eye as the drawing functions need it. The state picks the shape, while halfLid is a separate
 * flag that can come with any state.
 */
export interface Eye {
  x: number;
  y: number;
  /** A factor. */
  size: number;
  state: EyeState;
  /**
   * Wins over "angry" for anime, bead and alien eyes. Led eyes heed it only when open, and happy,
   * closed and sad eyes ignore it.
   */
  halfLid: boolean;
  /** The side of the face that the eye sits on: -1, 1, or 0 for a middle eye. */
  dir: number;
  /**
   * Multiplies a sideways shift of the iris, bead or glow; nothing moves up or down.
   */
  look: Gaze;
  /** The colour round the eye. */
  lidColor: string;
}

/** A fill that changes from `y - r` down to `y + r`. */
function downward(
  ctx: CanvasRenderingContext2D,
  y: number,
  r: number,
  stops: readonly [at: number, color: string][],
): CanvasGradient {
  // The gradient is fixed to the coordinates given here and not to the shape, so callers pass the
  // centre and half height of what they fill.
  const gradient = ctx.createLinearGradient(0, y - r, 0, y + r);
  for (const [at, color] of stops) gradient.addColorStop(at, color);
  return gradient;
}

/** Its centre, half width and half height. */
type EyeBall = readonly [x: number, y: number, w: number, h: number];

/** The angry lid, which hangs low at the inner corner. */
function aboveEdge({ dir }: Eye, [x, y, w, h]: EyeBall): Path2D {
  // The sign of dir mirrors the lid: for the eye at 1, x - reach is the inner side, where the edge
  // hangs to 0.1 of the height above the centre, against 0.85 at the outer side.
  const reach = 1.5 * w * dir;
  return polylinePath([
    [x - reach, y - 1.4 * h],
    [x + reach, y - 1.4 * h],
    [x + reach, y - 0.85 * h],
    [x - reach, y - 0.1 * h],
  ]);
}

/** Its edge, which is level over a middle eye. */
function angryEdge({ dir }: Eye, [x, y, w, h]: EyeBall): Path2D {
  // Multiplying by a dir of 0 would put both ends at the same x, so a middle eye needs its own
  // line.
  if (dir === 0) return line(x - 1.1 * w, y - 0.48 * h, x + 1.1 * w, y - 0.48 * h);
  return line(x - 1.15 * w * dir, y - 0.15 * h, x + 1.1 * w * dir, y - 0.8 * h);
}

/** Sets a dark eye off from a dark ground. */
function lightRim(ctx: CanvasRenderingContext2D, { lidColor }: Eye, ball: Path2D): void {
  // The stroke is centred on the outline, so its outer 0.6 stays visible once the eye is filled.
  // It therefore has to be drawn before that fill.
  if (isDark(lidColor)) strokeRound(ctx, ball, mixColor(lidColor, CREAM, 0.4), 1.2);
}

function drawAnimeEye(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette, eye: Eye): void {
  const { x, y, size, state, halfLid, dir, look, lidColor } = eye;
  const wide = state === "wide";
  // A wide eye grows while its iris shrinks to 0.6, so that white shows all round. At size 1 the
  // half width goes from 3.3 to about 3.7 and the iris's from 2.7 to 1.8.
  const w = 3.3 * size * (wide ? 1.12 : 1);
  const h = 4.3 * size * (wide ? 1.12 : 1);
  const ball = ellipsePath(x, y, w, h);
  // With skin the iris has a colour of its own; otherwise it comes from the body's base colour,
  // which is darkened except for aliens.
  const iris = rig.skin ? rig.iris : rig.family === "ALIENS" ? pal.base : mixColor(pal.base, INK, 0.35);
  const irisLight = rig.skin ? highlightTone(iris, 1.1) : highlightTone(pal.base, 0.6);

  // The clip cuts whatever passes the edge of the ball: a shifted iris, the shade and the lid. The
  // order runs from back to front, with the lid last so that it covers the glints too.
  clipped(ctx, ball, () => {
    spot(ctx, "#ffffff", x, y, w, h);
    // At size 1 a look of 1 shifts the iris by 0.28 * 3.3, about 0.9.
    const irisX = x + 0.28 * w * look;
    const irisY = y + 0.5 * size;
    const irisW = 0.82 * w * (wide ? 0.6 : 1);
    const irisH = 0.82 * h * (wide ? 0.6 : 1);
    ctx.fillStyle = downward(ctx, irisY, irisH, [
      [0, mixColor(iris, INK, 0.55)],
      [1, irisLight],
    ]);
    ctx.fill(ellipsePath(irisX, irisY, irisW, irisH));
    spot(ctx, "#1a1233", irisX, irisY + 0.2, 0.5 * irisW, 0.54 * irisH);
    // The shade under the upper lid. Its centre lies above the ball, so only its lower end shows,
    // down to half the height above the eye's centre.
    spot(ctx, "rgba(36,26,79,0.18)", x, y - 1.05 * h, 1.3 * w, 0.55 * h);

    // The lower limit keeps the glint visible in small eyes, where 0.4 of the iris would fall
    // below 0.7.
    spot(ctx, "#ffffff", irisX - 0.36 * irisW, irisY - 0.4 * irisH, Math.max(0.7, 0.4 * irisW));
    const glint = Math.max(0.4, 0.18 * irisW);
    spot(ctx, "rgba(255,255,255,0.8)", irisX + 0.4 * irisW, irisY + 0.42 * irisH, glint);

    ctx.fillStyle = lidColor;
    if (halfLid) ctx.fillRect(x - w - 1, y - h - 1, 2 * w + 2, 1.05 * h);
    else if (state === "angry") ctx.fill(aboveEdge(eye, [x, y, w, h]));
  });

  // From here on the clip is gone, because the outline and the lid lines reach past the ball.
  strokeRound(ctx, ball, withAlpha(INK, 0.55), 0.7);
  if (halfLid) {
    strokeRound(ctx, line(x - w - 0.4, y + 0.05 * h, x + w + 0.4, y + 0.05 * h), INK, 1.6);
  } else if (state === "angry") {
    strokeRound(ctx, angryEdge(eye, [x, y, w, h]), INK, 1.7);
  } else {
    const lid = new Path2D();
    // From about 194 to 346 degrees, which is the upper rim only.
    lid.ellipse(x, y, w, h, 0, 1.08 * Math.PI, 1.92 * Math.PI);
    strokeRound(ctx, lid, INK, 1.7);
    strokeRound(ctx, line(x + 0.86 * w * dir, y - 0.52 * h, x + (w + 1.2) * dir, y - 0.85 * h), INK, 1.2);
  }
}

/** What the lid of a dark eye leaves open. */
function belowLid({ state, halfLid, dir }: Eye, [x, y, w, h]: EyeBall): Path2D {
  const reach = 3 * w;
  // For the eye at 1 the left end, which is the inner one, drops and the right end rises. At the
  // sides of the eye this gives roughly 0.11 and 0.85 of the height above the centre, close to the
  // line of angryEdge.
  const tilt = !halfLid && state === "angry" ? 1.1 * h * dir : 0;
  // A half lid cuts at the centre. In other states than angry the cut is three half heights up, so
  // nothing is lost.
  const middle = halfLid ? y : state === "angry" ? y - 0.48 * h : y - 3 * h;
  return polylinePath([
    [x - reach, middle + tilt],
    [x + reach, middle - tilt],
    [x + reach, y + 3 * h],
    [x - reach, y + 3 * h],
  ]);
}

/**
 * Called after the clip of belowLid has ended, since the line is wider than the eye. States other
 * than angry get no line unless the lid is half down.
 */
function drawLidLine(ctx: CanvasRenderingContext2D, eye: Eye, ball: EyeBall): void {
  const [x, y, w] = ball;
  const color = lineColor(eye.lidColor);
  if (eye.halfLid) strokeRound(ctx, line(x - w - 0.4, y, x + w + 0.4, y), color, 1.4);
  else if (eye.state === "angry") strokeRound(ctx, angryEdge(eye, ball), color, 1.5);
}

function drawBeadEye(ctx: CanvasRenderingContext2D, pal: CharacterPalette, eye: Eye): void {
  const { y, size, state, look } = eye;
  const wide = state === "wide";
  if (wide) {
    // The white stays at the eye's own place while the bead moves with the look. At size 1 it is
    // about 3.5 by 4.2, round a bead that has shrunk to about 1.8 by 2.2.
    const white = ellipsePath(eye.x, y, 1.35 * 2.6 * size, 1.3 * 3.2 * size);
    fillInked(ctx, white, "#ffffff", 0.8, withAlpha(INK, 0.6));
  }
  const w = 2.6 * size * (wide ? 0.7 : 1);
  const h = 3.2 * size * (wide ? 0.7 : 1);
  const x = eye.x + 0.6 * look;
  const bead = ellipsePath(x, y, w, h);
  clipped(ctx, belowLid(eye, [x, y, w, h]), () => {
    // The white of a wide eye already sets the bead off, so the rim is left out.
    if (!wide) lightRim(ctx, eye, bead);
    ctx.fillStyle = downward(ctx, y, h, [
      [0, "#150d2c"],
      [0.65, "#2a1d45"],
      [1, mixColor(pal.base, "#2a1d45", 0.35)],
    ]);
    ctx.fill(bead);
    // Painted inside the lid's clip, so a lowered lid hides the upper glint as well.
    spot(ctx, "#ffffff", x - 0.32 * w, y - 0.36 * h, Math.max(0.7, 0.42 * w));
    spot(ctx, "rgba(255,255,255,0.75)", x + 0.36 * w, y + 0.4 * h, Math.max(0.35, 0.18 * w));
  });
  drawLidLine(ctx, eye, [x, y, w, h]);
}

function drawAlienEye(ctx: CanvasRenderingContext2D, pal: CharacterPalette, eye: Eye): void {
  const { x, y, size, state, dir, look, lidColor } = eye;
  const wide = state === "wide";
  const w = 3.6 * size;
  const h = 4.8 * size;
  // Mirrored by dir, so the tops of the two eyes lean towards each other and a middle eye stands
  // upright.
  const tilt = -0.32 * dir;
  const ball = ellipsePath(x, y, w, h, tilt);
  clipped(ctx, belowLid(eye, [x, y, w, h]), () => {
    lightRim(ctx, eye, ball);
    ctx.fillStyle = downward(ctx, y, h, [
      [0, "#120a28"],
      [0.6, "#241a4f"],
      [1, mixColor(pal.light, "#241a4f", 0.3)],
    ]);
    ctx.fill(ball);
    // On a dark ground the ink is thinner, so that 0.3 of the light rim stays visible outside it.
    // At 1.2 it would cover the rim completely.
    strokeRound(ctx, ball, INK, isDark(lidColor) ? 0.6 : 1.2);
    // A clip within a clip keeps the glow inside both the ball and the lid's opening.
    clipped(ctx, ball, () => {
      const glow = withAlpha(mixColor(pal.light, "#9dfff0", 0.4), wide ? 0.5 : 0.85);
      spot(ctx, glow, x + 0.25 * w * look, y + 0.3 * h, (wide ? 0.35 : 0.62) * w, (wide ? 0.3 : 0.5) * h);
    });
    spot(ctx, "#ffffff", x - 0.3 * w, y - 0.42 * h, 0.34 * w, 0.24 * h, tilt);
    spot(ctx, "#ffffff", x + 0.3 * w, y + 0.12 * h, Math.max(0.5, 0.12 * w));
  });
  drawLidLine(ctx, eye, [x, y, w, h]);
}

function strokeGlowing(ctx: CanvasRenderingContext2D, path: Path2D, color: string, width: number): void {
  // From widest to narrowest, since each stroke would hide the ones under it. A width of 1.8 gives
  // a halo of 4.8 and a white core of 0.63.
  strokeRound(ctx, path, withAlpha(color, 0.28), width + 3);
  strokeRound(ctx, path, color, width);
  strokeRound(ctx, path, withAlpha("#ffffff", 0.8), Math.max(0.5, 0.35 * width));
}

function drawLedEye(ctx: CanvasRenderingContext2D, { led }: CharacterPalette, eye: Eye): void {
  const { x, y, size: k, state, halfLid, dir } = eye;
  switch (state) {
    case "happy":
      strokeGlowing(ctx, quadCurvePath(x - 2.8 * k, y + 1, x, y - 3 * k, x + 2.8 * k, y + 1), led, 1.8);
      return;
    case "closed":
      strokeGlowing(ctx, line(x - 2.6 * k, y, x + 2.6 * k, y), led, 1.6);
      return;
    case "sad":
      strokeGlowing(ctx, quadCurvePath(x - 2.8 * k, y - 1, x, y + 2.4 * k, x + 2.8 * k, y - 1), led, 1.6);
      return;
    case "angry":
      // The inner end is the low one on both sides, as in angryEdge.
      strokeGlowing(ctx, line(x - 2.6 * k * dir, y + 0.8 * k, x + 2.6 * k * dir, y - 2.2 * k), led, 2.2);
      return;
    case "wide":
      strokeGlowing(ctx, ellipsePath(x, y, 3 * k, 3 * k), led, 1.5);
      spot(ctx, led, x, y, k);
      return;
    case "open": {
      const w = 3.8 * k;
      // A half lid flattens the pill to a fixed 1.8, whatever the eye's size.
      const h = halfLid ? 1.8 : 5.4 * k;
      const pill = roundBoxPath(x - w / 2, y - h / 2, w, h, w);
      strokeRound(ctx, pill, withAlpha(led, 0.28), 3);
      ctx.fillStyle = led;
      ctx.fill(pill);
      spot(ctx, withAlpha("#ffffff", 0.85), x - 0.18 * w, y - 0.22 * h, 0.2 * w, 0.16 * h);
    }
  }
}

export function drawEye(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  eye: Eye,
): void {
  const { x, y, size: k, state, dir } = eye;
  const ink = lineColor(eye.lidColor);
  // Led eyes come first because they have a drawing for every state. For the other kinds, happy,
  // closed and sad eyes are the same lines, so the functions further down only meet open, wide and
  // angry eyes.
  if (rig.eye === "led") {
    drawLedEye(ctx, pal, eye);
  } else if (state === "happy") {
    const arc = quadCurvePath(x - 3.2 * k, y + 1, x, y - 3 * k, x + 3.2 * k, y + 1);
    // The line thickens with the eye up to a factor of 1.3, so at most 2.47.
    strokeRound(ctx, arc, ink, 1.9 * Math.min(1.3, k));
  } else if (state === "closed" || state === "sad") {
    const top = state === "sad" ? y - 0.6 : y;
    strokeRound(ctx, quadCurvePath(x - 3.2 * k, top, x, top + 2.4 * k, x + 3.2 * k, top), ink, 1.7);
    // The short tail falls away from the outer corner, which a middle eye does not have.
    if (state === "sad" && dir !== 0)
      strokeRound(ctx, line(x + 3.2 * k * dir, y - 0.6, x + 4.2 * k * dir, y - 1.4), ink, 1.1);
  } else if (rig.eye === "alien") {
    drawAlienEye(ctx, pal, eye);
  } else if (rig.eye === "bead") {
    drawBeadEye(ctx, pal, eye);
  } else {
    drawAnimeEye(ctx, rig, pal, eye);
  }
}
