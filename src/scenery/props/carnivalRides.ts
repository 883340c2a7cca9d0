/** Entrance, carousel, fun house, big wheel and roller coaster of the haunted carnival. */
import { TAU } from "../../core/numbers";
import {
  across,
  blend,
  down,
  fillCircle,
  fillCurve,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRoundRect,
  glowing,
  inClip,
  inFrame,
  linearGradient,
  quadraticPoint,
  shadedBall,
  softGlow,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
  withMirrorImage,
} from "../kit";
import type { Ctx, PropArtSet, PropOverlay, PropPainter, Tones } from "../types";
import {
  bulbGarland,
  CARNIVAL_CREAM,
  CARNIVAL_CYAN,
  CARNIVAL_CYAN_RGB,
  CARNIVAL_DUSK,
  CARNIVAL_GOLD,
  CARNIVAL_GOLD_RGB,
  CARNIVAL_INK,
  CARNIVAL_PINK_RGB,
  CARNIVAL_PURPLE,
  CARNIVAL_RED,
  CARNIVAL_WOOD,
  carnivalBulb,
  girderBeam,
  plankPanel,
  scallopedAwning,
} from "./carnivalShapes";

// ---------------------------------------------------------------- the entrance

const hauntedarch: PropPainter = (ctx) => {
  const { hi, light, dark, deep } = CARNIVAL_DUSK;
  // Up is negative y and the ground is y 0, so each post runs from -62 to 0. The cap and foot are
  // painted after the planks and are wider (19 and 22 against 14), which hides the cut ends of the
  // boards.
  for (const x of [-32, 32]) {
    plankPanel(ctx, x - 7, -62, 14, 62, CARNIVAL_WOOD);
    fillRoundRect(ctx, x - 9.5, -66, 19, 5.5, 1.6, dark);
    fillRoundRect(ctx, x - 8.5, -65.4, 17, 1.1, 0, "rgba(190,200,255,0.22)");
    fillRoundRect(ctx, x - 11, -6, 22, 6.5, 1.8, blend(ctx, x - 11, 0, x + 11, 0, light, deep));
  }
  // A start point, then pairs of control point and end point. Where the control equals the end, as
  // in 34, -50, 34, -50, the piece is a straight side, which gives the band its square ends.
  const band = [-34, -62, 0, -84, 34, -62, 34, -50, 34, -50, 0, -70, -34, -50, -34, -62, -34, -62];
  fillCurve(ctx, band, down(ctx, CARNIVAL_PURPLE, -80, -50));
  // Strokes the path the fill just left behind, so nothing that starts a new path may come between
  // the two calls.
  strokeSame(ctx, CARNIVAL_INK, 1.1);
  for (let k = 0; k < 7; k++) {
    // Sampling at the middle of each seventh keeps the tiles off both ends. Tile 3 gets u = 0.5,
    // so it sits upright at x 0, y -63; tile 0 gets u = 0.071 and a tilt of -0.21 radians, so the
    // row leans with the arch.
    const u = (k + 0.5) / 7;
    const [x, y] = quadraticPoint(-30, -60, 0, -78, 30, -60, u);
    inFrame(ctx, [x, y + 6, (u - 0.5) * 0.5], () => {
      fillRoundRect(ctx, -2.6, -5.4, 5.2, 9, 1.2, k % 2 === 1 ? CARNIVAL_CREAM.light : CARNIVAL_GOLD.mid);
    });
  }
  // Ten steps place eleven bulbs. Halfway along, this curve is at y -75, two units above the crown
  // of the band at -73, so the lights ride just over its edge.
  bulbGarland(ctx, [-33, -63, 0, -87, 33, -63], 10, 1.5, ["#ffd166", "#ff7ac0", "#6ef0ff"]);

  for (const x of [-10, 10]) strokeLine(ctx, [x, -56, x, -44], hi, 1);
  fillRoundRect(
    ctx,
    -14,
    -45,
    28,
    11,
    2,
    blend(ctx, 0, -45, 0, -34, CARNIVAL_WOOD.light, CARNIVAL_WOOD.dark),
  );
  strokeLine(ctx, [-9, -39.5, 9, -39.5], "rgba(255,240,210,0.55)", 1.2);
  const streamer = [-38, -46, -48, -40, -44, -30, -40, -34, -40, -34, -38, -28, -38, -28, -36, -38, -32, -44];
  fillCurve(ctx, streamer, CARNIVAL_RED.mid);
  return true;
};

// ---------------------------------------------------------------- the carousel

function paintHorse(ctx: Ctx, x: number, y: number, s: number, mane: Tones): void {
  const { mid, dark } = CARNIVAL_CREAM;
  inFrame(ctx, [x, y, 0, s], () => {
    // The pole reaches up to the canopy.
    strokeLine(ctx, [0, (-44 - y) / s, 0, 8], CARNIVAL_GOLD.mid, 1.6 / s);
    // The tail goes down before the body so that its root is covered; the mane uses the same tones
    // but must follow the neck it lies on.
    fillCurve(ctx, [-8, -8.5, -14, -8, -13, -1, -10, -4.5, -7, -6], mane.mid);
    for (const leg of [
      [-5, -3, -7, 3],
      [-2, -2.6, -1, 3.4],
      [4, -3, 6, 2.6],
      [6.4, -3.4, 8.4, 1.4],
    ]) {
      strokeLine(ctx, leg, dark, 2.2 / s, "round");
    }
    fillEllipse(ctx, 0, -6, 9, 5.4, across(ctx, CARNIVAL_CREAM, -9, 9), -0.12);
    fillPolygon(ctx, [9.6, -16, 10.6, -20.6, 13, -16.6], dark);
    fillCurve(ctx, [4, -9, 9, -16, 12, -17.5, 15, -18, 14.5, -15, 12, -13.5, 9.5, -7.5], mid);
    fillEllipse(ctx, 14, -14, 3.6, 2.3, mid, 0.55);
    fillCurve(ctx, [5, -10.5, 9, -17, 11.5, -17.5, 8.5, -14, 7, -9.5], mane.mid);
    fillCircle(ctx, 12.6, -15.6, 0.8, "#2a1c30");
  });
}

const ghostcarousel: PropPainter = (ctx) => {
  const { light, deep } = CARNIVAL_DUSK;
  fillEllipse(ctx, 0, -6, 34, 10, blend(ctx, 0, -12, 0, 2, light, deep));
  const deck = linearGradient(ctx, -34, 0, 34, 0, [
    [0, CARNIVAL_WOOD.mid],
    [0.4, CARNIVAL_WOOD.light],
    [1, CARNIVAL_WOOD.dark],
  ]);
  // Same radii as the ellipse below but four units higher, so the lower one shows only as the
  // front rim of the platform.
  fillEllipse(ctx, 0, -10, 34, 10, deck);
  strokeEllipse(ctx, 0, -10, 27, 7.6, CARNIVAL_GOLD.dark, 1.2);
  fillRoundRect(ctx, -4.5, -54, 9, 45, 2, across(ctx, CARNIVAL_GOLD, -5, 5, 0.4));
  // Order makes the depth: the two smaller horses stand higher up, behind, and the larger one at y
  // -7 is painted last, in front of them and of the centre column.
  paintHorse(ctx, -19, -14, 0.72, CARNIVAL_PURPLE);
  paintHorse(ctx, 17, -13, 0.72, CARNIVAL_CYAN);
  paintHorse(ctx, -2, -7, 0.92, CARNIVAL_RED);

  const canopy = [-38, -48, 0, -70, 38, -48];
  fillCurve(ctx, canopy, blend(ctx, 0, -62, 0, -48, CARNIVAL_CREAM.light, CARNIVAL_CREAM.dark));
  // The clip takes the path left by the canopy fill, so that fill has to come directly before it.
  // The wedges then replace the path, which is why the canopy outline is traced afresh further
  // down.
  inClip(ctx, () => {
    const red = down(ctx, CARNIVAL_RED, -66, -46, 0.4);
    // Odd k only: six red wedges 7.6 wide at the base with cream gaps of the same width. The outer
    // ones reach x ±41.8 and their shared tip lies above the crown at y -59; the clip trims both.
    for (let k = -5; k <= 5; k += 2) {
      fillPolygon(ctx, [0, -64, 7.6 * k - 3.8, -47, 7.6 * k + 3.8, -47], red);
    }
  });
  // Has to follow the horses and the canopy: its scallops hang below y -44 where the poles end,
  // hiding their tops as well as the straight lower edge of the canopy.
  scallopedAwning(ctx, -38, 38, -50, -44, 10, CARNIVAL_RED, CARNIVAL_CREAM);
  strokeCurve(ctx, canopy, CARNIVAL_INK, 1);
  fillPolygon(ctx, [0, -72, -3.4, -58, 3.4, -58], CARNIVAL_GOLD.mid);
  carnivalBulb(ctx, 0, -74, 2.1);
  // The middle bulb (k = 4) hangs at y -43 and the end ones at -41, a slight bend that suggests a
  // round rim.
  for (let k = 0; k < 9; k++) carnivalBulb(ctx, -34 + 8.5 * k, -43 + 0.5 * Math.abs(k - 4), 1.4);
  return true;
};

// ---------------------------------------------------------------- the fun house

const funhouse: PropPainter = (ctx) => {
  const facade = [-30, 0, -27, -40, 28, -44, 31, 0];
  fillPolygon(ctx, facade, across(ctx, CARNIVAL_PURPLE, -30, 31, 0.45));
  // Clips to the facade path just filled. The stripes are 7 wide, repeat every 15 and bow 3 units
  // to the right at mid height; they run past the wall at top and bottom so that the clip gives
  // them their ends.
  inClip(ctx, () => {
    for (let k = -3; k <= 4; k++) {
      const x = 15 * k;
      fillOutline(
        ctx,
        [
          [x - 32, 2],
          [x - 26, -22, x - 32, -46],
          [x - 25, -46],
          [x - 19, -22, x - 25, 2],
        ],
        "rgba(255,246,231,0.22)",
      );
    }
  });
  fillPolygon(ctx, [-34, -40, -6, -60, 33, -44, 28, -38, -27, -34], down(ctx, CARNIVAL_RED, -60, -34));

  fillCurve(ctx, [-17, -1, -19, -26, 0, -26, 19, -26, 17, -1], "#18132e");
  // The dark mouth is still the current path, so the teeth are cut to its arch.
  inClip(ctx, () => {
    for (let k = 0; k < 6; k++) {
      // Teeth grow towards the sides, where the arch comes down lower: 11.7 long for k = 0 and 5,
      // but 7.2 for k = 2 and 3. They start at y -27, just above the mouth, so no gap shows at the
      // top.
      const length = 7 + 0.75 * (2.5 - k) ** 2;
      fillRoundRect(ctx, -16.1 + 5.6 * k, -27, 4.2, length, 1.2, CARNIVAL_CREAM.light);
    }
  });
  fillCurve(ctx, [-15, -3.4, 0, 1.6, 15, -3.4, 0, -1.2, -15, -3.4], "rgba(255,246,231,0.85)");

  for (const [x, y] of [
    [-15, -37],
    [14, -39],
  ]) {
    shadedBall(ctx, x, y, 6.4, "#3a2f66", "#241d48", "#161233");
    // Only the left eye is lit. The overlay places its cyan glow at the same -15, -37, so the two
    // positions have to change together.
    if (x < 0) glowing(ctx, "#6ef0ff", 10, () => fillCircle(ctx, x, y, 4.2, "rgba(160,240,255,0.85)"));
    else fillCircle(ctx, x - 1.2, y - 1.4, 3.4, "rgba(120,130,200,0.28)");
    // Comes last for each eye so that the gold ring covers the edges of the ball and its
    // highlight.
    strokeEllipse(ctx, x, y, 6.4, 6.4, CARNIVAL_GOLD.dark, 1.4);
  }
  fillRoundRect(ctx, -17, 0.6, 34, 2.2, 1, CARNIVAL_WOOD.dark);
  fillRoundRect(ctx, -14, -1.6, 28, 2.4, 1, CARNIVAL_WOOD.mid);
  // The control point is the exact midpoint of the ends, so this garland is straight and its five
  // bulbs evenly spaced along the left slope of the roof; the next one does the same on the right
  // with six.
  bulbGarland(ctx, [-32, -41.4, -20, -50, -8, -58.6], 4, 1.3, ["#ff7ac0"]);
  bulbGarland(ctx, [-1, -58, 15, -51.4, 31, -44.8], 5, 1.3, ["#ff7ac0"]);
  return true;
};

// ---------------------------------------------------------------- the big wheel

const HAUNTED_WHEEL_FRAME = { r: 34, x: 0, y: -52, cars: 8 };

/**
 * Canvas y grows downwards, so growing angles run clockwise: 0 gives the right end (34, -52) and a
 * quarter turn the lowest point (0, -18). The painter and the overlay both place things through
 * here, which keeps the lights on the rim.
 */
function rimPoint(angle: number): [x: number, y: number] {
  const { r, x, y } = HAUNTED_WHEEL_FRAME;
  return [x + r * Math.cos(angle), y + r * Math.sin(angle)];
}

const CAR_COLORS = [CARNIVAL_RED, CARNIVAL_CYAN, CARNIVAL_GOLD, CARNIVAL_PURPLE];

const hauntedwheel: PropPainter = (ctx) => {
  const { r, x: hubX, y: hubY, cars } = HAUNTED_WHEEL_FRAME;
  const { hi, light, mid, dark, deep } = CARNIVAL_DUSK;
  girderBeam(ctx, -22, 0, -3, hubY, 4.4);
  girderBeam(ctx, 22, 0, 3, hubY, 4.4);
  // The legs are about 15.4 from the middle at this height, so the bar meets them, level with the
  // lowest point of the rim.
  girderBeam(ctx, -15, -18, 15, -18, 2.6);
  fillRoundRect(ctx, -26, -5.5, 52, 6, 2, blend(ctx, -26, 0, 26, 0, light, deep));

  // The offset of 0.38 is nearly half the step between cars (0.785), so no spoke is level or
  // upright.
  const spokes = Array.from({ length: cars }, (_, k) => rimPoint((k * TAU) / cars + 0.38));
  for (const [x, y] of spokes) girderBeam(ctx, hubX, hubY, x, y, 1.8);
  strokeEllipse(ctx, hubX, hubY, r, r, dark, 3.2);
  strokeEllipse(ctx, hubX, hubY - 0.6, r, r, "rgba(180,190,255,0.28)", 1);
  strokeEllipse(ctx, hubX, hubY, 29, 29, mid, 1.8);
  // Cars are placed by plain offsets from the rim point instead of in a turned frame, so they hang
  // upright wherever they are. With eight cars and four colours, opposite cars match.
  spokes.forEach(([x, y], k) => {
    strokeLine(ctx, [x, y, x, y + 4], hi, 0.9);
    fillRoundRect(ctx, x - 5, y + 4, 10, 7, 2.4, across(ctx, CAR_COLORS[k % 4], x - 5, x + 5));
    fillRoundRect(ctx, x - 3.4, y + 5.4, 6.8, 2.8, 1, "rgba(20,14,40,0.45)");
  });
  shadedBall(ctx, hubX, hubY, 5.4, CARNIVAL_GOLD.light, CARNIVAL_GOLD.mid, CARNIVAL_GOLD.dark);
  carnivalBulb(ctx, hubX, hubY, 2.2);
  // Sixteen bulbs start at angle 0 without the spokes' offset, so every fourth one falls where the
  // overlay puts a running light.
  for (let k = 0; k < 16; k++) {
    const [x, y] = rimPoint((k * TAU) / 16);
    carnivalBulb(ctx, x, y, 1.4, "#fffaf0", k % 2 === 1 ? "#ffd166" : "#ff7ac0");
  }
  return true;
};

// ---------------------------------------------------------------- the roller coaster

const TRACK = Array.from({ length: 25 }, (_, k) => {
  // The phase goes from 0.35 to about 4.59, a little over half a wave: the track enters at y
  // -39.6, peaks near -59.7 at point 7 and ends at -8.2. The last term adds a gentle climb of 6
  // over the whole length.
  const wave = Math.sin((1.35 * Math.PI * k) / 24 + 0.35);
  return [-52 + (104 * k) / 24, -30 - 28 * wave - (6 * k) / 24];
});

const coasterruin = withMirrorImage((ctx) => {
  const { light, mid, deep } = CARNIVAL_DUSK;
  // Flattens the points into the x, y list strokeLine takes. Subtracting the lift raises the line,
  // so the three narrowing strokes stack into one rounded rail.
  const rail = (lift: number) => TRACK.flatMap(([x, y]) => [x, y - lift]);
  for (let k = 1; k <= 22; k += 3) {
    const [x, y] = TRACK[k];
    // Capped because the last post is point 22, and 22 + 3 would lie beyond the final index of 24.
    // That bay is braced to point 23 and so is narrower.
    const [nextX, nextY] = TRACK[Math.min(23, k + 3)];
    girderBeam(ctx, x, 0, x, y, 2.6, light);
    girderBeam(ctx, x, y + 4, nextX, 0, 1.4, mid);
    girderBeam(ctx, nextX, nextY + 4, x, 0, 1.4, mid);
  }
  strokeLine(ctx, rail(0), deep, 5, "round");
  strokeLine(ctx, rail(1.4), CARNIVAL_GOLD.dark, 2.4, "round");
  strokeLine(ctx, rail(2.4), "rgba(255,238,184,0.45)", 0.9, "round");
  for (let k = 0; k < TRACK.length; k += 2) {
    const [x, y] = TRACK[k];
    strokeLine(ctx, [x - 2, y + 1.6, x + 2, y + 1.6], mid, 1.2);
  }
  // The car stands with its floor on the track at about x 34.7, y -16, and is painted after the
  // rails so that it covers them.
  const [x, y] = TRACK[20];
  fillRoundRect(ctx, x - 9, y - 9, 18, 9, 3, across(ctx, CARNIVAL_RED, x - 9, x + 9));
  fillRoundRect(ctx, x - 6.4, y - 7.4, 12.8, 3.6, 1.2, "rgba(20,14,40,0.4)");
  for (const wheel of [x - 5, x + 5]) fillCircle(ctx, wheel, y - 0.4, 1.8, deep);
  for (const k of [2, 7, 12, 17, 22]) {
    carnivalBulb(ctx, TRACK[k][0], TRACK[k][1] - 4.4, 1.3, "#fffaf0", "#6ef0ff");
  }
});

// ---------------------------------------------------------------- moving lights

const live: Record<string, PropOverlay> = {
  hauntedarch(ctx, { p }, clock) {
    // Between 0.28 and 0.78; the cut at zero holds a lamp at its base level for half of each
    // cycle. A phase step of 2.1 is about a third of a turn, so the lamps take turns, peaking
    // left, right, then centre.
    const pulse = (k: number) => 0.28 + 0.5 * Math.max(0, Math.sin(1.9 * clock + p + 2.1 * k));
    softGlow(ctx, "hc|arch-l", -24, -68, 15, CARNIVAL_GOLD_RGB, pulse(0));
    softGlow(ctx, "hc|arch-c", 0, -78, 17, CARNIVAL_PINK_RGB, pulse(1));
    softGlow(ctx, "hc|arch-r", 24, -68, 15, CARNIVAL_CYAN_RGB, pulse(2));
  },

  ghostcarousel(ctx, { p }, clock) {
    // Swings between 0.18 and 0.34; the rim light below follows it at 65 percent, so both breathe
    // together.
    const glow = 0.26 + 0.08 * Math.sin(1.2 * clock + p);
    softGlow(ctx, "hc|caro-top", 0, -60, 26, CARNIVAL_GOLD_RGB, glow);
    softGlow(ctx, "hc|caro-rim", 0, -43, 30, CARNIVAL_PINK_RGB, 0.65 * glow);
  },

  funhouse(ctx, { p }, clock) {
    // The eye moves between 0.16 and 0.44 at a faster rate than the roof light, so the two drift
    // in and out of step.
    softGlow(ctx, "hc|fun-eye", -15, -37, 13, CARNIVAL_CYAN_RGB, 0.3 + 0.14 * Math.sin(2.6 * clock + p));
    softGlow(ctx, "hc|fun-roof", -6, -52, 22, CARNIVAL_PINK_RGB, 0.16 + 0.06 * Math.sin(1.4 * clock + p));
  },

  hauntedwheel(ctx, { p }, clock) {
    const { x: hubX, y: hubY } = HAUNTED_WHEEL_FRAME;
    // The light runs round the rim.
    for (let k = 0; k < 4; k++) {
      const [x, y] = rimPoint((k * TAU) / 4);
      const rgb = k % 2 === 0 ? CARNIVAL_PINK_RGB : CARNIVAL_GOLD_RGB;
      // Each lamp peaks a quarter cycle after the one before, and the angles run clockwise, so the
      // light travels right, bottom, left, top. It ranges from 0.2 to 0.75 and rests at 0.2 for
      // half the cycle.
      const glow = 0.2 + 0.55 * Math.max(0, Math.sin(1.6 * clock + p - 1.57 * k));
      softGlow(ctx, `hc|wheel-${k}`, x, y, 15, rgb, glow);
    }
    softGlow(ctx, "hc|wheel-hub", hubX, hubY, 12, CARNIVAL_GOLD_RGB, 0.24 + 0.08 * Math.sin(2.1 * clock + p));
  },
};

/**
 * An overlay shares its name with the painter it belongs to. The coaster has no entry in live and
 * so adds no moving light.
 */
export const RIDES: PropArtSet = {
  art: { hauntedarch, ghostcarousel, funhouse, hauntedwheel, coasterruin },
  live,
};
