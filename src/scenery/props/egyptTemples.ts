/** Pyramids, temples, statues and their ruins. */
import {
  across,
  blend,
  down,
  fillCircle,
  fillCurve,
  fillDome,
  fillEllipse,
  fillPolygon,
  fillRect,
  fillRoundRect,
  glowing,
  inFrame,
  linearGradient,
  pickByHue,
  softGlow,
  strokeCurve,
  strokeLine,
  toneBall,
  withMirrorImage,
} from "../kit";
import type { Ctx, PropArtSet, PropOverlay, PropPainter } from "../types";
import {
  EGYPT_GOLD,
  EGYPT_GRANITE,
  EGYPT_LAPIS,
  EGYPT_SAND,
  EGYPT_SANDSTONE,
  EGYPT_SUNLIT,
  EGYPT_TORCH_RGB,
  EGYPT_TURQUOISE,
  paintGlyphBand,
  paintGlyphColumn,
  paintPyramid,
  paintSlab,
} from "./egyptShapes";

// ---------------------------------------------------------------- great pyramid

const greatpyramid: PropPainter = (ctx, hue) => {
  // A hue below 0.5 takes the first pair and 0.5 or more the second. In both pairs the smaller
  // pyramid comes first, so that the larger one is painted over it where they meet.
  if (hue < 0.5) {
    paintPyramid(ctx, 22, -6, 17, 27);
    paintPyramid(ctx, -10, 0, 42, 62);
  } else {
    paintPyramid(ctx, 17, -3, 20, 30);
    paintPyramid(ctx, -14, 0, 27, 41);
  }
  return true;
};

// ---------------------------------------------------------------- temple

function paintSeatedStatue(ctx: Ctx, x: number): void {
  const { light, mid, dark, deep } = EGYPT_GRANITE;
  // The frame moves the origin to the statue's feet and shrinks the drawing, so the numbers inside
  // are its own and not the temple's. The 8 units on either side of the middle become 6.88, and
  // the statue at x = -33 spans about -39.9 to -26.1.
  inFrame(ctx, [x, -2, 0, 0.86], () => {
    fillRoundRect(ctx, -8, -18, 16, 18, 1.4, blend(ctx, -8, 0, 8, 0, light, deep));
    fillRoundRect(ctx, -6, -30, 12, 14, 2.4, blend(ctx, -6, 0, 6, 0, light, dark));
    fillRoundRect(ctx, -7, -18, 14, 5, 1.6, mid);
    // The headdress goes on before the face, which leaves it showing as a rim around the head. The
    // collar follows last and covers the chin: the face ends at -30.8, and the collar starts at
    // -31.6.
    fillCurve(ctx, [-5.4, -30, -6.6, -41.6, 0, -41.6, 6.6, -41.6, 5.4, -30], across(ctx, EGYPT_GOLD, -6, 6));
    fillEllipse(ctx, 0, -34.4, 3, 3.6, "#c9a074");
    for (const eye of [-2, 0.6]) fillRect(ctx, eye, -35.4, 1.4, 1, "rgba(40,28,20,0.7)");
    fillEllipse(ctx, 0, -29.4, 5.2, 2.2, EGYPT_LAPIS.mid);
  });
}

const pharaohtemple: PropPainter = (ctx) => {
  const { hi, light, mid, dark } = EGYPT_SANDSTONE;
  paintSlab(ctx, -44, -50, 88, 46, EGYPT_SANDSTONE, 1.5);
  fillRect(ctx, -44, -50, 88, 3.4, "rgba(110,90,54,0.3)");

  // Multiplying x by `side` mirrors the shapes, but the colours are chosen per side, because the
  // light falls from the left on both towers. The left one therefore takes the bright tones and
  // the right one the dark tones.
  for (const side of [-1, 1]) {
    const isLeft = side < 0;
    fillRect(ctx, 35 * side - 1, -78, 2, 16, "#8a6a3c");
    const pennant = [35 * side, -78, 45 * side, -74, 35 * side, -70];
    fillPolygon(ctx, pennant, isLeft ? EGYPT_LAPIS.mid : EGYPT_LAPIS.dark);
    // The outer edge leans from 46 at the top to 50 at the foot and the inner one from 24 to 21.
    // The gradients below are written out for each tower, since mirrored ends would turn the light
    // around.
    const tower = [24 * side, -62, 46 * side, -62, 50 * side, -2, 21 * side, -2];
    fillPolygon(
      ctx,
      tower,
      isLeft ? blend(ctx, -50, 0, -21, 0, hi, light, mid) : blend(ctx, 21, 0, 50, 0, mid, dark),
    );
    // The cap overhangs the tower top by 3.5 on each side: on the right it runs from 20.5 to 49.5
    // over a top of 24 to 46. It is painted after the flagpole and hides the lowest 4 units of it.
    fillRoundRect(ctx, 35 * side - 14.5, -66, 29, 5, 1.6, isLeft ? light : dark);
  }
  paintGlyphBand(ctx, -45.5, -56, 22, 9, "rgba(47,95,184,0.7)");
  paintGlyphBand(ctx, 23, -56, 22, 9, "rgba(47,95,184,0.45)", 5);

  for (const x of [-13, 0, 13]) {
    fillRoundRect(ctx, x - 5, -46, 10, 44, 1.4, across(ctx, EGYPT_SUNLIT, x - 6, x + 6, 0.42));
    for (const flute of [x - 1.8, x + 1.8]) {
      strokeLine(ctx, [flute, -45, flute, -3], "rgba(110,90,54,0.28)", 0.7);
    }
    // The middle pair of numbers is a control point that the curve does not reach. With the ends
    // at -46 and the control point at -60, the capital peaks halfway between them, at -53.
    fillCurve(ctx, [x - 7.5, -46, x, -60, x + 7.5, -46], across(ctx, EGYPT_GOLD, x - 7.5, x + 7.5, 0.45));
    fillCurve(ctx, [x - 3.6, -46, x, -55, x + 3.6, -46], "rgba(120,80,20,0.35)");
  }
  // The doorway has to follow the columns. It covers the shaft of the middle one from -34
  // downwards, so that the upper part and the capital of that column remain in view above the
  // door.
  fillRoundRect(ctx, -7, -34, 14, 32, 1.2, "#3a2c1c");
  paintSeatedStatue(ctx, -33);
  paintSeatedStatue(ctx, 33);
  fillRoundRect(ctx, -20, -2, 40, 2.6, 1, mid);
  fillRoundRect(ctx, -24, 0.4, 48, 2.4, 1, dark);
  return true;
};

// ---------------------------------------------------------------- tomb gate

const tombgate: PropPainter = (ctx) => {
  const rock = linearGradient(ctx, -34, 0, 34, 0, [
    [0, EGYPT_SAND.light],
    [0.4, EGYPT_SAND.mid],
    [1, EGYPT_SAND.deep],
  ]);
  fillPolygon(ctx, [-34, 0, -30, -26, -16, -40, 12, -44, 31, -30, 34, 0], rock);
  strokeLine(ctx, [-30, -14, -25, -18, -26, -25, -21, -30], "rgba(110,80,40,0.3)", 1);
  strokeLine(ctx, [32, -14, 28, -20, 29, -26, 24, -34], "rgba(110,80,40,0.3)", 1);

  for (const x of [-18, 11]) paintSlab(ctx, x, -34, 7, 34, EGYPT_SANDSTONE);
  paintGlyphColumn(ctx, -17.5, -32, 6, 31, "rgba(47,95,184,0.65)", 1);
  paintGlyphColumn(ctx, 11.5, -32, 6, 31, "rgba(21,116,135,0.6)", 4);
  // The opening narrows from 10 on either side at the ground to 9 at the top. The light below it
  // has to keep to the same slope, which is why its upper corners lie at 9.4: 20 units up, the
  // edge has come in to about that width.
  fillPolygon(ctx, [-9, -32, 9, -32, 10, 0, -10, 0], "#241a12");
  // Both ends share one colour and differ in alpha alone, so the light fades out upwards without a
  // change of tint and leaves no edge at -20.
  const light = blend(ctx, 0, -20, 0, 0, "rgba(255,190,110,0)", "rgba(255,190,110,0.28)");
  fillPolygon(ctx, [-9.4, -20, 9.4, -20, 10, 0, -10, 0], light);

  fillRoundRect(ctx, -20, -40, 40, 7, 1.4, across(ctx, EGYPT_SUNLIT, -20, 20, 0.45));
  // Each wing starts and ends at x = 0, where the two halves meet. The gold disc painted after the
  // loop covers that joint.
  for (const side of [-1, 1]) {
    const wing = [0, -37.6, 9 * side, -39.8, 17 * side, -38, 13 * side, -34.4, 0, -35.2];
    fillCurve(ctx, wing, EGYPT_GOLD.dark);
  }
  fillCircle(ctx, 0, -36.5, 2.6, EGYPT_GOLD.mid);

  // The bowls and flames stand at -23 and 23, the same places that `torchGlow` uses for its light.
  // The flames reach from -42 to -30.5, and the glow is centred at -36, so a torch that moves here
  // has to move there too.
  for (const x of [-23, 23]) {
    fillRect(ctx, x - 1.6, -28, 3.2, 12, EGYPT_GRANITE.mid);
    fillRoundRect(ctx, x - 3.4, -31, 6.8, 3.4, 1.2, EGYPT_GRANITE.dark);
    glowing(ctx, "#ff9c3c", 12, () => {
      fillCurve(ctx, [x, -42, x + 3.4, -34, x, -30.5, x - 3.4, -34, x, -42], "#ffd98a");
      fillCurve(ctx, [x, -38.4, x + 1.6, -34, x, -31.6, x - 1.6, -34, x, -38.4], "#fff4cf");
    });
  }
  return true;
};

const torchGlow: PropOverlay = (ctx, { p }, clock) => {
  // Two waves of different speed are added, so the flicker does not look like a plain pulse. The
  // result stays between 0.15 and 0.45. The index `i` sets the torches apart: with `clock` and `p`
  // at 0, the left one gives 0.3 and the right one about 0.44.
  const flicker = (i: number) =>
    0.3 + 0.1 * Math.sin(3.2 * clock + p + 1.7 * i) + 0.05 * Math.sin(7.7 * clock + 2 * p + i);
  softGlow(ctx, "ae|torch-l", -23, -36, 15, EGYPT_TORCH_RGB, flicker(0));
  softGlow(ctx, "ae|torch-r", 23, -36, 15, EGYPT_TORCH_RGB, flicker(1));
};

// ---------------------------------------------------------------- obelisk

const obelisk: PropPainter = (ctx) => {
  paintSlab(ctx, -11, -8, 22, 8, EGYPT_SANDSTONE, 1.2);
  // The upper step ends at -7.6 and so reaches 0.4 into the lower one, which starts at -8. The
  // overlap keeps a gap from showing between them.
  paintSlab(ctx, -8.5, -12, 17, 4.4, EGYPT_SANDSTONE);
  // The shaft narrows from 12.8 at the foot to 7.2 at the top. The gilded tip is 9.2 wide at its
  // base and stands out by 1 on each side.
  const shaft = [-6.4, -12, -3.6, -62, 3.6, -62, 6.4, -12];
  fillPolygon(ctx, shaft, across(ctx, EGYPT_SUNLIT, -6.4, 6.4, 0.38));
  paintGlyphColumn(ctx, -3.2, -57, 6.4, 42, "rgba(21,116,135,0.62)", 2);
  const gilding = linearGradient(ctx, -4.6, -62, 2, -74, [
    [0, EGYPT_GOLD.mid],
    [0.6, EGYPT_GOLD.light],
    [1, "#fffbe4"],
  ]);
  glowing(ctx, "#ffd98a", 8, () => fillPolygon(ctx, [-4.6, -62, 4.6, -62, 0, -74], gilding));
  strokeLine(ctx, [0, -74, 0, -62], EGYPT_GOLD.dark, 0.8);
  return true;
};

const tipGlow: PropOverlay = (ctx, { p }, clock) => {
  softGlow(ctx, "ae|obelisk", 0, -69, 10, "255,224,138", 0.14 + 0.05 * Math.sin(1.1 * clock + p));
};

// ---------------------------------------------------------------- jackal statue

const anubisstatue = withMirrorImage((ctx) => {
  const { light, mid, dark, deep } = EGYPT_GRANITE;
  paintSlab(ctx, -15, -9, 30, 9, EGYPT_SANDSTONE, 1.2);
  paintGlyphBand(ctx, -13, -7.4, 26, 5.6, "rgba(47,95,184,0.55)", 3);

  const flank = linearGradient(ctx, -13, 0, 14, 0, [
    [0, light],
    [0.4, mid],
    [1, deep],
  ]);
  fillCurve(ctx, [-13, -9, -12, -21, -4, -23, 2, -24.5, 8, -23, 15, -20, 14, -9], flank);
  fillRoundRect(ctx, -14, -12.5, 20, 3.6, 1.6, mid);
  fillEllipse(ctx, -13.6, -10.6, 2.6, 1.8, dark);
  fillCurve(
    ctx,
    [-9, -36, -8, -28, -11, -19, -2, -16, 6, -21, 2, -28, 1, -36],
    across(ctx, { light, mid, dark }, -10, 5),
  );

  // The ears are painted before the head, which covers their roots. A negative tilt leans an ear
  // towards the muzzle, so the second one, at -0.3, lies further forward than the first.
  for (const [x, tilt] of [
    [0.6, -0.08],
    [-4.6, -0.3],
  ]) {
    inFrame(ctx, [x, -45, tilt], () => {
      fillCurve(ctx, [-2.2, 2, -2.6, -6, 0, -11, 2.8, -5, 2.2, 2], blend(ctx, -2.2, 0, 2.2, 0, light, dark));
      fillCurve(ctx, [-0.9, 1, -1.1, -5, 0, -8, 1.3, -4, 1, 1], "rgba(200,160,110,0.35)");
    });
  }
  // The list is a start point followed by pairs of control point and end point. The last end
  // repeats the start (2.4, -42), which closes the outline.
  const head = [
    2.4, -42, 1.6, -46.6, -4, -46.4, -8, -46, -10, -42.8, -14, -41.8, -17.4, -41.6, -19.2, -40, -17.4, -38.8,
    -12, -37.6, -8.4, -35.6, -4, -34.4, 1, -35.4, 2.6, -38, 2.4, -42,
  ];
  fillCurve(ctx, head, blend(ctx, 0, -46, 0, -35, light, mid, dark));
  fillCircle(ctx, -17, -40.2, 1.3, deep);
  fillEllipse(ctx, -7.4, -42, 1.5, 1, EGYPT_GOLD.mid, -0.2);
  strokeLine(ctx, [-9, -35.4, 1.4, -34.4], EGYPT_GOLD.dark, 2.2);
});

// ---------------------------------------------------------------- ruins

function paintDrum(ctx: Ctx, x: number, y: number, length: number, thick: number): void {
  // `x` and `y` are the centre of the drum. A drum at -2 with length 26 starts at -15, and its
  // seams fall at about -6.2 and 2.7.
  const left = x - length / 2;
  fillRoundRect(
    ctx,
    left,
    y - thick / 2,
    length,
    thick,
    thick / 2.6,
    down(ctx, EGYPT_SANDSTONE, y - thick / 2, y + thick / 2),
  );
  for (const at of [0.34, 0.68]) {
    const seam = left + at * length;
    strokeLine(ctx, [seam, y - thick / 2, seam, y + thick / 2], "rgba(110,90,54,0.35)", 0.9);
  }
  // This ellipse is the cut face on the right end and sticks out 2.2 beyond `length`. In
  // `fallencolumn` the second drum begins at 11, exactly where the first one ends, and is painted
  // over part of that face.
  fillEllipse(ctx, x + length / 2, y, 2.2, thick / 2.1, EGYPT_SANDSTONE.mid);
}

const fallencolumn = withMirrorImage((ctx) => {
  const stump = [-29, 0, -29, -16, -26.6, -20, -24.4, -17.6, -21.6, -21, -19, -17, -19, 0];
  fillPolygon(ctx, stump, across(ctx, EGYPT_SUNLIT, -29, -19, 0.4));
  fillEllipse(ctx, -24, -18.5, 4.8, 1.9, EGYPT_SANDSTONE.mid);
  paintDrum(ctx, -2, -9, 26, 11);
  paintDrum(ctx, 20, -5, 18, 9.4);
  const capital = [30, -10.4, 43, -7.4, 39, -0.6, 34, -1.6, 29.4, -4.4];
  fillCurve(ctx, capital, across(ctx, EGYPT_GOLD, 29, 41, 0.45));
  // The sand is painted last, so that it buries the lower edges of the drums.
  const drift = [-20, 1, -8, -6.4, 6, -3.4, 14, -1.6, 18, 1];
  fillCurve(ctx, drift, across(ctx, EGYPT_SAND, -20, 18));
});

const brokenwall: PropPainter = (ctx, hue) => {
  const heights = pickByHue(hue, [
    [20, 26, 16],
    [26, 14, 22],
    [15, 24, 28],
  ]);
  heights.forEach((h, i) => {
    // The blocks are 17 wide but set 16 apart, so neighbours overlap by 1 and no slit opens
    // between them: -26 to -9, -10 to 7 and 6 to 23.
    const x = 16 * i - 26;
    const block = [x, 0, x, 2 - h, x + 5.1, -h, x + 9.86, 3.4 - h, x + 17, -h - 1, x + 17, 0];
    fillPolygon(ctx, block, across(ctx, EGYPT_SUNLIT, x, x + 17, 0.42));
    // Heights are positive while y grows downwards, hence the negative steps. A block of height 20
    // gets courses at -6, -12 and -18, and one of height 14 gets two.
    for (let y = -6; y > -h; y -= 6) strokeLine(ctx, [x, y, x + 17, y], "rgba(110,90,54,0.32)", 0.8);
  });
  paintGlyphBand(ctx, -23, -12, 11, 7, "rgba(47,95,184,0.5)", 2);
  // This band hangs from the height of the middle block, so it moves with the chosen variant. Its
  // top lies at -20 for a height of 26 and at -8 for one of 14.
  paintGlyphBand(ctx, -8, 6 - heights[1], 13, 8, "rgba(192,106,60,0.6)", 1);
  fillDome(ctx, -4, 0.6, 32, 3.4, EGYPT_SAND.mid);
  for (const [x, y, r] of [
    [-30, -2, 3.2],
    [24, -2.6, 3.8],
    [8, -1.6, 2.4],
  ]) {
    toneBall(ctx, x, y, r, EGYPT_SANDSTONE);
  }
  return true;
};

// ---------------------------------------------------------------- scarab

const scarabidol: PropPainter = (ctx) => {
  paintSlab(ctx, -12, -6, 24, 6, EGYPT_SANDSTONE, 1.2);
  paintGlyphBand(ctx, -10, -5, 20, 4, "rgba(47,95,184,0.5)", 7);
  for (const side of [-1, 1]) {
    // The legs start inside the body outline and are painted before it, so the body hides where
    // they begin.
    strokeLine(ctx, [9 * side, -16.4, 14 * side, -14.4], EGYPT_LAPIS.dark, 1.6, "round");
    strokeLine(ctx, [9.4 * side, -11.6, 13.4 * side, -8.6], EGYPT_LAPIS.dark, 1.6, "round");
    strokeCurve(ctx, [3 * side, -23, 7 * side, -25, 5.4 * side, -28.6], EGYPT_TURQUOISE.dark, 1.6, "round");
  }
  fillEllipse(ctx, 0, -21.4, 6.2, 3.8, EGYPT_TURQUOISE.mid);
  fillEllipse(ctx, 0, -13, 11, 8.4, across(ctx, EGYPT_LAPIS, -11, 11, 0.4));
  strokeLine(ctx, [0, -20.4, 0, -5.4], EGYPT_GOLD.mid, 1.2);
  for (const side of [-1, 1]) {
    strokeCurve(ctx, [1.6 * side, -19.6, 8.6 * side, -15, 5 * side, -7], "rgba(240,192,74,0.6)", 0.9);
  }
  fillCircle(ctx, 0, -27.4, 3.4, EGYPT_GOLD.mid);
  fillCircle(ctx, -1, -28.4, 1.6, EGYPT_GOLD.light);
  return true;
};

export const EGYPT_TEMPLES: PropArtSet = {
  art: { greatpyramid, pharaohtemple, tombgate, obelisk, anubisstatue, fallencolumn, brokenwall, scarabidol },
  live: { tombgate: torchGlow, obelisk: tipGlow },
};
