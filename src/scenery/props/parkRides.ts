/** Big top, bumper cars, big wheel, roller coaster, carousel and duck boats of the amusement park. */
import { TAU } from "../../core/numbers";
import {
  blend,
  down,
  fillBowl,
  fillCircle,
  fillCurve,
  fillEllipse,
  fillPolygon,
  fillRect,
  fillRoundRect,
  frac,
  inClip,
  inFrame,
  linearGradient,
  roundRectPath,
  softGlow,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
  toneBall,
  toneGradient,
  withoutInk,
} from "../kit";
import type { Ctx, PropArtSet, PropOverlay, PropPainter, Tones } from "../types";
import {
  checkeredBar,
  hangingDiscs,
  PARK_CREAM,
  PARK_GOLD,
  PARK_INK,
  PARK_PINK,
  PARK_PURPLE,
  PARK_RED,
  PARK_STEEL,
  PARK_TEAL,
  PARK_WARM_RGB,
  paintBulb,
  paintPennant,
  pennantSpots,
  pointedRoof,
  SKIN,
} from "./parkShapes";

// ---------------------------------------------------------------- the big top

function tentStripe(hue: number): Tones {
  // The tent and its flag both ask here, so they agree on the colour for a given hue: 0.49 gives
  // red, 0.5 gives purple.
  return hue < 0.5 ? PARK_RED : PARK_PURPLE;
}

/**
 * Layers go from back to front: striped wall, doorway, drapes, roof, then trim and mast. The flag
 * and the light in the doorway move, so `flagAndDoorLight` adds them on top.
 */
const circustent: PropPainter = (ctx, hue) => {
  const stripe = tentStripe(hue);
  roundRectPath(ctx, -44, -44, 88, 42, 6);
  inClip(ctx, () => {
    // Ten stripes start at -48 and end at 48.2, a little past the wall on both sides, and the clip
    // trims them. Each is 9.8 wide on a step of 9.6, so the overlap hides seams. The test compares
    // with 0 because `k % 2` is -1 for negative odd `k`.
    for (let k = -5; k < 5; k++) {
      fillRect(ctx, 9.6 * k, -44, 9.8, 42, down(ctx, k % 2 === 0 ? stripe : PARK_CREAM, -44, -2));
    }
    const shade = linearGradient(ctx, -44, 0, 44, 0, [
      [0, "rgba(30,10,50,0.32)"],
      [0.35, "rgba(255,255,255,0.08)"],
      [0.7, "rgba(255,255,255,0)"],
      [1, "rgba(30,10,50,0.36)"],
    ]);
    fillRect(ctx, -44, -44, 88, 42, shade);
  });

  // A curve is a start point followed by pairs of control point and end point. Where both points
  // of a pair are equal, the edge is straight, as on the two door posts. The arch between them
  // peaks at -31, halfway between -24 and the control point's -38.
  const door = [-11, 0, -11, -24, -11, -24, 0, -38, 11, -24, 11, 0, 11, 0];
  fillCurve(ctx, door, blend(ctx, 0, -31, 0, 0, "#3b1e4a", "#1c0f2a"));
  fillEllipse(ctx, 0, -8, 9, 6, "rgba(255,200,110,0.28)");
  const drape = blend(ctx, 0, -27, 0, 0, PARK_GOLD.light, PARK_GOLD.dark);
  // One drape is described for the right side, and a horizontal scale of -1 mirrors it to the
  // left.
  for (const side of [-1, 1]) {
    inFrame(ctx, [0, 0, 0, side, 1], () => {
      fillCurve(ctx, [10, -27, 17, -25, 16, 0, 12, 0, 12, 0, 14.5, -12, 10, -27], drape);
    });
  }

  // Collects the outline of the whole roof while the segments are painted: tip to left rim here,
  // the scalloped rim in the loop, and back to the tip afterwards. The points must stay in this
  // order for the outline to close properly.
  const roof = [0, -100, -28.6, -66, -52, -40];
  for (let k = 0; k < 8; k++) {
    const x = 13 * k - 52;
    const tones = k % 2 === 0 ? stripe : PARK_CREAM;
    // The factor 0.55 pulls the side edges inwards, which gives the roof its hollow slope. The
    // right edge of one segment uses the same numbers as the left edge of the next, so they meet
    // without a gap. For `k` = 0, `x` is -52 and the control point is at -28.6, as in `roof`.
    const gore = [0, -100, 0.55 * x, -66, x, -40, x + 6.5, -33, x + 13, -40, 0.55 * (x + 13), -66, 0, -100];
    fillCurve(ctx, gore, down(ctx, tones, -100, -40, 0.55));
    roof.push(x + 6.5, -33, x + 13, -40);
  }
  roof.push(28.6, -66, 0, -100);
  // One shade runs across all eight segments, so the roof reads as a single round body instead of
  // eight flat strips.
  const shade = blend(
    ctx,
    -52,
    0,
    52,
    0,
    "rgba(30,10,50,0.28)",
    "rgba(255,255,255,0.1)",
    "rgba(30,10,50,0.3)",
  );
  fillCurve(ctx, roof, shade);

  hangingDiscs(ctx, -46, -39, 5.6, 11.5, 9, [PARK_GOLD.dark, PARK_GOLD.mid]);
  // The bulbs use the same start and step as the hanging discs, from -46 to 46, so each sits on
  // the middle of a disc.
  for (let k = 0; k < 9; k++) paintBulb(ctx, 11.5 * k - 46, -35.6, 1.4);
  fillRect(ctx, -1.2, -116, 2.4, 18, PARK_STEEL.mid);
  toneBall(ctx, 0, -117, 2.6, PARK_GOLD);
  return true;
};

const flagAndDoorLight: PropOverlay = (ctx, { hue, p }, clock) => {
  const w = 2.2 * Math.sin(5 * clock + 6 * p);
  // The edge at x = 1 holds still against the mast while the free tip swings 1.4 times as far as
  // the cloth's middle, up to about 3.1 units. Equal neighbouring points keep the mast edge
  // straight.
  const flag = [1, -114, 8, -113 + w, 16, -110 + 1.4 * w, 8, -107 + w, 1, -105, 1, -105, 1, -114];
  fillCurve(ctx, flag, tentStripe(hue).mid);
  strokeSame(ctx, PARK_INK, 0.8);
  softGlow(ctx, "ap|tentdoor", 0, -14, 20, PARK_WARM_RGB, 0.18 + 0.06 * Math.sin(1.6 * clock + p));
};

// ---------------------------------------------------------------- bumper cars

const BUMPER_ARENA = { x: -48, y: -30, w: 96, h: 40 };

/**
 * Paints what stands still: rim, floor, garland and poles. The cars come from `drivingCars`, which
 * reads the same `BUMPER_ARENA`, so a change to the arena moves the floor and the cars together.
 */
const bumpercars: PropPainter = (ctx) => {
  const { x, y, w, h } = BUMPER_ARENA;
  fillRoundRect(
    ctx,
    x - 4,
    y - 4,
    w + 8,
    h + 10,
    14,
    blend(ctx, 0, y - 4, 0, y + h + 6, "#3a3550", "#1d1a2c"),
  );
  // The clip takes the rounded rim that was just filled, so this has to come before the floor
  // replaces the current path. The twelve blocks reach from -50 to 50.8 and lose their corners to
  // the rim's rounding.
  inClip(ctx, () => checkeredBar(ctx, x - 2, y + h + 1, 8.4, 3.4, 12));
  fillRoundRect(ctx, x, y, w, h, 11, toneGradient(ctx, PARK_STEEL, x, y, x + w, y + h));
  inClip(ctx, () => {
    for (let column = 0; column < 12; column++) {
      // Odd columns start one row lower, and every second row is filled, which makes the
      // checkerboard. Twelve columns and five rows of 8 units cover the 96 by 40 floor exactly.
      for (let row = column % 2; row < 5; row += 2) {
        fillRect(ctx, x + 8 * column, y + 8 * row, 8, 8, "rgba(255,255,255,0.12)");
      }
    }
  });

  // Start, control and end point of the rope. The ends lie just below the tops of the two rear
  // poles, and the lowest point is at -56.
  const garland = [-44, -60, 0, -52, 44, -60];
  strokeCurve(ctx, garland, "rgba(60,40,90,0.55)", 0.8);
  const colors = [PARK_RED, PARK_GOLD, PARK_TEAL, PARK_PINK];
  // Nine pennants share four colours, so the ninth is red again, like the first.
  pennantSpots(garland).forEach(([px, py], i) => {
    paintPennant(ctx, px, py, 2.4, 5, 0, colors[i % 4].mid);
  });
  for (const [px, py] of [
    [x + 4, y + 2],
    [x + w - 4, y + 2],
    [x + 4, y + h - 2],
    [x + w - 4, y + h - 2],
  ]) {
    fillRect(ctx, px - 1.2, py - 34, 2.4, 34, PARK_STEEL.dark);
    toneBall(ctx, px, py - 35, 2.6, PARK_GOLD);
    paintBulb(ctx, px, py - 35, 1.4);
  }
  return true;
};

/** `facing` is 1 to the right, -1 to the left. */
function paintBumperCar(ctx: Ctx, x: number, y: number, tones: Tones, facing: number): void {
  // The dark ellipse is larger and lower than the body, so it shows around it as the rubber
  // bumper.
  fillEllipse(ctx, x, y + 1.6, 9.6, 4.4, "#1d1a2c");
  fillEllipse(ctx, x, y - 1, 8.4, 4.8, tones.mid);
  // `strokeSame` outlines the path left by the previous fill, so nothing that draws may come
  // between the two calls.
  strokeSame(ctx, PARK_INK, 0.7);
  fillEllipse(ctx, x - 2, y - 2.6, 4.4, 2, tones.light);
  // The driver's head sits 1.2 behind the car's middle and the rod stands 4 ahead of it; `facing`
  // swaps both sides at once.
  fillCircle(ctx, x - 1.2 * facing, y - 5.4, 2.6, SKIN);
  strokeLine(ctx, [x + 4 * facing, y - 2, x + 4 * facing, y - 16], "rgba(90,96,120,0.9)", 0.9);
}

function paintBumpSpark(ctx: Ctx, x: number, y: number, clock: number): void {
  for (let k = 0; k < 4; k++) {
    // Four rays about a quarter turn apart spin together around the point of contact.
    const angle = 1.57 * k + 9 * clock;
    const ray = [x, y, x + 4.5 * Math.cos(angle), y + 4.5 * Math.sin(angle)];
    strokeLine(ctx, ray, "rgba(255,240,150,0.95)", 1.2);
  }
}

const CAR_COLORS = [PARK_RED, PARK_TEAL, PARK_GOLD, PARK_PINK];

const drivingCars: PropOverlay = (ctx, { p }, clock) => {
  const { x, y, w, h } = BUMPER_ARENA;
  const cars = CAR_COLORS.map((tones, k) => {
    // Each car has its own speed, from 0.6 to 0.99, and its own starting angle, so the group
    // doesn't move in step. The car's x stays within 37.7 of the middle. With a bumper of half
    // width 9.6 that comes to 47.3, just inside the arena's 48. `facing` follows the main sweep:
    // the cosine falls while the sine is positive, so the car then looks left.
    const a = clock * (0.6 + 0.13 * k) + 1.7 * k + 6 * p;
    return {
      tones,
      x: x + w / 2 + 0.33 * w * Math.cos(a) + 6 * Math.sin(2.3 * a + k),
      y: y + h / 2 + 0.26 * h * Math.sin(1.3 * a),
      facing: Math.sin(a) > 0 ? -1 : 1,
    };
  });
  // A lower car is nearer to the viewer and has to be painted later. `map` made a fresh array, so
  // sorting leaves `CAR_COLORS` in its order.
  cars.sort((a, b) => a.y - b.y);
  for (const car of cars) paintBumperCar(ctx, car.x, car.y, car.tones, car.facing);
  for (let i = 0; i < cars.length; i++) {
    // Stopping at `j < i` visits each pair once and never compares a car with itself.
    for (let j = 0; j < i; j++) {
      const dx = cars[i].x - cars[j].x;
      const dy = cars[i].y - cars[j].y;
      // Compares squared distances, which saves a square root. With a gap of 12 across and 8 down,
      // 144 + 64 = 208 is under 256, so the pair sparks; at 16 units or more it doesn't.
      if (dx * dx + dy * dy >= 16 * 16) continue;
      paintBumpSpark(ctx, cars[j].x + dx / 2, cars[j].y + dy / 2 - 3, clock);
    }
  }
};

// ---------------------------------------------------------------- the big wheel

const WHEEL_FRAME = { cx: 0, cy: -62, r: 42 };
/**
 * `turningWheel` sets the cabins an eighth of a turn apart, so the list has to keep eight entries.
 * Neighbours differ in colour, also where the last entry meets the first.
 */
const WHEEL_CABIN_PALETTES = [
  PARK_RED,
  PARK_TEAL,
  PARK_GOLD,
  PARK_PINK,
  PARK_PURPLE,
  PARK_RED,
  PARK_TEAL,
  PARK_GOLD,
];

/**
 * Holds the legs and the base. The rim, spokes, lamps and cabins turn, so they are painted by
 * `turningWheel` around the same `WHEEL_FRAME`.
 */
const ferriswheel: PropPainter = (ctx) => {
  const { cx, cy, r } = WHEEL_FRAME;
  strokeEllipse(ctx, cx, cy, r, r, "rgba(46,196,220,0.35)", 2);
  // The wide dark stroke goes first and the narrow bright one over it, which leaves a dark edge on
  // both sides of each leg.
  for (const [width, paint] of [
    [5, PARK_TEAL.dark],
    [2.6, PARK_TEAL.mid],
  ] as const) {
    strokeLine(ctx, [-24, -5, cx, cy, 24, -5], paint, width, "round");
  }
  strokeLine(ctx, [-15, -28, 15, -28], PARK_TEAL.dark, 1.4);
  fillRoundRect(ctx, -30, -7, 60, 9, 3, blend(ctx, 0, -7, 0, 2, PARK_CREAM.light, PARK_CREAM.dark));
  // Eight blocks of 7.5 fill the base's 60 units; the clip keeps them inside its rounded corners.
  inClip(ctx, () => checkeredBar(ctx, -30, -1, 7.5, 3, 8));
  return true;
};

/**
 * `x` and `y` are the point on the rim where the cabin hangs. The cabin reaches down from there,
 * and its floor bows to 13 below that point.
 */
function paintCabin(ctx: Ctx, x: number, y: number, tones: Tones): void {
  strokeLine(ctx, [x, y, x, y + 4], PARK_STEEL.dark, 1);
  const body = [
    x - 6,
    y + 4,
    x + 6,
    y + 4,
    x + 6,
    y + 4,
    x + 5,
    y + 12,
    x + 5,
    y + 12,
    x,
    y + 14,
    x - 5,
    y + 12,
  ];
  fillCurve(ctx, [...body, x - 6, y + 4, x - 6, y + 4], tones.mid);
  strokeSame(ctx, PARK_INK, 0.7);
  fillRect(ctx, x - 5, y + 4, 10, 2, tones.light);
}

const turningWheel: PropOverlay = (ctx, { p }, clock) => {
  const { cx, cy, r } = WHEEL_FRAME;
  // Spokes, lamps and cabins all take their angle from `turn`, so they stay fixed to each other as
  // the wheel goes round.
  const turn = 0.35 * clock + p;
  strokeEllipse(ctx, cx, cy, r, r, PARK_TEAL.dark, 3.6);
  strokeEllipse(ctx, cx, cy, r, r, PARK_TEAL.light, 1.6);

  // The inner ring and all sixteen spokes are gathered in one path and stroked once. Each `moveTo`
  // starts a new piece at the hub; without it, lines would join the end of one spoke to the next.
  ctx.beginPath();
  ctx.arc(cx, cy, 0.55 * r, 0, TAU);
  for (let k = 0; k < 16; k++) {
    const angle = turn + (k * TAU) / 16;
    ctx.moveTo(cx, cy);
    ctx.lineTo(cx + r * Math.cos(angle), cy + r * Math.sin(angle));
  }
  strokeSame(ctx, "rgba(18,122,146,0.85)", 1);

  // The lit group advances six times per unit of clock. At clock 0.5 and `p` 0 the value is 3, so
  // lamps 3, 7, 11 and 15 shine. The half step in their angle puts the lamps between the spokes.
  const lit = Math.floor(6 * clock + 7 * p) % 4;
  for (let k = 0; k < 16; k++) {
    const angle = turn + ((k + 0.5) * TAU) / 16;
    const x = cx + r * Math.cos(angle);
    const y = cy + r * Math.sin(angle);
    if (k % 4 === lit) fillCircle(ctx, x, y, 1.7, "#fffbe0");
    else fillCircle(ctx, x, y, 1.1, "rgba(255,214,110,0.55)");
  }

  WHEEL_CABIN_PALETTES.forEach((tones, k) => {
    const angle = turn + (k * TAU) / 8;
    // The rotation goes into the cabin's position alone, so cabins stay upright wherever they are
    // on the rim.
    paintCabin(ctx, cx + r * Math.cos(angle), cy + r * Math.sin(angle), tones);
  });
  // The hub comes last to cover the point where the spokes meet.
  toneBall(ctx, cx, cy, 5, PARK_GOLD);
};

// ---------------------------------------------------------------- the roller coaster

/** The track's point at `u` (0..1): a climb, a drop, a loop and the way back to the station. */
function coasterPath(u: number): [x: number, y: number] {
  // Each stretch of `u` is rescaled to its own `t` from 0 to 1. The climb and the drop share the
  // point (-28, -60) at 0.3, and the loop and the way back share (22, -12) at 0.8, so a change to
  // one end needs the same change to its neighbour.
  if (u < 0.3) {
    const t = u / 0.3;
    // A quarter of a sine wave makes the climb steep at first and level at the top.
    return [-58 + 30 * t, -10 - 50 * Math.sin((t * Math.PI) / 2)];
  }
  if (u < 0.45) {
    const t = (u - 0.3) / 0.15;
    return [-28 + 20 * t, -60 + 48 * t];
  }
  if (u < 0.8) {
    const t = (u - 0.45) / 0.35;
    // One full turn of sine and cosine draws the loop, while `10 * t` shifts it to the right so
    // that it leaves 10 units from where it began. It starts and ends at its lowest height, -12,
    // and reaches -52 halfway.
    return [12 + 16 * Math.sin(TAU * t) + 10 * t, -32 + 20 * Math.cos(TAU * t)];
  }
  const t = (u - 0.8) / 0.2;
  return [22 + 36 * t, -12 + 2 * t];
}

const rollercoaster: PropPainter = (ctx) => {
  for (let k = 0; k <= 12; k++) {
    const [x, y] = coasterPath(k / 12);
    if (y > -8) continue;
    // Supports run from the ground to just under the track, and are painted first so that the
    // track covers their tops.
    strokeLine(ctx, [x, y + 2, x, 0], PARK_STEEL.dark, 2.4, "round");
    strokeLine(ctx, [x - 3, y / 2, x + 3, y / 2 - 4], PARK_STEEL.mid, 1);
  }
  // Eighty short straight pieces stand in for the curve; `flat` turns the points into the plain x,
  // y list that `strokeLine` takes.
  const track = Array.from({ length: 81 }, (_, k) => coasterPath(k / 80)).flat();
  // Three strokes along the same points, each narrower and lighter than the one before, make the
  // rail look round.
  strokeLine(ctx, track, PARK_RED.dark, 6.4, "round");
  strokeLine(ctx, track, PARK_RED.mid, 3.6, "round");
  strokeLine(ctx, track, PARK_RED.light, 1.2, "round");

  // The station stands over the track's end at x = 58, and hides it.
  fillRoundRect(ctx, 44, -20, 20, 20, 3, blend(ctx, 0, -20, 0, 0, PARK_GOLD.light, PARK_GOLD.dark));
  fillRect(ctx, 49, -14, 10, 14, "#3a2a52");
  checkeredBar(ctx, 44, -24, 5, 4, 4);
  return true;
};

const train: PropOverlay = (ctx, { p }, clock) => {
  const lead = frac(0.16 * clock + p);
  const cars = [PARK_RED, PARK_GOLD, PARK_TEAL];
  // Runs from the last car to the first, so the leading car overlaps those behind it.
  for (let j = 2; j >= 0; j--) {
    // Cars follow at steps of 0.025 along the track. Just after a restart the rear ones would get
    // a negative position, so they wait at the start: a lead of 0.04 gives 0.04, 0.015 and 0.
    const [x, y] = coasterPath(Math.min(0.999, Math.max(0, lead - 0.025 * j)));
    toneBall(ctx, x, y - 3, 3.6, cars[j]);
    fillCircle(ctx, x, y - 7, 1.8, SKIN);
  }
};

// ---------------------------------------------------------------- the carousel

function paintCentrePole(ctx: Ctx, top: number): void {
  // The height is worked out from `top` so that the pole ends at -4 on the platform for both
  // callers: a top of -54 gives 50 units.
  fillRect(ctx, -5, top, 10, -4 - top, blend(ctx, -5, 0, 5, 0, PARK_GOLD.light, PARK_GOLD.dark));
}

/**
 * The pole painted here is painted again by `turningHorses`, since horses on the far side have to
 * disappear behind it.
 */
const carousel: PropPainter = (ctx) => {
  fillBowl(ctx, 0, -1, 34, 6, PARK_GOLD.mid);
  fillEllipse(ctx, 0, -4, 34, 9, blend(ctx, 0, -13, 0, 5, PARK_CREAM.light, PARK_CREAM.dark));
  paintCentrePole(ctx, -54);
  const [red, cream] = [PARK_RED, PARK_CREAM].map(({ light, mid }) => blend(ctx, 0, -80, 0, -54, light, mid));
  pointedRoof(ctx, -80, -54, 7.6, 10, [red, cream]);
  // The first disc is centred on the first roof segment, at -38 + 3.8 = -34.2, and its radius is
  // half a segment, so the discs touch along the rim.
  hangingDiscs(ctx, -34.2, -54, 3.8, 7.6, 10, [PARK_GOLD.mid, PARK_RED.dark]);
  for (let k = 0; k < 10; k++) paintBulb(ctx, 7.6 * k - 34.2, -50.5, 1.1);
  toneBall(ctx, 0, -82, 3, PARK_GOLD);
  return true;
};

const HORSE_COLORS = [PARK_CREAM, PARK_PINK, PARK_TEAL, PARK_GOLD];

/** Looks right; the saddle's middle is at the origin. */
function paintHorse(ctx: Ctx, { mid, dark }: Tones): void {
  // Tail and legs go first, so the body hides where they join it.
  strokeCurve(ctx, [-7, -1, -12, -3, -11, 4], dark, 2.2, "round");
  for (const x of [-6, 4]) fillRect(ctx, x, 3, 2, 5, dark);
  fillEllipse(ctx, 0, 0, 8, 4.4, mid);
  strokeSame(ctx, PARK_INK, 0.8);
  fillPolygon(ctx, [5, -2, 9, -9, 10.4, -11.6, 12, -8.6, 16, -5.4, 14.6, -3.6, 11, -5, 8, 0], mid);
  strokeSame(ctx, PARK_INK, 0.8);
  strokeLine(ctx, [4.6, -3.4, 8.8, -10], dark, 1.8, "round");
  fillRect(ctx, -3, -4.6, 6, 2.6, PARK_RED.mid);
}

const turningHorses: PropOverlay = (ctx, { p }, clock) => {
  const horses = HORSE_COLORS.map((tones, k) => {
    const angle = 0.8 * clock + p + (k * TAU) / 4;
    // `depth` runs from -1 at the back to 1 at the front. It decides the painting order, the size
    // and the direction of each horse.
    return { tones, k, x: 26 * Math.cos(angle), depth: Math.sin(angle) };
  });
  horses.sort((a, b) => a.depth - b.depth);
  // Far horses come first, then the pole, then near horses. With four horses a quarter turn apart
  // there is at least one with a positive depth at any angle, so the pole is painted once in each
  // frame.
  let isPoleHidden = true;
  for (const { tones, k, x, depth } of horses) {
    const isNear = depth > 0;
    if (isNear && isPoleHidden) {
      // Begins at -49.5 instead of -54, below the discs that hang from the roof's rim, so the
      // repainted pole doesn't cover them.
      paintCentrePole(ctx, -49.5);
      isPoleHidden = false;
    }
    strokeLine(ctx, [x, -52, x, -8], PARK_GOLD.mid, 1.2);
    // The near side runs to the left.
    const scale = 0.8 + 0.1 * (depth + 1);
    // Each horse bobs 4 units up and down, 1.6 radians out of step with the next. Its size grows
    // from 0.8 at the back to 1 at the front.
    const y = -26 + 4 * Math.sin(2.4 * clock + 1.6 * k);
    inFrame(ctx, [x, y, 0, isNear ? -scale : scale], () => paintHorse(ctx, tones));
  }
};

// ---------------------------------------------------------------- duck boats

const duckboats: PropPainter = (ctx, _hue, _worldId, pass) => {
  // The still part is just two pale patches on the water; the boats themselves are drawn by
  // `pedalBoats`.
  withoutInk(ctx, pass, () => {
    fillEllipse(ctx, -12, 1, 14, 4.4, "rgba(255,255,255,0.16)");
    fillEllipse(ctx, 10, 6, 14, 4.4, "rgba(255,255,255,0.16)");
  });
  return true;
};

const pedalBoats: PropOverlay = (ctx, { p }, clock) => {
  for (let j = 0; j < 2; j++) {
    const x = -12 + 22 * j + 4 * Math.sin(0.5 * clock + 2 * j + 4 * p);
    const y = -4 + 5 * j + 0.8 * Math.sin(1.4 * clock + j);
    // Each ripple widens from 10 to 18 while its opacity falls from 0.45 to nothing, so the jump
    // back to the start can't be seen. The second boat runs half a cycle apart from the first.
    const w = frac(0.5 * clock + 0.5 * j + p);
    strokeEllipse(ctx, x, y + 4, 10 + 8 * w, 3 + 2 * w, `rgba(255,255,255,${0.45 * (1 - w)})`, 1);
    fillEllipse(ctx, x, y, 10, 5, PARK_GOLD.mid);
    strokeSame(ctx, PARK_INK, 0.8);
    fillEllipse(ctx, x - 2, y - 1.6, 5, 2, PARK_GOLD.light);
    fillRoundRect(ctx, x - 5, y - 6, 6, 4, 1.5, j === 0 ? PARK_TEAL.mid : PARK_PINK.mid);
    toneBall(ctx, x + 8, y - 8, 4, PARK_GOLD);
    fillPolygon(ctx, [x + 11.5, y - 8.5, x + 15, y - 7.4, x + 11.5, y - 6.4], "#ff9f1c");
    fillCircle(ctx, x + 9.2, y - 9.2, 0.8, "#241a4f");
  }
};

/**
 * Painters and overlays are paired by key, so a renamed prop needs the same new name in `art` and
 * in `live`.
 */
export const PARK_RIDES: PropArtSet = {
  art: { circustent, bumpercars, ferriswheel, rollercoaster, carousel, duckboats },
  live: {
    circustent: flagAndDoorLight,
    bumpercars: drivingCars,
    ferriswheel: turningWheel,
    rollercoaster: train,
    carousel: turningHorses,
    duckboats: pedalBoats,
  },
};
