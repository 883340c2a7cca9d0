/*
 * Lets two players on a four-player board fall, one after the other, and checks that the camera
 * moves on only when the fall it shows has run its full time.
 */
import { expect, test } from "vitest";
import { DEATH_SECONDS } from "../../../core/tuning";
import { eliminateEntity } from "../../../sim/eliminate";
import { testBoard } from "../../../sim/lab/testBoard";
import { stepMatch } from "../../../sim/match";
import { keepWatching } from "./spectate";

test("a spectator sees each fall to its end, the own one first", () => {
  const match = testBoard(["0.1.2.3"], 4);
  match.entities.forEach((entity) => {
    entity.speed = 0;
  });
  /** Whom the camera follows just before the end of a fall, and after it. */
  const views = (id: number): (number | null)[] => {
    eliminateEntity(match, match.entities[id], false, null);
    // The steps add up to DEATH_SECONDS + 0.1, so the second look comes just after the fall has
    // ended.
    return [DEATH_SECONDS - 0.1, 0.2].map((seconds) => {
      stepMatch(match, seconds);
      keepWatching(match);
      return match.spectateId;
    });
  };
  expect([views(0), views(1)]).toEqual([
    [null, 1],
    [1, 2],
  ]);
});
