/*
 * Checks one by one how a match takes in the joins, steps, cuts, captures and territories that
 * peers report. Most tests start from `openField`, where entity 0 is the local player and entity 1
 * belongs to a peer, and call the functions of `remote.ts` directly. `playRemote` doesn't move the
 * match time on, so tests that depend on stamps advance `state.time` themselves. On this board a
 * cell is its row times 60 plus its column.
 */
import { expect, test } from "vitest";
import { seededRandom } from "../../core/random";
import { createEntity, MAX_ENTITIES } from "../entity";
import { silentHooks } from "../lab/headless";
import { testBoard } from "../lab/testBoard";
import { addRemoteBox, setShepherd } from "../pickups";
import { startTakeover } from "../takeover";
import { captureCell, setOwner } from "../territory";
import { layTrailCell } from "../trail";
import type { MatchEntity, MatchState, Point } from "../types";
import { encodeTerritories } from "./codec";
import {
  addNpc,
  applyRemoteCapture,
  applyRemoteCut,
  applyRemoteDeath,
  applyRemoteMoves,
  departEntity,
  joinRemoteEntity,
  playRemote,
  setTerritories,
} from "./remote";

const LOOK = { name: "Coco", base: "#123456", light: "#456789", hat: "", species: "kid" };
const STEP = 1 / 60;
const field = (w: number, h = w) => Array.from({ length: h }, () => ".".repeat(w));

/** An open board of 60 x 60 cells with a peer's entity on it. */
function openField(): { state: MatchState; peer: MatchEntity } {
  const state = testBoard(field(60));
  state.io = silentHooks();
  return { state, peer: joinRemoteEntity(state, "u:peer", LOOK, { x: 30, y: 30 }) };
}

// ---------------------------------------------------------------- joining

test("a join answers whoever is present, else a newcomer on land", () => {
  const { state, peer } = openField();
  expect(peer).toMatchObject({ id: 1, remote: true, cells: 49, protect: 0 });
  // Only the team is taken over from a repeated join; name and place stay.
  const again = joinRemoteEntity(state, "u:peer", { ...LOOK, name: "X", team: "red" }, { x: 5, y: 5 });
  expect(again).toBe(peer);
  expect(peer).toMatchObject({ name: "Coco", team: "red", cx: 30 });
  // A home off the board gives way to the first spawn, here (30, 30), even though the peer already
  // stands there.
  const lost = joinRemoteEntity(state, "u:lost", LOOK, { x: 1e9, y: 0.5 });
  expect([lost.cx, lost.cy]).toEqual([30, 30]);
  // The name is cut to 16 characters, and the unusable colour and hat are replaced. The team
  // passes as it is.
  const odd = { ...LOOK, name: "x".repeat(99), base: "red", hat: null as never, team: "red" };
  const drawable = { name: "x".repeat(16), base: "#ff5ea8", light: LOOK.light, hat: "", team: "red" };
  expect(joinRemoteEntity(state, "u:odd", odd, { x: 50, y: 50 })).toMatchObject(drawable);

  departEntity(state, peer);
  // The departed peer's id 1 is used again. Alive are the player, `lost`, `odd` and the heir.
  const heir = joinRemoteEntity(state, "u:heir", LOOK, { x: 30, y: 10 });
  expect([heir.id, state.entities[1], state.aliveCount]).toEqual([1, heir, 4]);
});

test("a full house gives up whoever matters least, and nobody who is played here", () => {
  const state = testBoard(field(60));
  // With this set, the departed keep their land, and an id is given away early only if its entity
  // has no cell left.
  state.keepTerritory = true;
  for (let id = 1; id < MAX_ENTITIES; id++) {
    // Ids 1 and 2 are played here and must never be given up.
    const remote = id > 2;
    const entity = createEntity({ id, home: { x: 0, y: 0 }, look: LOOK, uid: `u:${id}`, remote });
    // The higher the id, the longer the silence: entity 126 was last seen at 74.
    entity.lastSeen = 200 - id;
    state.entities.push(entity);
    // One cell for each entity, so that none counts as landless.
    setOwner(state, id, id);
  }
  const { entities } = state;
  // Entity 4 now holds three cells and entity 5 two, which puts 5 first among the departed.
  for (const cell of [200, 201]) setOwner(state, cell, 4);
  setOwner(state, 202, 5);
  // Entity 2 has fallen as well, but is played here, so only 6 is up for replacement.
  entities[2].alive = false;
  entities[6].alive = false;
  for (const id of [4, 5]) departEntity(state, entities[id]);

  const home = { x: 30, y: 30 };
  const slots = ["a", "b", "c", "d"].map((uid) => {
    const newcomer = joinRemoteEntity(state, uid, LOOK, home);
    // Otherwise the newcomers, seen at the start of the match, would pass for the ones silent
    // longest and be replaced by the next.
    newcomer.lastSeen = 1000;
    return newcomer.id;
  });
  // Departed with little land, departed with more, fallen, silent for longest.
  expect(slots).toEqual([5, 4, 6, 126]);
  expect(entities).toHaveLength(MAX_ENTITIES);
});

// ---------------------------------------------------------------- walking

test("up to 40 cells are walked, more are skipped through", () => {
  const { state, peer } = openField();
  const row = (count: number) => Array.from({ length: count }, (_, i) => 20 * 60 + 10 + i);
  // Exactly 40 cells may wait. Without `playRemote` none is entered, so the peer still stands in
  // column 30.
  applyRemoteMoves(state, peer, row(40), null, 10);
  expect([peer.pending.length, peer.cx]).toEqual([40, 30]);
  // The 41st cell exceeds the limit, and `finishWalk` enters all of them at once. None is the
  // peer's own land, so the trail has 41 cells.
  applyRemoteMoves(state, peer, [20 * 60 + 50], null, 10);
  expect([peer.pending.length, peer.cx, peer.cy, peer.trail.length]).toEqual([0, 50, 20, 41]);
});

test("speeds and turns of a peer stay sane", () => {
  const { state, peer } = openField();
  const speeds = [7, 0, -3, NaN, 1e9, "9"].map((speed) => {
    // The turn is two cells long and no unit step, so it never becomes `queued`.
    applyRemoteMoves(state, peer, [], { x: 2, y: 0 }, speed as number);
    return peer.speed;
  });
  // Zero, negative, NaN and text fall back to the normal speed of 10; 1e9 is capped at 40.
  expect(speeds).toEqual([7, 10, 10, 10, 40, 10]);
  expect(peer.queued).toBeNull();
});

test("uneven stamps give a steady picture", () => {
  const { state, peer } = openField();
  const jitter = seededRandom(9);
  const arrivals: { at: number; x: number; ts: number }[] = [];
  // Stamps are 0.05 seconds apart and arrive up to 0.06 seconds late, so some steps get none and
  // others may get two.
  for (let ts = 0; ts < 3; ts += 0.05) arrivals.push({ at: ts + 0.06 * jitter(), x: 20 + 10 * ts, ts });
  let last = 0;
  let cell = 20;
  for (; state.time < 3; state.time += STEP) {
    while (arrivals.length > 0 && arrivals[0].at <= state.time) {
      const { x, ts } = arrivals.shift() as (typeof arrivals)[0];
      // A cell is reported once, with the first stamp that lies in it; `cell` is the last column
      // told.
      const cells = Math.floor(x) > cell ? [30 * 60 + ++cell] : [];
      applyRemoteMoves(state, peer, cells, null, 10, [x, 30.5, ts]);
    }
    playRemote(state, peer, STEP);
    const { shownX } = peer;
    // Leaves out the start, when the drawn position jumps from the home to column 20 and the
    // playback clock settles.
    if (state.time > 0.5) {
      // 10 cells a second are a sixth of a cell a step.
      expect((shownX - last) * 6).toBeGreaterThan(0.5);
      expect((shownX - last) * 6).toBeLessThan(1.6);
      // The clock runs up to 0.2 seconds behind the newest stamp, which is 2 cells at this speed.
      // Late arrival and smoothing add a little.
      expect(20 + 10 * state.time - shownX).toBeLessThan(3);
    }
    last = shownX;
  }
  expect(peer.posBuf.length).toBeLessThanOrEqual(12);

  // Without stamps it ends up where its cells say.
  for (let i = 0; i < 120; i++, state.time += STEP) playRemote(state, peer, STEP);
  // 120 steps are two seconds. Playback rests after one without a stamp, and the rest is enough to
  // glide to the middle of the cell.
  expect(peer.shownX).toBeCloseTo(peer.cx + 0.5, 3);
  expect(peer.trailPts).toEqual([]);
});

test("a walker cuts where it is drawn, however fast it runs", () => {
  const { state, peer } = openField();
  const [player] = state.entities;
  const line = 30 * 60 + 45;
  layTrailCell(state, player, line);
  // The stamps move 25 cells a second although the reported speed is 10: with fresh stamps, the
  // playback sets the pace, not `speed`.
  for (let ts = 0.05, cell = 30; player.alive && ts < 2; ts += 0.05) {
    const x = 30.5 + 25 * ts;
    const cells: number[] = [];
    while (cell < Math.floor(x)) cells.push(30 * 60 + ++cell);
    applyRemoteMoves(state, peer, cells, null, 10, [x, 30.5, ts]);
    // Three steps of 1/60 second fill the 0.05 seconds between two stamps.
    for (let i = 0; i < 3; i++, state.time += STEP) playRemote(state, peer, STEP);
  }
  expect(player.alive).toBe(false);
  // The cut happens when playback gets to column 45, not when its news arrives.
  expect(Math.abs(peer.shownX - 45.5)).toBeLessThan(2);
});

// ---------------------------------------------------------------- cuts

test("a peer's walker cuts rivals played here, not its mates", () => {
  for (const team of [undefined, "red"]) {
    const { state, peer } = openField();
    const [player] = state.entities;
    player.team = team;
    peer.team = team;
    const cell = 20 * 60 + 20;
    layTrailCell(state, player, cell);
    applyRemoteMoves(state, peer, [cell], null, 10);
    // Without stamps the peer walks the cell at its speed. It gets there in both rounds, but cuts
    // only a player who isn't on its side.
    for (let i = 0; i < 10; i++) playRemote(state, peer, STEP);
    expect([peer.cx, player.alive]).toEqual([20, team === "red"]);
  }
});

test("a reported cut counts only where the trail still is, a reported death always", () => {
  const { state, peer } = openField();
  const [player] = state.entities;
  for (const cell of [100, 101, 102]) layTrailCell(state, player, cell);
  // No trail lies on cell 99, so the cut is dropped and the shieldless player lives.
  applyRemoteCut(state, player, "u:peer", 99);
  expect([player.alive, player.trail]).toEqual([true, [100, 101, 102]]);
  player.boosts.SHIELD = 5;
  applyRemoteCut(state, player, "u:peer", 101);
  // The shield saves the player but costs the trail up to and including the cut cell.
  expect([player.alive, player.trail]).toEqual([true, [102]]);
  state.wallClock = () => Date.now() / 1000 + 1;
  // Without a cell there is no place to check against the trail, so this cut goes ahead.
  applyRemoteCut(state, player, "u:peer");
  expect([player.alive, player.killedBy, peer.kos]).toEqual([false, peer.id, 1]);

  // The victim's own client has the last word: neither shield nor protection holds up a reported
  // death. An unknown killer leaves `killedBy` at -1.
  peer.boosts.SHIELD = 5;
  peer.protect = 2;
  applyRemoteDeath(state, peer, "u:nobody");
  expect([peer.alive, peer.killedBy]).toEqual([false, -1]);
});

test("a reported cut waits until the killer is drawn there, though its steps come late", () => {
  const { state, peer } = openField();
  const [player] = state.entities;
  const line = 30 * 60 + 36;
  layTrailCell(state, player, line);
  const play = (seconds: number) => {
    for (const end = state.time + seconds; state.time < end; state.time += STEP)
      playRemote(state, peer, STEP);
    return player.alive;
  };
  for (let ts = 0; ts < 0.5; ts += 0.05) {
    applyRemoteMoves(state, peer, [], null, 10, [30.5 + 10 * ts, 30.5, ts]);
    play(0.05);
  }
  // The peer has fresh stamps, so the cut joins its pending cells with the time `NOT_YET` instead
  // of felling the player at once.
  applyRemoteCut(state, player, peer.uid, line);
  // The newest stamp lies short of column 36, and playback can't go beyond it. 0.3 seconds of
  // silence are still too few to end playback.
  expect(play(0.3)).toBe(true);
  // This stamp dates the waiting cut halfway between the last stamp and 0.6, and playback passes
  // that moment within the next 0.2 seconds.
  applyRemoteMoves(state, peer, [], null, 10, [36.5, 30.5, 0.6]);
  expect(play(0.2)).toBe(false);
});

// ---------------------------------------------------------------- land

test("many territories at once are the same as one after the other", () => {
  const random = seededRandom(4);
  const rows = Array.from({ length: 12 }, () =>
    Array.from({ length: 12 }, () => "~..0123"[Math.floor(random() * 7)]).join(""),
  );
  const cells = () => Array.from({ length: 144 }, (_, cell) => cell).filter(() => random() < 0.3);
  // About 43 of 144 cells each, so the claims overlap. The order 1, 3, 2 tells the later claim
  // apart from the one with the higher id.
  const lands = [1, 3, 2].map((id) => ({ id, cells: cells() }));

  // News holds entity objects, so each board needs its own. Every cell becomes a run of length 1.
  const newsFor = (board: ReturnType<typeof testBoard>) =>
    lands.map((land) => ({ entity: board.entities[land.id], runs: land.cells.flatMap((cell) => [cell, 1]) }));

  const single = testBoard(rows, 4);
  for (const news of newsFor(single)) setTerritories(single, [news]);
  const joined = testBoard(rows, 4);
  setTerritories(joined, newsFor(joined));
  expect(encodeTerritories(joined)).toEqual(encodeTerritories(single));
  // The counts are compared too, as they are kept apart from the owners of the cells.
  expect(joined.entities.map((entity) => entity.cells)).toEqual(
    single.entities.map((entity) => entity.cells),
  );
});

test("a claim takes back no land that was captured a moment ago, but a new life gets its home", () => {
  const { state, peer } = openField();
  const home = 30 * 60 + 30;
  const claim = () => setTerritories(state, [{ entity: peer, runs: [home, 1] }]);
  const holderAfter = (seconds: number) => {
    captureCell(state, home, 0, 100);
    // The player captured the home at second 100. Half a second later the claim may predate that
    // news and is refused; after 2.5 seconds it is past the two allowed and wins.
    state.wallClock = () => 100 + seconds;
    claim();
    return state.owner[home];
  };
  expect([holderAfter(0.5), holderAfter(2.5)]).toEqual([0, peer.id]);
  // With protection left, a claim to cells around the home counts as a new life and wins despite
  // the recent capture.
  peer.protect = 1;
  expect(holderAfter(0.5)).toBe(peer.id);
});

test("of two captures that cross on their way, the later one holds", () => {
  const { state, peer } = openField();
  // Within a second of all the times below, so that none is thrown out as implausible.
  state.wallClock = () => 100.3;
  for (const cell of [0, 1]) captureCell(state, cell, 0, 100.1);
  // 100 is earlier than the player's 100.1, so cell 0 stays; 100.2 is later and takes cell 1.
  applyRemoteCapture(state, peer, [0], 100);
  applyRemoteCapture(state, peer, [1], 100.2);
  expect([state.owner[0], state.owner[1]]).toEqual([0, peer.id]);
});

test("a late capture of a victim whose land is on its way keeps the counts right", () => {
  const { state, peer } = openField();
  const [player] = state.entities;
  state.allOrNothing = true;
  startTakeover(state, peer, player);
  // The takeover is completed first, which gives the player all 49 cells. Then the peer gets cells
  // 0, 1 and 2; the last three entries are no cells of the board.
  applyRemoteCapture(state, peer, [0, 1, 2, -1, 1e9, 0.5]);
  expect([peer.cells, player.cells]).toEqual([3, 49]);
});

test("news about one victim leaves the other takeovers running", () => {
  const { state, peer } = openField();
  const other = joinRemoteEntity(state, "u:other", LOOK, { x: 10, y: 10 });
  for (const victim of [peer, other]) startTakeover(state, victim, state.entities[0]);
  applyRemoteCapture(state, peer, [0]);
  // Only the sweep that takes land from the peer is finished. The other one remains and hasn't
  // moved.
  expect(state.aonSweeps.map(({ from, done }) => [from, done])).toEqual([[other.id, 0]]);
});

// ---------------------------------------------------------------- boxes and NPCs

test("a box id is placed once, and a new shepherd fills the map", () => {
  const { state } = openField();
  const place = (nid: string, at: Point) => addRemoteBox(state, nid, at.x, at.y);
  place("a#1", { x: 5.5, y: 5.5 });
  state.pickups[0].taken = true;
  // The id is refused although its box is already taken, so news that comes twice can't bring a
  // box back.
  place("a#1", { x: 6.5, y: 6.5 });
  // A new id, but a place off the board.
  place("a#2", { x: -4, y: 6.5 });
  expect(state.pickups).toHaveLength(1);
  state.ioBoxBonus = 3;
  setShepherd(state, true);
  expect(state.pickups.filter((pickup) => !pickup.taken)).toHaveLength(4);
});

test("an NPC of this client plays here", () => {
  const { state } = openField();
  const npc = addNpc(state, "npc:a:1", LOOK, { x: 10, y: 10 }, "RISKY", 9);
  // Newcomers are created as remote; `adoptEntity` then makes this one local and sets its
  // `mistake`, while `iq` is left to the caller.
  expect(npc).toMatchObject({ remote: false, personality: "RISKY", speed: 9, mistake: 0.22, iq: undefined });
});
