/** What the painters of a head's details share: its measures and colours, and common markings. */
import { type CharacterView, INK, mixColor } from "../../kit/artKit";
import { headSkinColor } from "../palette";
import { SIDES, spot, spotPair } from "../shapes";
import type { CharacterPalette, SpeciesRig } from "../types";

/** Lengths are character units from the head's centre. */
export interface HeadFrame {
  ctx: CanvasRenderingContext2D;
  rig: SpeciesRig;
  pal: CharacterPalette;
  /** Half width and half height of the head. */
  rx: number;
  ry: number;
  eyeY: number;
  /** Half the distance between the eyes. */
  eyeGap: number;
  headColor: string;
  /** Of stripes and other dark markings. */
  markColor: string;
  /** Round the eyes. */
  eyeGround: string;
  view: CharacterView;
  /** How far the face has turned: 0 toward the viewer, 1 sideways. */
  turned: number;
}

export type HeadPainter = (head: HeadFrame) => void;

/** The colour round the eyes, and so of their lids: that of the head, or of a dark patch or mask on it. */
export function eyeGroundColor(rig: SpeciesRig, pal: CharacterPalette): string {
  switch (rig.id) {
    case "panda":
      return "#3a3346";
    case "raccoon":
      return "#2f2a3d";
    case "gorilla":
      return mixColor(pal.base, "#3a3346", 0.55);
    case "latch":
      return mixColor(pal.base, INK, 0.3);
    case "nightrelay":
      return "#2a2440";
  }
  return headSkinColor(rig, pal);
}

export function headFrame(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  view: CharacterView,
  turned: number,
): HeadFrame {
  const { headRx: rx, headRy: ry, eyeY, eyeGap } = rig;
  const headColor = headSkinColor(rig, pal);
  const markColor = mixColor(pal.base, INK, 0.55);
  const eyeGround = eyeGroundColor(rig, pal);
  return { ctx, rig, pal, rx, ry, eyeY, eyeGap, headColor, markColor, eyeGround, view, turned };
}

/** A table by species id from rows that name all the species of one drawing. */
export function bySpecies<T>(
  rows: readonly (readonly [species: string, value: T])[],
): ReadonlyMap<string, T> {
  return new Map(rows.flatMap(([ids, value]) => ids.split(" ").map((id): [string, T] => [id, value])));
}

/** Flat ellipses round or by the eyes; from the side only the near eye shows. */
export function eyeSpots(
  head: HeadFrame,
  color: string,
  x: number,
  y: number,
  rx: number,
  ry = rx,
  rotation = 0,
): void {
  if (head.view === "side") spot(head.ctx, color, x, y, rx, ry, rotation);
  else spotPair(head.ctx, color, x, y, rx, ry, rotation);
}

/** Flat stripes that run from the crown down to a point, at -x, 0 and x. */
export function crownStripes(
  { ctx, ry }: HeadFrame,
  color: string,
  x: number,
  halfWidth: number,
  tipY: number,
  tipSlope: number,
): void {
  ctx.fillStyle = color;
  ctx.beginPath();
  for (const at of [-x, 0, x]) {
    ctx.moveTo(at - halfWidth, -ry);
    ctx.lineTo(at + halfWidth, -ry);
    ctx.lineTo(at, tipY - tipSlope * Math.abs(at));
    ctx.closePath();
  }
  ctx.fill();
}

/** Flat stripes that run from both edges of the head inward to a point, one pair at each height. */
export function cheekStripes(
  { ctx, rx }: HeadFrame,
  color: string,
  heights: readonly number[],
  halfWidth: number,
  length: number,
): void {
  ctx.fillStyle = color;
  ctx.beginPath();
  for (const side of SIDES) {
    for (const y of heights) {
      ctx.moveTo(side * (rx + 1), y - halfWidth);
      ctx.lineTo(side * (rx + 1), y + halfWidth);
      ctx.lineTo(side * (rx - length), y);
      ctx.closePath();
    }
  }
  ctx.fill();
}

/** Whiskers past both cheeks. */
export function whiskers({ ctx, rx, eyeY }: HeadFrame, color: string): void {
  ctx.strokeStyle = color;
  ctx.lineWidth = 0.8;
  ctx.beginPath();
  for (const side of SIDES) {
    for (const up of SIDES) {
      ctx.moveTo(side * 5.5, eyeY + 6 - 0.8 * up);
      ctx.lineTo(side * (rx + 4.5), eyeY + 5 - 2.4 * up);
    }
  }
  ctx.stroke();
}
