/** The still bodies of the vehicles; the origin is the body's centre. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  highlightTone,
  INK,
  mixColor,
  OUTLINE_INK,
  type Point,
  polylinePath,
  roundBoxPath,
  shadowTone,
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { GLASS, headSkinColor } from "../palette";
import { SIDES, shadedBox, shadedEllipse, shadedPair, shadedShape, spot } from "../shapes";
import type { PartPainter } from "../types";

const RUBBER = "#3a3355";
const CHROME = "#c9cddb";
const STEEL = "#9aa0b8";
const SOOT = "#5a5470";
const YELLOW = "#ffd84a";

/**
 * These presets are spread into other styles below; a field that should differ has to come after
 * the spread, or the preset's value wins.
 */
const TYRE = { fill: RUBBER, line: 1.4 };
const LAMP = { fill: CREAM, gloss: 0.4, line: 1.4 };
const PANE = { fill: GLASS, gloss: 0.85, line: 1.3 };

/** A thin bar with a dark edge. */
function strokeRod(
  ctx: CanvasRenderingContext2D,
  points: readonly Point[],
  color: string,
  width: number,
  ink = OUTLINE_INK,
): void {
  // The dark stroke goes first and is 1.7 wider, so 0.85 of it stays visible on each side of the
  // colour. In the other order it would hide the rod.
  const path = polylinePath(points);
  strokeRound(ctx, path, ink, width + 1.7);
  strokeRound(ctx, path, color, width);
}

const helicopter: PartPainter = (ctx, { headRx: rx, headRy: ry }, { base }) => {
  // The struts start inside the body and end 0.5 above the middle of the skid bar. The bar and the
  // body are painted later and cover both ends.
  for (const side of SIDES) {
    strokeRod(
      ctx,
      [
        [7 * side, ry - 3],
        [9.5 * side, ry + 4],
      ],
      "#8f93a8",
      1.8,
    );
  }
  strokeRod(
    ctx,
    [
      [-15, ry + 4.5],
      [15, ry + 4.5],
    ],
    "#b9bdd0",
    2.4,
  );
  // The mast ends at 2 - ry and the body begins at 1.5 - ry, so the body, painted next, hides the
  // joint.
  shadedBox(ctx, -2.2, -ry - 5, 4.4, 7, 1, { fill: STEEL, line: 1.3 });
  shadedEllipse(ctx, 0, 1, rx, ry - 0.5, {
    fill: base,
    gloss: 0.55,
    line: 1.8,
    // The stripe is as wide as the whole body although the ellipse is narrower at this height, so
    // it relies on the body's outline to trim its ends.
    inside(cabin) {
      cabin.fillStyle = mixColor(base, CREAM, 0.55);
      cabin.fillRect(-rx, ry - 6.5, 2 * rx, 2.2);
    },
  });
  shadedEllipse(ctx, 0, -1.2, 0.72 * rx, 0.66 * ry, { ...PANE, gloss: 0.8, line: 1.4 });
  fillInked(ctx, ellipsePath(2.2 - rx, 1, 1.6, 1.6), "#ff5a4e", 0.9);
  fillInked(ctx, ellipsePath(rx - 2.2, 1, 1.6, 1.6), "#4fd65a", 0.9);
};

const car: PartPainter = (ctx, { headRx: rx, headRy: ry, eyeGap, eyeY }, { base }) => {
  // Wheels come first because the body has to cover their tops. For an ry of 10 the body ends at
  // 8.7 and the wheels reach down to 13.
  for (const side of SIDES) shadedEllipse(ctx, side * (rx - 4), ry - 1, 4.6, 4, TYRE);
  const roof = highlightTone(base, 0.25);
  // The roof box runs down to -0.05 * ry, past the body's top edge at -0.25 * ry, so no gap opens
  // between them at any size.
  shadedBox(ctx, -0.66 * rx, -ry, 1.32 * rx, 0.95 * ry, 6, { fill: roof, line: 1.6 });
  shadedBox(ctx, -0.52 * rx, 2.2 - ry, 1.04 * rx, 0.62 * ry, 4, { ...PANE, line: 1.2 });
  shadedBox(ctx, -rx, -0.25 * ry, 2 * rx, 1.12 * ry, 6.5, { fill: base, gloss: 0.6, line: 1.8 });
  // The headlights sit at the rig's eye positions, so a change of eyeGap or eyeY moves them too.
  for (const side of SIDES) shadedEllipse(ctx, side * eyeGap, eyeY, 5.2, 4.6, { fill: CREAM, line: 1.4 });
  fillInked(ctx, roundBoxPath(5 - rx, ry - 1.8, 2 * rx - 10, 3, 1.5), CHROME, 1, INK);
};

const plane: PartPainter = (ctx, { headRx: rx, headRy: ry, eyeY }, { base }) => {
  const fin: Point[] = [
    [-1, 3 - ry],
    [0.6, -ry - 5.2],
    [4, -ry - 6],
    [5, 3 - ry],
  ];
  // The fin's foot lies 3 units below the top of the hull, which is painted over it. Painted after
  // the hull, the foot would show as an edge.
  shadedShape(ctx, fin, 0.35, { fill: shadowTone(base, 0.6), line: 1.3 });
  shadedEllipse(ctx, 0, ry + 1.4, 3, 2, { fill: CHROME, line: 1.1 });
  shadedEllipse(ctx, 0, 0, rx - 1, ry, {
    fill: base,
    gloss: 0.55,
    line: 1.8,
    inside(hull) {
      hull.fillStyle = mixColor(base, CREAM, 0.55);
      hull.fillRect(-rx, 6.5, 2 * rx, 2);
    },
  });
  shadedEllipse(ctx, 0, eyeY - 0.8, 0.7 * rx, 5.6, PANE);
};

const bus: PartPainter = (ctx, { headRx: rx, headRy: ry }, { base }) => {
  for (const side of SIDES) shadedEllipse(ctx, side * (rx - 5), ry - 1, 4, 3.4, TYRE);
  shadedBox(ctx, -rx, -ry, 2 * rx, 2 * ry - 2, 6, { fill: base, gloss: 0.5, line: 1.8 });
  fillInked(ctx, roundBoxPath(-7, 1.2 - ry, 14, 3.6, 1.4), RUBBER, 1, INK);
  // Five dots at x = -4.6, -2.3, 0, 2.3 and 4.6 stay within the board, which spans -7 to 7; 3 - ry
  // is its middle height.
  for (let k = -2; k <= 2; k++) spot(ctx, YELLOW, 2.3 * k, 3 - ry, 0.7);
  // The windscreen ends at rx - 7.4, which leaves 1.1 units before the door at rx - 6.3. Change
  // the two together.
  shadedBox(ctx, 3 - rx, 5.8 - ry, 2 * rx - 10.4, 14.6, 4, PANE);

  const door = rx - 6.3;
  shadedBox(ctx, door, -7.5, 5, 18, 1.6, { fill: shadowTone(base, 0.5), line: 1.2 });
  for (const y of [-6, 1]) {
    fillInked(ctx, roundBoxPath(door + 1, y, 3, 5.6, 0.8), GLASS, 0.8, withAlpha(INK, 0.7));
  }

  shadedEllipse(ctx, 6.5 - rx, 9.2, 2.4, 2.4, LAMP);
  // This lamp is not the mirror image of the left one: it reaches to rx - 6.6, just short of the
  // door. The grille below is therefore centred on -1.2, about midway between the lamps, and not
  // on 0.
  shadedEllipse(ctx, rx - 9, 9.2, 2.4, 2.4, LAMP);
  fillInked(ctx, roundBoxPath(-5.2, 7.2, 8, 3.6, 1.2), RUBBER, 1, INK);
  fillInked(ctx, roundBoxPath(2 - rx, ry - 4.6, 2 * rx - 4, 2.8, 1.4), CHROME, 1, INK);
};

const train: PartPainter = (ctx, rig, pal) => {
  const { headRx: rx, headRy: ry } = rig;
  const { base } = pal;
  for (const side of SIDES) shadedEllipse(ctx, side * (rx - 4), ry - 1.5, 4.2, 4, TYRE);
  shadedBox(ctx, 1 - rx, -ry, 2 * rx - 2, 11, 3, { fill: shadowTone(base, 0.7), line: 1.5 });
  shadedBox(ctx, -3.4, -ry - 5, 6.8, 9, 1, { fill: RUBBER, line: 1.4 });
  // The cap overlaps the top of the chimney by 1.6 and is 1.4 wider on each side, so it must
  // follow the chimney.
  shadedBox(ctx, -4.8, -ry - 6.4, 9.6, 3, 1.4, { fill: SOOT, line: 1.3 });
  shadedBox(ctx, -rx, -1, 2 * rx, ry - 1, 5, { fill: base, gloss: 0.5, line: 1.7 });
  shadedEllipse(ctx, 0, 0, 12, 11.5, { fill: SOOT, line: 1.4 });
  // The smaller disc leaves a sooty ring of 1.6 at the sides and 1.5 above and below.
  shadedEllipse(ctx, 0, 0, 10.4, 10, { fill: headSkinColor(rig, pal), gloss: 0.5, line: 0.7 });
  for (const side of SIDES) {
    fillInked(ctx, ellipsePath(side * (rx - 3), ry - 6, 2.4, 2.4), "#ff5a4e", 1, INK);
  }
  const guard: Point[] = [
    [-6, ry - 4],
    [6, ry - 4],
    [9, ry + 1.8],
    [-9, ry + 1.8],
  ];
  fillInked(ctx, polylinePath(guard, true), CHROME, 1.2, INK);
  // Each slat's foot is 1.5 times as far out as its top, just as the guard widens from 6 to 9. The
  // slats thus fan out with its sides: 3 becomes 4.5, and 0 stays upright.
  for (const x of [-3, 0, 3]) {
    const slat: Point[] = [
      [x, ry - 3],
      [1.5 * x, ry + 0.8],
    ];
    strokeRound(ctx, polylinePath(slat), withAlpha(INK, 0.6), 0.9);
  }
};

const rocket: PartPainter = (ctx, { headRx: rx, headRy: ry, eyeY }, { base }) => {
  // These points describe the right-hand fin only. Its upper inner corner lies 2 units inside the
  // hull's side, so the hull has to be painted afterwards.
  const fin: Point[] = [
    [rx - 2, 3],
    [rx + 3, 8],
    [rx + 4, ry - 2],
    [rx - 3, ry - 4],
  ];
  shadedPair(ctx, fin, 0.5, { fill: base, line: 1.3 });
  // From the tip the points run down the right side and up the left. The halves mirror each other,
  // so a change to one point needs the same change to its partner.
  const hull: Point[] = [
    [0, -ry - 1],
    [6.6, 6 - ry],
    [rx, -4],
    [rx, ry - 7],
    [6, ry - 1.6],
    [-6, ry - 1.6],
    [-rx, ry - 7],
    [-rx, -4],
    [-6.6, 6 - ry],
  ];
  shadedShape(ctx, hull, 1, {
    fill: "#f4f2ff",
    gloss: 0.6,
    line: 1.8,
    inside(bands) {
      bands.fillStyle = base;
      // The upper band starts 1 unit above the tip and ends just below the shoulders at 6 - ry,
      // which colours the whole nose.
      bands.fillRect(-rx - 1, -ry - 2, 2 * rx + 2, 8.5);
      bands.fillRect(-rx - 1, ry - 6, 2 * rx + 2, 6);
    },
  });
  const porthole = eyeY + 2.2;
  shadedEllipse(ctx, 0, porthole, 9.4, 9.4, { fill: STEEL, line: 1.2 });
  shadedEllipse(ctx, 0, porthole, 7.8, 7.8, { ...PANE, line: 0.7 });
  for (let k = 0; k < 4; k++) {
    // 0.78 is about an eighth of a turn, so the bolts sit on the diagonals, the first about 6.1
    // right of and 6.1 below the centre. Their radius of 8.6 is halfway between the glass at 7.8
    // and the rim at 9.4.
    const angle = (k * Math.PI) / 2 + 0.78;
    spot(ctx, "#e3e5ee", 8.6 * Math.cos(angle), porthole + 8.6 * Math.sin(angle), 0.7);
  }
};

const ufo: PartPainter = (ctx, { headRx: rx }, { base }) => {
  // The dome reaches down to 6, but the saucer painted next covers its lower part. Heights are
  // fixed here; only the saucer's width follows the rig.
  shadedEllipse(ctx, 0, -3, 9.6, 9, PANE);
  shadedEllipse(ctx, 0, 4, rx, 6.5, { fill: base, gloss: 0.6, line: 1.8 });
  fillInked(ctx, ellipsePath(0, 6.4, rx - 2.8, 2.2), shadowTone(base, 0.9), 0.9, withAlpha(INK, 0.7));
  fillInked(ctx, ellipsePath(0, 10, 5.5, 1.8), "#fff3a8", 1, INK);
};

const scooter: PartPainter = (ctx, { headRy: ry, eyeY }, { base }) => {
  shadedEllipse(ctx, 0, ry - 2.5, 3.6, 4.6, TYRE);
  const shield: Point[] = [
    [-6, -4],
    [6, -4],
    [8.5, 6],
    [6, ry - 3],
    [-6, ry - 3],
    [-8.5, 6],
  ];
  shadedShape(ctx, shield, 1, { fill: base, gloss: 0.55, line: 1.7 });
  shadedBox(ctx, -2, -ry, 4, 6, 1, { fill: STEEL, line: 1.2 });
  // One line links both mirrors. Its level middle lies at the height of the handlebar, which is
  // painted later and hides it.
  const stalks: Point[] = [
    [-10.8, -ry - 4],
    [-8, 3 - ry],
    [8, 3 - ry],
    [10.8, -ry - 4],
  ];
  strokeRound(ctx, polylinePath(stalks), INK, 1.1);
  for (const side of SIDES) shadedEllipse(ctx, 10.8 * side, -ry - 4, 2, 1.5, { ...PANE, line: 1 });
  strokeRod(
    ctx,
    [
      [-13, 3 - ry],
      [13, 3 - ry],
    ],
    "#b9bdd0",
    1.8,
    INK,
  );
  // Both numbers are left edges: the grips span -15 to -10.2 and 10.2 to 15, so they are
  // symmetrical, and centred on the bar's height.
  for (const x of [-15, 10.2]) fillInked(ctx, roundBoxPath(x, 1.3 - ry, 4.8, 3.4, 1.6), RUBBER, 1, INK);
  shadedEllipse(ctx, 0, eyeY + 1.6, 8.8, 8.6, { fill: CHROME, line: 1.2 });
  shadedEllipse(ctx, 0, eyeY + 1.6, 7.4, 7.2, { fill: CREAM, gloss: 0.5, line: 0.7 });
};

const tractor: PartPainter = (ctx, { headRx: rx, headRy: ry, eyeGap, eyeY }, { base }) => {
  for (const side of SIDES) {
    shadedEllipse(ctx, side * (rx - 5), 4, 8.6, 9.6, {
      fill: RUBBER,
      line: 1.5,
      inside(wheel) {
        for (let k = 0; k < 6; k++) {
          // The treads lie at y = -4 to 12, at most 8 from the wheel's centre at 4. That must stay
          // within the radius of 9.6: a seventh tread at 15.2 would make the root below NaN.
          const y = 3.2 * k - 4;
          // Solves the wheel's ellipse for x at this height, so a tread starts on the rim. For the
          // first, the root is about 0.55, which puts it 4.75 outside the wheel's centre.
          const edge = side * (rx - 5 + 8.6 * Math.sqrt(1 - ((y - 4) / 9.6) ** 2));
          const tread: Point[] = [
            [edge, y],
            [edge - 2.6 * side, y + 0.6],
          ];
          strokeRound(wheel, polylinePath(tread), "rgba(0,0,0,0.35)", 1.6);
        }
      },
    });
    fillInked(ctx, ellipsePath(side * (rx - 4.2), 4, 3.6, 4), YELLOW, 1, INK);
  }
  // The exhaust stands 1.1 clear of the cab, whose side is at 8.5; its foot is hidden only where
  // the bonnet, painted later, reaches it.
  shadedBox(ctx, 9.6, -ry - 2, 2.8, 11, 1, { fill: SOOT, line: 1.2 });
  shadedBox(ctx, -8.5, -ry, 17, 13, 3, { fill: shadowTone(base, 0.8), line: 1.5 });
  shadedBox(ctx, -6.6, 2.2 - ry, 13.2, 8.6, 2, PANE);
  shadedBox(ctx, -11, -3, 22, ry + 2, 5, { fill: base, gloss: 0.55, line: 1.8 });
  for (const side of SIDES) shadedEllipse(ctx, side * eyeGap, eyeY, 4.2, 3.9, LAMP);
  for (const side of SIDES) {
    for (const y of [ry - 5, ry - 3]) {
      const slit: Point[] = [
        [5.4 * side, y],
        [8 * side, y],
      ];
      strokeRound(ctx, polylinePath(slit), withAlpha(INK, 0.7), 0.9);
    }
  }
};

/**
 * Being a Map, it finds nothing for inherited names such as "constructor", where a plain object
 * would return a function.
 */
export const VEHICLE_BODIES: ReadonlyMap<string, PartPainter> = new Map([
  ["helicopter", helicopter],
  ["car", car],
  ["plane", plane],
  ["bus", bus],
  ["train", train],
  ["rocket", rocket],
  ["ufo", ufo],
  ["scooter", scooter],
  ["tractor", tractor],
]);
