import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { type BenchRow, meanTime } from "../core/bench";
import { GRID, setGridSize } from "../core/tuning";
import { captureEnclosed } from "./capture";
import { HEADLESS_MATCHES, playMatch, silentHooks, steerPlayer, withSeed } from "./lab/headless";
import { createMatch, stepMatch } from "./match";
import { encodeTerritories } from "./peers/codec";
import {
  addNpc,
  applyRemoteCapture,
  applyRemoteDeath,
  applyRemoteMoves,
  joinRemoteEntity,
  setTerritories,
} from "./peers/remote";
import { reviveAt } from "./spawn/spawn";
import { findSpawnPoint, findTeamSpawnPoint } from "./spawn/spawnSearch";
import type { EntityLook, MatchEntity, MatchState, Point } from "./types";
import { generateWorld } from "./world/generate";
import { isLand } from "./world/land";
import { landField } from "./world/shore";
import { WORLD_THEMES } from "./world/themes";

const SIZE = 200;
const STEP = 1 / 60;
const STEPS = 3600;
const ENTITIES = 127;
/** The local player and its NPCs; all others walk elsewhere. */
const PLANNED = 35;
/** Steps between two messages about the others. */
const NEWS_STEPS = 3;

// ---------------------------------------------------------------- the others

/** A peer's entity: it walks around rectangles and takes them. */
interface Walker {
  entity: MatchEntity;
  at: Point;
  dir: Point;
  /** Cells still to walk on this side, and sides still to walk. */
  rest: number;
  sides: number;
  /** Two corners of the rectangle. */
  from: Point;
  to: Point;
}

function setOut(entity: MatchEntity): Walker {
  const at = { x: entity.cx, y: entity.cy };
  const dir = { x: entity.id % 3 === 0 ? 1 : -1, y: 0 };
  return { entity, at, dir, rest: 6 + (entity.id % 9), sides: 4, from: { ...at }, to: { ...at } };
}

/** Walks one cell and returns it; a walk that the sea stops turns around the corner sooner. */
function walk(state: MatchState, walker: Walker): number[] {
  const { at, dir, from, to } = walker;
  if (walker.rest === 0 || !isLand(state.world.land, at.x + dir.x, at.y + dir.y)) {
    walker.dir = { x: -dir.y, y: dir.x };
    walker.rest = 6 + (walker.entity.id % 9);
    walker.sides--;
    return [];
  }
  walker.rest--;
  at.x += dir.x;
  at.y += dir.y;
  from.x = Math.min(from.x, at.x);
  from.y = Math.min(from.y, at.y);
  to.x = Math.max(to.x, at.x);
  to.y = Math.max(to.y, at.y);
  return [at.y * GRID.w + at.x];
}

function rectangle({ from, to }: Walker): number[] {
  const cells: number[] = [];
  for (let y = from.y; y <= to.y; y++) for (let x = from.x; x <= to.x; x++) cells.push(y * GRID.w + x);
  return cells;
}

// ---------------------------------------------------------------- the busy match

interface BusyMatch {
  state: MatchState;
  /** Milliseconds of each step. */
  times: number[];
  /** Mean kilobytes allocated by a step. */
  garbage: number;
  /** Mean milliseconds of a capture. */
  capture: number;
  /** Runs of everybody's land near the end and 3 s later. */
  lands: number[][][];
}

function fillHouse(): { state: MatchState; walkers: Map<number, Walker> } {
  const color = { base: "#5b7bff", light: "#a8b9ff" };
  const state = createMatch({ color, worldId: "heroes", io: { uid: "u:0" }, botIQ: 0.85, untimed: true });
  state.io = silentHooks();
  state.keepTerritory = true;
  state.entities[0].team = "blue";
  const walkers = new Map<number, Walker>();
  for (let id = 1; id < ENTITIES; id++) {
    const team = id % 2 === 0 ? "blue" : "red";
    const look: EntityLook = { ...color, name: `N${id}`, hat: "", species: "kid", team };
    const home = findTeamSpawnPoint(state, team);
    if (id < PLANNED) addNpc(state, `npc:${id}`, look, home, "EXPLORER", 9).iq = 0.85;
    else walkers.set(id, setOut(joinRemoteEntity(state, `u:${id}`, look, home)));
  }
  return { state, walkers };
}

function playBusyMatch(): BusyMatch {
  setGridSize(SIZE);
  const { state, walkers } = fillHouse();
  const { entities } = state;
  const fallen: (() => void)[] = [];
  state.io = {
    ...silentHooks(),
    onCut: (victim, cutter) => fallen.push(() => applyRemoteDeath(state, victim, cutter.uid)),
  };
  const times: number[] = [];
  const lands: number[][][] = [];
  let garbage = 0;

  const tick = (step: number) => {
    for (const fall of fallen.splice(0)) fall();
    for (const entity of entities) {
      if (entity.alive || state.time - entity.eliminatedAt < 3) continue;
      reviveAt(state, entity, { ...entity.home });
      if (entity.remote) walkers.set(entity.id, setOut(entity));
    }
    if (step % NEWS_STEPS === 0) {
      for (const walker of walkers.values()) {
        const { entity, at, dir } = walker;
        if (!entity.alive) continue;
        const cells = step % (2 * NEWS_STEPS) === 0 ? walk(state, walker) : [];
        applyRemoteMoves(state, entity, cells, dir, 10, [at.x + 0.5, at.y + 0.5, state.time]);
        if (walker.sides > 0) continue;
        applyRemoteCapture(state, entity, rectangle(walker));
        walkers.set(entity.id, setOut(entity));
      }
    }
    steerPlayer(state, STEP);
    stepMatch(state, STEP);
  };

  for (let step = 0; step < STEPS; step++) {
    const heap = process.memoryUsage().heapUsed;
    const start = performance.now();
    tick(step);
    times.push(performance.now() - start);
    // A collection in between hides what the step took.
    garbage += Math.max(0, process.memoryUsage().heapUsed - heap);
    // Copies: lists that lived on here would make the engine expect it of all that are made later.
    if (step === STEPS - 181 || step === STEPS - 1) lands.push(structuredClone(encodeTerritories(state)));
  }

  let captures = 0;
  let spent = 0;
  for (let step = 0; step < 1200; step++) {
    tick(step);
    const walker = entities[step % PLANNED];
    if (walker.trail.length < 10) continue;
    const start = performance.now();
    captureEnclosed(state, walker);
    spent += performance.now() - start;
    captures++;
  }
  return { state, times, garbage: garbage / STEPS / 1024, capture: spent / captures, lands };
}

let busy: BusyMatch | null = null;

/**
 * Plays the match for all rows: the same one several times, of which each step's best time counts. So neither cold
 * code nor whatever else the machine does passes for a slow step.
 */
function busyMatch(): BusyMatch {
  if (!busy) {
    const runs = Array.from({ length: 4 }, () => withSeed(1, playBusyMatch));
    busy = runs[runs.length - 1];
    busy.times = busy.times.map((_, step) => Math.min(...runs.map(({ times }) => times[step])));
    busy.times.sort((a, b) => a - b);
  }
  setGridSize(SIZE);
  return busy;
}

// ---------------------------------------------------------------- memory

/** Percent by which the heap grows from the second to the tenth match in a row. */
function heapGrowth(): number {
  setFlagsFromString("--expose-gc");
  const collect: () => void = runInNewContext("gc");
  const heapAfter = (matches: number) => {
    for (let i = 0; i < matches; i++) playMatch(HEADLESS_MATCHES[i % 2]);
    collect();
    return process.memoryUsage().heapUsed;
  };
  const early = heapAfter(2);
  return (heapAfter(8) / early - 1) * 100;
}

export default [
  {
    name: "busy match, mean step",
    limit: 5,
    run: () => busyMatch().times.reduce((sum, time) => sum + time, 0) / STEPS,
  },
  { name: "busy match, 99th percentile", limit: 20, run: () => busyMatch().times[Math.floor(STEPS * 0.99)] },
  { name: "busy match, longest step", limit: 60, run: () => busyMatch().times[STEPS - 1] },
  { name: "busy match, garbage of a step", limit: 40, unit: "KB", run: () => busyMatch().garbage },
  { name: "one capture in the busy match", limit: 4, run: () => busyMatch().capture },
  {
    name: "one solo spawn search in the busy match",
    limit: 10,
    run() {
      const { state } = busyMatch();
      return withSeed(2, () => meanTime(() => findSpawnPoint(state)));
    },
  },
  {
    name: "all territories as runs",
    limit: 1,
    run() {
      const { state } = busyMatch();
      return meanTime(() => encodeTerritories(state));
    },
  },
  {
    name: "36 territories applied",
    limit: 3,
    run() {
      const { state, lands } = busyMatch();
      const news = lands.map((runs) =>
        state.entities.slice(PLANNED, PLANNED + 36).map((entity) => ({ entity, runs: runs[entity.id] })),
      );
      let turn = 0;
      return meanTime(() => setTerritories(state, news[turn++ % 2]));
    },
  },
  {
    name: "land field of 200 x 200 cells",
    limit: 150,
    run() {
      setGridSize(SIZE);
      const { land } = generateWorld(7, 1, 7, "heroes");
      return meanTime(() => landField(land.slice()));
    },
  },
  {
    name: "slowest world",
    limit: 500,
    run() {
      setGridSize(SIZE);
      const times = Object.keys(WORLD_THEMES).map((id) => {
        const start = performance.now();
        generateWorld(7, 8, 7, id);
        return performance.now() - start;
      });
      return Math.max(...times);
    },
  },
  { name: "heap growth over ten matches", limit: 5, unit: "%", run: heapGrowth },
] satisfies BenchRow[];
