/*
 * Checks what an address turns into: its session key, the rules it plays by, the reports a map run
 * sends and the ids that make a round. The functions are called directly, without a page, and a
 * fake backend records the calls where reports matter.
 */
import type { User } from "@supabase/supabase-js";
import { expect, test } from "vitest";
import { accountStore } from "../../data/player/account";
import { useBackendStandIn } from "../../data/player/backendStandIn";
import { defaultSave } from "../../data/player/save";
import { playKind, playSessionKey, soloRules } from "./kinds";

// Seed 0 counts as given, so that address is a quick game and no map run. Every plain object
// inherits "constructor", which must not pass for a level. The key keeps a stage of 2.7 as
// written, although the map played is a whole one.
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
  expect(soloRules(search).recordKey).toBe(recordKey);
});

test("the board hears of the first map, and of those that one life has led to from there", async () => {
  const server = useBackendStandIn();
  server.signIn("ana");
  accountStore.set({ ...accountStore.get(), user: { id: "ana" } as User });
  server.procedures.one_chance_reach = () => ({ newBest: false, best: 3 });
  const first = soloRules({});
  const second = first.next!();
  const ofAddress = soloRules({ stage: 5 });
  // Six maps make four calls: the run that an address starts at stage 5 reports neither that map
  // nor the next, but playing again starts a run that counts.
  for (const map of [first, second, second.next!(), ofAddress, ofAddress.next!(), ofAddress.again()]) {
    await map.report?.();
  }
  expect(server.calls.map(({ name, params }) => [name, params.p_map])).toEqual([
    ["one_chance_start", undefined],
    ["one_chance_reach", 2],
    ["one_chance_reach", 3],
    ["one_chance_start", undefined],
  ]);
});

test("an address may ask for half a slot and no bots", () => {
  const match = soloRules({ level: "s2", slot: 1.5, bots: 0 }).build(defaultSave());
  // No bots become 1 and slot 1.5 becomes 1, so the player and one bot remain.
  expect(match.entities).toHaveLength(2);
  expect(match.timeLeft).toBe(Infinity);
});

test("only ids of the server's form name a round", () => {
  const id = "00000000-0000-4000-8000-000000000001";
  const home = (roomId: string, matchId: string) => playKind({ room: "QM-1234", roomId, matchId }).home;
  // A malformed id makes the address no round at all. It falls through to a quick game, whose home
  // is "/".
  expect([home(id, id), home(`${id},x`, id), home(id, "../a")]).toEqual(["/online", "/", "/"]);
});
