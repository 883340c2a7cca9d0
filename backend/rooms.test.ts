/*
 * Tests the rules that the server keeps for online rooms: who may open, find, enter and leave
 * them, how rounds start, and how results, pay and map votes are stored. The first group shares
 * one backend and three players; its helpers seat players through their own clients, and `wait`
 * moves stored start times back instead of waiting. The second group sends pairs of calls over two
 * connections to a full Postgres server, where a double start, payment or search must leave a
 * single result.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import { DID_NOT_PLAY } from "../src/online/rooms/results";
import { GAME_MODES } from "../src/online/rooms/teams";
import { REFUSAL_KEYS } from "../src/screens/rooms/problems";
import { type Connection, type FullPostgres, startPostgres } from "./lab/fullPostgres";
import { type Player, startBackend, type TestBackend } from "./testing";

/**
 * One player's result, to which the tests add room, round and position. With position 1 it is
 * worth 230 XP and 110 coins.
 */
const RESULT = { p_total_players: 4, p_percent: 30, p_kos: 2, p_eliminated: false };

describe("with one call after the other", () => {
  let backend: TestBackend;
  let host: Player;
  let ben: Player;
  let cleo: Player;
  beforeAll(async () => {
    backend = await startBackend();
    host = await backend.player("Ana");
    ben = await backend.player("Ben");
    cleo = await backend.player("Cleo");
  });
  afterAll(() => backend.close());

  it("leaves a host three rooms: a new one takes the place of the one that has been quiet longest", async () => {
    const { id: host_id, client, call } = await backend.player("Dan");
    const open = async (...codes: number[]) =>
      (await client.from("rooms").insert(codes.map((code) => ({ code: `QM-${code}`, host_id, seed: 1 }))))
        .error;
    const own = async () =>
      (await client.from("rooms").select("id, code").eq("host_id", host_id).order("code")).data!;
    // Four rooms in one statement are refused as a whole; the loop then opens three of them one by
    // one.
    expect((await open(9001, 9002, 9003, 9004))?.message).toBe("Open one room at a time.");
    for (const code of [9001, 9002, 9003]) await open(code);
    // Ben's seat makes QM-9001 the room with the latest activity, so QM-9002 has now been quiet
    // longest and gives way to QM-9004. The quick match below then takes the place of QM-9003.
    await sit(ben, (await own())[0].id);
    expect(await open(9004)).toBeNull();
    expect((await own()).map(({ code }) => code)).toEqual(["QM-9001", "QM-9003", "QM-9004"]);
    const { code } = await call("quick_match", { p_character_id: "fox", p_color_id: "blue" });
    expect((await own()).map((room) => room.code).sort()).toEqual(["QM-9001", "QM-9004", code].sort());
    // The lobby test further down expects a single room in the list, so these must not stay open.
    await client.from("rooms").delete().eq("host_id", host_id);
  });

  // Counted up for each room, so that no two get the same code; the fixed codes in this group
  // start at 9001.
  let lastCode = 1000;
  /** A room with these players in it; the first is its host. */
  const roomOf = async (...players: Player[]) => {
    const [{ id, code }] = await backend.sql<{ id: string; code: string }>(
      "insert into public.rooms (code, host_id, seed) values ($1, $2, 1) returning id, code",
      [`QM-${++lastCode}`, players[0].id],
    );
    for (const player of players) await sit(player, id);
    return { id, code };
  };
  // Upserts, so a player who already has a seat renews it instead of adding a second. The server
  // fills in the empty name. A refusal is thrown with the server's text, which the tests compare.
  const sit = async (player: Player, room_id: string) => {
    const seat = { room_id, user_id: player.id, username: "", character_id: "fox", color_id: "blue" };
    const { error } = await player.client
      .from("room_players")
      .upsert(seat, { onConflict: "room_id,user_id" });
    if (error) throw new Error(error.message);
  };
  const leave = (player: Player, room: string) =>
    player.client.from("room_players").delete().eq("room_id", room).eq("user_id", player.id);
  const row = async (id: string) =>
    (await backend.sql<Record<string, string>>("select * from public.rooms where id = $1", [id]))[0];
  // Sorted by name, not by order of joining, and includes players who left during a running round.
  const seated = async (id: string) =>
    (await backend.sql("select username from public.room_players where room_id = $1 order by 1", [id])).map(
      (seat) => seat.username,
    );
  /** Lets time pass for a room and its rounds. */
  const wait = async (id: string, seconds: number) => {
    // The start is stored for the room and for each of its rounds; both are moved, so that they
    // keep telling the same time.
    for (const [table, key, column] of [
      ["public.rooms", "id", "match_started_at"],
      ["private.room_rounds", "room_id", "started_at"],
    ])
      await backend.sql(
        `update ${table} set ${column} = ${column} - make_interval(secs => $2) where ${key} = $1`,
        [id, seconds],
      );
  };

  it("lets in who knows the PIN, and tells nobody else of the match", async () => {
    const { id, code } = await roomOf(host);
    const hide = (player: Player, p_pin: string | null, p_private = true) =>
      player.call("set_room_privacy", { p_room_id: id, p_private, p_pin });
    const join = (player: Player, p_pin: string) =>
      player.call("join_private_room", {
        ...{ p_code: code.toLowerCase(), p_pin, p_username: "Boss" },
        ...{ p_character_id: "fox", p_color_id: "blue" },
      });
    expect(await join(ben, "0420")).toEqual({ ok: false, reason: "not_private", room: null });
    // Two of the four are Arabic-Indic digits, which a check for digits of any script would let
    // through.
    await expect(hide(host, "42٣٤")).rejects.toThrow("4 digits");
    await expect(hide(ben, "0420")).rejects.toThrow("Only the host");
    expect(await hide(host, "0420")).toMatchObject({ id, is_public: false });

    expect(await join(ben, "0421")).toMatchObject({ ok: false, reason: "wrong_pin" });
    expect(await join(ben, "0420")).toMatchObject({ ok: true, reason: null, room: { id, code } });
    expect(await seated(id)).toEqual(["Ana", "Ben"]);
    // With two seats, both taken, Ben still gets in, since one of them is Ben's own; Cleo does
    // not.
    await backend.sql("update public.rooms set max_players = 2 where id = $1", [id]);
    expect(await join(ben, "0420")).toMatchObject({ ok: true });
    expect(await join(cleo, "0420")).toMatchObject({ ok: false, reason: "full" });
    // Together with the answer "full" these are five tries for Cleo. The sixth is turned away
    // though its PIN is right, so the limit comes before the look at the PIN.
    for (let i = 0; i < 4; i++) expect(await join(cleo, "9999")).toMatchObject({ reason: "wrong_pin" });
    expect(await join(cleo, "0420")).toMatchObject({ ok: false, reason: "rate_limited" });

    await host.call("online_start_match", { p_room_id: id });
    const find = async (player: Player) =>
      (await player.call<object[]>("find_room_by_code", { p_code: code }))[0];
    // Both find the room by its code, but only Ben, who is seated, learns which match is running.
    expect(await find(ben)).toMatchObject({ id, match_id: expect.any(String) });
    expect(await find(cleo)).toMatchObject({ id, match_id: null, match_started_at: null });
    expect(await join(cleo, "0420")).toMatchObject({ reason: "started" });
    expect(await cleo.call("find_room_by_code", { p_code: "QM-9999" })).toEqual([]);
  });

  it("lists waiting rooms and clears away those without a host", async () => {
    const open = await roomOf(host, ben);
    // One room loses its host and is made 16 minutes old; the other's match began 3,700 seconds
    // ago, a little over an hour. Both have to go from the table, not just from the list.
    const [left, over] = [await roomOf(ben), await roomOf(cleo)];
    await leave(ben, left.id);
    await backend.sql("update public.rooms set created_at = now() - interval '16 min' where id = $1", [
      left.id,
    ]);
    await cleo.call("online_start_match", { p_room_id: over.id });
    await wait(over.id, 3700);
    expect(await host.call("list_lobby_rooms")).toEqual([
      {
        ...{ id: open.id, code: open.code, world: "summer", game_mode: "deathmatch" },
        ...{ players: 2, max_players: 16, is_private: false },
      },
    ]);
    expect(await row(left.id)).toBeUndefined();
    expect(await row(over.id)).toBeUndefined();
  });

  it("keeps the room of a host who passes the code on, and leads no stranger into it meanwhile", async () => {
    const { id, code } = await roomOf(host, ben);
    // Strangers come in by the list or by a quick match. The latter gives Cleo a seat in the room
    // it finds, which is why `hostSilentFor` first clears Cleo's seats.
    const strangersFind = async () => [
      (await cleo.call<{ id: string }[]>("list_lobby_rooms")).some((room) => room.id === id),
      (await cleo.call("quick_match", { p_character_id: "fox", p_color_id: "blue" })).id === id,
    ];
    const hostSilentFor = async (seconds: number) => {
      await backend.sql("delete from public.room_players where user_id = $1", [cleo.id]);
      await backend.sql(
        "update public.room_players set seen_at = now() - make_interval(secs => $3) where (room_id, user_id) = ($1, $2)",
        [id, host.id, seconds],
      );
      // Ben's write comes after the host's time was set back, so the room has an active guest and
      // a silent host.
      await ben.client
        .from("room_players")
        .update({ is_ready: true })
        .eq("room_id", id)
        .eq("user_id", ben.id);
    };
    // After 140 seconds the room is still offered to strangers. After 14 minutes it is not, but
    // its code still leads to it and a seat can be taken. After 16 minutes it is deleted, even
    // with Ben in it.
    await hostSilentFor(140);
    expect(await strangersFind()).toEqual([true, true]);
    await hostSilentFor(14 * 60);
    expect(await strangersFind()).toEqual([false, false]);
    expect(await cleo.call("find_room_by_code", { p_code: code })).toMatchObject([{ id }]);
    await sit(cleo, id);
    await hostSilentFor(16 * 60);
    expect(await row(id)).toBeUndefined();
  });

  it("gives the seat back to who closed the tab, and a running round to nobody else", async () => {
    const dan = await backend.player("Dan");
    const { id, code } = await roomOf(host, dan, ben);
    await host.call("set_room_privacy", { p_room_id: id, p_private: true, p_pin: "0420" });
    await host.call("online_start_match", { p_room_id: id });
    await wait(id, 16);
    await leave(dan, id);

    const seat = { p_username: "", p_character_id: "fox", p_color_id: "blue" };
    // Ben has not left, and whoever has a seat needs no PIN to come back, so an empty one will do.
    const entered = await ben.call("join_private_room", { p_code: code, p_pin: "", ...seat });
    expect(entered).toMatchObject({ ok: true, room: { id } });
    await sit(ben, id);
    for (const player of [dan, cleo])
      await expect(sit(player, id)).rejects.toThrow("That match has already started.");
    // Places and teams of the round follow from the list, also for who comes back.
    const seats = await ben.client.from("room_players").select("*").eq("room_id", id).order("joined_at");
    // Dan keeps the second place, with `left_at` set, and Ben's return doesn't move Ben. Dropping
    // or reordering rows would shift the places of those behind.
    expect(seats.data!.map(({ user_id, left_at }) => [user_id, left_at !== null])).toEqual([
      [host.id, false],
      [dan.id, true],
      [ben.id, false],
    ]);
  });

  it("gives the seat back to who left between two rounds, until the next one starts", async () => {
    const { id } = await roomOf(host, ben, cleo);
    await host.call("set_room_privacy", { p_room_id: id, p_private: true, p_pin: "0420" });
    await host.call("online_start_match", { p_room_id: id });
    await wait(id, 16);
    await leave(ben, id);
    await expect(sit(ben, id)).rejects.toThrow("That match has already started.");

    // With Cleo's result settled, round 1 counts as over and seats can be taken again, by Ben, who
    // left during the round, and by Cleo, who leaves after it.
    await cleo.call("online_settle_round", { p_room_id: id, p_round: 1, p_position: 1, ...RESULT });
    for (const player of [ben, cleo]) {
      await leave(player, id);
      await sit(player, id);
    }
    // Cleo is away when round 2 starts, so the seat is dropped and can't be taken again while that
    // round runs.
    await leave(cleo, id);
    await host.call("online_start_next_round", { p_room_id: id, p_round: 2 });
    expect(await seated(id)).toEqual(["Ana", "Ben"]);
    await expect(sit(cleo, id)).rejects.toThrow("That match has already started.");
  });

  it("opens a room with a new PIN after strangers have tried all that they may", async () => {
    const { id, code } = await roomOf(host);
    const lock = (p_pin: string) => host.call("set_room_privacy", { p_room_id: id, p_private: true, p_pin });
    const join = async (player: Player, p_pin: string) => {
      // Lifts the limit of the single player, so that only the count for the room is left to
      // refuse a try.
      await backend.sql("delete from private.rate_limits where key = $1", [`pin:${player.id}`]); // a minute later
      const seat = { p_username: "", p_character_id: "fox", p_color_id: "blue" };
      return (await player.call("join_private_room", { p_code: code, p_pin, ...seat })).reason;
    };
    await lock("0420");
    // 3 strangers with 20 tries each make 60 wrong PINs. After that even the right one from
    // someone new is refused, so this count belongs to the room and not to the player.
    for (let stranger = 0; stranger < 3; stranger++) {
      const player = await backend.player();
      for (let tries = 0; tries < 20; tries++) expect(await join(player, "9999")).toBe("wrong_pin");
    }
    const friend = await backend.player();
    expect(await join(friend, "0420")).toBe("rate_limited_hour");
    // A new PIN starts the count afresh, which gives the host a way to let friends in.
    await lock("0421");
    expect(await join(friend, "0421")).toBeNull();
  });

  it("starts 300 rounds an hour for a host, in all rooms together", async () => {
    const busy = await backend.player();
    const [first, second] = [await roomOf(busy), await roomOf(busy)];
    // Round 1 here and rounds 2 to 300 in the loop use up the 300. The start in the second room
    // would be number 301, and its refusal leaves that room in the lobby.
    await busy.call("online_start_match", { p_room_id: first.id });
    for (let p_round = 2; p_round <= 300; p_round++)
      await busy.call("online_start_next_round", { p_room_id: first.id, p_round });
    await expect(busy.call("online_start_match", { p_room_id: second.id })).rejects.toThrow(
      "Too many rounds",
    );
    expect(await row(second.id)).toMatchObject({ status: "lobby" });
  });

  it("starts once, and keeps who leaves in the seat list until the next round", async () => {
    const { id } = await roomOf(host, ben, cleo);
    await expect(ben.call("online_start_match", { p_room_id: id })).rejects.toThrow("Only the host");
    await host.call("online_start_match", { p_room_id: id });
    const first = await row(id);
    expect(first).toMatchObject({ status: "playing", round_no: 1 });
    // A second start and a jump to round 3 are passed over without an error. The whole row is
    // compared, so not even the start time may move.
    await host.call("online_start_match", { p_room_id: id });
    await host.call("online_start_next_round", { p_room_id: id, p_round: 3 });
    expect(await row(id)).toEqual(first);

    await wait(id, 7);
    await leave(cleo, id);
    expect(await seated(id)).toEqual(["Ana", "Ben", "Cleo"]);
    await host.call("online_start_next_round", { p_room_id: id, p_round: 2 });
    expect(await seated(id)).toEqual(["Ana", "Ben"]);
    const second = await row(id);
    // The seed belongs to the room and stays, while the new round gets a match id of its own.
    expect(second).toMatchObject({ round_no: 2, seed: first.seed });
    expect(second.match_id).not.toBe(first.match_id);
  });

  it("pays each player's round once, also days after the room was closed", async () => {
    const { id } = await roomOf(host, ben);
    const settle = (player: Player, p_position: number, change: object = {}) =>
      player.call("online_settle_round", { p_room_id: id, p_round: 1, p_position, ...RESULT, ...change });
    await host.call("online_start_match", { p_room_id: id });
    await expect(settle(ben, 1)).rejects.toThrow("only just begun");
    await wait(id, 11);
    // The record in `room_rounds` has to outlive the room, since a result may arrive late. Neither
    // six days nor the start of a match in another room may remove it.
    await host.client.from("rooms").delete().eq("id", id);
    await backend.sql("update private.room_rounds set created_at = now() - interval '6 days'");
    await cleo.call("online_start_match", { p_room_id: (await roomOf(cleo)).id });
    expect(await settle(ben, 1)).toEqual({ xp: 230, coins: 110 });
    // The same answer again, not a second payment: the stored state below shows 110 coins and one
    // win.
    expect(await settle(ben, 1)).toEqual({ xp: 230, coins: 110 });
    expect(await settle(host, 2, { p_kos: 500 })).toEqual({ xp: 280, coins: 115 });
    await expect(settle(cleo, 1)).rejects.toThrow(new Error(DID_NOT_PLAY));
    expect(
      await backend.sql("select coins::int, online_wins from private.player_state where user_id = $1", [
        ben.id,
      ]),
    ).toEqual([{ coins: 110, online_wins: 1 }]);
  });

  it("refuses in the very words that the game translates", async () => {
    const { id } = await roomOf(ben, host);
    const lock = (p_pin: string) => ben.call("set_room_privacy", { p_room_id: id, p_private: true, p_pin });
    const start = (p_room_id: string) => ben.call("online_start_match", { p_room_id });
    // The list must equal the keys of `REFUSAL_KEYS` exactly, so a reworded message, a key without
    // a case here or a case without a key makes the test fail.
    const refusals: string[] = [];
    // A call that goes through adds nothing, and the list comes out too short.
    const refused = (call: Promise<unknown>) => call.catch(({ message }) => refusals.push(message));

    await backend.sql("update public.rooms set max_players = 2 where id = $1", [id]);
    await refused(sit(cleo, id));
    await refused(lock("42"));
    await lock("0420");
    await refused(sit(cleo, id));
    // Stands for 300 rounds started just now; deleted again below, as the next start has to
    // succeed.
    await backend.sql("insert into private.rate_limits values ($1, now(), 300)", [`rounds:${ben.id}`]);
    await refused(start(id));
    await backend.sql("delete from private.rate_limits where key = $1", [`rounds:${ben.id}`]);
    await start(id);
    // The match is running by now, so Cleo is refused for that and no longer for the missing PIN.
    await refused(sit(cleo, id));
    await refused(start(randomUUID()));
    expect(refusals.sort()).toEqual([...REFUSAL_KEYS.keys()].sort());
  });

  it("keeps each player's first word on a round's end, for whoever was away, also after the room is closed", async () => {
    const { id } = await roomOf(host, ben);
    // Without a winner `p_places` is undefined, and the call just asks for what has been reported
    // so far. That is allowed even while a report would still be too early.
    const tell = (player: Player, winner?: string, round = 1) =>
      player.call("online_round_results", {
        ...{ p_room_id: id, p_round: round },
        p_places: winner && [{ id: winner }],
      });
    await host.call("online_start_match", { p_room_id: id });
    await expect(tell(ben, "ben")).rejects.toThrow("only just begun");
    expect(await tell(ben)).toEqual([]);
    await wait(id, 11);
    expect(await tell(ben, "ben")).toEqual([[{ id: "ben" }]]);
    const both = [[{ id: "ben" }], [{ id: "ana" }]];
    // Reports are listed in the order in which they came, one for each player. Ben's later "ana"
    // changes nothing, and Ben still gets the full list.
    expect(await tell(host, "ana")).toEqual(both);
    expect(await tell(ben, "ana")).toEqual(both);
    await expect(tell(ben, "x".repeat(9000))).rejects.toThrow("no result");
    await expect(tell(cleo)).rejects.toThrow(new Error(DID_NOT_PLAY));
    await host.client.from("rooms").delete().eq("id", id);
    expect(await tell(host)).toEqual(both);
  });

  it("stores 300 reports an hour for an account; repeated questions don't count", async () => {
    const busy = await backend.player();
    // Writes the rounds straight into the table, begun a minute ago so that reports are not
    // refused as too early.
    const [{ room }] = await backend.sql(
      `insert into private.room_rounds (room_id, round, started_at, players)
        select $1, n, now() - interval '1 minute', array[$2, $3]::uuid[] from generate_series(1, 301) n
        returning room_id as room`,
      [randomUUID(), busy.id, ben.id],
    );
    const tell = (player: Player, p_round: number) =>
      player.call("online_round_results", { p_room_id: room, p_round, p_places: [{ id: player.id }] });
    // 20 reports on round 1 count once. With rounds 2 to 300 that makes 300, so round 301 is over
    // the limit.
    for (let repeat = 0; repeat < 20; repeat++) await tell(busy, 1);
    for (let round = 2; round <= 300; round++) await tell(busy, round);
    expect(await tell(busy, 300)).toEqual([[{ id: busy.id }]]);
    // Over the limit a report is left out without an error. Ben's report on the same round is
    // stored, as the limit is per account.
    expect(await tell(busy, 301)).toEqual([]);
    expect(await tell(ben, 301)).toEqual([[{ id: ben.id }]]);
  });

  it("takes every mode that rooms are played in", async () => {
    const { id } = await roomOf(host);
    for (const game_mode of GAME_MODES)
      expect(
        (await host.client.from("rooms").update({ game_mode }).eq("id", id)).error,
        game_mode,
      ).toBeNull();
  });

  it("plays the map with the most votes; a tie keeps the current one", async () => {
    const players = [host, ben, cleo, await backend.player(), await backend.player()];
    const { id } = await roomOf(...players);
    const open = (player: Player, p_round: number) =>
      player.call<{ options: string[]; current: string }>("open_map_vote", { p_room_id: id, p_round });
    const vote = (player: Player, p_round: number, p_map_id: string) =>
      player.call("cast_map_vote", { p_room_id: id, p_round, p_map_id });
    // Starts the round, lets each player ask for the outcome, and checks that all are told the
    // world in the room's row, which it returns.
    const next = async (p_round: number) => {
      await host.call("online_start_next_round", { p_room_id: id, p_round });
      const worlds = players.map((player) => player.call("resolve_map_vote", { p_room_id: id, p_round }));
      const { world } = await row(id);
      expect(await Promise.all(worlds)).toEqual(players.map(() => ({ world })));
      return world;
    };
    await host.call("online_start_match", { p_room_id: id });
    const { options, current } = await open(ben, 2);
    expect([new Set(options).size, options[0], current]).toEqual([4, "summer", "summer"]);
    expect(await open(host, 2)).toEqual({ options, current, round: 2 });
    // Round 1 is running, so round 3 has no vote yet. An id that is not among the options gets the
    // same answer as a late vote.
    await expect(open(host, 3)).rejects.toThrow("no vote");
    await expect(vote(ben, 2, "constructor")).rejects.toThrow("over");

    // `players[1]` votes twice, and the later vote replaces the earlier. That leaves 1 vote for
    // summer and 2 each for the next two maps. As those two tie, the current map stays, though it
    // has fewer votes than either.
    await vote(players[0], 2, options[0]);
    await vote(players[1], 2, options[0]);
    await vote(players[1], 2, options[1]);
    await vote(players[2], 2, options[1]);
    await vote(players[3], 2, options[2]);
    expect(await vote(players[4], 2, options[2])).toEqual({
      counts: { [options[0]]: 1, [options[1]]: 2, [options[2]]: 2 },
    });
    expect(await next(2)).toBe("summer");
    await expect(vote(ben, 2, options[1])).rejects.toThrow("over");

    // A single vote is enough to win. Round 4 then gets no vote at all and keeps that map.
    const wished = (await open(ben, 3)).options[3];
    await vote(ben, 3, wished);
    expect(await next(3)).toBe(wished);
    expect((await open(ben, 4)).current).toBe(wished);
    expect(await next(4)).toBe(wished);
  });
});

describe("with calls at the same time, on a full server", () => {
  let pg: FullPostgres;
  // Two connections, since calls over a single one would run one after the other and never meet.
  let a: Connection;
  let b: Connection;
  beforeAll(async () => {
    pg = await startPostgres();
    [a, b] = [pg.connect(), pg.connect()];
  });
  afterAll(() => pg.close());

  const roomOf = async (code: string, ...players: string[]) => {
    const room = await pg.sql<string>(
      `insert into public.rooms (code, host_id, seed) values ('${code}', '${players[0]}', 1) returning id`,
    );
    for (const player of players) await pg.sql(seat(room, player));
    return room;
  };
  const seat = (room: string, player: string) =>
    `insert into public.room_players (room_id, user_id, username, character_id, color_id)
      values ('${room}', '${player}', 'x', 'fox', 'blue')`;

  it("starts one match and pays a round once", async () => {
    const [host, ben] = [await pg.player(), await pg.player()];
    const p_room_id = await roomOf("QM-1111", host, ben);
    const start = (by: Connection) => by.call(host, "online_start_match", { p_room_id });
    // Both starts come from the host at once. If each made a match, the id in the room and the one
    // stored for its round could differ.
    await Promise.all([start(a), start(b)]);
    expect(
      await pg.sql(`select match_id = (select match_id from private.room_rounds where room_id = r.id)
        from public.rooms r where id = '${p_room_id}'`),
    ).toBe("t");
    await pg.sql("update private.room_rounds set started_at = now() - interval '9 s'");
    const settle = (by: Connection) =>
      by.call(ben, "online_settle_round", { p_room_id, p_round: 1, p_position: 1, ...RESULT });
    // Both calls are told the same pay, but the balance below is 110 and not 220.
    expect(await Promise.all([settle(a), settle(b)])).toEqual([
      { xp: 230, coins: 110 },
      { xp: 230, coins: 110 },
    ]);
    expect(await pg.sql(`select coins from private.player_state where user_id = '${ben}'`)).toBe(110);
  });

  it("brings two together who look for a match at the same moment", async () => {
    const [ana, ben] = [await pg.player(), await pg.player()];
    const look = { p_character_id: "fox", p_color_id: "blue" };
    const found: unknown[] = [];
    const search = (by: Connection, player: string) => async () =>
      found.push((await by.call(player, "quick_match", look)).id);
    // With a room left over, both could find that one, and the test would show nothing.
    await pg.sql("delete from public.rooms");
    // An exclusive table lock lets plain reads through and holds back writes. So both searches can
    // look, find no room and wait to open one, which is the moment when two rooms could come
    // about.
    await pg.whileHeld("lock public.rooms in exclusive mode", search(a, ana), search(b, ben));
    expect(found).toEqual([expect.any(String), found[0]]);
    // As after an answer that got lost.
    await search(b, ben)();
    expect(found[2]).toBe(found[0]);
    // Three searches, two seats: the repeated one kept the seat that Ben had.
    expect(await pg.sql("select count(*) from public.room_players")).toBe(2);
  });

  it("closes a room while a player leaves it", async () => {
    const [host, ben] = [await pg.player(), await pg.player()];
    const room = await roomOf("QM-2222", host, ben);
    // Holding the room's row makes the host's deletion wait while Ben's departure is sent. The
    // room has to be gone afterwards, whichever is done first.
    await pg.whileHeld(
      `select from public.rooms where id = '${room}' for update`,
      () => a.as(host, `delete from public.rooms where id = '${room}'`),
      () => b.as(ben, `delete from public.room_players where room_id = '${room}' and user_id = '${ben}'`),
    );
    expect(await pg.sql("select count(*) from public.rooms where code = 'QM-2222'")).toBe(0);
  });
});
