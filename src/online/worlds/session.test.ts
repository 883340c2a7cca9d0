/*
 * Plays open worlds with several clients on a simulated relay and checks that their copies of the
 * match agree again after trouble. A test fills a world, lets time pass, disturbs links, pages or
 * single copies, or hands a session forged messages, and then compares what the clients hold.
 * Since each client has its own `game`, a change made to one copy reaches the others only through
 * messages, and many tests depend on that delay. The later groups cover the shepherd who drives
 * the computer players, wins and the rounds after them, false claims, and the timetable of events.
 */
import { expect, test } from "vitest";
import { GRID, IO_CONFIG } from "../../core/tuning";
import { childSafeName, setDisplayNameMapper } from "../../data/names/names";
import { pageHidden } from "../../shell/pageHidden";
import { entityByUid, entityCell } from "../../sim/entity";
import { findFaults } from "../../sim/lab/headless";
import { encodeRuns } from "../../sim/peers/codec";
import { applyRemoteCut } from "../../sim/peers/remote";
import { advanceSweeps } from "../../sim/takeover";
import { setOwner, teamStandings, territoryPercent } from "../../sim/territory";
import { layTrailCell } from "../../sim/trail";
import type { MatchEntity, MatchState } from "../../sim/types";
import { byUid, disputedCells, drivers } from "../lab/compare";
import { fingerprint, hostileMessage, malformedMessage } from "../lab/junk";
import {
  enterWorld,
  fillWorld,
  gridSizeOf,
  hidePage,
  reloadPage,
  type WorldClient,
  type WorldKind,
  type WorldLab,
} from "../lab/labWorld";
import { inLab, labSeeds } from "../lab/linkLab";
import { isNpc } from "../npcs";
import { electLeader } from "../presence";
import { currentIoEvent } from "./events";
import { heroesMode } from "./heroes";
import type { IoWorldSession } from "./session";

const inWorld = (kind: WorldKind, seed: number, run: (lab: WorldLab) => Promise<void>) =>
  inLab<IoWorldSession, void>(seed, gridSizeOf(kind), async (lab) => {
    await run(lab);
    // Otherwise the page's stores would keep all sessions alive through many seeds.
    for (const { session } of lab.clients) void session.leave();
  });

/**
 * Two of these maps are equal only if both copies agree on who is alive and on the `kos` of each.
 */
const living = (game: MatchState) => byUid(game, ({ alive, kos }) => (alive ? kos : undefined));
const npcsOf = (game: MatchState) => Object.keys(living(game)).filter(isNpc);
const seen = (game: MatchState, uid: string) => entityByUid(game, uid) as MatchEntity;

/** Cells whose team differs between the copies. Which member holds them doesn't matter. */
function splitLand(games: readonly MatchState[]): number[] {
  // An owner number without an entity gives undefined, as does an entity without a team. Such
  // cells count as equal, so among entities without teams nothing is ever reported here.
  const teamOn = ({ entities, owner }: MatchState, cell: number) => entities[owner[cell]]?.team;
  return [...games[0].owner.keys()].filter((cell) =>
    games.some((game) => teamOn(game, cell) !== teamOn(games[0], cell)),
  );
}

const blueCells = (game: MatchState): number =>
  teamStandings(game).find(({ team }) => team === "blue")?.cells ?? 0;

/**
 * Three things have to agree: one game alone has the `ioShepherd` flag, the session of that same
 * client calls itself shepherd, and the computer players in every copy are driven by that client
 * and nobody else.
 */
function expectOneShepherd(lab: WorldLab): void {
  const shepherds = lab.clients.filter(({ game }) => game.ioShepherd);
  expect(shepherds.map(({ uid }) => uid)).toHaveLength(1);
  expect(lab.clients.filter(({ session }) => session.isShepherd)).toEqual(shepherds);
  const driven = drivers(lab.clients.map(({ game }) => game));
  for (const { game } of lab.clients) {
    for (const uid of npcsOf(game)) expect(driven[uid], uid).toEqual([shepherds[0].uid]);
  }
}

/** Stops all matches and lets the refreshes of land run. */
async function calmDown(lab: WorldLab): Promise<void> {
  await lab.rest(0.5);
  // A sweep may still have cells to hand over, so the sweeps of each copy are advanced before the
  // land is refreshed and compared.
  for (const { game } of lab.clients) advanceSweeps(game, true);
  await lab.settle(13);
}

// ---------------------------------------------------------------- worlds that go on

const KINDS: WorldKind[] = ["classic", "all or nothing", "heroes", "boss rush"];

test.each(KINDS.flatMap((kind) => labSeeds(1).map((seed) => ({ kind, seed }))))(
  "a $kind world comes back into step after losses, comings and goings, seed $seed",
  ({ kind, seed }) =>
    inWorld(kind, seed, async (lab) => {
      await fillWorld(lab, kind, 4);
      lab.relay.loss = 0.05;
      for (let i = 0; i < 14; i++) {
        // Squaring the random number favours low seats. With 4 clients the first is drawn whenever
        // the number is below 0.5, so in half of the draws instead of a quarter.
        const { clients } = lab;
        // The shepherd, who stands first, meets more than its share.
        const client = clients[Math.floor(Math.random() ** 2 * clients.length)];
        const { link, session } = client;
        const seconds = 1 + Math.random() * 8;
        const troubles = [
          () => link.mute(seconds),
          () => link.sleep(seconds),
          () => link.close(seconds),
          () => session.leave(),
          () => hidePage(client, seconds),
          () => reloadPage(lab, kind, client),
        ];
        // The list holds functions, so only the one that is drawn takes effect. If the client
        // isn't playing, this step passes without new trouble.
        if (session.status === "playing") troubles[Math.floor(Math.random() * troubles.length)]();
        if (clients.length < 8) enterWorld(lab, kind);
        await lab.play(3);
      }
      lab.relay.loss = 0;
      // Each timed trouble is shorter than 9 s, so even one from the last step is over well before
      // the copies are compared.
      await lab.play(22);
      await calmDown(lab);

      const games = lab.clients.map(({ game }) => game);
      for (const game of games) expect(living(game), `on ${game.ioUid}`).toEqual(living(games[0]));
      expect(disputedCells(games, ({ alive }) => alive)).toEqual([]);
      expect(splitLand(games)).toEqual([]);
      expectOneShepherd(lab);
      expect(lab.clients.filter(({ link }) => link.floods > 0)).toEqual([]);
    }),
);

test.each(KINDS)("%s: a second page of the shepherd's player gives way", (kind) =>
  inWorld(kind, 1, async (lab) => {
    const [shepherd, mate] = await fillWorld(lab, kind, 2);
    await lab.play(4);
    await calmDown(lab);
    const landOf = ({ game }: WorldClient) => entityByUid(game, shepherd.uid)?.cells;
    const before = landOf(shepherd);
    // Passing the uid of a player who is already there opens a second page for the same player.
    const second = enterWorld(lab, kind, shepherd.uid);
    await lab.settle(4);
    expect([shepherd, second].map(({ session }) => session.status)).toEqual(["playing", "elsewhere"]);
    // Both copies must still show the land counted before the second page came. A start of its own
    // for that page would have changed the number.
    expect([landOf(shepherd), landOf(mate)]).toEqual([before, before]);
    expectOneShepherd(lab);
  }),
);

test.each(["has just come", "looked at another app", "had a second page"])(
  "a stranger who poses as the second page of a player who %s shuts nobody out",
  (past) =>
    inWorld("classic", 1, async (lab) => {
      await fillWorld(lab, "classic", 1);
      const client = enterWorld(lab, "classic");
      const { session, uid, link } = client;
      // The three pasts differ in what happens before the forged messages: a newcomer gets them at
      // once, the second kind has been hidden for a moment, and the third has also seen a real
      // second page turned away.
      if (past !== "has just come") await lab.rest(4);
      if (past === "had a second page") {
        const second = enterWorld(lab, "classic", uid);
        await lab.rest(4);
        expect(second.session.status).toBe("elsewhere");
      }
      if (past !== "has just come") {
        hidePage(client, 1);
        // A phone freezes the page, which hears of its own absence only afterwards.
        link.sleep(1.1);
      }
      // The claims go on for 5 s, 20 times 0.25 s, so the session has to withstand them over and
      // over and not just at one moment.
      for (let i = 0; i < 20; i++) {
        session.receive({ t: "here", uid, since: 0 });
        await lab.rest(0.25);
      }
      expect(session.status).toBe("playing");
    }),
);

test("a whole round against the red army ends with the same army everywhere", { timeout: 240_000 }, () =>
  inWorld("heroes", 1, async (lab) => {
    const [shepherd, other] = await fillWorld(lab, "heroes", 2);
    await lab.play(880);
    const late = enterWorld(lab, "heroes");
    await lab.play(18);
    await lab.settle(4);

    // Two empty armies would be equal as well, so the size is checked before the comparison.
    expect(npcsOf(shepherd.game).length).toBeGreaterThan(25);
    for (const { game } of [other, late]) expect(living(game)).toEqual(living(shepherd.game));
    expect(findFaults(other.game)).toEqual([]);
    expect(shepherd.link.floods).toBe(0);
  }),
);

test("a line on which all others are hidden is silent, but not rebuilt again and again", () =>
  inWorld("classic", 1, async (lab) => {
    const [sleeper, player] = await fillWorld(lab, "classic", 2);
    // The page stays hidden for longer than the 30 s played here. Requests in the first 10 s are
    // allowed; only those of the following 20 s are counted.
    hidePage(sleeper, 60);
    await lab.play(10);
    const before = lab.relay.log.length;
    await lab.play(20);
    const requests = lab.relay.log.slice(before).filter(({ text }) => text.includes('"snapreq"'));
    expect(requests).toEqual([]);
    expect(player.game.ioShepherd).toBe(true);
  }));

test("what a hero leaves behind stays with the team, though only a hidden page remembers it", () =>
  inWorld("heroes", 1, async (lab) => {
    const [leaver, witness, reloader] = await fillWorld(lab, "heroes", 3);
    await lab.play(20);
    void leaver.session.leave();
    await lab.settle(4);
    const before = blueCells(witness.game);
    expect(before).toBeGreaterThan(300);

    // The witness is hidden and the reloaded page starts with a new copy, so what the leaver left
    // has to come from the hidden page.
    hidePage(witness, 60);
    const back = reloadPage(lab, "heroes", reloader);
    // A line on which only hidden pages listen is rebuilt meanwhile.
    await lab.settle(12);
    expect(back.game.ioShepherd).toBe(true);
    // More land is fine, since the team may gain some meanwhile. Less would mean that a part was
    // lost in the reload.
    expect(blueCells(back.game)).toBeGreaterThanOrEqual(before);
    expect(splitLand([witness.game, back.game])).toEqual([]);
  }));

// ---------------------------------------------------------------- the shepherd

test("the computer players fill a world, thin out for people and outlive their shepherd", () =>
  inWorld("classic", 1, async (lab) => {
    const [first] = await fillWorld(lab, "classic", 1);
    await lab.play(16);
    expect(Object.keys(drivers([first.game]))).toHaveLength(8);
    const second = enterWorld(lab, "classic");
    await lab.play(6);
    expect(npcsOf(second.game).length).toBeLessThanOrEqual(6);

    await lab.settle();
    const before = npcsOf(first.game);
    first.link.close();
    void first.session.leave();
    await lab.settle();
    // The successor may have added computer players of its own, but each one from before has to be
    // there still.
    expect(npcsOf(second.game)).toEqual(expect.arrayContaining(before));
    expectOneShepherd(lab);
  }));

test.each([0, 1])("after seat %i has rebuilt its line, the first drives all again", (seat) =>
  inWorld("classic", 1, async (lab) => {
    const clients = await fillWorld(lab, "classic", 2);
    await lab.play(7);
    clients[seat].link.close(2);
    // Checked in every frame: when the second client's own line is gone, it must not take itself
    // for the shepherd. For seat 0 the condition is false from the start, because there the second
    // may well drive while the first is away.
    clients[1].onFrame = () => expect(seat === 1 && clients[1].game.ioShepherd).toBe(false);
    await lab.play(8);
    expect(clients[0].game.ioShepherd).toBe(true);
    expectOneShepherd(lab);
  }),
);

test("the shepherd drives on until its successor is heard playing", () =>
  inWorld("heroes", 1, async (lab) => {
    const slow = enterWorld(lab, "heroes");
    slow.link.mute(4);
    await lab.rest(0.1);
    const quick = enterWorld(lab, "heroes");
    // Whatever the slow client sends is lost from here on, so the quick one cannot hear it play.
    lab.relay.drops = ({ from }) => from === slow.uid;
    await lab.play(8);
    // The two flags part here: by election the quick client is no longer shepherd, yet its game
    // goes on driving. They have to agree again once the slow client is heard.
    expect([quick.session.isShepherd, quick.game.ioShepherd]).toEqual([false, true]);
    lab.relay.drops = () => false;
    await lab.play(8);
    expectOneShepherd(lab);
  }));

test("a hidden page stands last in line", () =>
  inWorld("classic", 1, async (lab) => {
    await fillWorld(lab, "classic", 1);
    const [channel] = lab.relay.joined;
    // Each call reads the channel's record afresh and gives the rival the present time. A page
    // that has kept its place is therefore ahead of the rival, and one that has been hidden falls
    // behind.
    const elected = () =>
      electLeader(
        new Map<string, unknown>([
          [channel.key, channel.record],
          ["u:new", { joinedAt: Date.now() }],
        ]),
      );
    expect(elected()).toBe(channel.key);
    pageHidden.set(true);
    await lab.rest(0.2);
    pageHidden.set(false);
    expect(elected()).toBe("u:new");
  }));

test("a computer player whose arrival was missed is asked for", () =>
  inWorld("classic", 1, async (lab) => {
    const [shepherd, other] = await fillWorld(lab, "classic", 2);
    // The filter stays on to the end of the test, so the other client can learn of the arrival
    // only by some other message.
    lab.relay.drops = ({ text }) => text.includes('"join"');
    await lab.play(3);
    await lab.settle(2.5);
    expect(npcsOf(other.game)).toEqual([`npc:${shepherd.uid}:0`]);
  }));

test("whoever enters doesn't wait for a player who has fallen and looks away", () =>
  inWorld("classic", 1, async (lab) => {
    const [fallen] = await fillWorld(lab, "classic", 2);
    // The protection has to go first, so that the cut can fell the player.
    fallen.session.player.protect = 0;
    applyRemoteCut(fallen.game, fallen.session.player, null);
    hidePage(fallen, 60);
    const { session } = enterWorld(lab, "classic");
    await lab.rest(2);
    expect(session.status).toBe("playing");
  }));

test.each(labSeeds(1))("however many soldiers fall, the red army never outgrows its plan, seed %i", (seed) =>
  inWorld("heroes", seed, async (lab) => {
    const fell = ({ game }: WorldClient, uids: string[]) => {
      for (const uid of uids) {
        Object.assign(seen(game, uid), { protect: 0, boosts: {} });
        applyRemoteCut(game, seen(game, uid), null);
      }
    };
    /** Plays, and gives the greatest number of soldiers too many. */
    const excess = async (seconds: number, fight = () => {}) => {
      // The maximum starts below all numbers, so the result can be negative. That is why the two
      // checks differ: at most 0 while soldiers keep falling, and exactly 0 afterwards, which also
      // shows that the army fills up to its plan again.
      let most = -Infinity;
      for (let i = 0; i < seconds; i++) {
        fight();
        await lab.play(1);
        // The plan is read anew after each second because it is a function of the clock. The
        // shepherd is looked up each time as well, since it changes during the test.
        const { count } = heroesMode(() => lab.clock.now / 1000).npc.plan()!;
        const [{ game }] = lab.clients.filter((client) => client.game.ioShepherd);
        most = Math.max(most, npcsOf(game).length - count);
      }
      return most;
    };
    const [first, witness] = await fillWorld(lab, "heroes", 2);
    await lab.play(12);
    expect(await excess(30, () => fell(first, npcsOf(first.game).slice(0, 1)))).toBeLessThanOrEqual(0);
    expect(await excess(40)).toBe(0);

    // Only the witness remembers these when it becomes the shepherd.
    fell(first, npcsOf(first.game));
    // The order sets up two handovers. The latecomer enters after the fall, and the witness drops
    // behind it in line by being hidden. When the first leaves, the latecomer takes over without
    // having seen the fall, and when it leaves too, the witness follows.
    const latecomer = enterWorld(lab, "heroes");
    hidePage(witness, 1);
    await lab.rest(2);
    void first.session.leave();
    await lab.play(15);
    void latecomer.session.leave();
    await lab.rest(1);
    expect(await excess(5)).toBe(0);
  }),
);

// ---------------------------------------------------------------- wins

function grantShare(game: MatchState, uid: string, percent: number): void {
  // Hands over the first land cells in grid order, in this one copy only. A fraction is cut off:
  // 83 percent of 1001 cells are 830. A second grant starts at the same cell and so takes the land
  // of the first.
  const land = [...game.world.land.keys()].filter((cell) => game.world.land[cell] === 1);
  for (const cell of land.slice(0, (land.length * percent) / 100)) setOwner(game, cell, seen(game, uid).id);
}

test.each([[["u:01", "u:02"]], [["u:02", "u:01"]]])("claims from %j crown the earlier one", (order) =>
  inWorld("classic", 1, async (lab) => {
    const [{ game, session }] = await fillWorld(lab, "classic", 3);
    setDisplayNameMapper(childSafeName);
    for (const uid of order) {
      // Each claim is backed by land when it arrives. The second grant takes that land from the
      // first claimant, so the result must hang on the times 10 and 12 and not on who holds the
      // land at the end.
      grantShare(game, uid, 83);
      session.receive({ t: "win", uid, name: "call me", color: "#123456", at: uid === "u:02" ? 10 : 12 });
    }
    // Reset before the check, so that a failure here doesn't leave the mapper set for the tests
    // that follow.
    setDisplayNameMapper(null);
    expect(game.aon).toEqual({
      winner: { uid: "u:02", name: childSafeName("u:02", ""), color: "#123456" },
      at: 10,
    });
  }),
);

test.each([
  [3, true],
  [5, false],
])("a win whose land arrives after %i s counts: %s", (seconds, counts) =>
  inWorld("classic", 1, async (lab) => {
    const [{ game, session }, { uid }] = await fillWorld(lab, "classic", 2);
    // The claim comes before the land that bears it out, so it cannot count yet. The tick after
    // the grant shows whether the session still remembers it: after 3 s it does, after 5 s it has
    // let go.
    session.receive({ t: "win", uid, name: "", color: "", at: 1 });
    await lab.rest(seconds);
    grantShare(game, uid, 83);
    session.tick(0);
    expect(game.aon.winner !== null).toBe(counts);
  }),
);

test.each(
  (["close", "mute", "sleep"] as const).flatMap((how) => labSeeds(1).map((seed) => [how, seed] as const)),
)("the loser reads who won, though the winner's line is out for 3 s (%s), seed %i", (how, seed) =>
  inWorld("classic", seed, async (lab) => {
    const players = await fillWorld(lab, "classic", 2);
    await lab.play(10);
    // Whoever has fallen meanwhile cannot win.
    const [loser, winner] = players.sort(
      (a, b) => Number(seen(a.game, a.uid).alive) - Number(seen(b.game, b.uid).alive),
    );
    // Only the winner's own copy gets the land, so the loser depends on messages. The 0.1 s that
    // follow let the win happen before the line fails, and the 6 s after that outlast the 3 s of
    // silence.
    grantShare(winner.game, winner.uid, 85.5);
    await lab.play(0.1);
    winner.link[how](3);
    await lab.play(6);
    expect(loser.game.aon.winner?.uid).toBe(winner.uid);
  }),
);

test("who begins the next round a moment early keeps its start land everywhere", () =>
  inWorld("all or nothing", 1, async (lab) => {
    const [late, early] = await fillWorld(lab, "all or nothing", 2);
    await lab.rest(3);
    // The early player is on the new board while the late one still has the old round, and
    // messages are delivered in between. The late client must not lose that start land when it
    // restarts in its turn.
    for (const { session } of [early, late]) {
      session.aonRestart();
      session.enterNewLife();
      await lab.settle(0);
    }
    expect(seen(late.game, early.uid).cells).toBeGreaterThan(0);
  }));

test.each([1, 4])("players who begin a life at the same moment start far from everybody, seed %i", (seed) =>
  inWorld("classic", seed, async (lab) => {
    const expectDistance = () => {
      const { entities } = lab.clients[0].game;
      const homes = entities.filter(({ alive, departed }) => alive && !departed).map(({ home }) => home);
      // Each home is compared with those before it, so every pair is measured once: 5 homes give
      // 10 distances.
      const apart = homes.flatMap((a, i) => homes.slice(0, i).map((b) => Math.hypot(a.x - b.x, a.y - b.y)));
      expect(Math.min(...apart)).toBeGreaterThanOrEqual(IO_CONFIG.minSpawnDistance / 2);
    };
    const players = await fillWorld(lab, "classic", 3);
    await lab.play(4);
    // No time passes inside this loop, so each player picks a start before hearing what the others
    // have picked. The two who enter together further down are in the same position.
    for (const { session } of players) {
      session.aonRestart();
      session.enterNewLife();
    }
    await lab.play(1.4);
    expectDistance();
    enterWorld(lab, "classic");
    enterWorld(lab, "classic");
    await lab.play(2);
    expectDistance();
  }),
);

const ABSENCES: Record<string, (client: WorldClient) => void> = {
  "cut off": ({ link }) => link.close(16),
  asleep: ({ link }) => link.sleep(16),
  hidden: (client) => hidePage(client, 16),
};

test.each(
  [
    ["a loser", "cut off"],
    ["a loser", "asleep"],
    ["a loser", "hidden"],
    ["the winner", "asleep"],
    ["the winner", "hidden"],
  ].flatMap(([who, how]) => labSeeds(1).map((seed) => [who, how, seed] as const)),
)("%s who is %s while a round ends brings no old land into the next, seed %i", (who, how, seed) =>
  inWorld("all or nothing", seed, async (lab) => {
    const [winner, loser] = await fillWorld(lab, "all or nothing", 3);
    for (const { game } of lab.clients) grantShare(game, loser.uid, 40);
    await lab.rest(4);
    if (who === "a loser") ABSENCES[how](loser);
    await lab.rest(1);
    // An absent loser's copy is left alone and keeps the 40 percent of the old round, which is the
    // land that must not come back. If the winner is to be absent, all copies get the win, and the
    // winner goes away 1 s later.
    for (const { game } of who === "a loser" ? [winner] : lab.clients) grantShare(game, winner.uid, 91);
    await lab.play(1);
    if (who === "the winner") ABSENCES[how](winner);
    // The absences last 16 s, so everybody is back before these 17 s are over, and the rest is
    // time to come into step.
    await lab.play(17);
    await lab.settle(12);

    const games = lab.clients.map(({ game }) => game);
    const shares = games.flatMap((game) => game.entities.map((entity) => territoryPercent(game, entity)));
    // Old land would show as a share near 40 or 91 percent, far above what a new life reaches in
    // this time.
    expect(Math.max(...shares)).toBeLessThan(20);
    expect(games.filter(({ aon }) => aon.winner)).toEqual([]);
    expect(disputedCells(games, ({ alive }) => alive)).toEqual([]);
  }),
);

// ---------------------------------------------------------------- cheats

test("claims from far away change nothing", () =>
  inWorld("classic", 1, async (lab) => {
    const [{ game, session }, { uid }, third] = await fillWorld(lab, "classic", 3);
    const { player } = session;
    const cheat = seen(game, uid);
    const { cells } = cheat;
    const ownCell = entityCell(player);
    // Without protection and with a trail on the board the player could be cut, so its survival is
    // owed to the distance of the claimant.
    player.protect = 0;
    layTrailCell(game, player, ownCell);

    session.receive({ t: "cap", uid, runs: encodeRuns([ownCell, ownCell + 1]) });
    session.receive({ t: "cut", victim: player.uid, by: uid, at: ownCell });
    session.receive({ t: "dead", uid: third.uid, by: uid });
    // The third player's fall is believed, but the one named in `by` gets no `kos` for it. The
    // capture and the cut have no effect at all.
    expect([cheat.cells, cheat.kos, player.alive, seen(game, third.uid).alive]).toEqual([
      cells,
      0,
      true,
      false,
    ]);

    const entry = {
      uid,
      cells: [],
      dir: { x: 0, y: 0 },
      speed: 8,
      kos: 0,
      boxes: 0,
      own: 10_000,
      p: [cheat.cx, cheat.cy, 1],
    };
    session.receive({ t: "moves", entries: [entry] });
    // A reported count may exceed the known one by 80 cells or 15 percent, whichever is more. Up
    // to 533 cells the 80 are more, so the claim of 10,000 shrinks to `cells + 80`.
    expect(cheat.reportedCells).toBe(cells + 80);
    // One run over the whole grid. Only the part within a few cells of the entity's known land,
    // trail and position may be kept, which stays below 625 cells here.
    session.receive({ t: "own", entries: [{ uid, runs: [0, GRID.w * GRID.h] }] });
    expect(cheat.cells).toBeLessThan(25 * 25);
  }));

test("malformed messages change nothing, and hostile ones leave a sound world", () =>
  inWorld("classic", 1, async (lab) => {
    const [{ game, session }] = await fillWorld(lab, "classic", 2);
    await lab.play(5);
    const before = fingerprint(game);
    for (let i = 0; i < 1000; i++) session.receive(malformedMessage(game));
    expect(fingerprint(game)).toBe(before);

    // The 2000 messages come in bursts of 50 with a thirtieth of a second of play between them, so
    // the match also has to run on whatever each burst has left behind.
    for (let i = 0; i < 40; i++) {
      for (let k = 0; k < 50; k++) session.receive(hostileMessage(game));
      await lab.play(1 / 30);
    }
    expect(findFaults(game)).toEqual([]);
  }));

test("a fall whose news was lost shows all the same", () =>
  inWorld("classic", 1, async (lab) => {
    const [first, second] = await fillWorld(lab, "classic", 2);
    // The direct news of the fall is dropped, so the first client has to gather it from what else
    // arrives while the world settles.
    lab.relay.drops = ({ text }) => text.includes('"dead"');
    second.session.player.protect = 0;
    applyRemoteCut(second.game, second.session.player, null);
    await lab.settle();
    expect(seen(first.game, second.uid).alive).toBe(false);
  }));

// ---------------------------------------------------------------- events

test.each([
  [0, "RUSH_HOUR"],
  [90.1, undefined],
  [240, "COLOR_STORM"],
  [480, "MYSTERY_ISLAND"],
  [720, undefined],
  [1.7e9, "RUSH_HOUR"],
])("the event at second %d is %s", (seconds, kind) => {
  // The table is in seconds, the function takes milliseconds. The last row lies 80 s after a
  // multiple of 240, so it still falls into an event, while 90.1 s is just too late for one. At
  // 720 there is none, so not every multiple of 240 begins an event.
  expect(currentIoEvent(seconds * 1000)?.kind).toBe(kind);
});
