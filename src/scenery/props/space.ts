/** The space island: white hulls, orange bands, cyan lights and its small green inhabitants. */
import { TAU } from "../../core/numbers";
import {
  blend,
  fillBowl,
  fillCircle,
  fillCurve,
  fillDome,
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
  paletteGradient,
  registerProps,
  shadedBall,
  softGlow,
  starPoints,
  strokeBracing,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
  toneGradient,
  withoutInk,
} from "../kit";
import type { Ctx, PropOverlay, PropPainter, Tones } from "../types";

/**
 * Paints the space props in two layers and registers both: painters draw the still art on y = 0
 * with up negative, and overlays add what moves or blinks. Every overlay is worked out from the
 * clock alone, with p shifting its phase, so nothing is remembered between frames. Several props
 * are split across the layers, with a mast, column or cap in the painter and the lamp, head, dish
 * or orb in the overlay; their coordinates must be kept in step by hand. Some helpers act on the
 * path left by the call before them, so the order of calls matters within a shape as well as
 * between shapes.
 */
const HULL_WHITE: Tones = { light: "#ffffff", mid: "#e3e9f5", dark: "#9aa6c2" };
const PANEL_STEEL: Tones = { light: "#b9c4dc", mid: "#7f8bab", dark: "#4d587a" };
const SPACE_NAVY: Tones = { light: "#5a6588", mid: "#39425f", dark: "#222a42" };
const SPACE_ORANGE: Tones = { light: "#ffc27a", mid: "#ff8f1c", dark: "#c25a0a" };
const ROCKET_RED: Tones = { light: "#ff8a8a", mid: "#ef3b4a", dark: "#a01f33" };
const MOON_GREY: Tones = { light: "#b8c0d6", mid: "#8a93ad", dark: "#5c6582" };
const CRYSTAL_VIOLET: Tones = { light: "#f1d6ff", mid: "#b46bff", dark: "#6a2fc4" };
const CRYSTAL_CYAN: Tones = { light: "#e6fdff", mid: "#5fe6ff", dark: "#1d8fc4" };
const ALIEN_GREEN: Tones = { light: "#c4ff9a", mid: "#6fdc4a", dark: "#2f9a2a" };
const FERN_TEAL: Tones = { light: "#7ff0c8", mid: "#2fbf9a", dark: "#1a7a6a" };

/**
 * The glow colours are bare red, green and blue numbers because softGlow takes the opacity
 * separately. GLOW_CYAN is the same colour as the #7cf3ff used for the lamps in the still art.
 */
const GLOW_CYAN = "124,243,255";
const GLOW_RED = "255,90,90";
const GLOW_FLAME = "255,190,110";

const SPACE_PROP_SCALES = {
  spacestation: 0.95,
  rocketpad: 0.9,
  satellitedish: 0.9,
  ufo: 0.9,
  rover: 0.85,
  energypylon: 0.85,
  moonrock: 1.05,
  spacecrystal: 0.85,
  alienfern: 0.75,
  aliens: 0.9,
};

// ---------------------------------------------------------------- shared shapes

/** A lamp that glows in the sprite. */
function glowDot(ctx: Ctx, x: number, y: number, r: number): void {
  // The second size follows the radius, so a lamp of 3.2 gets 9.6 and small lamps keep a small
  // halo.
  glowing(ctx, "#7cf3ff", 3 * r, () => fillCircle(ctx, x, y, r, "#e8feff"));
}

/**
 * A dark hollow with a lit rim at its lower right, both sized from rx and ry so that one shape
 * serves ground craters and tiny pits. With rx = 9 and ry = 2.6 the rim is centred 1.8 to the
 * right and 0.91 lower.
 */
function moonCrater(ctx: Ctx, x: number, y: number, rx: number, ry: number): void {
  fillEllipse(ctx, x, y, rx, ry, "rgba(40,48,80,0.35)");
  fillBowl(ctx, x + 0.2 * rx, y + 0.35 * ry, 0.8 * rx, 0.45 * ry, "rgba(255,255,255,0.35)");
}

// ---------------------------------------------------------------- station

const spacestation: PropPainter = (ctx) => {
  fillRoundRect(ctx, -46, -22, 28, 22, 6, paletteGradient(ctx, HULL_WHITE, -46, -22, -20, 0));
  fillRect(ctx, -46, -9, 28, 3.4, SPACE_ORANGE.mid);
  fillCircle(ctx, -32, -15, 4.6, PANEL_STEEL.dark);
  glowDot(ctx, -32, -15, 3.2);

  // The dome reaches left to x = -24 and the hall ends at -18, so painting the dome second hides
  // the end of the hall.
  fillDome(ctx, 6, 0, 30, 32, toneGradient(ctx, HULL_WHITE, -26, -34, 34, 0));
  // No shape is passed here: the clip relies on the path that fillDome has just left. A shape
  // drawn between the two calls would change what is clipped.
  inClip(ctx, () => {
    for (const [rx, ry] of [
      [30, 22],
      [30, 12],
      [16.6, 32],
      [0.1, 32],
    ]) {
      // From pi to a full turn is the upper half of an ellipse on a canvas. The wide pairs give
      // the level seams and the 32-high pairs the upright ones; a radius of 0.1 makes the middle
      // seam almost a straight line.
      strokeEllipse(ctx, 6, 0, rx, ry, "rgba(90,105,150,0.45)", 1, Math.PI, TAU);
    }
    fillEllipse(ctx, -6, -20, 9, 5, "rgba(255,255,255,0.55)", -0.6);
  });
  for (const x of [-12, 22]) {
    fillRoundRect(ctx, x - 4, -14, 8, 6, 2, SPACE_NAVY.mid);
    glowDot(ctx, x, -11, 2.2);
  }
  fillRoundRect(ctx, 0, -15, 12, 15, 5, SPACE_ORANGE.mid);
  fillRoundRect(ctx, 2.4, -12.5, 7.2, 12.5, 3.4, SPACE_NAVY.mid);
  fillRect(ctx, 3.6, -10.5, 4.8, 2, "rgba(124,243,255,0.5)");

  // The mast ends at (28, -52), just under the blinking lamp that spacestationLive puts at (28,
  // -53).
  strokeLine(ctx, [22, -26, 28, -52], PANEL_STEEL.light, 2);
  strokeLine(ctx, [20, -39, 32, -42], PANEL_STEEL.light, 1.4);
  strokeLine(ctx, [22.6, -46, 31, -48], PANEL_STEEL.light, 1.4);
  return true;
};

const spacestationLive: PropOverlay = (ctx, { p }, clock) => {
  // The threshold above zero keeps the lamp lit for about 44 percent of each cycle, a little less
  // than it is dark.
  const isLit = Math.sin(3 * clock + 7 * p) > 0.2;
  fillCircle(ctx, 28, -53, 2, isLit ? "#ff5a5a" : "#7a2a35");
  if (isLit) softGlow(ctx, "sw|mast", 28, -53, 7, GLOW_RED, 0.8);
  // The light in the windows never goes out: its opacity stays between 0.07 and 0.17.
  softGlow(ctx, "sw|win", 6, -10, 26, GLOW_CYAN, 0.12 + 0.05 * Math.sin(1.4 * clock + p));
};

// ---------------------------------------------------------------- rocket pad

function paintPad(ctx: Ctx): void {
  // Both ellipses share this gradient, so the middle of the pad matches the gaps between the
  // stripes.
  const navy = paletteGradient(ctx, SPACE_NAVY, 0, -6, 0, 8);
  fillEllipse(ctx, 0, 0, 30, 7.5, navy);
  inClip(ctx, () => {
    // Nine slanted stripes, 4 wide and 4 apart, start at s = -36 and end at 28. They run past the
    // rim on both sides, and the clip to the ellipse above trims them.
    for (let s = -36; s < 36; s += 8) fillPolygon(ctx, [s, -9, s + 4, -9, s + 8, 9, s + 4, 9], "#ffd23a");
  });
  // Covering the middle leaves the stripes only as a ring, 6 wide at the left and right.
  fillEllipse(ctx, 0, -0.6, 24, 5.4, navy);
}

const rocketpad: PropPainter = (ctx) => {
  paintPad(ctx);
  for (const x of [-22, -15]) strokeLine(ctx, [x, -2, x, -70], PANEL_STEEL.mid, 1.6);
  strokeBracing(ctx, -22, -15, -6, -70, 8, PANEL_STEEL.mid, 1);
  // The arm runs one unit past the hull's left edge at x = -8; the hull is painted later and hides
  // the end.
  strokeLine(ctx, [-15, -50, -7, -50], PANEL_STEEL.mid, 1.8);

  // One gradient spans both fins, so mirroring their shape with side does not mirror the light.
  const fins = paletteGradient(ctx, SPACE_ORANGE, -16, -24, 16, -4);
  for (const side of [-1, 1]) {
    fillOutline(
      ctx,
      [
        [8 * side, -26],
        [17 * side, -16, 15 * side, -5],
        [7 * side, -10],
      ],
      fins,
    );
  }
  fillPolygon(ctx, [-5, -10, 5, -10, 7, -4, -7, -4], paletteGradient(ctx, PANEL_STEEL, -6, -10, 6, -4));
  outlinePath(ctx, [
    [-8, -10],
    [-8, -58],
    [-8, -78, 0, -92],
    [8, -78, 8, -58],
    [8, -10],
  ]);
  // outlinePath only lays the path and paints nothing. The plain rectangles inside are cut to that
  // outline, which gives the nose and the band the curve of the hull; the red comes after the
  // white because it overlaps the top of it.
  inClip(ctx, () => {
    fillRect(ctx, -9, -93, 18, 84, paletteGradient(ctx, HULL_WHITE, -9, 0, 9, 0));
    fillRect(ctx, -9, -94, 18, 26, paletteGradient(ctx, ROCKET_RED, -8, -92, 8, -66));
    fillRect(ctx, -9, -22, 18, 4, ROCKET_RED.mid);
  });
  fillCircle(ctx, 0, -50, 4.6, PANEL_STEEL.dark);
  glowDot(ctx, 0, -50, 3.2);
  fillCircle(ctx, -1.2, -51.4, 1, "rgba(255,255,255,0.8)");
  fillRect(ctx, -1.6, -24, 3.2, 18, SPACE_ORANGE.mid);
  return true;
};

const rocketpadLive: PropOverlay = (ctx, { p }, clock) => {
  // Two sines of unrelated speed make the flicker look irregular. It stays between 0.45 and 0.95,
  // so the flame shrinks but never vanishes.
  const flicker = 0.7 + 0.15 * Math.sin(17 * clock + 5 * p) + 0.1 * Math.sin(7.3 * clock);
  softGlow(ctx, "sw|flame", 0, -2, 10, GLOW_FLAME, 0.55 * flicker);
  fillOutline(
    ctx,
    [
      [-4, -4],
      [0, 9 * flicker - 4, 4, -4],
    ],
    "#ffd36b",
  );
  for (let puff = 0; puff < 3; puff++) {
    // The puffs are a third of a cycle apart, and each lives for 1 / 0.35, about 2.9 units of the
    // clock, before its age wraps to 0.
    const age = frac(0.35 * clock + puff / 3 + p);
    const side = puff % 2 === 1 ? 1 : -1;
    // A puff fades to nothing as its age nears 1, which hides the jump back to the start. At age
    // 0.5 it is 18 out from the middle, at y = -5, with radius 6 and opacity 0.25.
    const steam = `rgba(235,240,255,${0.5 * (1 - age)})`;
    fillCircle(ctx, side * (8 + 20 * age), -2 - 6 * age, 3 + 6 * age, steam);
  }
};

// ---------------------------------------------------------------- satellite dish

const satellitedish: PropPainter = (ctx) => {
  fillRoundRect(ctx, -12, -14, 24, 14, 4, paletteGradient(ctx, HULL_WHITE, -12, -14, 12, 0));
  fillRect(ctx, -12, -6, 24, 2.6, SPACE_ORANGE.mid);
  // The column stops at y = -28, where the dish from the overlay covers its top: that dish is
  // centred on y = -34 and is 15 high either way.
  fillRect(ctx, -3.5, -28, 7, 14, paletteGradient(ctx, PANEL_STEEL, -4, -26, 4, -14));
  glowDot(ctx, 7, -9, 1.6);
  return true;
};

const satellitedishLive: PropOverlay = (ctx, { p }, clock) => {
  // The swing stops at 0.9 radians to either side, so the cosine stays above 0.62 and the ellipse
  // radii stay positive.
  const swivel = 0.9 * Math.sin(0.5 * clock + 6 * p);
  const width = Math.cos(swivel);
  // The feed arm shows the turn: it points straight at the viewer when swivel is 0 and reaches
  // about 11 to the side at full swing, while the dish narrows from 20 to about 14.
  const tip = 14 * Math.sin(swivel);
  const isLit = Math.sin(4 * clock + 3 * p) > 0;
  inFrame(ctx, [0, -34], () => {
    fillEllipse(ctx, 0, 0, 4 + 16 * width, 15, "#dfe6f4");
    // This outlines the ellipse filled just before, so it must come ahead of the inner one.
    strokeSame(ctx, "rgba(20,30,60,0.55)", 1.4);
    fillEllipse(ctx, 2 * width, 0, 2 + 12 * width, 11, "#b8c3dc");
    strokeLine(ctx, [0, 0, tip, -2], "#4d587a", 1.4);
    fillCircle(ctx, tip, -2, 2, isLit ? "#9ffcff" : "#3f7f96");
    if (isLit) softGlow(ctx, "sw|feed", 0, 0, 8, GLOW_CYAN, 0.6);
  });
};

// ---------------------------------------------------------------- saucer and rover

const ufo: PropPainter = (ctx) => {
  // The legs go first because the saucer covers their upper ends. The last two numbers of a leg
  // are its foot, where the pad is drawn.
  for (const leg of [
    [-14, -12, -22, 0],
    [14, -12, 22, 0],
    [0, -12, 0, 1],
  ]) {
    strokeLine(ctx, leg, PANEL_STEEL.dark, 2);
    fillEllipse(ctx, leg[2], leg[3], 4, 1.6, PANEL_STEEL.mid);
  }
  // The order builds depth: glass, then the pilot, then a glint over the pilot, and finally the
  // saucer, which hides the pilot's lower part.
  fillDome(ctx, 0, -20, 13, 15, blend(ctx, -12, -36, 12, -18, "#f0ffff", "#8ef0ff", "#3aa6d6"));
  fillEllipse(ctx, 0, -27, 5.4, 6, ALIEN_GREEN.mid);
  for (const side of [-1, 1]) fillEllipse(ctx, 2.2 * side, -28.6, 1.4, 2, "#1a1a2a", 0.3 * side);
  fillEllipse(ctx, -8, -28, 3, 1.5, "rgba(255,255,255,0.7)", -0.9);
  const saucer = blend(ctx, 0, -26, 0, -8, HULL_WHITE.light, HULL_WHITE.mid, PANEL_STEEL.mid);
  fillEllipse(ctx, 0, -17, 32, 9, saucer);
  fillBowl(ctx, 0, -14, 26, 5, paletteGradient(ctx, PANEL_STEEL, 0, -16, 0, -8));
  fillEllipse(ctx, -12, -21, 10, 2, "rgba(255,255,255,0.7)", -0.1);
  return true;
};

const ufoLive: PropOverlay = (ctx, { p }, clock) => {
  const step = Math.floor(6 * clock + 10 * p);
  [-26, -15, -4, 7, 18, 27].forEach((x, lamp) => {
    // Two of the six lamps are lit at a time, three places apart. Step 0 lights lamps 0 and 3,
    // step 1 lights 2 and 5, and step 2 lights 1 and 4, so the light runs to the left. The outer
    // lamps sit slightly lower to follow the curve of the saucer.
    fillCircle(ctx, x, -17 + 0.06 * Math.abs(x), 1.8, (step + lamp) % 3 === 0 ? "#fff36b" : "#8a6a2a");
  });
  softGlow(ctx, "sw|ufo", 0, -22, 22, GLOW_CYAN, 0.18 + 0.06 * Math.sin(2 * clock + p));
};

const rover: PropPainter = (ctx) => {
  // The far wheels are shifted 3 right and 1 up and painted before the body, so they show only
  // where the body and the near wheels leave them free.
  for (const x of [-15, 0, 15]) fillCircle(ctx, x + 3, -6, 5.4, SPACE_NAVY.dark);
  fillRoundRect(ctx, -22, -21, 44, 12, 4, paletteGradient(ctx, HULL_WHITE, -22, -22, 22, -8));
  fillRect(ctx, -22, -12, 44, 3, SPACE_ORANGE.mid);
  fillPolygon(
    ctx,
    [-20, -24, 18, -24, 22, -29, -16, -29],
    blend(ctx, -20, -30, 20, -24, "#6aa8ff", "#2a4fa8"),
  );
  // The lines lean by the same 4 units as the ends of the panel, so they run parallel to them.
  for (const x of [-12, -4, 4, 12]) strokeLine(ctx, [x, -24, x + 4, -29], "rgba(200,230,255,0.6)", 0.8);
  strokeLine(ctx, [0, -21, 0, -24], PANEL_STEEL.dark, 1.4);
  // The mast top at y = -36 lies inside the head that roverLive draws around y = -39, so no gap
  // shows.
  strokeLine(ctx, [14, -21, 14, -36], PANEL_STEEL.dark, 1.8);
  for (const x of [-15, 0, 15]) {
    fillCircle(ctx, x, -5, 5.6, SPACE_NAVY.mid);
    fillCircle(ctx, x, -5, 2.2, PANEL_STEEL.light);
  }
  return true;
};

const roverLive: PropOverlay = (ctx, { p }, clock) => {
  // The eyes jump between two positions without easing and look right for about 40 percent of the
  // time. At the far right the outer pupil just touches the edge of the head at x = 6.
  const look = Math.sin(0.7 * clock + 6 * p) > 0.3 ? 2.2 : -2.2;
  inFrame(ctx, [14, -39], () => {
    fillRoundRect(ctx, -6, -4, 12, 8, 3, "#f2f5fb");
    strokeSame(ctx, "rgba(20,30,60,0.55)", 1);
    for (const eye of [-1.6, 2]) {
      fillCircle(ctx, look + eye, 0, 1.8, "#1a2244");
      fillCircle(ctx, look + eye - 0.4, -0.6, 0.6, "#9ffcff");
    }
  });
  // The lamp flashes for roughly 30 percent of its cycle.
  if (Math.sin(2.6 * clock + 4 * p) > 0.6) softGlow(ctx, "sw|rover", -20, -16, 6, GLOW_FLAME, 0.9);
};

// ---------------------------------------------------------------- energy pylon

const energypylon: PropPainter = (ctx) => {
  fillPolygon(ctx, [-14, 0, -10, -10, 10, -10, 14, 0], paletteGradient(ctx, SPACE_NAVY, -14, 0, 14, 0));
  fillPolygon(ctx, [-7, -10, -4, -56, 4, -56, 7, -10], paletteGradient(ctx, HULL_WHITE, -7, 0, 7, 0));
  // Only what is painted inside the callback glows, so the rest of the pylon keeps plain edges.
  glowing(ctx, "#7cf3ff", 4, () => strokeLine(ctx, [0, -12, 0, -54], CRYSTAL_CYAN.mid, 1.4));
  fillRect(ctx, -7, -22, 14, 3, SPACE_ORANGE.mid);
  fillRoundRect(ctx, -6, -60, 12, 5, 2, paletteGradient(ctx, PANEL_STEEL, -6, 0, 6, 0));
  return true;
};

const energypylonLive: PropOverlay = (ctx, { p }, clock) => {
  const pulse = 0.6 + 0.4 * Math.sin(2.4 * clock + 5 * p);
  // With pulse running from 0.2 to 1, the opacity goes from 0.29 to 0.65 and the orb never goes
  // dark.
  softGlow(ctx, "sw|orb", 0, -68, 18, GLOW_CYAN, 0.45 * pulse + 0.2);
  // The underside of the orb is at y = -61.5 and the cap of the pylon at -60, so the orb hovers
  // just above it.
  shadedBall(ctx, 0, -68, 6.5, "#ffffff", "#8ef6ff", "#2aa6d6");
  const turn = 1.6 * clock + 3 * p;
  const ry = 3.6 + 1.4 * Math.sin(turn);
  // The ring opens and closes as ry moves between 2.2 and 5, and it rocks at half that speed, so
  // the whole motion repeats only after two openings. It is drawn after the orb and passes wholly
  // in front of it.
  strokeEllipse(ctx, 0, -68, 11, ry, "#ffb04a", 1.6, 0, TAU, 0.3 * Math.sin(turn / 2));
};

// ---------------------------------------------------------------- rocks and crystals

/** `w` and `h` are half sizes; stands on (x, y). */
function paintMoonLump(ctx: Ctx, x: number, y: number, w: number, h: number): void {
  const lump = [
    [x - w, y],
    [x - 1.05 * w, y - 1.7 * h, x - 0.3 * w, y - 1.9 * h],
    [x + 0.6 * w, y - 2.1 * h, x + w, y - 0.9 * h],
    [x + 1.1 * w, y - 0.2 * h, x + 0.8 * w, y],
    [x, y + 0.3 * h, x - w, y],
  ];
  fillOutline(ctx, lump, paletteGradient(ctx, MOON_GREY, x - w, y - 2 * h, x + w, y));
  // Craters are placed and sized in shares of w and h, so they stay on the lump at any size.
  moonCrater(ctx, x - 0.25 * w, y - 1.1 * h, 0.28 * w, 0.22 * h);
  moonCrater(ctx, x + 0.4 * w, y - 0.5 * h, 0.16 * w, 0.14 * h);
}

const moonrock: PropPainter = (ctx, hue, _worldId, pass) => {
  // The mirrored look swaps the sides but uses slightly different offsets, so it is not an exact
  // reflection. Together they fill the two buckets registered for this prop.
  const isMirrored = hue > 0.5;
  withoutInk(ctx, pass, () => moonCrater(ctx, isMirrored ? -14 : 14, 0, 9, 2.6));
  paintMoonLump(ctx, isMirrored ? 6 : -4, 0, 14, 8);
  // The small lump stands one unit lower and is painted second, which puts it in front.
  paintMoonLump(ctx, isMirrored ? -8 : 12, 1, 8, 5);
  return true;
};

const spacecrystal: PropPainter = (ctx, hue) => {
  const isCyan = hue > 0.5;
  const tones = isCyan ? CRYSTAL_CYAN : CRYSTAL_VIOLET;
  // A shard is centred on x at the ground, with w its half width and lean the sideways shift of
  // its tip. The shoulders sit at three quarters of the height and take 0.6 of the lean. For the
  // first shard below, the tip is at (-13, -18) and the left shoulder at (-14.92, -13.5).
  const shard = (x: number, h: number, w: number, lean: number) => {
    const shoulder = 0.6 * lean;
    const outline = [
      ...[x - w, 0, x - 0.8 * w + shoulder, -0.75 * h, x + lean, -h],
      ...[x + 0.8 * w + shoulder, -0.75 * h, x + w, 0],
    ];
    fillPolygon(ctx, outline, paletteGradient(ctx, tones, x - w, -h, x + w, 0));
    // The bright facet shares the tip and stays on the left half, so every shard seems lit from
    // the same side.
    const facet = [x - 0.4 * w, -1, x - 0.5 * w + shoulder, -0.7 * h, x + lean, -h, x, -1];
    fillPolygon(ctx, facet, "rgba(255,255,255,0.45)");
  };
  glowing(ctx, isCyan ? "#7cf3ff" : "#c98bff", 8, () => {
    shard(-9, 18, 4.4, -4);
    shard(9, 15, 4, 4);
    // The tall shard comes last and covers the inner edges of its two neighbours.
    shard(0, 28, 6, 0);
  });
  const pebbles = paletteGradient(ctx, tones, -16, -4, 16, 1);
  for (const [x, y, r] of [
    [-15, 0.4, 2.2],
    [14, 0.6, 1.8],
    [-5, 1.2, 1.4],
    [6, 1, 1.6],
  ]) {
    fillPolygon(
      ctx,
      [x - r, y, x - 0.3 * r, y - 1.6 * r, x + r, y - 0.4 * r, x + 0.6 * r, y + 0.3 * r],
      pebbles,
    );
  }
  return true;
};

/** A sparkle slides down the crystal, then stays away for a while. */
const spacecrystalLive: PropOverlay = (ctx, { p }, clock) => {
  const slide = (0.5 * clock + 3 * p) % 2.4;
  // The cycle is 2.4 long and only its first unit shows. At half the speed of the clock that is 2
  // units of sliding and 2.8 of rest.
  if (slide > 1) return;
  // The sine is zero at both ends of the slide, so the sparkle fades in and out instead of
  // popping.
  const alpha = 0.9 * Math.sin(Math.PI * slide);
  fillPolygon(ctx, starPoints(0, 20 * slide - 26, 4, 1, 4), `rgba(255,255,255,${alpha})`);
};

/** Only a halo on the ground: the rock itself floats. */
const asteroid: PropPainter = (ctx, _hue, _worldId, pass) => {
  withoutInk(ctx, pass, () => fillEllipse(ctx, 0, 6, 18, 5, "rgba(124,243,255,0.12)"));
  return true;
};

/**
 * The points lie around (0, 0), so the rock turns about its own middle.
 */
const ASTEROID = [
  [-13, 0],
  [-13, -9, -4, -11],
  [7, -13, 12, -5],
  [15, 3, 8, 8],
  [-2, 11, -9, 7],
  [-14, 4, -13, 0],
];

const asteroidLive: PropOverlay = (ctx, { p }, clock) => {
  // The centre floats between y = -10.2 and -5.8, above the halo that the still art leaves on the
  // ground.
  const y = 2.2 * Math.sin(1.1 * clock + p) - 8;
  // The gradient and the craters are drawn inside the frame and so tilt with the rock, by at most
  // 0.25 radians.
  inFrame(ctx, [0, y, 0.25 * Math.sin(0.4 * clock + 3 * p)], () => {
    fillOutline(ctx, ASTEROID, paletteGradient(ctx, MOON_GREY, -12, -10, 12, 10));
    strokeSame(ctx, "rgba(20,30,60,0.6)", 1.2);
    moonCrater(ctx, -3, -4, 3.6, 2.6);
    moonCrater(ctx, 5, 3, 2.4, 1.8);
    moonCrater(ctx, -7, 3, 1.6, 1.2);
  });
};

// ---------------------------------------------------------------- the living

const ALIENFERN_BULBS = [
  { x: -7, y: -11, color: "#ff7ae0", glow: "255,122,224" },
  { x: 1.5, y: -15, color: "#7cf3ff", glow: GLOW_CYAN },
  { x: 8.5, y: -10, color: "#ff7ae0", glow: "255,122,224" },
];

const alienfern: PropPainter = (ctx) => {
  // A stem ends 3.6 below the centre of its bulb, inside the bulb's half height of 4.4. The bulbs
  // are painted last and hide the joints.
  for (const { x, y } of ALIENFERN_BULBS) {
    strokeCurve(ctx, [0.3 * x, 0, 1.1 * x, 0.4 * y, x, y + 3.6], "#2f9a8a", 2.2, "round");
  }
  const leaves = paletteGradient(ctx, FERN_TEAL, -14, -10, 14, 0);
  for (const side of [-1, 1]) {
    // A frond that curls up at its end, and a broad leaf before it.
    const frond = [0, 0, 11 * side, -3, 14 * side, -11, 15 * side, -16, 11.6 * side, -14.6];
    strokeCurve(ctx, frond, FERN_TEAL.mid, 2, "round");
    fillCurve(ctx, [0, 0, 7 * side, -9, 14 * side, -4, 9 * side, 1.4, 0, 0], leaves);
    strokeCurve(ctx, [2 * side, -1.4, 7 * side, -4, 12 * side, -3.4], "rgba(12,80,70,0.5)", 0.8, "round");
  }
  for (const { x, y, color } of ALIENFERN_BULBS) {
    glowing(ctx, color, 6, () => fillEllipse(ctx, x, y, 3.6, 4.4, color));
    // The highlight stays outside the glowing call, so it adds no halo of its own.
    fillEllipse(ctx, x - 1.1, y - 1.6, 1.1, 1.6, "rgba(255,255,255,0.6)", -0.3);
  }
  return true;
};

const alienfernLive: PropOverlay = (ctx, { p }, clock) => {
  ALIENFERN_BULBS.forEach(({ x, y, glow }, k) => {
    // Clamping the sine at 0 leaves a bulb at 0.25 for half of each cycle, then lifts it to 0.75.
    // The 2.1 per bulb is about a third of a turn, so the three brighten one after another.
    const alpha = 0.25 + 0.5 * Math.max(0, Math.sin(1.8 * clock + 2.1 * k + 5 * p));
    softGlow(ctx, `sw|fern${k}`, x, y, 8, glow, alpha);
  });
};

/** A little alien that stands on (x, y - hop); `facing` is 1 or -1, `wave` moves its left arm, -1..1. */
function drawAlien(
  ctx: Ctx,
  x: number,
  y: number,
  scale: number,
  hop: number,
  wave: number,
  yellowTips: boolean,
  facing: number,
): void {
  const { light, mid, dark } = ALIEN_GREEN;
  const ink = "rgba(20,40,30,0.6)";
  // A negative x scale mirrors the whole figure, while the y scale stays positive so that it
  // remains upright.
  inFrame(ctx, [x, y - hop, 0, scale * facing, scale], () => {
    for (const side of [-1, 1]) fillEllipse(ctx, 2.4 * side, 0, 2.4, 1.2, dark);
    fillEllipse(ctx, 0, -5, 4.4, 5.4, mid);
    strokeSame(ctx, ink, 0.9);
    strokeLine(ctx, [4, -6, 6.6, -3], mid, 2, "round");
    // The absolute value raises the hand on both sides of the swing: it rests at (-7, -10) and
    // rises to y = -12.6 whether wave is 1 or -1.
    strokeLine(ctx, [-4, -7, -7 - 1.4 * wave, -10 - 2.6 * Math.abs(wave)], mid, 2, "round");
    fillEllipse(ctx, 0, -15, 7, 6, light);
    strokeSame(ctx, ink, 0.9);
    for (const side of [-1, 1]) {
      strokeLine(ctx, [2.4 * side, -20, 4 * side, -25], dark, 1);
      fillCircle(ctx, 4 * side, -25.6, 1.5, yellowTips ? "#fff36b" : "#ff7ae0");
      fillEllipse(ctx, 2.6 * side, -15, 1.9, 2.5, "#1a1a2a", 0.2 * side);
      fillCircle(ctx, 2.6 * side + 0.5, -16, 0.7, "#ffffff");
    }
  });
}

/** Only pebbles: the aliens hop about on them. */
const aliens: PropPainter = (ctx) => {
  const grey = paletteGradient(ctx, MOON_GREY, -16, -2, 16, 3);
  fillEllipse(ctx, -16, 1, 2.6, 1.8, grey);
  fillEllipse(ctx, 16, 2, 2, 1.4, grey);
  fillEllipse(ctx, 8, 4, 1.4, 1, grey);
  return true;
};

/** Place, size and direction, the one in front last. */
const ALIENS = [
  [-9, 0, 0.9, 1],
  [9, 1, 0.85, -1],
  [0, 2.4, 1, 1],
];

const aliensLive: PropOverlay = (ctx, { p }, clock) => {
  ALIENS.forEach(([x, y, size, facing], k) => {
    // The clamp keeps an alien on the ground for half of each cycle and lets it rise at most 2.4;
    // the index shifts the phase so the three do not jump together.
    const hop = 2.4 * Math.max(0, Math.sin(4 * clock + 2.2 * k + 6 * p));
    // Only the last entry, the alien in front, waves; the others hold the arm at rest.
    const wave = k === 2 ? Math.sin(7 * clock + p) : 0;
    // The antenna tips are yellow for a third of each cycle, at a different moment for each alien.
    drawAlien(ctx, x, y, size, hop, wave, Math.sin(3 * clock + 1.3 * k + 4 * p) > 0.5, facing);
  });
};

// Every art entry except the moon rock has a live part. The asteroid has no scale or shadow entry,
// and its still art is just the halo, so the rock depends on the overlay to appear at all.
registerProps({
  scale: SPACE_PROP_SCALES,
  art: {
    spacestation,
    rocketpad,
    satellitedish,
    ufo,
    rover,
    energypylon,
    moonrock,
    spacecrystal,
    alienfern,
    aliens,
    asteroid,
  },
  live: {
    spacestation: spacestationLive,
    rocketpad: rocketpadLive,
    satellitedish: satellitedishLive,
    ufo: ufoLive,
    rover: roverLive,
    energypylon: energypylonLive,
    spacecrystal: spacecrystalLive,
    alienfern: alienfernLive,
    aliens: aliensLive,
    asteroid: asteroidLive,
  },
  tall: ["spacestation", "rocketpad", "satellitedish", "energypylon"],
  shadow: {
    spacestation: [44, 9, 5, 1.5],
    rocketpad: [26, 6, 4, 1.2],
    satellitedish: [16, 4.5, 3, 1.2],
    ufo: [30, 6, 3, 1.2],
    rover: [24, 5, 3, 1.2],
    energypylon: [13, 4, 3, 1],
    moonrock: [16, 4, 2, 1],
    spacecrystal: [13, 3.4, 2, 1],
    alienfern: [9, 2.6, 2, 1],
    aliens: [15, 3.4, 2, 1],
  },
  buckets: { moonrock: 2, spacecrystal: 2 },
});
