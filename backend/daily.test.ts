/*
 * Checks the server's daily missions, login gift, season pass, outfit slots, invites and
 * one-chance board by calling its functions as players do. The first group makes one call after
 * the other on a backend that its tests share, so each test creates players of its own. Nothing
 * waits for real time: a test moves a stored date or count by SQL, then looks at what the next
 * call makes of it. The second group makes overlapping calls over separate connections to one
 * Postgres server. The expected sums include the 250 coins a new player owns.
 */
import { randomUUID } from "node:crypto";
import { afterAll, beforeAll, describe, expect, it } from "vitest";
import { MISSION_GOALS } from "../src/menus/daily/missions";
import { type FullPostgres, startPostgres } from "./lab/fullPostgres";
import { type Player, startBackend, type TestBackend } from "./testing";

describe("with one call after the other", () => {
  let backend: TestBackend;
  beforeAll(async () => {
    backend = await startBackend();
  });
  afterAll(() => backend.close());

  /** Changes what the server keeps of a player; `columns` is SQL. */
  const setState = (player: Player, columns: string) =>
    backend.sql(`update private.player_state set ${columns} where user_id = $1`, [player.id]);
  // No filter on the id: this relies on the player's own client seeing one profile only. With
  // several visible rows, single() would give an error and null data.
  const profile = async (player: Player) => (await player.client.from("profiles").select("*").single()).data;

  it("accepts a map only after the time that the maps before it take", async () => {
    const [ana, ben] = [await backend.player("Ana"), await backend.player("Ben")];
    const reach = (player: Player, p_map: number) => player.call("one_chance_reach", { p_map });
    expect(await ana.call("get_one_chance_board")).toEqual({ top: [], me: null });
    // Without a started run nothing is recorded, not even map 1; starting one is what brings the
    // best to 1 below.
    expect(await reach(ana, 2)).toEqual({ newBest: false, best: 0 });
    await ana.call("one_chance_start");
    await ben.call("one_chance_start");
    expect(await reach(ana, 2)).toEqual({ newBest: false, best: 1 });
    // 31 seconds are enough for the three maps before map 4, but not for the four before map 5,
    // which is refused further down.
    await setState(ana, "run_at = now() - interval '31 s'");
    expect(await reach(ana, 4)).toEqual({ newBest: true, best: 4 });
    // The answer may have been lost.
    expect(await reach(ana, 4)).toEqual({ newBest: true, best: 4 });
    expect(await reach(ana, 5)).toEqual({ newBest: false, best: 4 });
    expect(await reach(ana, 3)).toEqual({ newBest: false, best: 4 });
    // A repeated report counts as a new best only while that best is fresh. A minute later the
    // same map 4 is merely equal to it.
    await setState(ana, "best_at = now() - interval '1 min'");
    expect(await reach(ana, 4)).toEqual({ newBest: false, best: 4 });
    // Even an hour doesn't get map 25 accepted. The refusal leaves the run intact, since map 4 is
    // accepted right after it.
    await setState(ben, "run_at = now() - interval '1 h'");
    expect(await reach(ben, 25)).toEqual({ newBest: false, best: 1 });
    await reach(ben, 4);
    // Both stand at map 4, but ranks aren't shared: Ana, whose best is older, comes first.
    expect(await ben.call("get_one_chance_board")).toMatchObject({
      top: [
        { id: ana.id, name: "Ana", rank: 1, map: 4, me: false, look: { equipped_hat: "straw" } },
        { id: ben.id, name: "Ben", rank: 2, map: 4, me: true },
      ],
      me: { map: 4, rank: 2 },
    });
  });

  it("pays a finished mission once, and starts anew with the day", async () => {
    const player = await backend.player();
    const claim = (p_mission: string) => player.call("claim_daily_mission", { p_mission });
    const { missions, resetsIn } = await player.call<{ missions: object[]; resetsIn: number }>(
      "get_daily_missions",
    );
    const goals = Object.entries(MISSION_GOALS);
    expect(missions).toEqual(goals.map(([id, goal]) => ({ id, progress: 0, goal, claimed: false })));
    expect(resetsIn).toBe(Math.ceil(resetsIn));
    // The day ends at midnight UTC, so at 23:59:50 UTC about 10 seconds are left. The 5 seconds of
    // tolerance cover the time of the call and the rounding up.
    expect(Math.abs(resetsIn - (86_400 - ((Date.now() / 1000) % 86_400)))).toBeLessThan(5);
    await setState(player, "levels_won = 7, io_wins = 1");
    await expect(claim("online_win")).rejects.toThrow("no reward");
    // Every plain JavaScript object inherits this name, so a bare lookup in a table of missions
    // would find something.
    await expect(claim("constructor")).rejects.toThrow("no reward");
    // The empty objects match any mission, but the array's length must agree, so this also holds
    // the list to three with campaign_5 last.
    expect(await claim("campaign_5")).toMatchObject({
      granted: 100,
      state: { missions: [{}, {}, { progress: 7, claimed: true }] },
    });
    await expect(claim("campaign_5")).rejects.toThrow("no reward");
    // 250 + 100: neither the refused missions nor the second claim added anything.
    expect(await profile(player)).toMatchObject({ coins: 350 });
    expect(await player.call("get_my_color_pass")).toMatchObject({ points: 25 });
    // With the stored day in the past, the next call has to answer like the very first one, with
    // no progress and nothing claimed.
    await setState(player, "day = day - 1");
    expect(await player.call("get_daily_missions")).toMatchObject({ missions });
  });

  it("gives one gift a day, and begins again after a missed day", async () => {
    const player = await backend.player();
    const claim = () => player.call("claim_my_daily_login");
    expect(await player.call("get_my_daily_login")).toMatchObject({ day: 1, claimed: false });
    // The second claim of a day gets the same answer instead of an error, and the coins stay at
    // 250 + 50.
    for (const again of [false, true]) {
      expect(await claim(), `again: ${again}`).toMatchObject({
        state: { day: 1, claimed: true },
        kind: "coins",
      });
      expect(await profile(player)).toMatchObject({ coins: 300 });
    }
    // Six gifts taken, the last one yesterday, make today's the seventh, which is paid in diamonds
    // and leaves the coins alone.
    await setState(player, "gift_step = 6, gift_on = gift_on - 1");
    expect(await claim()).toMatchObject({ state: { day: 7, claimed: true }, kind: "diamonds" });
    expect(await profile(player)).toMatchObject({ coins: 300, diamonds: 10 });
    // The day after the seventh gift starts the row again at day 1.
    await setState(player, "gift_on = gift_on - 1");
    expect(await player.call("get_my_daily_login")).toMatchObject({ day: 1, claimed: false });
    // This takes gift_on back a second day, so a whole day was missed. Without the gap, step 3
    // would lead to day 4.
    await setState(player, "gift_step = 3, gift_on = gift_on - 1");
    expect(await player.call("get_my_daily_login")).toMatchObject({ day: 1, claimed: false });
  });

  it("counts matches for the season pass, but not faster than they can be played", async () => {
    const player = await backend.player();
    const play = (p_won: boolean) => player.call("add_my_pass_match", { p_won });
    expect(await player.call("get_my_color_pass")).toMatchObject({ points: 0, tier: 0 });
    await setState(player, "last_match_at = now() - interval '31 s'");
    // The 31 seconds since the last match have room for two matches. The third call doesn't fail,
    // it just isn't counted, which leaves 2 matches and 1 win.
    for (const won of [true, false, false]) await play(won);
    expect(await player.call("get_my_color_pass")).toMatchObject({ points: 25 });
    expect(await profile(player)).toMatchObject({ matches: 2, wins: 1 });
    // At 100 pass matches a further one isn't counted, although the clock has gone back another 15
    // seconds too.
    await setState(player, "last_match_at = last_match_at - interval '15 s', pass_matches = 100");
    await play(false);
    expect(await profile(player)).toMatchObject({ matches: 2, wins: 1 });
  });

  it("counts all matches of an evening that are reported at once, and each only once", async () => {
    const player = await backend.player();
    const matches = Array.from({ length: 40 }, () => randomUUID());
    // The first id comes once more at the end: 41 calls, of which 40 count.
    for (const p_request_id of [...matches, matches[0]])
      await player.call("add_my_pass_match", { p_won: true, p_request_id });
    expect(await profile(player)).toMatchObject({ matches: 40, wins: 40 });
  });

  it("collects all reached rewards of both lanes once", async () => {
    const player = await backend.player();
    interface Pass {
      rewards: { tier: number; free: object; gold: { category: string; item_id: string } }[];
      ends_at: string;
    }
    // Asked for before the points are set, because setState is a plain update and changes nothing
    // while the player has no row.
    await player.call("get_my_color_pass");
    // 1050 points reach tier 10; the 50 left over don't count as a tier.
    await setState(player, "points = 1050");
    const { rewards, ends_at, ...pass } = await player.call<Pass>("get_my_color_pass");
    expect(pass).toMatchObject({ season: new Date().toISOString().slice(0, 7), tier: 10, claimed_gold: [] });
    expect(new Date(ends_at).toISOString()).toMatch(/-01T00:00:00/);
    expect(rewards.map((tier) => tier.tier)).toEqual(Array.from({ length: 30 }, (_, i) => i + 1));
    // The indexes start at 0, so these are the gold rewards of tiers 10, 20 and 30.
    const items = [9, 19, 29].map((i) => rewards[i].gold);
    expect(items.map((item) => item.category)).toEqual(["hats", "shirts", "glasses"]);
    for (const item of items) expect(item.item_id).toMatch(/^neo-/);

    // 8 x 60 and 8 x 100 coins; twice 5 and once 10 diamonds
    expect(await player.call("claim_my_pass_rewards")).toMatchObject({
      state: { claimed_free: { length: 10 }, claimed_gold: { length: 10 } },
      items: [items[0]],
      coins_given: 1280,
      diamonds_given: 20,
    });
    // A claim with nothing left to collect succeeds with empty results; it doesn't throw.
    const nothing = { items: [], coins_given: 0, diamonds_given: 0 };
    expect(await player.call("claim_my_pass_rewards")).toMatchObject(nothing);
    expect(await profile(player)).toMatchObject({ coins: 1530, diamonds: 20 });
    expect((await profile(player)).owned_hats).toContain(items[0].item_id);

    // The player now owns the shirt of tier 20 before claiming that tier.
    await backend.sql("update public.profiles set owned_shirts = owned_shirts || $2::text where id = $1", [
      player.id,
      items[1].item_id,
    ]);
    // In an SQL update the right-hand sides read the old row, so `free` gets the gold tiers
    // claimed before, not 1 to 19. Gold tiers 20 to 30 are open, yet only the glasses of tier 30
    // are handed out, as the shirt is owned already.
    await setState(player, "points = 99999, gold = array(select generate_series(1, 19)), free = gold");
    expect(await player.call("claim_my_pass_rewards")).toMatchObject({ items: [items[2]] });
    // A stored season other than the current one makes the next call begin from zero, claims
    // included.
    await setState(player, "season = '2020-01'");
    expect(await player.call("get_my_color_pass")).toMatchObject({ tier: 0, claimed_free: [] });
  });

  it("keeps three looks", async () => {
    const player = await backend.player();
    const look = {
      ...{ p_character: "fox", p_color: "custom:#12ab34", p_hat: "wizard", p_shirt: "none" },
      ...{ p_glasses: "none", p_hat_color: "#ffffff", p_shirt_color: "#29a9ff" },
      ...{ p_shirt_accent_color: "#b9f4ff", p_glasses_color: "#ffd23f", p_shirt_print_bg: null },
    };
    // `other` is spread last, so that a test can replace single fields of the look.
    const save = (p_slot: number, other: object = {}) =>
      player.call("save_my_outfit_preset", { p_slot, ...look, ...other });
    const saved = {
      ...{
        slot: 3,
        character: "fox",
        color: "custom:#12ab34",
        hat: "wizard",
        shirt: "none",
        glasses: "none",
      },
      ...{ hatColor: "#ffffff", shirtColor: "#29a9ff", shirtAccentColor: "#b9f4ff" },
      ...{ glassesColor: "#ffd23f", shirtPrintBg: null },
    };
    expect(await save(3)).toEqual(saved);
    await save(1);
    // Saving to a used slot overwrites it, and an overlong name is cut to 40 characters instead of
    // being refused.
    expect(await save(1, { p_hat: "h".repeat(99) })).toMatchObject({ slot: 1, hat: "h".repeat(40) });
    await expect(save(4)).rejects.toThrow("no such slot");
    // Empty slots are left out, and the order is that of the slots, not of saving: 3 was saved
    // before 1.
    expect(await player.call("get_my_outfit_presets")).toMatchObject([{ slot: 1 }, { slot: 3 }]);
    expect(await player.call("load_my_outfit_preset", { p_slot: 3 })).toEqual(saved);
    await expect(player.call("load_my_outfit_preset", { p_slot: 2 })).rejects.toThrow("This slot is empty.");
  });

  it("rewards an invite once, and tells why another is refused", async () => {
    const [owner, friend, kid] = [await backend.player(), await backend.player(), await backend.player()];
    await backend.sql("update public.profiles set is_kid = true where id = $1", [kid.id]);
    const { code } = await owner.call<{ code: string }>("get_my_invite");
    expect(code).toMatch(/^[A-Z0-9]{8}$/);
    const claim = async (player: Player, p_code: string | null) =>
      (await player.call("claim_invite", { p_code })).reason;

    expect(await claim(kid, code)).toBe("Invites are not available for kid accounts");
    await expect(kid.call("get_my_invite")).rejects.toThrow("not available for kid accounts");
    // These fail on their form: lower case, too short, missing. "ABCD" below has a valid form, so
    // it gets as far as the search for its owner.
    for (const wrong of ["abcd", "ABC", null]) expect(await claim(friend, wrong)).toBe("Invalid invite code");
    expect(await claim(friend, "ABCD")).toBe("Invite code not found");
    expect(await claim(owner, code)).toBe("You cannot invite yourself");
    const age = (days: number) =>
      backend.sql("update auth.users set created_at = now() - make_interval(days => $2) where id = $1", [
        friend.id,
        days,
      ]);
    // Eight days are too old and six are new enough, so the limit lies between them.
    await age(8);
    expect(await claim(friend, code)).toBe("Only new accounts can use an invite link");
    await age(6);
    for (const again of [false, true])
      expect(await friend.call("claim_invite", { p_code: code }), `again: ${again}`).toEqual({
        awarded: true,
        reason: "Invite reward granted",
      });
    // For a while a repeated claim gets the first one's answer again. Ten minutes later it is told
    // that the invite is used up.
    await setState(friend, "invited_at = invited_at - interval '10 min'");
    expect(await claim(friend, code)).toBe("This account already used an invite");
    expect(await owner.call("get_my_invite")).toEqual({ code, invitedCount: 1, coinsEarned: 500 });
    expect(await profile(owner)).toMatchObject({ coins: 750 });

    await backend.sql("delete from public.profiles where id = $1", [friend.id]);
    expect(await claim(friend, code)).toBe("Account not ready");
    // This is the friend's tenth claim and the next one, the eleventh, hits the limit. Adding or
    // removing claims above may shift that point.
    await claim(friend, code);
    await expect(claim(friend, code)).rejects.toThrow("Too many tries");
  });
});

describe("with calls at the same time, on a full server", () => {
  let pg: FullPostgres;
  beforeAll(async () => {
    pg = await startPostgres();
  });
  afterAll(() => pg.close());

  it("pays the gift and the pass once to two open pages", async () => {
    const [player, a, b] = [await pg.player(), pg.connect(), pg.connect()];
    await a.call(player, "get_my_color_pass");
    await pg.sql(`update private.player_state set points = 100 where user_id = '${player}'`);
    for (const name of ["claim_my_daily_login", "claim_my_pass_rewards"])
      await Promise.all([a.call(player, name), b.call(player, name)]);
    // 250 to start with, 50 for the gift, and 60 + 100 for both lanes of the one tier that 100
    // points reach. A double payment would show in the sum.
    expect(await pg.sql(`select coins from public.profiles where id = '${player}'`)).toBe(250 + 50 + 160);
  });

  it("answers a repeated claim of an invite like the first, which is still running", async () => {
    const [owner, friend] = [await pg.player(), await pg.player()];
    const { code } = await pg.connect().call<{ code: string }>(owner, "get_my_invite");
    const claim = async () =>
      expect(await pg.connect().call(friend, "claim_invite", { p_code: code })).toMatchObject({
        awarded: true,
      });
    // Paying the owner means updating this locked row, so a claim can't finish while the lock is
    // held, and the second one meets the first still under way.
    await pg.whileHeld(`select from public.profiles where id = '${owner}' for update`, claim, claim);
    expect(await pg.sql(`select coins from public.profiles where id = '${owner}'`)).toBe(250 + 500);
  });

  // Each claim involves both accounts, from opposite sides. If they locked the two in opposite
  // order, Postgres would end the deadlock by aborting one of them.
  it("lets two new players use each other's code", async () => {
    const [a, b] = [pg.connect(), pg.connect()];
    // How the two calls overlap is up to chance, hence several rounds. Each needs new players, as
    // an account can use just one invite.
    for (let round = 0; round < 10; round++) {
      const [ana, ben] = [await pg.player(), await pg.player()];
      const invite = async (player: string) => (await a.call<{ code: string }>(player, "get_my_invite")).code;
      const [ofAna, ofBen] = [await invite(ana), await invite(ben)];
      const answers = await Promise.all([
        a.call(ana, "claim_invite", { p_code: ofBen }),
        b.call(ben, "claim_invite", { p_code: ofAna }),
      ]);
      expect(answers).toMatchObject([{ awarded: true }, { awarded: true }]);
    }
  });
});
