/*
 * Paints props onto a recording context and checks the colours it collected, so each branch is
 * proven by a colour that appears or stays absent. The bare imports matter, since loading those
 * modules is what registers the props looked up here.
 */
import { expect, test } from "vitest";
import { propRegistry } from "../kit";
import { recorder } from "../testRecorder";
import "./graveyard";
import "./hauntedCarnival";

function colorsOf(id: string, hue: number, worldId = "summer"): Set<unknown> {
  const { ctx, colors } = recorder();
  propRegistry.art.get(id)!(ctx, hue, worldId, "body");
  return colors;
}

test("the crooked tree blossoms in the cemetery only", () => {
  const blossom = "#a066ff";
  expect(colorsOf("crookedtree", 0.5, "cemetery").has(blossom)).toBe(true);
  expect(colorsOf("crookedtree", 0.5, "dragon").has(blossom)).toBe(false);
});

test.each([
  [0.25, true],
  [0.5, false],
  [0.75, false],
])("a carnival pumpkin of hue %d has a lit face: %s, and only then a glow", (hue, isLit) => {
  const { ctx, colors } = recorder();
  // This second recorder sees just the overlay, so one colour in it already means a glow was
  // drawn.
  propRegistry.live.get("carnivalpumpkin")!(ctx, { type: "", x: 0, y: 0, s: 1, p: 0, hue }, 1);
  expect([colorsOf("carnivalpumpkin", hue).has("#ffe08a"), colors.size > 0]).toEqual([isLit, isLit]);
});
