/** The still bodies of the snacks; the origin is the body's centre. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  highlightTone,
  INK,
  inkFor,
  mixColor,
  type Point,
  polylinePath,
  quadCurvePath,
  roundBoxPath,
  shadedFill,
  shadowTone,
  smoothClosedPath,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { placed } from "../../kit/flatShapes";
import { headSkinColor } from "../palette";
import { shadedBox, shadedEllipse, shadedShape, spot } from "../shapes";
import type { PartPainter } from "../types";

/**
 * These accents are fixed, so sprinkles and cherries keep their colours whatever palette the
 * painter is given.
 */
const CHERRY = "#ff3b4e";
const PINK = "#ff7ab8";
const SKY = "#7be3ff";
const MINT = "#9cf07a";

/**
 * The x and y are where the middle of the bar lands, because drawBars centres its path on the
 * origin. The turn is in radians.
 */
type Bar = readonly [x: number, y: number, turn: number, color: string];

/** Short round bars at any angle: sprinkles and slices. */
function drawBars(
  ctx: CanvasRenderingContext2D,
  length: number,
  width: number,
  bars: readonly Bar[],
  line: number,
  ink: string,
): void {
  // Centring the box on the origin makes a bar turn about its own middle. A corner radius of half
  // the width rounds the ends fully: a 3.2 by 1.1 sprinkle starts at (-1.6, -0.55) with radius
  // 0.55. One path serves all bars, since just the frame changes between them.
  const path = roundBoxPath(-length / 2, -width / 2, length, width, width / 2);
  for (const [x, y, turn, color] of bars) {
    placed(ctx, x, y, turn, () => fillInked(ctx, path, color, line, ink));
  }
}

function drawSprinkles(
  ctx: CanvasRenderingContext2D,
  length: number,
  width: number,
  bars: readonly Bar[],
): void {
  // A thin, translucent line keeps the ink from swallowing a bar about one unit wide. The pizza
  // calls drawBars directly because its larger slices take a heavier, solid line.
  drawBars(ctx, length, width, bars, 0.5, withAlpha(INK, 0.6));
}

const donut: PartPainter = (ctx, rig, pal) => {
  const { headRx: rx, headRy: ry } = rig;
  shadedEllipse(ctx, 0, 0, rx, ry, { fill: "#e9b16c", line: 1.8 });
  // The first two points and the last hang from the top of the head through ry, while the sides
  // and drips are fixed numbers. A change of ry therefore moves the upper edge alone. Along the
  // bottom, deep and shallow points alternate, which the smoothing turns into drips.
  const icing: Point[] = [
    [0, 1.4 - ry],
    [9.5, 3.2 - ry],
    [15, -4.5],
    [15.2, 3.4],
    [12, 8.2],
    [8.6, 7.6],
    [5, 11.6],
    [0.4, 9.4],
    [-4.4, 11.2],
    [-8, 8],
    [-11.8, 9],
    [-15.2, 3.4],
    [-15, -4.5],
    [-9.5, 3.2 - ry],
  ];
  shadedShape(ctx, icing, 1, { fill: headSkinColor(rig, pal), gloss: 0.7, line: 1.5 });
  drawSprinkles(ctx, 3.2, 1.1, [
    [-11.6, -5, 0.9, "#fff6b0"],
    [-7.8, -9.6, -0.5, PINK],
    [-1.6, -12, 0.2, SKY],
    [6.2, -10.8, 0.7, "#ffffff"],
    [11, -6.4, -0.8, MINT],
    [12.6, 4.6, 1.2, "#fff6b0"],
    [0.2, -4.4, -0.4, PINK],
    [-12, 5.4, 0.7, SKY],
  ]);
  // The hole goes on last, over icing and dough, at 0.56 of ry above the centre. With ry 16 it
  // would sit at y -8.96 and span about -11.3 to -6.7, between the sprinkles at -12 and -4.4.
  fillInked(ctx, ellipsePath(0, -0.56 * ry, 4.4, 2.3), shadowTone("#b07a3c", 1.4), 1.1);
};

const pizza: PartPainter = (ctx, rig, pal) => {
  const { headRx: rx, headRy: ry } = rig;
  const slice: Point[] = [
    [1 - rx, 4 - ry],
    [rx - 1, 4 - ry],
    [1.6, ry - 1.2],
    [-1.6, ry - 1.2],
  ];
  // The slice starts 4 units below the top of the head and is inset by 1 on both sides, so that
  // the crust drawn afterwards overhangs it. Its lower tip is cut 3.2 wide instead of ending in a
  // sharp point.
  shadedShape(ctx, slice, 0.35, {
    fill: headSkinColor(rig, pal),
    gloss: 0.4,
    line: 1.7,
    inside(cheese) {
      for (const [x, y, r] of [
        [0, -7.4, 2.3],
        [-10.4, -7.4, 2],
        [10.4, -7.4, 2],
        [0.2, 10.6, 1.7],
      ]) {
        shadedEllipse(cheese, x, y, r, r, { fill: "#d9443c", line: 1 });
      }
      // These bars bring in the palette's base colour, as the cheese already uses the head's skin
      // colour. They come after the red rounds and would lie on top if moved onto one.
      drawBars(
        cheese,
        3.6,
        1.4,
        [
          [-5, 5.4, 1, pal.base],
          [-2.6, 7.6, -0.5, pal.base],
        ],
        0.8,
        INK,
      );
    },
  });
  // The crust must follow the slice: it covers y -ry to 7 - ry and so hides the slice's upper edge
  // at 4 - ry under 3 units of dough.
  shadedBox(ctx, -rx, -ry, 2 * rx, 7, 3.5, { fill: "#e0a35a", gloss: 0.35, line: 1.6 });
};

const iceCream: PartPainter = (ctx, rig, pal) => {
  const { headRy: ry } = rig;
  const { base } = pal;
  const cone: Point[] = [
    [-12, -4],
    [12, -4],
    [1.6, ry - 1],
    [-1.6, ry - 1],
  ];
  shadedShape(ctx, cone, 0.3, {
    fill: headSkinColor(rig, pal),
    line: 1.7,
    inside(waffle) {
      const hatch = new Path2D();
      // Two slanted lines cross at each x, one running from x + 8 to x - 8 and the other the
      // opposite way. They start above the cone's top edge at -4, end below its tip and spread to
      // 20 on both sides, so no loose ends show; this relies on the drawing being confined to the
      // cone.
      for (let x = -20; x <= 20; x += 5) {
        for (const lean of [-8, 8]) {
          hatch.moveTo(x - lean, -6);
          hatch.lineTo(x + lean, ry);
        }
      }
      // All lines go into one path and one stroke, so the translucent brown does not darken where
      // they cross.
      strokeRound(waffle, hatch, withAlpha("#a8692c", 0.55), 0.9);
    },
  });
  const scoop: Point[] = [
    [0, -ry - 0.5],
    [8.6, 2.2 - ry],
    [13.2, -9],
    [13.4, -4.2],
    [10.6, -1.6],
    [7.4, -3.8],
    [3.8, -2],
    [0, -3.8],
    [-3.8, -2],
    [-7, -3.6],
    [-9.6, 0.2],
    [-13, -3.6],
    [-13.2, -9],
    [-8.6, 2.2 - ry],
  ];
  // The scoop comes after the cone because its wavy lower edge, between y -4.2 and 0.2, has to
  // cover the cone's straight top at -4.
  shadedShape(ctx, scoop, 1, { fill: mixColor(base, CREAM, 0.25), gloss: 0.7, line: 1.6 });
  // The stalk begins inside the cherry's ellipse, so the cherry drawn next hides its root. Both
  // rise above -ry, the stalk by 6 units, so the picture is taller than the head radius suggests.
  strokeRound(ctx, quadCurvePath(3, -ry - 1, 3.4, -ry - 5, 6.4, -ry - 6), INK, 1);
  shadedEllipse(ctx, 2.6, -ry - 0.8, 2.8, 2.6, { fill: CHERRY, gloss: 0.9, line: 1.2 });
};

const cupcake: PartPainter = (ctx, rig, pal) => {
  const { headRy: ry } = rig;
  const { base } = pal;
  const liner: Point[] = [
    [-12, 0],
    [12, 0],
    [9, ry],
    [-9, ry],
  ];
  // The liner keeps its sharp corners by going through a plain polyline, which is why the shading
  // box is given by hand. It has to match the points: 24 wide from -12, and ry high from 0.
  shadedFill(ctx, polylinePath(liner, true), {
    box: { x: -12, y: 0, w: 24, h: ry },
    fill: base,
    line: 1.7,
    inside(paper) {
      const pleats = new Path2D();
      // The pleats narrow at the same rate as the liner. For k = 4 the line runs from 10.4 at the
      // top, where the half width is 12, to 7.8 at the bottom, where it is 9: about 87 per cent of
      // the way out at both ends.
      for (let k = -4; k <= 4; k++) {
        pleats.moveTo(2.6 * k, 0);
        pleats.lineTo(1.95 * k, ry);
      }
      strokeRound(paper, pleats, withAlpha(INK, 0.35), 0.9);
    },
  });
  const frosting: Point[] = [
    [0, 0.4 - ry],
    [5, 3.8 - ry],
    [8.4, -9],
    [12.2, -5.6],
    [13.5, 1.5],
    [7, 4.4],
    [0, 3.6],
    [-7, 4.4],
    [-13.5, 1.5],
    [-12.2, -5.6],
    [-8.4, -9],
    [-5, 3.8 - ry],
  ];
  // The frosting reaches down to between 1.5 and 4.4, so it must be painted after the liner to
  // cover its top edge at 0.
  shadedShape(ctx, frosting, 1, { fill: headSkinColor(rig, pal), gloss: 0.6, line: 1.6 });
  strokeRound(ctx, quadCurvePath(-7.4, -9.4, 0, -7.4, 5.4, -12), withAlpha("#e6a7c4", 0.9), 1.3);
  drawSprinkles(ctx, 3, 1, [
    [-10.4, -3.4, 1.1, PINK],
    [10.6, -3.8, -0.7, SKY],
    [-7.4, 2.6, 0.3, "#ffd84a"],
    [7.8, 2.4, -0.5, MINT],
  ]);
  shadedEllipse(ctx, 0, -ry - 0.6, 2.7, 2.5, { fill: CHERRY, gloss: 0.9, line: 1.2 });
};

/**
 * The layers are painted from the back and overlap downward: pick and flag, lower bun, patty,
 * cheese, lettuce, dome, seeds. Each later layer hides the upper edge of the one it rests on, so
 * the order cannot be changed freely.
 */
const burger: PartPainter = (ctx, rig, pal) => {
  const { headRx: rx, headRy: ry } = rig;
  const bun = headSkinColor(rig, pal);
  const edge = withAlpha(INK, 0.7);
  const pick: Point[] = [
    [0, 2 - ry],
    [0, -ry - 8],
  ];
  // The pick's foot lies 2 units below the top of the head, where the dome later covers it.
  strokeRound(ctx, polylinePath(pick), INK, 1);
  const flag: Point[] = [
    [0.4, -ry - 7.6],
    [7.4, -ry - 5.4],
    [0.4, -ry - 3.2],
  ];
  fillInked(ctx, polylinePath(flag, true), pal.base, 1, INK);

  shadedBox(ctx, 1.4 - rx, 6.5, 2 * rx - 2.8, ry - 6.5, 4, { fill: bun, line: 1.7 });
  shadedBox(ctx, -rx, 2.6, 2 * rx, 5.4, 2.7, { fill: "#7a4a2e", line: 1.5 });
  // The two low points, at 9.4 and 8.6, hang past the patty's lower edge at 8 and make the melted
  // corners.
  const cheese: Point[] = [
    [2 - rx, 2],
    [rx - 2, 2],
    [11.6, 5],
    [7.6, 9.4],
    [3.6, 5],
    [-4.6, 5],
    [-8.6, 8.6],
    [-12.4, 5],
  ];
  fillInked(ctx, smoothClosedPath(cheese, 0.4), "#ffcf3a", 0.8, edge);
  const lettuce: Point[] = [[0.4 - rx, 1]];
  // Eleven points cross from one side to the other: k = 0 gives -(rx - 0.4), k = 5 gives 0 and k =
  // 10 gives rx - 0.4. Odd ones drop to 5.8 and even ones stay at 3.9, which makes five waves.
  for (let k = 0; k <= 10; k++) lettuce.push([(k / 5 - 1) * (rx - 0.4), k % 2 ? 5.8 : 3.9]);
  lettuce.push([rx - 0.4, 1]);
  fillInked(ctx, smoothClosedPath(lettuce), "#7fd05a", 0.8, edge);
  const dome: Point[] = [
    [0, -ry],
    [9.6, 2.6 - ry],
    [15.6, -6],
    [rx, 0.6],
    [9, 2],
    [-9, 2],
    [-rx, 0.6],
    [-15.6, -6],
    [-9.6, 2.6 - ry],
  ];
  shadedShape(ctx, dome, 0.8, { fill: bun, gloss: 0.55, line: 1.5 });
  for (const [x, y, turn] of [
    [-10, -7.6, 0.9],
    [-5.2, -12, 0.5],
    [0.6, -11, -0.2],
    [6, -12.2, -0.6],
    [10.8, -7, -1],
  ]) {
    fillInked(ctx, ellipsePath(x, y, 1.3, 0.8, turn), "#fff6dc", 0.5, withAlpha(INK, 0.6));
  }
};

const cookie: PartPainter = (ctx, rig, pal) => {
  const { headRx: rx, headRy: ry } = rig;
  const { base } = pal;
  // Sixteen steps of an eighth of pi close the circle exactly. Odd points are pulled in to 94 per
  // cent for a bumpy rim; the number of points must stay even, or two equal ones would meet at the
  // seam.
  const rim = Array.from({ length: 16 }, (_, k): Point => {
    const angle = (k * Math.PI) / 8;
    const reach = k % 2 ? 0.94 : 1;
    return [rx * reach * Math.cos(angle), ry * reach * Math.sin(angle)];
  });
  shadedShape(ctx, rim, 1.5, { fill: headSkinColor(rig, pal), gloss: 0.3, line: 1.8 });
  for (const [x, y, r] of [
    [-9.4, -8, 1.8],
    [-1.6, -11.4, 1.6],
    [9.8, -7.4, 1.9],
    [-11, 3.6, 1.5],
    [-6.8, 10, 1.9],
    [5.4, 11, 1.6],
    [10.8, 5, 1.7],
  ]) {
    fillInked(ctx, ellipsePath(x, y, r, r), "#5a3524", 0.8, INK);
  }
  // The two glossy sweets carry the palette's base colour, since the dough takes the skin colour.
  shadedEllipse(ctx, 4.4, -10.4, 2, 1.6, { fill: base, gloss: 0.9, line: 1 });
  shadedEllipse(ctx, -0.8, 11.4, 2, 1.6, { fill: base, gloss: 0.9, line: 1 });
};

const chocolate: PartPainter = (ctx, { headRy: ry }, { base }) => {
  const brown = "#7a4128";
  shadedBox(ctx, -11, -ry, 22, 2 * ry, 3, { fill: brown, line: 1.7 });
  // The columns cover -9.2 to -0.8 and 0.8 to 9.2, mirrored about the middle. The rows leave a gap
  // of 0.8 between them.
  for (const x of [-9.2, 0.8]) {
    for (const y of [1.6 - ry, 7.2 - ry]) {
      shadedBox(ctx, x, y, 8.4, 4.8, 1, { fill: highlightTone(brown, 0.2), line: 0.8 });
    }
  }
  const foil: Point[] = [[-11.6, -1]];
  // Nine points 2.9 apart run from -11.6 to exactly 11.6, with odd ones raised as the teeth of the
  // torn foil. The foil's straight lower edge at -1 disappears behind the wrapper, which starts at
  // -2.5.
  for (let k = 0; k <= 8; k++) foil.push([-11.6 + 2.9 * k, k % 2 ? -6.2 : -4]);
  foil.push([11.6, -1]);
  fillInked(ctx, polylinePath(foil, true), "#dfe3ee", 1, INK);
  shadedBox(ctx, -12.5, -2.5, 25, ry + 2.5, 2, {
    fill: base,
    gloss: 0.5,
    line: 1.8,
    inside(wrapper) {
      wrapper.fillStyle = mixColor(base, CREAM, 0.5);
      // The stripe is wider than the wrapper on purpose, so it runs to both edges once confined to
      // the shape.
      wrapper.fillRect(-13, ry - 5, 26, 3);
    },
  });
};

const lollipop: PartPainter = (ctx, rig, pal) => {
  const { eyeY } = rig;
  const { base } = pal;
  const centre = -4;
  shadedEllipse(ctx, 0, centre, 14, 14, {
    fill: mixColor(base, CREAM, 0.72),
    gloss: 0.75,
    line: 1.8,
    inside(candy) {
      // The angle grows by 0.21 per point, so 90 steps make about three turns. The radius gains
      // roughly 4.8 per turn against a stroke of 3.2, which leaves a pale band between. It ends at
      // 15, beyond the candy's radius of 14, so the spiral runs off the edge instead of stopping
      // in view.
      const spiral = Array.from({ length: 91 }, (_, k): Point => {
        const reach = 0.6 + 0.16 * k;
        return [reach * Math.cos(0.21 * k), centre + reach * Math.sin(0.21 * k)];
      });
      strokeRound(candy, polylinePath(spiral), base, 3.2);
    },
  });
  // This nearly opaque patch of skin colour covers the spiral around the eyes. It is tied to eyeY,
  // so it moves with them, unlike the candy itself.
  spot(ctx, withAlpha(headSkinColor(rig, pal), 0.85), 0, eyeY + 2.6, 9.4, 6.8);
};

const watermelon: PartPainter = (ctx, rig, pal) => {
  const { headRx: rx, headRy: ry } = rig;
  const rind = "#3fae4a";
  const top = 3 - ry;
  const box = { x: -rx, y: top, w: 2 * rx, h: 2 * ry - 3 };
  // In canvas coordinates the arc from 0 to pi is the lower half, and closing the path draws the
  // flat cut. All sizes share a centre on that cut, so the smaller halves leave an even band of
  // rind around the curve and none along the top.
  const half = (size: number): Path2D => {
    const path = new Path2D();
    path.ellipse(0, top, rx * size, box.h * size, 0, 0, Math.PI);
    path.closePath();
    return path;
  };
  shadedFill(ctx, half(1), { box, fill: rind, line: 1.8 });
  fillInked(ctx, half(0.9), "#eaffd8", 0);
  // No line and no rim here: the flesh should meet the pale ring directly.
  shadedFill(ctx, half(0.84), { box, fill: headSkinColor(rig, pal), gloss: 0.45, line: 0, rim: false });
  for (const [x, y, turn] of [
    [-11.4, -6.6, 0.3],
    [11.4, -6.6, -0.3],
    [-7.4, 3.6, 0.4],
    [7.4, 3.6, -0.4],
    [0, 7, 0],
  ]) {
    spot(ctx, "#2a2038", x, y, 0.9, 1.6, turn);
  }
  const cut: Point[] = [
    [-rx, top],
    [rx, top],
  ];
  // The inner halves reach right up to the cut and cover part of the rind's outline there, so that
  // edge is stroked again on top of them.
  strokeRound(ctx, polylinePath(cut), inkFor(rind), 1.8);
};

const banana: PartPainter = (ctx, rig, pal) => {
  const { headRy: ry } = rig;
  const { base } = pal;
  // The stalk goes first so that the peel, which starts 3.6 below the top, covers its lower end at
  // 5.5.
  shadedBox(ctx, 0.8, -ry, 3.6, 5.5, 1, { fill: "#7a5a2e", line: 1.3 });
  const peel: Point[] = [
    [1.2, 3.6 - ry],
    [5, 3.8 - ry],
    [7.8, -7.6],
    [7.2, 4],
    [8.8, 11.6],
    [7.8, ry - 2],
    [2.4, ry - 1.4],
    [-4.8, 12.6],
    [-8.6, 4],
    [-8.6, -3.6],
    [-5.4, -10.4],
  ];
  shadedShape(ctx, peel, 1, {
    fill: headSkinColor(rig, pal),
    gloss: 0.6,
    line: 1.8,
    inside(skin) {
      const ridge = new Path2D();
      ridge.moveTo(1.6, 4 - ry);
      // The ridge ends at ry, past the peel's lower edge, so its round end stays out of sight.
      ridge.bezierCurveTo(-7.4, -8, -7.4, 8, 4, ry);
      strokeRound(skin, ridge, withAlpha("#c99a1c", 0.6), 1.2);
    },
  });
  fillInked(ctx, ellipsePath(7.6, ry - 1.6, 1.4, 1.1), "#5a4222", 0.8, INK);
  shadedEllipse(ctx, 2.4, 9.4, 2.8, 2.4, { fill: base, gloss: 0.8, line: 1 });
  // The pale spot shares its centre with the coloured sticker under it; move the two together.
  spot(ctx, CREAM, 2.4, 9.4, 1.2, 1);
};

/**
 * The painters above are not exported, so a new snack can be reached from outside just by an entry
 * here. Keys are matched exactly, as in "icecream" without a capital, and get returns undefined
 * for an unknown one.
 */
export const SNACK_BODIES: ReadonlyMap<string, PartPainter> = new Map([
  ["donut", donut],
  ["pizza", pizza],
  ["icecream", iceCream],
  ["cupcake", cupcake],
  ["burger", burger],
  ["cookie", cookie],
  ["chocolate", chocolate],
  ["lollipop", lollipop],
  ["watermelon", watermelon],
  ["banana", banana],
]);
