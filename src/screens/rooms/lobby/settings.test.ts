/*
 * Checks which settings one step up or down in the number of computer players yields.
 */
import { expect, test } from "vitest";
import { testRoom } from "../../../online/rooms/testRows";
import { npcStepSettings } from "./settings";

// While computer players are off, a stored count of 5 is ignored: stepping up gives 2, stepping
// down null.
test.each([
  [{ npc_count: 6 }, 1, null],
  [{ npc_count: 2 }, -1, { npcEnabled: false, autoNpc: false }],
  [{ npc_count: 5, npc_enabled: false }, -1, null],
  [{ npc_count: 5, npc_enabled: false }, 1, { npcEnabled: true, npcCount: 2 }],
  [{ npc_count: 1 }, 1, { npcEnabled: true, npcCount: 2 }],
] as const)("computer players %o, step %i", (columns, step, settings) => {
  expect(npcStepSettings(testRoom(columns), step)).toEqual(settings);
});
