/** Mouths of every kind and shape, in the frame of the head. */
import {
  CREAM,
  ellipsePath,
  INK,
  mixColor,
  type Painter,
  quadCurvePath,
  roundBoxPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { clipped } from "../../kit/flatShapes";
import { headSkinColor } from "../palette";
import { SIDES, spot } from "../shapes";
import type { CharacterPalette, SpeciesRig } from "../types";
import { isDark, line, lineColor } from "./faceLines";

/** No mood uses "flat". */
export const MOUTH_SHAPES = ["smile", "grin", "o", "gasp", "flat", "teeth", "wave", "frown"] as const;
/**
 * Derived from the list, so a shape added there is accepted everywhere at once. The drawing
 * switches return nothing, so a shape without a case would silently leave the mouth out.
 */
export type MouthShape = (typeof MOUTH_SHAPES)[number];

const INSIDE = "#5b1d3c";
const TONGUE = "#ff7a9c";

interface Pen {
  ctx: CanvasRenderingContext2D;
  color: string;
  /** Drawn under the line, a little wider. */
  edge: string | null;
}

/**
 * Light heads get plain ink. On dark ones a human mouth takes a line colour derived from the head,
 * and other kinds keep the ink but gain a pale edge that sets it off.
 */
function penFor(ctx: CanvasRenderingContext2D, rig: SpeciesRig, headColor: string): Pen {
  if (!isDark(headColor)) return { ctx, color: INK, edge: null };
  if (rig.mouth === "human") return { ctx, color: lineColor(headColor), edge: null };
  // The mouth may lie on a pale muzzle as well as on the dark head.
  return { ctx, color: INK, edge: withAlpha(CREAM, 0.6) };
}

/**
 * The edge goes first so that the line covers its middle. Being 1.5 wider, it shows 0.75 on either
 * side.
 */
function draw({ ctx, color, edge }: Pen, path: Path2D, width: number): void {
  if (edge) strokeRound(ctx, path, edge, width + 1.5);
  strokeRound(ctx, path, color, width);
}

/**
 * The control points lie `height` away from the middle line, but a quadratic curve goes only half
 * as far: a height of 1.6 gives waves of 0.8. Both halves have the same slope where they meet, so
 * there is no kink.
 */
function wavePath(x: number, y: number, halfWidth: number, height: number): Path2D {
  const path = quadCurvePath(x - halfWidth, y, x - halfWidth / 2, y - height, x, y);
  path.quadraticCurveTo(x + halfWidth / 2, y + height, x + halfWidth, y);
  return path;
}

/** An open mouth: an upper edge that sags and a bowl under it. */
function bowlPath(
  x: number,
  y: number,
  halfWidth: number,
  sag: number,
  bulge: number,
  depth: number,
): Path2D {
  // The corners sit at y - 1, and the middle of the upper edge at y + (sag - 1) / 2. A sag of -1
  // therefore makes it straight, and 0.4 lowers its middle to y - 0.3. A larger `bulge` makes the
  // bowl fuller at the sides.
  const path = quadCurvePath(x - halfWidth, y - 1, x, y + sag, x + halfWidth, y - 1);
  path.quadraticCurveTo(x + bulge * halfWidth, y + depth, x, y + depth);
  path.quadraticCurveTo(x - bulge * halfWidth, y + depth, x - halfWidth, y - 1);
  path.closePath();
  return path;
}

function drawLedMouth(
  ctx: CanvasRenderingContext2D,
  { led, screen }: CharacterPalette,
  shape: MouthShape,
  x: number,
  y: number,
): void {
  // The wide, dimmer stroke must come first: the bright one lies on top and leaves one unit of
  // glow on either side.
  const glow = (path: Path2D): void => {
    // Opaque: half-transparent strips would show where they overlap as the face turns.
    strokeRound(ctx, path, mixColor(screen, led, 0.3), 3.4);
    strokeRound(ctx, path, led, 1.4);
  };
  switch (shape) {
    case "grin":
      ctx.fillStyle = led;
      ctx.fill(bowlPath(x, y, 4, -1, 0.95, 3.6));
      return;
    case "o":
      strokeRound(ctx, ellipsePath(x, y + 0.6, 1.8, 1.8), led, 1.4);
      return;
    case "gasp":
      strokeRound(ctx, ellipsePath(x, y + 0.8, 3, 2.2), led, 1.4);
      return;
    case "frown":
      glow(quadCurvePath(x - 3, y + 1.5, x, y - 1.5, x + 3, y + 1.5));
      return;
    case "flat":
    case "teeth":
      glow(line(x - 3.4, y, x + 3.4, y));
      return;
    case "wave":
      glow(wavePath(x, y, 3.4, 1.5));
      return;
    case "smile":
      glow(quadCurvePath(x - 3.4, y - 0.6, x, y + 2.6, x + 3.4, y - 0.6));
  }
}

/**
 * The first stroke lays down the pale edge, if there is one. The fill then hides the inner half of
 * the line, and the last stroke restores it over whatever `inside` painted up to the rim.
 */
function drawOpen(pen: Pen, mouth: Path2D, width: number, inside: Painter): void {
  const { ctx, color } = pen;
  draw(pen, mouth, width);
  ctx.fillStyle = INSIDE;
  ctx.fill(mouth);
  clipped(ctx, mouth, inside);
  strokeRound(ctx, mouth, color, width);
}

function drawToothy(pen: Pen, x: number, y: number, w: number, depth: number): void {
  drawOpen(pen, bowlPath(x, y, w, 0.4, 0.8, depth), 1.2, (ctx) => {
    ctx.fillStyle = "#ffffff";
    ctx.beginPath();
    for (let tooth = 0; tooth < 6; tooth++) {
      // Six teeth share the width 2 * w. With w = 6 their middles are at -5, -3, -1, 1, 3 and 5
      // from `x`; with 5.4 they are 1.8 apart, exactly one tooth's width, so they touch.
      const middle = x - w + ((tooth + 0.5) * w) / 3;
      ctx.moveTo(middle - 0.9, y - 1);
      ctx.lineTo(middle, y + 1.4);
      ctx.lineTo(middle + 0.9, y - 1);
    }
    ctx.fill();
  });
}

function drawRound(pen: Pen, x: number, y: number, rx: number, ry: number): void {
  // The tongue reaches from 0.35 to 1.15 of `ry` below the centre, so the mouth's rim cuts off its
  // lower end.
  drawOpen(pen, ellipsePath(x, y, rx, ry), 1.1, (ctx) =>
    spot(ctx, TONGUE, x, y + 0.75 * ry, 0.62 * rx, 0.4 * ry),
  );
}

export function drawMouth(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  shape: MouthShape,
  x: number,
  y: number,
): void {
  const kind = rig.mouth;
  // A beak is part of the head.
  if (kind === "none" || kind === "beak") return;
  if (kind === "led") {
    drawLedMouth(ctx, pal, shape, x, y);
    return;
  }
  const pen = penFor(ctx, rig, headSkinColor(rig, pal));
  const muzzle = kind === "muzzle";
  const shark = kind === "shark";
  const wide = kind === "wide" || shark;
  /** Half the width of a closed mouth. */
  const u = wide ? 5.6 : muzzle ? 2.6 : 2.8;
  // The groove between nose and mouth belongs to every shape of a muzzle. It comes before the
  // switch so that an open mouth covers its lower end.
  if (muzzle) draw(pen, line(x, y - 2.2, x, y - 0.6), 1);
  switch (shape) {
    case "smile":
      if (shark) {
        drawToothy(pen, x, y, 5.4, 2.2);
      } else if (muzzle) {
        const path = quadCurvePath(x - u, y - 0.8, x - 0.5 * u, y + 1.4, x, y - 0.6);
        path.quadraticCurveTo(x + 0.5 * u, y + 1.4, x + u, y - 0.8);
        draw(pen, path, 1.2);
      } else {
        draw(pen, quadCurvePath(x - u, y - 0.6, x, y + (wide ? 2.6 : 2.4), x + u, y - 0.6), 1.3);
        // Short ticks across both ends of the smile make the corners of the mouth.
        for (const side of SIDES)
          draw(pen, line(x + side * (u + 0.5), y - 1.1, x + side * (u - 0.3), y - 0.2), 0.9);
      }
      return;
    case "grin": {
      if (shark) {
        drawToothy(pen, x, y, 6, 4.2);
        return;
      }
      const half = wide ? 5.4 : 3.8;
      const depth = wide ? 4 : 4.4;
      drawOpen(pen, bowlPath(x, y, half, -0.2, 0.9, depth), 1.2, (ctx) => {
        if (rig.skin) {
          // The upper teeth are a plain band down to y + 0.1. The curved lip trims its top, as the
          // whole band is painted inside the mouth.
          ctx.fillStyle = "#ffffff";
          ctx.fillRect(x - half, y - 1.5, 2 * half, 1.6);
        }
        // Centred on the lowest point of the bowl, so only the upper half of the tongue shows.
        spot(ctx, TONGUE, x + 0.4, y + depth, 0.62 * half, 0.5 * depth);
      });
      return;
    }
    case "o":
      drawRound(pen, x, y + 1, 1.8, 2.3);
      return;
    case "gasp":
      drawRound(pen, x, y + 1.4, 3, 2.9);
      return;
    case "flat":
      draw(pen, line(x - u, y + 0.4, x + u, y), 1.3);
      return;
    case "teeth": {
      const half = wide ? 5 : 3.4;
      const bar = roundBoxPath(x - half, y - 0.6, 2 * half, 2.8, 1.2);
      draw(pen, bar, 1.1);
      ctx.fillStyle = "#ffffff";
      ctx.fill(bar);
      strokeRound(ctx, bar, pen.color, 1.1);
      // The bar spans y - 0.6 to y + 2.2, so this line parts the teeth at mid height. It is always
      // ink because it lies on white, whatever the head's colour.
      strokeRound(ctx, line(x - half, y + 0.8, x + half, y + 0.8), INK, 0.6);
      return;
    }
    case "wave":
      draw(pen, wavePath(x, y + 0.4, u, 1.6), 1.2);
      return;
    case "frown":
      draw(pen, quadCurvePath(x - u, y + 1.6, x, y - 1.4, x + u, y + 1.6), 1.3);
  }
}
