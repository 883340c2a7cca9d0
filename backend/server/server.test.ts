/*
 * Drives a running backend through the Supabase client, plain requests and raw sockets, and checks
 * accounts, files, rows, procedures and limits by what callers get back and what the database then
 * holds. One backend with the players Ana and Ben serves the whole run, apart from a second server
 * for the files, so counters, rooms and profiles left by one test are there for the next. Many
 * tests therefore take emails and addresses of their own or clear up behind them. Counters in
 * private.rate_limits are set by SQL close to a limit, which saves hundreds of requests.
 */
import { once } from "node:events";
import { mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { connect } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { SupabaseClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, describe, expect, it, vi } from "vitest";
import { kidEmail } from "../../src/data/names/kidNames";
import { type Player, startBackend, type TestBackend } from "../testing";
import { householdOf } from "./addresses";
import { hash } from "./hash";
import { type RunningServer, startServer } from "./main";

let backend: TestBackend;
let ana: Player;
let ben: Player;

beforeAll(async () => {
  backend = await startBackend();
  ana = await backend.player("Ana");
  ben = await backend.player("Ben");
});
afterAll(() => backend.close());

/**
 * The server takes x-forwarded-for as the caller's address, and a plain word will do for one:
 * "school" and "home" have counters of their own.
 */
async function postFrom(address: string, path: string, body: object) {
  const headers = { "x-forwarded-for": address };
  const answer = await fetch(backend.url + path, { method: "POST", headers, body: JSON.stringify(body) });
  return { status: answer.status, ...(await answer.json()) };
}
const signInFrom = (address: string, login: { email: string; password: string }) =>
  postFrom(address, "/auth/v1/token?grant_type=password", login);

describe("accounts", () => {
  it("signs up, in, renews and out", async () => {
    const client = backend.guest();
    const login = { email: "Cleo@Test.example", password: "secret" };
    const weak = await client.auth.signUp({ ...login, password: "short" });
    expect(weak.error?.code).toBe("weak_password");
    // Each of these letters takes two bytes in UTF-8, so this password has 48 characters but 96
    // bytes.
    const long = await client.auth.signUp({ ...login, password: "я".repeat(48) });
    expect(long.error?.message).toBe("This password is too long.");
    const made = await client.auth.signUp({ ...login, options: { data: { username: "Cleo" } } });
    expect(made.data.session?.user.user_metadata.username).toBe("Cleo");
    expect((await client.auth.signUp(login)).error?.code).toBe("user_already_exists");
    expect((await client.auth.refreshSession()).data.session?.user.id).toBe(made.data.user?.id);
    const other = backend.guest();
    expect((await other.auth.signInWithPassword(login)).data.user?.id).toBe(made.data.user?.id);
    // The local scope ends this session alone. The other client's must still renew afterwards,
    // which the library's default, a global sign-out, would prevent.
    await client.auth.signOut({ scope: "local" });
    expect((await other.auth.refreshSession()).error).toBeNull();
    await other.auth.signOut();
    expect((await other.auth.signInWithPassword({ ...login, password: "wrong!" })).error?.code).toBe(
      "invalid_credentials",
    );
  });

  it("takes no new password for a token alone, and forgets all but an account's last 50 devices", async () => {
    const client = backend.guest();
    const login = { email: "dora@test.example", password: "secret" };
    const id = (await client.auth.signUp(login)).data.user!.id;
    expect((await client.auth.updateUser({ password: "stolen", data: { a: 1 } })).error?.status).toBe(422);
    // Sixty sessions last used a day ago stand beside the fresh one from signing up. The sign-in
    // that follows adds one more, and 50 must be left after it.
    await backend.sql(
      "insert into auth.sessions (user_id, token, used_at) select $1, n || ' of Dora', now() - interval '1 day' from generate_series(1, 60) n",
      [id],
    );
    expect((await client.auth.signInWithPassword(login)).error).toBeNull();
    expect(await backend.sql("select from auth.sessions where user_id = $1", [id])).toHaveLength(50);
  });

  it("stops guessing after ten wrong passwords, also when they come at once, and lets the owner in", async () => {
    const [owner, stranger] = [backend.guest(), backend.guest()];
    const login = { email: "victim@test.example", password: "secret" };
    await owner.auth.signUp(login);
    const signIn = async (by: SupabaseClient, password = login.password) =>
      (await by.auth.signInWithPassword({ ...login, password })).error?.status;
    // Ten of the thirty get a real answer and twenty are stopped. Sent at once, they show that a
    // guess is counted before its password is checked: a later count would let more than ten
    // through.
    const guesses = await Promise.all(Array.from({ length: 30 }, () => signIn(stranger, "a guess")));
    expect(guesses.filter((status) => status === 429)).toHaveLength(20);
    // The stranger sends the right password this time and is still refused.
    expect([await signIn(stranger), await signIn(owner)]).toEqual([429, undefined]);

    // All strangers together: the ten guesses, and 190 from elsewhere.
    const key = `sign-in:${hash(login.email)}`;
    await backend.sql("update private.rate_limits set n = n + 190 where key = $1", [key]);
    expect([await signIn(backend.guest()), await signIn(owner)]).toEqual([429, undefined]);
    const guess = () => signIn(owner, "a guess");
    // The owner has signed in twice by now and still has ten wrong guesses, so a correct password
    // takes nothing from them. The eleventh is stopped.
    for (let tries = 0; tries < 10; tries++) expect(await guess()).toBe(400);
    expect(await guess()).toBe(429);
  });

  it("knows the last ten addresses where an account was signed in or stayed so", async () => {
    const login = { email: "mover@test.example", password: "secret" };
    const { refresh_token } = await postFrom("home 0", "/auth/v1/signup", login);
    for (let home = 1; home <= 9; home++) await signInFrom(`home ${home}`, login);
    // The eleventh address, known by renewing a session instead of signing in. It pushes out home
    // 0, the oldest, so homes 1 to 10 are left.
    await postFrom("home 10", "/auth/v1/token?grant_type=refresh_token", { refresh_token });
    const key = `sign-in:${hash(login.email)}`;
    // Fills the counter that strangers share, so an address must be known to the account to get
    // in. An update needs a row to change, which the sign-ins above must have made.
    await backend.sql("update private.rate_limits set n = 200 where key = $1", [key]);
    const homes = ["home 0", "home 1", "home 10"];
    const statuses = homes.map(async (home) => (await signInFrom(home, login)).status);
    expect(await Promise.all(statuses)).toEqual([429, 200, 200]);
  });

  it("stops whoever tries 300 invented names in a class, and lets in who has an account there", async () => {
    const pupil = { email: "pupil@test.example", password: "secret" };
    const kid = { username: "BraveOtter4821", password: "pebble beach" };
    await postFrom("class", "/auth/v1/signup", pupil);
    // Puts the address at its 300 without sending them. The pupil signed up before that and the
    // kid does so after it; both must still get in.
    const sql = "insert into private.rate_limits (key, window_at, n) values ($1, now(), 300)";
    await backend.sql(sql, [`sign-ins:${hash("class")}`]);
    await postFrom("class", "/functions/v1/kid-signup", kid);
    const signIn = async (email: string, password: string) =>
      (await signInFrom("class", { email, password })).status;
    expect(await signIn("invented@test.example", "secret")).toBe(429);
    expect(await signIn(kidEmail(kid.username), kid.password)).toBe(200);
    expect(await signIn(pupil.email, pupil.password)).toBe(200);
    // Being known at the address lifts its common limit, not the account's own: after ten wrong
    // guesses the right password is refused too.
    for (let tries = 0; tries < 10; tries++) expect(await signIn(pupil.email, "a guess")).toBe(400);
    expect(await signIn(pupil.email, pupil.password)).toBe(429);
  });

  // The rows place the border after the first 56 bits of an IPv6 address: 1200 and 12ff in the
  // fourth group share their upper byte and are one household, 0 and 100 do not. Letter case and
  // shortened zeros make no difference, and an IPv4 address written as IPv6 equals the plain one.
  it.each([
    ["2001:db8:0:7:aaaa::1", "2001:0DB8::7:1:2:3:4", true],
    ["2001:db8:0:1200::1", "2001:db8:0:12ff::1", true],
    ["2001:db8::1", "2001:db8:0:100::1", false],
    ["::ffff:10.0.0.1", "10.0.0.1", true],
    ["10.0.0.1", "10.0.0.2", false],
  ])("counts %s and %s as one household: %s", (one, other, same) => {
    expect(householdOf(one) === householdOf(other)).toBe(same);
  });

  it("takes a hundred sign-ups an hour from one address, and little data with each", async () => {
    const signUp = async (address: string, data = {}) => {
      const body = JSON.stringify({ email: `${crypto.randomUUID()}@test.example`, password: "secret", data });
      const headers = { "x-forwarded-for": address };
      return (await fetch(`${backend.url}/auth/v1/signup`, { method: "POST", headers, body })).status;
    };
    expect(await signUp("school")).toBe(200);
    // From 98, two more sign-ups reach a hundred and the other three of five are stopped. They run
    // at once, so which ones succeed is open and the statuses are sorted.
    await backend.sql("update private.rate_limits set n = 98 where key = $1", [`sign-up:${hash("school")}`]);
    const statuses = await Promise.all(Array.from({ length: 5 }, () => signUp("school")));
    expect(statuses.sort()).toEqual([200, 200, 429, 429, 429]);
    expect(await signUp("home", { filler: "x".repeat(2000) })).toBe(422);
    expect(await signUp("home")).toBe(200);

    // Either value fits alone. The second must fail because the 600 characters of the first are
    // still stored, so the limit holds for the data as a whole.
    const grow = async (key: string) =>
      (await ben.client.auth.updateUser({ data: { [key]: "x".repeat(600) } })).error;
    expect([await grow("a"), (await grow("b"))?.code]).toEqual([null, "validation_failed"]);
  });

  it("serves files and other players while one address has passwords hashed", async () => {
    let hashed = 0;
    const flood = Array.from({ length: 30 }, async (_, i) => {
      const body = JSON.stringify({ email: `nobody${i}@test.example`, password: "a guess" });
      await fetch(`${backend.url}/auth/v1/token?grant_type=password`, { method: "POST", body });
      hashed++;
    });
    await Promise.race(flood);
    await Promise.all([fetch(`${backend.url}/`), ana.client.auth.getUser()]);
    // Had the file and the user waited behind the flood, close to all thirty would be done by now.
    expect(hashed).toBeLessThan(15);
    // Lets the flood run out, as the next test counts the traces of sign-ins.
    await Promise.all(flood);
  });

  it("does no more work for a connection that is gone", async () => {
    const { port, hostname } = new URL(backend.url);
    const path = "/auth/v1/token?grant_type=password";
    const body = (i: number) => JSON.stringify({ email: `hasty${i}@test.example`, password: "a guess" });
    const tries = () => backend.sql("select from private.rate_limits where key like 'sign-in:%:%'");
    const before = await tries();
    // Four connections carry five requests each, written without waiting for answers. The bodies
    // are plain ASCII, so their length in characters serves as Content-Length in bytes.
    const hasty = Array.from({ length: 4 }, () => connect(Number(port), hostname));
    for (let i = 10; i < 30; i++)
      hasty[i % 4].write(
        `POST ${path} HTTP/1.1\r\nHost: a\r\nContent-Length: ${body(i).length}\r\n\r\n${body(i)}`,
      );
    await Promise.race(hasty.map((socket) => once(socket, "data")));
    for (const socket of hasty) socket.destroy();
    // From the same address, so behind all that still waits there.
    await fetch(backend.url + path, { method: "POST", body: body(50) });
    // Twenty-one sign-ins were sent, the last one included. Fewer than ten may have left a
    // counter, so requests still waiting on a cut connection must have been dropped.
    expect((await tries()).length - before.length).toBeLessThan(10);
  });

  it("refuses tokens that it has not signed", async () => {
    const { data } = await ana.client.auth.getSession();
    const [head, , signature] = data.session!.access_token.split(".");
    // The expiry, in seconds since 1970, lies far ahead, so it cannot be the reason for the
    // refusal. The signature was made for Ana's claims, not for these.
    const claims = { sub: ben.id, role: "authenticated", exp: 4e9 };
    const forged = `${head}.${Buffer.from(JSON.stringify(claims)).toString("base64url")}.${signature}`;
    const answer = await fetch(`${backend.url}/rest/v1/profiles?select=*`, {
      headers: { apikey: "local", authorization: `Bearer ${forged}` },
    });
    expect(answer.status).toBe(401);
  });

  it("makes kid accounts with their exact name, once", async () => {
    const client = backend.guest();
    const kid = { username: "SunnyOtter4821", password: "pebble beach" };
    const signUp = async (body: object) => {
      const { error } = await client.functions.invoke("kid-signup", { body });
      return error ? [error.context.status, (await error.context.json()).error] : "made";
    };
    expect(await signUp({ ...kid, username: "sunnyotter4821" })).toEqual([400, "invalid_name"]);
    expect(await signUp({ ...kid, password: "SUNNYOTTER4821" })).toEqual([400, "weak_password"]);
    expect(await signUp(kid)).toBe("made");
    expect(await signUp(kid)).toEqual([409, "taken"]);
    const login = { email: kidEmail(kid.username), password: kid.password };
    // The x makes an address that no account has, so the refusal is for its kind and not because
    // it is taken.
    expect((await client.auth.signUp({ ...login, email: `x${login.email}` })).error?.code).toBe(
      "email_address_invalid",
    );
    const { data } = await client.auth.signInWithPassword(login);
    expect(data.user?.app_metadata).toMatchObject({ kid: true, username: kid.username });
  });

  it("lets a school make its kid accounts, and many schools at the same time", async () => {
    const ask = async (address: string, times: number) => {
      const rows = await backend.sql<{ gate: string }>(
        "select public.kid_signup_gate($1) as gate from generate_series(1, $2)",
        [address, times],
      );
      return rows.filter(({ gate }) => gate === "ok").length;
    };
    expect(await ask("school", 101)).toBe(100);
    for (let school = 0; school < 12; school++) expect(await ask(`school ${school}`, 90)).toBe(90);
    // One place is left of 3000 for everybody, so a school with its own hundred untouched still
    // gets one of three.
    await backend.sql("update private.rate_limits set n = 2999 where key = 'kid'");
    expect(await ask("last school", 3)).toBe(1);
    await backend.sql("delete from private.rate_limits where key like 'kid%'");
  });
});

describe("the game's files", () => {
  let dist: string;
  let server: RunningServer;
  beforeAll(async () => {
    dist = await mkdtemp(join(tmpdir(), "quillmoor-dist-"));
    await mkdir(join(dist, "game/assets"), { recursive: true });
    await writeFile(join(dist, "game/index.html"), "the page");
    await writeFile(join(dist, "game/assets/app.js"), "the code");
    // Lies beside the served folder, one level above its files, where a path with ../ would find
    // it.
    await writeFile(join(dist, "secret.txt"), "not yours");
    server = await startServer({ dist: join(dist, "game") });
  });
  afterAll(async () => {
    await server.close();
    await rm(dist, { recursive: true });
  });

  // A path without a file of its own gets the page, whereas a missing .mp3 is a 404. The slash
  // before secret.txt is written %2f, because fetch resolves a plain ../ itself before sending.
  // The last two hold a null byte and a broken UTF-8 sequence, which must not end in an error.
  it.each([
    ["/", 200, "the page"],
    ["/play?x=1", 200, "the page"],
    ["/assets/app.js", 200, "the code"],
    ["/music/summer.mp3", 404, "Not found."],
    ["/%2e%2e%2fsecret.txt", 404, "Not found."],
    ["//", 200, "the page"],
    ["/room/%00", 200, "the page"],
    ["/room/%E0", 200, "the page"],
  ])("answers %s", async (path, status, text) => {
    const answer = await fetch(server.url + path);
    expect([answer.status, await answer.text()]).toEqual([status, text]);
  });
});

describe("rows and procedures", () => {
  it("reads back what it inserts, and keeps others' rows out of sight", async () => {
    const room = { code: "QM-1111", host_id: ana.id, seed: 7, max_players: 16, is_public: false };
    const made = await ana.client.from("rooms").insert(room).select().single();
    expect(made.data).toMatchObject({ ...room, status: "lobby", match_id: null });
    const found = () => ben.client.from("rooms").select("*").eq("code", room.code).maybeSingle();
    expect((await found()).data).toBeNull();
    // Ben's delete finds no row that he may touch and so reports no error; that Ana's room is
    // still there shows in the next check.
    expect((await ben.client.from("rooms").delete().eq("id", made.data.id)).error).toBeNull();
    expect(
      (await ana.client.from("rooms").select("id").in("code", [room.code, "QM-2222"])).data,
    ).toHaveLength(1);
    // Ben names Ana as host. The database refuses for want of a right, code 42501, which
    // databaseRefusal turns into 403 for a signed-in caller.
    const stolen = await ben.client.from("rooms").insert({ ...room, code: "QM-3333" });
    expect(stolen.status).toBe(403);
  });

  it("undoes a write that was to touch one row and touched more", async () => {
    await ana.client.from("rooms").insert({ code: "QM-1112", host_id: ana.id, seed: 1 });
    const own = () => ana.client.from("rooms");
    // Ana has two rooms here, this one and QM-1111 from the test before. The delete matches both
    // where one was asked for, hence the 406, and both must be found afterwards.
    expect((await own().delete().eq("host_id", ana.id).select().single()).status).toBe(406);
    expect((await own().select("id")).data).toHaveLength(2);
  });

  it("tells the host of its own faults, and the player nothing of the database's words", async () => {
    const logged = vi.spyOn(console, "error").mockImplementation(() => {});
    // disk_full is code 53100, of a class that databaseRefusal does not pass on, so it counts as
    // the server's own fault.
    await backend.sql(`create function private.fail() returns trigger language plpgsql as $$ begin
      raise disk_full using message = 'could not extend file "base/5/1"'; end $$`);
    await backend.sql("create trigger fail before insert on public.rooms execute function private.fail()");
    const room = await ana.client.from("rooms").insert({ code: "QM-1113", host_id: ana.id, seed: 1 });
    expect(room.error?.message).toBe("Something went wrong. Please try again.");
    expect(logged.mock.calls).toEqual([[expect.stringContaining("could not extend file")]]);
    logged.mockRestore();
    // Cascade takes the trigger along; with it in place, later inserts into rooms would fail.
    await backend.sql("drop function private.fail cascade");
  });

  it("orders, limits and selects", async () => {
    await backend.sql("update public.profiles set level = 9 where id = $1", [ben.id]);
    const { data } = await backend
      .guest()
      .from("public_leaderboard")
      .select("id, level")
      .order("level", { ascending: false })
      .order("updated_at")
      .limit(1);
    expect(data).toEqual([{ id: ben.id, level: 9 }]);
  });

  it("runs procedures by the names of their parameters", async () => {
    await backend.sql(`create function public.test_sum(p_a int, p_list text[], p_b int default 5) returns int
      language sql as $$ select p_a + p_b + cardinality(p_list) $$`);
    // Procedures are read at the start, so this one is unknown.
    await expect(ana.call("test_sum", { p_a: 1, p_list: [] })).rejects.toThrow("Could not find the function");
    // This one was there at the start and is found; the refusal comes from the database, as the
    // player's role may not run it.
    await expect(ana.call("kid_signup_gate", { p_address: "x" })).rejects.toThrow("permission denied");
    await backend.sql("drop function public.test_sum");
  });

  // In turn: a query in place of a column, a statement's end in a filter's name, a quote in a
  // value, a space in an order term, a table outside public, and a word that plain JavaScript
  // objects inherit.
  it.each([
    "profiles?select=id,(select%201)",
    "profiles?id%3B--=eq.1",
    "profiles?id=eq.x'%20or%20true",
    "profiles?order=id%20desc",
    "pg_class?select=*",
    "constructor?select=*",
  ])("takes nothing but names and values from an address: %s", async (path) => {
    const answer = await fetch(`${backend.url}/rest/v1/${path}`, { headers: { apikey: "local" } });
    expect([400, 404]).toContain(answer.status);
  });
});

describe("what one caller can ask of the database", () => {
  const ask = (path: string, body?: string) =>
    fetch(`${backend.url}/rest/v1/${path}`, { method: body ? "POST" : "GET", body });
  const nested = (depth: number) => "[".repeat(depth) + "]".repeat(depth);

  // The sizes lie well above what MOST allows: 501 items against 100, 50 filters against 8, 50
  // order terms against 4, 100 rows against 16. No procedure is called "any", so a body that
  // reached the lookup would get "Could not find the function" instead.
  it.each([
    ["a long value", `profiles?campaign_stars=eq.${"[".repeat(12_000)}`],
    ["a long item", `profiles?campaign_stars=in.(${"[".repeat(12_000)})`],
    ["many items", `public_leaderboard?level=in.(${"1,".repeat(500)}1)`],
    ["many filters", `public_leaderboard?${"level=gt.0&".repeat(50)}`],
    ["many orders", `public_leaderboard?order=${"level,".repeat(50)}`],
    ["many rows", "rooms", JSON.stringify(Array(100).fill({ seed: 1 }))],
    ["a deep body", "rpc/any", `{"p_map":${nested(6000)}}`],
    ["a text that cannot be stored", "rpc/any", JSON.stringify({ p_name: "\0" })],
    ["a large body", "rpc/any", JSON.stringify({ p_name: "x".repeat(100_000) })],
  ])("turns away %s unread", async (_what, path, body?: string) => {
    expect((await (await ask(path, body)).json()).message).toMatch(/too much|cannot be read/i);
  });

  it("answers each column once, and 200 rows at most", async () => {
    await backend.sql(`with made as (
      insert into auth.users (email, password) select n || '@crowd.example', '' from generate_series(1, 250) n returning id
    ) insert into public.profiles (id, username) select id, 'Crowd' from made`);
    for (const column of ["*", "level"]) {
      const text = await (
        await ask(`public_leaderboard?select=${Array(110).fill(column)}&limit=1000`)
      ).text();
      // One "level" per row shows two things: 110 repeats of a column shrink to one, and the limit
      // of 1000 is lowered to 200.
      expect(text.match(/"level"/g)).toHaveLength(200);
    }
  });

  it("keeps the server's own thread free while a statement runs", async () => {
    // The request starts after the statement and must overtake it, which it could not if the
    // statement held the thread that serves requests.
    const slow = backend.sql("select count(*) from generate_series(1, 3000000)").then(() => "statement");
    const other = fetch(`${backend.url}/auth/v1/settings`).then(() => "other");
    expect(await Promise.race([slow, other])).toBe("other");
    // Without this the backend could be closed with the statement still running.
    await slow;
  });
});
