import { GRID } from "../../core/tuning";
import { crossingX, crossingY, SQUARE_SEGMENTS, squareCase } from "../ground/marchingSquares";

/** Mask samples per cell, along each side. */
const SAMPLES = 6;
/** The box filter reaches this many samples to each side. */
const REACH = 3;
const ROUNDS = 3;
/** Half the value that the filters, which add up their samples, reach deep inside a territory. */
const LEVEL = (2 * REACH + 1) ** (2 * ROUNDS) / 2;
/** World pixels by which the lit and the shaded edges lie inside the outline. */
const BEVEL = 1.6;
/** Edges that run with the light, from the top left, have neither. */
const FACING = 0.3;

/** Takes an outline in world pixels; a `Path2D` does. */
export interface OutlinePath {
  moveTo(x: number, y: number): void;
  lineTo(x: number, y: number): void;
  closePath(): void;
}

export interface TerritoryOutline<Path> {
  /** Closed loops, to be filled by the even-odd rule. */
  area: Path;
  /** Its pieces that face the light and those that face away from it, a little inside the territory. */
  litEdges: Path;
  shadeEdges: Path;
}

// ---------------------------------------------------------------- the field

/** The smoothed mask of a box of cells, with one more sample on each side. */
let field = new Int32Array(0);
/** The same on its side, between two filters. */
let turned = new Int32Array(0);
/** The segments that await their loop, by the edge of the sample grid on which they end: two places an edge. */
let waiting = new Int32Array(0);

/** All room grows to the largest box asked for. */
function makeRoom(samples: number): void {
  if (field.length >= samples) return;
  field = new Int32Array(samples);
  turned = new Int32Array(samples);
  waiting = new Int32Array(4 * samples).fill(-1);
}

/** Sums the samples about each one of every row, and writes the row as a column. Beyond the ends lies 0. */
function sumIntoColumns(from: Int32Array, to: Int32Array, w: number, h: number): void {
  for (let y = 0; y < h; y++) {
    const row = y * w;
    let sum = 0;
    for (let x = 0; x < REACH; x++) sum += from[row + x];
    for (let x = 0; x < w; x++) {
      if (x + REACH < w) sum += from[row + x + REACH];
      to[x * h + y] = sum;
      if (x >= REACH) sum -= from[row + x - REACH];
    }
  }
}

function fillField(isOwned: (x: number, y: number) => boolean, x0: number, y0: number, w: number, h: number) {
  field.fill(0, 0, w * h);
  for (let top = 1; top < h - 1; top += SAMPLES) {
    for (let left = 1; left < w - 1; left += SAMPLES) {
      if (!isOwned(x0 + (left - 1) / SAMPLES, y0 + (top - 1) / SAMPLES)) continue;
      for (let j = top; j < top + SAMPLES; j++) field.fill(1, j * w + left, j * w + left + SAMPLES);
    }
  }
  for (let round = 0; round < ROUNDS; round++) {
    sumIntoColumns(field, turned, w, h);
    sumIntoColumns(turned, field, h, w);
  }
}

// ---------------------------------------------------------------- the loops

/** The segments of one outline: the grid edges and the points (x, y) of their two ends. */
const keys: number[] = [];
const points: number[] = [];

function enlist(segment: number): void {
  for (let end = 0; end < 2; end++) {
    const place = 2 * keys[2 * segment + end];
    waiting[waiting[place] < 0 ? place : place + 1] = segment;
  }
}

/** Takes a segment out of the lists; in the end they are all empty again. */
function take(segment: number): void {
  for (let end = 0; end < 2; end++) {
    const place = 2 * keys[2 * segment + end];
    if (waiting[place] === segment) waiting[place] = waiting[place + 1];
    waiting[place + 1] = -1;
  }
}

function joinLoops(area: OutlinePath): void {
  for (let segment = 0; 2 * segment < keys.length; segment++) {
    const start = keys[2 * segment];
    if (waiting[2 * start] !== segment && waiting[2 * start + 1] !== segment) continue;
    area.moveTo(points[4 * segment], points[4 * segment + 1]);
    let next = segment;
    let key = start;
    do {
      take(next);
      const end = keys[2 * next] === key ? 1 : 0;
      area.lineTo(points[4 * next + 2 * end], points[4 * next + 2 * end + 1]);
      key = keys[2 * next + end];
      next = waiting[2 * key];
    } while (key !== start && next >= 0);
    area.closePath();
  }
}

// ---------------------------------------------------------------- the outline

const corners = new Float64Array(4);

function addLine(path: OutlinePath, at: number, dx: number, dy: number): void {
  path.moveTo(points[at] + dx, points[at + 1] + dy);
  path.lineTo(points[at + 2] + dx, points[at + 3] + dy);
}

/** The rounded outline of the owned cells within an inclusive box; beyond it nothing is owned. */
export function territoryOutline<Path extends OutlinePath>(
  isOwned: (x: number, y: number) => boolean,
  x0: number,
  y0: number,
  x1: number,
  y1: number,
  newPath: () => Path,
): TerritoryOutline<Path> {
  const outline = { area: newPath(), litEdges: newPath(), shadeEdges: newPath() };
  const w = (x1 - x0 + 1) * SAMPLES + 2;
  const h = (y1 - y0 + 1) * SAMPLES + 2;
  makeRoom(w * h);
  fillField(isOwned, x0, y0, w, h);
  keys.length = points.length = 0;
  const step = GRID.cell / SAMPLES;
  for (let j = 0; j < h - 1; j++) {
    for (let i = 0; i < w - 1; i++) {
      const at = j * w + i;
      const topLeft = (corners[0] = field[at]);
      const topRight = (corners[1] = field[at + 1]);
      const bottomRight = (corners[2] = field[at + w + 1]);
      const bottomLeft = (corners[3] = field[at + w]);
      let kind = squareCase(LEVEL, corners);
      if (kind === 0 || kind === 15) continue;
      const isSaddle = kind === 5 || kind === 10;
      if (isSaddle && topLeft + topRight + bottomRight + bottomLeft < 4 * LEVEL) kind = 15 - kind;

      // The way into the territory.
      let nx = topRight + bottomRight - topLeft - bottomLeft;
      let ny = bottomLeft + bottomRight - topLeft - topRight;
      const length = Math.sqrt(nx * nx + ny * ny) || 1;
      nx /= length;
      ny /= length;
      const facing = (nx + ny) * Math.SQRT1_2;

      const edgeKeys = [2 * at, 2 * (at + 1) + 1, 2 * (at + w), 2 * at + 1];
      const segments = SQUARE_SEGMENTS[kind];
      for (let k = 0; k < segments.length; k += 2) {
        for (const edge of [segments[k], segments[k + 1]]) {
          keys.push(edgeKeys[edge]);
          points.push(
            x0 * GRID.cell + (i - 0.5 + crossingX(edge, LEVEL, corners)) * step,
            y0 * GRID.cell + (j - 0.5 + crossingY(edge, LEVEL, corners)) * step,
          );
        }
        const segment = keys.length / 2 - 1;
        enlist(segment);
        if (facing > FACING) addLine(outline.litEdges, 4 * segment, BEVEL * nx, BEVEL * ny);
        else if (facing < -FACING) addLine(outline.shadeEdges, 4 * segment, BEVEL * nx, BEVEL * ny);
      }
    }
  }
  joinLoops(outline.area);
  return outline;
}
