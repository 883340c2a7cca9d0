/** The sea bed: a wreck, corals and what lives among them. */
import { TAU } from "../../core/numbers";
import {
  blend,
  down,
  fillCircle,
  fillCurve,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  frac,
  inClip,
  inFrame,
  paletteGradient,
  pickByHue,
  registerProps,
  shadedBall,
  softGlow,
  starPoints,
  strokeCurve,
  strokeLine,
  strokeSame,
  toneBall,
  toneGradient,
  withoutInk,
} from "../kit";
import type { Ctx, Paint, PropOverlay, PropPainter, Tones } from "../types";

/**
 * Each palette runs from light to dark. Painters either pass the whole triple to a gradient or
 * ball helper, or pick one tone for a flat fill. The palettes are shared, so a change to REEF_PINK
 * shows on the clam, the column, its fish, an anemone, a shell and a jellyfish.
 */
const REEF_CORAL: Tones = { light: "#ffb3a8", mid: "#ff6f61", dark: "#c03c3c" };
const REEF_PINK: Tones = { light: "#ffc2e4", mid: "#ff7ac0", dark: "#b23d84" };
const REEF_ORANGE: Tones = { light: "#ffd08a", mid: "#ff9a3c", dark: "#c2600f" };
const REEF_VIOLET: Tones = { light: "#d8b8ff", mid: "#9a6cf0", dark: "#5a3aae" };
const REEF_TEAL: Tones = { light: "#a8f6e8", mid: "#3fd0b8", dark: "#17806e" };
const REEF_SLATE: Tones = { light: "#9ab0c8", mid: "#61789a", dark: "#3c4e6c" };
const SEA_GREEN: Tones = { light: "#9ee07a", mid: "#4fae4a", dark: "#2a6e30" };
const SEABED_SAND: Tones = { light: "#fff0c8", mid: "#e5cf9b", dark: "#b89a62" };
const WRECK_WOOD: Tones = { light: "#b58a5e", mid: "#7e5634", dark: "#4a301c" };
const URCHIN_NAVY: Tones = { light: "#5a6a9a", mid: "#2f3a68", dark: "#1a2244" };
/**
 * Bare colour channels without an alpha, because the glow calls pass their strength as a separate
 * argument.
 */
const SEA_GLOW = "220,250,255";

const UNDERWATER_PROP_SCALES = {
  sunkenship: 0.95,
  giantclam: 0.8,
  reefcolumn: 0.85,
  coral: 0.9,
  seaweed: 0.9,
  anemone: 0.95,
  seashellrock: 0.9,
  urchinrock: 0.9,
  bubblevent: 0.9,
};

// ---------------------------------------------------------------- shared shapes

/** `strength` is 0..1. */
function drawBubble(ctx: Ctx, x: number, y: number, r: number, strength: number): void {
  // `strength` multiplies all three alphas. The overlays pass 1 - rise, so a bubble has faded to
  // nothing by the time it wraps back to its start.
  fillCircle(ctx, x, y, r, `rgba(200,245,255,${0.18 * strength})`);
  // This call gets no shape of its own, so it must come right after the body's circle and before
  // the highlight starts another path.
  strokeSame(ctx, `rgba(220,250,255,${0.85 * strength})`, 1);
  fillCircle(ctx, x - 0.35 * r, y - 0.35 * r, 0.28 * r, `rgba(255,255,255,${0.85 * strength})`);
}

/** A drift of sand from `x0` to `x1`. */
function drawSandMound(ctx: Ctx, x0: number, x1: number, h: number): void {
  const sand = down(ctx, SEABED_SAND, -h, 2);
  // A quadratic curve gets only halfway to its control point, hence the doubled height. With h = 6
  // the crest lies at 0.25 - 6 + 0.25 = -5.5. Both ends sit at 1, just below ground level.
  fillOutline(
    ctx,
    [
      [x0, 1],
      [(x0 + x1) / 2, -2 * h, x1, 1],
    ],
    sand,
  );
}

/** `facing` is 1 to the right and -1 to the left. */
function drawFish(ctx: Ctx, x: number, y: number, facing: number, tones: Tones): void {
  // The fish is modelled around its own centre with the nose to the right. The sign of `facing`
  // enters through the scale, so -1 turns it to the left.
  inFrame(ctx, [x, y, 0, 0.9 * facing], () => {
    fillPolygon(ctx, [-4, 0, -8, -3, -8, 3], tones.mid);
    fillEllipse(ctx, 0, 0, 5, 3, tones.mid);
    fillEllipse(ctx, 1, -0.8, 2.6, 1, tones.light);
    fillCircle(ctx, 2.6, -0.6, 0.7, "#14203a");
  });
}

// ---------------------------------------------------------------- wreck

/** From the stern castle along the deck to the prow and back along the keel. */
// biome-ignore format: a curve
const HULL = [
  -44, -35, -44, -35, -25, -34, -25, -34, -24, -23, 0, -22, 20, -25, 36, -28, 47, -38,
  46, -12, 34, 0, 34, 0, -34, 0, -46, -8, -44, -35,
];
/**
 * Corner points as x, y pairs in the ship's tilted frame. The two planks nailed across the hole
 * use fixed positions, so move them along with it.
 */
const LEAK = [-13, -8, -8, -10, -3, -7, 3, -9.5, 7, -5, 3, -1.5, -4, -3, -10, -1];

const sunkenship: PropPainter = (ctx) => {
  const { light, mid, dark } = WRECK_WOOD;
  // The tilt of -0.12 radians lifts the prow and sinks the stern, each by about 5.5 units at the
  // hull's ends. What is drawn after this frame stays level with the ground.
  inFrame(ctx, [0, 0, -0.12], () => {
    // The mast goes from -62 down to -20, slightly below the deck at about -22. The hull is
    // painted later and so hides the mast's foot.
    fillRect(ctx, -4, -62, 4, 42, dark);
    fillPolygon(ctx, [0, -60, 20, -52, 14, -44, 18, -36, 9, -39, 0, -34], "#f0e6d2");
    strokeLine(ctx, [6, -56, 5, -38], "rgba(150,128,96,0.5)", 1);
    strokeLine(ctx, [12, -54, 10, -41], "rgba(150,128,96,0.5)", 1);
    strokeLine(ctx, [-9, -64, 22, -52], mid, 2.4, "round");
    // HULL is a start point followed by quadratic segments of four numbers: control x, y and end
    // x, y. Where a control point repeats a neighbouring end point, the segment is a straight
    // edge.
    fillCurve(ctx, HULL, down(ctx, WRECK_WOOD, -34, 0));
    // Clips to the path that the hull fill has just left, so no other shape may be drawn in
    // between. The plank seams overshoot the hull at both ends and rely on this clip.
    inClip(ctx, () => {
      for (const y of [-29, -23, -17, -11, -5]) {
        strokeCurve(ctx, [-46, y, 22, y, 48, y - 9], "rgba(40,24,12,0.5)", 1);
      }
    });
    // Retraces the deck segments of HULL as a highlight. A change to the deck line has to be made
    // in both places.
    strokeCurve(ctx, [-24, -23, 0, -22, 20, -25, 36, -28, 47, -38], light, 2.2, "round");
    strokeLine(ctx, [-45, -35, -24, -34], light, 2.2, "round");
    fillPolygon(ctx, LEAK, "#1c120c");
    for (const x of [-7, 1]) strokeLine(ctx, [x, -9, x - 0.6, -2], mid, 1.4);
    // Four portholes, 15 units apart and each 0.6 higher than the last, from x = -24 to x = 21.
    // The one with k = 2, at x = 6, gets the dark pane.
    for (let k = 0; k < 4; k++) {
      fillCircle(ctx, -24 + 15 * k, -15 - 0.6 * k, 3.6, "#c9a35a");
      fillCircle(ctx, -24 + 15 * k, -15 - 0.6 * k, 2.4, k === 2 ? "#0a1a2e" : "#3a6a8a");
    }
  });
  for (const x of [-30, 22, 30]) {
    strokeCurve(ctx, [x, -4, x - 4, -14, x + 1, -22], SEA_GREEN.mid, 2.4, "round");
  }
  // Sand comes last so that it overlaps the ends of the hull. The gap between the two mounds, from
  // -14 to 18, keeps the leak in view.
  drawSandMound(ctx, -48, -14, 6);
  drawSandMound(ctx, 18, 48, 4);
  return true;
};

const sunkenshipLive: PropOverlay = (ctx, { p }, clock) => {
  for (let k = 0; k < 4; k++) {
    // The k / 4 term keeps the four bubbles a quarter of a climb apart, so they don't leave
    // together. A full climb takes 1 / 0.35, or about 2.9, units of `clock`.
    const rise = frac(0.35 * clock + k / 4 + p);
    drawBubble(ctx, -6 + 4 * Math.sin(8 * rise + k), -64 - 34 * rise, 1.6 + 0.4 * k, 1 - rise);
  }
};

// ---------------------------------------------------------------- clam

/** Half a shell with a wavy rim, hinged at height `y`; a negative `ry` opens upwards. */
function paintFan(ctx: Ctx, y: number, rx: number, ry: number, paint: Paint): void {
  // Step k runs over half an ellipse: 0 is the left end, 4 the point farthest from the hinge and 8
  // the right end. For the lower shell, rim(4, 1) gives (0, -14 + 15) = (0, 1). `out` pushes a
  // point beyond the ellipse.
  const rim = (k: number, out: number) => {
    const angle = (k * Math.PI) / 8;
    return [-out * rx * Math.cos(angle), y + out * ry * Math.sin(angle)];
  };
  const outline = rim(0, 1);
  // Whole steps lie on the ellipse and form the notches. The half steps between them are control
  // points at 1.16 times the radius, which makes eight bulging scallops.
  for (let k = 1; k <= 8; k++) outline.push(...rim(k - 0.5, 1.16), ...rim(k, 1));
  fillCurve(ctx, outline, paint);
  for (let k = 1; k <= 7; k++) {
    // Ribs start close together on the hinge, from x = -9 to x = 9, and fan out to the notches.
    // Their rim points come from the same function as the outline, so they stay on it.
    strokeLine(ctx, [3 * (k - 4), y, ...rim(k, 1)], "rgba(160,40,100,0.45)", 1.2);
  }
}

const giantclam: PropPainter = (ctx) => {
  // The parts are painted from back to front: upper shell, flesh, pearl, lower shell. The pearl
  // reaches down to -10 but the lower shell begins at -14, so the pearl seems to sit inside.
  paintFan(ctx, -16, 27, -29, down(ctx, REEF_PINK, -40, -14, 0.55));
  fillEllipse(ctx, 0, -14, 24, 6, blend(ctx, 0, -20, 0, -10, "#ffe0f0", "#f4a6c8"));
  shadedBall(ctx, 0, -17, 7, "#ffffff", "#e8f6ff", "#a8c8e0");
  paintFan(ctx, -14, 28, 15, down(ctx, REEF_PINK, -16, 2, 0.55));
  return true;
};

/**
 * The glow is centred on the pearl at (0, -17), so the two must move together. Its strength swings
 * between 0.23 and 0.47.
 */
const giantclamLive: PropOverlay = (ctx, { p }, clock) =>
  softGlow(ctx, "uw|pearl", 0, -17, 18, SEA_GLOW, 0.35 + 0.12 * Math.sin(1.8 * clock + p));

// ---------------------------------------------------------------- reef column

const COLUMN_BLOBS: [x: number, y: number, rx: number, ry: number, tones: Tones][] = [
  [0, -10, 18, 11, REEF_SLATE],
  [-2, -30, 15, 11, REEF_SLATE],
  [1, -50, 12, 10, REEF_SLATE],
  [-1, -68, 9, 8, REEF_SLATE],
  [-12, -18, 6, 4, REEF_CORAL],
  [12, -26, 5, 4, REEF_ORANGE],
  [-10, -44, 5, 3.6, REEF_VIOLET],
  [9, -58, 4.6, 3.4, REEF_PINK],
  [0, -76, 5, 3.6, REEF_TEAL],
];

const COLUMN_TUFTS: [x: number, y: number, tones: Tones][] = [
  [-14, -34, REEF_PINK],
  [13, -10, REEF_TEAL],
  [-8, -62, REEF_ORANGE],
];

const reefcolumn: PropPainter = (ctx) => {
  // Table order is painting order: the slate stack from the bottom up, then the coloured growths
  // on it. The fish overlay measures the column from the same table, so editing a blob also
  // changes where fish disappear.
  for (const [x, y, rx, ry, tones] of COLUMN_BLOBS) {
    fillEllipse(ctx, x, y, rx, ry, toneGradient(ctx, tones, x - rx, y - ry, x + rx, y + ry));
  }
  for (const [x, y, { mid }] of COLUMN_TUFTS) {
    // One stroke draws the whole tuft: from the outer tip to the foot, then straight up. The sign
    // of x makes it lean away from the column, so the tuft at (-14, -34) has its outer tip at
    // (-19, -40).
    strokeLine(ctx, [x + 5 * Math.sign(x), y - 6, x, y, x, y - 7], mid, 2, "round");
  }
  drawSandMound(ctx, -24, 24, 4);
  return true;
};

/**
 * The position in this list also sets the orbit. Entries 0, 1 and 2 get radius 20, 23 and 26, mean
 * height -30, -46 and -62, and a higher speed each time.
 */
const COLUMN_FISH = [REEF_ORANGE, REEF_TEAL, REEF_PINK];

/** How far the column reaches at this height, to the left (-1) or to the right (1). */
function columnEdge(side: number, y: number): number {
  // Each blob that crosses this height adds its half width there to its centre, measured towards
  // `side`. At y = -30 the second slate blob gives -2 + 15 = 13 on the right and 2 + 15 = 17 on
  // the left.
  const reaches = COLUMN_BLOBS.map(([cx, cy, rx, ry]) => {
    const up = (y - cy) / ry;
    // A blob that misses this height counts as 0, which also keeps the square root off negative
    // numbers. The result therefore never falls on the far side of the axis.
    return Math.abs(up) < 1 ? side * cx + rx * Math.sqrt(1 - up * up) : 0;
  });
  return side * Math.max(...reaches);
}

/** Draws where a fish at this place isn't hidden by the column. */
function behindColumn(ctx: Ctx, x: number, y: number, draw: () => void): void {
  const side = Math.sign(x);
  ctx.beginPath();
  ctx.moveTo(60 * side, y - 4);
  // Follows the column's edge in steps of one unit, from 4 above the fish to 4 below, which is
  // enough for a body reaching 3 each way. The outer side at 60 lies well beyond the widest orbit.
  // Inside this loop `down` is an offset and not the imported helper.
  for (let down = -4; down <= 4; down++) ctx.lineTo(columnEdge(side, y + down), y + down);
  ctx.lineTo(60 * side, y + 4);
  inClip(ctx, draw);
}

/** Fish circle the column. */
const reefcolumnLive: PropOverlay = (ctx, { p }, clock) => {
  COLUMN_FISH.forEach((tones, k) => {
    const angle = clock * (0.7 + 0.15 * k) + 2.1 * k + 5 * p;
    // The positive half of the sine is the near half of the orbit. There the cosine falls, so x
    // moves to the left, which is why near fish face -1 and far ones 1.
    const isNear = Math.sin(angle) > 0;
    const x = (20 + 3 * k) * Math.cos(angle);
    const y = -30 - 16 * k + 3 * Math.sin(2 * angle);
    const draw = () => drawFish(ctx, x, y, isNear ? -1 : 1, tones);
    // The column isn't repainted here. A near fish can simply be drawn over it, while a far one
    // has to be clipped to look hidden.
    if (isNear) draw();
    else behindColumn(ctx, x, y, draw);
  });
};

// ---------------------------------------------------------------- corals and anemones

function paintBranch(
  ctx: Ctx,
  x: number,
  y: number,
  angle: number,
  length: number,
  width: number,
  depth: number,
  tones: Tones,
): void {
  // Draws one segment, then calls itself twice from the segment's end until `depth` reaches 0. A
  // call with depth 3 makes 1 + 2 + 4 + 8 = 15 segments, and the last 8 end in a ball. Each extra
  // level doubles the tips.
  const endX = x + length * Math.cos(angle);
  const endY = y + length * Math.sin(angle);
  // The wider dark stroke goes first and leaves a rim of 0.8 on each side of the lighter one.
  strokeLine(ctx, [x, y, endX, endY], tones.dark, width + 1.6, "round");
  strokeLine(ctx, [x, y, endX, endY], tones.mid, width, "round");
  if (depth === 0) {
    toneBall(ctx, endX, endY, 0.7 * width, tones);
    return;
  }
  // The two forks differ slightly in angle and length, so the coral isn't a mirror image. Width
  // shrinks by 0.72 per level: 5, 3.6, 2.6, 1.9.
  paintBranch(ctx, endX, endY, angle - 0.5, 0.72 * length, 0.72 * width, depth - 1, tones);
  paintBranch(ctx, endX, endY, angle + 0.45, 0.7 * length, 0.72 * width, depth - 1, tones);
}

const coral: PropPainter = (ctx, hue) => {
  const tones = pickByHue(hue, [REEF_CORAL, REEF_VIOLET, REEF_ORANGE]);
  // Canvas y grows downwards, so straight up is minus a quarter turn. The side stems lean 0.6
  // radians to either side of it.
  const up = -Math.PI / 2;
  paintBranch(ctx, 0, 0, up, 14, 5, 3, tones);
  paintBranch(ctx, -4, 0, up - 0.6, 10, 3.6, 2, tones);
  paintBranch(ctx, 4, 0, up + 0.6, 10, 3.6, 2, tones);
  drawSandMound(ctx, -12, 12, 2.6);
  return true;
};

/** Only the stone that the fronds hold on to. */
const seaweed: PropPainter = (ctx) => {
  fillEllipse(ctx, 0, -1, 9, 4, down(ctx, REEF_SLATE, -5, 3));
  return true;
};

const FROND_HEIGHTS = [40, 54, 56];

const seaweedLive: PropOverlay = (ctx, { p }, clock) => {
  // The index sets the root, at x = -5, 0 or 5, and shifts the phase so that the fronds don't
  // swing in step.
  FROND_HEIGHTS.forEach((height, k) => {
    const x = 5 * k - 5;
    const frond = [x, -2];
    for (let j = 1; j <= 8; j++) {
      const s = j / 8;
      // Sway grows with `s`, so the root stays fixed on the stone and the tip moves up to 6 units.
      // The 3 * s term makes the bend differ along the frond. For the height of 54, j = 4 lies at
      // -2 - 27 = -29.
      frond.push(x + 6 * s * Math.sin(1.4 * clock + 3 * s + k + 4 * p), -2 - s * height);
    }
    strokeLine(ctx, frond, SEA_GREEN.dark, 4.6, "round");
    strokeLine(ctx, frond, SEA_GREEN.mid, 3, "round");
    for (const j of [2, 4, 6]) {
      const side = j === 4 ? -1 : 1;
      // `frond` is a flat list, so point j sits at indexes 2j and 2j + 1. The leaves read the
      // swaying points and thus move with the stem, the middle one on the left.
      fillEllipse(ctx, frond[2 * j] + 4 * side, frond[2 * j + 1], 4.6, 1.8, SEA_GREEN.light, -0.5 * side);
    }
  });
};

/**
 * Both the painted base and the waving tentacles ask here, which keeps their colours the same for
 * one hue. Exactly 0.5 gives violet.
 */
function anemoneTones(hue: number): Tones {
  return hue < 0.5 ? REEF_PINK : REEF_VIOLET;
}

/** Only the base: the tentacles wave. */
const anemone: PropPainter = (ctx, hue) => {
  fillEllipse(ctx, 0, -4, 14, 6, toneGradient(ctx, anemoneTones(hue), 0, -10, 0, 2));
  return true;
};

const anemoneLive: PropOverlay = (ctx, { p, hue }, clock) => {
  const tones = anemoneTones(hue);
  for (let i = 0; i <= 10; i++) {
    const x = -12 + 2.4 * i;
    const sway = 3 * Math.sin(2 * clock + 0.7 * i + 6 * p);
    const tipX = x + 1.6 * sway;
    // The height depends on the index alone: tentacle 0 ends at -20 and tentacle 1 at about -23.4.
    // Only the sideways sway changes with the clock.
    const tipY = -20 - 4 * Math.abs(Math.sin(i));
    const tentacle = [x, -6, x + sway, -14, tipX, tipY];
    strokeCurve(ctx, tentacle, tones.dark, 4, "round");
    strokeCurve(ctx, tentacle, tones.mid, 2.8, "round");
    fillCircle(ctx, tipX, tipY, 1.6, tones.light);
  }
  // Runs from 0 to 1 and back, taking the little fish between (4, -16) and (14, -20). It is drawn
  // after the tentacles and so passes in front of them.
  const dart = 0.5 + 0.5 * Math.sin(0.9 * clock + 3 * p);
  inFrame(ctx, [4 + 10 * dart, -16 - 4 * dart], () => {
    fillPolygon(ctx, [-4.4, 0, -8, -3, -8, 3], REEF_ORANGE.mid);
    fillEllipse(ctx, 0, 0, 5.4, 3.4, REEF_ORANGE.mid);
    fillRect(ctx, -1.4, -3.2, 2, 6.4, "#ffffff");
    fillRect(ctx, 2.6, -2.6, 1.4, 5.2, "#ffffff");
    fillCircle(ctx, 3.6, -0.8, 0.7, "#14203a");
  });
};

// ---------------------------------------------------------------- rocks

function paintShell(ctx: Ctx, x: number, tones: Tones): void {
  // The top is one cubic curve whose control points lie at -10.5. It peaks at about -7.6, so the
  // ribs that end at -6 stay inside.
  fillOutline(
    ctx,
    [
      [x - 5, 1],
      [x - 7.5, -10.5, x + 7.5, -10.5, x + 5, 1],
    ],
    tones.mid,
  );
  for (let n = -2; n <= 2; n++) strokeLine(ctx, [x, 0, x + 2 * n, -6], tones.dark, 0.8);
}

const seashellrock: PropPainter = (ctx) => {
  const rock = [-15, 0, -16, -11, -6, -14, 6, -17, 13, -9, 17, -3, 15, 0, 0, 3, -15, 0];
  fillCurve(ctx, rock, paletteGradient(ctx, REEF_SLATE, -14, -14, 14, 0));
  fillPolygon(ctx, starPoints(-3, -10, 6.4, 2.4), REEF_ORANGE.mid);
  fillCircle(ctx, -3, -10, 1.6, REEF_ORANGE.light);
  paintShell(ctx, -12, REEF_PINK);
  paintShell(ctx, 9, SEABED_SAND);
  return true;
};

/** The spines that point downwards rest on the ground. */
function paintUrchin(ctx: Ctx, x: number, y: number, r: number, tones: Tones): void {
  for (let k = 0; k < 13; k++) {
    // Subtracting a quarter turn points the first spine straight up.
    const angle = (k * TAU) / 13 - TAU / 4;
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    // A positive sine means downwards, and those spines keep 0.4 of their drop. With r = 5 a spine
    // may rise 9 units but goes down 3.6 at most.
    const tipY = y + 1.8 * r * sin * (sin > 0 ? 0.4 : 1);
    // The two base corners lie 1.4 to either side of the centre, at right angles to the spine. The
    // ball painted afterwards covers them.
    const spine = [x - 1.4 * sin, y + 1.4 * cos, x + 1.8 * r * cos, tipY, x + 1.4 * sin, y - 1.4 * cos];
    fillPolygon(ctx, spine, tones.mid);
  }
  toneBall(ctx, x, y, r, tones);
}

const urchinrock: PropPainter = (ctx) => {
  paintUrchin(ctx, -7, -5, 5, REEF_VIOLET);
  paintUrchin(ctx, 7, -4, 4.4, URCHIN_NAVY);
  paintUrchin(ctx, 0, -2, 5.4, REEF_VIOLET);
  return true;
};

const bubblevent: PropPainter = (ctx) => {
  fillPolygon(ctx, [-13, 0, -6, -16, 6, -16, 13, 0], toneGradient(ctx, REEF_SLATE, -10, -16, 10, 0));
  fillEllipse(ctx, 0, -16, 6, 2.4, "#0e2a44");
  fillEllipse(ctx, -7, -4, 3, 1.8, REEF_TEAL.mid, -0.4);
  fillEllipse(ctx, 6, -8, 2.2, 1.4, REEF_TEAL.mid, 0.5);
  return true;
};

const bubbleventLive: PropOverlay = (ctx, { p }, clock) => {
  for (let k = 0; k < 6; k++) {
    const rise = frac(0.6 * clock + k / 6 + p);
    // Starting sizes repeat in threes, 1.4, 2.2 and 3, and every bubble grows by up to 1.2 on its
    // way from -18 to -64.
    const r = 1.4 + 0.8 * (k % 3) + 1.2 * rise;
    drawBubble(ctx, 3 * Math.sin(9 * rise + 2 * k), -18 - 46 * rise, r, 1 - rise);
  }
  softGlow(ctx, "uw|vent", 0, -18, 12, SEA_GLOW, 0.18 + 0.06 * Math.sin(2 * clock + p));
};

// ---------------------------------------------------------------- jellyfish

/** Only shades on the water: the jellyfish float. */
const jellyfish: PropPainter = (ctx, _hue, _worldId, pass) => {
  withoutInk(ctx, pass, () => {
    fillEllipse(ctx, -8, -2, 12, 4, "rgba(220,200,255,0.14)");
    fillEllipse(ctx, 10, 4, 10, 3.4, "rgba(220,200,255,0.14)");
  });
  return true;
};

/** `pulse` (-1..1) spreads the bell. */
function paintJelly(ctx: Ctx, x: number, y: number, pulse: number, clock: number, tones: Tones): void {
  const half = 8 + 1.2 * pulse;
  const bell: number[][] = [
    [x - half, y],
    [x - half, y - 10, x, y - 10],
    [x + half, y - 10, x + half, y],
  ];
  // The dome ended at the right edge, so the hem must run back from right to left or the outline
  // would cross itself. Each step ends on the line y with its control point 2 below, which gives
  // the scallops.
  for (let m = 3; m >= -3; m--) {
    const hem = x + (half * m) / 3;
    bell.push([hem + 1.4, y + 2, hem, y]);
  }
  fillOutline(ctx, bell, blend(ctx, x, y - 8, x, y + 2, tones.light, tones.mid));
  for (let m = -2; m <= 2; m++) {
    const root = x + 3 * m;
    const bend = root + 2.4 * Math.sin(3 * clock + m);
    const tip = root + 1.6 * Math.sin(3 * clock + m + 1);
    // Bend and tip use phases one radian apart, so the tentacles ripple instead of swinging
    // stiffly. Their ends draw up by `pulse` as the bell spreads.
    strokeCurve(ctx, [root, y + 1, bend, y + 7, tip, y + 12 - pulse], tones.light, 1.2, "round");
  }
  fillEllipse(ctx, x - 0.35 * half, y - 6, 2.4, 1.4, "rgba(255,255,255,0.6)", -0.5);
}

const jellyfishLive: PropOverlay = (ctx, { p }, clock) => {
  ctx.globalAlpha = 0.9;
  [REEF_PINK, REEF_VIOLET].forEach((tones, i) => {
    const pulse = Math.sin(2.2 * clock + 1.7 * i + 5 * p);
    const x = -8 + 18 * i + 3 * Math.sin(0.4 * clock + i);
    paintJelly(ctx, x, -16 + 6 * i - 2 * pulse, pulse, clock, tones);
  });
  // The alpha was set directly on the shared context, so without this line whatever is drawn next
  // would be translucent too.
  ctx.globalAlpha = 1;
};

// Registration happens when the module loads. Names tie the tables together: `live` adds the
// moving part to the `art` of the same name. The `buckets` counts equal the number of palettes
// coral and anemone choose from, so adjust them with those choices.
registerProps({
  scale: UNDERWATER_PROP_SCALES,
  art: {
    sunkenship,
    giantclam,
    reefcolumn,
    coral,
    seaweed,
    anemone,
    seashellrock,
    urchinrock,
    bubblevent,
    jellyfish,
  },
  live: {
    sunkenship: sunkenshipLive,
    giantclam: giantclamLive,
    reefcolumn: reefcolumnLive,
    seaweed: seaweedLive,
    anemone: anemoneLive,
    bubblevent: bubbleventLive,
    jellyfish: jellyfishLive,
  },
  tall: ["sunkenship", "reefcolumn", "seaweed"],
  shadow: {
    sunkenship: [44, 9, 4, 1.5],
    giantclam: [26, 6, 3, 1.2],
    reefcolumn: [20, 5, 3, 1.2],
    coral: [12, 3.6, 2, 1],
    seaweed: [9, 3, 2, 1],
    anemone: [14, 4, 2, 1],
    seashellrock: [15, 4, 2, 1],
    urchinrock: [13, 3.6, 2, 1],
    bubblevent: [13, 3.6, 2, 1],
  },
  buckets: { coral: 3, anemone: 2 },
});
