/*
 * Checks that cells survive the way through runs and back, that malformed runs are cut down or
 * skipped, and that the one-pass functions agree with the one for a single entity.
 */
import { expect, test } from "vitest";
import { setGridSize } from "../../core/tuning";
import { testBoard } from "../lab/testBoard";
import {
  decodeRuns,
  encodeOwnedRuns,
  encodeRuns,
  encodeTerritories,
  landBoxes,
  positionStamp,
} from "./codec";

// A repeated cell begins a new run, as 5 doesn't follow 5. The last case needs a numeric sort: as
// text, 100 would come before 9.
test.each([
  [
    [7, 3, 4, 5],
    [3, 3, 7, 1],
  ],
  [[], []],
  [
    [5, 5, 6],
    [5, 1, 5, 2],
  ],
  [
    [10, 9, 100],
    [9, 2, 100, 1],
  ],
])("cells %j travel as %j", (cells, runs) => {
  expect(encodeRuns(cells)).toEqual(runs);
  expect(decodeRuns(runs)).toEqual([...cells].sort((a, b) => a - b));
});

test("runs from a peer never ask for more than the grid has", () => {
  // 100 cells, so 99 is the last one that a run can reach.
  setGridSize(10);
  const cases: [number[], number[]][] = [
    [
      [3, 3, 9],
      [3, 4, 5],
    ],
    [[4, 0, 5, -2], []],
    [
      [-2, 4, 98, 1e12],
      [0, 1, 98, 99],
    ],
    [[0.5, 3, 4, 1.5, NaN, 2, 2, Infinity, 6, 1], [6]],
    [["7" as unknown as number, 2, 8, null as unknown as number], []],
  ];
  for (const [runs, cells] of cases) expect(decodeRuns(runs)).toEqual(cells);
  // A thousand runs of 60 cells: the first takes 60, the second is cut to the 40 left, and the
  // rest are not visited.
  const greedy = Array.from({ length: 2000 }, (_, i) => (i % 2 === 0 ? 40 : 60));
  expect(decodeRuns(greedy)).toHaveLength(100);
});

test("everybody's land in one pass", () => {
  const state = testBoard(["00.1", "1..1", "~..0"], 3);
  const runs = encodeTerritories(state);
  // Cells 3 and 4 form one run across the end of a row.
  expect(runs).toEqual([[0, 2, 11, 1], [3, 2, 7, 1], []]);
  expect(state.entities.map((entity) => encodeOwnedRuns(state, entity))).toEqual(runs);
  expect(landBoxes(state)).toEqual([{ x0: 0, y0: 0, x1: 3, y1: 2 }, { x0: 0, y0: 0, x1: 3, y1: 1 }, null]);
});

test("a stamp is rounded to thousandths", () => {
  const state = testBoard(["0000"]);
  state.time = 12.34567;
  state.entities[0].t = 0.12345;
  // The x is 0.5 + 0.12345, rounded to 0.623.
  expect(positionStamp(state, state.entities[0])).toEqual([0.623, 0.5, 12.346]);
});
