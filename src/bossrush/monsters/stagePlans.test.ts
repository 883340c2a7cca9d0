/*
 * Checks that a table with one spoilt stage 10 plan, or without stage 7, is refused with a message
 * naming the fault.
 */
import { expect, test } from "vitest";
import { checkStagePlans, STAGE_PLANS, type StagePlan } from "./stagePlans";

test.each<[Partial<StagePlan>, string]>([
  [{ monsters: [{ kind: "splotch", count: 33 }] }, "stage 10 asks for 33 monsters, over the 32 ceiling."],
  [{ championShot: undefined }, "stage 10 has a champion but no championShot."],
  [{ speed: 6.2 }, "stage 10: a wraith chases at 9.63 cells/s, and a player runs at 10."],
])("a plan with %j is refused", (edit, message) => {
  // The edit is spread last, so an undefined championShot replaces the real one; toThrow needs
  // only part of the message.
  expect(() => checkStagePlans({ ...STAGE_PLANS, 10: { ...STAGE_PLANS[10], ...edit } })).toThrow(message);
});

test("every stage of the server needs a plan", () => {
  const { 7: _, ...others } = STAGE_PLANS;
  expect(() => checkStagePlans(others)).toThrow("no plan for stage 7");
});
