/** One leg and one arm of each kind, in the frame of the joint: y runs down the limb, x forward. */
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
  strokeRound,
  withAlpha,
} from "../../kit/artKit";
import { shadedBox, shadedEllipse, shadedLimb, shadedShape, spot } from "../shapes";
import type { CharacterPalette, SpeciesRig } from "../types";

/**
 * `HOOF` colours the hooves of both `drawFoot` and `drawPawArm`; `HOOF_SHADE` is passed as the
 * shadow for the foot only.
 */
const HOOF = "#4b3a55";
const HOOF_SHADE = "#352846";
const CLAW = "#f5ecd8";

/** A line with an outline of its own. */
function strokeInked(
  ctx: CanvasRenderingContext2D,
  path: Path2D,
  color: string,
  width: number,
  outline: number,
): void {
  // The wide ink stroke has to come first, since the colour then covers its middle. `outline` is
  // the total extra width, so 1.8 leaves 0.9 of ink on each side.
  strokeRound(ctx, path, inkFor(color), width + outline);
  strokeRound(ctx, path, color, width);
}

// ---------------------------------------------------------------- legs

function birdLegColor({ id }: SpeciesRig, pal: CharacterPalette): string {
  // `drawBirdShank` and `drawBirdFoot` both ask here, which keeps a shank and its toes in one
  // colour.
  return id === "flamingo" ? pal.limb : pal.beak;
}

/**
 * The shank starts one unit above the joint and ends at `legLen`, the point from which
 * `drawBirdFoot` spreads the toes.
 */
function drawBirdShank(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const { legLen: r, legW: w } = rig;
  const color = birdLegColor(rig, pal);
  const shank: Point[] = [
    [0, -1],
    [0.2, 0.55 * r],
    [0, r],
  ];
  strokeInked(ctx, polylinePath(shank), color, w, 1.8);
  // The knee repeats the middle point of `shank`, so the two have to change together. Its radius
  // of 0.62 * w is more than half the stroke width, which makes it bulge out of the line.
  if (rig.id === "flamingo") spot(ctx, color, 0.2, 0.55 * r, 0.62 * w);
}

function drawRobotShank(
  ctx: CanvasRenderingContext2D,
  { legLen: r, legW: w }: SpeciesRig,
  pal: CharacterPalette,
): void {
  // The rod is 0.64 * w wide, but the box handed over has the full leg width, like the plate drawn
  // next.
  shadedFill(ctx, roundBoxPath(-0.32 * w, -1, 0.64 * w, r, 1.2), {
    box: { x: -w / 2, y: -1, w, h: r },
    fill: pal.joint,
    metal: true,
    line: 1.1,
  });
  // Drawn over the rod, whose ends stay visible: for a leg length of 10 the plate covers y from
  // 2.5 to 7.
  shadedBox(ctx, -w / 2, 0.25 * r, w, 0.45 * r, 1.6, { fill: pal.metal, metal: true, line: 1.2 });
}

function drawTrouserLeg(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const { legLen: r, legW: w } = rig;
  // A suit brings trousers even to an alien or a species without skin. Otherwise it takes skin and
  // a family other than ALIENS; the rest get a leg in the limb colour.
  const wearsTrousers = (rig.skin && rig.family !== "ALIENS") || rig.torso === "suit";
  const color = wearsTrousers ? pal.pants : pal.limb;
  // This does not depend on `wearsTrousers`: an alien with skin and shorts still shows skin below
  // the hem. The fairy is bare whatever its trouser length, provided it has skin.
  const bare = rig.skin !== null && (pal.pantsLen === "shorts" || rig.id === "fairy");
  const hem = 0.42 * r;
  shadedLimb(ctx, 0, -1.2, w / 2, 0.25, r, 0.43 * w, {
    fill: color,
    line: 1.5,
    // Both rectangles are wider and longer than the leg and rely on the clip to trim them. The
    // second starts at 0.12 * w, so it shades only the forward side.
    inside(clipped) {
      if (!bare) return;
      clipped.fillStyle = pal.skin;
      clipped.fillRect(-w, hem, 2 * w, r + w);
      clipped.fillStyle = withAlpha(shadowTone(pal.skin), 0.9);
      clipped.fillRect(0.12 * w, hem, w, r + w);
    },
  });
  if (!bare) return;
  const hemLine: Point[] = [
    [-w / 2, hem],
    [w / 2, hem],
  ];
  // Stroked after the limb rather than in `inside`, so the hem also crosses the outline. Its ink
  // derives from the cloth colour, not from the skin.
  strokeRound(ctx, polylinePath(hemLine), withAlpha(inkFor(color), 0.8), 1.1);
}

function drawShoe(ctx: CanvasRenderingContext2D, r: number, { shoe, sole }: CharacterPalette): void {
  const outline: Point[] = [
    [-3.1, r - 0.6],
    [0.8, r - 1.5],
    [4.6, r - 0.1],
    [6.4, r + 1.9],
    [5, r + 3],
    [-2.6, r + 3],
    [-3.7, r + 1.3],
  ];
  shadedShape(ctx, outline, 1, {
    fill: shoe,
    line: 1.5,
    inside(clipped) {
      clipped.fillStyle = sole;
      // The band runs past the heel, the toe and the lowest points at r + 3, so the clip gives the
      // sole the shape of the shoe. The thin dark strip then marks its upper edge.
      clipped.fillRect(-5, r + 1.75, 13, 3);
      clipped.fillStyle = withAlpha(INK, 0.18);
      clipped.fillRect(-5, r + 1.75, 13, 0.5);
    },
  });
  spot(ctx, withAlpha(CREAM, 0.9), 1.6, r - 0.2, 0.7);
}

function drawSandal(ctx: CanvasRenderingContext2D, r: number, pal: CharacterPalette): void {
  const foot: Point[] = [
    [-3, r - 0.6],
    [2, r - 1],
    [5.8, r + 1.4],
    [4.8, r + 2.4],
    [-2.4, r + 2.4],
    [-3.4, r + 1],
  ];
  const strap: Point[] = [
    [-1, r + 2],
    [1.5, r - 0.4],
    [3.6, r + 2],
  ];
  shadedShape(ctx, foot, 1, { fill: pal.skin, line: 1.2 });
  // The sole hides the lower edge of the foot and so follows it. The strap comes last and ends at
  // r + 2, just above the top of the sole at r + 2.1.
  fillInked(ctx, roundBoxPath(-3.4, r + 2.1, 10, 1.4, 0.7), pal.light, 1);
  strokeRound(ctx, polylinePath(strap), pal.base, 1.3);
}

function drawPawFoot(
  ctx: CanvasRenderingContext2D,
  { id, legLen: r }: SpeciesRig,
  pal: CharacterPalette,
): void {
  // The panda's feet keep the plain limb colour, as its hands do in `drawPawArm`; other paws lean
  // a little towards the belly colour.
  const fill = id === "panda" ? pal.limb : mixColor(pal.limb, pal.belly, 0.2);
  shadedEllipse(ctx, 1.3, r + 1.3, 4.4, 2.5, { fill, line: 1.4 });
  const toe = withAlpha(inkFor(pal.limb), 0.75);
  strokeRound(ctx, quadCurvePath(3, r + 1.9, 3.1, r + 2.65, 3.2, r + 3.4), toe, 0.8);
  strokeRound(ctx, quadCurvePath(4.6, r + 1.5, 4.8, r + 2.2, 5, r + 2.9), toe, 0.8);
}

function drawBirdFoot(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const r = rig.legLen;
  const toes = new Path2D();
  for (const [x, y] of [
    [4.6, 2.6],
    [-2.6, 2.6],
    [1.5, 2.8],
  ]) {
    toes.moveTo(0, r);
    toes.lineTo(x, r + y);
  }
  // All the toes share one path, so the whole outline is stroked before any colour. Stroked one at
  // a time, the ink of a later toe would cut across the earlier ones where they meet at (0, r).
  strokeInked(ctx, toes, birdLegColor(rig, pal), 1.4, 1.4);
}

function drawWebbedFoot(
  ctx: CanvasRenderingContext2D,
  { id, legLen: r }: SpeciesRig,
  { beak, limb, light }: CharacterPalette,
): void {
  // Along the lower edge y goes r + 3, r + 2.4, r + 3.2, r + 2.5, r + 2.8; this alternation makes
  // the notches between the toes.
  const outline: Point[] = [
    [-2.8, r - 0.4],
    [1.5, r - 0.8],
    [6, r + 1.4],
    [6.6, r + 3],
    [3.6, r + 2.4],
    [1.6, r + 3.2],
    [-0.4, r + 2.5],
    [-3.4, r + 2.8],
  ];
  const fill = id === "penguin" ? beak : id === "turtle" ? limb : mixColor(limb, light, 0.3);
  shadedShape(ctx, outline, 0.8, { fill, line: 1.3 });
}

function drawRobotFoot(ctx: CanvasRenderingContext2D, r: number, { trim, joint }: CharacterPalette): void {
  const outline: Point[] = [
    [-3.6, r - 1.2],
    [3.2, r - 1.4],
    [6.4, r + 1.4],
    [6, r + 3.4],
    [-3.8, r + 3.4],
  ];
  shadedShape(ctx, outline, 0.5, { fill: trim, metal: true, line: 1.4 });
  // This band is not clipped, so its size has to follow `outline` by hand: it ends at r + 3.4,
  // level with the lowest points of the foot.
  ctx.fillStyle = joint;
  ctx.fillRect(-3.6, r + 2.3, 9.8, 1.1);
}

function drawFoot(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const { legLen: r, legW: w } = rig;
  switch (rig.leg) {
    case "boot":
      // A boot is the ordinary shoe with a shaft behind it. The shaft reaches down to r + 0.8 and
      // the shoe, drawn afterwards, covers that end.
      shadedBox(ctx, -0.55 * w, r - 3.2, 1.1 * w, 4, 1.5, { fill: pal.shoe, line: 1.3 });
      return drawShoe(ctx, r, pal);
    case "shoe":
      return drawShoe(ctx, r, pal);
    case "sandal":
      return drawSandal(ctx, r, pal);
    case "paw":
      return drawPawFoot(ctx, rig, pal);
    case "bird":
      return drawBirdFoot(ctx, rig, pal);
    case "webbed":
      return drawWebbedFoot(ctx, rig, pal);
    case "hoof":
      // The box spans -0.55 * w to 0.7 * w, so the hoof juts out further in front than behind.
      shadedBox(ctx, -0.55 * w, r - 1.2, 1.25 * w, 4.2, 1.6, { fill: HOOF, shadow: HOOF_SHADE, line: 1.3 });
      ctx.fillStyle = withAlpha(pal.light, 0.9);
      ctx.fillRect(-0.5 * w, r - 1.2, 1.15 * w, 1);
      return;
    case "robot":
      return drawRobotFoot(ctx, r, pal);
  }
}

/**
 * The bird test comes before the family test, so a robot with bird legs would get the bird shank.
 * The foot goes last because it overlaps the end of the leg.
 */
export function drawLeg(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  if (rig.leg === "none") return;
  if (rig.leg === "bird") drawBirdShank(ctx, rig, pal);
  else if (rig.family === "ROBOTS") drawRobotShank(ctx, rig, pal);
  else drawTrouserLeg(ctx, rig, pal);
  drawFoot(ctx, rig, pal);
}

// ---------------------------------------------------------------- arms

function drawMittenArm(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const { armLen: r, armW: w } = rig;
  const color = rig.skin ? pal.skin : pal.limb;
  shadedLimb(ctx, 0, 0, w / 2, 0, r - 1.5, 0.42 * w, { fill: color, line: 1.4 });
  if (rig.skin && pal.sleeve !== "none") {
    // For an arm length of 10 a long sleeve ends at 7.8, short of the hand, and any other sleeve
    // at 4.2.
    const length = pal.sleeve === "long" ? r - 2.2 : 0.42 * r;
    // Both radii exceed those of the arm, by at least 0.5, so the sleeve covers the arm's own
    // outline.
    shadedLimb(ctx, 0, 0, w / 2 + 0.5, 0, length, 0.46 * w + 0.5, {
      fill: pal.top,
      line: 1.4,
      inside(clipped) {
        clipped.fillStyle = withAlpha(pal.trim, 0.95);
        clipped.fillRect(-w, length + 0.2 * w, 2 * w, 0.9);
      },
    });
  }
  const hand: Point[] = [
    [-2.9, r - 3],
    [1.4, r - 3.6],
    [3.7, r - 1.6],
    [3.2, r + 1.6],
    [0, r + 3],
    [-3, r + 1.4],
  ];
  const handColor = pal.glove ?? color;
  shadedShape(ctx, hand, 0.9, { fill: handColor, line: 1.4 });
  // The thumb is a separate inked ellipse over the front edge of the hand, so its outline stays
  // visible against the same colour.
  fillInked(ctx, ellipsePath(3.4, r - 1.6, 1.4, 1.9, -0.5), handColor);
  if (pal.glove) {
    // The cuff spans r - 4.8 to r - 2.4 and overlaps the top of the hand, so it has to be drawn
    // after it.
    fillInked(ctx, roundBoxPath(-w / 2 - 0.8, r - 4.8, w + 1.6, 2.4, 1.1), mixColor(pal.glove, INK, 0.12));
  }
}

const CLAWED_PAWS = new Set(["sloth", "gorilla", "bear"]);

function drawPawArm(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const { id, armLen: r, armW: w } = rig;
  shadedLimb(ctx, 0, 0, w / 2, 0, r - 1, 0.45 * w, { fill: pal.limb, line: 1.5 });
  // A hoof shares the limb with the paws but stops here, without pad or claws.
  if (rig.arm === "hoof") {
    shadedBox(ctx, -0.5 * w, r - 2.4, w, 3.6, 1.4, { fill: HOOF, line: 1.2 });
    return;
  }
  const fill = id === "panda" ? pal.limb : mixColor(pal.limb, pal.belly, 0.18);
  shadedEllipse(ctx, 0.4, r, 0.62 * w, 0.58 * w, { fill, line: 1.4 });
  spot(ctx, withAlpha(pal.pad, 0.9), 0.6, r + 0.6, 1.3, 1);
  if (!CLAWED_PAWS.has(id)) return;
  const claws = new Path2D();
  for (const x of [-1.4, 0.4, 2.2]) {
    // The claws start inside the paw, so that no gap shows at their roots. With an arm width of 5
    // they run from r + 2.25 to r + 4.05, while the paw ends at r + 2.9.
    claws.moveTo(x, r + 0.45 * w);
    claws.lineTo(x + 0.3, r + 0.45 * w + 1.8);
  }
  strokeRound(ctx, claws, CLAW, 0.9);
}

function drawWingArm(
  ctx: CanvasRenderingContext2D,
  { id, armLen: r }: SpeciesRig,
  { base, light }: CharacterPalette,
): void {
  const outline: Point[] = [
    [-2.4, -2],
    [2.8, -1.4],
    [4.2, 0.5 * r],
    [2.6, r + 2.5],
    [0, r + 4.5],
    [-2.6, r + 1.8],
    [-3.4, 0.4 * r],
  ];
  const tip = id === "parrot" ? "#3fa7ff" : id === "toucan" ? mixColor(base, INK, 0.4) : light;
  shadedShape(ctx, outline, 0.9, {
    fill: base,
    line: 1.5,
    inside(clipped) {
      // The tip colour is wider than the wing at this height and is trimmed by the clip. It goes
      // first, so that the feather lines stay visible on it.
      spot(clipped, tip, 0.6, r + 2, 4.5, 4);
      const feather = withAlpha(inkFor(base), 0.55);
      for (let k = 0; k < 3; k++) {
        const x = -2.4 + 1.8 * k;
        strokeRound(
          clipped,
          quadCurvePath(x, 0.55 * r + k, x + 1.2, r + 1.5, -0.6 + 1.6 * k, r + 3.4),
          feather,
          0.8,
        );
      }
    },
  });
}

function drawFlipperArm(
  ctx: CanvasRenderingContext2D,
  { id, armLen: r, material }: SpeciesRig,
  { base, limb }: CharacterPalette,
): void {
  const outline: Point[] = [
    [-2.4, -1.5],
    [2.4, -1.5],
    [3.4, 0.45 * r],
    [2.2, r + 2.5],
    [-0.6, r + 3.4],
    [-2.8, 0.5 * r],
  ];
  shadedShape(ctx, outline, 0.9, {
    fill: id === "penguin" ? mixColor(base, INK, 0.25) : limb,
    line: 1.5,
    gloss: material === "gloss" ? 0.6 : 0,
  });
}

function drawClawArm(
  ctx: CanvasRenderingContext2D,
  { armLen: r }: SpeciesRig,
  { base, light }: CharacterPalette,
): void {
  shadedLimb(ctx, 0, 0, 2.2, 1, r - 2, 1.9, { fill: base, line: 1.4, gloss: 0.5 });
  // Both jaws are laid out around this height, so changing it moves the whole claw. The limb ends
  // at r - 2 and is drawn first, under them.
  const c = r + 3;
  const lowerJaw: Point[] = [
    [-3.2, c - 1],
    [2.2, c - 2.4],
    [6.8, c + 1],
    [5.6, c + 4.6],
    [-0.3, c + 4.8],
    [-3.8, c + 2.2],
  ];
  const upperJaw: Point[] = [
    [-2.4, c - 1.2],
    [0.8, c - 6.2],
    [6.2, c - 6.4],
    [6.8, c - 3.2],
    [2.8, c - 2.6],
    [0.2, c + 0.6],
  ];
  // Mixing a colour with itself would leave both jaws alike, so the highlight tone steps in when
  // `light` equals `base`.
  const pale = light === base ? highlightTone(base) : mixColor(base, light, 0.35);
  shadedShape(ctx, lowerJaw, 1, { fill: pale, line: 1.5, gloss: 0.6 });
  shadedShape(ctx, upperJaw, 1, { fill: base, line: 1.5, gloss: 0.6 });
}

function drawRobotArm(
  ctx: CanvasRenderingContext2D,
  { armLen: r, armW: w }: SpeciesRig,
  { chrome, joint, metal }: CharacterPalette,
): void {
  shadedEllipse(ctx, 0, 0, 0.72 * w, 0.72 * w, { fill: chrome, line: 1.2, gloss: 0.9 });
  shadedFill(ctx, roundBoxPath(-0.28 * w, 0, 0.56 * w, r - 1.5, 1), {
    box: { x: -w / 2, y: 0, w, h: r },
    fill: joint,
    metal: true,
    line: 1.1,
  });
  shadedBox(ctx, -w / 2, 0.3 * r, w, 0.42 * r, 1.6, { fill: metal, metal: true, line: 1.2 });
  fillInked(ctx, roundBoxPath(-2.6, r - 2, 5.2, 2.4, 1), chrome);
  // Two fingers with a gap of 1.6 between them. They start at r - 0.2, inside the wrist that ends
  // at r + 0.4, so hand and fingers stay joined.
  for (const x of [-2.8, 0.8]) {
    shadedBox(ctx, x, r - 0.2, 2, 3.8, 0.9, { fill: chrome, metal: true, line: 1 });
  }
}

export function drawArm(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  switch (rig.arm) {
    case "mitten":
      return drawMittenArm(ctx, rig, pal);
    case "paw":
    case "hoof":
      return drawPawArm(ctx, rig, pal);
    case "wing":
      return drawWingArm(ctx, rig, pal);
    case "flipper":
      return drawFlipperArm(ctx, rig, pal);
    case "claw":
      return drawClawArm(ctx, rig, pal);
    case "robot":
      return drawRobotArm(ctx, rig, pal);
    case "nub":
      // A nub ignores `armLen` and `armW`: its size is the same for every rig, and only the
      // material changes its colour and gloss.
      return shadedLimb(ctx, 0, 0, 2.8, 0.8, 5, 2.3, {
        fill: rig.material === "cloud" ? mixColor(pal.light, CREAM, 0.55) : pal.base,
        line: 1.4,
        gloss: rig.material === "goo" ? 0.7 : 0,
      });
  }
}
