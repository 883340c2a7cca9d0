/** The local server on a machine whose clock was wrong for a while. */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, it, vi } from "vitest";
import { type RunningServer, startServer } from "./server/main";

const DAY = 86_400_000;
/** Each test starts the server anew several times. */
vi.setConfig({ testTimeout: 300_000 });

/**
 * The directory outlives the restarts and is shared by the tests, so rows written under one clock
 * are found again under the next.
 */
let dataDir: string;
let server: RunningServer;
beforeAll(async () => {
  dataDir = await mkdtemp(join(tmpdir(), "quillmoor-clock-"));
});
afterAll(async () => {
  await server.close();
  await rm(dataDir, { recursive: true, force: true });
});

/** Starts the server again with a clock that is so many ms ahead of the true time. The database's thread has its own. */
async function restart(ahead: number): Promise<void> {
  // The old server has to let go of the data directory before another opens it. On the first call
  // there is none yet.
  await server?.close();
  // A negative value works too, as "+ -5" is valid JavaScript. Only the started thread is changed;
  // the test's own `Date` keeps the true time.
  const code = `const { now } = Date; Date.now = () => now() + ${ahead}`;
  // The option is set only while the server starts. The code is encoded because spaces would split
  // it into several options.
  vi.stubEnv("NODE_OPTIONS", `--import=data:text/javascript,${encodeURIComponent(code)}`);
  server = await startServer({ dataDir });
  vi.unstubAllEnvs();
}

async function player(name: string): Promise<string> {
  const [{ id }] = await server.db.query<{ id: string }>(
    "insert into auth.users (email, password) values ($1 || '@test.example', '') returning id",
    [name],
  );
  await server.db.query("insert into public.profiles (id, username) values ($1, $2)", [id, name]);
  return id;
}

async function call<T = Record<string, never>>(sub: string, procedure: string): Promise<T> {
  // The expiry is in seconds and lies so far ahead that the claims also hold with the clock 400
  // days fast.
  const claims = { role: "authenticated", sub, exp: 4e9 } as const;
  const [{ reply }] = await server.db.as<{ reply: T }>(
    claims,
    `select to_json(public.${procedure}) as reply`,
    [],
  );
  return reply;
}

/** Columns with a time that is long to come. */
async function timesAhead(): Promise<string[]> {
  // Looks the columns up in the catalog, so new tables are covered as well. `%I` quotes the names,
  // which are then put straight into the next query.
  const columns = await server.db.query<{ place: string; name: string }>(
    `select format('%I.%I', table_schema, table_name) as place, column_name as name
      from information_schema.columns
      where table_schema in ('auth', 'public', 'private') and data_type in ('date', 'timestamp with time zone')
      order by 1, 2`,
  );
  const found: string[] = [];
  for (const { place, name } of columns) {
    // An hour's margin leaves out times that are rightly a little ahead, such as the end of a
    // round. A match is a row without columns, an empty object, which still counts as true.
    const [row] = await server.db.query(
      `select from ${place} where ${name} > now() + interval '1 hour' limit 1`,
    );
    if (row) found.push(`${place}.${name}`);
  }
  return found;
}

async function allRows(): Promise<Record<string, unknown>> {
  const tables = await server.db.query<{ name: string }>(
    `select format('%I.%I', schemaname, tablename) as name from pg_tables
      where schemaname in ('auth', 'public', 'private') order by 1`,
  );
  const rows: Record<string, unknown> = {};
  // Sorted by content, because the database promises no order and a rewritten row may move. Two
  // snapshots are then equal exactly when the data is.
  for (const { name } of tables)
    rows[name] = await server.db.query(`select to_jsonb(t) as row from ${name} t order by to_jsonb(t)::text`);
  return rows;
}

async function post(path: string, body: object) {
  const answer = await fetch(`${server.url}/auth/v1/${path}`, { method: "POST", body: JSON.stringify(body) });
  return answer.json();
}

/** Signs up a player who will want to stay signed in. */
async function signUp(name: string): Promise<{ id: string; renew(): Promise<string | undefined> }> {
  const login = { email: `${name}@test.example`, password: "secret" };
  const { refresh_token, user } = await post("signup", login);
  await server.db.query("insert into public.profiles (id, username) values ($1, $2)", [user.id, name]);
  // Sends the token from the sign-up each time and ignores any new one. A refusal has no user in
  // its answer and gives undefined.
  const renew = async () => (await post("token?grant_type=refresh_token", { refresh_token })).user?.id;
  return { id: user.id, renew };
}

interface HeroesRound {
  roundKey: string;
  endsAt: string;
  serverNow: string;
}

it("lets everybody play on after the clock was ahead", async () => {
  await restart(400 * DAY);
  const ana = await player("Ana");
  // Each of these leaves rows dated 400 days ahead, which could block a player later if they were
  // taken at their word.
  for (const played of [
    "claim_my_daily_login()",
    "add_my_pass_match(true)",
    "one_chance_start()",
    "io_start_session()",
    "claim_invite('ABCD')",
  ])
    await call(ana, played);
  const run = await call<{ id: string }>(ana, "boss_rush_create_run()");
  const joinHeroes = async (who: string) => {
    const round = await call<HeroesRound>(who, "heroes_my_match_state(true)");
    // Measured between two times from the server, since the test's own clock differs from it.
    return {
      key: round.roundKey,
      minutes: (Date.parse(round.endsAt) - Date.parse(round.serverNow)) / 60_000,
    };
  };
  const { key } = await joinHeroes(ana);
  // Two rooms, of which only the second is started, so both a waiting one and one with a round are
  // left behind.
  for (const code of ["QM-1000", "QM-1001"])
    await server.db.query(
      `with room as (insert into public.rooms (code, host_id, seed) values ($1, $2, 1) returning id)
        insert into public.room_players (room_id, user_id, username, character_id, color_id)
        select id, $2, '', '', '' from room`,
      [code, ana],
    );
  await call(ana, "online_start_match((select id from public.rooms where code = 'QM-1001'))");

  await restart(0);
  // None of these keeps anybody from anything.
  expect(await timesAhead()).toEqual([
    "auth.users.created_at",
    "private.boss_members.joined_at",
    "private.player_state.best_at",
    "private.player_state.gift_on",
    "private.room_rounds.created_at",
    "public.public_leaderboard.updated_at",
    "public.room_players.joined_at",
  ]);
  const ben = await player("Ben");
  // The old run must not be offered as if it were new.
  expect((await call<{ id: string }>(ben, "boss_rush_quick_join()")).id).not.toBe(run.id);
  const [anas, bens] = [await joinHeroes(ana), await joinHeroes(ben)];
  // Ana stays in the same round, but its end now lies within the usual 15 minutes and not 400 days
  // away.
  expect([anas.key, anas.minutes > 14, anas.minutes <= 15]).toEqual([key, true, true]);
  expect(bens.minutes).toBeLessThanOrEqual(15);
  // The points of a month that is yet to come wait for it.
  const season = new Date().toISOString().slice(0, 7);
  expect(await call(ana, "get_my_color_pass()")).toMatchObject({ season, points: 0 });

  // Ana's one sign-in still counts, so the day after is her second.
  await restart(DAY);
  expect(await call(ana, "get_my_daily_login()")).toMatchObject({ day: 2, claimed: false });
});

it("changes nothing while a machine has yet to learn the time", async () => {
  await restart(0);
  const eve = await signUp("Eve");
  await call(eve.id, "claim_my_daily_login()");
  await call(eve.id, "add_my_pass_match(true)");
  const before = await allRows();

  // The true time cancels out, which leaves the server one minute after the start of 1970, like a
  // machine that has not yet set its clock.
  await restart(60_000 - Date.now());
  expect(await eve.renew()).toBe(eve.id);
  // The sign-in is still claimed and the points are still 15, so no new day or season has begun in
  // 1970.
  expect(await call(eve.id, "get_my_daily_login()")).toMatchObject({ claimed: true });
  expect(await call(eve.id, "get_my_color_pass()")).toMatchObject({ points: 15 });
  await restart(0);
  // Compares the whole database, including what the first test left in it. Even the renewed
  // sign-in may leave no trace.
  expect(await allRows()).toEqual(before);
});

it("takes no season points, gifts or sign-ins away when the clock is put right", async () => {
  await restart(0);
  const gil = await signUp("Gil");
  // The update that follows can only change a row that exists, so the pass is read first.
  await call(gil.id, "get_my_color_pass()");
  await server.db.query("update private.player_state set points = 250 where user_id = $1", [gil.id]);
  await call(gil.id, "claim_my_pass_rewards()");
  await call(gil.id, "claim_my_daily_login()");
  const pass = await call(gil.id, "get_my_color_pass()");
  expect(pass).toMatchObject({ points: 250, claimed_free: [1, 2], claimed_gold: [1, 2] });

  // In an earlier month, then in a later one, Gil collects a gift and somebody else signs in.
  const days = [2, 3];
  // Forty days are longer than any month, so the first jump surely reaches an earlier season.
  for (const ahead of [-40 * DAY, 100 * DAY]) {
    await restart(ahead);
    await signUp(`Friend${days.length}`);
    expect(await call(gil.id, "get_my_color_pass()")).toMatchObject({ points: 0, claimed_free: [] });
    expect(await call(gil.id, "get_my_daily_login()")).toMatchObject({ day: days.shift(), claimed: false });
    await call(gil.id, "claim_my_daily_login()");
  }
  await restart(0);
  // Points and claimed rewards belong to their month, so the present one comes back whole after
  // the visits to two others.
  expect(await call(gil.id, "get_my_color_pass()")).toEqual(pass);
  // Three sign-ins have been collected, and none is lost for having been made under a wrong clock.
  expect(await call(gil.id, "get_my_daily_login()")).toMatchObject({ day: 4, claimed: false });
  expect(await gil.renew()).toBe(gil.id);
});
