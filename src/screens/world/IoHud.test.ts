/*
 * Checks the count of rivals near the player on a one-row board, with one entity set up for each
 * reason to be left out.
 */
import { expect, test } from "vitest";
import { standAt, testBoard } from "../../sim/lab/testBoard";
import { rivalsNearby } from "./IoHud";

test("only living players of another side are rivals nearby", () => {
  const { entities } = testBoard([".".repeat(30)], 6);
  const [player, mate, , fallen, gone, far] = entities;
  for (const entity of entities) {
    entity.team = entity === player || entity === mate ? "blue" : "red";
    standAt(entity, entity === far ? 14 : entity.id, 0);
  }
  fallen.alive = false;
  gone.departed = true;
  expect(rivalsNearby({ entities })).toBe(1);

  // Where there are no teams, everybody is a rival.
  for (const entity of entities) entity.team = undefined;
  // Without teams the mate counts beside the unnamed third entity; the other three stay out.
  expect(rivalsNearby({ entities })).toBe(2);
});
