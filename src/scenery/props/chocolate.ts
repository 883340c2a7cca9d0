/** Sweets of the chocolate kingdom, which also grows some of the candy kingdom's. */
import { TAU } from "../../core/numbers";
import {
  across,
  blend,
  fillBowl,
  fillCurve,
  fillDots,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  fillRoundRect,
  frac,
  inClip,
  inFrame,
  pickByHue,
  registerProps,
  shadedBall,
  shadedBalls,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  toneBall,
  toneGradient,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter, Tones } from "../types";

/**
 * Each painter draws one sweet around the origin, with its foot near y = 0 and height running into
 * negative y, and paints from back to front because later shapes cover earlier ones. The still
 * pictures depend on at most the hue, while the two overlays also take the clock and add what
 * moves. Nothing is exported: loading the module runs registerProps at the end, which ties
 * painters, overlays, scales and shadows together by prop name. A prop's name must therefore be
 * spelt alike in all those tables.
 */
const CHOC_MILK: Tones = { light: "#a8704a", mid: "#7a4a2c", dark: "#4a2a17" };
const CHOC_DARK: Tones = { light: "#6e4430", mid: "#4a2a1a", dark: "#2a160c" };
const CHOC_CREAM: Tones = { light: "#fffaf0", mid: "#f3e2c7", dark: "#cfb48c" };
const CHOC_BISCUIT: Tones = { light: "#f5c98a", mid: "#e0a85e", dark: "#a8742e" };
const CHOC_STRAWBERRY: Tones = { light: "#ffd6e6", mid: "#ff9cc4", dark: "#d4609a" };
const CHOC_PISTACHIO: Tones = { light: "#d9fff0", mid: "#8ae8c4", dark: "#3fae8a" };
const CHOC_HONEY: Tones = { light: "#fff1a0", mid: "#ffc93f", dark: "#c98a12" };
const CHERRY_CAP: Tones = { light: "#ff9aa6", mid: "#ef3b55", dark: "#a01f38" };

/**
 * Neighbours in this list appear together, since truffles takes three in a row. Its length of 4 is
 * also written into the arithmetic there and into the bucket count.
 */
const TRUFFLE_DRIZZLES = [CHOC_STRAWBERRY.mid, CHOC_PISTACHIO.mid, CHOC_CREAM.mid, CHOC_HONEY.mid];

const CHOCOLATE_SCALE = {
  cocoamug: 0.95,
  marshtree: 1,
  cookies: 0.9,
  truffles: 0.9,
  chocbar: 0.9,
  wafers: 0.9,
  candymushroom: 0.7,
  candyflower: 1,
};

// ---------------------------------------------------------------- cocoa and biscuits

const cocoamug: PropPainter = (ctx) => {
  strokeEllipse(ctx, 17, -22, 9, 9, CHOC_STRAWBERRY.dark, 6, -1.3, 1.3);
  // The cup spans x from -18 to 16, so its middle is x = -1, which the cocoa surface and the heart
  // share.
  fillRoundRect(ctx, -18, -40, 34, 40, 6, across(ctx, CHOC_STRAWBERRY, -18, 18));
  fillEllipse(ctx, -1, -40, 16, 4.5, CHOC_MILK.mid);
  for (const [x, y] of [
    [-8, -42],
    [2, -43],
    [8, -40],
    [-2, -39],
  ]) {
    // Each marshmallow reaches from y - 3.5 to y + 2.5, and the dark strip painted next stays
    // inside its lower edge.
    fillRoundRect(ctx, x - 3.5, y - 3.5, 7, 6, 2, CHOC_CREAM.light);
    fillRect(ctx, x - 3.5, y + 1, 7, 1.2, CHOC_CREAM.dark);
  }
  // The last pair of each row is the point reached: from the bottom tip up the left lobe to the
  // notch at (-1, -25), then over the right lobe back to the tip.
  const heart = [
    [-1, -14],
    [-11, -22, -6, -30, -1, -25],
    [4, -30, 9, -22, -1, -14],
  ];
  fillOutline(ctx, heart, "#ffffff");
  return true;
};

const steam: PropOverlay = (ctx, { p }, clock) => {
  for (let k = 0; k < 2; k++) {
    // The two wisps run half a cycle apart, and p shifts the whole prop. With clock 1 and p 0.25,
    // u is 0.75 for the first and 0.25 for the second, so one fades while the other is still
    // strong.
    const u = frac(0.5 * clock + p + 0.5 * k);
    const x = 8 * k;
    // The top climbs faster than the foot, so a wisp stretches from 16 to 22 units as it rises.
    // Its opacity reaches zero as u nears 1, which hides the jump back to the start.
    const wisp = [x - 5, -48 - 6 * u, x - 9, -56 - 10 * u, x - 4, -64 - 12 * u];
    strokeCurve(ctx, wisp, `rgba(255,255,255,${0.7 * (1 - u)})`, 2.4, "round");
  }
};

function chocChipCookie(ctx: Ctx, x: number, y: number, r: number): void {
  toneBall(ctx, x, y, r, CHOC_BISCUIT);
  // Pairs of offsets in units of the radius, so the chips keep their places on a cookie of any
  // size. For r = 12 the first lies 4.8 left of and 3.6 above the centre.
  const chips = [-0.4, -0.3, 0.35, -0.45, 0.1, 0.2, -0.45, 0.35, 0.5, 0.3];
  for (let i = 0; i < chips.length; i += 2) {
    fillEllipse(ctx, x + chips[i] * r, y + chips[i + 1] * r, 0.13 * r, 0.1 * r, CHOC_DARK.mid, 0.4);
  }
}

const cookies: PropPainter = (ctx) => {
  chocChipCookie(ctx, -8, -10, 12);
  // This one goes second to lie in front: the first cookie reaches x = 4 and this one begins at x
  // = 0.
  chocChipCookie(ctx, 10, -6, 10);
  return true;
};

const wafers: PropPainter = (ctx) => {
  for (const side of [-1, 0, 1]) {
    // Turning each wafer about its own foot spreads the three into a fan while all use the same
    // upright coordinates.
    inFrame(ctx, [8 * side, 0, 0.25 * side], () => {
      const biscuit = blend(ctx, -3, 0, 3, 0, CHOC_BISCUIT.light, CHOC_BISCUIT.dark);
      fillRoundRect(ctx, -3.5, -40, 7, 40, 3, biscuit);
      for (let y = -36; y < -2; y += 5) strokeLine(ctx, [-3.5, y, 3.5, y + 2], "rgba(120,70,20,0.45)", 1);
      // The chocolate dip comes after the grooves to cover the upper two, and it is half a unit
      // wider than the biscuit on either side.
      fillRoundRect(ctx, -4, -40, 8, 12, 3, CHOC_MILK.mid);
    });
  }
  return true;
};

// ---------------------------------------------------------------- chocolates

function truffle(ctx: Ctx, x: number, y: number, drizzle: string): void {
  // After the starting point the numbers go in fours, a control point and then an end point. The
  // fill closes the open base with a straight line.
  const dome = [x - 10, y, x - 12, y - 18, x, y - 18, x + 12, y - 18, x + 10, y];
  fillCurve(ctx, dome, toneGradient(ctx, CHOC_DARK, x - 10, y - 18, x + 10, y));
  strokeCurve(ctx, [x - 6, y - 14, x, y - 18, x + 6, y - 14], drizzle, 2.4, "round");
  fillBowl(ctx, x, y, 11, 2.6, "#c9a07a");
}

const truffles: PropPainter = (ctx, hue) => {
  // Hue 0.3 gives 1 and so drizzles 1, 2 and 3; hue 0.9 gives 3 and so 3, 0 and 1. The remainder
  // wraps round the list, and the three truffles always differ.
  const first = Math.floor(4 * hue);
  truffle(ctx, -12, 0, TRUFFLE_DRIZZLES[first % 4]);
  truffle(ctx, 10, 2, TRUFFLE_DRIZZLES[(first + 1) % 4]);
  truffle(ctx, -1, -10, TRUFFLE_DRIZZLES[(first + 2) % 4]);
  return true;
};

const chocbar: PropPainter = (ctx) => {
  // The wrapper and its foil edge go down first, so that the bar can lap over them up to x = 6.
  fillRoundRect(ctx, 4, -14, 30, 22, 3, blend(ctx, -30, -10, 30, 10, "#ff8fb1", "#d4507a"));
  fillPolygon(ctx, [4, -14, 10, -18, 12, 10, 4, 8], CHOC_HONEY.light);
  // A bite is missing at the lower left.
  fillPolygon(ctx, [-34, -12, 6, -12, 6, 6, -24, 6, -28, 2, -34, 4], CHOC_MILK.mid);
  // Four columns by two rows: piece 5 is in column 1 of row 1, at x = -22.5 and y = -2.
  for (let i = 0; i < 8; i++) {
    const x = -32 + 9.5 * (i % 4);
    const y = -10 + 8 * Math.floor(i / 4);
    fillRoundRect(ctx, x, y, 8, 6.5, 1.5, CHOC_MILK.light);
    fillRect(ctx, x + 0.6, y + 5.2, 7, 1.3, CHOC_MILK.dark);
  }
  return true;
};

// ---------------------------------------------------------------- plants

const marshtree: PropPainter = (ctx, hue) => {
  const { light, mid } = hue < 0.5 ? CHOC_STRAWBERRY : CHOC_PISTACHIO;
  // The same path is stroked twice, 7 wide and then 4, which leaves a dark edge of 1.5 on either
  // side.
  strokeCurve(ctx, [0, 0, -6, -20, 0, -40], CHOC_BISCUIT.dark, 7, "round");
  strokeCurve(ctx, [0, 0, -6, -20, 0, -40], CHOC_BISCUIT.mid, 4, "round");
  fillDots(ctx, [-3, -10, -3, -22, -4, -32], 1.1, "#ffffff");
  // Triples of x, y and radius.
  const crown = [-16, -46, 11, 14, -46, 11, 0, -58, 13, -6, -44, 10, 8, -52, 10];
  shadedBalls(ctx, crown, CHOC_CREAM.light, light, mid);
  return true;
};

const candymushroom: PropPainter = (ctx, hue) => {
  fillRoundRect(ctx, -7, -30, 14, 30, 5, blend(ctx, -7, 0, 7, 0, CHOC_CREAM.light, CHOC_CREAM.dark));
  // inClip takes no shape of its own but uses the path just filled, so it must directly follow the
  // stem. The stripes are wider than the stem and rely on being cut off.
  inClip(ctx, () => {
    for (let y = -34; y < 4; y += 9) {
      fillPolygon(ctx, [-8, y, 8, y - 6, 8, y - 2, -8, y + 4], CHOC_PISTACHIO.mid);
    }
  });
  // Painted after the stem, whose top at y = -30 disappears behind the cap.
  const cap = [-28, -28, -28, -58, 0, -58, 28, -58, 28, -28, 0, -22, -28, -28];
  const tones = hue < 0.5 ? CHERRY_CAP : CHOC_STRAWBERRY;
  fillCurve(ctx, cap, toneGradient(ctx, tones, -26, -54, 26, -26));
  const spots = [-14, -42, 4.6, 6, -50, 4, 16, -36, 3.6, -2, -34, 3];
  shadedBalls(ctx, spots, "#ffffff", CHOC_CREAM.mid, CHOC_CREAM.dark);
  return true;
};

const candyflower: PropPainter = (ctx, hue) => {
  const petals = pickByHue(hue, [CHOC_STRAWBERRY, CHOC_PISTACHIO, CHOC_HONEY]);
  strokeCurve(ctx, [0, 0, -4, -26, 0, -50], "#3fae5a", 4, "round");
  fillEllipse(ctx, -9, -18, 9, 4, "#5fd36a", -0.5);
  fillEllipse(ctx, 8, -28, 9, 4, "#5fd36a", 0.5);
  for (let k = 0; k < 6; k++) {
    const angle = (k / 6) * TAU;
    // The centres lie 11 apart while each ball has radius 8, so neighbouring petals overlap
    // without gaps.
    toneBall(ctx, 11 * Math.cos(angle), -56 + 11 * Math.sin(angle), 8, petals);
  }
  shadedBall(ctx, 0, -56, 8, "#fff7c0", CHOC_HONEY.mid, CHOC_HONEY.dark);
  // The radius grows from 1 to 7.46 over 18 points, which keeps them within the centre ball of
  // radius 8.
  const spiral: number[] = [];
  for (let k = 0; k < 18; k++) {
    const radius = 1 + 0.38 * k;
    spiral.push(radius * Math.cos(0.6 * k), -56 + radius * Math.sin(0.6 * k));
  }
  strokeLine(ctx, spiral, "#ffffff", 1.6, "round");
  return true;
};

// ---------------------------------------------------------------- the sugar boat

const sugarboat: PropPainter = (ctx) => {
  // The curve runs along the keel from stern to bow end, and closing the fill draws the slightly
  // sloping deck.
  const hull = [-24, -8, -20, 4, 0, 4, 20, 4, 26, -10];
  fillCurve(ctx, hull, blend(ctx, 0, -10, 0, 4, CHOC_STRAWBERRY.light, CHOC_STRAWBERRY.dark));
  for (let x = -20; x <= 20; x += 8) fillRect(ctx, x - 2, -9, 4, 2.6, "#ffffff");
  fillRect(ctx, -1, -34, 2.4, 26, CHOC_CREAM.mid);
  // Centred on the mast, which spans x from -1 to 1.4, and large enough to cover its top.
  toneBall(ctx, 0.2, -36, 4.4, CHOC_PISTACHIO);
  return true;
};

const boatRipple: PropOverlay = (ctx, { p }, clock) => {
  // One ring grows and fades per cycle: at u = 0.5 its radii are 29 and 6 and its opacity is 0.25.
  const u = frac(0.5 * clock + p);
  strokeEllipse(ctx, 0, 3, 24 + 10 * u, 5 + 2 * u, `rgba(255,240,220,${0.5 * (1 - u)})`, 1.4);
};

// The bucket counts equal the number of looks the painters derive from hue, such as 3 petal
// colours for candyflower. Change both together.
registerProps({
  scale: CHOCOLATE_SCALE,
  art: { cocoamug, marshtree, cookies, truffles, chocbar, wafers, candymushroom, candyflower, sugarboat },
  live: { cocoamug: steam, sugarboat: boatRipple },
  tall: ["marshtree", "wafers", "candymushroom", "candyflower"],
  shadow: {
    cocoamug: [20, 5, 3, 1.2],
    marshtree: [20, 5, 3, 1.2],
    cookies: [20, 5, 2, 1],
    truffles: [20, 5, 2, 1],
    chocbar: [30, 6, 2, 1],
    wafers: [14, 4, 2, 1],
    candymushroom: [17, 4.5, 3, 1.2],
    candyflower: [14, 4, 2, 1],
  },
  buckets: { marshtree: 2, truffles: 4, candymushroom: 2, candyflower: 3 },
});
