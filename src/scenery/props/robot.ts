/** The robot factory: machines of steel and gunmetal that run on glowing energy. */
import {
  across,
  ballGradient,
  blend,
  faded,
  fillCircle,
  fillDots,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  fillRoundRect,
  frac,
  glowing,
  inClip,
  inFrame,
  linearGradient,
  memoByKey,
  outlinePath,
  radialGradient,
  registerProps,
  roundRectPath,
  shadedBall,
  softGlow,
  strokeBracing,
  strokeEllipse,
  strokeLine,
  strokeOutline,
  strokeSame,
  toneGradient,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter, Tones } from "../types";

/**
 * Adds a fourth tone below `dark`, used for the far edge of round metal.
 */
interface Metal extends Tones {
  deep: string;
}

/**
 * `core` is the near white at the heart of a tube. `rgb` holds bare numbers because `softGlow`
 * takes the opacity as a separate argument.
 */
interface Energy extends Metal {
  core: string;
  /** For `softGlow`. */
  rgb: string;
}

/**
 * Carries an extra `hi` tone for the deck and the rocket's window. It has no type annotation
 * because `Metal` has no such field and would reject it.
 */
const ROBOT_STEEL = { hi: "#f4f7fb", light: "#dde3ec", mid: "#b3bccb", dark: "#7c8698", deep: "#555e70" };
const ROBOT_GUNMETAL: Metal = { light: "#7d889c", mid: "#566074", dark: "#394152", deep: "#232834" };
const HAZARD_AMBER: Metal = { light: "#ffe79a", mid: "#ffb020", dark: "#c47506", deep: "#7e4604" };
const HAZARD_DARK = "#2a2f3a";
/**
 * The `rgb` numbers are the `mid` colour #59ffe0 in decimal, so halo and tube have the same hue.
 */
const ENERGY_TEAL: Energy = {
  core: "#f0fffc",
  light: "#a8fff0",
  mid: "#59ffe0",
  dark: "#18b8a6",
  deep: "#0b6c69",
  rgb: "89,255,224",
};
const ENERGY_GOLD: Energy = {
  core: "#fffbe8",
  light: "#ffe79a",
  mid: "#ffc233",
  dark: "#d98a0a",
  deep: "#8a4f06",
  rgb: "255,190,70",
};
const LUNAR_ROCK: Tones = { light: "#f4f5fd", mid: "#c3c6df", dark: "#7c80a2" };
const ROCKET_RED: Tones = { light: "#ff9a8a", mid: "#ef4f45", dark: "#9c2530" };
const ROCKET_BLUE: Tones = { light: "#9ee8ff", mid: "#2fa8e0", dark: "#155b8e" };
const ROBOT_INK = "rgba(4,4,20,0.8)";

/**
 * Hands out the shared objects themselves, not copies; `energycellLive` relies on that when it
 * compares the result with `===`.
 */
function energyFor(hue: number): Energy {
  return hue < 0.5 ? ENERGY_TEAL : ENERGY_GOLD;
}

// ---------------------------------------------------------------- parts of machines

/** A rounded wall of gunmetal between two x. */
function gunmetal(ctx: Ctx, x0: number, x1: number): CanvasGradient {
  const { light, mid, deep } = ROBOT_GUNMETAL;
  // `deep` takes the place of `dark`, which makes the right edge turn away more strongly than the
  // plain tones would.
  return toneGradient(ctx, { light, mid, dark: deep }, x0, 0, x1, 0, 0.3);
}

/** A glowing tube between two x, brightest at `coreAt` of its width. */
function energyTube(ctx: Ctx, energy: Energy, x0: number, x1: number, lightAt: number, coreAt: number) {
  // Callers keep `lightAt` below `coreAt` and `coreAt` below 0.72, so the tones run dark, light,
  // core, mid, deep from left to right.
  return linearGradient(ctx, x0, 0, x1, 0, [
    [0, energy.dark],
    [lightAt, energy.light],
    [coreAt, energy.core],
    [0.72, energy.mid],
    [1, energy.deep],
  ]);
}

function metalBar(ctx: Ctx, x: number, y: number, w: number, h: number, metal: Tones, radius = 2): void {
  // The highlight sits at 0.22 of the width, so bars of different sizes all seem lit from the
  // left.
  const shine = linearGradient(ctx, x, 0, x + w, 0, [
    [0, metal.mid],
    [0.22, metal.light],
    [0.55, metal.mid],
    [1, metal.dark],
  ]);
  fillRoundRect(ctx, x, y, w, h, radius, shine);
}

/** Around the axis x = 0. */
function steelBand(ctx: Ctx, y: number, w: number, h: number): void {
  const x = -w / 2;
  // A radius of almost half the height gives the band nearly round ends.
  metalBar(ctx, x, y, w, h, ROBOT_STEEL, h / 2.2);
  fillRect(ctx, x + 2, y + 0.8, w - 4, 0.9, "rgba(255,255,255,0.55)");
  fillRect(ctx, x + 1.5, y + h - 1.4, w - 3, 1, "rgba(20,24,40,0.28)");
}

function hazardStripe(ctx: Ctx, x: number, y: number, w: number, h: number, stripe: number): void {
  // Sets the path for the clip and limits the corner radius to half the height: a strip 2.2 high
  // gets 1.1, not 1.5.
  roundRectPath(ctx, x, y, w, h, Math.min(1.5, h / 2));
  inClip(ctx, () => {
    fillRect(ctx, x, y, w, h, HAZARD_AMBER.mid);
    // Starts one height to the left of the strip and runs past its right end, because each stripe
    // leans sideways by the strip's height. The clip cuts off the surplus. The step of two stripe
    // widths leaves amber gaps as wide as the dark stripes.
    for (let s = x - h; s < x + w + h; s += 2 * stripe) {
      fillPolygon(ctx, [s, y + h, s + stripe, y + h, s + stripe + h, y, s + h, y], HAZARD_DARK);
    }
    fillRect(ctx, x, y, w, Math.max(0.6, 0.25 * h), "rgba(255,255,255,0.28)");
  });
}

function hazardRing(ctx: Ctx, y: number, rx: number, ry: number, width: number, dash: number): void {
  strokeEllipse(ctx, 0, y, rx, ry, HAZARD_AMBER.mid, width);
  // Dashes go over the solid amber ring on the same path, so amber shows in the gaps. The dash
  // pattern stays in the context until it is reset, and without the empty list later lines would
  // come out dashed too.
  ctx.setLineDash([dash, dash]);
  strokeSame(ctx, HAZARD_DARK, width);
  ctx.setLineDash([]);
}

function rivet(ctx: Ctx, x: number, y: number, r = 0.9): void {
  // No disc of metal is drawn: a shadow to the lower right and a glint to the upper left are
  // enough, and the surface beneath shows through.
  fillCircle(ctx, x + 0.3, y + 0.3, r, "rgba(20,24,40,0.45)");
  fillCircle(ctx, x - 0.2, y - 0.2, 0.55 * r, "rgba(255,255,255,0.7)");
}

/** The wall under a round deck centred at (0, y). */
function fillDeckWall(ctx: Ctx, y: number, rx: number, ry: number, depth: number): void {
  // The path has a straight top, vertical sides and the lower half of an ellipse as its bottom.
  // The straight top would be visible on its own, so callers paint the deck's ellipse over it
  // afterwards.
  ctx.fillStyle = gunmetal(ctx, -rx, rx);
  ctx.beginPath();
  ctx.moveTo(-rx, y);
  ctx.lineTo(rx, y);
  // Angles from 0 to π pass through the lower half because y grows downwards. The arc begins at
  // the right, and the canvas joins it to the last point with a straight line, which forms the
  // right side.
  ctx.ellipse(0, y + depth, rx, ry, 0, 0, Math.PI);
  ctx.fill();
}

/** A glass of energy on the ground, filled up to `level` (0..1). */
function energyCanister(
  ctx: Ctx,
  cx: number,
  w: number,
  h: number,
  level: number,
  energy: Energy,
  blur: number,
  hazard: boolean,
): void {
  // Everything is measured from the ground at y = 0. With `w` 11 and `h` 21 the caps are 5 high,
  // the glass runs from -16.5 to -4.5, and a level of 0.5 puts the surface at -10.5.
  const x = cx - w / 2;
  // Small canisters keep caps of at least 5; from a height of about 28 upwards the caps grow with
  // it.
  const cap = Math.max(5, 0.18 * h);
  const glassX = x + 1.2;
  const glassW = w - 2.4;
  // The half unit here and in `top` pushes the glass a little under both caps, so no gap opens
  // between them.
  const bottom = 0.5 - cap;
  const top = cap - h - 0.5;
  const depth = bottom - top;
  const glass = linearGradient(ctx, glassX, 0, glassX + glassW, 0, [
    [0, "#445166"],
    [0.3, "#66758c"],
    [1, "#2a3240"],
  ]);
  fillRect(ctx, glassX, top, glassW, depth, glass);
  const surface = bottom - depth * level;
  // The fluid alone is drawn inside the glow, so light spreads from the filled part and not from
  // the empty glass.
  glowing(ctx, energy.mid, blur, () => {
    const fluid = energyTube(ctx, energy, glassX, glassX + glassW, 0.26, 0.46);
    fillRect(ctx, glassX, surface, glassW, bottom - surface, fluid);
  });
  fillRect(ctx, glassX, surface, glassW, 0.9, "rgba(255,255,255,0.9)");
  // Marks at a quarter, a half and three quarters of the glass, independent of the level.
  for (const part of [0.25, 0.5, 0.75]) {
    fillRect(ctx, glassX + glassW - 2.6, bottom - depth * part, 1.8, 0.7, "rgba(255,255,255,0.55)");
  }
  fillRoundRect(ctx, glassX + 1, top + 1.2, 1.4, depth - 2.4, 0.7, "rgba(255,255,255,0.6)");

  // The caps follow the glass and the fluid to cover their ends and any glow that falls on them.
  metalBar(ctx, x, bottom - 0.5, w, cap, ROBOT_GUNMETAL, 2.2);
  metalBar(ctx, x, -h, w, cap, ROBOT_GUNMETAL, 2.2);
  fillRect(ctx, x + 1.5, 0.9 - h, w - 3, 0.9, "rgba(255,255,255,0.25)");
  fillRect(ctx, x + 1, bottom + 0.1, w - 2, 0.8, "rgba(10,12,20,0.35)");
  fillRect(ctx, x + 1, top - 0.9, w - 2, 0.8, "rgba(10,12,20,0.35)");
  if (hazard) hazardStripe(ctx, x + 1.4, bottom + 1.8, w - 2.8, 2.2, 2);
  metalBar(ctx, cx - 0.19 * w, -h - 3.2, 0.38 * w, 3.8, HAZARD_AMBER, 1.2);
}

// ---------------------------------------------------------------- power pylon

const BOLT = [0.4, -14, -1, -17, 1.8, -21, -1, -25, 1.8, -29, -1, -33, 1.8, -37, -1, -41, 1.8, -45];

/**
 * Built from the ground up: plinth, struts, tube, bands, dome and orb. `powerpylonLive` adds the
 * moving pulse and the orb's halo at the same coordinates.
 */
const powerpylon: PropPainter = (ctx) => {
  // In an outline, a row of two numbers is a straight step to a point, and a row of four is a
  // control point followed by an end point. The last row curves back to the first point, so the
  // front edge bulges forward.
  const plinth = [
    [-14, 0],
    [-14, -5],
    [-10, -10],
    [10, -10],
    [14, -5],
    [14, 0],
    [0, 3, -14, 0],
  ];
  fillOutline(ctx, plinth, gunmetal(ctx, -14, 14));
  strokeLine(ctx, [-13.4, -5, -9.6, -9.4, 9.6, -9.4, 13.4, -5], "rgba(255,255,255,0.18)", 1.2);
  hazardStripe(ctx, -12, -4.6, 24, 3, 2.6);
  const { light, mid, deep } = ROBOT_STEEL;
  // The struts mirror each other in shape but not in shade: the left one brightens inwards and the
  // right one darkens outwards, which keeps the light on the left.
  fillOutline(
    ctx,
    [
      [-12, -10],
      [-11, -20, -7, -30],
      [-7, -10],
    ],
    blend(ctx, -12, 0, -7, 0, mid, light),
  );
  fillOutline(
    ctx,
    [
      [12, -10],
      [11, -20, 7, -30],
      [7, -10],
    ],
    blend(ctx, 7, 0, 12, 0, mid, deep),
  );
  for (const x of [-9.5, 9.5]) rivet(ctx, x, -13.5, 0.8);

  glowing(ctx, ENERGY_TEAL.mid, 16, () => {
    fillRoundRect(ctx, -5.5, -50, 11, 37, 3, energyTube(ctx, ENERGY_TEAL, -5.5, 5.5, 0.28, 0.5));
  });
  strokeLine(ctx, BOLT, "rgba(255,255,255,0.85)", 1, "round");
  fillRect(ctx, -4.2, -47, 1.6, 31, "rgba(255,255,255,0.7)");
  fillRect(ctx, 2.6, -45, 0.9, 10, "rgba(255,255,255,0.3)");
  // The lowest and highest bands cover the ends of the glowing tube at -13 and -50, so they have
  // to come after it.
  steelBand(ctx, -14, 17, 5);
  steelBand(ctx, -33, 15, 4);
  steelBand(ctx, -53, 17, 5);

  const dome = ballGradient(ctx, 0, -56, 8, ROBOT_GUNMETAL.light, ROBOT_GUNMETAL.mid, ROBOT_GUNMETAL.deep);
  fillOutline(
    ctx,
    [
      [-7.5, -53],
      [-7, -61, 0, -61],
      [7, -61, 7.5, -53],
    ],
    dome,
  );
  fillEllipse(ctx, -2.6, -58.2, 2.2, 1, "rgba(255,255,255,0.35)", -0.4);
  fillRect(ctx, -1, -65, 2, 4.5, ROBOT_STEEL.dark);
  glowing(ctx, ENERGY_TEAL.mid, 14, () => {
    shadedBall(ctx, 0, -66.5, 3.4, ENERGY_TEAL.core, ENERGY_TEAL.mid, ENERGY_TEAL.dark);
  });
  fillCircle(ctx, -1.1, -67.6, 1, "rgba(255,255,255,0.9)");
  return true;
};

/** A pulse climbs the core; the orb flares as it arrives. */
const powerpylonLive: PropOverlay = (ctx, { p }, clock) => {
  // One `rise` from 0 to 1 times both the pulse and the orb's flare, which keeps them together.
  const rise = frac(0.55 * clock + 0.16 * p);
  // The gradient runs sideways and doesn't depend on the pulse's height, so one stored copy serves
  // all frames.
  const pulse = memoByKey("rf|pulse", () =>
    blend(ctx, -5, 0, 5, 0, "rgba(160,255,240,0)", "rgba(255,255,255,1)", "rgba(160,255,240,0)"),
  );
  // The sine is 0 at both ends of the climb, so the pulse is invisible when it jumps from the top
  // back to the bottom.
  faded(ctx, 0.85 * Math.sin(Math.PI * rise), () => {
    fillRoundRect(ctx, -5, -18 - 29 * rise, 10, 4, 2, pulse);
  });
  // Zero until `rise` passes 0.85, then up to 1 at the end: 0.94 gives 0.6. With everything at its
  // peak, the halo's opacity stays at or below 0.65.
  const flare = Math.max(0, (rise - 0.85) / 0.15);
  const alpha = 0.22 + 0.08 * Math.sin(2.2 * clock + p) + 0.35 * flare;
  softGlow(ctx, "rf|pylon-orb", 0, -66.5, 13, ENERGY_TEAL.rgb, alpha);
};

// ---------------------------------------------------------------- lift platform

const DECK = { y: -11, rx: 25, ry: 10.5 };

/** Lamps on the front of the deck's wall, from right to left. */
const DECK_LAMPS = [0.7, 1.25, 1.9, 2.45].map((angle) => [
  24 * Math.cos(angle),
  DECK.y + DECK.ry * Math.sin(angle) + 5.4,
]);

const liftplatform: PropPainter = (ctx) => {
  const { y, rx, ry } = DECK;
  // The feet go first, and the wall then hides their upper parts.
  for (const x of [-18, -6, 6, 18]) {
    const foot = blend(ctx, x - 2.5, 0, x + 2.5, 0, ROBOT_GUNMETAL.light, ROBOT_GUNMETAL.deep);
    fillRoundRect(ctx, x - 2.5, -4, 5, 4.5, 1, foot);
  }
  fillDeckWall(ctx, y, rx, ry, 7);
  // The angles lie between 0 and π, which is the front half of the deck's edge, as y grows
  // downwards. Vents are moved down by 2.6 to lie on the wall instead of the rim.
  for (const angle of [0.55, 0.95, 1.35, 1.75, 2.15, 2.55]) {
    const ventX = 23.5 * Math.cos(angle);
    const ventY = y + ry * Math.sin(angle) + 2.6;
    fillRoundRect(ctx, ventX - 1.8, ventY - 1.1, 3.6, 2.2, 1.1, "rgba(10,12,22,0.5)");
  }
  const { hi, light, dark } = ROBOT_STEEL;
  // Covers the straight top of the wall, so it has to follow `fillDeckWall`.
  fillEllipse(ctx, 0, y, rx, ry, ballGradient(ctx, -6, -14, 27, hi, light, dark));
  hazardRing(ctx, y, 21, 7.9, 3.2, 3.2);
  // A thin arc along the far edge of the ring, slightly raised, makes the painted stripe catch the
  // light.
  strokeEllipse(ctx, 0, y - 0.6, 21, 7.9, "rgba(255,255,255,0.35)", 0.8, 1.05 * Math.PI, 1.7 * Math.PI);
  const pad = ballGradient(ctx, -2, -13, 14, ROBOT_GUNMETAL.light, ROBOT_GUNMETAL.mid, ROBOT_GUNMETAL.dark);
  fillEllipse(ctx, 0, y, 13, 5.4, pad);
  glowing(ctx, ENERGY_TEAL.mid, 12, () => {
    strokeEllipse(ctx, 0, y, 9.5, 3.8, ENERGY_TEAL.light, 1.8);
    strokeLine(ctx, [-4, -9.6, 0, -12.4, 4, -9.6], ENERGY_TEAL.light, 1.8, "round");
  });
  for (const angle of [0.8, 2.35, 3.95, 5.5]) {
    // The rivets follow an ellipse a little smaller than the deck, so they stay on its top.
    rivet(ctx, 23.4 * Math.cos(angle), y + 9.5 * Math.sin(angle));
  }
  return true;
};

const liftplatformLive: PropOverlay = (ctx, { p }, clock) => {
  const alpha = 0.16 + 0.08 * Math.sin(1.8 * clock + p);
  softGlow(ctx, "rf|plat-emblem", 0, DECK.y, 16, ENERGY_TEAL.rgb, alpha);
  // `DECK_LAMPS` runs from right to left, so counting down from 3 makes the light travel from left
  // to right. At clock 0 and `p` 0 lamp 3, the leftmost, is lit.
  const lit = 3 - (Math.floor(3 * clock + 2 * p) % 4);
  DECK_LAMPS.forEach(([x, y], lamp) => {
    if (lamp !== lit) {
      fillCircle(ctx, x, y, 0.9, "#a86a12");
      return;
    }
    fillCircle(ctx, x, y, 1.2, "#fff4c8");
    // The lamp's number is part of the key because each halo has its own place.
    softGlow(ctx, `rf|plat-led${lamp}`, x, y, 4.5, ENERGY_GOLD.rgb, 0.8);
  });
};

// ---------------------------------------------------------------- radar

const PULSE_TRACE = [-10, -9, -8, -9, -7, -11.5, -5.5, -7, -4, -9.5, -1, -9.5];

/**
 * Holds the cabinet, its screen and the mast. The dish turns, so `radardishLive` draws it,
 * together with the joint that covers the mast's top.
 */
const radardish: PropPainter = (ctx) => {
  fillRoundRect(ctx, -15, -17, 30, 17.5, 3, gunmetal(ctx, -15, 15));
  fillRect(ctx, -14, -16, 28, 2, "rgba(255,255,255,0.16)");
  fillRoundRect(ctx, -16.5, -20, 33, 4, 1.6, across(ctx, HAZARD_AMBER, -16, 16, 0.35));
  glowing(ctx, ENERGY_TEAL.mid, 8, () => {
    const screen = blend(ctx, 0, -13, 0, -5, ENERGY_TEAL.light, ENERGY_TEAL.dark);
    fillRoundRect(ctx, -11, -13, 11, 7, 1.6, screen);
  });
  // The trace stays within the screen, which spans -11 to 0 across and -13 to -6 down; moving the
  // screen means moving these points.
  strokeLine(ctx, PULSE_TRACE, "rgba(255,255,255,0.9)", 0.8, "round");
  fillRoundRect(ctx, 3.5, -13, 7.5, 13, 1.4, blend(ctx, 3, 0, 11, 0, ROBOT_STEEL.mid, ROBOT_STEEL.deep));
  fillRect(ctx, 9, -7.5, 1.2, 2, HAZARD_AMBER.mid);
  for (const x of [-13, 13]) rivet(ctx, x, -3, 0.8);
  metalBar(ctx, -6, -24, 12, 4.5, ROBOT_STEEL);
  fillRect(ctx, -2.2, -40, 4.4, 17, blend(ctx, -2.4, 0, 2.4, 0, ROBOT_STEEL.light, ROBOT_STEEL.deep));
  return true;
};

/**
 * Shared by the dish and its struts, so the struts still meet the rim if the tilt changes.
 */
const DISH_TILT = -0.12;

/** Struts from the dish's rim to the tip that listens. */
function paintFeed(ctx: Ctx, tipX: number, width: number, blinks: boolean): void {
  const tipY = -45.5;
  const cos = Math.cos(DISH_TILT);
  const sin = Math.sin(DISH_TILT);
  // Three struts, about a third of a turn apart, start slightly inside the rim.
  for (const angle of [0.5 * Math.PI, 1.17 * Math.PI, 1.83 * Math.PI]) {
    const x = 15 * width * Math.cos(angle);
    const y = 13 * Math.sin(angle);
    // Squeezes, rotates and shifts each rim point by hand, in the same way as the dish's frame
    // does. Drawing inside that frame would make the struts thinner as the dish narrows. At width
    // 1 the first strut starts near (1.6, -29.1).
    strokeLine(ctx, [x * cos - y * sin, -42 + x * sin + y * cos, tipX, tipY], ROBOT_STEEL.deep, 1.2);
  }
  fillCircle(ctx, tipX, tipY, 1.8, ROBOT_STEEL.light);
  strokeSame(ctx, ROBOT_INK, 0.7);
  if (blinks) fillCircle(ctx, tipX, tipY, 1.1, "#ff6b5a");
}

/** The dish at a part of its full width; its lines keep their own width. */
function paintDish(ctx: Ctx, width: number, isFacing: boolean): void {
  // The horizontal scale `width` shows the turn: the round dish narrows as it swings away.
  // Gradients in this frame use the dish's own coordinates, so the stored ones fit at any width.
  inFrame(ctx, [0, -42, DISH_TILT, width, 1], () => {
    const back = memoByKey("rf|dish-back", () =>
      radialGradient(ctx, -5, -5, 1, 0, 0, 18, [
        [0, "#c7cfdc"],
        [0.6, "#7c8698"],
        [1, "#454d5e"],
      ]),
    );
    fillEllipse(ctx, 0, 0, 17, 15, isFacing ? "#eef2f8" : back);
    if (isFacing) {
      const face = memoByKey("rf|dish-face", () =>
        radialGradient(ctx, 4, 4, 1, 0, 0, 17, [
          [0, "#ffffff"],
          [0.55, "#d9e0ea"],
          [1, "#8d97aa"],
        ]),
      );
      fillEllipse(ctx, 0.8, 0.6, 14.5, 12.8, face);
      // Dividing by `width` undoes the squeeze across the line: at width 0.5, a line of 1.6 in the
      // frame comes out 0.8 wide.
      strokeEllipse(ctx, 0.8, 0.6, 9, 8, "rgba(90,100,120,0.35)", 0.8 / width);
    } else {
      strokeLine(ctx, [-14, 0, 14, 0], "rgba(30,35,50,0.45)", 1 / width);
      strokeLine(ctx, [0, -12.5, 0, 12.5], "rgba(30,35,50,0.45)", 1 / width);
      fillEllipse(ctx, 0, 0, 4, 3.6, ROBOT_GUNMETAL.mid);
    }
    strokeEllipse(ctx, 0, 0, 17, 15, ROBOT_INK, 1.4 / width);
    if (isFacing) {
      // The amber arc covers most of the lower rim and belongs to the front, so it disappears when
      // the dish turns away.
      strokeEllipse(ctx, 0, 0, 15.9, 13.9, HAZARD_AMBER.mid, 1.3 / width, 0.1 * Math.PI, 0.9 * Math.PI);
    }
  });
}

const radardishLive: PropOverlay = (ctx, { p }, clock) => {
  const angle = 0.45 * clock + p;
  // A positive cosine means the open side is towards the viewer. It chooses the face or the back,
  // and on which side of the dish the struts lie.
  const isFacing = Math.cos(angle) > 0;
  // The floor of 0.16 keeps a sliver visible when the dish is edge on, and keeps `paintDish` from
  // dividing by a number near zero.
  const width = Math.max(0.16, Math.abs(Math.cos(angle)));
  const tipX = 13 * Math.sin(angle);
  // Lit for the first 35 percent of each blink cycle.
  const blinks = frac(1.3 * clock + p) < 0.35;
  fillRoundRect(ctx, -3.2, -43, 6.4, 5, 1.5, ROBOT_STEEL.dark);
  // Turned away, the struts are behind the dish and must be painted before it; facing, they are in
  // front and come after. The negative width mirrors their rim points, as they are then seen from
  // behind.
  if (!isFacing) paintFeed(ctx, tipX, -width, blinks);
  paintDish(ctx, width, isFacing);
  if (isFacing) paintFeed(ctx, tipX, width, blinks);
};

// ---------------------------------------------------------------- launch tower

function paintGantry(ctx: Ctx): void {
  const { light, mid, dark } = HAZARD_AMBER;
  const block = blend(ctx, -21.5, 0, -8.5, 0, ROBOT_GUNMETAL.mid, ROBOT_GUNMETAL.deep);
  fillRoundRect(ctx, -21.5, -9, 13, 5, 1.2, block);
  // The bracing goes first, so the two uprights cover its ends.
  strokeBracing(ctx, -19, -11, -6, -70, 8, dark, 1.3);
  strokeLine(ctx, [-19, -6, -19, -70], light, 2.6);
  strokeLine(ctx, [-11, -6, -11, -70], dark, 2.6);
  strokeLine(ctx, [-18.4, -6, -18.4, -70], mid, 1.2);
  // Light to deep along the given line: downwards for the arms, from left to right for the top
  // platform.
  const steel = (x0: number, y0: number, x1: number, y1: number) =>
    blend(ctx, x0, y0, x1, y1, ROBOT_STEEL.light, ROBOT_STEEL.deep);
  // The arms end at x = -2, while the rocket's left side is at -3.5 once it is moved to x = 5. The
  // rocket is painted later and covers the ends, so the arms seem to hold it.
  for (const y of [-46, -30]) fillRoundRect(ctx, -12, y - 1.6, 10, 3.2, 1, steel(0, y - 1.6, 0, y + 1.6));
  fillRoundRect(ctx, -22, -73, 14, 4, 1.4, steel(-22, 0, -8, 0));
  fillRect(ctx, -15.8, -78, 1.6, 5, ROBOT_STEEL.dark);
  // `launchtowerLive` puts the blinking halo on this same centre.
  shadedBall(ctx, -15, -78.5, 2, "#ffc2b8", "#e8434f", "#8e1c24");
}

/** Stands on x = 0. */
function paintRocket(ctx: Ctx, livery: Tones): void {
  const { light, mid, dark } = livery;
  fillPolygon(ctx, [-3.5, -12, 3.5, -12, 5.5, -6, -5.5, -6], gunmetal(ctx, -5, 5));
  // `side` is -1 or 1 and mirrors the x values. The two fins get separate gradients, so the left
  // one stays bright and the right one falls into shade.
  const fin = (side: number) => [
    [8.5 * side, -30],
    [15.5 * side, -21, 16.5 * side, -8],
    [12.5 * side, -12.5, 8.5 * side, -13],
  ];
  fillOutline(ctx, fin(-1), blend(ctx, -16.5, 0, -8.5, 0, mid, light));
  fillOutline(ctx, fin(1), blend(ctx, 8.5, 0, 16.5, 0, mid, dark));

  const body = [
    [-8.5, -12],
    [-8.5, -60],
    [-7.5, -71, 0, -79],
    [7.5, -71, 8.5, -60],
    [8.5, -12],
  ];
  const cream = linearGradient(ctx, -8.5, 0, 8.5, 0, [
    [0, "#e9ddd0"],
    [0.25, "#fffaf2"],
    [0.6, "#efe4d6"],
    [1, "#b9a996"],
  ]);
  // Lays the hull's path down for the clip. Everything inside can then be drawn with simple
  // oversized shapes, such as the nose that reaches -80 while the hull's tip is at -79.
  outlinePath(ctx, body);
  inClip(ctx, () => {
    fillRect(ctx, -9, -80, 18, 70, cream);
    // Nose and both bands share this gradient, so their shading lines up down the hull.
    const paint = linearGradient(ctx, -8.5, 0, 8.5, 0, [
      [0, mid],
      [0.25, light],
      [0.6, mid],
      [1, dark],
    ]);
    fillOutline(
      ctx,
      [
        [-8.5, -58],
        [0, -55, 8.5, -58],
        [8.5, -80],
        [-8.5, -80],
      ],
      paint,
    );
    // Each band is 2 high with a gap of 1 between them. Both edges sag by 1.2 in the middle, which
    // makes them seem to wrap around the hull.
    for (const y of [-20, -23]) {
      fillOutline(
        ctx,
        [
          [-8.5, y - 2],
          [0, y + 0.4, 8.5, y - 2],
          [8.5, y],
          [0, y + 2.4, -8.5, y],
        ],
        paint,
      );
    }
    fillRect(ctx, -6.5, -62, 1.7, 42, "rgba(255,255,255,0.75)");
    fillEllipse(ctx, -2.4, -67, 1.2, 3.4, "rgba(255,255,255,0.6)", 0.35);
  });

  // The steel disc is larger than the glowing one, and what remains visible around it is the
  // window's frame.
  shadedBall(ctx, 0, -48, 4.6, ROBOT_STEEL.hi, ROBOT_STEEL.mid, ROBOT_STEEL.deep);
  glowing(ctx, ENERGY_TEAL.mid, 8, () => {
    shadedBall(ctx, 0, -48, 3.1, ENERGY_TEAL.light, ENERGY_TEAL.mid, ENERGY_TEAL.deep);
  });
  fillCircle(ctx, -1, -49, 1, "rgba(255,255,255,0.9)");
  const keel = (x: number) => [
    [x, -20],
    [x + 2.6, -14, x + 2.6, -7],
    [x - 2.6, -7],
    [x - 2.6, -14, x, -20],
  ];
  // The same shape, moved 1.8 to the right, is the shadow of the middle fin, so it has to go under
  // it.
  fillOutline(ctx, keel(1.8), "rgba(60,30,30,0.22)");
  fillOutline(ctx, keel(0), across(ctx, livery, -2.6, 2.6));
  for (const x of [-9, 9]) fillRoundRect(ctx, x - 1.8, -9, 3.6, 4.5, 0.8, HAZARD_AMBER.mid);
}

/**
 * The deck comes first, then the dark pit at x = 5, the gantry, and the rocket over both. The
 * rocket is drawn around x = 0 and shifted by 5 to stand above the pit.
 */
const launchtower: PropPainter = (ctx, hue) => {
  fillDeckWall(ctx, -5, 26, 9, 5);
  fillEllipse(
    ctx,
    0,
    -5,
    26,
    9,
    ballGradient(ctx, -8, -8, 28, ROBOT_STEEL.light, ROBOT_STEEL.mid, ROBOT_STEEL.dark),
  );
  hazardRing(ctx, -5, 22, 7.2, 2.6, 2.8);
  fillEllipse(ctx, 5, -5, 9, 3.4, ballGradient(ctx, 5, -5, 9, "#3a4152", "#232833", "#12151c"));
  paintGantry(ctx);
  inFrame(ctx, [5, 0], () => paintRocket(ctx, hue < 0.5 ? ROCKET_RED : ROCKET_BLUE));
  return true;
};

const launchtowerLive: PropOverlay = (ctx, { p }, clock) => {
  // Two sine waves of different speed keep the flicker from looking regular. The opacity stays
  // between 0.35 and 0.75.
  const flicker = 0.55 + 0.12 * Math.sin(9 * clock + p) + 0.08 * Math.sin(23 * clock + 3 * p);
  softGlow(ctx, "rf|nozzle", 5, -4, 12, "255,170,80", flicker);
  // The gradient has a radius of 1 and is enlarged by each puff's frame, so a single stored copy
  // fits puffs of all sizes.
  const steam = memoByKey("rf|steam", () =>
    radialGradient(ctx, 0, 0, 0, 0, 0, 1, [
      [0, "rgba(248,251,255,0.95)"],
      [0.55, "rgba(236,242,250,0.6)"],
      [1, "rgba(236,242,250,0)"],
    ]),
  );
  // Four puffs, a quarter of a cycle apart, go to the left and right by turns. A puff starts 9
  // units from the rocket's axis and ends at 27, while its size grows from 3.5 to 10.5. It is
  // transparent at both ends of its life, so the restart doesn't show.
  for (let puff = 0; puff < 4; puff++) {
    const age = frac(0.3 * clock + 0.13 * p + puff / 4);
    const side = puff % 2 === 1 ? 1 : -1;
    const size = 3.5 + 7 * age;
    faded(ctx, 0.75 * Math.sin(Math.PI * age), () =>
      inFrame(ctx, [5 + side * (9 + 18 * age), -4 - 12 * age, 0, size, 0.8 * size], () =>
        fillCircle(ctx, 0, 0, 1, steam),
      ),
    );
  }
  // The beacon is on for the first 30 percent of its cycle and completely off for the rest.
  if (frac(0.9 * clock + p) < 0.3) softGlow(ctx, "rf|beacon", -15, -78.5, 7, "255,90,80", 0.9);
};

// ---------------------------------------------------------------- lunar rock

/** `w` and `h` are half sizes. */
function paintLump(ctx: Ctx, x: number, y: number, w: number, h: number): void {
  const { light, mid, dark } = LUNAR_ROCK;
  // Rows of six numbers are curves with two control points before the end point. The outline
  // passes a little beyond `w` at the sides and `h` at the bottom, which gives an uneven, heavy
  // shape.
  const lump = [
    [x - w, y + 0.55 * h],
    [x - 1.05 * w, y - 0.4 * h, x - 0.55 * w, y - h, x + 0.05 * w, y - h],
    [x + 0.6 * w, y - h, x + 1.05 * w, y - 0.4 * h, x + w, y + 0.5 * h],
    [x, y + 1.38 * h, x - w, y + 0.55 * h],
  ];
  fillOutline(ctx, lump, ballGradient(ctx, x, y, Math.max(w, h), light, mid, dark));
}

function lunarCrater(ctx: Ctx, x: number, y: number, rx: number, ry: number): void {
  fillEllipse(ctx, x, y, rx, ry, "rgba(70,72,110,0.35)");
  // The bright arc follows the lower edge and the dark arc the upper one; with light from above,
  // that reads as a hollow and not a bump.
  strokeEllipse(ctx, x, y, rx, ry, "rgba(255,255,255,0.55)", 0.8, 0.2, 0.95 * Math.PI);
  strokeEllipse(ctx, x, y, rx, ry, "rgba(40,40,70,0.35)", 0.8, 1.1 * Math.PI, 1.9 * Math.PI);
}

function paintShard(ctx: Ctx, x: number, y: number, turn: number, length: number): void {
  const { light, mid, deep } = ENERGY_TEAL;
  inFrame(ctx, [x, y, turn], () => {
    // The crystal's foot is at the origin and its tip `length + 2` above it, so `turn` tilts it
    // around the foot. A positive turn leans it to the right.
    const shard = [-1.8, 0, -1.4, -length, 0, -length - 2, 1.4, -length, 1.8, 0];
    fillPolygon(ctx, shard, blend(ctx, -1.6, 0, 1.6, 0, light, mid, deep));
  });
}

/**
 * Everything is drawn 1.25 times larger than the numbers say. The painter returns what `inFrame`
 * gives back, so the callback has to keep its own return value.
 */
const lunarrock: PropPainter = (ctx, hue) =>
  inFrame(ctx, [0, 0, 0, 1.25], () => {
    // The right lump lies behind the large one, and the small left one in front, by order of
    // painting alone.
    paintLump(ctx, 8, -5.5, 8, 6.5);
    paintLump(ctx, -3, -9.5, 13, 10.5);
    paintLump(ctx, -13, -3, 5.5, 4);
    lunarCrater(ctx, -6, -12, 3.4, 2.4);
    lunarCrater(ctx, 2, -6, 2.2, 1.5);
    lunarCrater(ctx, 10, -7, 1.8, 1.3);
    lunarCrater(ctx, -9, -5, 1.5, 1);
    fillEllipse(ctx, 3, -4, 8, 4, "rgba(60,58,100,0.16)", -0.3);
    // Below 0.5 the rock grows three glowing crystals; otherwise it gets three white specks.
    if (hue < 0.5) {
      glowing(ctx, ENERGY_TEAL.mid, 10, () => {
        paintShard(ctx, 5, -12, 0.35, 7);
        paintShard(ctx, 8.5, -10, 0.75, 4.5);
        paintShard(ctx, -14, -5, -0.5, 4);
      });
    } else {
      fillDots(ctx, [-9, -15, 4, -14, 11, -10], 0.8, "rgba(255,255,255,0.8)");
    }
    return true;
  });

// ---------------------------------------------------------------- energy cell

const LIGHTNING = [1.2, -7, -3.6, 0.8, -0.4, 0.8, -1.6, 7, 3.6, -1.4, 0.4, -1.4, 2.2, -7, 1.2, -7];

const energycell: PropPainter = (ctx, hue) => {
  const energy = energyFor(hue);
  fillRoundRect(ctx, -14, -3, 32, 4, 1.8, gunmetal(ctx, -14, 18));
  fillRect(ctx, -13, -2.6, 30, 0.9, "rgba(255,255,255,0.2)");
  // The small canister and the hose come before the large canister, whose cap and knob then cover
  // the hose's lower left end. The hose starts at -24, at the top of the small one's knob.
  energyCanister(ctx, 11, 11, 21, 0.5, energy, 8, false);
  strokeOutline(
    ctx,
    [
      [11, -24],
      [11, -32, 3, -42, -3, -40],
    ],
    ROBOT_GUNMETAL.deep,
    2.2,
    "round",
  );
  // A thin light line, moved slightly inwards along the same bend, gives the hose a round look.
  strokeOutline(
    ctx,
    [
      [10.6, -24.6],
      [10.4, -31.6, 3, -41.2, -2.6, -39.8],
    ],
    ROBOT_GUNMETAL.light,
    0.8,
    "round",
  );
  energyCanister(ctx, -3, 16, 36, 0.76, energy, 14, true);
  inFrame(ctx, [-3.3, -19], () => {
    // The dark stroke lies under the white fill and shows around it as an edge, which keeps the
    // sign readable on the bright fluid.
    strokeLine(ctx, LIGHTNING, "rgba(10,40,48,0.45)", 1.4, "round");
    fillPolygon(ctx, LIGHTNING, "#ffffff");
  });
  // Two indicator dots in the energy's colour and a dark third one, 3 units apart on the upper
  // cap.
  fillDots(ctx, [-7.5, -33, -4.5, -33], 0.8, energy.light);
  fillCircle(ctx, -1.5, -33, 0.8, "rgba(20,24,34,0.6)");
  return true;
};

const energycellLive: PropOverlay = (ctx, { p, hue }, clock) => {
  const energy = energyFor(hue);
  // The two energies use separate keys, so the teal and gold halos are kept apart.
  const key = energy === ENERGY_TEAL ? "rf|cell-t" : "rf|cell-a";
  softGlow(ctx, key, -3, -18, 20, energy.rgb, 0.2 + 0.09 * Math.sin(2.1 * clock + p));
  const slide = frac(0.8 * clock + 0.2 * p);
  // The spark moves along the fluid's surface in the large canister. With `h` 36 and level 0.76
  // the surface is at about -24.3, so a change to either number in `energycell` needs a new height
  // here. It fades at both ends, inside the glass.
  faded(ctx, 0.9 * Math.sin(Math.PI * slide), () =>
    fillCircle(ctx, -9.5 + 12 * slide, -24.4, 0.9, "#ffffff"),
  );
};

// lunarrock is the one prop here without an overlay. The three names under `buckets` are the props
// whose painters look at hue, each with two variants split at 0.5.
registerProps({
  art: { powerpylon, liftplatform, radardish, launchtower, lunarrock, energycell },
  live: {
    powerpylon: powerpylonLive,
    liftplatform: liftplatformLive,
    radardish: radardishLive,
    launchtower: launchtowerLive,
    energycell: energycellLive,
  },
  tall: ["powerpylon", "radardish", "launchtower"],
  shadow: {
    powerpylon: [15, 5.5, 5, 1.5],
    liftplatform: [27, 9, 5, 1],
    radardish: [19, 7, 5, 1.5],
    launchtower: [27, 9, 6, 1.5],
    lunarrock: [17, 6, 4, 1.5],
    energycell: [17, 5.5, 4, 1.5],
  },
  buckets: { launchtower: 2, lunarrock: 2, energycell: 2 },
});
