/** Tests the claims of strangers in an open world against this client's own copy of the match. */
import { AON_CONFIG, CLASSIC_IO_CONFIG, GRID } from "../../core/tuning";
import { cellCentre, sameSide } from "../../sim/entity";
import { eachRun, type LandBox } from "../../sim/peers/codec";
import type { MatchEntity, MatchState, Point } from "../../sim/types";

/** Greatest distances in cells: between two that touch, from a capture to its claimant, around known land. */
const CONTACT_REACH = 10;
const CAPTURE_REACH = 9;
const CLAIM_MARGIN = 5;
/** Seconds for which a closed trail still explains a contact. */
const RECENT_TRAIL = 0.35;
/** Percent of the land that a winner may lack in this client's copy, and how much more each second later. */
const WIN_SLACK = 3;
const TAKEN_PER_SECOND = 2;

/** The entity's cell here, its last reported position, and the last cell that it was reported to enter. */
function recentPoints({ cx, cy, posBuf, pending }: MatchEntity): Point[] {
  const points: Point[] = [{ x: cx + 0.5, y: cy + 0.5 }, ...posBuf.slice(-1)];
  if (pending.length > 0) points.push(cellCentre(pending[pending.length - 1].cell));
  return points;
}

function isNear({ x, y }: Point, points: readonly Point[], reach: number): boolean {
  return points.some((point) => (point.x - x) ** 2 + (point.y - y) ** 2 <= reach * reach);
}

function cellsNear(cells: readonly number[], points: readonly Point[], reach: number): boolean {
  return cells.some((cell) => isNear(cellCentre(cell), points, reach));
}

/** Whether the other can have cut the victim. With `time` given, a trail that was just closed counts too. */
export function plausibleContact(victim: MatchEntity, other: MatchEntity | null, time?: number): boolean {
  if (!other) return false;
  const points = recentPoints(other);
  const justClosed = time !== undefined && time - victim.recentTrailAt <= RECENT_TRAIL;
  return (
    cellsNear(victim.trail, points, CONTACT_REACH) ||
    (justClosed && cellsNear(victim.recentTrail, points, CONTACT_REACH)) ||
    recentPoints(victim).some((point) => isNear(point, points, CONTACT_REACH))
  );
}

/** Whether captured cells lie near the entity that claims them. */
export function capturedNearby(entity: MatchEntity, cells: readonly number[]): boolean {
  return cellsNear(cells, recentPoints(entity), CAPTURE_REACH);
}

/** The rectangle in which the entity can have gained land. `boxes` are the `landBoxes` of the match. */
export function claimBounds(
  game: MatchState,
  entity: MatchEntity,
  boxes: readonly (LandBox | null)[],
): LandBox {
  const bounds = { x0: Infinity, y0: Infinity, x1: -Infinity, y1: -Infinity };
  const include = (x: number, y: number): void => {
    bounds.x0 = Math.min(bounds.x0, x - CLAIM_MARGIN);
    bounds.y0 = Math.min(bounds.y0, y - CLAIM_MARGIN);
    bounds.x1 = Math.max(bounds.x1, x + CLAIM_MARGIN);
    bounds.y1 = Math.max(bounds.y1, y + CLAIM_MARGIN);
  };
  const includeCells = (cells: readonly number[], from = 0): void => {
    for (let i = from; i < cells.length; i++) include(cells[i] % GRID.w, Math.floor(cells[i] / GRID.w));
  };

  for (const { x, y } of recentPoints(entity)) include(Math.floor(x), Math.floor(y));
  includeCells(entity.pending.map(({ cell }) => cell));
  for (const sweep of game.aonSweeps) if (sweep.to === entity.id) includeCells(sweep.cells, sweep.done);
  for (const mate of game.entities) {
    if (!sameSide(entity, mate)) continue;
    includeCells(mate.trail);
    const box = boxes[mate.id];
    if (!box) continue;
    include(box.x0, box.y0);
    include(box.x1, box.y1);
  }
  return bounds;
}

/** The parts of the runs that lie inside the bounds, and whether anything lay outside. */
export function filterClaim(runs: readonly number[], bounds: LandBox): { runs: number[]; trimmed: boolean } {
  const { w } = GRID;
  const kept: number[] = [];
  let outside = 0;
  eachRun(runs, (start, end) => {
    outside += end - start;
    const lastRow = Math.min(bounds.y1, Math.floor((end - 1) / w));
    for (let y = Math.max(bounds.y0, Math.floor(start / w)); y <= lastRow; y++) {
      const from = Math.max(start, y * w + Math.max(0, bounds.x0));
      const to = Math.min(end, y * w + Math.min(w, bounds.x1 + 1));
      if (to <= from) continue;
      kept.push(from, to - from);
      outside -= to - from;
    }
  });
  return { runs: kept, trimmed: outside > 0 };
}

/** A peer may count a little more land than has arrived here. */
export function clampReported({ cells }: MatchEntity, own: number): number {
  return Math.max(0, Math.min(own, cells + Math.max(80, cells * 0.15)));
}

/** Whether the entity can have won at this server time. A late claim may follow losses of land. */
export function winPlausible(game: MatchState, entity: MatchEntity | null, at: number): boolean {
  const { winPercent, resultSeconds } = game.classicWin ? CLASSIC_IO_CONFIG : AON_CONFIG;
  const ago = Math.max(0, Math.min(resultSeconds, game.wallClock() - at));
  const least = winPercent - WIN_SLACK - TAKEN_PER_SECOND * ago;
  return !!entity && game.landCells > 0 && entity.cells * 100 >= least * game.landCells;
}
