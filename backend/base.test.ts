/*
 * Sends players' requests to a database backend and checks what it accepts, repairs or refuses.
 * The first group shares one backend, where Ana and Ben act through their own clients while
 * `backend.sql` prepares states and reads rows directly. State is carried from test to test: the
 * name Ben takes in the renaming test is the one expected later on his seat. The second group
 * opens seventeen connections to a full Postgres server, so that statements can overlap, and reads
 * the catalog to see what clients may call or touch.
 */
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import { type Connection, type FullPostgres, startPostgres } from "./lab/fullPostgres";
import { type Player, startBackend, type TestBackend } from "./testing";

describe("with one client after the other", () => {
  let backend: TestBackend;
  let ana: Player;
  let ben: Player;

  beforeAll(async () => {
    backend = await startBackend();
    ana = await backend.player("Ana");
    ben = await backend.player("Ben");
  });
  afterAll(() => backend.close());

  // Updates the player's own profile and returns the row as the server stored it, so callers can
  // see values it repaired. Because of `single()`, an update that matches no row is an error too,
  // and both kinds of refusal reach the tests as a thrown message.
  const change = async (player: Player, columns: object) => {
    const { data, error } = await player.client
      .from("profiles")
      .update(columns)
      .eq("id", player.id)
      .select()
      .single();
    if (error) throw new Error(error.message);
    return data;
  };
  // Makes a room and seats its host in it, since the insert alone creates no seat. The host is
  // therefore the first row in `seats`. The answer of `sit` is not looked at here, so a refused
  // host shows only in what a test reads afterwards.
  const room = async (host: Player, columns: object = {}) => {
    // The random part runs from 0 to 8999, so the code has four digits, from 1000 to 9999.
    const code = `QM-${1000 + Math.floor(Math.random() * 9000)}`;
    const made = await host.client
      .from("rooms")
      .insert({ code, host_id: host.id, seed: 1, ...columns })
      .select()
      .single();
    if (made.error) throw new Error(made.error.message);
    await sit(host, made.data.id);
    return made.data.id as string;
  };
  /** The refusal's text, or null when the player sits. */
  const sit = async (player: Player, room_id: string, columns: object = {}) => {
    // The username is sent wrong on purpose: the seat has to end up with the name from the
    // profile, which the seating test checks.
    const seat = { room_id, user_id: player.id, username: "Wrong", character_id: "sunny", color_id: "blue" };
    // A second call for the same room and player meets the existing row and updates only the
    // columns sent. This makes `sit` the way back into a seat as well as the way in, and it leaves
    // a team chosen earlier alone.
    const { error } = await player.client
      .from("room_players")
      .upsert({ ...seat, is_ready: false, ...columns }, { onConflict: "room_id,user_id" });
    return error?.message ?? null;
  };
  // Reads through `backend.sql` rather than a player's client, so seats that were left but kept,
  // with `left_at` set, are returned as well.
  const seats = (id: string) =>
    backend.sql<{ user_id: string; username: string; team: string; left_at: Date | null }>(
      "select * from public.room_players where room_id = $1 order by joined_at",
      [id],
    );

  it.each([
    { diamonds: 9 },
    { level: 9 },
    { owned_shirts: ["pirate"] },
    { is_kid: true },
    { unlocked_worlds: ["ice"] },
  ])("lets no player write %o", async (columns) => {
    // The refusal is an error, not a silent repair as with the look below, so nothing of such an
    // update is stored.
    await expect(change(ana, columns)).rejects.toThrow("permission denied");
  });

  it("keeps the old look where the new one does not exist or is not owned", async () => {
    const look = {
      character_id: "fox",
      color_id: "custom:#12ab34",
      equipped_hat: "wizard",
      hat_color: "#ffffff",
    };
    // The shirt is set apart from `look` because the next step needs a known old value, "none", to
    // tell a kept shirt from the refused "pirate".
    expect(await change(ana, { ...look, equipped_shirt: "none" })).toMatchObject(look);
    // These wrong values do not make the update fail. The server puts the stored value back column
    // by column, so "latch" leaves "fox" and a null hat leaves "wizard". The test never sets
    // `shirt_color`, so its expected colour comes from the server.
    const wrong = { character_id: "latch", color_id: "red", equipped_hat: null, equipped_shirt: "pirate" };
    expect(await change(ana, { ...wrong, hat_color: "url(x)", shirt_color: null })).toMatchObject({
      ...look,
      equipped_shirt: "none",
      shirt_color: "#29a9ff",
    });
    // The leaderboard is read separately because it has its own copy or view of the hat, which
    // must agree with the profile.
    const [row] = await backend.sql("select equipped_hat from public.public_leaderboard where id = $1", [
      ana.id,
    ]);
    expect(row.equipped_hat).toBe("wizard");
  });

  // A new player is never turned away for a name; it is repaired instead. Unwanted characters are
  // dropped and runs of spaces become one. A long name is cut at 16: "Badminton 4dm1n at last"
  // becomes "Badminton 4dm1n " and loses its last space. What cannot be repaired, such as a name
  // of one letter, becomes "Islander".
  it.each([
    ["admin", "Islander"],
    ["a", "Islander"],
    ["john+x@", "johnx"],
    ["sam.k", "sam.k"],
    ["  Zoë   שלום 7 ", "Zoë שלום 7"],
    ["Badminton 4dm1n at last", "Badminton 4dm1n"],
    ["SunnyOtter4821", "Islander"],
    ["TomSmith1985", "TomSmith1985"],
  ])("repairs the new name %j to %j", async (wished, given) => {
    const player = await backend.player(wished);
    // There is no filter on the id. `single()` succeeds only if exactly one row comes back, so
    // this also shows that a player's client sees no profile but its own.
    const { data } = await player.client.from("profiles").select("username").single();
    expect(data?.username).toBe(given);
  });

  // Unlike at sign-up, a later change is refused with a reason, so the player can choose again.
  // The first rename succeeds and stays: the seating test expects "Robot Ben_7".
  it("refuses a changed name with its reason", async () => {
    const rename = (username: string) => change(ben, { username });
    expect(await rename("Robot  Ben_7")).toMatchObject({ username: "Robot Ben_7" });
    await expect(rename("x")).rejects.toThrow("at least 2");
    // This has 17 characters with its space, one more than allowed.
    await expect(rename("seventeen letters")).rejects.toThrow("at most 16");
    await expect(rename("Ben 🎈")).rejects.toThrow("Only letters");
    // Digits are read as the letters they resemble, so this counts as "admin". Inside the longer
    // "Badminton 4dm1n" above, the same text is accepted.
    await expect(rename("4dm1n")).rejects.toThrow("look like staff");
    await expect(rename("The Mod")).rejects.toThrow("look like staff");
    await expect(rename("Sh1t happens")).rejects.toThrow("isn't allowed");
  });

  it("gives no grown-up a child's name, and takes none away", async () => {
    const eve = await backend.player("Eve");
    // Both have the form of a child's name, two words and four digits. The second shows that case,
    // hyphens and spaces make no difference, while "Sunny Otter 48" below passes with its two
    // digits.
    for (const username of ["SunnyOtter4821", "zippy-PANDA 1000"])
      await expect(change(eve, { username })).rejects.toThrow("children's accounts");
    expect(await change(eve, { username: "Sunny Otter 48" })).toMatchObject({ username: "Sunny Otter 48" });
    const old = { username: "SunnyOtter4821" };
    // Puts the name in place with direct SQL, as Eve's own client would be refused. The next
    // update sends it again unchanged together with a language, and must go through: the check
    // concerns only a name that changes.
    await backend.sql("update public.profiles set username = $2 where id = $1", [eve.id, old.username]);
    expect(await change(eve, { ...old, language: "he" })).toMatchObject({ ...old, language: "he" });
  });

  it("keeps a kid's exact name and takes the mark from the server's data only", async () => {
    const kid = await backend.player("Mila");
    // The profile has to go so that the insert below creates it anew, this time with the account
    // data written in between.
    await backend.sql("delete from public.profiles where id = $1", [kid.id]);
    // This is data that the account's owner can write. It contradicts the server's data below in
    // both fields, so the result shows which of the two was used.
    await kid.client.auth.updateUser({ data: { kid: false, username: "Boss" } });
    await backend.sql("update auth.users set raw_app_meta_data = $2 where id = $1", [
      kid.id,
      { kid: true, username: "SunnyOtter4821" },
    ]);
    // The name is sent in lower case and comes back with the capitals from `raw_app_meta_data`.
    // The insert's answer is not checked, but `change` would throw if it had left no row.
    await kid.client.from("profiles").insert({ id: kid.id, username: "sunnyotter4821" });
    expect(await change(kid, { language: "he" })).toMatchObject({ username: "SunnyOtter4821", is_kid: true });
    await expect(change(kid, { username: "Mila" })).rejects.toThrow("also your login name");
  });

  it("gives levels with their coins, and cuts at the day's cap", async () => {
    const pay = async (xp: number, capped: boolean) =>
      (await backend.sql("select private.pay($1, $2, 0, $3) as paid", [ben.id, xp, capped]))[0].paid;
    // 300 XP ends at level 2 with 90 over, so the first level takes 210. The coins that come with
    // the level are not part of `grantedCoins`, which stays 0.
    expect(await pay(300, true)).toEqual({ level: 2, xp: 90, coins: 255, grantedXp: 300, grantedCoins: 0 });
    // The day's cap is 50,000 XP. 300 are already used, so 49,700 of the 60,000 are granted and
    // the next payment gets 0.
    expect(await pay(60_000, true)).toMatchObject({ grantedXp: 49_700 });
    expect(await pay(10, true)).toMatchObject({ grantedXp: 0 });
    // Moving the stored day back makes today a new one, and the count for the cap starts again.
    await backend.sql("update private.player_state set day = day - 1 where user_id = $1", [ben.id]);
    expect(await pay(10, true)).toMatchObject({ grantedXp: 10 });
  });

  it("takes the best sale, and no sale below 1", async () => {
    // Pairs of price and percentage off. 75 less 30% is 52.5 and rounds up to 53; 50 less 55% is
    // 22.5 and becomes 23. 5 less 95% would round to 0 but is held at 1, and only what was free
    // stays at 0.
    const prices = [
      [75, 30],
      [50, 55],
      [5, 95],
      [0, 50],
    ];
    const rows = await backend.sql<{ price: number }>(
      "select private.sale_price((p ->> 0)::int, (p ->> 1)::int) as price from jsonb_array_elements($1) p",
      [prices],
    );
    expect(rows.map((row) => row.price)).toEqual([53, 23, 1, 0]);
    // A sale that ended a minute ago still counts, one that ended three minutes ago does not. Of
    // 5800, the running set sale would leave 4060, the late 50% leaves 2900 and the expired 60%
    // would have left 2320. The lowest price still valid is 2900.
    await backend.sql(`insert into private.shop_sales (set_id, category, item_id, pct, featured, starts_at, ends_at)
      values ('set-pirate', null, null, 30, true, now(), now() + interval '1 hour'),
        (null, 'hats', 'pirate-tricorn', 50, false, now() - interval '1 hour', now() - interval '1 minute'),
        (null, 'hats', 'pirate-tricorn', 60, false, now() - interval '1 hour', now() - interval '3 minutes')`);
    expect(await backend.sql("select * from private.price_of('hats', 'pirate-tricorn')")).toEqual([
      { currency: "coins", base: 5800, price: 2900 },
    ]);
  });

  it("seats players with their own names, and strangers only in public rooms", async () => {
    const open = await room(ana);
    expect(await sit(ben, open)).toBeNull();
    // The team is chosen between two calls of `sit`, to show that sitting down again does not
    // reset it.
    await ben.client.from("room_players").update({ team: "red" }).eq("room_id", open).eq("user_id", ben.id);
    expect(await sit(ben, open)).toBeNull();
    expect(await seats(open)).toMatchObject([{ username: "Ana" }, { username: "Robot Ben_7", team: "red" }]);

    const closed = await room(ana, { is_public: false });
    expect(await sit(ben, closed)).toBe("This room needs a PIN.");
    const moved = await ben.client
      .from("room_players")
      .update({ room_id: closed })
      .eq("room_id", open)
      .eq("user_id", ben.id);
    expect(moved.error?.message).toBe("A seat stays in its room.");
    // Ana sits in this room, so the empty answer means more than that Ben got no seat: rows of a
    // private room are hidden from him, without an error.
    expect((await ben.client.from("room_players").select("*").eq("room_id", closed)).data).toEqual([]);
  });

  it("keeps a seat through the round, for its owner through the first seconds", async () => {
    const id = await room(ana);
    const cleo = await backend.player("Cleo");
    await sit(ben, id);
    await sit(cleo, id);
    // The request is a plain delete. During a round the server keeps the row and sets `left_at`
    // instead, which the next checks rely on.
    const leave = (player: Player) =>
      player.client.from("room_players").delete().eq("room_id", id).eq("user_id", player.id);
    await backend.sql("update public.rooms set status = 'playing', match_started_at = now() where id = $1", [
      id,
    ]);
    await leave(ben);
    expect((await seats(id)).map((seat) => seat.left_at !== null)).toEqual([false, true, false]);
    // Right after the start the owner may come back, and `left_at` is cleared again. With the
    // start moved 11 seconds back, the same call by Cleo is refused.
    expect(await sit(ben, id)).toBeNull();
    expect((await seats(id)).every((seat) => seat.left_at === null)).toBe(true);
    await backend.sql("update public.rooms set match_started_at = now() - interval '11 s' where id = $1", [
      id,
    ]);
    await leave(cleo);
    expect(await sit(cleo, id)).toBe("That match has already started.");
    // A direct update of the seat must not be a way round that refusal: `left_at` stays set.
    await cleo.client.from("room_players").update({ team: "red" }).eq("user_id", cleo.id);
    expect((await seats(id)).map((seat) => seat.left_at !== null)).toEqual([false, false, true]);
    // Even the host can no longer change the room. The update finds no row it may touch, so it
    // returns an empty list and no error.
    const late = await ana.client.from("rooms").update({ world: "ice" }).eq("id", id).select();
    expect(late.data).toEqual([]);
  });

  it("clears away seats and rooms whose tabs were closed", async () => {
    const [first, second] = [await room(ana), await room(ben)];
    await sit(ben, first);
    await sit(ana, second);
    // Sets Ben's last sign of life in both rooms, counted from now, so a later call replaces the
    // earlier one.
    const silentFor = (minutes: number) =>
      backend.sql(
        "update public.room_players set seen_at = now() - make_interval(mins => $2) where user_id = $1",
        [ben.id, minutes],
      );
    await silentFor(4);
    // The value was already false. What matters is the write itself, which makes the server clear
    // away silent players in that room.
    const ready = (id: string) =>
      ana.client.from("room_players").update({ is_ready: false }).eq("room_id", id).eq("user_id", ana.id);
    await ready(first);
    await ready(second);
    // After 4 minutes Ben loses his seat as a guest in the first room but keeps it in the second,
    // where he is the host. After 16 minutes the second room goes altogether, although Ana still
    // sits in it.
    expect([await seats(first), await seats(second)]).toMatchObject([[{}], [{}, {}]]);
    await silentFor(16);
    await ready(second);
    expect(await backend.sql("select id from public.rooms where id = $1", [second])).toEqual([]);
  });

  it("removes an account with all its rows; its old token makes nothing", async () => {
    const gone = await backend.player("Gone");
    await room(gone);
    await backend.sql("select private.state($1)", [gone.id]);
    await backend.sql("delete from auth.users where id = $1", [gone.id]);
    // Asks the catalog which columns refer to `auth.users`, so a table added later is checked
    // without a change here. The count below guards against a query that finds nothing and lets
    // the loop pass empty.
    const tables = await backend.sql<{ table: string; column: string }>(`
      select conrelid::regclass::text as table, (select attname from pg_attribute
        where attrelid = conrelid and attnum = conkey[1]) as column
      from pg_constraint where confrelid = 'auth.users'::regclass`);
    expect(tables.length).toBeGreaterThan(10);
    for (const { table, column } of tables)
      expect(await backend.sql(`select 1 from ${table} where ${column} = $1`, [gone.id])).toEqual([]);
    expect(
      (await gone.client.from("profiles").insert({ id: gone.id, username: "Back" })).error,
    ).not.toBeNull();
  });

  it("shows signed-out callers the leaderboard and nothing else", async () => {
    const guest = backend.guest();
    // Ana and Ben have profiles by now, so more than one row must be visible.
    expect((await guest.from("public_leaderboard").select("*")).data?.length).toBeGreaterThan(1);
    for (const table of ["profiles", "rooms", "heroes_best", "classic_io_winners"])
      expect((await guest.from(table).select("*")).status).toBe(401);
  });
});

describe("with clients at the same time, on a full server", () => {
  let pg: FullPostgres;
  let connections: Connection[];
  beforeAll(async () => {
    pg = await startPostgres();
    // One connection per player, and one player more than a room has seats. On a shared connection
    // the inserts would run one after the other and could not compete.
    connections = Array.from({ length: 17 }, () => pg.connect());
  });
  afterAll(() => pg.close());

  it("gives the last seat once", async () => {
    const players = await Promise.all(connections.map(() => pg.player()));
    const room = await pg.sql(`insert into public.rooms (code, host_id, seed)
      values ('QM-1234', '${players[0]}', 1) returning id`);
    // `allSettled` waits for the refused insert as well as the others. Exactly one refusal among
    // 17 means that 16 seats were given; a count taken without a lock could let the last seat go
    // twice.
    const answers = await Promise.allSettled(
      players.map((player, i) =>
        connections[i].as(
          player,
          `insert into public.room_players (room_id, user_id, username, character_id, color_id)
          values ('${room}', '${player}', 'x', 'sunny', 'blue')`,
        ),
      ),
    );
    const refused = answers.filter((answer) => answer.status === "rejected");
    expect(refused.map(({ reason }) => reason.message)).toEqual(["This room is full."]);
  });

  it("keeps the seat of a player who leaves while the match is being started", async () => {
    const [a, b] = connections;
    const host = await pg.player();
    const room = await pg.sql(
      `insert into public.rooms (code, host_id, seed) values ('QM-2345', '${host}', 1) returning id`,
    );
    await a.as(
      host,
      `insert into public.room_players (room_id, user_id, username, character_id, color_id)
      values ('${room}', '${host}', 'x', 'sunny', 'blue')`,
    );
    // The delete is sent while the start of the round is still held open. It must be judged by the
    // started match: the row stays with `left_at` set, where a waiting room would lose it.
    await pg.whileHeld(`select private.start_round('${room}', 1, 'summer')`, () =>
      b.as(host, `delete from public.room_players where room_id = '${room}'`),
    );
    expect(
      await pg.sql(`select left_at is not null from public.room_players where room_id = '${room}'`),
    ).toBe("t");
  });

  it("turns signed-out callers away from every procedure but two", async () => {
    // Builds a call with nulls for each procedure that `anon` may execute. Two arguments give
    // "null, null, ", and `rtrim` takes off the trailing comma and space.
    const calls = await pg.sql<string[]>(`
      select json_agg(proname || '(' || rtrim(repeat('null, ', pronargs), ', ') || ')') from pg_proc
      where pronamespace = 'public'::regnamespace and has_function_privilege('anon', oid, 'execute')`);
    // Errors become their message, so answers keep the same index as their calls. Any other
    // outcome than "not authenticated", even a different error, counts as open.
    const answers = await Promise.all(
      calls.map((call) => connections[0].as(null, `select public.${call}`).catch((error) => error.message)),
    );
    const open = calls.filter((_, i) => answers[i] !== "not authenticated");
    // The sides are this way round so that `open` may hold fewer than these two names but no
    // others.
    expect(["get_shop_sales()", "server_now()"]).toEqual(expect.arrayContaining(open));
  });

  it("keeps everything from clients that the migrations do not open", async () => {
    const open = await pg.sql(`select json_agg(p.oid::regprocedure order by p.proname) from pg_proc p
      where pronamespace in ('public'::regnamespace, 'private'::regnamespace)
        and prorettype <> 'trigger'::regtype and has_function_privilege('anon', p.oid, 'execute')
        and pronamespace = 'private'::regnamespace`);
    // Trigger functions are left out of the query, as they cannot be called directly.
    expect(open).toEqual(["private.channel_allowed(text,text,boolean)", "private.sees_room(uuid)"]);
    // With a list of privileges, `has_table_privilege` is true if one of them is held. `json_agg`
    // over no rows gives null, hence the check for null and not for an empty list.
    const closed = await pg.sql(`select json_agg(c.relname) from pg_class c
      where relnamespace = 'private'::regnamespace and relkind = 'r'
        and has_table_privilege('authenticated', c.oid, 'select, insert, update, delete')`);
    expect(closed).toBeNull();
  });
});
