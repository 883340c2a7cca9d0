/** Every mode as a match that bots play to its end without a screen: for tests, the benchmark and pictures. */
import { seededRandom } from "../../core/random";
import { BOX_RUSH, GRID, IO_CONFIG, setGridSize } from "../../core/tuning";
import { steerBot } from "../bots/bots";
import { MAX_FLYERS, MAX_PARTICLES } from "../effects";
import { cellCentre, MAX_ENTITIES } from "../entity";
import { createMatch, stepMatch } from "../match";
import { enableSmartNpcs, resetRound, startNpcWaves } from "../modes";
import { respawnAway } from "../spawn/spawn";
import { setOwner } from "../territory";
import type { MatchConfig, MatchEntity, MatchState, NetHooks } from "../types";
import { isLand } from "../world/land";

export interface HeadlessMatch {
  name: string;
  /** Cells across and down. */
  size: number;
  start(): MatchState;
  /** What the mode's page or session does before each step. */
  manage?(state: MatchState, dt: number): void;
  /** Whether the end was reached that the mode's page or session waits for; `over` when absent. */
  ended?(state: MatchState): boolean;
}

const COLOR = { base: "#ff5ea8", light: "#ffa6d1" };
const STEP = 1 / 30;
/** Match seconds after which a match without an end is given up. */
const PATIENCE = 1500;

// ---------------------------------------------------------------- playing

/** Runs something whose `Math.random` repeats. */
export function withSeed<T>(seed: number, run: () => T): T {
  const { random } = Math;
  Math.random = seededRandom(seed);
  try {
    return run();
  } finally {
    Math.random = random;
  }
}

/** Steers the local player as a bot of its `iq`. */
export function steerPlayer(state: MatchState, dt: number): void {
  const player = state.entities[0];
  if (player.alive) steerBot(state, player, dt);
}

/** Plays a match until it ends; the grid has the match's size afterwards. */
export function playMatch(match: HeadlessMatch, seed = 1): MatchState {
  setGridSize(match.size);
  const ended = match.ended ?? ((state: MatchState) => state.over);
  return withSeed(seed, () => {
    const state = match.start();
    while (!ended(state) && state.time < PATIENCE) {
      match.manage?.(state, STEP);
      steerPlayer(state, STEP);
      stepMatch(state, STEP);
    }
    return state;
  });
}

/** What is wrong with a match's board and lists; an empty list for a sound match without running takeovers. */
export function findFaults(state: MatchState): string[] {
  const { entities, owner, trailOwner, world } = state;
  const faults: string[] = [];
  const check = (holds: boolean, fault: string) => {
    if (!holds) faults.push(fault);
  };
  const counts = new Array<number>(256).fill(0);
  for (let cell = 0; cell < owner.length; cell++) {
    counts[owner[cell] & 255]++;
    const trail = trailOwner[cell];
    if (world.land[cell] === 0) check(owner[cell] < 0 && trail < 0, `water cell ${cell} is taken`);
    if (trail >= 0) check(!!entities[trail]?.trailSet.has(cell), `mark of ${trail} on ${cell} has no trail`);
  }
  entities.forEach((entity, id) => {
    const { cells, trail, trailSet, trailPts, posBuf, ioPast, pending } = entity;
    check(entity.id === id, `entity ${id} carries the id ${entity.id}`);
    check(cells === counts[id], `entity ${id} counts ${cells} cells and owns ${counts[id]}`);
    check(trailSet.size === trail.length, `trail of ${id} repeats a cell`);
    check(!entity.alive || isLand(world.land, entity.cx, entity.cy), `entity ${id} stands in the water`);
    check(
      trailPts.length <= 12000 && posBuf.length <= 12 && ioPast.length <= 6,
      `lists of ${id} are too long`,
    );
    check(pending.length <= 40, `entity ${id} lags behind`);
  });
  check(entities.length <= MAX_ENTITIES, `${entities.length} entities`);
  check(state.particles.length <= MAX_PARTICLES, `${state.particles.length} particles`);
  check(state.flyers.length <= MAX_FLYERS, `${state.flyers.length} flyers`);
  return faults;
}

// ---------------------------------------------------------------- what pages and sessions do

/** A session without anybody else in it. */
export function silentHooks(): NetHooks {
  const silent = () => {};
  return {
    onDeath: silent,
    onCapture: silent,
    onCut: silent,
    onLine: silent,
    onBoxSpawn: silent,
    onBoxTaken: silent,
  };
}

/** Bots as players of an online match: sharp, and with the ids of accounts. */
function startOnline(config: Partial<MatchConfig>): MatchState {
  const state = createMatch({ color: COLOR, difficulty: "EXPERT", botIQ: 0.85, untimed: true, ...config });
  for (const entity of state.entities) entity.uid = `u:${entity.id}`;
  state.io = silentHooks();
  // The device's own clock would let the machine's speed decide who was first.
  state.wallClock = () => state.time;
  return state;
}

/** Brings the fallen back after a while. */
function reviveFallen(state: MatchState): void {
  for (const entity of state.entities) {
    const fallen = !entity.alive && !entity.departed && !entity.remote;
    if (fallen && state.time - entity.eliminatedAt >= IO_CONFIG.npcRespawnDelay) respawnAway(state, entity);
  }
}

/** Gives an entity a share of all land, farthest from home first. */
function grantFarLand(state: MatchState, entity: MatchEntity, share: number): void {
  const { land } = state.world;
  const { x: hx, y: hy } = entity.home;
  const distance = (cell: number) => ((cell % GRID.w) - hx) ** 2 + (Math.floor(cell / GRID.w) - hy) ** 2;
  const cells = Array.from(land.keys()).filter((cell) => land[cell] === 1);
  cells.sort((a, b) => distance(b) - distance(a));
  for (const cell of cells.slice(0, share * cells.length)) setOwner(state, cell, entity.id);
}

// ---------------------------------------------------------------- the modes

/** Drops the hunt boxes that a room's server would drop. */
function dropHuntBoxes(state: MatchState): void {
  const due = Math.floor(state.time / BOX_RUSH.spawnEvery);
  const out = state.pickups.filter(({ kind }) => kind === "HUNT").length;
  if (out >= BOX_RUSH.activeBoxes || state.pickups.some(({ nid }) => nid === `hunt${due}`)) return;
  const cell = Math.floor(Math.random() * state.owner.length);
  if (state.world.land[cell] === 0) return;
  state.pickups.push({ ...cellCentre(cell), kind: "HUNT", taken: false, p: 0, nid: `hunt${due}` });
}

const STAGE_SECONDS = 45;

export const HEADLESS_MATCHES: readonly HeadlessMatch[] = [
  {
    name: "last one standing",
    size: 120,
    start: () =>
      createMatch({ color: COLOR, bots: 7, difficulty: "NORMAL", botIQ: 0.85, spawnSeed: 1, untimed: true }),
  },
  {
    name: "on time",
    size: 120,
    start: () =>
      createMatch({
        color: COLOR,
        bots: 7,
        difficulty: "HARD",
        spawnSeed: 2,
        worldId: "volcano",
        // Short enough for several to see its end.
        matchSeconds: 60,
      }),
  },
  {
    name: "on time in teams",
    size: 120,
    start() {
      const state = startOnline({ bots: 7, spawnSeed: 3, untimed: false });
      state.keepTerritory = true;
      for (const entity of state.entities) entity.team = entity.id % 2 === 0 ? "blue" : "red";
      return state;
    },
    manage: reviveFallen,
  },
  {
    name: "campaign with newcomers",
    size: 120,
    start() {
      const state = createMatch({
        color: COLOR,
        bots: 4,
        difficulty: "EASY",
        spawnSeed: 4,
        gentleBots: true,
      });
      enableSmartNpcs(state);
      startNpcWaves(state, 20);
      return state;
    },
  },
  {
    name: "box rush",
    size: 120,
    start() {
      const state = startOnline({ bots: 7, spawnSeed: 5, boxes: false });
      state.boxHunt = { onClaim: (_box, entity) => entity.boxes++ };
      return state;
    },
    manage(state) {
      dropHuntBoxes(state);
      const score = state.entities.map(({ boxes }) => boxes);
      reviveFallen(state);
      // A round's score outlives its players' lives.
      for (const entity of state.entities) entity.boxes = score[entity.id];
    },
    ended: (state) => state.time >= BOX_RUSH.roundSeconds,
  },
  {
    name: "two stages of a boss rush",
    size: 170,
    start() {
      const state = startOnline({ bots: 3, spawnSeed: 6, boxes: false });
      const monster = { x: 85, y: 85, r: 16 };
      state.spawnHazards = () => [monster];
      state.onPlayerDown = () => respawnAway(state, state.entities[0]);
      return state;
    },
    manage(state, dt) {
      if (state.time < STAGE_SECONDS && state.time + dt >= STAGE_SECONDS) resetRound(state, 3);
      reviveFallen(state);
    },
    ended: (state) => state.time >= 2 * STAGE_SECONDS,
  },
  {
    name: "all or nothing",
    size: 120,
    start() {
      const state = startOnline({ bots: 7, spawnSeed: 7, worldId: "summer" });
      state.allOrNothing = true;
      return state;
    },
    manage: reviveFallen,
    ended: (state) => state.aon.winner !== null,
  },
  {
    name: "classic",
    size: 120,
    start() {
      const state = startOnline({ spawnSeed: 8, worldId: "io" });
      state.classicWin = true;
      grantFarLand(state, state.entities[0], 0.6);
      return state;
    },
    manage: reviveFallen,
    ended: (state) => state.aon.winner !== null,
  },
];
