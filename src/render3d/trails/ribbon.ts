/** The strip that lies along a trail. */
import { BufferAttribute, type BufferGeometry, DynamicDrawUsage, Sphere } from "three";
import { GRID } from "../../core/tuning";
import type { MatchEntity, Point } from "../../sim/types";
import { uploadFirst } from "../buffers";
import { LAND_TOP } from "../space";

/** In cells. */
export const HALF_WIDTH = 0.36;
/** Cells by which a ribbon reaches back into the land that its trail left. */
export const STUB = 0.75;
/** A point nearer to the first one than this says nothing about the way the trail set out. */
const SETTING_OUT = 0.3;
const HEIGHT = LAND_TOP + 0.02;

/** The line in work, in cells: x0, y0, x1, y1 and so on. Point 0 is kept for the stub. */
let line = new Float64Array(512);

/** Writes the trail and its head from point 1 on; returns the number of the head. */
function traceLine({ trail, trailPts }: Pick<MatchEntity, "trail" | "trailPts">, head: Point): number {
  const isSmoothed = trailPts.length >= 4;
  const last = 1 + (isSmoothed ? trailPts.length / 2 : trail.length);
  if (line.length < 2 * (last + 1)) line = new Float64Array(4 * last);
  if (isSmoothed) line.set(trailPts, 2);
  else {
    for (let i = 0; i < trail.length; i++) {
      line[2 * i + 2] = (trail[i] % GRID.w) + 0.5;
      line[2 * i + 3] = Math.floor(trail[i] / GRID.w) + 0.5;
    }
  }
  line[2 * last] = head.x;
  line[2 * last + 1] = head.y;
  return last;
}

/** Writes point 0; false while the trail has no direction yet. */
function addStub(last: number): boolean {
  for (let i = 2; i <= last; i++) {
    const dx = line[2 * i] - line[2];
    const dy = line[2 * i + 1] - line[3];
    const distance = Math.sqrt(dx * dx + dy * dy);
    if (distance <= SETTING_OUT) continue;
    line[0] = line[2] - (STUB * dx) / distance;
    line[1] = line[3] - (STUB * dy) / distance;
    return true;
  }
  return false;
}

function makeRoom(geometry: BufferGeometry, points: number): void {
  if (geometry.hasAttribute("uv") && geometry.getAttribute("uv").count >= 2 * points) return;
  const capacity = Math.max(2 * points, 64);
  const vertices = (size: number) =>
    new BufferAttribute(new Float32Array(2 * capacity * size), size).setUsage(DynamicDrawUsage);
  const triangles: number[] = [];
  for (let v = 0; v < 2 * (capacity - 1); v += 2) triangles.push(v, v + 1, v + 2, v + 1, v + 3, v + 2);
  // Buffers that are only replaced would stay on the GPU.
  geometry.dispose();
  geometry.setIndex(triangles).setAttribute("position", vertices(3)).setAttribute("uv", vertices(2));
}

/**
 * Lays the strip from the stub through the trail to `head`, and returns its length in cells. Texture coordinates:
 * u runs across from 0 to 1, v along it in cells.
 */
export function layRibbon(
  geometry: BufferGeometry,
  entity: Pick<MatchEntity, "trail" | "trailPts">,
  head: Point,
): number {
  const last = traceLine(entity, head);
  const first = addStub(last) ? 0 : 1;
  const points = last - first + 1;
  makeRoom(geometry, points);
  const position = geometry.getAttribute("position") as BufferAttribute;
  const uv = geometry.getAttribute("uv") as BufferAttribute;

  let length = 0;
  let left = head.x;
  let right = head.x;
  let top = head.y;
  let bottom = head.y;
  let acrossX = 0;
  let acrossZ = 0;
  for (let i = first, vertex = 0; i <= last; i++, vertex += 2) {
    const x = line[2 * i];
    const z = line[2 * i + 1];
    const before = 2 * Math.max(first, i - 1);
    const after = 2 * Math.min(last, i + 1);
    const alongX = line[after] - line[before];
    const alongZ = line[after + 1] - line[before + 1];
    const span = Math.sqrt(alongX * alongX + alongZ * alongZ);
    // A head that stands on the last point keeps the direction, or the ribbon would end in a spike.
    if (span > 1e-6) {
      acrossX = (-HALF_WIDTH * alongZ) / span;
      acrossZ = (HALF_WIDTH * alongX) / span;
    }
    length += Math.sqrt((x - line[before]) ** 2 + (z - line[before + 1]) ** 2);
    position.setXYZ(vertex, x + acrossX, HEIGHT, z + acrossZ);
    position.setXYZ(vertex + 1, x - acrossX, HEIGHT, z - acrossZ);
    uv.setXY(vertex, 0, length);
    uv.setXY(vertex + 1, 1, length);
    left = Math.min(left, x);
    right = Math.max(right, x);
    top = Math.min(top, z);
    bottom = Math.max(bottom, z);
  }

  uploadFirst(position, 2 * points);
  uploadFirst(uv, 2 * points);
  geometry.setDrawRange(0, 6 * (points - 1));
  const bounds = (geometry.boundingSphere ??= new Sphere());
  bounds.center.set((left + right) / 2, HEIGHT, (top + bottom) / 2);
  bounds.radius = Math.hypot(right - left, bottom - top) / 2 + HALF_WIDTH + 0.01;
  return length;
}
