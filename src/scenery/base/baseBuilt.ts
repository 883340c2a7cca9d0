/** Huts, boats, towers, gates and treasure of the worlds that share the base props. */
import {
  ballGradient,
  blend,
  fillCircle,
  fillCurve,
  fillDots,
  fillEllipse,
  fillOutline,
  fillPolygon,
  fillRect,
  fillRoundRect,
  glowing,
  inFrame,
  linearGradient,
  pickByHue,
  radialGradient,
  shadedBall,
  shadedBalls,
  strokeCurve,
  strokeEllipse,
  strokeLine,
  strokeSame,
} from "../kit";
import type { Ctx, PropPainter, PropPass } from "../types";

/** Rectangles of one colour through x, y, w, h for each. */
function fillRects(ctx: Ctx, rects: readonly number[], paint: string): void {
  // The list length must be a multiple of four, as a leftover number would be read as a rectangle
  // with undefined sides. An empty list paints nothing.
  for (let i = 0; i < rects.length; i += 4) {
    fillRect(ctx, rects[i], rects[i + 1], rects[i + 2], rects[i + 3], paint);
  }
}

/** Framed windows of one size through x, y for each. */
function fillWindows(
  ctx: Ctx,
  corners: readonly number[],
  w: number,
  h: number,
  glass: string,
  frame: string,
): void {
  // Steps by two, since the size is shared by the windows of one call.
  for (let i = 0; i < corners.length; i += 2) {
    fillRoundRect(ctx, corners[i], corners[i + 1], w, h, 0, glass);
    // Outlines the shape that was filled last, so it has to follow its fill directly.
    strokeSame(ctx, frame, 1);
  }
}

// ---------------------------------------------------------------- houses

function makeHutPainter(beach: boolean): PropPainter {
  // `beach` is fixed when the painter is made, `hue` comes with each drawing. The plain hut
  // ignores the hue.
  return (ctx, hue) => {
    // The props stand on y 0 with x 0 in the middle, and up is negative: this wall reaches from
    // -26 to the ground.
    fillRect(ctx, -16, -26, 32, 26, beach ? pickByHue(hue, ["#ffd9a0", "#ffc47a", "#9fe3f0"]) : "#e2bd86");
    for (const y of [-22, -17.5, -13, -8.5, -4]) {
      strokeLine(ctx, [-16, y, 16, y], "rgba(110,70,30,0.35)", 0.9);
    }
    // Shades the right part of the wall, from x 4 to 16. It comes before the door and the windows
    // so that they keep their full colour.
    fillRect(ctx, 4, -26, 12, 26, "rgba(0,0,0,0.18)");
    fillRect(ctx, -5, -15, 10, 15, "#6b4222");
    // Leaves a frame one unit wide at the sides and the top, but none at the ground.
    fillRect(ctx, -4, -14, 8, 14, "#3a2210");
    fillWindows(ctx, [-13, -19, 8, -19], 6, 5, "#ffe9a8", "#8a5f34");
    const thatch = blend(ctx, 0, -46, 0, -21, "#e8c070", "#a8742e");
    // Painted after the wall, whose top edge it covers, and 7 units wider than the wall on either
    // side.
    fillCurve(ctx, [-23, -22, -12, -33, 0, -46, 12, -33, 23, -22, 0, -18, -23, -22], thatch);
    // Draws 14 straws, from -20 to 19. Their upper ends lie at 0.15 of the lower x, so they fan
    // out from the top: -20 below becomes -3 above.
    for (let eave = -20; eave <= 19; eave += 3) {
      strokeLine(ctx, [0.15 * eave, -43, eave, -21.5], "rgba(120,80,30,0.55)", 0.9);
    }
    if (beach) {
      const stripe = pickByHue(hue, ["#ef5d75", "#37a8c8", "#ffb31f"]);
      // Six panels of 5.7 reach from -17 to 17.2, just past both walls. Even ones take the colour
      // and odd ones are white; they come after the thatch so as to hang in front of it.
      for (let k = 0; k < 6; k++) fillRect(ctx, -17 + 5.7 * k, -23, 5.7, 4, k % 2 === 0 ? stripe : "#ffffff");
    }
    return true;
  };
}

const coastalhouse: PropPainter = (ctx, hue) => {
  fillRect(ctx, -15, -24, 30, 24, pickByHue(hue, ["#ffd0a8", "#ffe3b8", "#f6c2cf"]));
  fillRect(ctx, 4, -24, 11, 24, "rgba(0,0,0,0.16)");
  // The chimney reaches down to the roof that covers its foot.
  fillRect(ctx, 8, -44, 4, 16, "#8a6a5a");
  fillRect(ctx, 7, -44, 6, 2, "#a9877a");
  // At x 12, the right edge of the chimney, the slope lies at about -28.6. The chimney ends at
  // -28, so no gap shows between them.
  fillPolygon(ctx, [-19, -22, 0, -40, 19, -22], blend(ctx, 0, -40, 0, -22, "#9a6aa8", "#6a4480"));
  for (const y of [-36, -32, -28, -24]) {
    // Half the roof's width at height y: 0 at the ridge (-40) and 19 at the eaves (-22). The row
    // at -36 gets about 4.2, so the lines end on the slopes.
    const half = ((y + 40) * 19) / 18;
    strokeLine(ctx, [-half, y, half, y], "rgba(255,255,255,0.25)", 0.8);
  }
  fillWindows(ctx, [-11, -17, 4, -17], 7, 7, "#ffe6a5", "#6a4a3a");
  // The centres of the two windows, which start at -11 and 4 and are 7 wide. Moving the windows
  // means moving these too.
  for (const x of [-7.5, 7.5]) {
    strokeLine(ctx, [x, -17, x, -10], "#6a4a3a", 0.7);
    fillRect(ctx, x - 4.5, -10, 9, 1.6, "#ffffff");
  }
  fillRect(ctx, -2.5, -9, 5, 9, "#6a4a3a");
  return true;
};

const cloudhouse: PropPainter = (ctx) => {
  // Five balls as x, y and radius. They are painted first, so the house stands in front of the
  // cloud.
  const cloud = [-14, 0, 8, 0, 2, 10, 14, 0, 8, -6, -3, 8, 7, -3, 8];
  shadedBalls(ctx, cloud, "#ffffff", "#f3f0ff", "#c9c0f0");
  // The wall ends at -4 instead of 0, which leaves a strip of cloud below it as its floor.
  fillRect(ctx, -12, -24, 24, 20, blend(ctx, -12, 0, 12, 0, "#fff6fb", "#e6d6ea"));
  fillPolygon(ctx, [-16, -23, 0, -38, 16, -23], "#7fd0ff");
  // Lightens the left half of the roof; it shares the ridge and the left corner with the full
  // triangle, so the edges coincide.
  fillPolygon(ctx, [-16, -23, 0, -38, 0, -23], "rgba(255,255,255,0.35)");
  fillRoundRect(ctx, -3.5, -14, 7, 10, 3, "#ffb7dc");
  fillWindows(ctx, [-10, -19, 5, -19], 5, 5, "#fff0a8", "#c79ac0");
  return true;
};

const dojo: PropPainter = (ctx) => {
  fillEllipse(ctx, 0, 1, 35, 10, "rgba(222,198,146,0.9)");
  strokeSame(ctx, "rgba(150,120,80,0.45)", 1.4);
  strokeEllipse(ctx, 0, 1, 29, 7.6, "rgba(150,120,80,0.3)", 0.9);
  fillRect(ctx, -20, -1, 40, 3.4, "#6a6350");
  fillRect(ctx, -18, -5, 36, 4.4, "#8a8270");
  // Reaches one unit below the top of the upper step, so no background shows between wall and
  // base.
  fillRect(ctx, -16, -26, 32, 22, blend(ctx, -16, 0, 16, 0, "#c8a878", "#8a6a44"));
  for (const y of [-22, -17, -12]) strokeLine(ctx, [-16, y, 16, y], "rgba(90,60,30,0.4)", 0.9);
  fillRoundRect(ctx, -7, -19, 14, 12, 0, "#fff3cf");
  strokeSame(ctx, "#5a4026", 1.6);
  strokeLine(ctx, [0, -19, 0, -7], "#5a4026", 1);
  strokeLine(ctx, [-7, -13, 7, -13], "#5a4026", 1);
  // The first row is the starting point; in the others the last two numbers are the end of a piece
  // and those before them bend it. The left and right halves mirror each other.
  const roof = [
    [-25, -17],
    [-17, -23, -13, -35],
    [-9, -43, 0, -43],
    [9, -43, 13, -35],
    [17, -23, 25, -17],
    [15, -21, 0, -21.5],
    [-15, -21, -25, -17],
  ];
  fillOutline(ctx, roof, blend(ctx, 0, -43, 0, -17, "#2c2a3e", "#14121e"));
  strokeCurve(ctx, [-11, -37, -8, -42, 0, -42, 8, -42, 11, -37], "#3a374e", 2.2, "round");
  // Starts just inside the roof's lower edge, so the lantern hangs from the roof without a gap.
  strokeLine(ctx, [13, -21, 13, -13], "#3a2418", 1);
  glowing(ctx, "#ffcf6b", 14, () => {
    fillEllipse(ctx, 13, -11, 4.4, 5.6, ballGradient(ctx, 13, -11, 5.6, "#fffbe0", "#ff8f3a", "#c83a1a"));
  });
  // The two caps are as wide as the lantern, 13 ± 4.4, and cover its upper and lower tips. They
  // lie outside the glowing call and so cast no light.
  fillRects(ctx, [8.6, -17, 8.8, 1.4, 8.6, -6.4, 8.8, 1.4], "#4a2a18");
  // The posts and beams come last because they stand in front of the wall, the window and the
  // roof.
  strokeLine(ctx, [-4, -6, -4, -24], "#6e2a28", 3.4, "round");
  strokeLine(ctx, [4, -6, 4, -24], "#6e2a28", 3.4, "round");
  strokeCurve(ctx, [-8, -24, 0, -29, 8, -24], "#6e2a28", 3.4, "round");
  strokeLine(ctx, [-9, -28, 9, -28], "#6e2a28", 3.4, "round");
  return true;
};

// ---------------------------------------------------------------- the beach

/** Cloth colours, alternating. */
const UMBRELLA_COLORS = [
  ["#ff5d6c", "#fff4e6"],
  ["#35c8e8", "#ffffff"],
  ["#ffcf3a", "#ff7a3d"],
  ["#8f6bff", "#ffe8f6"],
];
/**
 * Each pair runs from the left edge of the board to the right one.
 */
const SURFBOARD_COLORS = [
  ["#ff7a93", "#ff3f66"],
  ["#6fe0f5", "#1fa6cf"],
  ["#ffe07a", "#ffb31f"],
];

const umbrella: PropPainter = (ctx, hue) => {
  const colors = pickByHue(hue, UMBRELLA_COLORS);
  // The cloth on the ground is moved 12 to the right and turned slightly. It is painted first, so
  // pole and canopy lie over it.
  inFrame(ctx, [12, 0, -0.12], () => {
    fillRect(ctx, -10, -5.5, 20, 11, colors[0]);
    fillRects(ctx, [-7.5, -5.5, 3, 11, -1.5, -5.5, 3, 11, 4.5, -5.5, 3, 11], colors[1]);
  });
  // Ends at -30, behind the canopy that is painted later, so its upper end isn't seen.
  strokeLine(ctx, [-1, 1, 0, -30], "#e8d5b0", 2.4, "round");
  strokeLine(ctx, [0, 1, 0.9, -30], "#9a7a50", 0.9);
  // The ribs end on the front of the rim, from its left end to its right one.
  const rim = Array.from({ length: 9 }, (_, k) => {
    const angle = (k * Math.PI) / 8;
    // The front half of a flat ellipse: k = 0 gives (-24, -29.5), k = 4 gives (0, -25) and k = 8
    // gives (24, -29.5).
    return [-24 * Math.cos(angle), -29.5 + 4.5 * Math.sin(angle)];
  });
  const apex = -42.35;
  for (let k = 0; k < 8; k++) {
    const [x0, y0] = rim[k];
    const [x1, y1] = rim[k + 1];
    // One cloth panel from the top down to the rim and back. The 6 added to the middle of the
    // lower edge makes it sag by 3. Neighbours share the same side curve, as the right side of one
    // uses the same rim point as the left side of the next, so no seam opens.
    const gore = [0, apex, 0.7 * x0, apex, x0, y0, (x0 + x1) / 2, (y0 + y1) / 2 + 6, x1, y1, 0.7 * x1, apex];
    fillCurve(ctx, [...gore, 0, apex], colors[k % 2]);
  }
  // Light from the left, nothing in the middle and shade on the right, laid over the finished
  // panels so that their colours show through.
  const sheen = linearGradient(ctx, -18, apex, 18, -22, [
    [0, "rgba(255,255,255,0.35)"],
    [0.5, "rgba(255,255,255,0)"],
    [1, "rgba(0,0,40,0.25)"],
  ]);
  // A single shape for the whole canopy. Its lower curve passes (0, -25), the same point as the
  // middle of the rim, so changing the rim means changing this as well.
  fillCurve(ctx, [0, apex, -17, apex, -24, -29.5, 0, -20.5, 24, -29.5, 17, apex, 0, apex], sheen);
  // Hides the point where the eight panels meet.
  shadedBall(ctx, 0, apex, 2, "#ffffff", "#e8d5b0", "#9a7a50");
  return true;
};

const shell: PropPainter = (ctx, hue) => {
  const [light, mid, dark] =
    hue < 0.5 ? ["#fff4ea", "#ffc9a8", "#d98a6a"] : ["#ffeaf3", "#ffb0cf", "#c9668e"];
  /** A point of the rim; eight lobes lie between 0 and 8. */
  const rimPoint = (k: number, out: number) => {
    // Runs from 1.08 π at k = 0 to -0.08 π at k = 8, a little more than a half circle. At k = 4 it
    // is π / 2, which puts the top of the fan at (0, -10.8) for `out` 1.
    const angle = Math.PI * (1.08 - (k * 1.16) / 8);
    return [out * 7 * Math.cos(angle), -4.6 - out * 6.2 * Math.sin(angle)];
  };
  const outline = [0, 0, ...rimPoint(0, 0.8), ...rimPoint(0, 1)];
  // Whole numbers are the notches on the rim. The halves between them are pushed out to 1.2 and
  // pull the curve into a lobe.
  for (let k = 1; k <= 8; k++) outline.push(...rimPoint(k - 0.5, 1.2), ...rimPoint(k, 1));
  fillCurve(ctx, [...outline, ...rimPoint(8, 0.8), 0, 0], blend(ctx, 0, -11.5, 0, 0, light, mid));
  // Seven grooves lead to the notches between the eight lobes. They stop at 0.98 so that they
  // don't stick out over the rim.
  for (let k = 1; k <= 7; k++) strokeLine(ctx, [0, -0.5, ...rimPoint(k, 0.98)], dark, 0.8);
  // Covers the point where the grooves start.
  fillEllipse(ctx, 0, -0.4, 2.6, 1.6, mid);
  return true;
};

const surfboard: PropPainter = (ctx, hue) => {
  const [from, to] = pickByHue(hue, SURFBOARD_COLORS);
  // The board leans around its foot, as the frame has its origin on the ground.
  inFrame(ctx, [0, 0, 0.08], () => {
    fillEllipse(ctx, 0, -20, 6.5, 21, blend(ctx, -6.5, 0, 6.5, 0, from, to));
    fillRoundRect(ctx, -1.3, -40, 2.6, 38, 1.3, "#ffffff");
    fillEllipse(ctx, -2.6, -26, 1.6, 10, "rgba(255,255,255,0.45)");
  });
  // Painted after the board and outside its frame: the sand stays level and hides the lower end,
  // which reaches down to y 1.
  fillEllipse(ctx, 0, 0, 7, 2.4, "rgba(226,186,122,0.9)");
  return true;
};

// ---------------------------------------------------------------- boats

/** Light enough to hide the ink that lies under a sprite's translucent parts. */
const FOAM = "rgba(214,246,252,0.85)";

function makeBoatPainter(sail: boolean): PropPainter {
  // The hue matters for the sailing boat alone; the rowing boat looks the same for any value.
  return (ctx, hue) => {
    fillEllipse(ctx, 0, 3, 24, 5, FOAM);
    const wood = sail
      ? blend(ctx, 0, -7, 0, 4, "#fbf3e2", "#c9b89a")
      : blend(ctx, 0, -7, 0, 4, "#e2a35a", "#8f5c2c");
    fillCurve(ctx, [-21, -8, -18, 2, -11, 4, 0, 5, 11, 4, 18, 2, 21, -8], wood);
    strokeCurve(ctx, [-17, -2, 0, 1.5, 17, -2], "rgba(60,30,10,0.3)", 0.9);
    fillRoundRect(ctx, -21, -9, 42, 3, 1.5, sail ? "#2f6fb8" : "#6b4020");
    fillEllipse(ctx, 0, -7.5, 16, 2.2, "rgba(60,30,10,0.6)");
    if (!sail) {
      strokeLine(ctx, [-8, -6, -18, 2], "#8f6a3e", 1.6, "round");
      strokeLine(ctx, [8, -6, 18, 2], "#8f6a3e", 1.6, "round");
      // The turn of 0.68 follows the oar, which drops 8 over a width of 10. Changing an oar's ends
      // means changing the turn of its blade.
      fillEllipse(ctx, -18, 2, 3, 1.4, "#8f6a3e", -0.68);
      fillEllipse(ctx, 18, 2, 3, 1.4, "#8f6a3e", 0.68);
      return true;
    }
    // The hue picks the shade of the main sail and the colour of the jib together.
    const [shade, jib] = hue < 0.5 ? ["#dfe8f5", "#ff5d6c"] : ["#ffd9b0", "#35c8e8"];
    strokeLine(ctx, [0, -8, 0, -44], "#6d4a2b", 2);
    fillCurve(
      ctx,
      [2, -43, 18, -30, 19, -11, 10, -11, 2, -11],
      blend(ctx, 4, -43, 14, -11, "#ffffff", shade),
    );
    // The jib ends at -1 and the main sail begins at 2, so the mast stays visible between them.
    fillPolygon(ctx, [-1, -40, -13, -13, -1, -13], jib);
    // The left corners lie on the slanted edge of the jib: at y -23 the edge is at about -8.5, at
    // -19 about -10.3. A different jib needs new corners here.
    fillPolygon(ctx, [-1, -23, -8.5, -23, -10.3, -19, -1, -19], "rgba(255,255,255,0.75)");
    return true;
  };
}

const pirateship: PropPainter = (ctx, hue) => {
  fillEllipse(ctx, 0, 4, 40, 7, FOAM);
  strokeLine(ctx, [28, -10, 42, -18], "#6b4222", 3, "round");
  // Comes before the hull, which covers its foot.
  fillPolygon(ctx, [14, -10, 14, -22, 28, -22, 30, -10], "#5a3a1c");
  const hull = [-34, -16, -32, 1, -24, 5, 0, 6.5, 22, 5, 30, 1, 34, -14, 10, -6, -16, -9, -26, -10, -34, -16];
  fillCurve(ctx, hull, blend(ctx, 0, -13, 0, 5, "#8a5a2c", "#4a2c14"));
  strokeCurve(ctx, [-31, -9, 0, 0, 32, -8], "rgba(255,220,150,0.35)", 1.2);
  fillDots(ctx, [-18, -2, -7, -2, 4, -2, 15, -2], 1.8, "#241204");
  // `from` and `to` are the heights of the upper and lower yard, and `w` is the full width of the
  // sail. The hue decides which of the first two sails is the darker one, so that the overlapping
  // cloths differ.
  const masts = [
    { x: -12, top: -62, from: -58, to: -20, w: 15, shaded: hue < 0.5 },
    { x: 2, top: -70, from: -66, to: -18, w: 17, shaded: hue >= 0.5 },
    { x: 17, top: -56, from: -52, to: -18, w: 12, shaded: false },
  ];
  // The masts are done in a loop of their own, before the first sail. In one loop a later mast
  // would be painted over the sail of its neighbour.
  for (const { x, top } of masts) strokeLine(ctx, [x, -9, x, top], "#4a2c16", 2.6);
  for (const { x, from, to, w, shaded } of masts) {
    const mid = (from + to) / 2;
    const cloth = blend(ctx, x - w / 2, from, x + w / 2, to, "#fff6e0", shaded ? "#c9b88f" : "#e2d4b4");
    // The belly pulls the side outwards and the cloth gets halfway to it. With w = 15 the corner
    // is at 5.25, the belly at 9.75 and the edge at 7.5, half the width.
    const [corner, belly] = [0.35 * w, 0.65 * w];
    const head = [x - corner, from, x, from - 2, x + corner, from, x + belly, mid, x + corner, to];
    fillCurve(ctx, [...head, x, to - 5, x - corner, to, x - belly, mid, x - corner, from], cloth);
    strokeSame(ctx, "rgba(120,90,50,0.6)", 0.8);
    // The lower edge is pulled up by 5 and so rises 2.5 in the middle, which is where this seam
    // has to stop.
    strokeLine(ctx, [x, from, x, to - 2.5], "rgba(120,90,50,0.5)", 1);
    // The yards cover the upper and lower corners of the cloth and stick out by one unit.
    for (const y of [from, to])
      strokeLine(ctx, [x - corner - 1, y, x + corner + 1, y], "#4a2c16", 1.6, "round");
  }
  // Flies from the middle mast, whose top is at x 2, y -70.
  fillPolygon(ctx, [2, -70, 16, -65, 2, -60], "#1a1410");
  fillCircle(ctx, 6.5, -65, 1.5, "#f2ead6");
  fillDots(ctx, [6, -65.2, 7.1, -65.2], 0.35, "#1a1410");
  return true;
};

// ---------------------------------------------------------------- towers, domes and gates

const windmill: PropPainter = (ctx) => {
  // The extra point (0, 2) lies below the feet and bends the base towards the viewer, as on a
  // round tower. The other towers use it too.
  fillPolygon(ctx, [-10, 0, -7, -32, 7, -32, 10, 0, 0, 2], blend(ctx, -9, 0, 9, 0, "#fff6e6", "#e0c49a"));
  fillCurve(ctx, [-9.5, -31, -5, -36, 0, -42, 5, -36, 9.5, -31, 0, -28, -9.5, -31], "#b06a8e");
  fillRoundRect(ctx, -3, -10, 6, 10, 3, "#7a4a2a");
  fillCircle(ctx, 0, -20, 2.6, "#8fd6ff");
  return true;
};

const lighthouse: PropPainter = (ctx) => {
  fillPolygon(ctx, [-10, 0, -6, -44, 6, -44, 10, 0, 0, 2], blend(ctx, -9, 0, 9, 0, "#ffffff", "#d8cfc2"));
  for (const y of [-10, -28]) {
    // Half the tower's width at height y: 10 on the ground and 6 at -44. The lower band goes from
    // about 9.1 to 8.4, so both bands end exactly at the walls.
    const low = 10 + y / 11;
    const high = 10 + (y - 8) / 11;
    fillPolygon(ctx, [-low, y, -high, y - 8, high, y - 8, low, y], "#e8554a");
  }
  // Lies across the upper edge of the tower at -44 and hides it.
  fillRect(ctx, -8, -46, 16, 3, "#3a3346");
  fillRoundRect(ctx, -4.5, -53, 9, 7, 0, "#fff0a8");
  strokeSame(ctx, "#3a3346", 1.2);
  fillPolygon(ctx, [-6.5, -53, 0, -61, 6.5, -53], "#e8554a");
  fillRoundRect(ctx, -2.5, -8, 5, 8, 2.5, "#6b4a3a");
  return true;
};

const smoketower: PropPainter = (ctx) => {
  const stone = linearGradient(ctx, -11, 0, 11, 0, [
    [0, "#655a68"],
    [0.5, "#3f3844"],
    [1, "#221d26"],
  ]);
  fillPolygon(ctx, [-13, 0, -9, -22, -6, -34, 6, -34, 9, -22, 13, 0, 0, 2], stone);
  // As wide as the tower's top, 6 to either side, so it reads as the opening.
  fillEllipse(ctx, 0, -34, 6, 2.2, "#1a1519");
  strokeLine(ctx, [-2, -27, 1, -21, -3, -15, 1, -9, -1, -3], "rgba(255,120,50,0.55)", 1.6, "round");
  return true;
};

const castletower: PropPainter = (ctx, hue) => {
  // The side tower comes first. Its left wall at 13 stays behind the main tower, which is at least
  // 14 wide to either side at its narrowest.
  fillPolygon(ctx, [13, 0, 13, -36, 28, -36, 28, 0], "#56526e");
  fillPolygon(ctx, [11, -35, 20.5, -47, 30, -35], "#2c2942");
  fillPolygon(ctx, [-19, 0, -14, -54, 14, -54, 19, 0, 0, 2], blend(ctx, -17, 0, 17, 0, "#8a87a0", "#2c2942"));
  // The battlements reach half a unit below the top of the wall at -54, so no gap shows under
  // them.
  fillRects(ctx, [-14, -62, 7, 8.5, -3.5, -62, 7, 8.5, 7, -62, 7, 8.5], "#2c2942");
  for (const y of [-13, -26, -40]) {
    // Half the width at height y: 19 on the ground and 14 at -54. The joint at -26 gets about 16.6
    // and ends at the walls.
    const half = 19 + (y * 5) / 54;
    strokeLine(ctx, [-half, y, half, y], "rgba(10,8,20,0.4)", 1);
  }
  fillRects(
    ctx,
    [-14, -9, 6, 3, 8, -20, 6, 3, -13, -32, 6, 3, -7, -47, 6, 3, 4, -48, 5, 3],
    "rgba(255,255,255,0.1)",
  );
  fillRects(ctx, [-9, -37, 2.4, 7, 6.6, -37, 2.4, 7, -1.2, -50, 2.4, 7], "#0d0a17");
  fillOutline(
    ctx,
    [
      [-5, 0],
      [-5, -12],
      [-5, -18, 0, -18],
      [5, -18, 5, -12],
      [5, 0],
    ],
    "#120f1f",
  );
  strokeLine(ctx, [0, -54, 0, -72], "#1c1830", 1.6);
  // The pennant is the one part of the tower that depends on the hue.
  fillPolygon(ctx, [0, -72, 15, -68, 0, -63], hue < 0.5 ? "#a83252" : "#6e2a52");
  fillRect(ctx, -6, -54, 4, 1, "rgba(255,255,255,0.18)");
  return true;
};

const futuredome: PropPainter = (ctx) => {
  fillRoundRect(ctx, -20, -4, 40, 6, 2, blend(ctx, -20, 0, 20, 0, "#6a6aa8", "#2e2c5a"));
  // The light inside is painted before the translucent dome so that it shines through the glass.
  glowing(ctx, "#64faff", 12, () => fillRect(ctx, -3, -13, 6, 9, "#d9ffff"));
  // The second row is a curve with two pulling points. Their height of -26.7 puts the top at about
  // -21, where the ribs below meet.
  const dome = [
    [-17, -4],
    [-17, -26.7, 17, -26.7, 17, -4],
  ];
  fillOutline(ctx, dome, blend(ctx, -12, -22, 12, -4, "rgba(190,252,255,0.7)", "rgba(90,205,240,0.45)"));
  const rib = "rgba(180,250,255,0.9)";
  // Has to follow the fill of the dome, because it outlines the last shape.
  strokeSame(ctx, rib, 1.2);
  strokeCurve(ctx, [-7, -4, -8, -15, 0, -21], rib, 1.2);
  strokeCurve(ctx, [7, -4, 8, -15, 0, -21], rib, 1.2);
  strokeCurve(ctx, [-15, -12, 0, -8, 15, -12], rib, 1.2);
  fillEllipse(ctx, -8, -14, 3, 5, "rgba(255,255,255,0.55)", 0.4);
  return true;
};

const portal: PropPainter = (ctx) => {
  const light = radialGradient(ctx, 0, -20, 0, 0, -20, 15.5, [
    [0, "rgba(255,255,255,0.9)"],
    [0.4, "rgba(160,120,255,0.6)"],
    [1, "rgba(60,40,140,0.2)"],
  ]);
  // Five stones as x, y and radius. They come before the ring, which lies over their inner sides.
  const knobs = [-15, -6, 5, 15, -6, 5, -13, -26, 4.6, 13, -26, 4.6, 0, -38, 5];
  shadedBalls(ctx, knobs, "#9a90c0", "#5a4f86", "#2a2450");
  glowing(ctx, "#ff55dc", 16, () => strokeEllipse(ctx, 0, -20, 12, 17, "#ff8ae8", 4));
  // Slightly larger than the opening: the ring is 4 thick around 12 by 17, so its inner edge is at
  // 10 by 15, and the light overlaps it by half a unit.
  fillEllipse(ctx, 0, -20, 10.5, 15.5, light);
  return true;
};

const BALLOON_COLORS = [
  ["#ff9ccc", "#ff4f9a"],
  ["#9ff0ff", "#36b8e8"],
  ["#ffe690", "#ffb31f"],
];

const balloon: PropPainter = (ctx, hue) => {
  const [light, strong] = pickByHue(hue, BALLOON_COLORS);
  strokeLine(ctx, [-8, -18, -5, -6], "#7a5a48", 0.9);
  strokeLine(ctx, [8, -18, 5, -6], "#7a5a48", 0.9);
  // Painted after the ropes, so their lower ends disappear behind the basket.
  fillRoundRect(ctx, -6, -7, 12, 7, 2, blend(ctx, -6, 0, 6, 0, "#d69a64", "#8a5a2c"));
  strokeLine(ctx, [-6, -3.5, 6, -3.5], "rgba(80,40,10,0.5)", 0.9);
  for (let k = 0; k < 6; k++) {
    // Seams lie closer together towards the sides, as on a ball.
    const a = Math.sin(((k - 3) * Math.PI) / 6);
    // This seam is the next panel's `a`, so neighbours share an edge. For k = 0 the two are -1 and
    // about -0.87, a narrow strip at the side; for k = 3 they are 0 and 0.5.
    const b = Math.sin(((k - 2) * Math.PI) / 6);
    // A panel goes from the top down along one seam, across the neck and up the other. The x
    // values are scaled by the seam, so the outermost panels reach the full width.
    const gore = [
      [0, -54],
      [30 * a, -54, 27 * a, -32, 3 * a, -19],
      [3 * b, -19],
      [27 * b, -32, 30 * b, -54, 0, -54],
    ];
    fillOutline(ctx, gore, k % 2 === 0 ? strong : light);
  }
  fillEllipse(ctx, -7, -42, 3.5, 7, "rgba(255,255,255,0.35)", 0.3);
  return true;
};

const lantern: PropPainter = (ctx) => {
  strokeCurve(ctx, [0, 0, 0, -15, 0, -30, 1, -37, 9, -32], "#4a3428", 2.6, "round");
  strokeLine(ctx, [9, -32, 9, -28], "#6a4a38", 1);
  glowing(ctx, "#ffcf6b", 14, () => {
    fillEllipse(ctx, 9, -22, 5, 6.5, ballGradient(ctx, 9, -22, 6.5, "#fffbe0", "#ffd36b", "#e0782a"));
  });
  // The caps cover the upper and lower tips of the lantern, which lie at -28.5 and -15.5. Outside
  // the glowing call they keep their edges clear.
  fillRects(ctx, [6, -29, 6, 1.6, 6, -16, 6, 1.6], "#4a3428");
  return true;
};

// ---------------------------------------------------------------- ruins and stones

const ruin: PropPainter = (ctx) => {
  // The blocks are listed from the bottom up, because a later one is painted over those below it.
  // `t` brightens or darkens a block: 10 turns the lit colour into rgb(160,172,146), -10 into
  // rgb(140,152,126).
  for (const [x, y, w, h, t] of [
    [-16, -10, 15, 10, 0],
    [0, -10, 16, 10, -10],
    [-13, -21, 13, 11, 10],
    [1, -19, 11, 9, -4],
    [-8, -31, 12, 10, 4],
  ]) {
    const lit = `rgb(${150 + t},${162 + t},${136 + t})`;
    const shaded = `rgb(${92 + t},${104 + t},${86 + t})`;
    fillRoundRect(ctx, x, y, w, h, 1.5, blend(ctx, x, y, x + w, y + h, lit, shaded));
    fillRect(ctx, x + 1, y, w - 2, 1.5, "rgba(255,255,255,0.18)");
  }
  strokeEllipse(ctx, -2, -26, 2.5, 2.5, "rgba(40,50,35,0.55)", 1.2);
  strokeLine(ctx, [-10, -13, -7, -17, -4, -13], "rgba(40,50,35,0.55)", 1.2);
  fillEllipse(ctx, -2, -31, 9, 3, "#4f9a3f");
  // Small patches of moss along the upper edges of the blocks. They must be moved together with
  // the blocks.
  for (const [x, y, rx] of [
    [-6, -28.5, 2],
    [2, -29, 1.8],
    [9.5, -19, 4],
    [-14, -10, 3],
    [13, -9.5, 3.4],
  ]) {
    fillEllipse(ctx, x, y, rx, 1.8, "#4f9a3f");
  }
  strokeCurve(ctx, [-9, -30, -12, -22, -9, -13], "#3f8a3a", 1.6, "round");
  strokeCurve(ctx, [5, -30, 9, -22, 6, -14], "#3f8a3a", 1.6, "round");
  // Two leaves for each vine, one near its bend and one at its lower end.
  for (const [x, y, turn] of [
    [-11.5, -22, 0.6],
    [-9, -13, -0.5],
    [8, -22, -0.6],
    [6, -14, 0.5],
  ]) {
    fillEllipse(ctx, x, y, 2.6, 1.4, "#6fc452", turn);
  }
  return true;
};

const volcanicruin: PropPainter = (ctx) => {
  for (const [x, h] of [
    [-12, 26],
    [11, 17],
  ]) {
    const stone = blend(ctx, x - 5, 0, x + 5, 0, "#57505e", "#3a3440", "#1f1b24");
    // The broken edge is given relative to the height, so both pillars break in the same shape.
    // With x -12 and h 26 it starts at (-17, -22) and peaks at (-14, -26).
    const top = [x - 5, 4 - h, x - 2, -h, x + 1, 5 - h, x + 3, 2 - h, x + 5, 6 - h];
    fillPolygon(ctx, [x - 5, 0, ...top, x + 5, 0], stone);
    fillRect(ctx, x - 5, 4 - h, 2.5, h - 4, "rgba(255,255,255,0.12)");
  }
  // Covers the feet of both pillars.
  fillRoundRect(ctx, -18, -3, 36, 5, 1.5, "#2c2730");
  // The signs are lit in one call after the stone, so the glow falls on the pillars.
  glowing(ctx, "#ff7a2a", 10, () => {
    strokeLine(ctx, [-12, -18, -12, -9], "#ffae3d", 1.4, "round");
    strokeLine(ctx, [-14, -15, -10, -15], "#ffae3d", 1.4, "round");
    strokeLine(ctx, [10, -6, 10, -11, 13, -9], "#ffae3d", 1.4, "round");
  });
  fillPolygon(ctx, [-6, 1, -5, -7, 3, -9, 5, -1, 4, 2], blend(ctx, -6, -8, 5, 2, "#4b4452", "#221d26"));
  return true;
};

const path: PropPainter = (ctx) => {
  for (const [x, y, turn, w, h, skew] of [
    [0, 1, 0.06, 17, 8, 3],
    [-18, -3, -0.12, 11, 6, 2],
    [18, -2, 0.16, 10, 5.5, 2],
  ]) {
    // Position and turn are left to the frame, so the corners below can be worked out around the
    // slab's own middle.
    inFrame(ctx, [x, y, turn], () => {
      const [right, low] = [w / 2, h / 2];
      const stone = blend(ctx, -right, -low, right, low, "#8d8aa0", "#6f6c82", "#4c495e");
      // The top edge is cut by `skew` on the left, the bottom edge on the right. For the large
      // slab this gives (-5.5, -4), (8.5, -4), (5.5, 4) and (-8.5, 4).
      const slab = [skew - right, -low, right, -low, right - skew, low, -right, low];
      const edge = [right - 2, -low, right, -low, right - skew, low, right - skew - 2, low];
      fillPolygon(ctx, slab, stone);
      // Rounds the corners.
      strokeLine(ctx, [...slab, slab[0], slab[1]], stone, 2, "round");
      fillPolygon(ctx, edge, "rgba(20,18,40,0.25)");
      strokeLine(ctx, [skew - right + 1, 0.8 - low, right - 3, 0.8 - low], "rgba(255,255,255,0.28)", 1.6);
    });
  }
  for (const x of [-11, 11]) {
    // Three blades from one root; `lean` moves just the tip, so they spread out.
    for (const lean of [-2, 0, 2]) strokeCurve(ctx, [x, 4, x, 1, x + lean, -3], "rgba(70,130,72,0.9)", 1.1);
  }
  fillEllipse(ctx, 3, 1, 2.4, 1.2, "#57b84a", -0.5);
  return true;
};

// ---------------------------------------------------------------- bones

/** A knuckle or a skull. */
function boneKnob(ctx: Ctx, x: number, y: number, r: number, light: string, mid: string, dark: string): void {
  shadedBall(ctx, x, y, r, light, mid, dark);
  // Follows the ball directly, as it outlines the shape painted last.
  strokeSame(ctx, "rgba(80,70,50,0.4)", 0.8);
}

/** Where a dragon's ribs meet its spine, as x, y for each. */
const RIB_ROOTS = [-34, -24, -29, -36, -23, -46, -17, -54, -10, -62];

const skeleton: PropPainter = (ctx) => {
  const [light, mid, dark] = ["#f4ead2", "#d6c9a6", "#8f8368"];
  /** The ribs of one side lie behind the spine, those of the other before it. */
  const paintRibs = (out: number) => {
    for (let i = 0; i < RIB_ROOTS.length; i += 2) {
      const [x, y] = [RIB_ROOTS[i], RIB_ROOTS[i + 1]];
      strokeCurve(ctx, [x, y, x + out, y + 1, x + 0.9 * out, y + 17], mid, 3.4, "round");
    }
  };
  strokeCurve(ctx, [-42, -8, -47, 7, -59, 3], mid, 2.6, "round");
  const spine = [-42, -8, -36, -22, -29, -36, -17, -58, 0, -67, 20, -77, 40, -58];
  for (const leg of [
    [-14, -42, -22, -28, -15, -14, -12, -10, -10, -6],
    [4, -58, -2, -36, 6, -16, 9, -12, 11, -8],
  ]) {
    strokeCurve(ctx, leg, dark, 3, "round");
    // The last two numbers of a leg are its foot, from which two toes spread to either side.
    const [x, y] = leg.slice(-2);
    for (const reach of [-3, 3])
      strokeCurve(ctx, [x, y, x + reach, y, x + 1.6 * reach, y + 4], mid, 1.8, "round");
  }
  paintRibs(-20);
  // The same curve twice: the light stroke lies on the wide dark one and leaves a border of 1.9 on
  // both sides.
  strokeCurve(ctx, spine, dark, 6.4, "round");
  strokeCurve(ctx, spine, light, 2.6, "round");
  paintRibs(20);
  for (const [x, y] of [
    [-12, -60],
    [-1, -67],
    [10, -70],
    [21, -70],
    [31, -66],
  ]) {
    strokeLine(ctx, [x, y, x - 1, y - 6], light, 2.6, "round");
  }
  // The horns and the jaw come before the skull, which hides their roots.
  strokeCurve(ctx, [38, -64, 32, -72, 24, -71], dark, 2.4, "round");
  strokeCurve(ctx, [42, -64, 38, -75, 30, -77], dark, 2.4, "round");
  strokeCurve(ctx, [37, -52, 43, -47, 51, -51], mid, 2.6, "round");
  boneKnob(ctx, 40, -58, 7, light, mid, dark);
  // Painted over the skull's outline, so that the snout and the skull look like one bone.
  fillPolygon(ctx, [41, -64.5, 47, -61, 52.5, -57, 52, -53.5, 41, -52], light);
  fillPolygon(ctx, [44, -53, 45.5, -49.5, 47, -53, 48.5, -50, 50, -53.4], light);
  fillEllipse(ctx, 40.5, -59.5, 2.5, 1.9, "#3c3327", 0.5);
  fillCircle(ctx, 50, -56.4, 0.7, "#3c3327");
  // Tail and spine both start at (-42, -8), and this knob hides the joint.
  boneKnob(ctx, -42, -8, 3.4, light, mid, dark);
  return true;
};

const bone: PropPainter = (ctx) => {
  const [light, mid, dark] = ["#f2e7cd", "#d3c6a2", "#8f8368"];
  for (const [x, y, turn] of [
    [-2, -7, -0.5],
    [3, -7, 0.55],
  ]) {
    inFrame(ctx, [x, y, turn], () => {
      // Given in the frame of the bone, so the light runs along the shaft whichever way it is
      // turned.
      const shaft = linearGradient(ctx, -13, 0, 13, 0, [
        [0, mid],
        [0.4, light],
        [1, mid],
      ]);
      fillEllipse(ctx, 0, 0, 14, 2.7, shaft);
      strokeSame(ctx, "rgba(80,70,50,0.4)", 0.8);
      // Two knobs at each end, 1.9 to either side of the axis, painted over the ends of the shaft.
      for (const end of [-13, 13]) {
        boneKnob(ctx, end, 1.9, 2.7, light, mid, dark);
        boneKnob(ctx, end, -1.9, 2.7, light, mid, dark);
      }
    });
  }
  strokeCurve(ctx, [-4, 3.5, 0, 0, 4, 3], mid, 2, "round");
  boneKnob(ctx, 4, 3, 2, light, mid, dark);
  return true;
};

// ---------------------------------------------------------------- arms, flags and treasure

const sword: PropPainter = (ctx) => {
  for (const [x, turn] of [
    [-6, -0.16],
    [7, 0.16],
  ]) {
    // The origin is the guard: the blade goes up from it and the grip goes down. The two swords
    // lean away from each other, though their curve bends the same way.
    inFrame(ctx, [x, -3, turn], () => {
      strokeCurve(ctx, [0, 0, 1, -18, -5, -33], "#b9c2d4", 3.2, "round");
      strokeCurve(ctx, [0, 0, 1, -18, -5, -33], "#f2f5fa", 1.5, "round");
      // The blade is three strokes along nearly the same curve: a wide steel one, a narrow bright
      // one and this thin shadow, shifted to the right.
      strokeCurve(ctx, [1.3, 0, 2.3, -18, -4, -32], "rgba(40,50,70,0.55)", 0.8);
      strokeLine(ctx, [0, 0, 0, 9], "#5a2a2a", 3);
      for (const y of [2.5, 5, 7.5]) strokeLine(ctx, [-1.5, y, 1.5, y - 1], "#d0b088", 0.9);
      fillEllipse(ctx, 0, 0, 4.8, 1.7, "#caa24c");
    });
  }
  fillEllipse(ctx, 0, 0.5, 13, 3.4, "rgba(90,70,50,0.4)");
  return true;
};

const flag: PropPainter = (ctx, hue) => {
  // Below 0.5 the cloth is dark and carries the skull; otherwise it is plain red.
  const pirate = hue < 0.5;
  const cloth = pirate ? "#1a141e" : "#7e2a2a";
  strokeLine(ctx, [-2, 1, -2, -34], "#5a3a20", 3.4, "round");
  strokeLine(ctx, [-2.6, 0, -2.6, -33], "#8a6a3e", 1.4, "round");
  fillCurve(
    ctx,
    [
      -1, -33, 5, -37, 9, -33, 13, -30, 17, -33, 14, -29, 13, -26.5, 15, -24, 17, -21, 13, -18, 9, -21, 5,
      -24, -1, -21,
    ],
    cloth,
  );
  strokeCurve(ctx, [-1, -33, 5, -37, 9, -33, 13, -30, 17, -33], "rgba(255,255,255,0.3)", 0.8);
  fillCircle(ctx, -2, -35, 2.2, "#caa24c");
  if (pirate) {
    strokeLine(ctx, [0.5, -24.5, 7.5, -29.5], "#f2ead6", 1);
    strokeLine(ctx, [0.5, -29.5, 7.5, -24.5], "#f2ead6", 1);
    fillCircle(ctx, 4, -27, 2.6, "#f2ead6");
    // The eyes take the colour of the cloth and so look like holes.
    fillDots(ctx, [3, -27.3, 5, -27.3], 0.65, cloth);
    strokeCurve(ctx, [2.8, -24.8, 4, -23.8, 5.2, -24.8], "#f2ead6", 1);
  }
  return true;
};

/** Gold glows in the sprite's halo only: a picture painted straight onto the screen keeps it sharp. */
function paintGold(ctx: Ctx, pass: PropPass, blur: number, draw: () => void): void {
  // In this pass the gold is drawn inside the glow. In others the glowing call gets an empty
  // drawing and the gold follows without a blur, so it isn't painted twice.
  if (pass === "glow") {
    glowing(ctx, "#ffd23f", blur, draw);
    return;
  }
  // Asks a bake for the halo.
  glowing(ctx, "#ffd23f", blur, () => {});
  draw();
}

/**
 * Painted from back to front: lid, dark inside, hoard, front wall, then the loose coins. `pass`
 * matters to the coins alone.
 */
const chest: PropPainter = (ctx, _hue, _worldId, pass) => {
  const lid = [-16, -10, -17, -20, -13, -26, 0, -30, 13, -26, 17, -20, 16, -10];
  fillCurve(ctx, lid, blend(ctx, 0, -28, 0, -10, "#b0782e", "#6b4222"));
  fillRoundRect(ctx, -13, -26, 26, 2.4, 1.2, "#d69a48");
  fillCurve(ctx, [-13, -9, -14, -17, -11, -22, 0, -24, 11, -22, 14, -17, 13, -9], "#4a2c14");
  const hoard = blend(ctx, 0, -17, 0, -9, "#ffe27a", "#d99a1e");
  fillCurve(ctx, [-13, -9, -10, -14, -6, -13, -2, -18, 2, -15, 6, -17, 9, -13, 12, -13, 13, -9], hoard);
  // Its upper edge lies higher than the bottom of the hoard at -9, so the gold seems to rise from
  // inside.
  fillCurve(
    ctx,
    [-16, 0, -16, -5, -16, -10, 0, -12, 16, -10, 16, -5, 16, 0],
    blend(ctx, 0, -11, 0, 0, "#d69a48", "#b0782e", "#6b4222"),
  );
  fillRects(ctx, [-11, -10.5, 3.2, 11, 8, -10.5, 3.2, 11], "#caa24c");
  fillCircle(ctx, 0, -4, 2.6, "#e8c964");
  fillCircle(ctx, 0, -4, 1.1, "#6b4a1e");
  paintGold(ctx, pass, 8, () => {
    for (const [x, y, r] of [
      [-8, -4, 2.6],
      [-4, -2, 2.4],
      [-1, -5, 2.2],
      [3, -1, 2.8],
      [6, -4, 2.4],
      [9, -2, 2.6],
      [-6, 1, 2.8],
      [2, 2, 2.5],
    ]) {
      shadedBall(ctx, x, y, r, "#fff3b0", "#ffd23f", "#c8941e");
      // A ring flattened to 0.45 of the radius makes the ball look like a coin: 2.6 wide gives
      // about 1.2 high.
      strokeEllipse(ctx, x, y, r, 0.45 * r, "#8a5a14", 0.8);
    }
  });
  return true;
};

const coin: PropPainter = (ctx, _hue, _worldId, pass) => {
  // The whole prop is gold, so unlike the chest it is painted entirely through `paintGold`.
  paintGold(ctx, pass, 6, () => {
    for (const [x, y, turn] of [
      [-9, -3, -0.2],
      [2, -4, 0.15],
      [8, -1, -0.05],
      [-3, 1, 0.3],
    ]) {
      inFrame(ctx, [x, y, turn], () => {
        // The darker ellipse lies one unit lower than the face and shows below it as the coin's
        // thickness. It must come first.
        fillEllipse(ctx, 0, 1, 6, 2.6, "#b07a1e");
        strokeSame(ctx, "#8a5a14", 0.9);
        fillEllipse(ctx, 0, 0, 6, 2.6, blend(ctx, -6, 0, 6, 0, "#fff3b0", "#ffd23f", "#f0b02e"));
        strokeEllipse(ctx, 0, 0, 4.4, 1.7, "#c8941e", 0.6);
        fillEllipse(ctx, -1.4, -0.6, 2.3, 0.9, "rgba(255,255,255,0.5)");
      });
    }
  });
  return true;
};

/**
 * The keys are the names by which props are looked up. Many come from the constant itself, so
 * renaming `ruin`, for example, would also change its key. Hut and boat share a painter factory
 * with their variants.
 */
export const BUILT_PROPS: Readonly<Record<string, PropPainter>> = {
  hut: makeHutPainter(false),
  beachhut: makeHutPainter(true),
  coastalhouse,
  cloudhouse,
  dojo,
  umbrella,
  shell,
  surfboard,
  boat: makeBoatPainter(false),
  sailboat: makeBoatPainter(true),
  pirateship,
  windmill,
  lighthouse,
  smoketower,
  castletower,
  futuredome,
  portal,
  balloon,
  lantern,
  ruin,
  volcanicruin,
  path,
  skeleton,
  bone,
  sword,
  flag,
  chest,
  coin,
};
