import { expect, test } from "vitest";
import { createReferee } from "./referee";
import { type TestPlayer, testRound } from "./testRound";

const SURE = { inDoubt: false, everybodySeen: true };
const player = (uid: string, more: Partial<TestPlayer> = {}): TestPlayer => ({ uid, cells: 9, ...more });
const SURVIVOR = [player("a"), player("b", { alive: false })];
const blue = { team: "blue" };

test.each<[string, TestPlayer[], Partial<typeof SURE>, number, boolean]>([
  ["two are alive", [player("a"), player("b")], {}, 60, false],
  ["one is left", SURVIVOR, {}, 3.1, true],
  ["nobody is left", [player("a", { alive: false })], {}, 60, true],
  ["one is left in the first three seconds", SURVIVOR, {}, 3, false],
  ["one is left, and somebody's line has broken", SURVIVOR, { inDoubt: true }, 60, false],
  ["one is alone while the others load", [player("a")], { everybodySeen: false }, 11.9, false],
  ["one is alone and the others never came", [player("a")], { everybodySeen: false }, 12, true],
  ["one team is left", [player("a", blue), player("b", blue), player("c", { alive: false })], {}, 60, true],
  ["two teams are left", [player("a", blue), player("b", blue), player("c", { team: "red" })], {}, 60, false],
])("a battle in which %s", (_name, players, hearsay, seconds, decided) => {
  const match = testRound(players);
  createReferee(match, { ...SURE, ...hearsay })(seconds);
  expect(match.over).toBe(decided);
});

test("a box rush lasts its time, and its result waits for the last news", () => {
  const match = Object.assign(testRound(SURVIVOR), { boxRush: true, timeLeft: 0.1 });
  const referee = createReferee(match, SURE);
  expect([referee(299.9), match.over]).toEqual([false, false]);
  match.timeLeft = 0;
  expect([referee(300), match.over]).toEqual([false, true]);
  expect(referee(301)).toBe(true);
});
