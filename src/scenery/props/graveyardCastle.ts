/** Gate, walls, fire and guardians of the dark castle. */
import {
  fillCircle,
  fillCurve,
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
  outlinePath,
  shadedBall,
  softGlow,
  strokeCurve,
  strokeLine,
  strokeSame,
  toneGradient,
} from "../kit";
import type { Ctx, PropArtSet, PropOverlay, PropPainter, Tones } from "../types";
import {
  GRAVE_BARK,
  GRAVE_CASTLE_STONE,
  GRAVE_FIRE_RGB,
  GRAVE_GOLD,
  GRAVE_IRON,
  GRAVE_LEAF,
  GRAVE_RED_RGB,
  GRAVE_VIOLET,
  graveShade,
  graveTuft,
  stoneBlock,
  torchFlame,
  weedSprig,
} from "./graveyardShapes";

const OPENING = "#16121e";

// ---------------------------------------------------------------- walls

/** `n` merlons that stand on y, with gaps of their own width. */
function battlements(ctx: Ctx, x: number, y: number, w: number, n: number): void {
  // `n` merlons have `n - 1` gaps between them, which makes `2n - 1` equal parts. For a width of
  // 36 and 4 merlons a part is about 5.14, and the last merlon ends at the right edge. `n` has to
  // be at least 1: with 0 the step turns negative and the loop would not end.
  const o = w / (2 * n - 1);
  // The step after the last merlon lands a whole part beyond the edge, so small rounding errors
  // cannot add or drop a merlon.
  for (let left = x; left < x + w; left += 2 * o) {
    fillRect(ctx, left, y - 6, o, 6, graveShade(ctx, GRAVE_CASTLE_STONE, left, y - 6, left + o, y));
  }
}

const castlegate: PropPainter = (ctx) => {
  const stone = GRAVE_CASTLE_STONE;
  stoneBlock(ctx, -18, -40, 36, 40, stone, 5);
  battlements(ctx, -18, -40, 36, 4);
  // A control point that repeats one of its end points gives a straight side, which is how the
  // walls of the arch stay upright up to -20. The bend above peaks at -27.
  fillCurve(ctx, [-11, 0, -11, 0, -11, -20, 0, -34, 11, -20, 11, 0, 11, 0], OPENING);
  // `inClip` receives no shape, so it depends on the arch being the current path. Nothing that
  // starts another path may come between the two calls. The bars begin at -32, above the arch, and
  // the clip cuts them to its curve.
  inClip(ctx, () => {
    softGlow(ctx, "gy|gatehaze", 0, -4, 14, GRAVE_FIRE_RGB, 0.4);
    for (const x of [-9, -4.5, 0, 4.5, 9]) {
      strokeLine(ctx, [x, -32, x, -11], GRAVE_IRON.mid, 1.6);
      fillPolygon(ctx, [x - 1.4, -11, x, -8, x + 1.4, -11], GRAVE_IRON.mid);
    }
    for (const y of [-28, -23, -18]) strokeLine(ctx, [-11, y, 11, y], GRAVE_IRON.mid, 1.6);
  });
  // The towers join the gatehouse at -18 and 18. The brackets have numbers of their own because
  // they are not mirror images. The middles of the holders, -18.2 and 18.8, and their top at -34
  // are repeated in `live.castlegate`, which puts the flames there.
  for (const [x, bar, holder] of [
    [-32, -20, -19],
    [18, 17, 18],
  ]) {
    stoneBlock(ctx, x, -58, 14, 58, stone, 7);
    battlements(ctx, x - 1, -58, 16, 3);
    fillRoundRect(ctx, x + 5.6, -44, 2.8, 9, 1.4, OPENING);
    fillRect(ctx, bar, -30, 3, 2, GRAVE_IRON.mid);
    fillRect(ctx, holder, -34, 1.6, 5, GRAVE_IRON.mid);
  }
  return true;
};

const castlewall: PropPainter = (ctx) => {
  const stone = GRAVE_CASTLE_STONE;
  stoneBlock(ctx, -30, -34, 60, 34, stone, 4);
  // The merlons cover just the first 40 of the 60 units. With 3 of them each part is 8 wide, so
  // the last one ends at 10, and the ragged parapet takes over from 14.
  battlements(ctx, -30, -34, 40, 3);
  const parapet = [14, -34, 16, -38, 22, -36, 26, -39, 30, -36, 30, -34];
  fillPolygon(ctx, parapet, graveShade(ctx, stone, 14, -38, 30, -34));
  fillRect(ctx, -2, -26, 3.4, 14, OPENING);
  fillRect(ctx, -4.4, -20.4, 8.2, 2.4, OPENING);
  strokeCurve(ctx, [-26, 0, -22, -12, -27, -22, -24, -28, -18, -30], "#3f6a2c", 1.2);
  const leaf = graveShade(ctx, GRAVE_LEAF, -30, -32, -14, 0);
  for (const [x, y] of [
    [-25, -4],
    [-22, -10],
    [-26, -16],
    [-24, -22],
    [-20, -28],
    [-17, -30],
    [-28, -9],
  ]) {
    // The turn is computed from the position, so the leaves look scattered and yet come out the
    // same each time they are painted.
    fillEllipse(ctx, x, y, 2.6, 1.8, leaf, 0.3 * (x + y));
  }
  for (const [x, s] of [
    [18, 6],
    [25, 4.4],
  ]) {
    fillRect(ctx, x, -0.8 * s, s, 0.8 * s, graveShade(ctx, stone, x, -s, x + s, 0));
  }
  return true;
};

/** Left, bottom, width, height and turn of the blocks. */
const RUBBLE_HEAPS = [
  [
    [-10, 0, 9, 6, 0.1],
    [1, 0, 11, 7, -0.12],
    [3, -6.4, 7, 5, 0.2],
    [-14, 1, 4, 3, 0],
  ],
  [
    [-12, 0, 10, 7, -0.1],
    [-1, 0, 9, 6, 0.15],
    [-6, -6, 8, 6, 0.3],
    [8, 1, 5, 4, -0.2],
  ],
];

const rubble: PropPainter = (ctx, hue) => {
  const stone = GRAVE_CASTLE_STONE;
  // A hue of exactly 0.5 still gets the first heap.
  for (const [left, bottom, w, h, turn] of RUBBLE_HEAPS[hue > 0.5 ? 1 : 0]) {
    // The origin goes to the middle of the block, so that it turns about its centre and not about
    // a corner. A block with left 1, bottom 0, width 11 and height 7 is centred at (6.5, -3.5).
    // Its shading is laid out in the same frame and turns with it.
    inFrame(ctx, [left + w / 2, bottom - h / 2, turn], () => {
      fillRect(ctx, -w / 2, -h / 2, w, h, graveShade(ctx, stone, -w / 2, -h / 2, w / 2, h / 2));
      fillRect(ctx, -w / 2, -h / 2, w, 0.3 * h, "rgba(255,255,255,0.18)");
    });
  }
  fillDots(ctx, [-16, 0.6, 13, 1, 6, 1.6], 1.3, stone.dark);
  return true;
};

// ---------------------------------------------------------------- fire, cloth and guardians

const brazier: PropPainter = (ctx) => {
  for (const leg of [
    [-8, 0, -3, -16],
    [8, 0, 3, -16],
    [0, 1, 0, -16],
  ]) {
    strokeLine(ctx, leg, GRAVE_IRON.mid, 2, "round");
  }
  const bowl = [-11, -22, -10, -14, 0, -14, 10, -14, 11, -22];
  fillCurve(ctx, bowl, graveShade(ctx, GRAVE_IRON, -11, -24, 11, -14));
  fillRect(ctx, -11.5, -23, 23, 2, GRAVE_IRON.light);
  // The coals lie on the rim at -23, where the flames of `live.brazier` also stand. They come
  // last, over the bowl and its rim.
  glowing(ctx, "#ff8a2a", 6, () => fillDots(ctx, [-6, -23, -2, -23, 3, -23, 7, -23], 2.2, "#ff6a2a"));
  return true;
};

const GARGOYLE_STONE: Tones = { light: "#a9a4b8", mid: "#716c84", dark: "#47425a" };

const gargoyle: PropPainter = (ctx) => {
  const stone = GARGOYLE_STONE;
  stoneBlock(ctx, -10, -20, 20, 20, GRAVE_CASTLE_STONE, 3);
  fillRect(ctx, -12, -23, 24, 3, GRAVE_CASTLE_STONE.light);
  const wings = graveShade(ctx, stone, -16, -50, 16, -26);
  // The wings are painted before the body and head, which cover the places where they are
  // attached.
  for (const d of [-1, 1]) {
    fillOutline(
      ctx,
      [
        [3 * d, -38],
        [14 * d, -54, 17 * d, -40],
        [13 * d, -42],
        [12 * d, -34],
        [8 * d, -36],
        [6 * d, -27],
      ],
      wings,
    );
  }
  shadedBall(ctx, 0, -30, 8, stone.light, stone.mid, stone.dark);
  fillEllipse(ctx, -5, -24, 3, 2, stone.dark);
  fillEllipse(ctx, 5, -24, 3, 2, stone.dark);
  for (const d of [-1, 1]) fillPolygon(ctx, [4 * d, -46, 7 * d, -53, 2 * d, -47], stone.mid);
  fillEllipse(ctx, 0, -42, 6, 5.4, graveShade(ctx, stone, -6, -47, 6, -37));
  fillEllipse(ctx, 0, -39, 3, 2, stone.dark);
  // The sockets are a little larger than the lights that `live.gargoyle` lays on the same spots,
  // so a dark edge stays around the glowing eyes.
  for (const x of [-2.4, 2.4]) fillEllipse(ctx, x, -43, 1.4, 1, "#1e1a28");
  graveTuft(ctx, -4, -20, 4);
  return true;
};

/**
 * This paints the pole, its foot and the crossbar. The cloth belongs to `live.bannerpole`, which
 * hangs it from -64, the lower edge of the bar, out to the bar's end at 13.5.
 */
const bannerpole: PropPainter = (ctx) => {
  fillRect(ctx, -1.5, -70, 3, 68, graveShade(ctx, GRAVE_BARK, -1.6, -70, 1.6, 0));
  const stone = graveShade(ctx, GRAVE_CASTLE_STONE, -6, -4, 6.4, 0);
  fillRect(ctx, -6, -4, 5, 4, stone);
  fillRect(ctx, 1, -4, 5.4, 4, stone);
  fillRect(ctx, -1.5, -66, 15, 2, GRAVE_GOLD.mid);
  shadedBall(ctx, 0, -72, 2.6, GRAVE_GOLD.light, GRAVE_GOLD.mid, GRAVE_GOLD.dark);
  return true;
};

const KNIGHT_STEEL: Tones = { light: "#e8ecf6", mid: "#a9b0c4", dark: "#5c6278" };

const armorknight: PropPainter = (ctx) => {
  const steel = KNIGHT_STEEL;
  // One gradient spans the whole figure and is shared by the legs, chest and arms, so that the
  // separate pieces are shaded as a single suit.
  const plate = graveShade(ctx, steel, -11, -54, 11, -6);
  stoneBlock(ctx, -9, -6, 18, 6, GRAVE_CASTLE_STONE, 1);
  strokeLine(ctx, [11, -2, 11, -64], GRAVE_BARK.mid, 1.8);
  fillOutline(
    ctx,
    [
      [11, -70],
      [13, -64],
      [18, -62],
      [17, -56, 12, -55],
      [11, -58],
    ],
    graveShade(ctx, steel, 8, -66, 18, -54),
  );
  fillRect(ctx, -5, -22, 4, 16, plate);
  fillRect(ctx, 1, -22, 4, 16, plate);
  fillPolygon(ctx, [-8, -40, 8, -40, 6, -22, -6, -22], plate);
  fillPolygon(
    ctx,
    [-3.4, -40, 3.4, -40, 4, -26, 6, -24, 4, -15, -4, -15, -6, -24, -4, -26],
    GRAVE_VIOLET.mid,
  );
  fillRect(ctx, -6.2, -26, 12.4, 2, GRAVE_GOLD.mid);
  fillRect(ctx, -11, -37, 3.4, 12, plate);
  fillRect(ctx, 8, -37, 3.4, 10, plate);
  // The shoulder pieces follow the arms and hide their upper ends.
  for (const x of [-9, 9]) fillEllipse(ctx, x, -38, 4, 3, graveShade(ctx, steel, x - 4, -41, x + 4, -35));
  const helmet = [-6, -41, -6, -41, -6, -50, 0, -56, 6, -50, 6, -41, 6, -41];
  fillCurve(ctx, helmet, graveShade(ctx, steel, -6, -55, 6, -41));
  fillRect(ctx, -4.4, -48, 8.8, 1.6, "#1e1a28");
  fillRect(ctx, -4.6, -52, 2, 9, "rgba(255,255,255,0.5)");
  return true;
};

/**
 * Just the post and the perch are painted here. The birds come from `live.ravens`, which stands
 * them at y = -24, the top of the crossbeam.
 */
const ravens: PropPainter = (ctx) => {
  fillPolygon(ctx, [-2.6, 0, -2.2, -30, 2.2, -31, 2.6, 0], graveShade(ctx, GRAVE_BARK, -2.6, -30, 2.6, 0));
  fillRect(ctx, -14, -24, 28, 3, graveShade(ctx, GRAVE_BARK, -14, -24, 14, -21));
  weedSprig(ctx, -4, 0);
  weedSprig(ctx, 4, 0);
  return true;
};

// ---------------------------------------------------------------- moving parts

/** A raven on (x, y) that faces right (1) or left (-1); `tilt` of its head in radians, `lift` of a wing 0..1. */
function drawRaven(ctx: Ctx, x: number, y: number, facing: number, tilt: number, lift: number): void {
  const feathers = "#1e1c2c";
  const moonlit = "#8f8bb6";
  inFrame(ctx, [x, y, 0, facing], () => {
    // The pale shape lies slightly up and back from the dark one painted over it, so a thin
    // moonlit rim is left along the back. The head uses the same trick.
    fillEllipse(ctx, -0.3, -4.7, 4, 3.2, moonlit, -0.2);
    fillEllipse(ctx, 0, -4, 4, 3.2, feathers, -0.2);
    fillPolygon(ctx, [-3.4, -3, -7.4, -1, -3, -1.6], feathers);
    fillEllipse(ctx, -1, -4.2, 3, 1.7, "#3d3958", 0.25);
    // At a lift of 0 the wing's points would fall to the bird's feet, so the wing is left out
    // altogether.
    if (lift > 0) fillCurve(ctx, [-1, -5, -3, -12 * lift, 3, -9 * lift], feathers);
    inFrame(ctx, [3, -6.4, tilt], () => {
      fillPolygon(ctx, [1.8, -0.6, 5, 0.4, 1.8, 1], "#c9a23a");
      fillCircle(ctx, -0.2, -0.6, 2.4, moonlit);
      fillCircle(ctx, 0, 0, 2.4, feathers);
      fillCircle(ctx, 0.8, -0.6, 0.6, "#ffd36b");
    });
  });
}

const live: Record<string, PropOverlay> = {
  castlegate(ctx, { p }, clock) {
    [-18.2, 18.8].forEach((x, i) => {
      const glow = 0.6 + 0.12 * Math.sin(8 * clock + 7 * p + i);
      softGlow(ctx, `gy|gate${i}`, x, -38, 12, GRAVE_FIRE_RGB, glow);
      torchFlame(ctx, x, -34, 0.9, clock, 7 * p + 2.3 * i);
    });
    softGlow(ctx, "gy|gatein", 0, -12, 12, GRAVE_FIRE_RGB, 0.14 + 0.04 * Math.sin(2 * clock + p));
  },

  brazier(ctx, { p }, clock) {
    softGlow(ctx, "gy|braz", 0, -30, 22, GRAVE_FIRE_RGB, 0.55 + 0.12 * Math.sin(7 * clock + 5 * p));
    torchFlame(ctx, -4, -23, 1.2, clock, 5 * p);
    torchFlame(ctx, 4, -23, 1.1, clock, 5 * p + 2.1);
    torchFlame(ctx, 0, -23, 1.6, clock, 5 * p + 4.2);
    for (let k = 0; k < 2; k++) {
      // `u` runs from 0 to 1 and starts again, carrying a spark from -30 up to -52 while it fades.
      // The two sparks are half a cycle apart: with `clock` and `p` at 0, one is at -30 with full
      // alpha and the other at -41 with half.
      const u = frac(0.8 * clock + 0.5 * k + p);
      fillRect(ctx, 6 * Math.sin(3 * clock + 4 * k), -30 - 22 * u, 1.4, 1.4, `rgba(255,210,120,${1 - u})`);
    }
  },

  gargoyle(ctx, { p }, clock) {
    // The wave counts just where it rises above 0.75, which is a little under a quarter of its
    // cycle. There `power` climbs from 0 to 1 and falls back, and for the rest of the time the
    // eyes stay dark.
    const power = 4 * (Math.sin(0.6 * clock + 9 * p) - 0.75);
    if (power < 0) return;
    for (const x of [-2.4, 2.4]) fillEllipse(ctx, x, -43, 1.2, 0.9, `rgba(255,120,80,${power})`);
    softGlow(ctx, "gy|garg", 0, -43, 8, GRAVE_RED_RGB, 0.7 * power);
  },

  bannerpole(ctx, { p }, clock) {
    // The factor `y + 66` is 0 at the crossbar and grows downwards, so the cloth is held at the
    // top and swings most at its lower tip. The largest shift is 0.3 at -60 and 1.8 at -30.
    const shift = (y: number) => 0.05 * (y + 66) * Math.sin(3 * clock + 6 * p + 0.12 * y);
    const cloth = [1.5, -64, 13.5, -64];
    for (let y = -60; y <= -36; y += 6) cloth.push(13.5 + shift(y), y);
    cloth.push(7.5 + shift(-30), -30, 1.5 + 0.5 * shift(-36), -36, 1.5, -64);
    fillPolygon(ctx, cloth, toneGradient(ctx, GRAVE_VIOLET, 0, -64, 14, -30, 0.4));
    strokeSame(ctx, "rgba(40,20,60,0.6)", 1);
    const c = 7.5 + 0.7 * shift(-50);
    const crown = [-3.4, -48, -3.4, -53, -1.6, -51, 0, -54, 1.6, -51, 3.4, -53, 3.4, -48];
    fillPolygon(
      ctx,
      crown.map((v, i) => (i % 2 === 0 ? c + v : v)),
      GRAVE_GOLD.mid,
    );
  },

  armorknight(ctx, { p }, clock) {
    const sway = 1.6 * Math.sin(2 * clock + 5 * p);
    outlinePath(ctx, [
      [0, -55],
      [-4 + sway, -64, -10 + sway, -60],
      [-5 + 0.5 * sway, -58, -2, -53],
    ]);
    // Filling closes the shape by itself, but the outline stroked afterwards needs the path
    // closed, or the edge at the root of the plume would be missing.
    ctx.closePath();
    ctx.fillStyle = GRAVE_VIOLET.mid;
    ctx.fill();
    strokeSame(ctx, "rgba(40,20,60,0.6)", 0.9);
  },

  ravens(ctx, { p }, clock) {
    // Cutting off the negative half of the wave makes this bird dip its head and then rest for as
    // long. The other bird raises its wing in short bursts, during about a sixth of a slower wave.
    drawRaven(ctx, -8, -24, 1, 0.6 * Math.max(0, Math.sin(2.4 * clock + 6 * p)), 0);
    const flaps = Math.sin(0.9 * clock + 3 * p) > 0.85;
    const lift = flaps ? Math.abs(Math.sin(16 * clock)) : 0;
    drawRaven(ctx, 8, -24, -1, 0.3 * Math.sin(1.3 * clock + p), lift);
  },
};

export const CASTLE_SET: PropArtSet = {
  art: { castlegate, castlewall, brazier, gargoyle, bannerpole, armorknight, ravens, rubble },
  live,
};
