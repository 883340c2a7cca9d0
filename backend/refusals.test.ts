/*
 * Calls the public procedures that `anon` may run with extreme, odd and null values, and expects
 * no error text but the game's own. `rawTexts` reads the procedures and their parameter types from
 * the catalog, so a new procedure is covered without a change here. The tests differ in who calls:
 * a new player, the game's owner with a room and a run, and a deleted account.
 */
import { afterAll, beforeAll, expect, it } from "vitest";
import { type Player, startBackend, type TestBackend } from "./testing";

/** For each type of parameter: values at its ends. */
const ENDS: Record<string, unknown[]> = {
  integer: [2 ** 31 - 1, -(2 ** 31), 1],
  bigint: ["9223372036854775807", "-9223372036854775808", 1],
  "double precision": [1e308, -1e308, "NaN"],
  boolean: [true, false, true],
  text: ["x".repeat(3000), "", "summer"],
  "text[]": [[null], [], [["a"]]],
  jsonb: [{ s1: 1e308 }, [], "x"],
  uuid: Array(3).fill(crypto.randomUUID()),
  "timestamp with time zone": ["infinity", "-infinity", "now"],
};

let backend: TestBackend;
beforeAll(async () => {
  backend = await startBackend();
});
afterAll(() => backend.close());

/** What any procedure answers to such values, or to nulls, in other words than our own. `known` are ids that exist. */
async function rawTexts({ client }: Player, known: Record<string, string> = {}): Promise<string[]> {
  const procedures = await backend.sql<{ name: string; names: string[] | null; types: string[] }>(`
    select proname as name, proargnames as names, array(select unnest(proargtypes)::regtype::text) as types
    from pg_proc where pronamespace = 'public'::regnamespace and has_function_privilege('anon', oid, 'execute')`);
  const texts = new Set<string>();
  for (const { name, names, types } of procedures) {
    // `ENDS` holds three values for each type, so the fourth pass sends nulls; a known id is sent
    // in each pass. A parameter type that `ENDS` lacks throws here and needs an entry there. None
    // of its texts is "DELETE", so the calls don't delete their own caller.
    for (let end = 0; end < 4; end++) {
      const params = Object.fromEntries(
        types.map((type, i) => [names![i], known[names![i]] ?? ENDS[type][end] ?? null]),
      );
      const { error } = await client.rpc(name, params);
      // P0001 is the code of a plain `raise exception` in PL/pgSQL, and so marks a refusal in our
      // words.
      if (error && error.code !== "P0001") texts.add(`${name}: ${error.message}`);
    }
  }
  return [...texts];
}

it("refuses the ends of every type in our own words", async () => {
  expect(await rawTexts(await backend.player())).toEqual([]);
});

it("refuses them also in the player's own room and run, and from the owner of the game", async () => {
  const [player, guest] = [await backend.player(), await backend.player()];
  await backend.sql("insert into private.staff_roles values ($1, 'owner')", [player.id]);
  const made = await player.client
    .from("rooms")
    .insert({ code: "QM-4321", host_id: player.id, seed: 1 })
    .select()
    .single();
  const run = await player.call<{ id: string }>("boss_rush_create_run");
  await guest.call("boss_rush_join_run", { p_run_id: run.id });
  // Matched by parameter name, so that the calls reach a room, a run and a player that exist.
  const ids = { p_run_id: run.id, p_room_id: made.data.id, p_target_user_id: guest.id, p_user_id: guest.id };
  expect(await rawTexts(player, ids)).toEqual([]);
});

it("refuses a deleted account in our own words", async () => {
  const gone = await backend.player();
  await gone.call("delete_my_account", { p_confirm: "DELETE" });
  expect(await rawTexts(gone)).toEqual([]);
  const room = await gone.client.from("rooms").insert({ code: "QM-1234", host_id: gone.id, seed: 1 });
  expect(room.error?.message).toBe("Account not ready");
  // Tables outside `auth` that reference `auth.users` but lack the `need_account` trigger; a new
  // table of this kind has to get one.
  const unguarded = await backend.sql(`select conrelid::regclass as table from pg_constraint c
    where confrelid = 'auth.users'::regclass and connamespace <> 'auth'::regnamespace
      and not exists (select from pg_trigger where tgrelid = conrelid and tgname = 'need_account')`);
  expect(unguarded).toEqual([]);
});
