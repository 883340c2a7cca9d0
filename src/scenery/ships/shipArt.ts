/**
 * Sailing ships seen from the side, in ship units: the middle of the waterline at (0, 0), the bow to the right,
 * masts upward as negative y.
 */
import {
  blend,
  fillCircle,
  fillCurve,
  fillOutline,
  fillPolygon,
  fillRect,
  fillRoundRect,
  inClip,
  linearGradient,
  type Outline,
  quadraticPoint,
  radialGradient,
  starPoints,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeOutline,
  strokeSame,
} from "../kit";
import type { Ctx } from "../types";
import type { ShipLook } from "./shipTables";

const SAIL_LIGHT = "#fffdf6";

// ---------------------------------------------------------------- rigging

/** A tapered mast, lit from the left. */
function drawMast(ctx: Ctx, x: number, top: number, bottom: number, w: number, look: ShipLook): void {
  // The gradient runs straight across the width, so the lit side is the same at every height. The
  // top is 0.7 of the foot's width: a mast of 5.2 narrows to 3.64.
  const paint = blend(ctx, x - w / 2, 0, x + w / 2, 0, ...look.wood);
  fillPolygon(ctx, [x - w / 2, bottom, x - 0.35 * w, top, x + 0.35 * w, top, x + w / 2, bottom], paint);
}

/** A yard, gaff or bowsprit with light along its upper side. */
function drawSpar(ctx: Ctx, x0: number, y0: number, x1: number, y1: number, w: number, look: ShipLook): void {
  strokeLine(ctx, [x0, y0, x1, y1], look.wood[2], w, "round");
  // The light line covers 0.025 to 0.375 of the width above the centre line, so on a nearly level
  // spar it stays within the dark stroke.
  strokeLine(ctx, [x0, y0 - 0.2 * w, x1, y1 - 0.2 * w], "rgba(255,214,160,0.35)", 0.35 * w, "round");
}

/**
 * Start and end of each rope. Each starts 2 units below the top of a mast in `paintRigging`, so
 * the two must move together.
 */
const ROPES = [
  [-2, -138, -32, -30],
  [-2, -138, 28, -29],
  [-2, -138, 38, -116],
  [38, -116, 96, -56],
  [38, -116, 62, -34],
  [-52, -96, -72, -46],
  [-52, -96, -2, -120],
];

/**
 * Masts cover the ropes' upper ends, and yards cross in front of the masts. The masts' feet reach
 * below the hull's upper edge, where the hull, painted later, hides them. Each of the four level
 * yards lies 2 units above its square sail in `paintShip` and reaches 2 units past it on both
 * sides.
 */
function paintRigging(ctx: Ctx, look: ShipLook): void {
  for (const rope of ROPES) strokeLine(ctx, rope, "rgba(70,42,24,0.8)", 1, "round");
  drawMast(ctx, -52, -98, -40, 3.6, look);
  drawMast(ctx, -2, -140, -26, 5.2, look);
  drawMast(ctx, 38, -118, -26, 4.6, look);
  drawSpar(ctx, 60, -34, 98, -54, 3.6, look);
  drawSpar(ctx, -38, -82, 34, -82, 3, look);
  drawSpar(ctx, -30, -116, 26, -116, 2.6, look);
  drawSpar(ctx, 12, -74, 64, -74, 2.8, look);
  drawSpar(ctx, 18, -104, 58, -104, 2.4, look);
}

// ---------------------------------------------------------------- sails

/** A square sail between two yards, seen slightly from below. */
function paintShipSail(
  ctx: Ctx,
  look: ShipLook,
  x0: number,
  x1: number,
  yTop: number,
  yBottom: number,
  striped: boolean,
): void {
  const w = x1 - x0;
  const h = yBottom - yTop;
  const middle = (x0 + x1) / 2;
  // Only the control point of the foot's curve: the cloth itself hangs half as far, 4 units below
  // `yBottom` in the middle.
  const foot = yBottom + 8;
  const outline: Outline = [
    [x0, yTop],
    [x1, yTop],
    [x1 + 6, yTop + 0.5 * h, x1 - 2, yBottom],
    [middle, foot, x0 + 2, yBottom],
    [x0 - 6, yTop + 0.5 * h, x0, yTop],
  ];
  const { sail, sailShade, sailLight = SAIL_LIGHT } = look;
  const cloth = linearGradient(ctx, x0, yTop, x1, foot, [
    [0, sailLight],
    [0.45, sail],
    [1, sailShade],
  ]);
  fillOutline(ctx, outline, cloth);
  // The clip is given no shape, so it depends on the path that `fillOutline` has just left.
  // Nothing may begin another path in between.
  inClip(ctx, () => {
    const billow = radialGradient(
      ctx,
      x0 + 0.36 * w,
      yTop + 0.38 * h,
      1,
      x0 + 0.4 * w,
      yTop + 0.45 * h,
      0.55 * w,
      [
        [0, look.plainSails ? "rgba(255,236,220,0.4)" : "rgba(255,255,255,0.75)"],
        [1, "rgba(255,255,255,0)"],
      ],
    );
    fillRect(ctx, x0 - 8, yTop, w + 16, h + 8, billow);
    if (striped) {
      // For the lower main sail, from -80 to -38, the first stripe starts at -67.4 and is 5.46
      // high. The stripes sag by 5 in the middle and run past both sides, so that the clip ends
      // them exactly at the cloth's edge.
      for (const part of [0.3, 0.64]) {
        const top = yTop + part * h;
        const bottom = top + 0.13 * h;
        const band: Outline = [
          [x0 - 8, top],
          [middle, top + 10, x1 + 8, top],
          [x1 + 8, bottom],
          [middle, bottom + 10, x0 - 8, bottom],
        ];
        fillOutline(ctx, band, look.stripe);
      }
    }
    // Seams bend away from the sail's middle, the central one not at all. They end 5 units below
    // `yBottom`, deeper than the foot hangs, and the clip cuts them off.
    for (const part of [0.25, 0.5, 0.75]) {
      const x = x0 + part * w;
      const bow = x + 0.12 * (x - middle);
      strokeCurve(ctx, [x, yTop, bow, yTop + 0.5 * h, x, yBottom + 5], "rgba(150,106,58,0.24)", 0.8);
    }
  });
  // Drawn after the clip, which would take away the outer half of the line, and over the ends of
  // stripes and seams.
  strokeCurve(ctx, [x0 + 2, yBottom, middle, foot, x1 - 2, yBottom], "rgba(140,96,50,0.45)", 1.2);
}

/** The four-cornered sail behind the aftermost mast. */
function paintSpanker(ctx: Ctx, look: ShipLook): void {
  const { sail, sailShade, sailLight = SAIL_LIGHT } = look;
  const outline: Outline = [
    [-52, -94],
    [-74, -84],
    [-82, -64, -76, -48],
    [-64, -42, -52, -47],
  ];
  fillOutline(ctx, outline, blend(ctx, -78, -94, -52, -46, sailLight, sail, sailShade));
  inClip(ctx, () => {
    const band: Outline = [
      [-90, -72],
      [-68, -68, -50, -72],
      [-50, -66],
      [-68, -62, -90, -66],
    ];
    // Painted for every look: `plainSails` acts on the square sails alone.
    fillOutline(ctx, band, look.stripe);
  });
  // The gaff comes last to cover the sail's upper edge, and sticks out a little beyond it.
  drawSpar(ctx, -52, -94, -76, -83, 2.2, look);
}

function paintCrowsNest(ctx: Ctx, look: ShipLook): void {
  fillPolygon(ctx, [-10, -128, 6, -128, 4, -120, -8, -120], look.wood[1]);
  fillRect(ctx, -10, -129, 16, 2, look.trim);
}

function paintJib(ctx: Ctx, look: ShipLook): void {
  const cloth = blend(ctx, 44, -110, 90, -44, look.sailLight ?? SAIL_LIGHT, look.sailShade);
  fillCurve(ctx, [42, -110, 78, -88, 94, -57, 76, -46, 60, -42, 58, -78, 42, -110], cloth);
}

// ---------------------------------------------------------------- the hull

const HULL: Outline = [
  [-72, -44],
  [-40, -44],
  [-36, -43, -34, -29],
  [48, -29],
  [60, -31, 68, -40],
  [74, -42],
  [72, -24, 64, 0, 52, 3],
  [0, 14, -50, 5],
  [-62, 2, -68, -18, -72, -44],
];

/** The hull's upper edge, for the rail. */
const HULL_TOP = HULL.slice(0, 6);

/** Upper and lower edge of the coloured band, and the line of its portholes between them. */
const BAND_TOP = [-80, -26, 0, -17, 80, -32] as const;
const BAND_BOTTOM = [-80, -16, 0, -7, 80, -22] as const;
/**
 * Five units below the top edge and five above the bottom one. The control point's x must stay
 * midway between the ends: only then does x grow evenly along the curve, which `paintPortholes`
 * relies on to turn an x into a curve parameter.
 */
const BAND_MIDDLE = [-80, -21, 0, -12, 80, -27] as const;

/**
 * Needs the hull as its clip, since planks, band and shade all run past bow and stern.
 */
function paintPlanks(ctx: Ctx, look: ShipLook): void {
  for (const y of [-36, -8, -1]) {
    strokeCurve(ctx, [-76, y, 0, y + 6, 76, y - 9], "rgba(58,26,10,0.3)", 1);
  }
  const [x0, y0, cx, cy, x1, y1] = BAND_BOTTOM;
  // One closed loop: the top edge from left to right, then the bottom edge backwards, which is why
  // its points are taken apart and swapped.
  const band: Outline = [BAND_TOP.slice(0, 2), BAND_TOP.slice(2), [x1, y1], [cx, cy, x0, y0]];
  fillOutline(ctx, band, blend(ctx, 0, -30, 0, -12, look.band, look.bandDark));
  strokeCurve(ctx, BAND_TOP, look.trim, 1.3);
  strokeCurve(ctx, BAND_BOTTOM, look.trim, 1.3);
  // Darkens the hull towards the water. The keel is at about y = 9, so the shade gets no stronger
  // there than about 0.28.
  fillRect(ctx, -80, -4, 160, 16, blend(ctx, 0, -4, 0, 12, "rgba(20,40,60,0)", "rgba(20,40,60,0.35)"));
}

function paintPortholes(ctx: Ctx, look: ShipLook): void {
  for (let k = 0; k < 6; k++) {
    // At x = -46 and every 17 units from there: the band runs from -80 to 80.
    const [x, y] = quadraticPoint(...BAND_MIDDLE, (80 - 46 + 17 * k) / 160);
    fillCircle(ctx, x, y, 3, look.trim);
    fillCircle(ctx, x, y, 1.9, "#fff0b8");
    fillCircle(ctx, x - 0.6, y - 0.6, 0.6, "rgba(255,255,255,0.9)");
  }
}

function paintSternWindows(ctx: Ctx, look: ShipLook): void {
  const light = blend(ctx, 0, -40, 0, -32, "#fff3c2", "#ffc45a");
  for (const x of [-64, -56, -48]) {
    const pane: Outline = [
      [x - 2.6, -32],
      [x - 2.6, -37.4],
      [x, -42, x + 2.6, -37.4],
      [x + 2.6, -32],
      [x - 2.6, -32],
    ];
    fillOutline(ctx, pane, light);
    // The arch's control point is at -42, but the curve peaks at about -39.7, so the bar starts
    // just under it. The frame is stroked last, over the bars' ends.
    strokeLine(ctx, [x, -39.6, x, -32], "rgba(90,50,20,0.6)", 0.6);
    strokeLine(ctx, [x - 2.6, -36, x + 2.6, -36], "rgba(90,50,20,0.6)", 0.6);
    strokeOutline(ctx, pane, look.trim, 1);
  }
}

function paintRail(ctx: Ctx, look: ShipLook): void {
  const dark = look.wood[2];
  // An open line along the deck edge; stroking `HULL` would take the trim round the keel too.
  strokeOutline(ctx, HULL_TOP, look.trim, 1.8, "round");
  // The loops stop at the last whole step, with posts at x = 42 and x = -45; the handrails below
  // run a little past them.
  for (let x = -30; x <= 44; x += 6) strokeLine(ctx, [x, -29, x, -34], dark, 1.1);
  for (let x = -70; x <= -42; x += 5) strokeLine(ctx, [x, -44, x, -49], dark, 1.1);
  strokeLine(ctx, [-31, -34, 46, -34], look.trim, 1.5, "round");
  strokeLine(ctx, [-72, -49, -41, -49], look.trim, 1.5, "round");
  strokeEllipse(ctx, 72, -36, 3.2, 3.2, look.trim, 1.5, -2.4, 2);
}

function paintLantern(ctx: Ctx, look: ShipLook): void {
  strokeLine(ctx, [-72, -44, -76, -56], look.wood[2], 1.6, "round");
  fillRoundRect(ctx, -80, -66, 8, 10, 2, look.trim);
  fillRect(ctx, -78.2, -64, 4.4, 6, "#fff4c4");
}

function paintHull(ctx: Ctx, look: ShipLook): void {
  const [light, mid, dark] = look.wood;
  const wood = linearGradient(ctx, 0, -46, 0, 10, [
    [0, light],
    [0.55, mid],
    [1, dark],
  ]);
  fillOutline(ctx, HULL, wood);
  // Must follow the hull's fill directly, whose path is the clip. The later parts are painted
  // outside it because rail and lantern stand out beyond the hull.
  inClip(ctx, () => paintPlanks(ctx, look));
  paintPortholes(ctx, look);
  paintSternWindows(ctx, look);
  paintRail(ctx, look);
  paintLantern(ctx, look);
}

// ---------------------------------------------------------------- the whole ship

/** Everything that stays still: no flags, no light in the lantern. */
export function paintShip(ctx: Ctx, look: ShipLook): void {
  const striped = !look.plainSails;
  // From back to front: the foremast's sails overlap the mainmast's, and the hull comes last to
  // cover the masts' feet.
  paintRigging(ctx, look);
  paintSpanker(ctx, look);
  paintShipSail(ctx, look, -28, 24, -114, -86, striped);
  paintShipSail(ctx, look, -36, 32, -80, -38, striped);
  paintCrowsNest(ctx, look);
  paintShipSail(ctx, look, 20, 56, -102, -78, false);
  paintShipSail(ctx, look, 14, 62, -72, -40, striped);
  paintJib(ctx, look);
  paintHull(ctx, look);
}

// ---------------------------------------------------------------- flags

/** A flag that flies to the left. Its edges are given at the staff, with what each column adds to them. */
interface Cloth {
  /** Place of the staff, and width of each of the four columns. */
  x: number;
  column: number;
  top: number;
  /**
   * Added once per column, positive downwards. The main flag narrows from 15 units at the staff to
   * 11 at its free end, the pennant from 7 to 0.2, nearly a point.
   */
  topSlope: number;
  bottom: number;
  bottomSlope: number;
  /** Swing per column, radians per second, and radians by which each column lags behind the one before. */
  swing: number;
  rate: number;
  lag: number;
}

const MAIN_FLAG: Cloth = {
  x: -2,
  column: 7.5,
  top: -160,
  topSlope: 0.5,
  bottom: -145,
  bottomSlope: -0.5,
  swing: 0.9,
  rate: 5.2,
  lag: 0.95,
};
const PENNANT: Cloth = {
  x: 38,
  column: 8.5,
  top: -122,
  topSlope: 0.4,
  bottom: -115,
  bottomSlope: -1.3,
  swing: 0.8,
  rate: 6,
  lag: 1,
};

/** How far the k-th column hangs below its place. */
function clothWave({ swing, rate, lag }: Cloth, k: number, clock: number, seed: number): number {
  // The swing grows with k and is 0 at the staff, so the cloth stays attached there; the main
  // flag's free end moves up to 3.6 units either way. The lag makes the wave travel outwards.
  return swing * k * Math.sin(rate * clock + seed - lag * k);
}

function paintCloth(
  ctx: Ctx,
  cloth: Cloth,
  clock: number,
  seed: number,
  color: string,
  ink: string,
  inkWidth: number,
): void {
  const { x, column, top, topSlope, bottom, bottomSlope } = cloth;
  ctx.beginPath();
  // Out along the top edge, then back along the bottom. Both take the same wave, so a column moves
  // up and down without changing its height. The first `lineTo` after `beginPath` only sets the
  // starting point.
  for (let k = 0; k <= 4; k++) {
    ctx.lineTo(x - column * k, top + topSlope * k + clothWave(cloth, k, clock, seed));
  }
  for (let k = 4; k >= 0; k--) {
    ctx.lineTo(x - column * k, bottom + bottomSlope * k + clothWave(cloth, k, clock, seed));
  }
  ctx.closePath();
  ctx.fillStyle = color;
  ctx.fill();
  // Strokes the path that was just filled, so no other path may be started before it.
  strokeSame(ctx, ink, inkWidth, "round");
}

/**
 * Centred on x = -17, the place of the main flag's second column (-2 - 2 * 7.5). The eyes take the
 * flag's colour and so look like holes.
 */
function paintSkull(ctx: Ctx, y: number, look: ShipLook): void {
  const { emblem, flagColor } = look;
  strokeLine(ctx, [-22.5, y + 4.5, -11.5, y - 1.5], emblem, 1.5, "round");
  strokeLine(ctx, [-11.5, y + 4.5, -22.5, y - 1.5], emblem, 1.5, "round");
  fillCircle(ctx, -17, y - 1.2, 3.8, emblem);
  fillRect(ctx, -19.2, y + 1, 4.4, 2.4, emblem);
  fillCircle(ctx, -18.4, y - 1.4, 1, flagColor);
  fillCircle(ctx, -15.6, y - 1.4, 1, flagColor);
}

/** The flags, which wave with the clock; `ink` is the colour of the ship's outline. */
export function paintShipFlags(ctx: Ctx, look: ShipLook, clock: number, seed: number, ink: string): void {
  const { wood, trim, emblem } = look;
  paintCloth(ctx, MAIN_FLAG, clock, seed, look.flagColor, ink, 1.3);
  // Staffs are drawn after their cloth, to cover its edge.
  strokeLine(ctx, [-2, -140, -2, -163], wood[2], 2, "round");
  fillCircle(ctx, -2, -164, 2.2, trim);
  // Halfway between -160 and -145; the two slopes cancel out, so this holds at column 2 as well.
  // With that column's wave added, the emblem rides on the cloth. A change to `MAIN_FLAG` must be
  // carried over here and to x = -17.
  const middle = -152.5 + clothWave(MAIN_FLAG, 2, clock, seed);
  if (look.flag === "jolly") paintSkull(ctx, middle, look);
  else fillPolygon(ctx, starPoints(-17, middle, 5.2, 2.2), emblem);

  paintCloth(ctx, PENNANT, clock, seed, look.pennant, ink, 1.1);
  strokeLine(ctx, [38, -118, 38, -124], wood[2], 1.6, "round");
}
