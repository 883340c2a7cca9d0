/** Sweets of the candy kingdom. */
import { TAU } from "../../core/numbers";
import {
  across,
  ballGradient,
  blend,
  down,
  fillCircle,
  fillCurve,
  fillDots,
  fillEllipse,
  fillPolygon,
  fillRect,
  fillRoundRect,
  frac,
  glowing,
  inClip,
  inFrame,
  paletteGradient,
  pickByHue,
  registerProps,
  shadedBall,
  shadedBalls,
  softGlow,
  strokeEllipse,
  strokeLine,
  strokeSame,
  toneBall,
  withoutInk,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter, Tones } from "../types";

const CANDY_PINK: Tones = { light: "#ffd3ea", mid: "#ff7fbf", dark: "#c2407f" };
const CANDY_MINT: Tones = { light: "#d4fff0", mid: "#62e0b4", dark: "#259a74" };
const CANDY_LEMON: Tones = { light: "#fff8c4", mid: "#ffe066", dark: "#c9a521" };
const CANDY_GRAPE: Tones = { light: "#ecdcff", mid: "#b98cff", dark: "#7a4fc9" };
const CANDY_SKY: Tones = { light: "#d8f4ff", mid: "#7fd3ff", dark: "#3a8fc4" };
const CANDY_CHERRY: Tones = { light: "#ff9aa6", mid: "#ef3b55", dark: "#a01f38" };
const CANDY_CARAMEL: Tones = { light: "#e9b27a", mid: "#c47c3e", dark: "#83481c" };
const CANDY_COCOA: Tones = { light: "#a8714f", mid: "#6e4128", dark: "#3f2314" };

const CANDY_ICING = "#fffaf6";
/**
 * The filled globe and the rolling ball both index this with a remainder of 6, so the list and
 * those divisors have to change together.
 */
const GUMBALL_COLOURS = [CANDY_CHERRY, CANDY_LEMON, CANDY_MINT, CANDY_SKY, CANDY_GRAPE, CANDY_PINK];

const CANDY_SCALE = {
  gingerbreadhouse: 0.92,
  cottoncandytree: 0.72,
  swirllollipop: 0.62,
  gumballmachine: 0.7,
  chocolateblock: 0.75,
  gummybush: 0.85,
  candycane: 0.8,
  cupcaketower: 0.85,
  macarons: 0.8,
};

// ---------------------------------------------------------------- gingerbread

function gumdrop(ctx: Ctx, x: number, y: number, r: number, tones: Tones): void {
  const foot = y + 0.35 * r;
  const dome = [x - r, foot, x - r, y - r, x, y - r, x + r, y - r, x + r, foot];
  fillCurve(ctx, dome, down(ctx, tones, y - r, y + 0.4 * r));
  fillCircle(ctx, x - 0.35 * r, y - 0.45 * r, 0.22 * r, "rgba(255,255,255,0.7)");
}

/** A band of icing along a line, with `n` drips of which every other one hangs down to `depth`. */
function icingTrim(ctx: Ctx, x0: number, y0: number, x1: number, y1: number, n: number, depth: number): void {
  const step = (x1 - x0) / n;
  const edge = [x0, y0 - 2];
  for (let k = 0; k <= n; k++) {
    const x = x0 + k * step;
    const y = y0 + ((y1 - y0) * k) / n;
    // Odd k get the long drip, even k one of 0.45 depth. These are control points, so the curve
    // turns back before it reaches them: on a level line a depth of 2.4 comes out at (1 + 2.4) / 2
    // = 1.7.
    edge.push(x - step / 2, y + (k % 2 === 1 ? depth : 0.45 * depth), x, y + 1);
  }
  edge.push(x1, y1 - 2, x1, y1 - 2);
  fillCurve(ctx, edge, CANDY_ICING);
}

const gingerbreadhouse: PropPainter = (ctx) => {
  // Parts are painted from back to front: the roof's foot at -42 hides the top of the wall at -46,
  // and the chimney comes after the roof to stand in front of its slope.
  fillRoundRect(ctx, -30, -46, 60, 46, 4, across(ctx, CANDY_CARAMEL, -30, 30, 0.55));
  icingTrim(ctx, -30, -2, 30, -2, 12, 2.4);
  // chimneySmokeAndWindows centres its glows on x -18 and 18 at height 28, so a window that moves
  // here has to move there too.
  for (const x of [-18, 18]) {
    fillRoundRect(ctx, x - 8, -36, 16, 15, 3, CANDY_ICING);
    fillRoundRect(ctx, x - 6, -34, 12, 11, 2, blend(ctx, 0, -34, 0, -23, "#fff1b0", "#ffb84d"));
    fillRect(ctx, x - 0.8, -34, 1.6, 11, CANDY_ICING);
    fillRect(ctx, x - 6, -29.3, 12, 1.6, CANDY_ICING);
  }

  const door = [-7, 0, -7, 0, -7, -18, 0, -28, 7, -18, 7, 0, 7, 0];
  fillCurve(ctx, door, blend(ctx, 0, -30, 0, 0, CANDY_COCOA.light, CANDY_COCOA.dark));
  // Nine sweets on the upper half of an ellipse, from (-9, -18) over (0, -28) to (9, -18). The
  // blocks after them carry the arch down to the ground, four of height 4 on each side, centred on
  // the same 9.
  for (let k = 0; k <= 8; k++) {
    const angle = Math.PI + (k * Math.PI) / 8;
    const paint = k % 2 === 0 ? CANDY_ICING : CANDY_CHERRY.mid;
    fillCircle(ctx, 9 * Math.cos(angle), -18 + 10 * Math.sin(angle), 2.2, paint);
  }
  for (let k = 0; k < 4; k++) {
    for (const x of [-11, 7])
      fillRect(ctx, x, -16 + 4 * k, 4, 4, k % 2 === 0 ? CANDY_ICING : CANDY_CHERRY.mid);
  }
  toneBall(ctx, 4.4, -9, 1.4, CANDY_LEMON);

  const roof = [0, -80, 38, -42, -38, -42];
  fillPolygon(ctx, roof, blend(ctx, 0, -80, 0, -42, CANDY_PINK.light, CANDY_PINK.mid));
  // Clips to the roof, which is still the current path after fillPolygon; a path begun in between
  // would take its place. Odd rows of tiles are shifted by 4, half their spacing, so that the
  // joints alternate.
  inClip(ctx, () => {
    for (let row = 0; row < 5; row++) {
      for (let x = -40 + 4 * (row % 2); x < 40; x += 8) {
        strokeEllipse(ctx, x, -48 - 7 * row, 4, 4, "rgba(194,64,127,0.45)", 1.2, 0, Math.PI);
      }
    }
  });
  icingTrim(ctx, -40, -42, 0, -81, 8, 3.4);
  icingTrim(ctx, 0, -81, 40, -42, 8, 3.4);
  const drops = [CANDY_MINT, CANDY_LEMON, CANDY_GRAPE, CANDY_CHERRY, CANDY_SKY];
  // The right slope is two colours ahead, so no pair at one height matches: k = 3 gives cherry on
  // the left and, with (3 + 2) % 5 = 0, mint on the right.
  for (let k = 0; k < 4; k++) {
    gumdrop(ctx, -28 + 8.5 * k, -46 - 6.86 * k, 3.2, drops[k]);
    gumdrop(ctx, 28 - 8.5 * k, -46 - 6.86 * k, 3.2, drops[(k + 2) % 5]);
  }

  fillRect(ctx, 16, -76, 10, 18, blend(ctx, 16, 0, 26, 0, CANDY_COCOA.light, CANDY_COCOA.dark));
  fillRoundRect(ctx, 14.5, -79, 13, 5, 2.4, CANDY_ICING);
  fillRect(ctx, -27, -16, 1.6, 16, CANDY_ICING);
  toneBall(ctx, -26.2, -18, 4.2, CANDY_MINT);
  return true;
};

const chimneySmokeAndWindows: PropOverlay = (ctx, { p }, clock) => {
  for (let k = 0; k < 3; k++) {
    // Three puffs a third of a cycle apart, each taking 1 / 0.55 = 1.8 seconds, with p shifting
    // the phase. At u = 1 a puff has faded to nothing, so its jump back to the chimney does not
    // show.
    const u = frac(0.55 * clock + k / 3 + p);
    const x = 21 + 2.5 * Math.sin(4 * u + k) + 5 * u;
    fillCircle(ctx, x, -82 - 18 * u, 2.6 + 3.4 * u, `rgba(255,248,252,${0.92 * (1 - u)})`);
    strokeSame(ctx, `rgba(194,64,127,${0.28 * (1 - u)})`, 0.8);
  }
  softGlow(ctx, "ck|houseL", -18, -28, 16, "255,200,110", 0.18 + 0.05 * Math.sin(1.4 * clock + p));
  softGlow(ctx, "ck|houseR", 18, -28, 16, "255,200,110", 0.18 + 0.05 * Math.sin(1.4 * clock + p + 1));
};

// ---------------------------------------------------------------- on sticks

const cottoncandytree: PropPainter = (ctx, hue) => {
  // The two baked variants have the hues 0.25 and 0.75, so each side of this test gets a sprite.
  const [main, accent] = hue < 0.5 ? [CANDY_PINK, CANDY_SKY] : [CANDY_SKY, CANDY_PINK];
  fillRoundRect(ctx, -3, -46, 6, 46, 3, CANDY_ICING);
  inClip(ctx, () => {
    for (let y = -50; y < 4; y += 7) strokeLine(ctx, [-4, y, 4, y + 5], CANDY_CHERRY.mid, 2.6);
  });
  const puffs = (balls: number[], { light, mid, dark }: Tones) => shadedBalls(ctx, balls, light, mid, dark);
  puffs([-14, -62, 13, 14, -64, 13], accent);
  puffs([0, -76, 14, -20, -52, 11, 20, -54, 11, 0, -58, 16], main);
  puffs([-8, -70, 10, 10, -50, 10], accent);
  for (const [x, y, r] of [
    [-6, -66, 6],
    [8, -60, 5],
    [-14, -54, 4],
  ]) {
    ctx.beginPath();
    ctx.arc(x, y, r, 1.1 * Math.PI, 1.75 * Math.PI);
    strokeSame(ctx, "rgba(255,255,255,0.65)", 1.2, "round");
  }
  return true;
};

const twinkles: PropOverlay = (ctx, { p }, clock) => {
  const spots = [-12, -66, 10, -56, 0, -78];
  for (let k = 0; k < 3; k++) {
    const x = spots[2 * k];
    const y = spots[2 * k + 1];
    // Rises from 0 to 1 and falls back within 1.25 seconds, so a star has neither size nor opacity
    // at the moment its cycle starts again.
    const a = Math.sin(Math.PI * frac(0.8 * clock + k / 3 + p));
    const paint = `rgba(255,255,255,${a})`;
    fillPolygon(ctx, [x, y - 3 * a, x + 0.8, y, x, y + 3 * a, x - 0.8, y], paint);
    fillPolygon(ctx, [x - 3 * a, y, x, y - 0.8, x + 3 * a, y, x, y + 0.8], paint);
  }
};

/** Points of a spiral about the middle of the lollipop. */
const SWIRL: number[] = [];
for (let k = 0; k <= 140; k++) {
  // The radius grows by 0.15 * TAU / 0.16 = 5.9 per turn, a little more than the stroke of 5.4, so
  // neighbouring turns stay apart. It ends at 21.8, beyond the sweet, and the painter's clip cuts
  // it off at 19.5.
  const radius = 0.8 + 0.15 * k;
  SWIRL.push(radius * Math.cos(0.16 * k), -58 + radius * Math.sin(0.16 * k));
}

const swirllollipop: PropPainter = (ctx, hue) => {
  const tones = pickByHue(hue, [CANDY_PINK, CANDY_MINT, CANDY_GRAPE]);
  fillRoundRect(ctx, -2, -48, 4, 48, 2, blend(ctx, -2, 0, 2, 0, "#ffffff", "#e6dcd6"));
  shadedBall(ctx, 0, -58, 20, "#ffffff", CANDY_ICING, "#f0d8e4");
  ctx.beginPath();
  ctx.arc(0, -58, 19.5, 0, TAU);
  inClip(ctx, () => {
    strokeLine(ctx, SWIRL, tones.mid, 5.4, "round");
    strokeLine(ctx, SWIRL, tones.light, 1.6, "round");
    ctx.fillStyle = "rgba(60,20,50,0.12)";
    ctx.beginPath();
    ctx.arc(0, -58, 20, 0, TAU);
    ctx.arc(4, -54, 20, 0, TAU);
    // Even-odd filling leaves the overlap of the two circles clear, and the clip drops what juts
    // out, so only a crescent remains.
    ctx.fill("evenodd");
  });
  fillPolygon(ctx, [0, -36, -9, -41, -9, -31], tones.dark);
  fillPolygon(ctx, [0, -36, 9, -41, 9, -31], tones.dark);
  toneBall(ctx, 0, -36, 2.6, tones);
  return true;
};

const lollipopGlint: PropOverlay = (ctx, { p }, clock) => {
  const u = frac(0.35 * clock + p);
  // The arc's start moves 1.6 radians along the sweet in a cycle. The opacity is zero at both
  // ends, which hides the return to -2.4.
  const from = -2.4 + 1.6 * u;
  ctx.beginPath();
  ctx.arc(0, -58, 16, from, from + 0.7);
  strokeSame(ctx, `rgba(255,255,255,${0.75 * Math.sin(Math.PI * u)})`, 2.4, "round");
};

const candycane: PropPainter = (ctx, hue) => {
  ctx.beginPath();
  ctx.moveTo(0, 0);
  // arc() first draws a straight line from the foot to its start, so the path is 40 + 8 * PI =
  // 65.1 long. Fourteen dashes of 4.66 fill that; a new height or radius needs a new dash length.
  // The three strokes share this path, so nothing between them may begin another.
  ctx.arc(8, -40, 8, Math.PI, 0);
  strokeSame(ctx, "#e8dcd6", 8.4, "round");
  strokeSame(ctx, CANDY_ICING, 6.6, "round");
  // Seven stripes of each colour.
  ctx.setLineDash([4.66, 4.66]);
  strokeSame(ctx, hue < 0.5 ? CANDY_CHERRY.mid : CANDY_MINT.mid, 6.6);
  // Without this the highlight, and whatever is stroked later on this context, would be dashed as
  // well.
  ctx.setLineDash([]);
  strokeLine(ctx, [-1.6, -2, -1.6, -38], "rgba(255,255,255,0.7)", 1.4);
  fillPolygon(ctx, [0, -24, -7, -28, -7, -20], CANDY_PINK.mid);
  fillPolygon(ctx, [0, -24, 7, -28, 7, -20], CANDY_PINK.mid);
  toneBall(ctx, 0, -24, 2, CANDY_PINK);
  return true;
};

// ---------------------------------------------------------------- the gumball machine

const gumballmachine: PropPainter = (ctx) => {
  fillPolygon(ctx, [-18, 0, -13, -34, 13, -34, 18, 0], across(ctx, CANDY_CHERRY, -16, 16));
  fillRoundRect(ctx, -16, -40, 32, 7, 3, blend(ctx, 0, -40, 0, -33, CANDY_LEMON.light, CANDY_LEMON.dark));
  shadedBall(ctx, 0, -24, 5, "#ffffff", "#dfe5ef", "#8f99ad");
  fillRect(ctx, -0.7, -27, 1.4, 6, "#3a2a40");
  fillRoundRect(ctx, -5, -14, 10, 7, 2, "#dfe5ef");
  fillRoundRect(ctx, -3.4, -12.4, 6.8, 4, 1.4, "#3a2a40");

  // The glass is solid: the outline's ink would show through it.
  fillCircle(ctx, 0, -58, 22, ballGradient(ctx, 0, -58, 22, "#ffffff", "#e4f6fd", "#bfe0ee"));
  inClip(ctx, () => {
    let count = 0;
    // Rows are stacked from the bottom up, one ball width of 6.6 apart, odd ones shifted by half a
    // ball. A ball whose centre is further than 19 from the globe's middle is left out: the first
    // row, 17 below it, keeps x -4.8, 1.8 and 8.4.
    for (let row = 0; row < 6; row++) {
      const y = -41 - 6.6 * row;
      for (let x = -18 + 3.3 * (row % 2); x < 20; x += 6.6) {
        if (x * x + (y + 58) * (y + 58) > 19 * 19 || (row === 5 && Math.abs(x) > 8)) continue;
        // In a cycle of six, a step of 5 is one colour back, so neighbours in a row differ: the
        // first row gets 0, 5 and 4.
        toneBall(ctx, x, y, 3.3, GUMBALL_COLOURS[(5 * count + row) % 6]);
        count++;
      }
    }
  });
  strokeEllipse(ctx, 0, -58, 21.4, 21.4, "#a9cfe0", 1.2);
  ctx.beginPath();
  ctx.arc(0, -58, 18, 1.08 * Math.PI, 1.45 * Math.PI);
  strokeSame(ctx, "rgba(255,255,255,0.85)", 2.4, "round");

  fillRoundRect(ctx, -10, -85, 20, 8, 3, blend(ctx, 0, -86, 0, -77, CANDY_CHERRY.light, CANDY_CHERRY.dark));
  toneBall(ctx, 0, -87, 3.6, CANDY_LEMON);
  glowing(ctx, "#ffe6a0", 3.6, () => fillDots(ctx, [-14, -37, 14, -37], 1.2, "#fffaf0"));
  return true;
};

/** Now and then a ball drops out of the chute and rolls away. */
const rollingGumball: PropOverlay = (ctx, { p }, clock) => {
  // A round lasts 4.2 seconds, and p shifts its start. The ball moves during the first 42 percent,
  // about 1.8 seconds, while `a` goes from 0 to 1; for the rest nothing is drawn.
  const rounds = (clock + 7 * p) / 4.2;
  const a = frac(rounds) / 0.42;
  if (a > 1) return;
  const x = 4 + 22 * a;
  // Falls from -8 to the ground in the first third of the roll, with hops on top that shrink to
  // nothing at a = 1.
  const y = -8 + 8 * Math.min(1, 3 * a) - 4 * (1 - a) * Math.abs(Math.sin(9 * a));
  ctx.globalAlpha = 1 - Math.max(0, a - 0.7) / 0.3;
  toneBall(ctx, x, y, 3.3, GUMBALL_COLOURS[Math.floor(rounds) % 6]);
  ctx.globalAlpha = 1;
};

// ---------------------------------------------------------------- small sweets

/** A bar of six pieces that stands on the origin. */
function cocoaBar(ctx: Ctx, w: number, h: number): void {
  fillRoundRect(ctx, -w / 2, -h, w, h, 3, down(ctx, CANDY_COCOA, -h, 0));
  // A margin of 3 runs all round, and each piece gives up another 0.8 per side: a bar of 30 by 18
  // has cells of 8 by 6 and pieces of 6.4 by 4.4.
  const pieceW = (w - 6) / 3;
  const pieceH = (h - 6) / 2;
  for (let i = 0; i < 6; i++) {
    const x = -w / 2 + 3 + (i % 3) * pieceW + 0.8;
    const y = -h + 3 + Math.floor(i / 3) * pieceH + 0.8;
    const paint = blend(ctx, 0, y, 0, y + pieceH - 1.6, CANDY_COCOA.light, CANDY_COCOA.mid);
    fillRoundRect(ctx, x, y, pieceW - 1.6, pieceH - 1.6, 1.6, paint);
  }
}

const chocolateblock: PropPainter = (ctx) => {
  inFrame(ctx, [-6, 0, -0.06], () => cocoaBar(ctx, 30, 18));
  inFrame(ctx, [8, -3, 0.32], () => {
    cocoaBar(ctx, 26, 16);
    const wrapper = [2, -16, 13, -16, 13, 0, 2, 0, 5, -4, 1, -8, 5, -12];
    fillPolygon(ctx, wrapper, blend(ctx, 0, -16, 0, 0, CANDY_LEMON.light, "#d8a530"));
    fillRect(ctx, 8, -16, 3, 16, CANDY_PINK.mid);
  });
  return true;
};

function gummyBear(ctx: Ctx, x: number, y: number, s: number, tones: Tones): void {
  inFrame(ctx, [x, y, 0, s], () => {
    // One gradient spans the figure from head to feet, so that its overlapping parts are shaded as
    // a single piece.
    const gum = paletteGradient(ctx, tones, -6, -22, 6, 0);
    ctx.globalAlpha = 0.92;
    fillEllipse(ctx, 0, -7, 6, 7.4, gum);
    fillCircle(ctx, 0, -17, 5.4, gum);
    fillDots(ctx, [-4.2, -21.4, 4.2, -21.4], 2.2, gum);
    for (const side of [-1, 1]) {
      fillEllipse(ctx, 6 * side, -9, 2.2, 3.2, gum, -0.5 * side);
      fillEllipse(ctx, 3.6 * side, -0.8, 2.8, 2, gum);
    }
    ctx.globalAlpha = 1;
    fillEllipse(ctx, -2, -19, 1.4, 1, "rgba(255,255,255,0.75)", -0.5);
    fillEllipse(ctx, -2.6, -9.6, 1.2, 2.2, "rgba(255,255,255,0.75)", 0.3);
    fillDots(ctx, [-1.8, -17.4, 1.8, -17.4], 0.8, "rgba(60,20,50,0.75)");
  });
}

const gummybush: PropPainter = (ctx, hue) => {
  const [left, right, front] = pickByHue(hue, [
    [CANDY_CHERRY, CANDY_LEMON, CANDY_MINT],
    [CANDY_GRAPE, CANDY_SKY, CANDY_PINK],
    [CANDY_LEMON, CANDY_MINT, CANDY_CHERRY],
  ]);
  gummyBear(ctx, -9, 0, 0.82, left);
  gummyBear(ctx, 9, 1, 0.78, right);
  gummyBear(ctx, 0, 4, 0.9, front);
  return true;
};

function cakePlate(ctx: Ctx, y: number, rx: number): void {
  fillEllipse(ctx, 0, y, rx, 4.4, blend(ctx, 0, y - 3, 0, y + 3, "#ffffff", "#e6d4de"));
}

function cupcake(ctx: Ctx, x: number, y: number, { light, dark }: Tones): void {
  const wrapper = [x - 6.4, y - 8, x + 6.4, y - 8, x + 4.6, y, x - 4.6, y];
  fillPolygon(ctx, wrapper, blend(ctx, 0, y - 8, 0, y, light, dark));
  for (let k = -2; k <= 2; k++) {
    strokeLine(ctx, [x + 2.4 * k, y - 8, x + 1.8 * k, y], "rgba(60,20,50,0.25)", 0.8);
  }
  shadedBalls(ctx, [x, y - 11, 6.2, x, y - 15, 4.2], CANDY_ICING, "#ffe6f2", "#e8b8cf");
  toneBall(ctx, x, y - 19.4, 1.8, CANDY_CHERRY);
}

const cupcaketower: PropPainter = (ctx) => {
  // The pole comes first so that plates and cakes cover it. A cake's base is 3 above the middle of
  // its plate, so plate and cakes have to be moved together.
  fillRect(ctx, -1.6, -58, 3.2, 56, CANDY_LEMON.mid);
  cakePlate(ctx, -2, 30);
  cupcake(ctx, -20, -5, CANDY_MINT);
  cupcake(ctx, 0, -5, CANDY_PINK);
  cupcake(ctx, 20, -5, CANDY_GRAPE);
  cakePlate(ctx, -30, 21);
  cupcake(ctx, -11, -33, CANDY_LEMON);
  cupcake(ctx, 11, -33, CANDY_SKY);
  cakePlate(ctx, -58, 12);
  cupcake(ctx, 0, -61, CANDY_CHERRY);
  toneBall(ctx, 0, -86, 2.4, CANDY_LEMON);
  return true;
};

function macaron(ctx: Ctx, x: number, y: number, tones: Tones): void {
  // The scales flatten the circles: a radius of 6.4 becomes 7 across and 5.1 up. The filling comes
  // last because it hides the seam between the shells.
  inFrame(ctx, [x, y, 0, 1.1, 0.8], () => {
    toneBall(ctx, 0, 2, 6.4, tones);
    toneBall(ctx, 0, -3.4, 6.4, tones);
    fillRoundRect(ctx, -6.2, -2.2, 12.4, 3, 1.4, CANDY_ICING);
  });
}

const macarons: PropPainter = (ctx, hue) => {
  const [left, right, top] = pickByHue(hue, [
    [CANDY_PINK, CANDY_MINT, CANDY_LEMON],
    [CANDY_GRAPE, CANDY_SKY, CANDY_PINK],
    [CANDY_MINT, CANDY_LEMON, CANDY_GRAPE],
  ]);
  macaron(ctx, -8, -4, left);
  macaron(ctx, 7, -3, right);
  macaron(ctx, 0, -12, top);
  return true;
};

// ---------------------------------------------------------------- floating donuts

const donutfloats: PropPainter = (ctx, _hue, _worldId, pass) => {
  // Only two pale patches are baked. The donuts drift with the clock, so floatingDonuts draws
  // them. The painter still returns true, because otherwise propSpriteFor would add the fallback
  // art.
  withoutInk(ctx, pass, () => {
    fillEllipse(ctx, -11, 2, 13, 4, "rgba(255,255,255,0.16)");
    fillEllipse(ctx, 11, 7, 13, 4, "rgba(255,255,255,0.16)");
  });
  return true;
};

const SPRINKLES = [CANDY_LEMON.mid, CANDY_SKY.mid, CANDY_MINT.mid, CANDY_ICING];

const floatingDonuts: PropOverlay = (ctx, { p }, clock) => {
  for (let k = 0; k < 2; k++) {
    const x = -11 + 22 * k + 3 * Math.sin(0.45 * clock + 2 * k + 4 * p);
    const y = -2 + 5 * k + 0.9 * Math.sin(1.3 * clock + k);
    // Drives the ring, which widens from 11 to 19 while its opacity falls to zero; the two donuts
    // are half a cycle apart.
    const u = frac(0.45 * clock + 0.5 * k + p);
    strokeEllipse(ctx, x, y + 3, 11 + 8 * u, 3.4 + 2 * u, `rgba(255,255,255,${0.42 * (1 - u)})`, 1);
    fillEllipse(ctx, x, y, 10, 5.4, CANDY_CARAMEL.mid);
    fillEllipse(ctx, x, y - 1.2, 9, 4.4, k === 0 ? CANDY_PINK.mid : CANDY_GRAPE.mid);
    fillEllipse(ctx, x - 3, y - 2.6, 3.6, 1.4, "rgba(255,255,255,0.45)", -0.2);
    for (let j = 0; j < 6; j++) {
      const angle = 1.05 * j + k;
      const sx = x + 6.4 * Math.cos(angle);
      const sy = y - 1.2 + 3 * Math.sin(angle);
      fillRect(ctx, sx - 1, sy - 0.4, 2, 0.8, SPRINKLES[j % 4]);
    }
    fillEllipse(ctx, x, y - 1, 3, 1.5, "rgba(255,95,169,0.9)");
    // Live art does not pass through the bake that outlines sprites, so the donut draws its own
    // edge.
    strokeEllipse(ctx, x, y, 10, 5.4, "rgba(60,20,50,0.5)", 0.7);
  }
};

// donutfloats has no shadow here because propKind counts it among the water props. A painter that
// chooses by hue needs a bucket count, or it is baked at hue 0.5 alone. For gummybush the table in
// propTables is asked first, so its count has to change in both places.
registerProps({
  scale: CANDY_SCALE,
  art: {
    gingerbreadhouse,
    cottoncandytree,
    swirllollipop,
    gumballmachine,
    chocolateblock,
    gummybush,
    candycane,
    cupcaketower,
    macarons,
    donutfloats,
  },
  live: {
    gingerbreadhouse: chimneySmokeAndWindows,
    cottoncandytree: twinkles,
    swirllollipop: lollipopGlint,
    gumballmachine: rollingGumball,
    donutfloats: floatingDonuts,
  },
  tall: ["gingerbreadhouse", "cottoncandytree", "swirllollipop", "gumballmachine", "cupcaketower"],
  shadow: {
    gingerbreadhouse: [32, 8, 4, 1.5],
    cottoncandytree: [16, 5, 3, 1.2],
    swirllollipop: [9, 3, 2, 1],
    gumballmachine: [15, 4.6, 3, 1.2],
    chocolateblock: [18, 5, 3, 1],
    gummybush: [15, 4, 2, 1],
    candycane: [8, 3, 2, 1],
    cupcaketower: [25, 6, 3, 1.2],
    macarons: [11, 3.4, 2, 1],
  },
  buckets: { cottoncandytree: 2, swirllollipop: 3, gummybush: 3, candycane: 2, macarons: 3 },
});
