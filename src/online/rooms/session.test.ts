/*
 * Plays whole rounds with several clients in one simulated room and checks that they end up with
 * the same match. Each test seats its clients, disturbs a link, a page or a player, lets simulated
 * time pass, and then compares the clients' games by uid. Time has to pass before a comparison,
 * because messages are delayed and the games differ until they have arrived. `entities[0]` is the
 * client's own player in its own game, so the same index means somebody else on another client.
 */
import { expect, test } from "vitest";
import { BOX_RUSH, GRID, IO_CONFIG, MOVEMENT } from "../../core/tuning";
import { childSafeName, setDisplayNameMapper } from "../../data/names/names";
import { cellCentre, entityByUid, entityCell } from "../../sim/entity";
import { findFaults } from "../../sim/lab/headless";
import { standAt } from "../../sim/lab/testBoard";
import { applyRemoteCut } from "../../sim/peers/remote";
import { claimPickup } from "../../sim/pickups";
import { slotPoint } from "../../sim/spawn/spawn";
import { steerFree } from "../../sim/steering";
import { layTrailCell } from "../../sim/trail";
import type { MatchState, Pickup, Point } from "../../sim/types";
import { isClearLand } from "../../sim/world/land";
import { byUid, disputedCells, drivers } from "../lab/compare";
import { fingerprint, hostileMessage, malformedMessage } from "../lab/junk";
import {
  excusedCells,
  type LabRound,
  type RoomLab,
  seatPlayer,
  sentMessages,
  startRound,
} from "../lab/labRoom";
import { inLab, LAB_STEP, labSeeds } from "../lab/linkLab";
import { IO_NPC_NAMES } from "../npcs";

const inRoom = (seed: number, run: (lab: RoomLab) => Promise<void>) => inLab(seed, 120, run);
const BATTLE: LabRound = { mode: "deathmatch", humans: 3, npcs: 2 };
const RUSH: LabRound = { mode: "box_rush", humans: 3, npcs: 0 };

/**
 * Holds boxes of both kinds, as long as they have an id. Sorted, because clients may have learned
 * of the same boxes in a different order.
 */
const lyingBoxes = ({ pickups }: MatchState) =>
  pickups.flatMap(({ nid, taken }) => (nid && !taken ? [nid] : [])).sort();
const standing = (game: MatchState) =>
  byUid(game, ({ alive, team, kos, boxes }) => ({ alive, team, kos, boxes }));
/**
 * `killedBy` is an index into this client's own list and means nothing on another, so it is turned
 * into a uid. A fallen player without a known rival gives "", a living one undefined, which
 * `toEqual` treats like a missing key.
 */
const fellBy = (game: MatchState) =>
  byUid(game, ({ alive, killedBy = -1 }) => (alive ? undefined : (game.entities[killedBy]?.uid ?? "")));

/**
 * Compares with the first game, so the message names the client that differs from it, which
 * needn't be the one at fault.
 */
function expectAlike<T>(games: MatchState[], see: (game: MatchState) => T): void {
  for (const game of games) expect(see(game), `on ${game.ioUid}`).toEqual(see(games[0]));
}

/**
 * Makes the client's own player fall, with no rival named. Protection and boosts are cleared
 * first, so that the fall doesn't depend on what the player happens to have.
 */
function fell(game: MatchState): void {
  game.entities[0].protect = 0;
  game.entities[0].boosts = {};
  applyRemoteCut(game, game.entities[0], null);
}

/** The ids of the round's first two boxes: they begin at the server's time. */
const firstBoxes = ({ game }: { game: MatchState }): string[] => lyingBoxes(game).slice(0, 2);

/**
 * Takes a box for the client's own player without walking there. The box must be in this client's
 * list, or the test breaks off here. It is marked as taken before the claim, as nothing else does
 * so on this shortcut.
 */
function take(game: MatchState, nid: string): void {
  const box = game.pickups.find((pickup) => pickup.nid === nid) as Pickup;
  box.taken = true;
  claimPickup(game, game.entities[0], box);
}

// ---------------------------------------------------------------- whole rounds

const ROUNDS: LabRound[] = [
  { mode: "deathmatch", humans: 16, npcs: 0 },
  { mode: "team_deathmatch", humans: 6, npcs: 4 },
  { mode: "box_rush", humans: 8, npcs: 4 },
  { mode: "team_box_rush", humans: 4, npcs: 6 },
];

test.each(ROUNDS.flatMap((round) => labSeeds(1, 2).map((seed) => ({ ...round, seed }))))(
  "$humans players of $mode see the same round, seed $seed",
  (round) =>
    inRoom(round.seed, async (lab) => {
      // Clients come back in the order of their seats; the checks of spawn points and drivers
      // below rely on that.
      const clients = await startRound(lab, round);
      const games = clients.map(({ game }) => game);
      // Before the first step there is no excuse for a difference: land must agree in every cell,
      // and each player must start at the point of its seat, worked out from its own client's
      // world.
      expect(disputedCells(games)).toEqual([]);
      const seats = games.map(({ world }, seat) => slotPoint(world, seat));
      expect(games.map(({ entities }) => entities[0].home)).toEqual(seats);
      await lab.play(25);
      // Messages of the last moments are still under way after the 25 seconds. Compared without
      // this, the games would differ for no fault of theirs.
      await lab.settle();

      // The fallen stay in the list, so the number is that of the start: 6 players and 4 computer
      // players make 10.
      expect(Object.keys(standing(games[0]))).toHaveLength(round.humans + round.npcs);
      // Everybody must be moved by exactly one client: players by their own, computer players by
      // that of the first seat.
      for (const [uid, by] of Object.entries(drivers(games))) {
        expect(by).toEqual([uid.startsWith("npc:") ? clients[0].uid : uid]);
      }
      // Faults are compared too, and then the first game must have none, which clears the others
      // as well.
      for (const see of [standing, fellBy, lyingBoxes, findFaults]) expectAlike<unknown>(games, see);
      expect(findFaults(games[0])).toEqual([]);
      expect(clients.filter(({ link }) => link.floods > 0)).toEqual([]);

      // Cells where lines crossed or a new life began may stay in dispute, as clients can see such
      // events in a different order. A dispute anywhere else is an error.
      const { crossed, nearRespawn } = excusedCells(lab);
      const disputed = disputedCells(games);
      expect(disputed.filter((cell) => !crossed.has(cell) && !nearRespawn(cell))).toEqual([]);

      const sent = sentMessages(lab);
      if (games[0].boxHunt) {
        // A set, because two players may claim the same box before they hear of each other. Both
        // claims are sent, but only one may count: claims for boxes 1, 2 and 2 must leave a sum of
        // 2.
        const claimed = new Set(sent.flatMap((message) => (message.t === "hunt" ? [message.nid] : [])));
        expect(Object.values(standing(games[0])).reduce((sum, { boxes }) => sum + boxes, 0)).toBe(
          claimed.size,
        );
      }
      // Figures for reading only; without `LAB_SEEDS` in the environment nothing is printed.
      if (process.env.LAB_SEEDS) {
        const falls = sent.filter(({ t }) => t === "dead").length;
        const crossings = disputed.filter((cell) => crossed.has(cell)).length;
        console.info(
          `${round.mode}: ${falls} falls, ${crossings} crossed, ${disputed.length - crossings} start cells`,
        );
      }
    }),
);

test("at 150 ms of delay a rival is drawn without jumps or standstills", () =>
  inRoom(1, async (lab) => {
    lab.relay.delay = 150;
    const [walker, watcher] = await startRound(lab, { ...RUSH, humans: 2 });
    await lab.play(1);
    const rival = entityByUid(watcher.game, walker.uid)!;
    const path: [x: number, y: number][] = [];
    // Records where the rival is drawn, not where it was last reported, since smooth drawing is
    // what this test is about.
    watcher.onFrame = () => rival.alive && path.push([rival.shownX, rival.shownY]);
    await lab.play(10);

    // `slice(1)` shifts the list by one, so `path[i]` is the point before the one at hand.
    const strides = path.slice(1).map(([x, y], i) => Math.hypot(x - path[i][0], y - path[i][1]));
    const stride = MOVEMENT.speed * LAB_STEP;
    // Without points the two checks below would pass unnoticed: `Math.min()` of nothing is
    // Infinity, `Math.max()` is -Infinity.
    expect(strides.length).toBeGreaterThan(100);
    // A rival may be drawn at a fifth to twice the normal stride, which leaves room for catching
    // up but not for a halt or a leap.
    expect(Math.min(...strides)).toBeGreaterThan(0.2 * stride);
    expect(Math.max(...strides)).toBeLessThan(2 * stride);
  }));

test.each([80, 150, 250].flatMap((delay) => [0, 1].map((seat) => ({ delay, seat }))))(
  "seat $seat falls when the other crosses its line a moment later, at $delay ms of delay",
  ({ delay, seat }) =>
    inRoom(1, async (lab) => {
      lab.relay.delay = delay;
      const clients = await startRound(lab, { ...BATTLE, humans: 2, npcs: 0 });
      // `toReversed` copies, so `clients` keeps the order of seats. Both orders are played, as the
      // outcome mustn't depend on who has the first seat.
      const [crossed, crossing] = seat === 0 ? clients : clients.toReversed();
      const { land } = crossed.game.world;
      // The 11 is more than the longest approach below, 10 cells, so that both can walk straight
      // to the spot.
      const spot = land.findIndex((_, cell) =>
        isClearLand(land, cell % GRID.w, Math.floor(cell / GRID.w), 11),
      );
      const { x, y } = cellCentre(spot);
      // Both reach the spot at 10 cells a second, 0.2 s one after the other.
      standAt(crossed.game.entities[0], Math.floor(x), Math.floor(y) - 8);
      standAt(crossing.game.entities[0], Math.floor(x) - 10, Math.floor(y));
      const ways = new Map([
        [crossed.game, { x: 0, y: 1 }],
        [crossing.game, { x: 1, y: 0 }],
      ]);
      // The second player arrives after 1.0 s. The other 0.8 s are for the news, which takes 250
      // ms one way in the slowest case.
      await lab.play(1.8, (game) => steerFree(game.entities[0], ways.get(game)!));
      // Both clients must name the same victim and the same rival. The survivor's undefined
      // doesn't disturb `toEqual`.
      for (const { game } of clients) expect(fellBy(game)).toEqual({ [crossed.uid]: crossing.uid });
    }),
);

// ---------------------------------------------------------------- lost lines

test.each(
  (["mute", "sleep", "close"] as const).flatMap((trouble) =>
    labSeeds(1).flatMap((seed) => [0, 1].map((seat) => ({ trouble, seat, seed }))),
  ),
)("seat $seat is back with its land after $trouble for 8 s, seed $seed", ({ trouble, seat, seed }) =>
  inRoom(seed, async (lab) => {
    const clients = await startRound(lab, { ...BATTLE, seed });
    const games = clients.map(({ game }) => game);
    await lab.play(3);
    const away = clients[seat];
    // `seat` is 0 or 1, so the third client is never the one in trouble and can serve as witness.
    const other = clients[2];
    // Kept from before the trouble, because a player who had already fallen stays on the others'
    // boards and isn't dropped at 7.5 s.
    const wasAlive = away.session.player.alive;
    away.link[trouble](8);
    // Half a second before the line is back, so the witness is asked while the player is still
    // away.
    await lab.play(7.5);
    if (wasAlive) expect(entityByUid(other.game, away.uid)).toBeNull();
    await lab.rest(9);

    expectAlike(games, standing);
    // Three players and two computer players: nobody is lost or listed twice after the return.
    expect(Object.keys(standing(other.game))).toHaveLength(5);
    expect(disputedCells(games)).toEqual([]);
    // Computer players at rest say nothing, so whoever is left alone with them suspects the line.
    const isTalking = clients.filter(({ session }) => session.player.alive).length > 1;
    if (isTalking) expect(clients.map(({ session }) => session.inDoubt)).toEqual([false, false, false]);
  }),
);

test("a battle waits for whoever vanished, but not for the fallen or those who left", () =>
  inRoom(1, async (lab) => {
    const [host, dropped, falling, leaving] = await startRound(lab, { ...BATTLE, humans: 4, npcs: 0 });
    dropped.link.close();
    await lab.rest(2.5);
    // The vanished player is out of the count at once, but for a while the host doubts that count.
    // Without the doubt, a short break in somebody's line could end a battle.
    expect([host.game.aliveCount, host.session.inDoubt, dropped.session.inDoubt]).toEqual([3, true, true]);
    await lab.rest(1);
    expect(host.session.inDoubt).toBe(false);

    // A fall and a farewell are both announced, so the host may trust the count after 0.3 s. Of
    // the three still counted only the host remains.
    fell(falling.game);
    void leaving.session.leave();
    await lab.rest(0.3);
    expect([host.game.aliveCount, host.session.inDoubt]).toEqual([1, false]);
    expect(leaving.link.openChannels).toBe(0);
  }));

test("guests don't doubt their line because a computer player has survived the battle", () =>
  inRoom(1, async (lab) => {
    const [host, guest] = await startRound(lab, { ...BATTLE, humans: 2, npcs: 1 });
    // With both players fallen, the 1 in `aliveCount` below is the computer player.
    for (const { game } of [host, guest]) fell(game);
    host.game.over = true;
    await lab.rest(3);
    expect([guest.game.aliveCount, guest.session.inDoubt]).toEqual([1, false]);
  }));

test.each(["close", "mute", "fall"] as const)(
  "a rival whom the screen doesn't show (%s) fells nobody until it does",
  (trouble) =>
    inRoom(1, async (lab) => {
      const [{ game, session, uid }, rival] = await startRound(lab, RUSH);
      // The empty callback takes the place of steering.
      const standFor = (seconds: number) => lab.play(seconds, () => {});
      // Tells whether the player falls to a cut by the rival. Protection must be off and a trail
      // must lie in the cell named, or the cut would fail for another reason than the one tested.
      // The result is read 0.4 s later, to give the session time to act.
      const fallsToCut = async () => {
        const { player } = session;
        const at = entityCell(player);
        player.protect = 0;
        layTrailCell(game, player, at);
        session.receive({ t: "cut", victim: uid, by: rival.uid, at });
        await standFor(0.4);
        return !player.alive;
      };
      if (trouble === "fall") fell(rival.game);
      else rival.link[trouble](2);
      // The line is away for 2 s, so the first cut arrives during the gap. It must leave the
      // player alive, or the second would prove nothing.
      await standFor(1.5);
      expect(await fallsToCut()).toBe(false);
      // By now the rival has long been back, also from a fall, since a box rush gives new lives.
      // The same cut must now count.
      await standFor(5);
      expect(await fallsToCut()).toBe(true);
    }),
);

test("after the server was down, the first one back waits for the others, though not for ever", () =>
  inRoom(1, async (lab) => {
    const [first, second, gone] = await startRound(lab, { ...BATTLE, npcs: 0 });
    // The first is back after 20 s and the second after 26. Between the two the first is alone,
    // and must not take that for a victory.
    first.link.close(20);
    second.link.close(26);
    gone.link.close();
    // Checked in every frame, because a single one with a count of 1 and no doubt would be enough
    // to end the battle.
    first.onFrame = () => expect(first.game.aliveCount > 1 || first.session.inDoubt).toBe(true);
    // Almost at a standstill, so that the players hardly get the chance to fall while the test
    // waits.
    for (const { session } of lab.clients) session.player.speed = 0.1;
    await lab.play(10);
    expect(first.session.isCutOff).toBe(true);
    await lab.play(26);
    // After 36 s the second has been back for about 10. The third never returns and is given up,
    // so the doubt ends with two alive.
    expect([first.game.aliveCount, first.session.inDoubt, first.session.isCutOff]).toEqual([2, false, false]);
  }));

test("a client whose line is mute never finds itself the last one standing", () =>
  inRoom(1, async (lab) => {
    const [, muted] = await startRound(lab, { ...RUSH, humans: 2 });
    muted.link.mute(12);
    // The muted client hears of nobody and may drop its rival, but then it has to be in doubt for
    // as long as it counts itself alone.
    muted.onFrame = () => expect(muted.game.aliveCount > 1 || muted.session.inDoubt).toBe(true);
    lab.clients[0].game.entities[0].speed = muted.session.player.speed = 0.1;
    await lab.play(16);
    expect(muted.game.aliveCount).toBe(2);
  }));

test("a battle goes on without a rival whose page is hidden, though that page answers", () =>
  inRoom(1, async (lab) => {
    const [host, hidden] = await startRound(lab, { ...BATTLE, humans: 2, npcs: 0 });
    await lab.play(1);
    hidden.hidden = true;
    for (const { session } of lab.clients) session.player.speed = 0.1;
    await lab.play(11);
    // Looks once a second instead of once at the end: answers from the hidden page might bring the
    // rival back for a moment, and the count would flicker.
    for (let seconds = 0; seconds < 10; seconds++) {
      await lab.play(1);
      expect([host.game.aliveCount, host.session.inDoubt]).toEqual([1, false]);
    }
    hidden.hidden = false;
    // Once shown again, the page must be back on both boards, its own included.
    await lab.play(5);
    expect([host.game.aliveCount, hidden.game.aliveCount]).toEqual([2, 2]);
  }));

test("a fallen player whose line was rebuilt keeps its place on the others' boards", () =>
  inRoom(1, async (lab) => {
    const [host, guest] = await startRound(lab, BATTLE);
    fell(guest.game);
    await lab.rest(1);
    // The fall came a second earlier, so the guest reconnects as a fallen player. Others must
    // neither revive it nor lose its land.
    guest.link.close(2);
    await lab.rest(7);
    expect(entityByUid(host.game, guest.uid)).toMatchObject({
      alive: false,
      cells: guest.session.player.cells,
    });
  }));

test.each(["loses its line", "leaves", "loads the page anew"])(
  "who has fallen in a battle and then %s keeps land and place, also for whoever comes later",
  (trouble) =>
    inRoom(1, async (lab) => {
      const [host, guest, other] = await startRound(lab, BATTLE);
      await lab.play(3);
      fell(guest.game);
      await lab.settle();
      const { cells } = guest.game.entities[0];
      // With no land at all, keeping it and losing it would look the same below.
      expect(cells).toBeGreaterThan(0);
      const known = { alive: false, cells };
      const seenBy = ({ game }: { game: MatchState }) => entityByUid(game, guest.uid);

      if (trouble === "leaves") void guest.session.leave();
      else guest.link.close();
      await lab.rest(1);
      // Only the reloaded page is a client of its own. In the other two cases `back` is the host,
      // which the last check then simply sees twice.
      let back = host;
      if (trouble === "loads the page anew") {
        // The page loaded anew starts with what is known of its player, here that it has fallen,
        // but not with its land. That has to come from the others.
        back = seatPlayer(lab, BATTLE, 1, { [guest.uid]: { alive: false, kos: 0, boxes: 0 } });
      }
      await lab.rest(6);
      // One client reconnects and one joins for the first time, so both have to learn of the
      // fallen guest from others and not from their own memory.
      other.link.close(1);
      const late = seatPlayer(lab, BATTLE, 5);
      await lab.rest(8);
      for (const client of [host, other, late, back]) expect(seenBy(client)).toMatchObject(known);
    }),
);

test("a late player is missed until it is seen, and a hidden host answers it", () =>
  inRoom(1, async (lab) => {
    const round = { ...BATTLE, humans: 2 };
    const host = seatPlayer(lab, round);
    await lab.rest(2);
    // The round expects two players and only one is seated.
    expect(host.session.everybodySeen).toBe(false);
    host.hidden = true;
    const late = seatPlayer(lab, round);
    await lab.rest(1);
    // The host's page is hidden before the late player joins, so its answer can't depend on the
    // page being drawn.
    expect([host.session.everybodySeen, late.session.everybodySeen]).toEqual([true, true]);
    expect(lyingBoxes(late.game)).toEqual(lyingBoxes(host.game));

    void host.session.leave();
    await lab.rest(0.3);
    expect(Object.keys(standing(late.game))).toEqual([late.uid]);
  }));

test("leaving while connecting leaves nothing open", () =>
  inRoom(1, async (lab) => {
    const { session, link } = seatPlayer(lab, BATTLE);
    // A thirtieth of a second is too short to finish connecting. A connection that completes after
    // `leave` must not open a channel or stay joined at the relay.
    await lab.rest(1 / 30);
    void session.leave();
    await lab.rest(1);
    expect([session.status, link.openChannels, lab.relay.joined.size]).toEqual(["offline", 0, 0]);
  }));

test("a storm of requests doesn't get the host cut off", () =>
  inRoom(1, async (lab) => {
    const [host] = await startRound(lab, { ...RUSH, npcs: 6 });
    // Half of the requests carry the host's own uid, the others 50 different ones from u:x1 to
    // u:x99. If each got its own answer, the host would flood its line.
    for (let i = 0; i < 500; i++) {
      host.session.receive({ t: "snapreq", uid: i % 2 === 0 ? host.uid : `u:x${i % 100}` });
    }
    await lab.rest(10);
    expect(host.link.floods).toBe(0);
  }));

// ---------------------------------------------------------------- one player, two pages

const landOf = ({ game }: { game: MatchState }, uid: string) => entityByUid(game, uid)?.cells;

test.each([0, 1])(
  "a second page of seat %i gives way, and the player keeps land and life everywhere",
  (seat) =>
    inRoom(1, async (lab) => {
      const round = { ...BATTLE, seed: 2 };
      const clients = await startRound(lab, round);
      await lab.play(3);
      await lab.settle();
      const { uid, game, session } = clients[seat];
      const before = game.entities[0].cells;
      // Raised only after the round has settled, so that both pages of the player run for a while
      // before they hear of each other.
      lab.relay.delay = 300;
      const second = seatPlayer(lab, round, seat);
      await lab.rest(4);
      // The page that has been playing stays, and the newcomer closes its channel.
      expect([session.status, second.session.status, second.link.openChannels]).toEqual([
        "playing",
        "elsewhere",
        0,
      ]);
      expect(clients.map((client) => landOf(client, uid))).toEqual([before, before, before]);
      // Closing the spare page must not count as the player's farewell, or the others would drop
      // somebody who is still playing.
      void second.session.leave();
      await lab.settle();
      expect(clients.map((client) => landOf(client, uid))).toEqual([before, before, before]);
      expect(drivers(clients.map((client) => client.game))[uid]).toEqual([uid]);
    }),
);

test.each([
  [0, 1000],
  [1, 1000],
  [0, 2000],
  [1, 2000],
])("seat %i plays on one page only, and keeps its land, when messages take %i ms", (seat, delay) =>
  inRoom(1, async (lab) => {
    const clients = await startRound(lab, BATTLE);
    await lab.play(3);
    await lab.settle();
    const { uid, game, session } = clients[seat];
    // At 2000 ms a question and its answer take 4 s, hence the long rest before the check.
    Object.assign(lab.relay, { delay, jitter: 0 });
    const second = seatPlayer(lab, BATTLE, seat);
    await lab.rest(16);
    expect([session.status, second.session.status]).toEqual(["playing", "elsewhere"]);
    // Read after the rest, unlike above: this checks that the clients agree, not that the land has
    // stayed the same.
    const { cells } = game.entities[0];
    expect(clients.map((client) => landOf(client, uid))).toEqual([cells, cells, cells]);
    expectAlike(
      clients.map((client) => client.game),
      standing,
    );
  }),
);

test("of two pages that open at once, one plays", () =>
  inRoom(1, async (lab) => {
    const round = { ...BATTLE, humans: 1, npcs: 0 };
    const pages = [seatPlayer(lab, round), seatPlayer(lab, round, 0)];
    await lab.rest(4);
    // Either page may win, so the statuses are sorted. What counts is that it's neither both nor
    // none.
    expect(pages.map(({ session }) => session.status).sort()).toEqual(["elsewhere", "playing"]);
  }));

test("a page that was frozen gives way to the one on which its player went on", () =>
  inRoom(1, async (lab) => {
    const [frozen, other] = await startRound(lab, { ...BATTLE, humans: 2, npcs: 0 });
    frozen.hidden = true;
    frozen.session.onPageHidden(true);
    // The old page is hidden and then stops for 20 s, so it can't object when the new one takes
    // the seat a second later.
    frozen.link.sleep(20);
    await lab.rest(1);
    const next = seatPlayer(lab, BATTLE, 0);
    await lab.rest(21);
    expect(next.session.status).toBe("playing");
    frozen.hidden = false;
    frozen.session.onPageHidden(false);
    await lab.rest(4);
    // The old page was first, but its player has gone on elsewhere. Here that outweighs the older
    // claim.
    expect([frozen, next].map(({ session }) => session.status)).toEqual(["elsewhere", "playing"]);
    // The third client must show the land of the page that went on, not what the frozen one
    // remembers.
    expect(landOf(other, next.uid)).toBe(next.game.entities[0].cells);
  }));

// ---------------------------------------------------------------- hunt boxes

test("the earlier claim keeps a box, also from a player who has fallen since", () =>
  inRoom(1, async (lab) => {
    const [host, early, late] = await startRound(lab, RUSH);
    const [first, second] = firstBoxes(host);
    take(early.game, first);
    // This gap makes one claim about 33 ms earlier than the other, so that the uid doesn't have to
    // decide.
    await lab.rest(1 / 30);
    take(late.game, first);
    expect(late.game.boxesOpened).toBe(1);
    // `late` now counts two boxes, and loses the first when the earlier claim wins. The correction
    // reaches it after its fall and must still be made, leaving 1.
    take(late.game, second);
    fell(late.game);
    await lab.rest(1);
    expect(byUid(host.game, ({ boxes }) => boxes)).toEqual({ [host.uid]: 0, [early.uid]: 1, [late.uid]: 1 });
    expect(late.game.boxesOpened).toBe(1);
  }));

test("a new life keeps the boxes and the coins that the player has gathered", () =>
  inRoom(1, async (lab) => {
    const [host] = await startRound(lab, RUSH);
    const { game, session } = host;
    take(game, firstBoxes(host)[0]);
    game.coins = 35;
    fell(game);
    session.respawnSelf();
    // A fall must reset only the life: boxes and coins belong to the round.
    expect(game).toMatchObject({ boxesOpened: 1, coins: 35, elimination: { eliminated: false } });
  }));

test.each(labSeeds(1, 4))(
  "players who fall at the same moment come back far from each other, seed %i",
  (seed) =>
    inRoom(seed, async (lab) => {
      const clients = await startRound(lab, { ...RUSH, humans: 8, seed });
      const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);
      for (let fall = 0; fall < 3; fall++) {
        for (const { game } of clients) fell(game);
        await lab.play(5);
        const homes = clients.map(({ session }) => session.player.home);
        // `slice(0, i)` takes each pair once, 28 for eight players, and never compares a home with
        // itself.
        const apart = homes.flatMap((home, i) => homes.slice(0, i).map((other) => distance(home, other)));
        // Those who fall together choose their places before they know of each other's. Half the
        // usual distance is therefore enough.
        expect(Math.min(...apart)).toBeGreaterThanOrEqual(IO_CONFIG.minSpawnDistance / 2);
        // Whoever was moved leaves no trail between the two places.
        const trails = clients.flatMap(({ game }) => game.entities.map(({ trail }) => trail.map(cellCentre)));
        // Gaps between neighbouring cells of a trail. A player moved with its trail still open
        // would leave one as long as the move.
        const steps = trails.flatMap((trail) => trail.slice(1).map((cell, i) => distance(cell, trail[i])));
        expect(Math.max(...steps)).toBeLessThan(3);
      }
    }),
);

test.each([
  ["0.7 s later at the same place", 0.7, 0],
  ["at once, 20 cells away", 0, 20],
])("a new life stays where it began when a rival begins one %s", (_, seconds, cells) =>
  inRoom(1, async (lab) => {
    const [rival, { game, session }] = await startRound(lab, RUSH);
    fell(game);
    session.respawnSelf();
    const { home } = session.player;
    await lab.play(seconds);
    // Steps towards the other side of 60: a home at x = 50 gives 70, one at 70 gives 50. So the
    // rival's home doesn't run off the near edge. With 0 cells both homes are the same.
    const there = { x: home.x + (home.x < 60 ? cells : -cells), y: home.y };
    session.receive({ t: "join", uid: rival.uid, look: rival.session.me.look, home: there });
    // The rival is placed where it says, and the life that began first doesn't move, not even when
    // both share a home.
    expect([entityByUid(game, rival.uid)?.home, session.player.home]).toEqual([there, home]);
  }),
);

test.each(["leaves", "is hidden", "sleeps"])("boxes of both kinds keep coming when the host %s", (trouble) =>
  inRoom(1, async (lab) => {
    const [host, ...guests] = await startRound(lab, RUSH);
    const isHunt = (nid: string) => nid.startsWith("h:");
    const before = lyingBoxes(host.game);
    if (trouble === "leaves") void host.session.leave();
    // The assignment inside the call is meant: it marks the page as hidden and passes true on.
    if (trouble === "is hidden") host.session.onPageHidden((host.hidden = true));
    if (trouble === "sleeps") host.link.sleep(30);
    // Clears the board, so that the boxes found later must have been placed without the host.
    for (const nid of before) take(guests[0].game, nid);
    for (const { session } of guests) session.player.speed = 0.1;
    // Shorter than the host's sleep of 30 s, so the guests are still on their own when they are
    // compared.
    await lab.play(28);
    const [lying, others] = guests.map(({ game }) => lyingBoxes(game));
    expect(lying).toEqual(others);
    // Exactly the limit that `topUpHunts` keeps. More would mean that several clients are placing
    // boxes, fewer that nobody is. The next check needs boxes of the other kind as well.
    expect(lying.filter(isHunt)).toHaveLength(BOX_RUSH.activeBoxes);
    expect(lying.length).toBeGreaterThan(BOX_RUSH.activeBoxes);

    // A reconnected client may place boxes for a moment, although another one has taken over.
    if (trouble === "leaves") return;
    if (host.hidden) host.session.onPageHidden((host.hidden = false));
    // Takes the test to 36 s, past the end of the sleep. The returning host has to adopt the
    // guests' boxes and settle with them on a single `ioShepherd`.
    await lab.play(8);
    for (const { game } of guests) expect(lyingBoxes(game)).toEqual(lyingBoxes(host.game));
    const shepherds = lab.clients.filter(({ game }) => game.ioShepherd);
    expect(shepherds).toHaveLength(1);
  }),
);

test("a claimed box doesn't come back with the host's replay", () =>
  inRoom(1, async (lab) => {
    const [host, guest] = await startRound(lab, RUSH);
    const [box] = firstBoxes(host);
    // Loses the claim on its way to the host alone. The quotes make it match the message's type,
    // in lower case, and not the "HUNT" of a pickup.
    lab.relay.drops = ({ text }, to) => to === host.uid && text.includes('"hunt"');
    take(guest.game, box);
    await lab.play(0.1);
    // The host still believes that the box is lying there and says so in its answer. The guest
    // must trust its own knowledge of the claim.
    guest.session.send({ t: "snapreq", uid: guest.uid });
    await lab.rest(1);
    expect(lyingBoxes(host.game)).toContain(box);
    expect(lyingBoxes(guest.game)).not.toContain(box);
  }));

// ---------------------------------------------------------------- what peers may send

test("malformed messages change nothing, and hostile ones leave a sound match", () =>
  inRoom(1, async (lab) => {
    const [{ game, session }] = await startRound(lab, { ...RUSH, npcs: 2 });
    await lab.play(2);
    const before = fingerprint(game);
    for (let i = 0; i < 2000; i++) session.receive(malformedMessage(game));
    // Compared after all 2000 without a step of play in between, since playing would change the
    // game by itself.
    expect(fingerprint(game)).toBe(before);

    const driven = drivers([game]);
    for (let i = 0; i < 60; i++) {
      // 50 messages in each of 60 steps, 3000 within two seconds of play. These may change the
      // match, but must leave it free of faults and nobody driven by another client.
      for (let k = 0; k < 50; k++) session.receive(hostileMessage(game));
      await lab.play(1 / 30);
    }
    expect(findFaults(game)).toEqual([]);
    expect(drivers([game])).toEqual(driven);
  }));

test("no typed name reaches a child, not even that of a supposed computer player", () =>
  inRoom(1, async (lab) => {
    const [{ game, session }] = await startRound(lab, { ...BATTLE, humans: 1 });
    setDisplayNameMapper(childSafeName);
    for (const uid of ["npc:fake", "u:stranger"]) {
      session.receive({ t: "join", uid, look: { name: "call me", team: "red" }, home: { x: 60, y: 60 } });
    }
    // The mapper is shared by all tests, so it is reset before the checks, where a failure would
    // skip the reset. The names must therefore have been replaced on arrival, not when they are
    // read.
    setDisplayNameMapper(null);
    expect(IO_NPC_NAMES).toContain(entityByUid(game, "npc:fake")?.name);
    // The team is taken from the message, but the name is made from the uid without the typed one.
    expect(entityByUid(game, "u:stranger")).toMatchObject({
      team: "red",
      name: childSafeName("u:stranger", ""),
    });
  }));
