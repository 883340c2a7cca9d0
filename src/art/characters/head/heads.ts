/** Heads without their faces, in the frame of the head, whose centre is the origin. */
import {
  type CharacterView,
  ellipsePath,
  inkFor,
  mixColor,
  type Point,
  roundBoxPath,
  shadedFill,
  smoothClosedPath,
  withAlpha,
} from "../../kit/artKit";
import { drawObjectBody } from "../body/objectBodies";
import { spot } from "../shapes";
import type { CharacterPalette, SpeciesRig } from "../types";
import { drawFaceMarkings, drawSkinPattern } from "./faceMarks";
import { drawFrontHair } from "./hair";
import {
  drawBehindHead,
  drawEyeSockets,
  drawEyeStands,
  drawMask,
  drawNearEar,
  drawTopDecor,
} from "./headFeatures";
import {
  cheekStripes,
  crownStripes,
  type HeadFrame,
  type HeadPainter,
  headFrame,
  whiskers,
} from "./headFrame";
import {
  type FrontTurnWarp,
  FULL_TURN_SIN,
  paintWarped,
  placeOnSide,
  type SideSqueeze,
  sideTurn,
} from "./headWarp";
import { drawSnout } from "./snouts";

/** The points right of the middle, top and bottom among them; the left half mirrors them. */
function mirroredPath(half: readonly Point[], tension: number): Path2D {
  // Top and bottom are cut off before mirroring, or they would occur twice. The reversed order
  // lets the loop run down the right side and back up the left: five points become eight.
  const left = half
    .slice(1, -1)
    .reverse()
    .map(([x, y]): Point => [-x, y]);
  return smoothClosedPath([...half, ...left], tension);
}

/** An arch of half an ellipse from temple to temple, and cheeks that curve down to the chin. */
function archedPath(
  rx: number,
  arch: { y: number; ry: number },
  cheek: Point,
  jaw: number,
  chin: number,
): Path2D {
  const path = new Path2D();
  // Runs from the left temple over the crown to the right one, where the first cheek curve starts.
  // The second cheek curve ends at the left temple again, so closing the path adds no visible
  // edge.
  path.ellipse(0, arch.y, rx, arch.ry, 0, Math.PI, 2 * Math.PI);
  path.bezierCurveTo(cheek[0], cheek[1], jaw, chin, 0, chin);
  path.bezierCurveTo(-jaw, chin, -cheek[0], cheek[1], -rx, arch.y);
  path.closePath();
  return path;
}

/**
 * Six overlapping circles of fixed size, about 33 units wide; the rig's radii do not scale them.
 * They stay separate subpaths, which is why `drawHead` sets `union` for this head.
 */
function cloudPath(): Path2D {
  const path = new Path2D();
  for (const [x, y, r] of [
    [-8, 3, 8.5],
    [8, 3, 8.5],
    [0, -4, 10],
    [-10, -4, 6.5],
    [10, -4, 6.5],
    [0, 6, 9],
  ]) {
    path.addPath(ellipsePath(x, y, r, r));
  }
  return path;
}

/**
 * Points are fractions of the head's radii, with y growing downward. There is no default case, so
 * a new kind of head needs its own outline here.
 */
export function headOutlinePath({ head, headRx: rx, headRy: ry }: SpeciesRig): Path2D {
  switch (head) {
    case "human":
    case "bird":
      return archedPath(rx, { y: 0, ry }, [rx, 0.62 * ry], 0.64 * rx, ry);
    case "animal":
      return archedPath(rx, { y: -0.5, ry }, [rx + 1, 0.5 * ry], 0.72 * rx, 0.98 * ry);
    case "dome":
      // The arch is centred below the origin, so the crown ends at 0.25 - 1.2 = -0.95 of `ry`.
      return archedPath(rx, { y: 0.25 * ry, ry: 1.2 * ry }, [rx, 0.8 * ry], 0.7 * rx, ry);
    case "square":
      return roundBoxPath(-rx, -ry, 2 * rx, 2 * ry, 6.5);
    case "cloud":
      return cloudPath();
    case "wide":
      return mirroredPath(
        [
          [0, -ry],
          [0.72 * rx, -0.88 * ry],
          [rx, -0.1 * ry],
          [0.86 * rx, 0.7 * ry],
          [0, ry],
        ],
        1,
      );
    // The widest point is 0.9 of `rx`. `offOutline` in the warp code uses the same factor to keep
    // eyes and mouth inside, so the two must change together.
    case "tall":
      return mirroredPath(
        [
          [0, -ry],
          [0.82 * rx, -0.62 * ry],
          [0.9 * rx, 0.2 * ry],
          [0.66 * rx, 0.95 * ry],
          [0, 1.05 * ry],
        ],
        1,
      );
    case "teardrop":
      return mirroredPath(
        [
          [0, -1.1 * ry],
          [0.76 * rx, -0.62 * ry],
          [rx, 0.15 * ry],
          [0.72 * rx, 0.86 * ry],
          [0, ry],
        ],
        1,
      );
    case "gem":
      return mirroredPath(
        [
          [0, -1.1 * ry],
          [0.86 * rx, -0.42 * ry],
          [0.92 * rx, 0.36 * ry],
          [0, ry],
        ],
        0.25,
      );
    case "blob":
      // Its lower edge drips unevenly.
      return smoothClosedPath([
        [0, -ry],
        [0.78 * rx, -0.68 * ry],
        [rx, 0.25 * ry],
        [1.06 * rx, 0.9 * ry],
        [0.55 * rx, ry],
        [0.28 * rx, 0.9 * ry],
        [0, ry],
        [-0.4 * rx, 0.94 * ry],
        [-1.06 * rx, 0.92 * ry],
        [-rx, 0.25 * ry],
        [-0.78 * rx, -0.68 * ry],
      ]);
  }
}

/**
 * Species without a case get no markings on the back of the head. Heights still hang on `eyeY`,
 * although no eyes show from behind.
 */
function drawBackMarkings(head: HeadFrame): void {
  const { ctx, pal, rx, ry, eyeY, markColor } = head;
  switch (head.rig.id) {
    case "zebra":
      crownStripes(head, "#2b2140", 4.5, 1.4, -0.3 * ry, 0.2);
      cheekStripes(head, "#2b2140", [eyeY - 1, eyeY + 3, eyeY + 7], 1.5, 6);
      break;
    case "cat":
    case "spacecat":
      crownStripes(head, markColor, 4.5, 1.1, -0.35 * ry, 0.2);
      break;
    case "tiger":
      crownStripes(head, markColor, 4.5, 1.3, -0.35 * ry, 0.2);
      cheekStripes(head, markColor, [eyeY + 1, eyeY + 4.5], 1.4, 5);
      break;
    case "giraffe": {
      const brown = withAlpha(mixColor(pal.base, "#7a3f12", 0.45), 0.85);
      spot(ctx, brown, -0.5 * rx, -0.4 * ry, 3, 2.5, 0.3);
      spot(ctx, brown, 0.45 * rx, -0.5 * ry, 2.7, 2.2, 0.3);
      spot(ctx, brown, 0.7 * rx, eyeY + 3, 2.3, 2.6, 0.3);
      spot(ctx, brown, -0.72 * rx, eyeY + 4, 2.2, 2.4, 0.3);
      spot(ctx, brown, 0, -0.05 * ry, 2.6, 2, 0.3);
      spot(ctx, brown, 0.05 * rx, eyeY + 8, 2.2, 1.8, 0.3);
      break;
    }
  }
}

/**
 * These are the species whose entry in the snout table draws whiskers. The back view skips snouts,
 * so `drawHead` needs this list to give them whiskers there too.
 */
const WHISKERED = new Set(["cat", "spacecat", "tiger", "mouse"]);

const GLOSS: ReadonlyMap<SpeciesRig["material"], number> = new Map([
  ["gloss", 0.9],
  ["goo", 0.9],
  ["crystal", 0.9],
  ["metal", 0.6],
]);

/** The turn is a `FrontTurnWarp` in the front view and a `SideSqueeze` in the side view. */
export function drawHead(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  view: CharacterView = "front",
  turn: FrontTurnWarp | SideSqueeze | null = null,
): void {
  // Objects have no separate head: the whole body is drawn here, and neither view nor turn reaches
  // it.
  if (rig.sp.anatomy === "object") {
    drawObjectBody(ctx, rig, pal);
    return;
  }
  // Both kinds of turn have an `sx`, so only `ball` and `px` can tell them apart.
  const warp = turn && "ball" in turn ? turn : null;
  const squeeze = turn && "px" in turn ? turn : null;
  const side = view === "side";
  const back = view === "back";
  // Progress of the turn from 0 to 1, not the raw fraction: half a turn, f = 0.5, gives about
  // 0.55, and the last two steps both give 1.
  const turned = warp ? Math.min(1, warp.f / FULL_TURN_SIN) : side ? 1 : 0;
  const head = headFrame(ctx, rig, pal, view, turned);
  const { rx, ry, headColor } = head;

  /** Paints what belongs to the face where this view shows it. */
  const onFace = (paint: HeadPainter): void => {
    // The painter runs once for each strip of the map, so it must draw the same thing every time
    // and keep no state between runs.
    if (warp) {
      paintWarped(ctx, warp.ball, () => paint(head));
      return;
    }
    ctx.save();
    if (side) placeOnSide(ctx, rig, squeeze);
    paint(head);
    ctx.restore();
  };
  /** The same for what reaches past the edge of the head, where the face's map would fold it. */
  const outOfFace = (paint: HeadPainter): void => {
    if (!warp) {
      onFace(paint);
      return;
    }
    ctx.save();
    // One even stretch with the slide and near-side width of the face. On a head with `rx` 14.5 at
    // step 6, a whisker tip at 20 lands near 21.1, while the face's map would fold it back to
    // about 15.9.
    ctx.transform(warp.sx, 0, 0, 1, warp.dx, 0);
    paint(head);
    ctx.restore();
  };

  drawBehindHead(head);
  // Painted before the head is filled, so the head covers the roots and only the ends stick out.
  if (back && WHISKERED.has(rig.id)) whiskers(head, withAlpha(inkFor(headColor), 0.7));
  onFace(drawEyeStands);

  shadedFill(ctx, headOutlinePath(rig), {
    box: { x: -rx, y: -ry, w: 2 * rx, h: 2 * ry },
    fill: headColor,
    line: rig.head === "cloud" ? 1.7 : 1.9,
    union: rig.head === "cloud",
    metal: rig.material === "metal",
    gloss: GLOSS.get(rig.material),
    shadowSize: rig.skin ? 0.8 : 1,
    inside() {
      if (back) {
        drawBackMarkings(head);
        return;
      }
      // The side view takes the skin of the completed front turn, so the pattern does not jump
      // when the views change. A `SideSqueeze` narrows the face markings below but leaves this
      // pattern alone.
      const skin = side ? sideTurn(rig).skin : warp?.skin;
      if (skin) paintWarped(ctx, skin, () => drawSkinPattern(head));
      else drawSkinPattern(head);
      onFace(drawFaceMarkings);
    },
  });

  if (!back) {
    onFace(drawEyeSockets);
    outOfFace(drawSnout);
  }
  // From the side hair covers the ends of a mask, but not a band.
  const maskFirst = side && rig.id !== "slipstream";
  if (maskFirst) onFace(drawMask);
  drawFrontHair(ctx, rig, pal, view, turned);
  // `maskFirst` is true only from the side, so the mask is painted at most once: under the hair
  // there, over it in the front view and for the one exception.
  if (!back && !maskFirst) onFace(drawMask);
  if (!back) drawNearEar(head);
  drawTopDecor(head);
}
