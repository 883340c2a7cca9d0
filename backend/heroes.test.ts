/*
 * Tests how the rounds of Heroes are settled from what the players' pages report after the end:
 * who wins, what is paid or paid later, and whether the record changes. Most tests let playRound
 * put all four players into a round and move its end into the past, then report with settle and
 * read with collect or ask. The players and their coins last for the whole file, while rounds and
 * the record are reset before each test. The last two tests cover who may enter a round's channel
 * and when a round disappears.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from "vitest";
import { HEROES } from "../src/online/worlds/heroes";
import { joinedSocket } from "./server/realtime/testSockets";
import { type Player, startBackend, type TestBackend } from "./testing";

let backend: TestBackend;
let players: Player[];
beforeAll(async () => {
  backend = await startBackend();
  players = await Promise.all(["Ana", "Ben", "Cleo", "Dan"].map((name) => backend.player(name)));
});
afterAll(() => backend.close());
// playRound updates every round there is and uses the first one returned, so none may be left
// over. The record starts at 60, which a result has to exceed.
beforeEach(async () => {
  await backend.sql("delete from private.heroes_rounds");
  await backend.sql("update public.heroes_best set percent = 60, participants = '[]', no = null");
});

const ask = (player: Player, p_present = true, p_release = false) =>
  player.call<{ roundKey: string; paidRound: string | null }>("heroes_my_match_state", {
    p_present,
    p_release,
  });
/** As older pages do, unless `p_away` is given. */
const settle = (
  player: Player,
  p_round_key: string,
  p_blue_percent: number,
  p_red_percent: number,
  p_away?: boolean,
) => player.call("heroes_settle_round", { p_round_key, p_blue_percent, p_red_percent, p_away });
const collect = (player: Player, p_round_key: string) => player.call("heroes_collect_round", { p_round_key });
const best = async () =>
  (
    await backend.sql("select percent, jsonb_array_length(participants) as heroes from public.heroes_best")
  )[0];

/** Everybody plays a round, which has ended so many seconds ago. */
async function playRound(seconds = 1): Promise<string> {
  // Asking as present is what puts a player into the round.
  for (const player of players) await ask(player);
  const [{ no }] = await backend.sql(
    `update private.heroes_rounds set started_at = now() - interval '15 min',
      ends_at = now() - make_interval(secs => $1) returning no`,
    [seconds],
  );
  return `h${no}`;
}

it("hears no report before the end", async () => {
  const [ana, ben] = players;
  // A negative number puts the end one second into the future.
  const key = await playRound(-1);
  await expect(settle(ana, key, 0, 100)).rejects.toThrow("still running");
  await backend.sql("update private.heroes_rounds set ends_at = now()");
  expect(await settle(ben, key, 80, 20)).toMatchObject({ winner: "blue", coins: 500 });
});

// Each row has the reports as blue and red percent, then the winner and the record afterwards. For
// three, the middle one decides: of 0, 78 and 80 it is 78. For an even number, the winner follows
// the middle report that is better for blue, and the record the one that is worse: 100 and 70 give
// blue a win with 70. In the row that red wins, its 69 percent leaves the record at 60.
it.each([
  ["one", [[80, 20]], "blue", 80],
  [
    "two who differ, which gives the pay and no record",
    [
      [0, 100],
      [80, 20],
    ],
    "blue",
    60,
  ],
  [
    "two, of whom one boasts",
    [
      [100, 0],
      [70, 30],
    ],
    "blue",
    70,
  ],
  [
    "three, of whom one spoils it",
    [
      [0, 100],
      [80, 20],
      [78, 22],
    ],
    "blue",
    78,
  ],
  [
    "three, of whom one boasts",
    [
      [100, 0],
      [30, 70],
      [31, 69],
    ],
    "red",
    60,
  ],
  [
    "four",
    [
      [100, 0],
      [45, 46],
      [46, 45],
      [0, 100],
    ],
    "blue",
    60,
  ],
])("takes the middle report of %s", async (_whom, reports, winner, record) => {
  const key = await playRound();
  for (const [i, [blue, red]] of reports.entries()) await settle(players[i], key, blue, red);
  // Whoever collects needn't have reported: Dan does so only in the row with four reports. A new
  // record names all four players, not just those who reported.
  expect(await collect(players[3], key)).toMatchObject({ winner, gold: record > 60 });
  expect(await best()).toEqual({ percent: record, heroes: record > 60 ? 4 : 0 });
});

it("pays the difference once to whoever was paid too little, and tells them of it", async () => {
  const [ana, ben, cleo] = players;
  const coins = async ({ id }: Player) =>
    (
      await backend.sql<{ coins: string }>("select coins from private.player_state where user_id = $1", [id])
    )[0].coins;
  // Ana may not have a row yet, and reading its coins then throws, which counts as 0. The
  // difference is compared because earlier tests may have paid her.
  const before = Number(await coins(ana).catch(() => 0));
  const key = await playRound(20);
  expect(await collect(ana, key)).toMatchObject({ winner: null, xp: 100, coins: 0 });
  expect(await settle(ben, key, 10, 20)).toMatchObject({ winner: "red", xp: 100, coins: 0 });
  // Red's win is worth the same 100 xp that she already has, so there is nothing to tell her.
  expect((await ask(ana)).paidRound).toBeNull();

  expect(await settle(cleo, key, 70, 30)).toMatchObject({ winner: "blue", xp: 300, coins: 500 });
  // The coins arrive with Cleo's report, before Ana's page asks again.
  expect(Number(await coins(ana)) - before).toBe(500);
  for (const player of [ana, ben]) {
    expect((await ask(player)).paidRound).toBe(key);
    // A win is worth 300 xp and 500 coins. Both had 100 xp and no coins, so 200 and 500 are still
    // due.
    expect(await collect(player, key)).toMatchObject({ winner: "blue", xp: 200, coins: 500 });
    expect((await ask(player)).paidRound).toBeNull();
    expect(await collect(player, key)).toMatchObject({ xp: 0, coins: 0 });
  }
});

it("pays whoever stayed to the end, though no page asks for the round again, and names the round until it is read", async () => {
  const [ana, ben, cleo] = players;
  const key = await playRound(20);
  // Last seen two minutes ago, while the round ended 20 seconds ago: Cleo had left before the end
  // and gets nothing.
  await backend.sql(
    "update private.heroes_players set seen_at = now() - interval '2 min' where user_id = $1",
    [cleo.id],
  );
  await settle(ben, key, 70, 30);
  const paidRounds = () =>
    Promise.all([ana, cleo].map(async (player) => (await ask(player, false)).paidRound));
  expect(await paidRounds()).toEqual([null, null]); // Ana's card may still ask
  // The end is now 31 seconds ago. Moving seen_at by the same amount keeps Ana present at the end
  // and Cleo absent.
  await backend.sql("update private.heroes_rounds set ends_at = ends_at - interval '11 s'");
  await backend.sql("update private.heroes_players set seen_at = seen_at - interval '11 s'");
  expect(await paidRounds()).toEqual([key, null]);
  expect(await paidRounds()).toEqual([key, null]);
  const paid = { roundXp: 300, roundCoins: 500 };
  // The answer to a card may be lost.
  expect(await ana.call("heroes_collect_round", { p_round_key: key, p_read: false })).toMatchObject(paid);
  expect(await paidRounds()).toEqual([key, null]);
  // xp and coins are what this player hasn't been told of yet; roundXp and roundCoins are the
  // round's whole pay and stay the same on every call.
  expect(await collect(ana, key)).toMatchObject({ winner: "blue", xp: 300, coins: 500, ...paid });
  expect(await collect(ana, key)).toMatchObject({ xp: 0, coins: 0, ...paid });
  expect(await paidRounds()).toEqual([null, null]);
});

it("names a round that has paid also when the answer to its report got lost, but not to older pages", async () => {
  const [ana, ben] = players;
  const key = await playRound();
  // Passing p_away marks a newer page. Ben's call leaves it out, so his round isn't named to him.
  await settle(ana, key, 70, 30, false);
  await settle(ben, key, 70, 30);
  expect([(await ask(ana)).paidRound, (await ask(ben)).paidRound]).toEqual([key, null]);
});

it("takes the land of pages that were away at the end if nobody saw it, and pays the difference", async () => {
  const [ana, ben, cleo, dan] = players;
  const key = await playRound(9);
  // A page that was away isn't heard 9 seconds after the end. One second more and the same report
  // counts.
  expect(await settle(ana, key, 70, 30, true)).toBeNull();
  await backend.sql("update private.heroes_rounds set ends_at = ends_at - interval '1 s'");
  expect(await collect(dan, key)).toMatchObject({ winner: null, roundXp: 100 }); // a hidden page
  expect(await settle(ana, key, 70, 30, true)).toMatchObject({ winner: "blue", bluePercent: 70 });
  // With two such reports, 70 and 80, the one better for blue is shown.
  expect(await settle(ben, key, 80, 20, true)).toMatchObject({ winner: "blue", bluePercent: 80 });
  for (const player of [ana, ben, dan]) {
    expect((await ask(player)).paidRound).toBe(key);
    expect(await collect(player, key)).toMatchObject({ winner: "blue", roundXp: 300, roundCoins: 500 });
  }
  // Once somebody has seen the end, no other land counts.
  await settle(cleo, key, 75, 25, false);
  expect(await settle(dan, key, 0, 100, true)).toMatchObject({ winner: "blue", bluePercent: 75 });
});

it("gives a record that wasn't true back to its holders, and keeps no names meanwhile", async () => {
  const [ana, ben, cleo] = players;
  const holders = [cleo, { id: crypto.randomUUID() }].map(({ id }) => ({ id, name: "Cleo" })); // one is deleted
  await backend.sql("update public.heroes_best set participants = $1", [JSON.stringify(holders)]);
  const key = await playRound();
  // After 90 alone the record is 90. With 90 and 80 the lower one counts, so it falls to 80.
  for (const [player, blue] of [
    [ana, 90],
    [ben, 80],
  ] as const)
    expect(await settle(player, key, blue, 0)).toMatchObject({ best: { percent: blue } });
  const [{ beaten }] = await backend.sql("select beaten::text from private.heroes_rounds");
  expect(beaten).not.toContain("Cleo");
  // The middle of 10, 80 and 90 is still 80. Dan's second 10 makes 10 the lower middle, which is
  // no record, so the old 60 returns with the holder whose account exists.
  expect(await settle(cleo, key, 10, 0)).toMatchObject({ best: { percent: 80 } });
  const { best } = await settle(players[3], key, 10, 0);
  expect(best).toEqual({ percent: 60, participants: holders.slice(0, 1) });
});

it("lets nobody onto a round's channel who isn't in the round", async () => {
  const [ana, ben, cleo] = players;
  const { roundKey } = await ask(ana);
  const enter = (player: Player) =>
    joinedSocket(backend.url, HEROES.channelForKey(roundKey), player).then((socket) => socket.close());
  const refused = (player: Player) => expect(enter(player)).rejects.toThrow("No way");
  await enter(ana);
  // Asking without being present tells the key but doesn't put Ben into the round, so the channel
  // stays closed to him.
  expect((await ask(ben, false)).roundKey).toBe(roundKey); // as the lobby asks
  await refused(ben);
  expect((await ask(ben)).roundKey).toBe(roundKey);
  await enter(ben);

  // Too late for this round, Cleo gets the next one; and Ana stays until hers has been settled.
  await backend.sql("update private.heroes_rounds set ends_at = now() + interval '4 min'");
  expect((await ask(cleo)).roundKey).not.toBe(roundKey);
  await refused(cleo);
  // There are two rounds by now, so only the first is ended, by its key. Nobody has reported on it
  // yet.
  await backend.sql("update private.heroes_rounds set ends_at = now() where 'h' || no = $1", [roundKey]);
  await enter(ana);
});

it("drops a round with its last player", async () => {
  const [ana, ben] = players;
  const rounds = () => backend.sql("select from private.heroes_rounds");
  await ask(ana);
  await ask(ben);
  // Not present and releasing: this gives up the player's place. The round remains as long as Ben
  // is in it.
  await ask(ana, false, true);
  expect(await rounds()).toHaveLength(1);
  await ask(ben, false, true);
  expect(await rounds()).toHaveLength(0);
});
