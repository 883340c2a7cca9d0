/** The body between shoulders and hips, and what is worn on it; the origin is the ground point. */
import {
  CREAM,
  ellipsePath,
  fillInked,
  highlightTone,
  INK,
  inkFor,
  mixColor,
  type Painter,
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
import { shadedBox, shadedShape, spot } from "../shapes";
import type { CharacterPalette, SpeciesRig, WornShirt } from "../types";
import { drawBodyMarkings, drawCostumeDetail } from "./costume";

/**
 * All kinds share this signature so that drawTorso can pass the same arguments to each. A null
 * shirt means none is worn; a painter may leave out trailing parameters it does not use.
 */
type TorsoPainter = (
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  shirt: WornShirt | null,
  drawPrint: Painter,
  back: boolean,
) => void;

/** The outline of tee and suit torsos; `flare` widens the hem. */
function teeOutline(rig: SpeciesRig, flare = 0): Path2D {
  // The path runs along the shoulders, down the right side and back up the left, where the same
  // control points return negated and in reverse order. The waist is reached at 66 per cent of the
  // length: shoulders at -20 and hips at -8 put it at about -12.1. The hem lies 2.2 below the
  // hips.
  const { shoulderY: top, hipY: bottom } = rig;
  const length = bottom - top;
  const shoulder = rig.shoulderW / 2;
  const waist = rig.waistW / 2;
  const hip = rig.hipW / 2 + flare;
  const hem = bottom + 2.2;
  const path = new Path2D();
  path.moveTo(3 - shoulder, top);
  path.lineTo(shoulder - 3, top);
  path.quadraticCurveTo(shoulder + 0.4, top + 0.2, shoulder, top + 3.2);
  path.bezierCurveTo(
    shoulder - 1,
    top + 0.45 * length,
    waist,
    top + 0.5 * length,
    waist,
    top + 0.66 * length,
  );
  path.bezierCurveTo(waist, top + 0.85 * length, hip, bottom - 1.5, hip, bottom);
  path.quadraticCurveTo(hip + 0.2, hem, hip - 2, hem);
  path.lineTo(2 - hip, hem);
  path.quadraticCurveTo(-hip - 0.2, hem, -hip, bottom);
  path.bezierCurveTo(-hip, bottom - 1.5, -waist, top + 0.85 * length, -waist, top + 0.66 * length);
  path.bezierCurveTo(-waist, top + 0.5 * length, 1 - shoulder, top + 0.45 * length, -shoulder, top + 3.2);
  path.quadraticCurveTo(-shoulder - 0.4, top + 0.2, 3 - shoulder, top);
  path.closePath();
  return path;
}

/** The outline of belly and bird torsos. */
function bellyOutline({ shoulderY: top, hipY, shoulderW, waistW, hipW }: SpeciesRig): Path2D {
  const shoulder = shoulderW / 2;
  // The wider of waist and hip counts for the belly, so a rig with narrow hips still gets a full
  // one.
  const belly = Math.max(waistW, hipW) / 2;
  const bottom = hipY + 1.5;
  // The widest point is set 1.5 below the middle, which gives the body its low weight.
  const middle = (top + bottom) / 2 + 1.5;
  return smoothClosedPath([
    [0, top - 0.5],
    [shoulder, top + 1.5],
    [belly, middle],
    [0.8 * belly, bottom],
    [0, bottom + 1.2],
    [-0.8 * belly, bottom],
    [-belly, middle],
    [-shoulder, top + 1.5],
  ]);
}

/** The origin of a print lies seven print units below the slot, and its middle four. */
function drawInSlot(ctx: CanvasRenderingContext2D, y: number, scale: number, drawPrint: Painter): void {
  ctx.save();
  ctx.translate(0, y);
  ctx.scale(scale, scale);
  // This shift comes after the scaling and so is measured in print units: at a scale of 0.5 it
  // moves the print by 3.5 body units. Swapping the two steps would make the print drift out of
  // its slot as the scale changes.
  ctx.translate(0, 7);
  drawPrint(ctx);
  ctx.restore();
}

// ---------------------------------------------------------------- shirts and suits

function drawPetals(ctx: CanvasRenderingContext2D, hipY: number, color: string): void {
  // Seven petals are spaced 3.1 apart, from -9.3 to 9.3, and tilt further the further out they
  // are, up to 0.45 radians in opposite senses.
  for (let k = -3; k <= 3; k++) spot(ctx, color, 3.1 * k, hipY + 0.6, 2.4, 4.5, 0.15 * k);
}

function drawTrousers(ctx: CanvasRenderingContext2D, waistY: number, color: string): void {
  ctx.fillStyle = color;
  // The rectangle is far wider than a waist and deeper than the hem. It is meant to be called
  // inside a clipped torso, which gives the trousers their real shape; the darker part from x 3
  // shades the right side.
  ctx.fillRect(-20, waistY, 40, 10);
  ctx.fillStyle = withAlpha(shadowTone(color), 0.9);
  ctx.fillRect(3, waistY, 17, 10);
}

const drawClothed: TorsoPainter = (ctx, rig, pal, shirt, drawPrint, back) => {
  const { shoulderY: top, hipY, shoulderW, waistW } = rig;
  const length = hipY - top;
  const isSuit = rig.torso === "suit";
  const waistY = hipY - (isSuit ? 2 : 2.6);
  // The fairy's hem is widened by 3 to make a skirt, and the same test inside chooses petals in
  // place of trousers.
  const outline = teeOutline(rig, rig.id === "fairy" ? 3 : 0);
  shadedFill(ctx, outline, {
    box: { x: -shoulderW / 2, y: top, w: shoulderW, h: length + 2.2 },
    fill: pal.top,
    line: 1.7,
    // Order matters within the clip: lower garment, waist line, costume detail, print, and last
    // the creases, which fall over the print so that it looks like part of the cloth.
    inside(clipped) {
      if (rig.id === "fairy") drawPetals(clipped, hipY, pal.light);
      else drawTrousers(clipped, waistY, pal.pants);
      clipped.fillStyle = withAlpha(INK, 0.22);
      clipped.fillRect(-20, waistY, 40, 0.7);
      drawCostumeDetail(clipped, rig, pal, waistY, back);
      // The print sits at 46 per cent of the torso's length. Its scale follows the shoulders but
      // stops growing at a width of 20: 16 gives about 0.76, and 20 or more gives about 0.95.
      if (shirt && !back) drawInSlot(clipped, top + 0.46 * length, Math.min(shoulderW, 20) / 21, drawPrint);

      const side = waistW / 2;
      const bendY = top + 0.7 * length;
      const crease = withAlpha(shadowTone(pal.top, 1.6), 0.55);
      const left = quadCurvePath(0.8 - side, top + 0.62 * length, 2.6 - side, bendY, 2 - side, waistY - 0.8);
      const right = quadCurvePath(
        side - 0.8,
        top + 0.58 * length,
        side - 2.8,
        bendY,
        side - 2.4,
        waistY - 0.8,
      );
      strokeRound(clipped, left, crease, 0.8);
      strokeRound(clipped, right, crease, 0.8);
    },
  });
  if (isSuit) {
    // The collar starts 1.2 above the shoulder line, outside the torso's outline, so it cannot be
    // painted in the clipped step. It is drawn from behind as well.
    fillInked(ctx, roundBoxPath(-4.8, top - 1.2, 9.6, 3, 1.5), pal.trim, 1.2);
  } else if (rig.skin && !back) {
    ctx.save();
    // The neck opening is an ellipse centred just under the shoulder line, so its upper part would
    // stick out above the shirt. Clipping to the torso removes that.
    ctx.clip(outline);
    spot(ctx, shadowTone(pal.skin, 1.2), 0, top + 0.4, 3.4, 2.3);
    const neckline = new Path2D();
    // Stopping 0.1 radians short at both ends leaves the lower arc alone, as the front edge of the
    // collar.
    neckline.ellipse(0, top + 0.4, 3.4, 2.3, 0, 0.1, Math.PI - 0.1);
    strokeRound(ctx, neckline, inkFor(pal.top), 1.1);
    ctx.restore();
  }
};

// ---------------------------------------------------------------- animals

function drawFlamingoNeck(ctx: CanvasRenderingContext2D, rig: SpeciesRig, { base }: CharacterPalette): void {
  const { headX, headCY, headRy, shoulderY } = rig;
  const chin = headCY + headRy;
  const neck = new Path2D();
  // The neck starts 3 units inside the body and ends 3 units above the chin, within the head's
  // height. drawAnimal calls this before it paints the body, which then covers the lower end.
  neck.moveTo(0, shoulderY + 3);
  neck.bezierCurveTo(-8, shoulderY - 4, headX + 6, chin + 5, headX, chin - 3);
  // Ink first, then the colour over it: the widths 6.4 and 4 leave an outline of 1.2 on both
  // sides.
  strokeRound(ctx, neck, inkFor(base), 6.4);
  strokeRound(ctx, neck, base, 4);
  ctx.save();
  ctx.translate(-0.6, -0.4);
  strokeRound(ctx, neck, withAlpha(highlightTone(base), 0.5), 1);
  ctx.restore();
}

function drawBellyPatch(ctx: CanvasRenderingContext2D, rig: SpeciesRig, color: string): void {
  const length = rig.hipY - rig.shoulderY;
  const chestY = rig.shoulderY + 0.45 * length;
  // The factor applies to the full width and yields a radius: a body 20 wide gets 6.2, or 7.2 for
  // a bird, out of a half width of 10.
  const rx = Math.max(rig.waistW, rig.hipW) * (rig.torso === "bird" ? 0.36 : 0.31);
  // The patch is centred at 65 per cent of the length and reaches to about 109 per cent, past the
  // hips, so the caller's clip has to trim its lower end.
  const patch = ellipsePath(0.6, chestY + 0.2 * length, rx, 0.44 * length);
  ctx.fillStyle = color;
  ctx.fill(patch);
  ctx.save();
  // The shading reaches to 1.05 times the patch's radius and would spill onto the fur without this
  // second clip.
  ctx.clip(patch);
  const shade = withAlpha(shadowTone(color), 0.7);
  spot(ctx, shade, 0.6 + 0.55 * rx, chestY + 0.34 * length, 0.5 * rx, 0.34 * length, -0.3);
  ctx.restore();
}

/** The whole body above the hem, with a hole for the neck. */
function drawShirtOverFur(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const { shoulderY: top } = rig;
  const hem = rig.hipY - 0.8;
  // The cloth is made 2 units wider than the body and starts 4 above the shoulders, so no fur
  // shows at the edges. The body's clip turns this block into a fitted shirt.
  const side = Math.max(rig.waistW, rig.hipW) / 2 + 2;
  // The opening grows with the shoulders up to a width of 18, so its half width stays at or below
  // 4.32.
  const neck = 0.24 * Math.min(rig.shoulderW, 18);

  const cloth = new Path2D();
  cloth.moveTo(-side, top - 4);
  cloth.lineTo(side, top - 4);
  cloth.lineTo(side, hem);
  cloth.quadraticCurveTo(0, hem + 2.4, -side, hem);
  cloth.closePath();
  ctx.fillStyle = pal.top;
  ctx.fill(cloth);

  // The hole is not cut out but painted in fur colour over the cloth, so it must come after the
  // fill and before the collar.
  spot(ctx, pal.fur, 0, top - 0.2, neck, 2.6);
  const collar = new Path2D();
  collar.ellipse(0, top - 0.2, neck + 0.9, 3.3, 0, 0.15, Math.PI - 0.15);
  strokeRound(ctx, collar, pal.trim, 1.5);
  strokeRound(ctx, quadCurvePath(-side, hem - 0.6, 0, hem + 1.8, side, hem - 0.6), pal.trim, 1.5);

  const shade = new Path2D();
  // Two curves with the same ends but different depths enclose a crescent: no thickness at the
  // sides and 1 unit in the middle. It darkens the fur just below the hem.
  shade.moveTo(-side, hem - 0.2);
  shade.quadraticCurveTo(0, hem + 2.2, side, hem - 0.2);
  shade.quadraticCurveTo(0, hem + 4.2, -side, hem - 0.2);
  ctx.fillStyle = withAlpha(INK, 0.16);
  ctx.fill(shade);
}

function drawChestFeathers(ctx: CanvasRenderingContext2D, rig: SpeciesRig, belly: string): void {
  const chestY = rig.shoulderY + 0.45 * (rig.hipY - rig.shoulderY);
  const scallops = new Path2D();
  // Three scallops and then two, shifted by half the spacing of 3, so the lower ones hang between
  // the upper ones like tiles.
  for (const [x, down] of [
    [-3, 2.5],
    [0, 2.5],
    [3, 2.5],
    [-1.5, 5],
    [1.5, 5],
  ]) {
    scallops.addPath(quadCurvePath(x - 1.4, chestY + down, x, chestY + down + 1.2, x + 1.4, chestY + down));
  }
  strokeRound(ctx, scallops, withAlpha(inkFor(belly), 0.45), 0.8);
}

const drawAnimal: TorsoPainter = (ctx, rig, pal, shirt, drawPrint, back) => {
  const { id, shoulderY: top, hipW } = rig;
  const length = rig.hipY - top;
  if (id === "flamingo") drawFlamingoNeck(ctx, rig, pal);
  shadedFill(ctx, bellyOutline(rig), {
    box: { x: -hipW / 2, y: top - 0.5, w: hipW, h: length + 3 },
    fill: pal.fur,
    line: 1.8,
    gloss: rig.material === "gloss" ? 0.5 : 0,
    inside(clipped) {
      // The patch is left out from behind, under a shirt, and for the crab and the turtle.
      if (!back && !shirt && id !== "crab" && id !== "turtle") drawBellyPatch(clipped, rig, pal.belly);
      // Markings are painted whether or not there is a shirt, and before it, so the cloth covers
      // those on the chest.
      drawBodyMarkings(clipped, rig, pal, back);
      if (!shirt) return;
      drawShirtOverFur(clipped, rig, pal);
      // The slot lies higher than on a tee, at 34 per cent of the length, and its scale follows
      // the hips without an upper limit; a hip of 22 gives scale 1.
      if (!back) drawInSlot(clipped, top + 0.34 * length, hipW / 22, drawPrint);
    },
  });
  if (rig.torso === "bird" && !shirt && !back) drawChestFeathers(ctx, rig, pal.belly);
};

// ---------------------------------------------------------------- robots

function robotBodyPath({ shoulderY, hipY, shoulderW }: SpeciesRig): Path2D {
  // drawRobot and the neck shadow both take their shape from here, so the shadow keeps to the body
  // when the size changes. The box ends 2 units below the hips, as does the shading box.
  return roundBoxPath(-shoulderW / 2, shoulderY, shoulderW, hipY - shoulderY + 2, 4.5);
}

/**
 * The y is the top edge of the screen, and the strokes stay between it and the screen's height of
 * 6.4. An id without a case of its own falls through to the heartbeat.
 */
function screenGlyph(id: string, y: number): Path2D {
  const glyph = new Path2D();
  if (id === "robobee" || id === "rocketbot") {
    for (const barY of [y + 2, y + 4.4]) {
      glyph.moveTo(-3.6, barY);
      glyph.lineTo(3.6, barY);
    }
  } else if (id === "gardenbot") {
    glyph.moveTo(0, y + 5.4);
    glyph.lineTo(0, y + 2.6);
    glyph.moveTo(0, y + 3.4);
    glyph.quadraticCurveTo(-2.6, y + 1, -2.4, y + 3.6);
    glyph.moveTo(0, y + 2.8);
    glyph.quadraticCurveTo(2.8, y + 0.6, 2.4, y + 3.2);
  } else {
    const heartbeat: Point[] = [
      [-4, y + 3.4],
      [-2, y + 3.4],
      [-1, y + 1.6],
      [0.6, y + 5],
      [1.6, y + 3.4],
      [4, y + 3.4],
    ];
    glyph.addPath(polylinePath(heartbeat));
  }
  return glyph;
}

function drawChestScreen(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  const y = rig.shoulderY + 2.8;
  // Light, shadow and rim are switched off so that the screen looks flat against the shaded metal.
  shadedBox(ctx, -5.6, y, 11.2, 6.4, 2, {
    fill: pal.screen,
    ink: mixColor(pal.metal, INK, 0.7),
    light: null,
    shadow: null,
    rim: false,
    line: 1.2,
  });
  strokeRound(ctx, screenGlyph(rig.id, y), pal.led, 0.9);
  const glare: Point[] = [
    [-4.6, y + 1],
    [-1.6, y + 1],
    [-3.6, y + 5.2],
    [-4.6, y + 5.2],
  ];
  ctx.fillStyle = "rgba(255,255,255,0.35)";
  // The glare is painted after the glyph so that it lies over it, as a reflection on glass would.
  ctx.fill(polylinePath(glare, true));
}

const drawRobot: TorsoPainter = (ctx, rig, pal, shirt, drawPrint, back) => {
  const { shoulderY: top, hipY, shoulderW: w } = rig;
  const length = hipY - top;
  const body = robotBodyPath(rig);
  shadedFill(ctx, body, {
    box: { x: -w / 2, y: top, w, h: length + 2 },
    fill: pal.metal,
    metal: true,
    line: 1.7,
    inside(clipped) {
      strokeRound(
        clipped,
        quadCurvePath(-w / 2, hipY - 2, 0, hipY - 2, w / 2, hipY - 2),
        withAlpha(inkFor(pal.metal), 0.4),
        0.8,
      );
      for (const x of [2 - w / 2, w / 2 - 2]) spot(clipped, pal.chrome, x, top + 2.2, 0.8);
      // A shirt on a robot is just its print on the metal, at a fixed scale. The return stands
      // outside the inner test, so stripes and the panda's white front are left out from behind
      // too when a shirt is worn.
      if (shirt) {
        if (!back) drawInSlot(clipped, top + 0.5 * length, 0.85, drawPrint);
        return;
      }
      if (rig.sp.markings === "stripes") {
        clipped.fillStyle = "#2b2140";
        for (const up of [5.5, 1.5]) clipped.fillRect(-w / 2, hipY - up, w, 1.8);
      }
      if (rig.id === "robopanda" && !back) spot(clipped, "#f4f6fb", 0, top + 6, 7.6, 5.8);
    },
  });
  // The screen comes after the body and so lies over the panda's white front. With a shirt it
  // gives way to the print.
  if (!shirt && !back) drawChestScreen(ctx, rig, pal);
  if (rig.hover) {
    // The skirt starts at 1.2 below the hips while the body ends at 2, so the overlap closes the
    // gap. It shows from both sides, with or without a shirt.
    const skirt: Point[] = [
      [-4.5, hipY + 1.2],
      [4.5, hipY + 1.2],
      [3.4, hipY + 5],
      [-3.4, hipY + 5],
    ];
    shadedShape(ctx, skirt, 0.3, { fill: pal.joint, metal: true, line: 1.2 });
  }
};

// ---------------------------------------------------------------- all kinds

const drawCloud: TorsoPainter = (ctx, { hipY }, { light }) => {
  const puffs = new Path2D();
  for (const [x, up, r] of [
    [-8, 2, 6],
    [0, 1, 7],
    [8, 2, 6],
    [-5, 9, 6],
    [5, 9, 6],
  ]) {
    puffs.addPath(ellipsePath(x, hipY - up, r, r));
  }
  shadedFill(ctx, puffs, {
    box: { x: -14, y: hipY - 15, w: 28, h: 20 },
    fill: mixColor(light, CREAM, 0.55),
    union: true,
    line: 1.6,
  });
};

/** The head's shadow on the shoulders. */
function drawNeckShadow(
  ctx: CanvasRenderingContext2D,
  { shoulderY, headRx }: SpeciesRig,
  body: Path2D,
): void {
  // The gradient fades to nothing at three quarters of the head's half width, so a headRx of 16
  // gives a shadow reaching 12 units out. Both stops use the same colour and differ in alpha,
  // which keeps the fade from changing hue.
  const shadow = ctx.createRadialGradient(0, shoulderY + 0.5, 0, 0, shoulderY + 0.5, 0.75 * headRx);
  shadow.addColorStop(0, "rgba(36,26,79,0.32)");
  shadow.addColorStop(1, "rgba(36,26,79,0)");
  ctx.save();
  // The clip keeps the shadow on the body; without it the rectangle would tint the area beside and
  // above the shoulders.
  ctx.clip(body);
  ctx.fillStyle = shadow;
  ctx.fillRect(-headRx, shoulderY - 2, 2 * headRx, 7);
  ctx.restore();
}

/**
 * `drawPrint` is called at most once, in the frame of the print slot, and only with a shirt. `back` shows the
 * torso from behind, without what sits on the chest.
 */
export function drawTorso(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  shirt: WornShirt | null,
  drawPrint: Painter,
  back = false,
): void {
  switch (rig.torso) {
    case "tee":
    case "suit":
      drawClothed(ctx, rig, pal, shirt, drawPrint, back);
      // The shadow goes on after the torso, clipped to the same kind of outline. The fairy's flare
      // can be left out, as it changes the shape just below the waist and the shadow ends 5 units
      // under the shoulders.
      return drawNeckShadow(ctx, rig, teeOutline(rig));
    case "belly":
    case "bird":
      drawAnimal(ctx, rig, pal, shirt, drawPrint, back);
      return drawNeckShadow(ctx, rig, bellyOutline(rig));
    case "box":
      drawRobot(ctx, rig, pal, shirt, drawPrint, back);
      return drawNeckShadow(ctx, rig, robotBodyPath(rig));
    case "cloud":
      // The cloud gets no neck shadow, so it returns straight from its painter.
      return drawCloud(ctx, rig, pal, shirt, drawPrint, back);
  }
}
