/*
 * Drives the play steps by hand, without a page or real time, and records what they announce. The
 * first test follows one match through a pausable count-in that adds up frame times. The second
 * replaces this with a shared clock, from which the count-in is worked out in each frame.
 */
import { expect, test, vi } from "vitest";
import { defaultSave } from "../../data/player/save";
import { eliminateEntity } from "../../sim/eliminate";
import { steerFree } from "../../sim/steering";
import { createPlaySteps } from "./playSteps";
import { quickGame } from "./quick";
import { soloPlay } from "./solo";

test("cover, count-in, play, one end", () => {
  const play = soloPlay(quickGame(), defaultSave());
  const { match } = play;
  const player = match.entities[0];
  const seen: unknown[] = [];
  const end = vi.fn();
  const { step, check } = createPlaySteps(play, true, {
    uncover: () => seen.push("picture"),
    countIn: (value) => seen.push(value),
    end,
  });
  // The 0.01 absorbs rounding in the summed time, so `run(2)` makes 40 steps and not 41.
  const run = (seconds: number, steady = true): void => {
    for (let time = 0; time < seconds - 0.01; time += 0.05) {
      step(0.05, steady);
      check();
    }
  };

  run(2, false);
  expect(seen).toEqual([]);
  run(1.5);
  expect(seen).toEqual(["picture", 3, 2]);
  // The leave question holds the count.
  match.paused = true;
  run(5);
  match.paused = false;
  expect(seen).toHaveLength(3);

  // About 1.5 seconds of the count are left here. The next 1.4 stop just short of GO, and 0.2 more
  // pass it.
  steerFree(player, { x: 0, y: 1 });
  expect(player.heading).toBeCloseTo(Math.PI / 2);
  run(1.4);
  expect(match.time).toBe(0);
  run(0.2);
  expect(match.time).toBeGreaterThan(0);
  expect(player.heading).toBeCloseTo(Math.PI / 2);
  run(1);
  expect(seen).toEqual(["picture", 3, 2, 1, 0, null]);

  player.protect = 0;
  eliminateEntity(match, player, false, null);
  // Ten more checks follow the fall, but `end` may be called just once.
  run(0.5);
  expect(end).toHaveBeenCalledTimes(1);
});

test.each([
  ["in time counts with the others", -4, 0, [3, 2, 1, 0], 0],
  ["late still gets a second to aim", 6, 0, [1, 0], 7],
  ["with a clock that is put right at once counts with the others", -4, 3600, [1, 3, 2, 1, 0], 0],
])("who comes to a common start %s", (_name, arrival, ahead, counts, go) => {
  let now = arrival;
  const play = {
    ...soloPlay(quickGame(), defaultSave()),
    // The clock is wrong by `ahead` until `now` moves for the first time. With 3600 the first
    // frame takes the player for late and shows 1. The next frame lowers the delay to 0, and the
    // count goes on from 3.
    clock: () => (now === arrival ? now + ahead : now),
  };
  const seen: unknown[] = [];
  const { step } = createPlaySteps(play, true, {
    uncover() {},
    countIn: (value) => seen.push(value),
    end() {},
  });
  // Slow frames, of which the match counts only a part.
  for (step(0.05, true); play.match.time === 0; step(0.05, true)) now += 0.25;
  expect([seen, now]).toEqual([counts, go]);
});
