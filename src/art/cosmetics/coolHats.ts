/** Hats of the cool collection. */
import { isBackView, isSideView, oval } from "../kit/artKit";
import {
  atAlpha,
  bar,
  clipped,
  disc,
  dome,
  fillShape,
  mirrored,
  strokeArc,
  strokeShape,
  wedge,
} from "../kit/flatShapes";
import { shadeColor, WEAR_RAINBOW, wearGloss } from "../kit/wearKit";
import { type HatPainter, paintHat } from "./hatTones";

/**
 * Paints still hats, each as a stack of flat shapes around x = 0, with y growing downward and the
 * brim near y = 0. drawCoolHat hands the HATS table to paintHat, which derives light, dark and
 * darker from the hat's colour and calls the painter listed under the shape. Within a painter the
 * order of calls is the layering: a later shape covers an earlier one, so roots and seams are
 * drawn before what hides them. The view comes from isBackView and isSideView, which take no
 * arguments, so it has to be set before painting starts.
 */
const sharkFin: HatPainter = (ctx, { color, accent, light, dark }) => {
  fillShape(ctx, "M-3 -13 Q2 -31 12 -30 Q6 -22 8 -12 Z", color);
  fillShape(ctx, "M-1 -14 Q3 -27 10 -29 Q4 -24 3 -14 Z", light);
  fillShape(ctx, "M-15 1 Q-15 -17 0 -17 Q15 -17 15 1 Z", color);
  fillShape(ctx, "M-14.5 -3 Q0 -8 14.5 -3 L14.5 1 L-14.5 1 Z", shadeColor(color, 0.7));
  let teeth = "";
  // Nine teeth, 3 apart and 2.8 wide, gathered into one path so that a single fill paints them.
  // For x = -12 the triangle is (-13.4, 1), (-12, -2.4), (-10.6, 1).
  for (let x = -12; x <= 12; x += 3) teeth += `M${x - 1.4} 1 L${x} -2.4 L${x + 1.4} 1 Z`;
  fillShape(ctx, teeth, accent);
  mirrored(ctx, () => disc(ctx, 9, -8, 1.8, "#1c1730"));
  strokeShape(ctx, "M10.5 -9 L9.9 -5.5 M12 -9 L11.4 -5.5 M13.5 -9 L12.9 -5.5", dark, 1);
  wearGloss(ctx, -6, -12, 3.6, 1.8);
};

const astroHelm: HatPainter = (ctx, { color, accent, dark }) => {
  mirrored(ctx, () => bar(ctx, 11.5, -9, 7, 11, 3, dark));
  dome(ctx, 0, 1, 15, 15, color);
  // From behind, the glass and its gloss are left out, while the rest of the helmet stays the
  // same.
  if (!isBackView()) {
    const glass = ctx.createLinearGradient(0, -8, 0, 1);
    glass.addColorStop(0, shadeColor(accent, 0.35));
    glass.addColorStop(1, shadeColor(accent, -0.35));
    bar(ctx, -12, -8, 24, 8.5, 4, glass);
    wearGloss(ctx, -6, -5.5, 4, 1.4, -0.15, 0.7);
  }
  bar(ctx, -1.4, -14.5, 2.8, 3, 1, dark);
  disc(ctx, 0, -16, 2.4, "#ff4f5e");
  bar(ctx, -12, -11, 3, 1.6, 0, "#ff4f5e");
  bar(ctx, -12, -13, 3, 1.6, 0, "#3fb4ff");
  wearGloss(ctx, -8, -12, 3, 1.5);
};

const viking: HatPainter = (ctx, { color, accent, light, dark }) => {
  // Horns go first, so that the dome hides their lower roots: (12, -6) lies 13.9 from the dome's
  // centre (0, 1), within its radius of 14.5.
  mirrored(ctx, () => {
    fillShape(ctx, "M12 -6 C20 -7 25 -14 23 -24 C20 -17 16 -13 11 -12 Z", accent);
    fillShape(ctx, "M11.5 -6.5 C15 -7 17 -8.5 18 -10 L15 -11.5 Z", shadeColor(accent, -0.3));
  });
  dome(ctx, 0, 1, 14.5, 14.5, color);
  // Angles grow clockwise from the right, so this lit sector runs from the left rim to 9 degrees
  // short of the top. It shares the dome's centre and radius; change them together.
  wedge(ctx, 0, 1, 14.5, Math.PI, Math.PI * 1.45, light);
  bar(ctx, -1.8, -13.5, 3.6, 14, 1.5, dark);
  bar(ctx, -15, -3, 30, 4.5, 2, dark);
  // The positions are written out because an even row would put a rivet under the nose guard in
  // the middle.
  for (const x of [-11, -6, 6, 11]) disc(ctx, x, -0.8, 1, shadeColor(color, 0.6));
  bar(ctx, -1.6, 0, 3.2, 6, 1.4, dark);
  wearGloss(ctx, -7, -8, 3.4, 2);
};

const catEars: HatPainter = (ctx, { color, accent, dark }) => {
  // Seen from the side there is one ear and one cup, at x = -6.5. The early return keeps the front
  // view from being painted over it.
  if (isSideView()) {
    strokeShape(ctx, "M-6.5 5.5 Q-6.5 -2.5 -3.5 -5", color, 4);
    fillShape(ctx, "M-8 -3 L-5 -9.5 L-1.5 -4.5 Z", color);
    fillShape(ctx, "M-6.5 -3.8 L-5 -7.2 L-3 -4.6 Z", accent);
    disc(ctx, -6.5, 11, 6.4, dark);
    disc(ctx, -6.5, 11, 4.9, color);
    atAlpha(ctx, 0.4, () => disc(ctx, -6.5, 11, 4.4, accent));
    disc(ctx, -6.5, 11, 2.3, accent);
    return;
  }
  mirrored(ctx, () => {
    fillShape(ctx, "M3.5 -5 L11.5 -15 L12.5 -2 Z", color);
    fillShape(ctx, "M6 -5 L10.8 -11.5 L11.1 -4 Z", accent);
  });
  // Painted after the ears to cover their bases. The stroke spans radii 13.5 to 18.5 around (0,
  // 11), and the ear corner (12.5, -2) lies at 18. The cups, painted later, hide the band's ends
  // near (±16, 10).
  strokeArc(ctx, 0, 11, 16, 16, Math.PI * 1.02, Math.PI * 1.98, color, 5);
  strokeArc(ctx, 0, 11, 16, 16, Math.PI * 1.2, Math.PI * 1.8, accent, 1.4);
  mirrored(ctx, () => {
    bar(ctx, 11, 4, 9, 14, 4, dark);
    bar(ctx, 12, 5, 7, 12, 3.5, color);
    atAlpha(ctx, 0.4, () => disc(ctx, 15.5, 11, 5.5, accent));
    disc(ctx, 15.5, 11, 2.6, accent);
  });
};

const propellerCap: HatPainter = (ctx, { color, accent, dark }) => {
  clipped(ctx, "M-15 1 Q-15 -16 0 -16 Q15 -16 15 1 Z", () => {
    WEAR_RAINBOW.forEach((gore, k) => {
      // With six colours the left edges run from -16 to 11 and the last right edge is 16.4, so the
      // strips reach past the cap on both sides and the clip trims them. All of them narrow to the
      // point (0, -16).
      const left = -16 + 5.4 * k;
      const right = left + 5.4;
      fillShape(ctx, `M0 -16 Q${left} -16 ${left} 2 L${right} 2 Q${right} -16 0 -16 Z`, gore);
    });
  });
  bar(ctx, -15, -2.5, 30, 4, 2, dark);
  const steel = "#2b2f45";
  bar(ctx, -1, -21, 2, 6, 1, steel);
  // Each blade reaches 0.5 past the middle (7.5 against 7), and the hub drawn last covers the
  // overlap.
  oval(ctx, -7, -21.5, 7.5, 2.2, color, -0.12);
  oval(ctx, 7, -21.5, 7.5, 2.2, accent, 0.12);
  disc(ctx, 0, -21.5, 1.8, steel);
  wearGloss(ctx, -6, -10, 3.4, 1.8, -0.4, 0.4);
};

const kabuto: HatPainter = (ctx, { color, accent, light, dark, darker }) => {
  mirrored(ctx, () => {
    fillShape(ctx, "M14 -6 Q22 -2 24 6 L13 3 Z", dark);
    strokeShape(ctx, "M17.15 -1.85 L13 .4 M20.3 1.3 L13 1.8", accent, 1);
  });
  dome(ctx, 0, 0, 14.5, 14.5, color);
  let plates = "";
  for (let k = 1; k <= 5; k++) {
    // Five seams, 30 degrees apart, on the upper half only. k = 1 gives 210 degrees, a line from
    // (-3.5, -2) to (-12.1, -7); k = 0 and k = 6 would lie along the rim.
    const angle = Math.PI * (1 + k / 6);
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    plates += `M${4 * cos} ${4 * sin} L${14 * cos} ${14 * sin}`;
  }
  strokeShape(ctx, plates, light, 1);
  bar(ctx, -15, -3, 30, 4.5, 2, darker);
  const crest = "M0 -5 C-8 -9 -18 -18 -20 -30 C-14 -20 -6 -15 0 -14 C6 -15 14 -20 20 -30 C18 -18 8 -9 0 -5 Z";
  fillShape(ctx, crest, accent);
  disc(ctx, 0, -8, 2.6, shadeColor(accent, -0.3));
  // This gloss belongs to the left arm of the crest, not to the dome, hence its narrow, tilted
  // shape.
  wearGloss(ctx, -14.4, -20.5, 1, 3.6, -0.55, 0.6);
};

const unicornBand: HatPainter = (ctx, { color, accent }) => {
  mirrored(ctx, () => {
    fillShape(ctx, "M8 -1.5 L13 -11.5 L14 .5 Z", "#ffffff");
    fillShape(ctx, "M9.8 -2 L12.6 -8 L13 -1 Z", color);
  });
  fillShape(ctx, "M-4.8 -3.5 L0 -32 L4.8 -3.5 Z", accent);
  let grooves = "";
  for (const t of [0.17, 0.34, 0.51, 0.68, 0.85]) {
    // The horn is 28.5 high and 4.8 wide on each side at its base, so t is the share of the way to
    // the tip. At t = 0.51 the groove is centred on y = -18 and spans x = ±2.35, exactly the
    // horn's width there.
    const y = -3.5 - 28.5 * t;
    const half = 4.8 * (1 - t);
    grooves += `M${-half} ${y + 1.5} L${half} ${y - 1.5}`;
  }
  strokeShape(ctx, grooves, shadeColor(accent, -0.3), 1.2);
  // The band follows the horn and covers its flat base at y = -3.5.
  strokeArc(ctx, 0, 9, 14, 14, Math.PI * 1.1, Math.PI * 1.9, color, 3.5);
  for (const [x, y, petals] of [
    [-9, -2, "#ff7ad1"],
    [8.5, -2.5, "#7be3ff"],
    [-4, -5, "#ffe066"],
  ] as const) {
    // Five petals, 72 degrees apart, leave a small hole in the middle that the white disc then
    // fills.
    for (let k = 0; k < 5; k++) {
      const angle = (2 * Math.PI * k) / 5;
      disc(ctx, x + 1.7 * Math.cos(angle), y + 1.7 * Math.sin(angle), 1.4, petals);
    }
    disc(ctx, x, y, 0.9, "#ffffff");
  }
  wearGloss(ctx, -1.2, -15, 0.8, 4.5, 0.1, 0.6);
};

/** A row of six flames that bend to the left by `lean`. */
function flames(height: number, lean: number): string {
  let outline = "M-15 1";
  for (let k = 0; k < 6; k++) {
    const left = -15 + 5 * k;
    const middle = left + 2.5;
    const right = left + 5;
    // Odd tongues are a quarter lower, and all shrink toward the sides. With height 28, k = 2
    // (middle -2.5) gives 26.25 and k = 5 (middle 12.5) gives 14.4.
    const h = height * (k % 2 ? 0.75 : 1) * (1 - Math.abs(middle) / 40);
    outline += `Q${left - lean} ${-h / 2} ${middle} ${-h} Q${right + 0.4 * lean} ${-0.45 * h} ${right} -2`;
  }
  return `${outline} L15 1 Z`;
}

const flameCrown: HatPainter = (ctx, { color, accent }) => {
  // Tallest first: each lower row lies in front of the one before, and the other order would bury
  // it.
  fillShape(ctx, flames(28, 1.5), shadeColor(color, -0.15));
  fillShape(ctx, flames(20, 1), color);
  fillShape(ctx, flames(12, 0.5), accent);
  bar(ctx, -14, -2, 28, 3.5, 1.5, "#fff6c0");
};

const racingHelmet: HatPainter = (ctx, { color, accent, dark }) => {
  fillShape(ctx, "M8 -15 L18 -14 L17 -10 L10 -11 Z", dark);
  fillShape(ctx, "M-16 2 Q-16 -19 0 -19 Q16 -19 16 2 Z", color);
  // Both stripes are 3 wide and slant one unit to the left on their way down.
  for (const x of [-4.5, 1.5]) {
    const stripe = `M${x} -19 Q${x - 0.5} -10 ${x - 1} 2 L${x + 2} 2 Q${x + 2.5} -10 ${x + 3} -19 Z`;
    fillShape(ctx, stripe, accent);
  }
  if (!isBackView()) {
    const glass = ctx.createLinearGradient(0, -9, 0, 2);
    glass.addColorStop(0, "#5a6a8f");
    glass.addColorStop(1, "#141826");
    bar(ctx, -13, -8, 26, 8, 3.5, glass);
    wearGloss(ctx, -6, -5.5, 4.5, 1.2, -0.1, 0.55);
  }
  wearGloss(ctx, -8, -14, 4, 2);
};

const HATS: ReadonlyMap<string, HatPainter> = new Map([
  ["sharkfin", sharkFin],
  ["astrohelm", astroHelm],
  ["viking", viking],
  ["catears", catEars],
  ["propeller", propellerCap],
  ["kabuto", kabuto],
  ["unicorn", unicornBand],
  ["flamecrown", flameCrown],
  ["racer", racingHelmet],
]);

/** True when this family knows the shape and has drawn it. */
export function drawCoolHat(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
): boolean {
  return paintHat(HATS, ctx, shape, color, accent);
}
