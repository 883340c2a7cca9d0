/** The wild west: weathered wood, canvas and cacti. */
import { TAU } from "../../core/numbers";
import {
  across,
  blend,
  down,
  fillCircle,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  fillRoundRect,
  inFrame,
  registerProps,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  toneBall,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter, Tones } from "../types";

const PLANK_WOOD: Tones = { light: "#d99a5e", mid: "#b5713c", dark: "#7a4522" };
const DARK_WOOD: Tones = { light: "#9a6238", mid: "#6e3f20", dark: "#45240f" };
const CACTUS_GREEN: Tones = { light: "#8fd66a", mid: "#4caf50", dark: "#2a7a34" };
const RUST_ROOF: Tones = { light: "#ef9a6a", mid: "#c9623a", dark: "#8a3a1e" };
const WAGON_CANVAS: Tones = { light: "#fffaf0", mid: "#f3e6cc", dark: "#cbb895" };
const TUMBLE_STRAW: Tones = { light: "#e8c98a", mid: "#c49a55", dark: "#8a6432" };
/**
 * A single flat colour, shared by the barrel hoops, the water tower's bands and the wind pump's
 * hub.
 */
const IRON_BAND = "#4a3a3a";

const WILDWEST_PROP_SCALES = {
  cactus: 0.95,
  wagon: 0.95,
  watertower: 0.95,
  tumbleweed: 1,
  barrels: 0.85,
  windpump: 1.25,
};

// ---------------------------------------------------------------- plants

/** An arm of the side -1 or 1, rooted in the trunk's axis at height `y`. */
function paintArm(ctx: Ctx, side: number, y: number, height: number): void {
  // Multiplying each x by `side` mirrors a single outline for both arms. The upright part lies
  // between 11 and 22 units from the trunk's axis.
  const inner = 11 * side;
  const outer = 22 * side;
  const tip = y - height;
  // The cap is a cubic curve with its control points 7.3 above `tip`. Such a curve rises three
  // quarters of that, about 5.5, which is half the arm's width of 11 and so looks round.
  const arm = [
    [0, y],
    [15 * side, y],
    [outer, y, outer, y - 6],
    [outer, tip],
    [outer, tip - 7.3, inner, tip - 7.3, inner, tip],
    [inner, y - 7],
    [0, y - 7],
  ];
  fillOutline(ctx, arm, across(ctx, CACTUS_GREEN, -6, 6, 0.55));
  // Two quadratic segments: a bend from the trunk into the upright, then a straight run. The
  // straight part comes from using the bend's end point again as the control point.
  const rib = [
    8 * side,
    y - 2.6,
    17 * side,
    y - 2.6,
    17.6 * side,
    y - 9,
    17.6 * side,
    y - 9,
    17.6 * side,
    tip - 2,
  ];
  strokeCurve(ctx, rib, "rgba(20,70,30,0.35)", 1.2, "round");
}

/** Pairs of spines on the trunk's ribs. */
const SPINES = [-3.5, -54, 2, -46, -3.5, -38, 2, -28, -3.5, -16, 2, -8];

const cactus: PropPainter = (ctx, hue) => {
  // Arms go first because their outlines start on the trunk's axis. The trunk painted over them
  // hides the roots.
  paintArm(ctx, -1, -22, 20);
  // Hue sets the length of the right arm. From 0 to 1 its tip moves from -50 to -58, and even with
  // the cap it stays below the trunk's top at -66.
  paintArm(ctx, 1, -34, 16 + 8 * hue);
  fillRoundRect(ctx, -8, -66, 16, 66, 8, across(ctx, CACTUS_GREEN, -8, 8, 0.55));
  for (const x of [-3.5, 2]) strokeLine(ctx, [x, -60, x, -2], "rgba(20,70,30,0.45)", 1.2);
  // Steps through the flat list two numbers at a time. The x values in SPINES equal those of the
  // two ribs above, so both must change together.
  for (let i = 0; i < SPINES.length; i += 2) {
    const [x, y] = SPINES.slice(i, i + 2);
    strokeLine(ctx, [x - 2, y - 1.6, x, y, x + 2, y - 1.6], "#f4ffd8", 0.8, "round");
  }
  for (let k = 0; k < 5; k++) {
    const angle = (k * TAU) / 5;
    // The petals sit on a flattened ring, 3 wide and 2 high, and each is turned by its own angle
    // so that its long axis points outwards.
    fillEllipse(ctx, 3 * Math.cos(angle), -67 + 2 * Math.sin(angle), 2.6, 1.8, "#ff7bb0", angle);
  }
  fillCircle(ctx, 0, -67, 1.6, "#ffe066");
  return true;
};

const tumbleweed: PropPainter = (ctx) => {
  const { light, mid, dark } = TUMBLE_STRAW;
  // A dark core goes first so that the gaps between the loops don't show the ground. Dark, mid and
  // light loops follow, which puts the brightest straw in front.
  fillCircle(ctx, 0, -12, 8, "#5e4220");
  for (let k = 0; k < 7; k++) {
    const turn = (k * TAU) / 7;
    // Cosine and sine of a multiple of k scatter the loops without random numbers, so every
    // repaint gives the same tangle.
    strokeEllipse(ctx, Math.cos(5 * k), -12 + Math.sin(5 * k), 12, 5.4 + (k % 3), dark, 1.8, 0, TAU, turn);
  }
  for (let k = 0; k < 6; k++) {
    // Open arcs, each 3 radians long. Both the start and the turn depend on k, which spreads the
    // loose ends around the ball.
    strokeEllipse(
      ctx,
      2 * Math.cos(3 * k),
      -12 + 2 * Math.sin(3 * k),
      9,
      6,
      mid,
      1.1,
      0.5 * k,
      0.5 * k + 3,
      2 * k,
    );
  }
  for (let k = 0; k < 5; k++) {
    const turn = (k * TAU) / 5 + 0.3;
    strokeEllipse(
      ctx,
      1.6 * Math.cos(2 * k),
      -12.4 + Math.sin(k),
      10.2,
      3.6 + (k % 2),
      light,
      1.1,
      0.4,
      5.2,
      turn,
    );
  }
  return true;
};

// ---------------------------------------------------------------- woodwork

function drawWagonWheel(ctx: Ctx, x: number, y: number, r: number): void {
  // Every thickness is a share of the radius, so the wheel scales as a whole. With r = 11 the rim
  // is 2.42 wide and a spoke 1.1.
  strokeEllipse(ctx, x, y, r, r, DARK_WOOD.mid, 0.22 * r);
  for (let k = 0; k < 8; k++) {
    const angle = (k * TAU) / 8;
    strokeLine(ctx, [x, y, x + r * Math.cos(angle), y + r * Math.sin(angle)], DARK_WOOD.mid, 0.1 * r);
  }
  toneBall(ctx, x, y, 0.22 * r, DARK_WOOD);
}

const wagon: PropPainter = (ctx) => {
  const cover = [
    [-34, -14],
    [-36, -46, -16, -46],
    [16, -46],
    [36, -46, 34, -14],
  ];
  fillOutline(ctx, cover, down(ctx, WAGON_CANVAS, -46, -14, 0.6));
  // The hoops spread by 1.15 towards the bottom, from 16 to 18.4, to follow the canvas as it
  // hangs.
  for (const x of [-16, 0, 16]) strokeLine(ctx, [x, -45, 1.15 * x, -14], "rgba(140,110,70,0.5)", 1.4);
  // The box starts at -16, above the canvas edge at -14, and so covers it. The wheels come after
  // it and stand in front.
  fillRoundRect(ctx, -38, -16, 76, 11, 2, blend(ctx, 0, -16, 0, -6, PLANK_WOOD.light, PLANK_WOOD.dark));
  drawWagonWheel(ctx, -24, -4, 11);
  drawWagonWheel(ctx, 24, -4, 11);
  return true;
};

/** Stands on (x, y). */
function drawBarrel(ctx: Ctx, x: number, y: number): void {
  // The sides bulge halfway to their control points, from 8 to 9.5 at mid height. The hoops are 19
  // wide to match this, so alter them with the curve.
  const staves = [
    [x - 8, y],
    [x - 11, y - 11, x - 8, y - 22],
    [x + 8, y - 22],
    [x + 11, y - 11, x + 8, y],
  ];
  fillOutline(ctx, staves, across(ctx, PLANK_WOOD, x - 9, x + 9));
  for (const hoop of [18, 5]) fillRect(ctx, x - 9.5, y - hoop, 19, 2.2, IRON_BAND);
  fillEllipse(ctx, x, y - 22, 8, 2.6, DARK_WOOD.mid);
}

const barrels: PropPainter = (ctx) => {
  drawBarrel(ctx, -9, 0);
  // The second barrel stands 2 lower and is painted later, so it looks nearer where the two meet.
  drawBarrel(ctx, 9, 2);
  return true;
};

const watertower: PropPainter = (ctx) => {
  // The legs end at -46, inside the tank whose bottom is at -44. Painting the tank afterwards
  // hides the joints.
  const beams = [
    [-14, 0, -10, -46],
    [14, 0, 10, -46],
    [-12, -22, 12, -22],
    [-13, -10, 11, -34],
  ];
  for (const beam of beams) strokeLine(ctx, beam, DARK_WOOD.mid, 3.2);
  fillRoundRect(ctx, -18, -74, 36, 30, 4, across(ctx, PLANK_WOOD, -18, 18));
  for (const x of [-11, -4, 4, 11]) strokeLine(ctx, [x, -74, x, -44], "rgba(70,36,14,0.4)", 0.9);
  for (const y of [-68, -52]) fillRect(ctx, -18, y, 36, 2.4, IRON_BAND);
  // The roof overlaps the tank's top by 2 and juts out 4 on each side, so it has to follow the
  // tank.
  fillPolygon(
    ctx,
    [-22, -72, 0, -90, 22, -72],
    blend(ctx, -22, -90, 22, -72, RUST_ROOF.light, RUST_ROOF.dark),
  );
  return true;
};

// ---------------------------------------------------------------- wind pump

/** The blades about their hub, the first to the right. */
function paintBlades(ctx: Ctx): void {
  for (let k = 0; k < 12; k++) {
    const angle = (k * TAU) / 12;
    const blade = [4 * Math.cos(angle), 4 * Math.sin(angle)];
    // A blade is a triangle from radius 4 to two corners at radius 20. It spans 0.4 radians of the
    // 0.52 between blades, which leaves a narrow gap.
    for (const edge of [angle - 0.2, angle + 0.2]) blade.push(20 * Math.cos(edge), 20 * Math.sin(edge));
    // Colours alternate, so the number of blades must stay even or two of the same colour would
    // meet.
    fillPolygon(ctx, blade, k % 2 === 1 ? "#ffffff" : "#d8433f");
  }
}

const windpump: PropPainter = (ctx) => {
  const beams = [
    [-12, 0, -2, -70],
    [12, 0, 2, -70],
    [-9, -24, 9, -24],
    [-6, -48, 6, -48],
  ];
  for (const beam of beams) strokeLine(ctx, beam, DARK_WOOD.mid, 3);
  fillPolygon(ctx, [2, -74, 31, -82, 28, -75, 31, -68], RUST_ROOF.mid);
  // The hub at (0, -74) is also written in the overlay's frame, so the still and the turning
  // blades share one centre only while both agree.
  inFrame(ctx, [0, -74], () => paintBlades(ctx));
  return true;
};

const windpumpLive: PropOverlay = (ctx, { p }, clock) =>
  inFrame(ctx, [0, -74, 2.4 * clock + p], () => {
    // The frame's angle grows with the clock, and one turn takes TAU / 2.4, about 2.6 units. The
    // blades themselves are the same as in the still picture.
    paintBlades(ctx);
    fillCircle(ctx, 0, 0, 3, IRON_BAND);
  });

// Runs on load, like a plain statement. Only the wind pump has a moving part, and the cactus has
// buckets because its right arm depends on the hue.
registerProps({
  scale: WILDWEST_PROP_SCALES,
  art: { cactus, wagon, watertower, tumbleweed, barrels, windpump },
  live: { windpump: windpumpLive },
  tall: ["cactus", "watertower", "windpump"],
  shadow: {
    cactus: [16, 4.5, 3, 1.2],
    wagon: [40, 7, 3, 1.2],
    watertower: [20, 5, 3, 1.2],
    barrels: [18, 4.5, 2, 1],
    windpump: [16, 4, 3, 1.2],
  },
  buckets: { cactus: 2 },
});
