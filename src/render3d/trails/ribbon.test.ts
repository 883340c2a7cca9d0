/*
 * Checks the ribbon by reading the strip back out of the geometry that layRibbon filled. Pairs of
 * vertices become middles and widths, which are compared with points worked out by hand. The table
 * covers the stub and the head on short trails, and the last test reuses one geometry for a short,
 * a long and again a short trail.
 */
import { BufferGeometry, Vector3 } from "three";
import { expect, test } from "vitest";
import { GRID } from "../../core/tuning";
import { HALF_WIDTH, layRibbon } from "./ribbon";

/** The middle and the width of the drawn strip at each of its points. */
function sections(geometry: BufferGeometry): number[][] {
  const position = geometry.getAttribute("position");
  // Each stretch between two points takes six indices, so 12 drawn indices mean three sections.
  // The buffers themselves are larger than the part in use.
  return Array.from({ length: geometry.drawRange.count / 6 + 1 }, (_, i) => {
    const a = new Vector3().fromBufferAttribute(position, 2 * i);
    const b = new Vector3().fromBufferAttribute(position, 2 * i + 1);
    return [(a.x + b.x) / 2, (a.z + b.z) / 2, a.distanceTo(b)].map((value) => Number(value.toFixed(3)));
  });
}

const cell = (x: number, y: number): number => y * GRID.w + x;

// biome-ignore format: a case on each line
test.each([
  ["one cell, too short for a stub", [], { x: 4.7, y: 2.5 }, [[4.5, 2.5], [4.7, 2.5]], 0.2],
  ["one cell and a stub", [], { x: 4.5, y: 3 }, [[4.5, 1.75], [4.5, 2.5], [4.5, 3]], 1.25],
  ["a stub that ignores a first tiny step", [4, 2, 4, 2.1], { x: 4, y: 1 }, [[4, 2.75], [4, 2], [4, 2.1], [4, 1]], 1.95],
  ["a head on the last point", [4, 2, 5, 2], { x: 5, y: 2 }, [[3.25, 2], [4, 2], [5, 2], [5, 2]], 1.75],
])("%s", (_name, trailPts, head, middles, length) => {
  const geometry = new BufferGeometry();
  expect(layRibbon(geometry, { trail: [cell(4, 2)], trailPts }, head)).toBeCloseTo(length);
  expect(sections(geometry)).toEqual(middles.map((middle) => [...middle, 2 * HALF_WIDTH]));
});

test("a ribbon outgrows its buffers, stays within its bounds, and leaves nothing behind for a shorter one", () => {
  const geometry = new BufferGeometry();
  const short = () => layRibbon(geometry, { trail: [cell(4, 2)], trailPts: [] }, { x: 5.5, y: 2.5 });
  short();
  const before = sections(geometry);

  const trailPts = Array.from({ length: 600 }, (_, i) => [10 + i / 10, 20]).flat();
  // The points run from x = 10 to 69.9 and the head stands at 70: 60 cells, and 0.75 more for the
  // stub. The trail's single cell is ignored because there are smoothed points.
  expect(layRibbon(geometry, { trail: [0], trailPts }, { x: 70, y: 20 })).toBeCloseTo(60.75);
  expect(sections(geometry).at(-1)).toEqual([70, 20, 2 * HALF_WIDTH]);
  expect(geometry.getIndex()!.count).toBeGreaterThanOrEqual(geometry.drawRange.count);
  // The two ends of the strip, taken at its edge: 9.25 is where the stub begins.
  for (const x of [9.25, 70]) {
    expect(geometry.boundingSphere!.containsPoint(new Vector3(x, 0.52, 20 + HALF_WIDTH))).toBe(true);
  }

  // The shared line and the grown buffers still hold the long trail, and none of it may show.
  short();
  expect(sections(geometry)).toEqual(before);
});
