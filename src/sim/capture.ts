/** Closing a loop: everything that a trail and the land of its side cut off becomes the capturer's. */
import { GRID, POWER_UPS } from "../core/tuning";
import { translate } from "../i18n/translate";
import { addBurst, addSplash, spawnParticles, startPaintWave } from "./effects";
import { fillSideTable, hasBoost, ruleClock, setMood } from "./entity";
import { captureCell } from "./territory";
import { clearTrail } from "./trail";
import type { MatchEntity, MatchState } from "./types";

const XP_PER_CELL = 1.8;

/** What a cell is to the capturer. 1 is the land of its side, as `fillSideTable` writes it. */
const TRAIL = 2;
const MATE_TRAIL = 4;
const OUTSIDE = 8;
const SEEN = 16;

/** Flags by grid mark, read with `mark & 255`. */
const landFlags = new Uint8Array(256);
const trailFlags = new Uint8Array(256);

/** The cells around the side's land and trails, with a free ring about them and a wall above and below. */
const box = { x: 0, y: 0, w: 0, h: 0 };
let flags = new Uint8Array(0);
let queue = new Int32Array(0);

/** Takes everything that the entity's trail and its side's land enclose, and clears the trail. */
export function captureEnclosed(state: MatchState, entity: MatchEntity): void {
  const captured: number[] = [];
  if (fillBox(state, entity)) {
    markOutside();
    const enclosed = listEnclosed();
    if (entity.team) leaveToMates(enclosed);
    takeCells(state, entity, enclosed, captured);
  }
  clearTrail(state, entity);
  if (captured.length === 0) return;

  state.io?.onCapture(entity, captured);
  if (entity.isPlayer) startPaintWave(state, entity, captured);
  entity.face = 0.7;
  setMood(entity, "CELEBRATE", 1.1);
  celebrate(state, entity, captured);
}

// ---------------------------------------------------------------- what is enclosed

/** The first cell of the side's land or trails from `cell` on, in steps of 1 or -1; `end` when there is none before. */
function findSide({ owner, trailOwner }: MatchState, cell: number, end: number, step: number): number {
  while (cell !== end && (landFlags[owner[cell] & 255] | trailFlags[trailOwner[cell] & 255]) === 0)
    cell += step;
  return cell;
}

/** Sorts the cells around the side's land and trails into `flags`; false when there are none. */
function fillBox(state: MatchState, entity: MatchEntity): boolean {
  fillSideTable(state, entity, landFlags);
  for (let mark = 0; mark < 256; mark++) trailFlags[mark] = landFlags[mark] * MATE_TRAIL;
  trailFlags[entity.id] = TRAIL;

  const { w, h } = GRID;
  const end = w * h;
  const first = findSide(state, 0, end, 1);
  if (first === end) return false;
  const last = findSide(state, end - 1, -1, -1);
  const y0 = Math.floor(first / w);
  const y1 = Math.floor(last / w);
  let x0 = first % w;
  let x1 = last % w;
  for (let row = y0 * w; row <= y1 * w; row += w) {
    x0 = findSide(state, row, row + x0, 1) - row;
    x1 = findSide(state, row + w - 1, row + x1, -1) - row;
  }

  box.x = x0 - 1;
  box.y = y0 - 2;
  box.w = x1 - x0 + 3;
  box.h = y1 - y0 + 5;
  const size = box.w * box.h;
  if (flags.length < size) {
    flags = new Uint8Array(size);
    queue = new Int32Array(size);
  }
  flags.fill(0, 0, size);
  flags.fill(OUTSIDE, 0, box.w);
  flags.fill(OUTSIDE, size - box.w, size);
  const { owner, trailOwner } = state;
  const sorted = flags;
  for (let y = y0; y <= y1; y++) {
    let i = (y - box.y) * box.w + 1;
    for (let cell = y * w + x0, end = y * w + x1; cell <= end; cell++, i++) {
      sorted[i] = landFlags[owner[cell] & 255] | trailFlags[trailOwner[cell] & 255];
    }
  }
  return true;
}

/** Marks all that can be reached from the box's ring. Most of a wide box is outside, so it goes by stretches of rows. */
function markOutside(): void {
  const cells = flags;
  const starts = queue;
  const { w } = box;
  let count = 0;
  starts[count++] = w;
  cells[w] = OUTSIDE;
  while (count > 0) {
    let first = starts[--count];
    let last = first;
    // Beyond a row's end lies the free ring of the row beside it, which is outside as well.
    while (cells[first - 1] === 0) cells[--first] = OUTSIDE;
    while (cells[last + 1] === 0) cells[++last] = OUTSIDE;
    for (let step = -w; step <= w; step += 2 * w) {
      for (let i = first + step; i <= last + step; i++) {
        if (cells[i] !== 0) continue;
        starts[count++] = i;
        cells[i] = OUTSIDE;
        // The rest of this stretch follows from its start.
        while (i < last + step && cells[i + 1] === 0) i++;
      }
    }
  }
}

/** The places in `flags` of the capturer's trail and of what is cut off, in ascending order. */
function listEnclosed(): number[] {
  const cells = flags;
  const enclosed: number[] = [];
  for (let i = box.w, end = box.w * (box.h - 1); i < end; i++) {
    if ((cells[i] & ~TRAIL) === 0) enclosed.push(i);
  }
  return enclosed;
}

/** Marks an enclosed cell and all that are joined to it by sides as seen, and returns how many now stand in `queue`. */
function floodPocket(first: number): number {
  const cells = flags;
  const reached = queue;
  const around = [-1, 1, -box.w, box.w];
  let count = 1;
  reached[0] = first;
  cells[first] |= SEEN;
  for (let done = 0; done < count; done++) {
    for (let side = 0; side < 4; side++) {
      const cell = reached[done] + around[side];
      if ((cells[cell] & ~TRAIL) !== 0) continue;
      cells[cell] |= SEEN;
      reached[count++] = cell;
    }
  }
  return count;
}

/** A pocket beside a team mate's open trail is left to the mate, unless the capturer's own trail runs through it. */
function leaveToMates(enclosed: readonly number[]): void {
  const { w } = box;
  for (const first of enclosed) {
    if ((flags[first] & SEEN) !== 0) continue;
    const count = floodPocket(first);
    let own = false;
    let beside = false;
    for (let k = 0; k < count; k++) {
      const i = queue[k];
      own ||= (flags[i] & TRAIL) !== 0;
      beside ||= ((flags[i - 1] | flags[i + 1] | flags[i - w] | flags[i + w]) & MATE_TRAIL) !== 0;
    }
    if (own || !beside) continue;
    for (let k = 0; k < count; k++) flags[queue[k]] |= OUTSIDE;
  }
}

/** Gives the enclosed land to the entity and lists its cells. */
function takeCells(
  state: MatchState,
  entity: MatchEntity,
  enclosed: readonly number[],
  captured: number[],
): void {
  const { land } = state.world;
  const now = ruleClock(state);
  for (const i of enclosed) {
    const cell = (box.y + Math.floor(i / box.w)) * GRID.w + box.x + (i % box.w);
    if ((flags[i] & OUTSIDE) !== 0 || land[cell] !== 1) continue;
    captureCell(state, cell, entity.id, now);
    captured.push(cell);
  }
}

// ---------------------------------------------------------------- what it shows and pays

function celebrate(state: MatchState, entity: MatchEntity, captured: readonly number[]): void {
  const count = captured.length;
  let x = 0;
  let y = 0;
  for (const cell of captured) {
    x += cell % GRID.w;
    y += Math.floor(cell / GRID.w);
  }
  x /= count;
  y /= count;
  addBurst(state, x, y, entity.light, 0.8, 0);
  addBurst(state, x, y, entity.base, 1.1, 4);
  spawnParticles(state, x, y, [entity.base, entity.light, "#ffffff"], Math.min(30, 8 + count / 8), 5);
  if (!entity.isPlayer) return;

  const boost = hasBoost(entity, "TERRITORY") ? POWER_UPS.TERRITORY.strength : 1;
  state.xp += Math.round(count * XP_PER_CELL * boost * state.ioCaptureBonus);
  state.captures++;
  state.shake = 0.25;
  state.zoomPulse = Math.min(1, count / 260);
  addSplash(state, x, y, translate("splash.land", { n: count }), entity.base, 1.4);
}
