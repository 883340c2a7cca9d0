/** The match on which the tutorial plays: a real one, whose three characters walk along given routes. */
import { clamp } from "../../core/numbers";
import { GRID, PLAYER_PALETTE, setGridSize } from "../../core/tuning";
import type { NamedLook } from "../../data/catalogue/look";
import { DOWN, LEFT, markColorTwins, RIGHT, UP } from "../../sim/entity";
import { createMatch } from "../../sim/match";
import { joinRemoteEntity } from "../../sim/peers/remote";
import { placeEntityAt } from "../../sim/spawn/startLand";
import { queueTurn } from "../../sim/steering";
import { clearBoard } from "../../sim/territory";
import type { MatchEntity, MatchState, Point, Step } from "../../sim/types";
import { DEFAULT_WORLD_ID } from "../../sim/world/generate";
import { isLand } from "../../sim/world/land";
import { findHomeRect, type HomeRect } from "./homeRect";

const DEMO_GRID = 120;
const DEMO_SEED = 20260918;
/** The player's time for one lap of its rectangle. */
const DEMO_LOOP_SECONDS = 6;
const DEMO_RIVALS = [
  { species: "fox", name: "Coco" },
  { species: "beachbot", name: "Pixel" },
];

export interface DemoRoute {
  pts: readonly Point[];
  /** The next point to reach. */
  i: number;
}

export interface TutorialDemo {
  s: MatchState;
  me: MatchEntity;
  rivals: MatchEntity[];
  home: HomeRect;
  /** Where the rivals wait, out of sight, while a scene has no use for them. */
  parking: Point[];
  /** The player's pace in cells per second. */
  speed: number;
  /** The player's, then one for each rival. */
  routes: DemoRoute[];
}

// ---------------------------------------------------------------- building

const emptyRoutes = (): DemoRoute[] => [0, 1, 2].map(() => ({ pts: [], i: 0 }));

const rivalColors = (taken: string) => PLAYER_PALETTE.filter(({ base }) => base !== taken);

export function buildTutorialDemo({ base, light, ...worn }: NamedLook): TutorialDemo {
  setGridSize(DEMO_GRID);
  const s = createMatch({
    ...worn,
    color: { base, light },
    bots: 0,
    difficulty: "EASY",
    seed: DEMO_SEED,
    spawnSeed: DEMO_SEED,
    worldId: DEFAULT_WORLD_ID,
    untimed: true,
    boxes: false,
    // An online match puts no bots on the other spawn points: the rivals join it as peers do.
    io: { uid: "tutorial" },
    spawnSlots: 4,
  });
  const home = findHomeRect(s);
  const parking = s.world.spawns.filter(({ x, y }) => x !== home.home.x || y !== home.home.y);
  const colors = rivalColors(base);
  const rivals = DEMO_RIVALS.map((rival, n) =>
    joinRemoteEntity(s, `tutorial-rival-${n}`, { ...colors[n], ...rival, hat: "" }, parking[n] ?? home.home),
  );
  const speed = clamp((2 * (home.w + home.h)) / DEMO_LOOP_SECONDS, 4, 9);
  return { s, me: s.entities[0], rivals, home, parking, speed, routes: emptyRoutes() };
}

let cached: { outfit: string; demo: TutorialDemo } | null = null;

/** The one demo that all scenes share. Another colour only repaints it; any other change of look builds it anew. */
export function tutorialDemoFor(look: NamedLook): TutorialDemo {
  // Another page may have changed it since.
  setGridSize(DEMO_GRID);
  const outfit = [look.species, look.hat, look.shirt, look.glasses, look.name].join("|");
  if (cached?.outfit === outfit) recolor(cached.demo, look);
  else cached = { outfit, demo: buildTutorialDemo(look) };
  return cached.demo;
}

/** The rivals give way, so that none wears the player's new colour. */
function recolor({ s }: TutorialDemo, look: NamedLook): void {
  const colors = [look, ...rivalColors(look.base)];
  for (const entity of s.entities) {
    entity.base = colors[entity.id].base;
    entity.light = colors[entity.id].light;
  }
  markColorTwins(s.entities);
}

// ---------------------------------------------------------------- starting again

/** The world, its coins and the match clock stay; everybody stands still at their place on fresh land. */
export function resetTutorialDemo(demo: TutorialDemo): void {
  const { s, me, rivals, home, parking } = demo;
  for (const effects of [s.splashes, s.bursts, s.particles, s.markers, s.flyers]) effects.length = 0;
  s.paintWave = undefined;
  s.reveal = s.winnerId = s.spectateId = null;
  s.shake = s.zoomPulse = 0;
  s.over = false;
  s.elimination = { eliminated: false, at: 0, by: null, ownTrail: false };
  s.pickups = s.pickups.filter(({ kind }) => kind === "COIN");
  s.boxesOpened = s.powerUpsUsed = s.playerKOs = s.captures = 0;
  clearBoard(s);
  demo.routes = emptyRoutes();
  reviveDemoEntity(s, me, home.home);
  // Nobody turns back on the spot: the player has to face along the first edge.
  me.dir = home.sx < 0 ? LEFT : RIGHT;
  for (const [n, rival] of rivals.entries()) reviveDemoEntity(s, rival, parking[n] ?? home.home);
}

function reviveDemoEntity(state: MatchState, entity: MatchEntity, point: Point): void {
  placeEntityAt(state, entity, point);
  placeDemoEntity(entity, point);
  entity.alive = true;
  entity.lifeStatus = "ALIVE";
  entity.mood = "HAPPY";
  entity.boosts = {};
  entity.deathT = entity.eliminatedAt = entity.moodT = entity.face = 0;
  entity.speed = entity.dashTimer = entity.dashCd = entity.protect = 0;
}

/** Puts the entity on a cell; its home and land stay where they are. */
export function placeDemoEntity(entity: MatchEntity, { x, y }: Point): void {
  entity.cx = x;
  entity.cy = y;
  entity.t = 0;
  entity.pending.length = 0;
  entity.queued = null;
  entity.dir = RIGHT;
  entity.shownX = entity.shownY = NaN;
}

// ---------------------------------------------------------------- walking

/** Along x first, then along y; null without a distance. */
function stepToward(dx: number, dy: number): Step | null {
  if (dx !== 0) return dx > 0 ? RIGHT : LEFT;
  if (dy !== 0) return dy > 0 ? DOWN : UP;
  return null;
}

/** False once the player stands on the last point. */
function steerPlayerRoute(me: MatchEntity, route: DemoRoute): boolean {
  for (; route.i < route.pts.length; route.i++) {
    const { x, y } = route.pts[route.i];
    const isLast = route.i === route.pts.length - 1;
    if (isLast && x === me.cx && y === me.cy) continue;
    // A turn is taken on entering a cell, so it is chosen for the cell ahead.
    const turn = stepToward(x - me.cx - me.dir.x, y - me.cy - me.dir.y);
    if (turn) queueTurn(me, turn);
    if (turn || isLast) return true;
  }
  return false;
}

export function drivePlayer({ me, routes }: TutorialDemo): void {
  if (me.alive && !steerPlayerRoute(me, routes[0])) me.speed = me.dashTimer = 0;
}

/** Hands the rival its next cell, as news from its owner would. False once it has fallen or its route is done. */
export function stepRivalRoute(state: MatchState, rival: MatchEntity, route: DemoRoute): boolean {
  if (!rival.alive || rival.pending.length > 0) return rival.alive;
  for (; route.i < route.pts.length; route.i++) {
    const { x, y } = route.pts[route.i];
    const step = stepToward(x - rival.cx, y - rival.cy);
    if (!step || !isLand(state.world.land, rival.cx + step.x, rival.cy + step.y)) continue;
    const cell = (rival.cy + step.y) * GRID.w + rival.cx + step.x;
    rival.pending.push({ cell, ts: 0, at: undefined });
    // Or it would be drawn running a cell past every corner.
    rival.dir = step;
    return true;
  }
  return false;
}
