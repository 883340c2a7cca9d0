/** Where the ships of a world sail, and where each is at a given time. */
import { wrapped } from "../../core/numbers";
import { GRID } from "../../core/tuning";
import type { WorldMap } from "../../sim/types";
import {
  type FleetSpec,
  SHIP_HALF_WIDTH,
  SHIP_MAST_HEIGHT,
  SHIP_REFLECTION_SQUASH,
  SHIP_SAIL_SPEED,
  SHIP_TURN_TIME,
} from "./shipTables";

/** The water that a ship needs around the middle of its waterline, in cells. */
interface Footprint {
  /** To each side. */
  hw: number;
  /** Up to the mastheads. */
  top: number;
  /** Down to the end of its mirror image. */
  bottom: number;
}

export interface Ship extends Footprint {
  /** The lane's ends in cells, a to the left of b; both are one place for a ship that lies at anchor. */
  ax: number;
  ay: number;
  bx: number;
  by: number;
  /** Seconds from one end to the other. */
  leg: number;
  /** Where in its round trip the ship is at clock 0: 0 at a, 1 at b, up to 2. */
  phase: number;
  /** Offset of its animations. */
  seed: number;
  /** Key of `SHIP_LOOKS`. */
  look: string;
  scale: number;
  /** The picture in use, and what it was made for. */
  sprite: HTMLCanvasElement | null;
  res: number;
  ink: string;
}

export interface ShipFleet {
  /** The largest first. */
  ships: Ship[];
}

// ---------------------------------------------------------------- water and shore

function footprint(scale: number): Footprint {
  const { cell } = GRID;
  return {
    hw: (SHIP_HALF_WIDTH * scale) / cell + 1,
    top: (SHIP_MAST_HEIGHT * scale) / cell + 1,
    bottom: (SHIP_MAST_HEIGHT * SHIP_REFLECTION_SQUASH * scale) / cell + 0.8,
  };
}

type IsClear = (x: number, y: number) => boolean;

/** Gives, for a footprint, the test whether a ship there stays on the map and off the land. */
function waterTest(land: Uint8Array): (print: Footprint) => IsClear {
  const { w, h } = GRID;
  const stride = w + 1;
  // Entry (x, y) counts the land left of and above that corner: any rectangle takes four of them.
  const sums = new Int32Array(stride * (h + 1));
  for (let y = 0; y < h; y++) {
    let row = 0;
    for (let x = 0; x < w; x++) {
      row += land[y * w + x];
      sums[(y + 1) * stride + x + 1] = sums[y * stride + x + 1] + row;
    }
  }
  return ({ hw, top, bottom }) =>
    (x, y) => {
      const left = Math.floor(x - hw);
      const right = Math.floor(x + hw) + 1;
      const upper = Math.floor(y - top) * stride;
      const lower = (Math.floor(y + bottom) + 1) * stride;
      if (left < 0 || right > w || upper < 0 || lower > h * stride) return false;
      return sums[lower + right] - sums[upper + right] === sums[lower + left] - sums[upper + left];
    };
}

/** Steps from each cell to the nearest land, without diagonal ones. */
function stepsToLand(land: Uint8Array): Int32Array {
  const { w, h } = GRID;
  const steps = new Int32Array(w * h).fill(1e9);
  for (let i = 0; i < steps.length; i++) {
    if (land[i] === 1) steps[i] = 0;
    if (i % w > 0) steps[i] = Math.min(steps[i], steps[i - 1] + 1);
    if (i >= w) steps[i] = Math.min(steps[i], steps[i - w] + 1);
  }
  for (let i = steps.length - 1; i >= 0; i--) {
    if (i % w < w - 1) steps[i] = Math.min(steps[i], steps[i + 1] + 1);
    if (i < w * (h - 1)) steps[i] = Math.min(steps[i], steps[i + w] + 1);
  }
  return steps;
}

// ---------------------------------------------------------------- possible lanes

interface LaneCandidate {
  ax: number;
  ay: number;
  bx: number;
  by: number;
  /** Its direction from a to b. */
  ux: number;
  uy: number;
  /** Cells; 0 for a place to lie at anchor. */
  len: number;
  score: number;
}

/** Cells between two tried places, and between the points at which lanes are compared. */
const STEP = 2;
/** Cells by which a lane is tried longer, and its limits: to each side of its middle, and as a whole. */
const REACH_STEP = 0.5;
const MAX_REACH = 16;
const MIN_LANE = 12;
/** Farther from land than this, in cells, nobody would see the ship. */
const MAX_OFFSHORE = 15;
/** Radians. */
const HEADINGS = [-0.2, -0.1, 0, 0.1, 0.2];
/** Cells between any two lanes. */
const LANE_GAP = 12;
/** A lane wins score for each cell between its middle and the nearest other one, up to so many cells. */
const SPREAD = { perCell: 0.45, cells: 60 };

/** Cells that a ship can sail from a place in a direction. */
function reach(isClear: IsClear, x: number, y: number, ux: number, uy: number): number {
  let cells = 0;
  while (cells < MAX_REACH && isClear(x + (cells + REACH_STEP) * ux, y + (cells + REACH_STEP) * uy)) {
    cells += REACH_STEP;
  }
  return cells;
}

type DistanceAt = (x: number, y: number) => number;

/** The lanes for a footprint: long, level ones close to the coast score best. */
function laneCandidates(print: Footprint, isClear: IsClear, landDistance: DistanceAt): LaneCandidate[] {
  const lanes: LaneCandidate[] = [];
  for (let y = print.top; y <= GRID.h - print.bottom; y += STEP) {
    for (let x = print.hw; x <= GRID.w - print.hw; x += STEP) {
      if (!isClear(x, y) || landDistance(x, y) > MAX_OFFSHORE) continue;
      for (const heading of HEADINGS) {
        const ux = Math.cos(heading);
        const uy = Math.sin(heading);
        const ahead = reach(isClear, x, y, ux, uy);
        const astern = reach(isClear, x, y, -ux, -uy);
        const len = ahead + astern;
        if (len < MIN_LANE) continue;
        const ax = x - astern * ux;
        const ay = y - astern * uy;
        let distance = 0;
        for (let at = 0; at <= len; at += STEP) distance += landDistance(ax + at * ux, ay + at * uy);
        const average = distance / (Math.floor(len / STEP) + 1);
        const score = len - 1.3 * average - 6 * Math.abs(heading);
        lanes.push({ ax, ay, bx: x + ahead * ux, by: y + ahead * uy, ux, uy, len, score });
      }
    }
  }
  return lanes;
}

/** Places to lie at anchor, the better the closer to land. */
function anchorages(print: Footprint, isClear: IsClear, landDistance: DistanceAt): LaneCandidate[] {
  const spots: LaneCandidate[] = [];
  for (let y = print.top; y <= GRID.h - print.bottom; y++) {
    for (let x = print.hw; x <= GRID.w - print.hw; x++) {
      if (!isClear(x, y)) continue;
      spots.push({ ax: x, ay: y, bx: x, by: y, ux: 1, uy: 0, len: 0, score: -landDistance(x, y) });
    }
  }
  return spots;
}

// ---------------------------------------------------------------- placing the fleet

function areApart(a: LaneCandidate, b: LaneCandidate): boolean {
  // Lanes run from left to right: most pairs are settled by the boxes around them.
  if (a.ax - b.bx >= LANE_GAP || b.ax - a.bx >= LANE_GAP) return true;
  if (Math.min(a.ay, a.by) - Math.max(b.ay, b.by) >= LANE_GAP) return true;
  if (Math.min(b.ay, b.by) - Math.max(a.ay, a.by) >= LANE_GAP) return true;
  for (let i = 0; i <= a.len; i += STEP) {
    const x = a.ax + i * a.ux;
    const y = a.ay + i * a.uy;
    for (let j = 0; j <= b.len; j += STEP) {
      const dx = b.ax + j * b.ux - x;
      const dy = b.ay + j * b.uy - y;
      if (dx * dx + dy * dy < LANE_GAP * LANE_GAP) return false;
    }
  }
  return true;
}

/** What a lane wins by its distance from the nearest other one. */
function spreadBonus(lane: LaneCandidate, taken: readonly LaneCandidate[]): number {
  let nearest = SPREAD.cells * SPREAD.cells;
  for (const other of taken) {
    const dx = (lane.ax + lane.bx - other.ax - other.bx) / 2;
    const dy = (lane.ay + lane.by - other.ay - other.by) / 2;
    nearest = Math.min(nearest, dx * dx + dy * dy);
  }
  return SPREAD.perCell * Math.sqrt(nearest);
}

/** The best lane that keeps clear of those taken; of equally good ones that with the higher score of its own. */
function bestLane(
  lanes: readonly LaneCandidate[],
  taken: readonly LaneCandidate[],
): LaneCandidate | undefined {
  let best: LaneCandidate | undefined;
  let bestTotal = Number.NEGATIVE_INFINITY;
  for (const lane of lanes) {
    if (lane.score + SPREAD.perCell * SPREAD.cells < bestTotal) continue;
    const total = lane.score + spreadBonus(lane, taken);
    if (total < bestTotal || (total === bestTotal && best && lane.score <= best.score)) continue;
    if (!taken.every((other) => areApart(lane, other))) continue;
    best = lane;
    bestTotal = total;
  }
  return best;
}

function nearestAnchorage(
  spots: readonly LaneCandidate[],
  taken: readonly LaneCandidate[],
): LaneCandidate | undefined {
  let best: LaneCandidate | undefined;
  for (const spot of spots) {
    if (best && spot.score <= best.score) continue;
    if (taken.every((other) => areApart(spot, other))) best = spot;
  }
  return best;
}

/** Gives the ships of a fleet their lanes, the largest first. One that finds no water stays away. */
export function findShipLanes(world: WorldMap, spec: FleetSpec): ShipFleet {
  const { w, h } = GRID;
  const clearTest = waterTest(world.land);
  const distances = stepsToLand(world.land);
  const landDistance = (x: number, y: number): number => {
    const column = Math.min(w - 1, Math.max(0, Math.round(x)));
    const row = Math.min(h - 1, Math.max(0, Math.round(y)));
    return distances[row * w + column];
  };
  const lanesByScale = new Map<number, LaneCandidate[]>();
  const taken: LaneCandidate[] = [];
  const scaleOf = (index: number) => spec.scales[index % spec.scales.length];
  const order = Array.from({ length: spec.ships }, (_, index) => index);
  order.sort((a, b) => scaleOf(b) - scaleOf(a));

  const ships: Ship[] = [];
  for (const index of order) {
    const scale = scaleOf(index);
    const print = footprint(scale);
    const isClear = clearTest(print);
    const lanes = lanesByScale.get(scale) ?? laneCandidates(print, isClear, landDistance);
    lanesByScale.set(scale, lanes);
    const lane = bestLane(lanes, taken) ?? nearestAnchorage(anchorages(print, isClear, landDistance), taken);
    if (!lane) continue;
    taken.push(lane);
    const { ax, ay, bx, by, len } = lane;
    ships.push({
      ...print,
      ax,
      ay,
      bx,
      by,
      leg: Math.max(1, len / (SHIP_SAIL_SPEED * (0.85 + 0.2 * scale))),
      phase: (index * 0.618) % 2,
      seed: 1.7 * index + 0.4,
      look: spec.looks[index % spec.looks.length],
      scale,
      sprite: null,
      res: 0,
      ink: "",
    });
  }
  return { ships };
}

// ---------------------------------------------------------------- sailing

export interface ShipMotion {
  /** Cells. */
  x: number;
  y: number;
  /** 1 on the way from a to b, -1 on the way back. */
  dir: 1 | -1;
  /** Share of full speed, 0 to 1. */
  speed: number;
  /** How far the hull is squeezed while it turns, 0.2 to 1. */
  width: number;
}

const motion: ShipMotion = { x: 0, y: 0, dir: 1, speed: 0, width: 1 };

/** Where a ship is at a clock in seconds. Every call gives the same record, filled anew. */
export function shipMotion(ship: Ship, clock: number): ShipMotion {
  const { ax, ay, bx, by, leg, phase, seed } = ship;
  if (ax === bx && ay === by) {
    motion.x = ax + 0.35 * Math.sin(0.05 * clock + seed);
    motion.y = ay;
    motion.dir = seed % 2 < 1 ? 1 : -1;
    motion.speed = 0;
    motion.width = 1;
    return motion;
  }
  const trip = wrapped(clock / leg + phase, 2);
  const way = (1 - Math.cos(Math.PI * trip)) / 2;
  const onward = Math.sin(Math.PI * trip);
  const part = trip % 1;
  const sinceTurn = Math.min(1, (Math.min(part, 1 - part) * leg) / SHIP_TURN_TIME);
  motion.x = ax + (bx - ax) * way;
  motion.y = ay + (by - ay) * way;
  motion.dir = onward >= 0 ? 1 : -1;
  motion.speed = Math.abs(onward);
  motion.width = 0.2 + 0.8 * (0.5 - 0.5 * Math.cos(Math.PI * sinceTurn));
  return motion;
}
