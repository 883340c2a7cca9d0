/** The golden crown that spins above the leader of an all-or-nothing round. */
import { ellipsePath, type Painter, type Point, polylinePath, strokeRound } from "../../kit/artKit";
import { type BakedImage, bakeToCanvas, placeBaked, type SpriteContext } from "../../kit/bakeCache";
import { fillShape, placed, wedge } from "../../kit/flatShapes";

const { sin, cos, PI } = Math;
const FULL_TURN = 2 * PI;

/** Pixels a unit of its sprites. */
const CROWN_RES = 3;
/** Sprites of one full turn. */
const CROWN_TURNS = 72;
/** Radians a second. */
const SPIN = 2.2;

/** The band is a ring seen from slightly above; its lowest point is the origin. */
const RING_RX = 11;
const RING_RY = 3.4;
const BAND = 5;
const POINT_HEIGHT = 9;
/** Half the width of a point, radians of the ring. */
const POINT_HALF = 0.42;
const SEGMENTS = 24;

const INK = "rgba(24,16,56,0.85)";
/** On the band, one below each point. */
const JEWEL_COLORS = ["#3fd0ff", "#7dff6b", "#ff5bd0", "#ffd84a", "#b07bff"];

/** From the bottom of the band to the highest jewel. */
const CROWN_HEIGHT = 22.8;

// ---------------------------------------------------------------- painting

const BRONZE = [176, 104, 8];
const GOLD = [255, 200, 52];
const SHINE = [255, 247, 186];

/** From the darkest gold at 0 to the brightest at 1. */
function goldRamp(t: number): string {
  const [from, to, along] = t < 0.5 ? [BRONZE, GOLD, 2 * t] : [GOLD, SHINE, 2 * t - 1];
  return `rgb(${from.map((channel, k) => Math.round(channel + (to[k] - channel) * along)).join(",")})`;
}

/** A point of the ring, `rise` above the band's lower edge; angles below PI lie in front. */
function onRing(angle: number, rise = 0): Point {
  return [RING_RX * cos(angle), RING_RY * sin(angle) - RING_RY - rise];
}

/** How much light falls on the band there, 0..1. */
function lightOn(angle: number): number {
  return 0.5 + 0.5 * cos(angle - PI / 2 - 0.7);
}

function paintBand(ctx: CanvasRenderingContext2D, front: boolean): void {
  const step = FULL_TURN / SEGMENTS;
  for (let k = 0; k < SEGMENTS; k++) {
    const middle = (k + 0.5) * step;
    if (sin(middle) >= 0 !== front) continue;
    // Each segment overlaps the next, or hairlines would show between them.
    const [from, to] = [k * step - 0.02, (k + 1) * step + 0.02];
    ctx.fillStyle = goldRamp(front ? 0.35 + 0.65 * lightOn(middle) : 0.12 + 0.18 * lightOn(middle + PI));
    ctx.fill(polylinePath([onRing(from), onRing(to), onRing(to, BAND), onRing(from, BAND)], true));
  }
}

function paintPoint(ctx: CanvasRenderingContext2D, angle: number): void {
  const [x, y] = onRing(angle);
  const apex: Point = [0.92 * x, y - BAND - POINT_HEIGHT];
  const point = polylinePath(
    [onRing(angle - POINT_HALF, BAND), apex, onRing(angle + POINT_HALF, BAND)],
    true,
  );
  ctx.fillStyle = goldRamp(sin(angle) < 0 ? 0.18 + 0.2 * lightOn(angle + PI) : 0.4 + 0.6 * lightOn(angle));
  ctx.fill(point);
  strokeRound(ctx, point, INK, 1.3);
  ctx.fillStyle = "#ff2d55";
  ctx.fill(ellipsePath(apex[0], apex[1], 2.1, 2.1));
  ctx.fillStyle = "rgba(255,255,255,0.85)";
  ctx.fill(ellipsePath(apex[0] - 0.7, apex[1] - 0.7, 0.8, 0.8));
}

/** Half of the band's upper or lower edge. */
function edgePath(rise: number, front: boolean): Path2D {
  const path = new Path2D();
  path.ellipse(0, -RING_RY - rise, RING_RX, RING_RY, 0, front ? 0 : PI, front ? PI : FULL_TURN);
  return path;
}

/** The crown turned by `spin` radians, without its glow, rays and sparks. */
function paintCrown(ctx: CanvasRenderingContext2D, spin: number): void {
  const angles = JEWEL_COLORS.map((_, k) => spin + (k * FULL_TURN) / JEWEL_COLORS.length);
  paintBand(ctx, false);
  for (const angle of angles) if (sin(angle) < 0) paintPoint(ctx, angle);
  strokeRound(ctx, edgePath(BAND, false), INK, 1.3);
  paintBand(ctx, true);
  angles.forEach((angle, k) => {
    const facing = sin(angle);
    if (facing < 0.12) return;
    const [x, y] = onRing(angle, BAND / 2);
    ctx.fillStyle = JEWEL_COLORS[k];
    ctx.fill(ellipsePath(x, y, 2.2 * facing, 1.9));
  });
  const outline = edgePath(0, true);
  outline.addPath(edgePath(BAND, true));
  for (const side of [0, PI]) outline.addPath(polylinePath([onRing(side), onRing(side, BAND)]));
  strokeRound(ctx, outline, INK, 1.5);
  for (const angle of angles) if (sin(angle) >= 0) paintPoint(ctx, angle);
}

const paintGlow: Painter = (ctx) => {
  const glow = ctx.createRadialGradient(0, 0, 2, 0, 0, 22);
  glow.addColorStop(0, "rgba(255,60,60,1)");
  glow.addColorStop(1, "rgba(255,60,60,0)");
  ctx.fillStyle = glow;
  ctx.fill(ellipsePath(0, 0, 22, 22));
};

const paintRays: Painter = (ctx) => {
  for (let k = 0; k < 6; k++) {
    const middle = (k * PI) / 3;
    wedge(ctx, 0, 0, 21, middle - 0.14, middle + 0.14, "#ffe98a");
  }
};

/** The reach of a spark's four tips. */
const SPARK_SIZE = 4;

const paintSpark: Painter = (ctx) => fillShape(ctx, "M0 -4 Q0 0 4 0 Q0 0 0 4 Q0 0 -4 0 Q0 0 0 -4", "#fffbe0");

// ---------------------------------------------------------------- sprites

interface CrownSprites {
  glow: BakedImage;
  rays: BakedImage;
  spark: BakedImage;
  /** The crown at each step of its spin, null until shown. */
  turns: (BakedImage | null)[];
}

let sprites: CrownSprites | null | undefined;

function crownSprites(): CrownSprites | null {
  if (sprites === undefined) {
    const square = (half: number, paint: Painter): BakedImage | null =>
      bakeToCanvas(CROWN_RES, -half, -half, 2 * half, 2 * half, paint);
    const glow = square(22, paintGlow);
    const rays = square(21, paintRays);
    const spark = square(SPARK_SIZE, paintSpark);
    sprites = glow && rays && spark && { glow, rays, spark, turns: Array(CROWN_TURNS).fill(null) };
  }
  return sprites;
}

function crownTurnSprite({ turns }: CrownSprites, turn: number): BakedImage | null {
  turns[turn] ??= bakeToCanvas(CROWN_RES, -14, -25, 28, 27, (ctx) =>
    paintCrown(ctx, (turn / CROWN_TURNS) * FULL_TURN),
  );
  return turns[turn];
}

/** All sprites of the crown, for a renderer that uploads them before they are needed. */
export function prebuildCrownSprites(): HTMLCanvasElement[] {
  const made = crownSprites();
  if (!made) return [];
  const turns = made.turns.map((_, turn) => crownTurnSprite(made, turn));
  return [made.glow, made.rays, made.spark, ...turns].flatMap((image) => image?.canvas ?? []);
}

// ---------------------------------------------------------------- one frame

/** Places a sprite of the crown or, where no canvas could be made for it, paints it at once. */
function place(
  ctx: SpriteContext,
  image: BakedImage | null | undefined,
  paint: Painter,
  x: number,
  y: number,
  angle = 0,
  size = 1,
): void {
  if (image) placeBaked(ctx, image, x, y, angle, size);
  else placed(ctx as CanvasRenderingContext2D, x, y, angle, paint, size);
}

/** Draws the crown with the bottom of its band at (x, y) and returns its height. */
export function drawLeaderCrown(ctx: SpriteContext, x: number, y: number, time: number): number {
  const made = crownSprites();
  const bottom = y + sin(3 * time);
  const halo = bottom - RING_RY - 7;
  const alpha = ctx.globalAlpha;
  /** The three sparks that circle the crown: those behind it, or those before it. */
  const drawSparks = (front: boolean, radius: number): void => {
    for (let k = 0; k < 3; k++) {
      const angle = 1.6 * time + (k * FULL_TURN) / 3;
      if (sin(angle) >= 0 !== front) continue;
      const size = (radius * (1 + 0.3 * sin(9 * time + k))) / SPARK_SIZE;
      place(ctx, made?.spark, paintSpark, x + 17 * cos(angle), halo + 0.5 + 6.4 * sin(angle), 0, size);
    }
  };

  ctx.globalAlpha = alpha * (0.55 + 0.2 * sin(5 * time));
  place(ctx, made?.glow, paintGlow, x, halo);
  ctx.globalAlpha = alpha * (0.28 + 0.12 * sin(4 * time));
  place(ctx, made?.rays, paintRays, x, halo, 0.7 * time);
  ctx.globalAlpha = alpha * 0.55;
  drawSparks(false, 1.6);
  ctx.globalAlpha = alpha;
  const turn = ((SPIN * time) / FULL_TURN) % 1;
  const step = Math.floor((turn + 1) * CROWN_TURNS) % CROWN_TURNS;
  const paintTurned: Painter = (surface) => paintCrown(surface, turn * FULL_TURN);
  place(ctx, made && crownTurnSprite(made, step), paintTurned, x, bottom);
  drawSparks(true, 2.4);
  return CROWN_HEIGHT;
}
