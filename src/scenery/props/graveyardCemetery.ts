/** Chapel, graves, pumpkins, spirits and the crooked tree. */
import { TAU } from "../../core/numbers";
import {
  blend,
  fillCircle,
  fillCurve,
  fillDome,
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
  pickByHue,
  shadedBall,
  softGlow,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
} from "../kit";
import type { Ctx, PropArtSet, PropOverlay, PropPainter } from "../types";
import {
  GRAVE_ASH_BARK,
  GRAVE_BARK,
  GRAVE_FIRE_RGB,
  GRAVE_GOLD,
  GRAVE_GREEN_RGB,
  GRAVE_IRON,
  GRAVE_LEAF,
  GRAVE_PALE_STONE,
  GRAVE_PUMPKIN,
  GRAVE_SLATE,
  GRAVE_VIOLET,
  GRAVE_VIOLET_RGB,
  graveShade,
  graveTuft,
  stoneBlock,
  torchFlame,
  weedSprig,
} from "./graveyardShapes";

/** Tufts through x, y, w for each. */
function graveTufts(ctx: Ctx, tufts: readonly number[]): void {
  // The list has to hold whole groups of three, since a shorter last group would pass undefined
  // values on.
  for (let i = 0; i < tufts.length; i += 3) graveTuft(ctx, tufts[i], tufts[i + 1], tufts[i + 2]);
}

// ---------------------------------------------------------------- buildings

const chapel: PropPainter = (ctx) => {
  const stone = GRAVE_PALE_STONE;
  for (const x of [-34, 26]) {
    // The buttresses are painted before the walls, which cover the inner 2 units of each.
    fillPolygon(ctx, [x, 0, x + 2, -30, x + 6, -30, x + 8, 0], graveShade(ctx, stone, x, -30, x + 8, 0));
  }
  stoneBlock(ctx, -28, -42, 56, 42, stone, 4);
  // The tower stands behind the gable.
  fillRect(ctx, -7, -94, 14, 34, graveShade(ctx, stone, -7, -94, 7, -66));
  // The belfry opening is left empty here. `live.chapel` swings the bell inside it from a pivot at
  // -88, just under the top of the arch at -88.5, so the two have to move together.
  fillCurve(ctx, [-4, -76, -4, -76, -4, -86, 0, -91, 4, -86, 4, -76, 4, -76], "#1e1b30");
  // The gable is painted over the foot of the tower, which runs down to -60, while the peak of the
  // gable is at -72.
  fillPolygon(ctx, [-30, -42, 0, -72, 30, -42], graveShade(ctx, stone, -30, -72, 30, -42));
  strokeLine(ctx, [-33, -40, 0, -74, 33, -40], GRAVE_SLATE.mid, 4, "round");
  fillPolygon(ctx, [-10, -94, 0, -110, 10, -94], graveShade(ctx, GRAVE_SLATE, -10, -110, 10, -94));
  strokeLine(ctx, [0, -110, 0, -120], GRAVE_IRON.mid, 1.6);
  strokeLine(ctx, [-3.4, -116.5, 3.4, -116.5], GRAVE_IRON.mid, 1.6);

  // The dark disc of radius 9 lies under the lit one of radius 7, leaving a frame 2 units wide.
  // The spokes that follow end at the edge of the glass.
  fillCircle(ctx, 0, -52, 9, "#2a2240");
  glowing(ctx, "#b884ff", 10, () => {
    fillCircle(ctx, 0, -52, 7, blend(ctx, -7, -59, 7, -45, "#f0d8ff", "#b46bff", "#6a2fc4"));
  });
  for (let k = 0; k < 6; k++) {
    // Six spokes stand 60 degrees apart. For `k` = 1 the end lies at about (3.5, -45.9), below and
    // to the right of the centre because y grows downwards.
    const angle = (k * TAU) / 6;
    strokeLine(ctx, [0, -52, 7 * Math.cos(angle), -52 + 7 * Math.sin(angle)], "#2a2240", 1);
  }
  fillCurve(ctx, [-8, 0, -8, 0, -8, -18, 0, -30, 8, -18, 8, 0, 8, 0], "#4a3428");
  // The line between the door leaves starts at -24, the height where the door's curve peaks:
  // halfway between its shoulders at -18 and its control point at -30.
  strokeLine(ctx, [0, -24, 0, 0], "#2a1c16", 1);
  fillCircle(ctx, 3, -10, 1.1, GRAVE_GOLD.mid);
  for (const x of [-19, 19]) {
    fillRoundRect(ctx, x - 3.2, -30, 6.4, 13, 3.2, "#2a2240");
    fillRoundRect(ctx, x - 2, -28.6, 4, 10, 2, "rgba(180,130,255,0.7)");
  }
  graveTufts(ctx, [-22, -42, 7, 18, 0, 8, -26, 0, 6]);
  weedSprig(ctx, -30, 0);
  weedSprig(ctx, 30, 0);
  return true;
};

const cryptgate: PropPainter = (ctx) => {
  const stone = GRAVE_PALE_STONE;
  fillCurve(ctx, [-14, 0, -14, 0, -14, -39, 0, -55, 14, -39, 14, 0, 14, 0], "#151325");
  // The haze is clipped to the arch filled just before, so it has to be painted before any other
  // shape replaces that path.
  inClip(ctx, () => softGlow(ctx, "gy|crypthaze", 0, -3, 18, GRAVE_GREEN_RGB, 0.5));
  for (const x of [-24, 14]) {
    stoneBlock(ctx, x, -40, 10, 40, stone, 5);
    fillRect(ctx, x - 2, -44, 14, 4, stone.mid);
    const finial = [x + 2, -44, x - 1, -50, x + 5, -54, x + 11, -50, x + 8, -44];
    fillCurve(ctx, finial, graveShade(ctx, stone, x, -54, x + 10, -44));
  }
  // The stone arch is stroked after the pillars and the opening. Its middle peaks at -47, the same
  // height as the opening, so the stroke covers the edge between them.
  strokeCurve(ctx, [-16, -38, 0, -56, 16, -38], stone.mid, 5);
  for (let x = -12; x <= 12; x += 4) {
    // The bars get taller towards the middle to follow the arch. At x = 0 the top is -39.2 and the
    // spike ends at -42.6; at 12 on either side the top is -26.
    const top = -26 - 1.1 * (12 - Math.abs(x));
    strokeLine(ctx, [x, 0, x, top], GRAVE_IRON.mid, 1.6);
    fillPolygon(ctx, [x - 1.6, top, x, top - 3.4, x + 1.6, top], GRAVE_IRON.mid);
  }
  for (const y of [-8, -22]) strokeLine(ctx, [-14, y, 14, y], GRAVE_IRON.mid, 1.8);
  strokeEllipse(ctx, 0, -15, 3.4, 3.4, GRAVE_IRON.light, 1.2);
  graveTufts(ctx, [-20, -40, 5, 20, 0, 7]);
  weedSprig(ctx, -26, 0);
  weedSprig(ctx, 26, 0);
  return true;
};

const BROKEN_WALL = [
  -28, 0, -28, -22, -22, -24, -16, -22, -12, -16, -6, -12, 0, -9, 5, -13, 10, -18, 16, -20, 22, -19, 28, -21,
  28, 0,
];
/** Feet of the upright joints, each a course high. */
const BROKEN_WALL_JOINTS = [
  -20, 0, -8, 0, 6, 0, 18, 0, -14, -6, 0, -6, 12, -6, 24, -6, -22, -12, 16, -12, -26, -18, 20, -18,
];

const ruinwall: PropPainter = (ctx) => {
  const stone = GRAVE_PALE_STONE;
  fillPolygon(ctx, BROKEN_WALL, graveShade(ctx, stone, -28, -24, 28, 0));
  // The courses and joints are laid out for a complete wall and clipped to the broken outline. The
  // joint at (20, -18), for instance, would reach -24, while the wall ends at about -19.3 there.
  inClip(ctx, () => {
    const mortar = "rgba(30,25,45,0.3)";
    for (const y of [-6, -12, -18]) strokeLine(ctx, [-28, y, 28, y], mortar, 0.9);
    for (let i = 0; i < BROKEN_WALL_JOINTS.length; i += 2) {
      const [x, y] = [BROKEN_WALL_JOINTS[i], BROKEN_WALL_JOINTS[i + 1]];
      strokeLine(ctx, [x, y, x, y - 6], mortar, 0.9);
    }
    fillRect(ctx, -28, -24, 18, 24, "rgba(255,255,255,0.13)");
  });
  strokeCurve(ctx, [24, -20, 20, -12, 25, -4], "#3f6a2c", 1.2);
  const leaf = graveShade(ctx, GRAVE_LEAF, 18, -22, 30, 0);
  for (const [x, y] of [
    [24, -19],
    [21, -15],
    [23, -11],
    [25, -6],
    [21, -7],
  ]) {
    fillEllipse(ctx, x, y, 2.4, 1.7, leaf, 0.4 * (x + y));
  }
  graveTufts(ctx, [-21, -22, 6, 13, -18, 5, -2, 0, 9]);
  for (const [x, y, s, turn] of [
    [-4, 1.4, 6, 0.2],
    [4, 2, 4.4, -0.3],
  ]) {
    inFrame(ctx, [x, y, turn], () => {
      fillRect(ctx, -s / 2, -0.7 * s, s, 0.7 * s, graveShade(ctx, stone, -s / 2, -s / 2, s / 2, 0));
    });
  }
  weedSprig(ctx, -28, 0);
  weedSprig(ctx, 28, 0);
  return true;
};

const ironfence: PropPainter = (ctx) => {
  const { light, mid, dark } = GRAVE_IRON;
  // The fence leans as a whole, with its posts and rails in one frame. The weeds are painted
  // outside it and stay upright.
  inFrame(ctx, [0, 0, -0.04], () => {
    for (let k = 0; k < 6; k++) {
      const x = -16 + 5.4 * k;
      // Rounding gives -16, -11, -5, 0, 6 and 11, so the heights come out uneven: 22, 24, 24, 22,
      // 22, 24. A negative odd number leaves -1 and not 1, which is why the test compares with 0.
      const top = Math.round(x) % 2 === 0 ? -22 : -24;
      strokeLine(ctx, [x, 0, x, top], mid, 1.5);
      fillPolygon(ctx, [x - 1.6, top, x, top - 4, x + 1.6, top], mid);
    }
    for (const y of [-5, -18]) strokeLine(ctx, [-22, y, 22, y], mid, 1.8);
    for (const x of [-8, 8]) strokeEllipse(ctx, x, -11.5, 3, 3, light, 1);
    for (const x of [-22, 22]) {
      fillRect(ctx, x - 2.4, -28, 4.8, 28, graveShade(ctx, GRAVE_IRON, x - 2.4, 0, x + 2.4, 0));
      shadedBall(ctx, x, -30, 3, light, mid, dark);
    }
  });
  weedSprig(ctx, -14, 0, 0.9);
  weedSprig(ctx, 6, 0, 0.9);
  return true;
};

const lanternpost: PropPainter = (ctx) => {
  const iron = GRAVE_IRON.mid;
  const post = graveShade(ctx, GRAVE_IRON, -1.8, 0, 1.8, 0);
  fillEllipse(ctx, 0, -1, 5, 2, post);
  fillRect(ctx, -1.8, -56, 3.6, 55, post);
  strokeCurve(ctx, [0, -54, 0, -62, 9, -62], iron, 2.4, "round");
  strokeLine(ctx, [9, -62, 9, -58], iron, 1.2);
  fillPolygon(ctx, [4.5, -58, 13.5, -58, 11.5, -54, 6.5, -54], iron);
  // The glass spans 6 to 12 and is centred on x = 9, where `live.lanternpost` puts its glow and
  // flame. The frame around it is left open at the top, under the cap.
  glowing(ctx, "#7dff9a", 6, () => fillRect(ctx, 6, -54, 6, 9, "rgba(190,255,205,0.75)"));
  strokeLine(ctx, [6, -54, 6, -45, 12, -45, 12, -54], iron, 1);
  fillRect(ctx, 5.5, -45, 7, 1.8, iron);
  return true;
};

// ---------------------------------------------------------------- stones

function paintRoundedStone(ctx: Ctx): void {
  // The repeated points keep the sides straight up to -16. The control points at the upper corners
  // then round the shoulders towards the top at -27.
  const stone = [-10, 0, -10, 0, -10, -16, -10, -27, 0, -27, 10, -27, 10, -16, 10, 0, 10, 0];
  fillCurve(ctx, stone, graveShade(ctx, GRAVE_PALE_STONE, -10, -26, 10, 0));
  strokeLine(ctx, [0, -21, 0, -9], "rgba(40,40,60,0.45)", 1.6);
  strokeLine(ctx, [-4, -17, 4, -17], "rgba(40,40,60,0.45)", 1.6);
  fillRect(ctx, -8, -20, 3, 18, "rgba(255,255,255,0.2)");
  graveTuft(ctx, -5, 0, 5);
}

function paintStoneCross(ctx: Ctx): void {
  // The three rectangles share one gradient laid over the whole cross, so the shading runs on
  // where they overlap and no joint shows.
  const paint = graveShade(ctx, GRAVE_PALE_STONE, -10, -32, 10, 0);
  fillRect(ctx, -3, -32, 6, 32, paint);
  fillRect(ctx, -10, -25, 20, 6, paint);
  fillRect(ctx, -6, -4, 12, 4, paint);
  graveTuft(ctx, -6, -19, 4);
}

function paintTiltedSlab(ctx: Ctx): void {
  inFrame(ctx, [0, 0, -0.14], () => {
    fillRoundRect(ctx, -9, -22, 18, 22, 3, graveShade(ctx, GRAVE_PALE_STONE, -9, -22, 9, 0));
    strokeLine(ctx, [-2, -22, 1, -15, -1.6, -10, 2, -4], "rgba(30,30,50,0.55)", 1);
    fillRect(ctx, -5, -18, 10, 1.4, "rgba(40,40,60,0.35)");
    fillRect(ctx, -5, -14.6, 7, 1.4, "rgba(40,40,60,0.35)");
  });
  // The grass is painted outside the tilted frame and so grows straight up beside the leaning
  // slab.
  graveTuft(ctx, 3, 0, 5);
}

const gravestone: PropPainter = (ctx, hue) => {
  // The hue picks one of three functions, and the one picked is called at once.
  pickByHue(hue, [paintRoundedStone, paintStoneCross, paintTiltedSlab])(ctx);
  weedSprig(ctx, -10, 0, 0.8);
  weedSprig(ctx, 10, 0.4, 0.8);
  return true;
};

const fogstone: PropPainter = (ctx) => {
  const stone = [-9, 0, -11, -18, -6, -32, 0, -37, 6, -31, 10, -16, 9, 0];
  fillCurve(ctx, stone, graveShade(ctx, GRAVE_PALE_STONE, -9, -34, 9, 0));
  glowing(ctx, "#8dffa8", 5, () => {
    strokeEllipse(ctx, 0, -20, 4, 4, "rgba(150,255,175,0.75)", 1.3);
    strokeLine(ctx, [0, -26, 0, -14], "rgba(150,255,175,0.75)", 1.3);
  });
  fillEllipse(ctx, -4, -20, 2, 9, "rgba(255,255,255,0.18)", 0.1);
  graveTufts(ctx, [-3, 0, 7, 4, -30, 3]);
  weedSprig(ctx, -10, 0, 0.8);
  weedSprig(ctx, 10, 0, 0.8);
  return true;
};

// ---------------------------------------------------------------- what grows

/** A pumpkin of size `r` that stands on (x, y), carved and lit or whole. */
function paintPumpkin(ctx: Ctx, x: number, y: number, r: number, isLit: boolean): void {
  const skin = graveShade(ctx, GRAVE_PUMPKIN, x - r, y - 1.6 * r, x + r, y);
  // The middle lobe comes last and lies in front of the outer two. Together they reach 1.17 times
  // `r` to each side, about 10.5 for the lit pumpkin with `r` = 9.
  for (const lobe of [-0.55, 0.55, 0]) fillEllipse(ctx, x + lobe * r, y - 0.8 * r, 0.62 * r, 0.82 * r, skin);
  for (const rib of [-0.3, 0.3]) {
    strokeEllipse(ctx, x + rib * r, y - 0.8 * r, 0.2 * r, 0.78 * r, "rgba(150,60,10,0.45)", 0.9);
  }
  fillRect(ctx, x - 1.2, y - 1.75 * r, 2.4, 0.4 * r, "#4f7a2c");
  if (!isLit) return;
  const rim = "#7a3006";
  // The face is drawn in units of the pumpkin's size, so the frame scales it by `r`. Line widths
  // scale as well: 0.09 becomes 0.81 at a size of 9.
  inFrame(ctx, [x, y, 0, r], () =>
    glowing(ctx, "#ffb040", 6, () => {
      for (const d of [-1, 1]) {
        fillPolygon(ctx, [0.55 * d, -0.95, 0.15 * d, -0.95, 0.35 * d, -1.35, 0.55 * d, -0.95], "#ffe08a");
        strokeSame(ctx, rim, 0.09, "round");
      }
      fillCurve(ctx, [-0.6, -0.65, 0, -0.1, 0.6, -0.65, 0, -0.45, -0.6, -0.65], "#ffe08a");
      strokeSame(ctx, rim, 0.09, "round");
    }),
  );
}

const pumpkinpatch: PropPainter = (ctx) => {
  strokeCurve(ctx, [-18, 1, -6, -4, 4, 0, 12, 3, 18, -1], "#4f7a2c", 1.4);
  const leaf = graveShade(ctx, GRAVE_LEAF, -16, -8, 16, 2);
  fillEllipse(ctx, -14, -2, 4.6, 2.6, leaf, -0.6);
  fillEllipse(ctx, 10, -1, 4.6, 2.6, leaf, 0.5);
  fillEllipse(ctx, -2, 1, 4.6, 2.6, leaf, 0.1);
  paintPumpkin(ctx, -9, 1, 6, false);
  paintPumpkin(ctx, 10, 2, 5, false);
  // The lit pumpkin is painted last and stands in front. `live.pumpkinpatch` centres its light at
  // (1, -6), close to the eyes of this one.
  paintPumpkin(ctx, 1, 3, 9, true);
  return true;
};

/** Start, control point, end and width of each branch. */
const BRANCHES = [
  [-3, -40, -16, -46, -24, -60, 3.4],
  [-20, -55, -26, -54, -30, -50, 1.8],
  [4, -46, 16, -50, 22, -66, 3],
  [19, -60, 26, -62, 28, -70, 1.6],
  [1, -60, -6, -70, -10, -76, 2.2],
  [3, -62, 8, -72, 6, -80, 1.6],
  [-22, -58, -20, -66, -16, -70, 1.4],
];
/**
 * Each blossom sits 1 unit above the tip of a branch in `BRANCHES`, so a branch that is moved
 * takes its blossom along only if both lists are changed.
 */
const BLOSSOMS = [
  [-24, -61],
  [-30, -51],
  [22, -67],
  [28, -71],
  [-10, -77],
  [6, -81],
  [-16, -71],
];

const crookedtree: PropPainter = (ctx, _hue, worldId) => {
  // The world decides the look: the cemetery gets blossoms and `GRAVE_BARK`, and any other world a
  // bare tree in `GRAVE_ASH_BARK`.
  const blooms = worldId === "cemetery";
  const bark = blooms ? GRAVE_BARK : GRAVE_ASH_BARK;
  for (const [x0, y0, cx, cy, x1, y1, w] of BRANCHES) {
    // Twice as thick at the root as at the tip.
    strokeCurve(ctx, [x0, y0, cx, cy, x1, y1], bark.mid, 0.8 * w, "round");
    // The wedge runs to the tip and back through the same control point, narrowing to nothing
    // there. The stroke before it has an even width and keeps the tip visible.
    fillCurve(ctx, [x0 - w, y0 + w, cx, cy, x1, y1, cx, cy, x0 + w, y0 - w], bark.mid);
  }
  const trunk = [
    [-12, 0],
    [-6, -2, -5, -10],
    [-2, -22, -8, -32, -2, -44],
    [1, -54, 0, -64],
    [5, -62],
    [7, -50, 5, -40],
    [1, -30, 8, -22, 6, -10],
    [7, -2, 13, 0],
  ];
  // The trunk follows the branches and hides their roots. In the outline a pair of numbers is a
  // straight step, and four numbers are a control point and an end point.
  fillOutline(ctx, trunk, graveShade(ctx, bark, -12, -60, 12, 0));
  fillEllipse(ctx, 1, -28, 2.4, 3.4, "#1e1820");
  if (blooms) {
    const petals = graveShade(ctx, GRAVE_VIOLET, -30, -80, 30, -50);
    for (const [x, y] of BLOSSOMS) {
      // The turns are 2.1 radians apart, about a third of a circle. Each petal is moved out along
      // its angle and turned by the same angle, so it points away from the centre.
      for (const turn of [0.5, 2.6, 4.7]) {
        fillEllipse(ctx, x + 2.2 * Math.cos(turn), y + 2.2 * Math.sin(turn), 3.2, 2, petals, turn);
      }
      fillCircle(ctx, x, y, 1, GRAVE_GOLD.light);
    }
  }
  weedSprig(ctx, -10, 0);
  weedSprig(ctx, 10, 0);
  return true;
};

const glowshroom: PropPainter = (ctx) => {
  // The two smaller mushrooms come first and the tallest last, so that it stands in front. With a
  // stem of 9 and `r` = 5.4, the stem is 2.7 wide and the cap rises to -14.4.
  for (const [x, stem, r] of [
    [-5, 6, 4.4],
    [5, 4, 3.4],
    [0, 9, 5.4],
  ]) {
    fillRect(ctx, x - 0.25 * r, -stem, 0.5 * r, stem, blend(ctx, 0, -stem, 0, 0, "#6f9a86", "#e8e2d0"));
    glowing(ctx, "#7dffb0", 6, () => {
      const cap = blend(ctx, x - r, -stem - r, x + r, -stem, "#d8fff0", "#5fe6b0", "#1f9a7a");
      fillDome(ctx, x, -stem, 1.15 * r, r, cap);
    });
    fillCircle(ctx, x - 0.35 * r, -stem - 0.35 * r, 0.15 * r, "rgba(255,255,255,0.8)");
    fillCircle(ctx, x + 0.3 * r, -stem - 0.2 * r, 0.12 * r, "rgba(255,255,255,0.8)");
  }
  weedSprig(ctx, -9, 0, 0.7);
  return true;
};

// ---------------------------------------------------------------- the ghost

/** The ghost itself moves; its light lies in the sprite's halo, where it gets no outline. */
const ghost: PropPainter = (ctx, _hue, _worldId, pass) => {
  glowing(ctx, "#8cffaa", 1, () => {
    // In any other pass this painter draws nothing.
    if (pass === "glow") fillEllipse(ctx, 0, 1, 10, 2.6, "rgba(140,255,170,0.14)");
  });
  return true;
};

const ghostOverlay: PropOverlay = (ctx, { p }, clock) => {
  const line = "rgba(60,70,110,0.55)";
  // The sideways drift and the bobbing have different speeds, so the path does not simply repeat
  // one line. The origin stays within 2 units of the middle and between -19 and -13 in height.
  inFrame(ctx, [2 * Math.sin(0.7 * clock + p), -16 + 3 * Math.sin(1.6 * clock + 6 * p)], () => {
    ctx.globalAlpha = 0.92;
    const sheet = blend(ctx, -8, -12, 8, 10, "#ffffff", "#d8e4ff");
    const w = 1.4 * Math.sin(4 * clock + 3 * p);
    // The hem runs from right to left in pairs of control point and end point, and finishes at
    // (-8, 8), where the sheet started. `w` enters with alternating sign, so neighbouring folds
    // move against each other. At the largest `w` of 1.4 the folds hang to 9.7 and 8.3 in turn.
    const hem = [6, 10 + w, 4, 8, 2, 10 - w, 0, 8, -2, 10 + w, -4, 8, -6, 10 - w, -8, 8];
    fillCurve(ctx, [-8, 8, -8, 8, -8, -4, -8, -14, 0, -14, 8, -14, 8, -4, 8, 8, 8, 8, ...hem], sheet);
    strokeSame(ctx, line, 1.1);
    const wave = 0.5 * Math.sin(5 * clock + p);
    // One wave drives both the height and the turn of the arm, so it lifts and swings together: at
    // 0.5 it is at -3.5 with a turn of 1.1.
    fillEllipse(ctx, 9, -2 - 3 * wave, 2.4, 4, sheet, 0.6 + wave);
    strokeSame(ctx, line, 1.1);
    fillEllipse(ctx, -3, -6, 1.5, 2, "#2a2a44");
    fillEllipse(ctx, 3, -6, 1.5, 2, "#2a2a44");
    fillEllipse(ctx, 0, -1.4, 1.6, 1.2, "#2a2a44");
    fillDots(ctx, [-5.4, -3, 5.4, -3], 1.2, "rgba(255,150,180,0.6)");
  });
};

// ---------------------------------------------------------------- moving parts

const live: Record<string, PropOverlay> = {
  chapel(ctx, { p }, clock) {
    inFrame(ctx, [0, -88, 0.35 * Math.sin(1.6 * clock + 5 * p)], () => {
      // The clapper comes before the bell, which hides its upper part and leaves it peeping out
      // below the rim.
      fillCircle(ctx, 0, 6.4, 0.9, "#8a5a10");
      fillCurve(ctx, [-3, 6, -3, 0, 0, 0, 3, 0, 3, 6], "#e8b54a");
    });
    softGlow(ctx, "gy|rose", 0, -52, 20, GRAVE_VIOLET_RGB, 0.25 + 0.1 * Math.sin(1.2 * clock + p));
  },

  cryptgate(ctx, { p }, clock) {
    softGlow(ctx, "gy|crypt", 0, -12, 20, GRAVE_GREEN_RGB, 0.28 + 0.12 * Math.sin(1.5 * clock + p));
    const u = frac(0.25 * clock + p);
    // The half sine is 0 at both ends of `u`, so the wisp is invisible when it jumps from -40 back
    // to -10. It is brightest halfway, at -25, with an alpha of 0.55.
    const alpha = 0.55 * Math.sin(Math.PI * u);
    fillCircle(ctx, 4 * Math.sin(2 * clock + p), -10 - 30 * u, 2 + 2 * u, `rgba(200,255,210,${alpha})`);
  },

  pumpkinpatch(ctx, { p }, clock) {
    const flicker = 0.55 + 0.15 * Math.sin(9 * clock + 7 * p) + 0.1 * Math.sin(4.1 * clock + p);
    softGlow(ctx, "gy|jack", 1, -6, 16, GRAVE_FIRE_RGB, 0.6 * flicker);
  },

  ghost: ghostOverlay,

  lanternpost(ctx, { p }, clock) {
    const glow = 0.55 + 0.12 * Math.sin(6 * clock + 5 * p);
    softGlow(ctx, "gy|lamp", 9, -49, 14, GRAVE_GREEN_RGB, glow);
    torchFlame(ctx, 9, -46.5, 0.7, clock, 5 * p, ["#3fd67a", "#a6ffb8", "#f2fff0"]);
  },

  glowshroom(ctx, { p }, clock) {
    // The negative half of the wave is cut off, so the glow rests at 0.25 for half of the time and
    // then swells to 0.55 and back.
    const glow = 0.25 + 0.3 * Math.max(0, Math.sin(1.4 * clock + 6 * p));
    softGlow(ctx, "gy|shroom", 0, -6, 12, GRAVE_GREEN_RGB, glow);
  },

  fogstone(ctx, { p }, clock) {
    softGlow(ctx, "gy|fogsig", 0, -20, 10, GRAVE_GREEN_RGB, 0.25 + 0.12 * Math.sin(1.3 * clock + 5 * p));
    for (let k = 0; k < 3; k++) {
      const u = frac(0.12 * clock + k / 3 + p);
      // The frame stretches a round glow into a flat bank of fog, 9 by 3 for the first and larger
      // for the next two. They are a third of a cycle apart, drift from -16 to 16, and fade to
      // nothing at both ends, so the return to the left is not seen.
      inFrame(ctx, [-16 + 32 * u, -2 - 1.6 * k, 0, 9 + 2 * k, 3 + 0.6 * k], () => {
        softGlow(ctx, "gy|fog", 0, 0, 1.3, "200,255,215", 0.5 * Math.sin(Math.PI * u));
      });
    }
  },
};

export const CEMETERY_SET: PropArtSet = {
  art: {
    chapel,
    cryptgate,
    gravestone,
    pumpkinpatch,
    ghost,
    ironfence,
    lanternpost,
    crookedtree,
    glowshroom,
    ruinwall,
    fogstone,
  },
  live,
};
