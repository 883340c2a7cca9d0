/*
 * Draws small maps of cells through `territoryOutline` and checks the paths that come back.
 * `outline` turns rows of text into an ownership test, and `Loops` stands in for a canvas path by
 * recording the points. `measure` then reduces a loop to its size in cells.
 */
import { expect, test } from "vitest";
import { type OutlinePath, territoryOutline } from "./territoryOutline";

/** Keeps the loops that are drawn into it. */
class Loops implements OutlinePath {
  readonly loops: [x: number, y: number][][] = [];
  moveTo(x: number, y: number) {
    this.loops.push([[x, y]]);
  }
  lineTo(x: number, y: number) {
    this.loops.at(-1)!.push([x, y]);
  }
  /**
   * Adds no point, so a recorded loop ends at its start only if the last `lineTo` went there.
   */
  closePath() {}
}

/** Outlines the cells marked "#", the first one at (3, 5). */
function outline(...rows: string[]) {
  const isOwned = (x: number, y: number) => rows[y - 5]?.[x - 3] === "#";
  const width = Math.max(...rows.map((row) => row.length));
  // The inclusive box leaves one unowned cell on each side: for a single "#", x runs from 2 to 4
  // around cell 3.
  return territoryOutline(isOwned, 2, 4, 3 + width, 5 + rows.length, () => new Loops());
}

/** Width, height and area of a loop in cells. */
function measure(loop: [x: number, y: number][]): [number, number, number] {
  const spread = (axis: 0 | 1) => {
    const values = loop.map((point) => point[axis] / 20);
    return Math.max(...values) - Math.min(...values);
  };
  let doubled = 0;
  loop.forEach(([x, y], i) => {
    const [nextX, nextY] = loop[(i + 1) % loop.length];
    doubled += x * nextY - nextX * y;
  });
  // `doubled` is twice the area in square pixels, its sign set by the loop's direction; 800 is 2 *
  // 20 * 20, for cells of 20 pixels.
  return [spread(0), spread(1), Math.abs(doubled) / 800];
}

test.each([
  ["a lone cell", ["#"]],
  ["two cells that touch at a corner", ["#.", ".#"]],
])("%s is too thin to show", (_name, rows) => {
  // A lone cell's smoothed samples peak at 203 * 203 = 41209, and the diagonal pair's at 49349,
  // both under the level of 58824.5.
  expect(outline(...rows).area.loops).toEqual([]);
});

test("thin land is thinned further, wide land keeps its size with round corners", () => {
  // A second cell lifts the peak to 313 * 203 = 63539, just over the level, so a small oval
  // remains.
  const [oval] = outline("##").area.loops.map(measure);
  expect(oval[2]).toBeGreaterThan(0.05);
  expect(oval[2]).toBeLessThan(0.5);

  const [line] = outline("##########").area.loops.map(measure);
  expect(line[1]).toBeCloseTo(0.8, 1);

  const [w, h, size] = outline("#####", "#####", "#####", "#####", "#####").area.loops.map(measure)[0];
  expect([w, h]).toEqual([expect.closeTo(5, 1), expect.closeTo(5, 1)]);
  expect(size).toBeLessThan(25);
  expect(size).toBeGreaterThan(23.5);
});

test("a hole is a loop of its own, and loops end where they began", () => {
  const { loops } = outline("#######", "#######", "##...##", "##...##", "##...##", "#######", "#######").area;
  const sizes = loops.map((loop) => Math.round(measure(loop)[2]));
  // The outer loop comes first because the scan from the top meets its edge first; rounding takes
  // about one cell from 49 and from 9.
  expect(sizes).toEqual([48, 8]);
  for (const loop of loops) expect(loop.at(-1)).toEqual(loop[0].map((value) => expect.closeTo(value, 6)));
});

test("blocks that touch at a corner are joined there, every time alike", () => {
  const rows = ["###...", "###...", "###...", "...###", "...###", "...###"];
  const { loops } = outline(...rows).area;
  // The four samples around the shared corner add up to exactly 4 * LEVEL, and the strict `<`
  // leaves the saddle's case unswapped on that tie.
  expect(loops.map((loop) => Math.round(measure(loop)[2]))).toEqual([16]);
  // The second call reuses the module's buffers, so it also shows that `waiting` was emptied.
  expect(outline(...rows).area.loops).toEqual(loops);
});

test("edges toward the top left are lit, those toward the bottom right lie in shade, both inside", () => {
  const { area, litEdges, shadeEdges } = outline("####", "####", "####", "####");
  const middle = (paths: Loops, axis: 0 | 1) => {
    const values = paths.loops.flat().map((point) => point[axis]);
    return values.reduce((sum, value) => sum + value, 0) / values.length / 20;
  };
  // The block spans 3..7 and 5..9.
  expect(middle(litEdges, 0)).toBeLessThan(4.5);
  expect(middle(litEdges, 1)).toBeLessThan(6.5);
  expect(middle(shadeEdges, 0)).toBeGreaterThan(5.5);
  expect(middle(shadeEdges, 1)).toBeGreaterThan(7.5);
  const left = (paths: Loops) => Math.min(...paths.loops.flat().map(([x]) => x));
  // Left edges are shifted straight inward by BEVEL, in world pixels and not in cells.
  expect(left(litEdges) - left(area)).toBeCloseTo(1.6, 1);
});
