/*
 * Pins the maps that turn a head to worked numbers, and to properties they must keep: a slide that
 * is complete by the last two steps, even spacing for eyes on top, and an inverse lookup.
 */
import { expect, test } from "vitest";
import { speciesRig } from "../speciesRig";
import { frontTurnWarp, turnWarpMap, warpAt, warpSourceAt } from "./headWarp";

const kid = speciesRig("kid");
const rounded = (values: readonly number[]): number[] => values.map((value) => Number(value.toFixed(3)));

test("half a turn slides the face and crowds its far side", () => {
  const { dx, sx, ball } = frontTurnWarp(kid, 6);
  expect(rounded([dx, sx])).toEqual([3.373, 0.886]);
  // Read as pairs of source and destination: the centre 0 goes to 3.373, the near edge 14.5 stays
  // put, and 43.5 folds back to 14.5 + 29 * 0.5 * 0.5 = 21.75.
  expect(rounded(ball)).toEqual([-43.5, -28.824, 0, 3.373, 7.975, 10.44, 14.5, 14.5, 43.5, 21.75]);
  expect(rounded([warpAt(ball, -5.8), warpAt(ball, 5.8)])).toEqual([-0.92, 8.513]);
});

test("the last two steps differ only in what hangs over the edge", () => {
  const [eleven, twelve] = [frontTurnWarp(kid, 11), frontTurnWarp(kid, 12)];
  expect(eleven.ball.slice(0, -1)).toEqual(twelve.ball.slice(0, -1));
  expect(rounded([eleven.ball.at(-1)!, twelve.ball.at(-1)!])).toEqual([14.701, 14.5]);
});

test("eyes on top of the head keep their places on it", () => {
  const { ball } = frontTurnWarp(speciesRig("frog"), 9);
  const [left, middle, right] = [-7.4, 0, 7.4].map((x) => warpAt(ball, x));
  expect(right - middle).toBeCloseTo(middle - left);
});

test("the source of a warped point is the point itself, and none lies beyond the fold", () => {
  for (const map of [turnWarpMap(14.5, 0.7, "skin"), turnWarpMap(14.5, 0.7, "ball")]) {
    for (const x of [-60, -14.5, -6, 0, 5, 13, 30]) expect(warpSourceAt(map, warpAt(map, x))).toBeCloseTo(x);
    // Here the map ends at 14.5 + 29 * 0.3 * 0.3 = 17.11, so nothing lands on 43.5.
    expect(warpSourceAt(map, 43.5)).toBeNull();
  }
});
