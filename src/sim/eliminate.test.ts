/*
 * Checks that the debug flag spares the local player only while `state.io` is unset: the first
 * call merely clears the trail, the second one kills.
 */
import { expect, test, vi } from "vitest";
import { eliminateEntity } from "./eliminate";
import { silentHooks } from "./lab/headless";
import { testBoard } from "./lab/testBoard";

// Forces on the flag that `eliminateEntity` imports.
vi.mock("../core/frameProbe", () => ({ debugImmortal: true }));

test("a developer's immortality ends where others play along", () => {
  const state = testBoard(["0aa.1"]);
  const [player] = state.entities;
  eliminateEntity(state, player, false, null);
  expect(player).toMatchObject({ alive: true, trail: [] });
  state.io = silentHooks();
  eliminateEntity(state, player, false, null);
  expect(player.alive).toBe(false);
});
