import { expect, test } from "vitest";
import { defaultSave } from "../../data/save";
import { playKind, playSessionKey } from "./kinds";

test.each([
  [{}, "play:auto", "play:summer"],
  [{ stage: 2.7 }, "play:2.7", "play:magic"],
  [{ stage: 30 }, "play:30", "play:chocolate"],
  [{ level: "s2" }, "local:s2:::", "level:s2"],
  [{ level: "s2", spawnSeed: 5, slot: 0 }, "local:s2::5:0", "level:s2"],
  [{ level: "constructor" }, "local:constructor:::", "quick:island"],
  [{ seed: 0 }, "local::0::", "quick:island"],
])("the address %o is the session %s and plays %s", (search, key, recordKey) => {
  expect(playSessionKey(search)).toBe(key);
  expect(playKind(search).recordKey).toBe(recordKey);
});

test("an address may ask for half a slot and no bots", () => {
  const match = playKind({ level: "s2", slot: 1.5, bots: 0 }).build(defaultSave());
  expect(match.entities).toHaveLength(2);
  expect(match.timeLeft).toBe(Infinity);
});
