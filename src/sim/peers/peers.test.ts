/*
 * Runs whole matches in one process to check how clients keep up with each other through news
 * alone. The hooks in `openClient` and the `announce` and `report...` functions push news to a
 * client's outbox, `deliver` empties it into the other match, and `receive` turns a piece of news
 * into calls on the remote entity. An entity lives in both matches: it is played on one side and
 * followed as a remote copy on the other. News about a uid that hasn't joined is dropped, so an
 * entity has to be announced before anything else is told about it. The second test skips the
 * channel and feeds one match random nonsense instead.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { seededRandom } from "../../core/random";
import { IO_CONFIG, setGridSize } from "../../core/tuning";
import { entityByUid, shownPosition } from "../entity";
import { findFaults, steerPlayer } from "../lab/headless";
import { createMatch, stepMatch } from "../match";
import { addRemoteBox, setShepherd, takeRemoteBox } from "../pickups";
import { respawnAway } from "../spawn/spawn";
import type { EntityLook, MatchEntity, MatchState, Point } from "../types";
import {
  decodeRuns,
  encodeOwnedRuns,
  encodeRuns,
  encodeTerritories,
  type PositionStamp,
  positionStamp,
} from "./codec";
import {
  addNpc,
  applyRemoteCapture,
  applyRemoteCut,
  applyRemoteDeath,
  applyRemoteMoves,
  applyRemoteState,
  applyRemoteTrail,
  departEntity,
  joinRemoteEntity,
  setTerritories,
} from "./remote";

/** One piece of news; whatever a peer writes into it arrives. */
type News =
  | { kind: "join"; uid: string; look: EntityLook; home: Point }
  | { kind: "state"; uid: string; owned: number[]; trail: number[]; at: Point }
  | {
      kind: "move";
      uid: string;
      cells: number[];
      times: number[];
      turn: Point;
      speed: number;
      stamp: PositionStamp;
    }
  | { kind: "capture"; uid: string; runs: number[] }
  | { kind: "line"; uid: string; trail: number[] }
  | { kind: "death"; uid: string; killer: string | null }
  | { kind: "cut"; uid: string; killer: string; cell: number; time: number }
  | { kind: "box"; uid: string; at: Point }
  | { kind: "taken"; uid: string }
  | { kind: "lands"; lands: { uid: string; runs: number[] }[] };

function receive(state: MatchState, news: News): void {
  if (news.kind === "lands") {
    const known = news.lands.map(({ uid, runs }) => ({ entity: entityByUid(state, uid), runs }));
    // Unknown uids and entities played here are dropped first, so no peer can claim a whole
    // territory in the name of a local entity.
    setTerritories(
      state,
      known.filter((land): land is { entity: MatchEntity; runs: number[] } => !!land.entity?.remote),
    );
    return;
  }
  if (news.kind === "box") addRemoteBox(state, news.uid, news.at.x, news.at.y);
  if (news.kind === "taken") takeRemoteBox(state, news.uid);
  // Looked up before the join is applied. A newcomer's join therefore finds nothing here and ends
  // at the check below it.
  const entity = entityByUid(state, news.uid);
  if (news.kind === "join") {
    // A second join means a new life. Without the departure, `joinRemoteEntity` would hand back
    // the present entity as it is, apart from its team.
    if (entity?.remote) departEntity(state, entity);
    joinRemoteEntity(state, news.uid, news.look, news.home);
  }
  if (!entity) return;
  // Stands before the check for `remote`, because the victim of a reported cut is an entity played
  // here. The news below concerns remote entities only.
  if (news.kind === "cut") applyRemoteCut(state, entity, news.killer, news.cell, news.time);
  if (!entity.remote) return;
  if (news.kind === "state") applyRemoteState(state, entity, decodeRuns(news.owned), news.trail, news.at);
  if (news.kind === "move") {
    applyRemoteMoves(state, entity, news.cells, news.turn, news.speed, news.stamp, news.times);
  }
  if (news.kind === "capture") applyRemoteCapture(state, entity, decodeRuns(news.runs));
  if (news.kind === "line") applyRemoteTrail(state, entity, news.trail);
  if (news.kind === "death") applyRemoteDeath(state, entity, news.killer);
}

// ---------------------------------------------------------------- one client

const LOOK = { base: "#5b7bff", light: "#a8b9ff", hat: "", species: "kid" };
const STEP = 1 / 30;
/** Milliseconds, for a busy machine. */
const TIMEOUT = 60_000;

interface Client {
  state: MatchState;
  /** News on its way to the other client. */
  outbox: News[];
  /** What happened here. */
  log: Record<"cuts" | "shields" | "captures" | "deaths", number>;
}

/**
 * Fallen entities are included, since `play` has to find them to bring them back.
 */
const localOnes = ({ entities }: MatchState) =>
  entities.filter((entity) => !entity.remote && !entity.departed);

function openClient(name: string, slot: number): Client {
  const state = createMatch({
    color: LOOK,
    io: { uid: `u:${name}` },
    playerSlot: slot,
    spawnSlots: 8,
    botIQ: 0.85,
    untimed: true,
  });
  // Both matches advance by the same step per tick, so their clocks agree, and times told by one
  // pass `plausibleTime` in the other.
  state.wallClock = () => state.time;
  const outbox: News[] = [];
  const log = { cuts: 0, shields: 0, captures: 0, deaths: 0 };
  state.io = {
    onDeath({ uid }, killer) {
      log.deaths++;
      outbox.push({ kind: "death", uid, killer });
    },
    onCapture({ uid }, cells) {
      log.captures++;
      outbox.push({ kind: "capture", uid, runs: encodeRuns(cells) });
    },
    onCut({ uid }, cutter, cell) {
      log.cuts++;
      // `uid` is the victim, whose client decides whether it falls. The time lets that client
      // compare this cut with one in the opposite direction.
      outbox.push({ kind: "cut", uid, killer: cutter.uid, cell, time: state.wallClock() });
    },
    onLine({ uid }, trail) {
      log.shields++;
      // Copied, because the news becomes text only in `deliver`, and the live trail may have
      // changed by then.
      outbox.push({ kind: "line", uid, trail: [...trail] });
    },
    onBoxSpawn: ({ nid = "", x, y }) => outbox.push({ kind: "box", uid: nid, at: { x, y } }),
    onBoxTaken: (nid) => outbox.push({ kind: "taken", uid: nid }),
  };
  for (let i = 1; i < 4; i++) {
    // With slots 0 and 4 the NPCs get the spawns 1 to 3 and 5 to 7, so the two clients don't share
    // a home.
    const home = state.world.spawns[slot + i];
    const npc = addNpc(state, `npc:${name}:${i}`, { ...LOOK, name: `${name}${i}` }, home, "AGGRESSIVE", 9);
    npc.iq = 0.85;
  }
  for (const entity of localOnes(state)) announce({ state, outbox, log }, entity);
  return { state, outbox, log };
}

/**
 * The join has to go ahead of the state: a state for a uid that the receiver doesn't know is
 * ignored.
 */
function announce({ state, outbox }: Client, entity: MatchEntity): void {
  const { uid, name, base, light, hat, species, home, trail, cx, cy } = entity;
  outbox.push({ kind: "join", uid, look: { name, base, light, hat, species }, home });
  const owned = encodeOwnedRuns(state, entity);
  outbox.push({ kind: "state", uid, owned, trail: [...trail], at: { x: cx, y: cy } });
}

function reportMoves({ state, outbox }: Client): void {
  for (const entity of localOnes(state)) {
    const { uid, dir, speed, visited, alive } = entity;
    // Emptied for the fallen too, before they are skipped. Otherwise cells of the last life would
    // be reported as steps of the next.
    entity.visited = [];
    if (!alive) continue;
    const cells = visited.map(({ cell }) => cell);
    const times = visited.map(({ at = 0 }) => at);
    outbox.push({ kind: "move", uid, cells, times, turn: dir, speed, stamp: positionStamp(state, entity) });
  }
}

function reportLands({ state, outbox }: Client): void {
  const runs = encodeTerritories(state);
  // The runs are indexed by entity id, which is local to a match: the player is 0 in both. News
  // therefore names the uid.
  outbox.push({ kind: "lands", lands: localOnes(state).map(({ id, uid }) => ({ uid, runs: runs[id] })) });
}

/** Plays one step here; `tick` counts them. */
function play(client: Client, tick: number): void {
  const { state } = client;
  for (const entity of localOnes(state)) {
    // Every 300 ticks are ten seconds. Shields make cuts end in a shortened line, one of the
    // events that the first test requires.
    if (tick % 300 === 0) entity.boosts.SHIELD = 8;
    if (entity.alive || state.time - entity.eliminatedAt < IO_CONFIG.npcRespawnDelay) continue;
    respawnAway(state, entity);
    // The peer's copy is dead by now; the new join replaces it with a living one.
    announce(client, entity);
  }
  steerPlayer(state, STEP);
  stepMatch(state, STEP);
  // At 30 ticks a second, moves go out 15 times a second and whole territories every three
  // seconds.
  if (tick % 2 === 0) reportMoves(client);
  if (tick % 90 === 0) reportLands(client);
}

/** Hands all news over, as texts like a channel does. */
function deliver(from: Client, to: Client): void {
  // `splice(0)` empties the array in place. The hooks hold on to that same array, so replacing it
  // would lose their news.
  const texts = from.outbox.splice(0).map((news) => JSON.stringify(news));
  for (const text of texts) receive(to.state, JSON.parse(text));
}

beforeEach(() => {
  setGridSize(120);
  // A fresh sequence from the same seed for each test makes its matches repeatable.
  vi.spyOn(Math, "random").mockImplementation(seededRandom(5));
});

// ---------------------------------------------------------------- two clients

test(
  "two clients agree on everybody's land after a minute of play",
  () => {
    const [one, two] = [openClient("a", 0), openClient("b", 4)];
    const exchange = () => {
      deliver(one, two);
      deliver(two, one);
    };
    exchange();
    for (let tick = 1; tick <= 60 / STEP; tick++) {
      play(one, tick);
      play(two, tick);
      exchange();
    }
    // Applying claims can change the land of entities that the receiver plays itself. The second
    // round spreads what the first one changed.
    for (let i = 0; i < 2; i++) {
      for (const [from, to] of [
        [one, two],
        [two, one],
      ]) {
        reportLands(from);
        deliver(from, to);
      }
    }

    // Agreement would prove little if nothing had happened, so the two clients together must have
    // seen each kind of event.
    for (const what of ["cuts", "shields", "captures", "deaths"] as const) {
      expect(one.log[what] + two.log[what], what).toBeGreaterThan(0);
    }
    const lands = ({ state }: Client) => {
      const runs = encodeTerritories(state);
      const present = state.entities.filter(({ departed }) => !departed);
      return Object.fromEntries(present.map(({ id, uid }) => [uid, runs[id]]));
    };
    // Two players with three NPCs each. The lands are keyed by uid, as ids may differ between the
    // clients.
    expect(Object.keys(lands(one))).toHaveLength(8);
    expect(lands(two)).toEqual(lands(one));
    expect([findFaults(one.state), findFaults(two.state)]).toEqual([[], []]);
  },
  TIMEOUT,
);

test(
  "no nonsense from a peer stops a match or breaks its board",
  () => {
    const client = openClient("a", 0);
    const { state } = client;
    setShepherd(state, true);
    const look = { ...LOOK, name: "x" };
    // A proper peer to begin with, so that nonsense about `u:x` gets past the lookup and reaches
    // the code that applies it.
    receive(state, { kind: "join", uid: "u:x", look, home: { x: 60, y: 60 } });

    const sea = state.world.land.indexOf(0);
    const numbers: unknown[] = [
      -1,
      0,
      0.5,
      1e12,
      NaN,
      Infinity,
      "7",
      null,
      undefined,
      {},
      [3],
      sea,
      sea + 1,
      7000,
      7001,
    ];
    // Read as runs, a list holds pairs of start and length: [7000, 40] is sound, [7000] lacks its
    // length and [0, 1e12] runs far off the board. Read as trails or steps, the same lists are
    // plain cells.
    const lists = [numbers, [0, 1e12], [-5, 1e12], [sea, 500], [7000, 40], [7000, "40"], [7000], []];
    const pick = (from: unknown[]) => from[Math.floor(Math.random() * from.length)];
    const list = () => pick(lists);
    const point = () => ({ x: pick(numbers), y: pick(numbers) });
    // One peer, two entities played here, and names that nobody has. `constructor` would be found
    // on a plain object used as a lookup table.
    const uids = ["u:x", "u:a", "npc:a:1", "constructor", ""];
    const junk = () => [
      { kind: "join", uid: `u:${Math.random()}`, look, home: point() },
      { kind: "state", uid: pick(uids), owned: list(), trail: list(), at: point() },
      {
        kind: "move",
        uid: pick(uids),
        cells: list(),
        turn: point(),
        speed: pick(numbers),
        stamp: list(),
        times: list(),
      },
      { kind: "capture", uid: pick(uids), runs: list() },
      { kind: "line", uid: pick(uids), trail: list() },
      { kind: "cut", uid: pick(uids), killer: pick(uids), cell: pick(numbers), time: pick(numbers) },
      { kind: "box", uid: pick(uids), at: point() },
      { kind: "taken", uid: pick(uids) },
      { kind: "lands", lands: [{ uid: "u:x", runs: list() }] },
    ];
    for (let tick = 1; tick <= 600; tick++) {
      // Goes straight to `receive`, since JSON would turn NaN and Infinity into null.
      receive(state, pick(junk()) as News);
      play(client, tick);
      client.outbox.length = 0;
    }
    expect(findFaults(state)).toEqual([]);
    // 600 steps of 1/30 second: the match has run on through all of it.
    expect(state.time).toBeCloseTo(20);
    for (const entity of state.entities) {
      const { cx, cy, px, py, speed } = entity;
      const { x, y } = shownPosition(entity);
      // `Number.isFinite` refuses numeric strings too, so a "7" that slipped into a position would
      // show.
      expect([cx, cy, px, py, speed, x, y].every(Number.isFinite)).toBe(true);
      expect(speed).toBeLessThanOrEqual(40);
    }
  },
  TIMEOUT,
);
