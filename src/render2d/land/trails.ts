import { darken } from "../../core/color";
import { GRID } from "../../core/tuning";
import { fillCircle, linearGradient } from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import { shownPosition } from "../../sim/entity";
import type { MatchEntity, MatchState, Point } from "../../sim/types";

// ---------------------------------------------------------------- the line

/** The points of the trail in work in world pixels: x0, y0, x1, y1 and so on, its head last. */
let points = new Float64Array(512);
let count = 0;

function addPoint(x: number, y: number): void {
  if (2 * count === points.length) {
    const more = new Float64Array(2 * points.length);
    more.set(points);
    points = more;
  }
  points[2 * count] = x;
  points[2 * count + 1] = y;
  count++;
}

/** Centres of the trail's cells, each averaged with its neighbours; the ends stay where they are. */
function addCells(trail: readonly number[]): void {
  const { w, cell } = GRID;
  const last = trail.length - 1;
  for (let i = 0; i <= last; i++) {
    const reach = i === 0 || i === last ? 0 : 1;
    let x = 0;
    let y = 0;
    for (let k = i - reach; k <= i + reach; k++) {
      x += trail[k] % w;
      y += Math.floor(trail[k] / w);
    }
    const size = 2 * reach + 1;
    addPoint((x / size + 0.5) * cell, (y / size + 0.5) * cell);
  }
}

function addTrail({ trail, trailPts }: MatchEntity): void {
  const { cell } = GRID;
  if (trailPts.length < 4) addCells(trail);
  else for (let i = 0; i < trailPts.length; i += 2) addPoint(trailPts[i] * cell, trailPts[i + 1] * cell);
}

/** The smooth line through the points. */
function trailPath(): Path2D {
  const path = new Path2D();
  path.moveTo(points[0], points[1]);
  for (let i = 1; i < count - 1; i++) {
    const x = points[2 * i];
    const y = points[2 * i + 1];
    path.quadraticCurveTo(x, y, (x + points[2 * i + 2]) / 2, (y + points[2 * i + 3]) / 2);
  }
  path.lineTo(points[2 * count - 2], points[2 * count - 1]);
  return path;
}

/** The unit vector from the trail's start along it, null where its first points coincide. */
function startDirection(): Point | null {
  const dx = points[2] - points[0];
  const dy = points[3] - points[1];
  const length = Math.sqrt(dx * dx + dy * dy);
  return length < 0.001 ? null : { x: dx / length, y: dy / length };
}

// ---------------------------------------------------------------- colours

interface TrailShades {
  rim: string;
  mid: string;
}

const shadesByColor = new Map<string, TrailShades>();

/** The tones around an entity's own colour; darker for the first marker, which tells two equal colours apart. */
function trailShades(base: string, isMarked: boolean): TrailShades {
  const key = isMarked ? `${base}|1` : base;
  let shades = shadesByColor.get(key);
  if (!shades) {
    shades = { rim: darken(base, isMarked ? 0.6 : 0.42), mid: darken(base, isMarked ? 0.3 : 0.18) };
    shadesByColor.set(key, shades);
  }
  return shades;
}

/** Dashes and gaps of the centre line in cells, by the entity's marker. */
export const TRAIL_DASHES: readonly (readonly number[])[] = [[], [0.9, 0.6], [0.25, 0.55], [1.6, 0.5]];

// ---------------------------------------------------------------- drawing

/** Cells by which a ribbon fades out behind its first point. */
const TAIL = 0.75;

/** One layer of the ribbon: its line, a disc at the head and the fading tail. */
function drawLayer(ctx: Ctx, path: Path2D, tail: Point | null, color: string, cells: number, alpha: number) {
  const width = cells * GRID.cell;
  ctx.globalAlpha = alpha;
  ctx.lineWidth = width;
  ctx.strokeStyle = color;
  ctx.stroke(path);
  fillCircle(ctx, points[2 * count - 2], points[2 * count - 1], width / 2, color);
  if (!tail) return;
  const [x, y] = points;
  const endX = x - tail.x * TAIL * GRID.cell;
  const endY = y - tail.y * TAIL * GRID.cell;
  ctx.strokeStyle = linearGradient(ctx, x, y, endX, endY, [
    [0, color],
    [0.5, `${color}40`],
    [1, `${color}00`],
  ]);
  ctx.beginPath();
  ctx.moveTo(x, y);
  ctx.lineTo(endX, endY);
  ctx.stroke();
}

function drawTrail(ctx: Ctx, entity: MatchEntity, clock: number): void {
  const { cell } = GRID;
  const head = shownPosition(entity);
  count = 0;
  addTrail(entity);
  addPoint(head.x * cell, head.y * cell);
  const path = trailPath();
  const tail = startDirection();
  const { rim, mid } = trailShades(entity.base, entity.marker === 1);

  ctx.lineCap = "butt";
  ctx.lineJoin = "round";
  drawLayer(ctx, path, tail, rim, 0.72, 0.4);
  drawLayer(ctx, path, tail, rim, 0.66, 1);
  drawLayer(ctx, path, tail, mid, 0.6, 1);
  drawLayer(ctx, path, tail, entity.base, 0.52, 1);
  drawLayer(ctx, path, tail, "#ffffff", 0.3, 0.12);
  ctx.globalAlpha = 1;

  // The dashes run toward the head.
  ctx.lineCap = "round";
  ctx.strokeStyle = entity.marker === 3 ? "rgba(255,255,255,0.85)" : "rgba(255,255,255,0.66)";
  ctx.lineWidth = 0.17 * cell + Math.sin(8 * clock);
  ctx.setLineDash(TRAIL_DASHES[entity.marker].map((length) => length * cell));
  ctx.lineDashOffset = -40 * clock;
  ctx.stroke(path);
  ctx.setLineDash([]);
  ctx.lineCap = "butt";
}

/** Draws the open trails in the world transform; `clock` is the effects clock in seconds. */
export function drawTrails(ctx: Ctx, state: MatchState, clock: number): void {
  for (const entity of state.entities) if (entity.trail.length > 0) drawTrail(ctx, entity, clock);
}
