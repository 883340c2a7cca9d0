/** Animal ears: one drawing, placed twice. */
import { CREAM, INK, mixColor, type Point, polylinePath, strokeRound, withAlpha } from "../../kit/artKit";
import { shadedEllipse, shadedLimb, shadedShape, spot } from "../shapes";
import type { CharacterPalette, SpeciesRig } from "../types";

type EarKind =
  "none" | "pointy" | "long" | "floppy" | "round" | "mouse" | "koala" | "tiny" | "fin" | "tuft" | "leaf";

/** The right ear's root, from the head's centre, and how far its tip leans outward (radians). */
interface EarAnchor {
  /**
   * Positive is to the right of the head's centre.
   */
  x: number;
  /**
   * Negative is above the head's centre.
   */
  y: number;
  rot: number;
}

/** Species whose ears differ from what their traits say. */
const OWN_EARS: ReadonlyMap<string, EarKind> = new Map<string, EarKind>([
  ["koala", "koala"],
  ["dog", "floppy"],
  ["squirrel", "pointy"],
  ["rhino", "tiny"],
  ["capybara", "tiny"],
  ["hippo", "tiny"],
  ["mouse", "mouse"],
  // Drawn with the head.
  ["elephant", "none"],
  ["chick", "none"],
  ["duck", "none"],
  ["whale", "none"],
  ["crocodile", "none"],
  ["forestspirit", "leaf"],
  ["mushroom", "none"],
]);

function earKindOf({ id, family, skin, head, sp }: SpeciesRig): EarKind {
  // This comes before the table, so a robot or a human head with skin has no ears whatever its id
  // or traits say.
  if (family === "ROBOTS" || (skin && head === "human")) return "none";
  // The table wins over the traits. Its "none" is a value like the others, so an elephant gets no
  // ears even if its traits name a kind.
  return OWN_EARS.get(id) ?? sp.ears;
}

/** Fractions of the head's half width and half height, and the lean. */
const ANCHORS: Record<Exclude<EarKind, "none">, readonly [x: number, y: number, rot: number]> = {
  pointy: [0.56, -0.66, 0.3],
  long: [0.32, -0.84, 0.16],
  floppy: [0.72, -0.62, 0.2],
  round: [0.66, -0.62, 0.55],
  mouse: [0.7, -0.55, 0.6],
  koala: [0.78, -0.45, 0.8],
  tiny: [0.72, -0.62, 0.7],
  fin: [0.9, -0.18, 1.05],
  tuft: [0.88, 0.05, 1.25],
  leaf: [0.9, -0.1, 1.35],
};

export function earAnchor(rig: SpeciesRig): EarAnchor | null {
  const kind = earKindOf(rig);
  // Has to come before the lookup, because ANCHORS has no entry for "none". Callers get null when
  // there is no ear to place.
  if (kind === "none") return null;
  const [x, y, rot] = ANCHORS[kind];
  // With a half width of 16 and a half height of 15, a pointy ear is rooted at x = 0.56 * 16 =
  // 8.96 and y = -0.66 * 15 = -9.9.
  return { x: x * rig.headRx, y: y * rig.headRy, rot };
}

/** Hanging ears lie over the head in every view. */
export function hasFloppyEars(rig: SpeciesRig): boolean {
  return earKindOf(rig) === "floppy";
}

const DARK_EAR = "#3a3346";
/**
 * Of the pointy ears, only these get a darker tip.
 */
const DARK_TIPPED = new Set(["fox", "magicfox", "raccoon"]);

function earColor({ id, sp }: SpeciesRig, { base, light }: CharacterPalette): string {
  // A panda's ears are dark whatever its ear tone.
  if (id === "panda" || sp.earTone === "dark") return DARK_EAR;
  return sp.earTone === "light" ? light : base;
}

function drawPointyEar(ctx: CanvasRenderingContext2D, id: string, color: string, inner: string): void {
  // The base lies 1.5 below the root, so that the ear overlaps the head and leaves no gap when it
  // leans.
  const outline: Point[] = [
    [-5, 1.5],
    [-1.2, -11],
    [1.4, -12.5],
    [5, 1.5],
  ];
  const hollow: Point[] = [
    [-2.6, 1.5],
    [0.2, -8.5],
    [2.8, 1.5],
  ];
  const tip: Point[] = [
    [-3, -6.5],
    [1.4, -12.5],
    [3.4, -6],
  ];
  shadedShape(ctx, outline, 0.5, {
    fill: color,
    line: 1.5,
    inside(clipped) {
      clipped.fillStyle = inner;
      clipped.fill(polylinePath(hollow, true));
      // The tip comes after the hollow and covers its upper end, since the two overlap between y =
      // -8.5 and y = -6.
      if (!DARK_TIPPED.has(id)) return;
      clipped.fillStyle = mixColor(color, INK, 0.5);
      clipped.fill(polylinePath(tip, true));
    },
  });
}

function drawDiscEar(ctx: CanvasRenderingContext2D, r: number, color: string, inner: string): void {
  // The centre is raised by only 0.55 of the radius, so the lower part stays below the root. For a
  // koala's 6.6 the centre is at -3.63 and the bottom at 2.97.
  shadedEllipse(ctx, 0, -0.55 * r, r, r, {
    fill: color,
    line: 1.5,
    inside: (clipped) => spot(clipped, inner, 0.4, -0.4 * r, 0.55 * r),
  });
}

function drawFloppyEar(ctx: CanvasRenderingContext2D, { base, light }: CharacterPalette): void {
  // Positive y is down, so this flap hangs 13.5 below the root where the other ears rise above it.
  const flap: Point[] = [
    [-3.2, -1.5],
    [2.6, -2.6],
    [6, 4],
    [5, 12],
    [1, 13.5],
    [-2.4, 8],
    [-3.6, 2],
  ];
  shadedShape(ctx, flap, 1, {
    fill: mixColor(base, INK, 0.28),
    line: 1.5,
    inside: (clipped) => spot(clipped, withAlpha(light, 0.35), 1.5, 6, 2, 5, -0.2),
  });
}

/** Gills: three fronds. */
function drawTuft(ctx: CanvasRenderingContext2D, color: string): void {
  const fill = mixColor(color, "#ff6fa5", 0.35);
  const dot = withAlpha(mixColor(color, "#ff3f86", 0.5), 0.9);
  for (const turn of [-0.45, 0, 0.45]) {
    // Each frond turns from the same upright position. Without the restore the turns would add up
    // and the second frond would land on the first.
    ctx.save();
    ctx.rotate(turn);
    shadedLimb(ctx, 0, -9, 2.1, 0, 0, 1.6, { fill, line: 1.2 });
    // The dots sit at -2.4, -4.8 and -7.2, short of the frond's end at -9.
    for (let k = 1; k <= 3; k++) spot(ctx, dot, -1.6, -2.4 * k, 0.9);
    ctx.restore();
  }
}

function drawLeafEar(ctx: CanvasRenderingContext2D, base: string): void {
  const outline: Point[] = [
    [0, 1],
    [4.5, -5],
    [1, -13],
    [-3.5, -5],
  ];
  shadedShape(ctx, outline, 0.9, { fill: mixColor(base, "#6fd36a", 0.45), line: 1.3 });
  const vein: Point[] = [
    [0, 0],
    [1, -11],
  ];
  // The vein follows the leaf, whose fill would otherwise hide it.
  strokeRound(ctx, polylinePath(vein), withAlpha(CREAM, 0.6), 0.7);
}

const FIN: readonly Point[] = [
  [-4, 2],
  [3, -9],
  [5, -10],
  [4, 2],
];

/** One ear, its root at the origin and its tip up; from behind it shows no hollow. */
export function drawEar(
  ctx: CanvasRenderingContext2D,
  rig: SpeciesRig,
  pal: CharacterPalette,
  back = false,
): void {
  const { id } = rig;
  const color = earColor(rig, pal);
  const hollow = id === "raccoon" || id === "redpanda" ? CREAM : mixColor("#ffb0c4", color, 0.25);
  // From behind, the hollow is painted in the ear's own colour, so it vanishes and the drawing
  // functions need no case for the back.
  const inner = back ? color : hollow;
  // There is no case for "none", so nothing is drawn then.
  switch (earKindOf(rig)) {
    case "pointy":
      return drawPointyEar(ctx, id, color, inner);
    case "long":
      return shadedLimb(ctx, 0.6, -13, 4.1, 0, 0, 3.4, {
        fill: color,
        line: 1.5,
        inside: (clipped) => spot(clipped, inner, 0.5, -7.5, 1.9, 7.5),
      });
    case "round":
      return drawDiscEar(ctx, 5, color, inner);
    case "mouse":
      return drawDiscEar(ctx, 7.8, color, inner);
    case "koala":
      // The koala has its own pale hollow in place of inner, so the test for the back is repeated
      // here.
      return drawDiscEar(ctx, 6.6, color, back ? color : withAlpha(CREAM, 0.85));
    case "tiny":
      return shadedEllipse(ctx, 0, -1.5, 3.2, 3.2, { fill: color, line: 1.4 });
    case "floppy":
      return drawFloppyEar(ctx, pal);
    case "fin":
      return shadedShape(ctx, FIN, 0.4, {
        fill: id === "dragonling" ? pal.light : color,
        line: 1.4,
        gloss: 0.4,
      });
    case "tuft":
      return drawTuft(ctx, color);
    case "leaf":
      // Takes the base colour directly, so the ear tone does not reach leaf ears.
      return drawLeafEar(ctx, pal.base);
  }
}
