/** Colours, stonework, hieroglyphs, palms and pyramids of the desert temples. */
import {
  across,
  blend,
  fillCircle,
  fillCurve,
  fillDome,
  fillEllipse,
  fillPolygon,
  fillRect,
  fillRoundRect,
  inClip,
  inFrame,
  linearGradient,
  strokeCurve,
  strokeEllipse,
  strokeLine,
} from "../kit";
import type { Ctx, Paint, Tones } from "../types";

/**
 * Holds the palette and the shared brushes of the desert props; the functions keep no state and
 * only draw on the context they are given. Slabs and signs are placed by their upper left corner,
 * palms and pyramids by their foot, with height going into negative y. A column of signs is made
 * of one-sign bands, and a band looks up each sign in a fixed order and draws it in a small scaled
 * frame.
 */
export const EGYPT_SANDSTONE = {
  hi: "#fff6dc",
  light: "#f4e3ba",
  mid: "#dcc28e",
  dark: "#a98d58",
  deep: "#6f5a36",
};
/** Sandstone that faces the sun. */
export const EGYPT_SUNLIT: Tones = {
  light: EGYPT_SANDSTONE.hi,
  mid: EGYPT_SANDSTONE.light,
  dark: EGYPT_SANDSTONE.dark,
};
export const EGYPT_SAND = { light: "#f7e2b4", mid: "#e0bd7e", dark: "#b18a4e", deep: "#7d5c31" };
export const EGYPT_GRANITE = { light: "#867371", mid: "#574947", dark: "#342c2c", deep: "#1d1818" };
export const EGYPT_GOLD: Tones = { light: "#fff0b4", mid: "#f0c04a", dark: "#a9741a" };
export const EGYPT_TURQUOISE: Tones = { light: "#c6f8f0", mid: "#3fc9bd", dark: "#157487" };
export const EGYPT_LAPIS: Tones = { light: "#8fb4ee", mid: "#2f5fb8", dark: "#17376f" };
export const EGYPT_TERRACOTTA: Tones = { light: "#eeae7c", mid: "#c06a3c", dark: "#77391c" };
export const EGYPT_PALM: Tones = { light: "#b3dd72", mid: "#5ea23f", dark: "#2c6329" };
export const EGYPT_LINEN: Tones = { light: "#fff8e8", mid: "#edd9b6", dark: "#bda17a" };
/** Tent poles and palm trunks. */
export const EGYPT_WOOD: Tones = { light: "#a9834f", mid: "#7d5f37", dark: "#4f3b22" };

export const EGYPT_TORCH_RGB = "255,168,64";

export function paintSlab(
  ctx: Ctx,
  x: number,
  y: number,
  w: number,
  h: number,
  tones: Tones,
  radius = 1,
): void {
  // The shading spans the slab's own width, so a slab is lit alike wherever it stands.
  fillRoundRect(ctx, x, y, w, h, radius, across(ctx, tones, x, x + w, 0.42));
}

// ---------------------------------------------------------------- hieroglyphs

/** The signs, about 2 units high around the origin; lines are `pen` wide. */
const GLYPHS: readonly ((ctx: Ctx, paint: Paint, pen: number) => void)[] = [
  function loopedCross(ctx, paint, pen) {
    strokeEllipse(ctx, 0, -0.55, 0.4, 0.4, paint, pen);
    strokeLine(ctx, [0, -0.15, 0, 1], paint, pen, "round");
    strokeLine(ctx, [-0.55, 0.12, 0.55, 0.12], paint, pen, "round");
  },
  function reedLeaf(ctx, paint) {
    fillCurve(ctx, [-0.7, 0.7, -0.1, -0.9, 0.7, -0.2, 0, 0.1, -0.7, 0.7], paint);
  },
  function water(ctx, paint, pen) {
    for (const y of [-0.3, 0.45]) {
      strokeCurve(ctx, [-0.7, y, -0.35, y - 0.45, 0, y, 0.35, y + 0.45, 0.7, y], paint, pen, "round");
    }
  },
  function eye(ctx, paint, pen) {
    fillEllipse(ctx, 0, 0, 0.72, 0.42, paint);
    strokeLine(ctx, [0.3, 0.34, 0.6, 0.95], paint, pen, "round");
  },
  function twoReeds(ctx, paint) {
    for (const x of [-0.5, 0.16]) fillRect(ctx, x, -0.8, 0.34, 1.6, paint);
  },
  function blockOnBase(ctx, paint) {
    fillRect(ctx, -0.7, 0.2, 1.4, 0.45, paint);
    fillRect(ctx, -0.35, -0.7, 0.7, 0.9, paint);
  },
];

/**
 * Indices into the six signs above, arranged so that no sign follows itself, even where the list
 * wraps. paintGlyphBand has the length 16 written in, so a change of length must be made there as
 * well.
 */
const GLYPH_ORDER = [0, 1, 2, 3, 4, 1, 0, 5, 2, 4, 3, 0, 5, 1, 4, 2];

/** A row of signs, as many as fit; `offset` chooses the first. */
export function paintGlyphBand(
  ctx: Ctx,
  x: number,
  y: number,
  w: number,
  h: number,
  paint: Paint,
  offset = 0,
): void {
  // A band 30 wide and 7 high has room for 5 signs, which then share the full width at 6 each. A
  // band too narrow for one still gets one.
  const count = Math.max(1, Math.floor(w / (0.78 * h)));
  const unit = 0.36 * h;
  // The frame below magnifies lines as well, so the pen is divided by the scale beforehand. At h =
  // 7 it is 0.77 wide when drawn, and it never falls below 0.6.
  const pen = Math.max(0.6, 0.11 * h) / unit;
  for (let i = 0; i < count; i++) {
    // The offset must be a whole number and not negative, or the lookup finds no sign to call.
    const glyph = GLYPHS[GLYPH_ORDER[(i + offset) % 16]];
    inFrame(ctx, [x + ((i + 0.5) * w) / count, y + h / 2, 0, unit], () => glyph(ctx, paint, pen));
  }
}

/** Signs one below the other, each `w` high. */
export function paintGlyphColumn(
  ctx: Ctx,
  x: number,
  y: number,
  w: number,
  h: number,
  paint: Paint,
  offset = 0,
): void {
  // For w = 10 and h = 50 this gives 4 signs with a pitch of 12.5, each starting 1.25 below the
  // top of its share.
  const count = Math.max(1, Math.floor(h / (1.15 * w)));
  const pitch = h / count;
  for (let i = 0; i < count; i++) {
    // A square band has room for exactly one sign, so raising the offset by one each time walks
    // down the order.
    paintGlyphBand(ctx, x, y + pitch * i + (pitch - w) / 2, w, w, paint, offset + i);
  }
}

// ---------------------------------------------------------------- palms and pyramids

const FRONDS: readonly (readonly [angle: number, length: number])[] = [
  [-2.5, 15],
  [-1.85, 17],
  [-1.1, 16],
  [-0.35, 14],
  [0.4, 12],
  [-2.9, 12],
];

/** `lean` is -1 to the left, 1 to the right. */
export function paintDatePalm(ctx: Ctx, x: number, y: number, height: number, lean: number): void {
  inFrame(ctx, [x, y], () => {
    const trunk = [0, 0, 4 * lean, -0.55 * height, 9 * lean, -height];
    strokeCurve(ctx, trunk, across(ctx, EGYPT_WOOD, -3, 3), 3.4, "round");
  });
  // The crown's origin has to equal the end of the trunk curve, 9 units to the side at full
  // height.
  inFrame(ctx, [x + 9 * lean, y - height], () => {
    for (const [angle, length] of FRONDS) {
      const dx = length * Math.cos(angle);
      const dy = length * Math.sin(angle);
      // Raising the control point by 3 and lowering the tip by 3 makes the frond droop. The one at
      // -1.85 with length 17 ends near (-4.7, -13.3) instead of at -16.3.
      strokeCurve(ctx, [0, 0, 0.6 * dx, 0.6 * dy - 3, dx, dy + 3], EGYPT_PALM.mid, 4.4, "round");
      const vein = [0, 0, 0.6 * dx, 0.6 * dy - 3.6, 0.95 * dx, 0.95 * dy + 2];
      strokeCurve(ctx, vein, EGYPT_PALM.light, 1.4, "round");
    }
    fillCircle(ctx, -2.4, 1.6, 1.5, EGYPT_TERRACOTTA.mid);
    fillCircle(ctx, 1.8, 2.2, 1.5, EGYPT_TERRACOTTA.mid);
    fillCircle(ctx, 0, 3.6, 1.5, EGYPT_TERRACOTTA.mid);
  });
}

/** `r` is half its width. */
export function paintPyramid(ctx: Ctx, x: number, y: number, r: number, h: number): void {
  const { hi, light, mid, dark, deep } = EGYPT_SANDSTONE;
  // The apex sits right of the middle and the ridge ends left of it, so the sunlit face and the
  // shaded one meet in a slanting edge.
  const apex = [x + 0.16 * r, y - h];
  const ridge = [...apex, x - 0.06 * r, y];
  fillPolygon(ctx, [...ridge, x + r, y], blend(ctx, x, y - h, x + r, y, dark, deep));
  const sunlit = linearGradient(ctx, x - r, y, apex[0], apex[1], [
    [0, mid],
    [0.55, light],
    [1, hi],
  ]);
  fillPolygon(ctx, [...ridge, x - r, y], sunlit);
  // The sunlit face was filled last, so the courses of stone appear on it alone although the lines
  // cross the full width.
  inClip(ctx, () => {
    // The courses are a ninth of the height apart but never closer than 3: a height of 45 gives
    // steps of 5, a height of 18 steps of 3.
    for (let up = 3; up < h; up += Math.max(3, h / 9)) {
      strokeLine(ctx, [x - r, y - up, x + r, y - up], "rgba(120,98,58,0.3)", 0.8);
    }
  });
  strokeLine(ctx, ridge, "rgba(255,250,228,0.7)", 1.2);
  const skirt = 1.02 * r;
  // Drifted sand goes on last to cover the hard lower edge. It keeps a height of at least 2.4,
  // which applies up to r = 15.
  fillDome(ctx, x, y, skirt, Math.max(2.4, 0.16 * r), across(ctx, EGYPT_SAND, x - skirt, x + skirt));
}
