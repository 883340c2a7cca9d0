/*
 * Checks the functions of lands.ts without a page: the stage, state and holder of each land, the
 * choice of the busiest one, and the places of the hexagons.
 */
import { expect, onTestFinished, test } from "vitest";
import { childSafeName, setDisplayNameMapper } from "../../../data/names/names";
import { translate } from "../../../i18n/translate";
import { busiestLand, campaignLands, placeLands } from "./lands";

/**
 * The unknown world is one of the two cleared stages, so "ice" at index 2 is the next one.
 */
const campaign = {
  worlds: ["summer", "unknown", "ice", "volcano", "candy"],
  max_cleared: 2,
  winners: { summer: { name: "Ana", me: true }, ice: { name: "call me 555", me: false } },
};

test("an unknown world keeps its stage, and a child reads no typed name", () => {
  setDisplayNameMapper(childSafeName);
  // The mapper outlives the test, so it is removed even if an expectation fails.
  onTestFinished(() => setDisplayNameMapper(null));
  const lands = campaignLands(campaign, {}, translate);
  expect(lands.map(({ stage, state }) => `${stage} ${state}`)).toEqual([
    "1 won",
    "3 next",
    "4 locked",
    "5 locked",
  ]);
  expect(lands[0].holder?.name).toBe("You");
  expect(lands[1].holder?.name).not.toContain("555");
});

test.each([
  [{}, "summer"],
  [{ summer: 3, ice: 3 }, "summer"],
  [{ summer: 3, ice: 4, candy: 9 }, "ice"],
])("with the players %o the busiest open land is %s", (live, id) => {
  // In the last row "candy" has 9 players but is locked, so "ice" wins with 4.
  expect(busiestLand(campaignLands(campaign, live, translate))?.id).toBe(id);
});

test("lands snake upward from the bottom right, each beside the one before", () => {
  const { aspect, boxes } = placeLands(21);
  expect(aspect).toBeCloseTo(4.82 / 5.8);
  expect(boxes[0].left).toBeCloseTo(75.9, 1);
  expect(boxes[0].top + boxes[0].height).toBeCloseTo(97.2, 1);
  // slice(1) shifts the indexes, so boxes[index] is the land before. Dividing by `aspect` turns
  // percent of the height into percent of the width.
  for (const [index, { left, top, width }] of boxes.slice(1).entries()) {
    expect(Math.hypot(left - boxes[index].left, (top - boxes[index].top) / aspect)).toBeCloseTo(width);
  }
});
