/** How bots steer: they choose a goal, try headings in dry runs, and take the best that leaves a way home. */
import { BOX_RUSH, GRID } from "../../core/tuning";
import { entityCell, entityIq, fillSideTable, STEPS, sameSide, setMood } from "../entity";
import { steerFree, wrapAngle } from "../steering";
import type { MatchEntity, MatchState, Pickup, Point, Step } from "../types";
import { isLand } from "../world/land";
import {
  canReachHome,
  emptyPath,
  emptyProbe,
  followPath,
  isBlockedCell,
  layPath,
  nearestHomeCell,
  nearestTrailCell,
  probeFreeRay,
  probeGridRun,
  type RayProbe,
  type RunStart,
  runStart,
  type TurnPath,
  trailThreatened,
} from "./botSearch";

// ---------------------------------------------------------------- goals

export interface BotGoal {
  /** Cell to head for. */
  target: Point;
  /** The bot stands on a cell that isn't its own. */
  outside: boolean;
  /** Score lost by a heading without a way home. */
  safetyWeight: number;
}

function distanceTo(bot: MatchEntity, x: number, y: number): number {
  return Math.sqrt((x - bot.cx) ** 2 + (y - bot.cy) ** 2);
}

function pickupCell({ x, y }: Pickup): Point {
  return { x: Math.floor(x), y: Math.floor(y) };
}

/** The untaken pickup with the least cost below `limit`. */
function cheapestPickup(state: MatchState, limit: number, cost: (pickup: Pickup) => number): Pickup | null {
  let best: Pickup | null = null;
  for (const pickup of state.pickups) {
    if (pickup.taken) continue;
    const price = cost(pickup);
    if (price >= limit) continue;
    limit = price;
    best = pickup;
  }
  return best;
}

/** The nearest hunt box that is worth the way. */
function nearestHuntBox(state: MatchState, bot: MatchEntity): Pickup | null {
  return cheapestPickup(state, BOX_RUSH.npcSeek, (pickup) => {
    const { x, y } = pickupCell(pickup);
    return pickup.kind === "HUNT" ? distanceTo(bot, x, y) : Infinity;
  });
}

/** What a collector goes for: it walks farther for a box. */
function favouritePickup(state: MatchState, bot: MatchEntity): Pickup | null {
  return cheapestPickup(state, Infinity, (pickup) => {
    const { x, y } = pickupCell(pickup);
    return distanceTo(bot, x, y) * (pickup.kind === "BOX" ? 0.6 : 1);
  });
}

/** Nobody wanders to a place nearer than this. */
const LEAST_WAY = 6;
/** Rivals closer to a place than this make it dangerous. */
const DANGER_REACH = 12;
/** A place is judged by the land up to so many cells around it. */
const VIEW = 3;

const side = new Uint8Array(256);
/** Positions of the rivals that `listRivals` found last: x, y, ... */
const rivals = new Int16Array(256);

/** Writes the living rivals within `reach` along both axes into `rivals`. Returns the end of the list. */
function listRivals(state: MatchState, bot: MatchEntity, reach: number): number {
  let end = 0;
  for (const rival of state.entities) {
    if (!rival.alive || side[rival.id] === 1) continue;
    if (Math.abs(rival.cx - bot.cx) > reach || Math.abs(rival.cy - bot.cy) > reach) continue;
    rivals[end++] = rival.cx;
    rivals[end++] = rival.cy;
  }
  return end;
}

/** What the land around a place is worth to a bot; -Infinity where there is nothing to win. */
function landWorth(state: MatchState, x: number, y: number, iq: number): number {
  const { owner } = state;
  const { land } = state.world;
  const { w, h } = GRID;
  let all = 0;
  let own = 0;
  let free = 0;
  for (let row = Math.max(0, y - VIEW); row <= Math.min(h - 1, y + VIEW); row++) {
    const end = row * w + Math.min(w - 1, x + VIEW);
    // No branches here: on a patchy map the processor would predict most of them wrong.
    for (let cell = row * w + Math.max(0, x - VIEW); cell <= end; cell++) {
      all += land[cell];
      own += land[cell] & side[owner[cell] & 255];
      free += land[cell] & (owner[cell] >>> 31);
    }
  }
  const rival = all - own - free;
  return free + rival === 0 ? -Infinity : 2.2 * free + 0.6 * own + (0.6 + 1.8 * iq) * rival;
}

/** The most promising of some random cells in a ring around the bot that is `reach` cells wide; else its home. */
function pickWanderTarget(state: MatchState, bot: MatchEntity, reach: number): Point {
  const iq = entityIq(bot);
  const { home } = bot;
  fillSideTable(state, bot, side);
  // One cell more: places are rounded.
  const end = listRivals(state, bot, LEAST_WAY + reach + 1 + DANGER_REACH);
  let { x: bestX, y: bestY } = home;
  let best = -Infinity;
  for (let samples = 6 + Math.round(10 * iq); samples > 0; samples--) {
    const angle = Math.random() * 2 * Math.PI;
    const distance = LEAST_WAY + reach * Math.random();
    const x = Math.round(bot.cx + Math.cos(angle) * distance);
    const y = Math.round(bot.cy + Math.sin(angle) * distance);
    if (!isLand(state.world.land, x, y)) continue;
    const homeway = Math.sqrt((x - home.x) ** 2 + (y - home.y) ** 2);
    let score = landWorth(state, x, y, iq) - 1.1 * distanceTo(bot, x, y) - 0.25 * (1 - iq) * homeway;
    for (let i = 0; i < end; i += 2) {
      const square = (rivals[i] - x) ** 2 + (rivals[i + 1] - y) ** 2;
      if (square < DANGER_REACH ** 2) score -= (DANGER_REACH - Math.sqrt(square)) * (1.2 + iq);
    }
    if (score <= best) continue;
    best = score;
    bestX = x;
    bestY = y;
  }
  return { x: bestX, y: bestY };
}

/** The nearest rival with a trail worth cutting, if the bot is clever or bold enough to hunt. */
function choosePrey(state: MatchState, bot: MatchEntity): MatchEntity | null {
  const iq = entityIq(bot);
  if (bot.personality !== "AGGRESSIVE" && bot.personality !== "RISKY" && iq <= 0.7) return null;
  let prey: MatchEntity | null = null;
  let least = (9 + 7 * iq) ** 2;
  for (const rival of state.entities) {
    const square = (rival.cx - bot.cx) ** 2 + (rival.cy - bot.cy) ** 2;
    if (square >= least || !rival.alive || rival.trail.length < 4 || sameSide(bot, rival)) continue;
    if (rival.isPlayer && state.gentleBots) continue;
    least = square;
    prey = rival;
  }
  return prey;
}

/** Shows the chase on both faces. */
function threaten(bot: MatchEntity, prey: MatchEntity): void {
  setMood(bot, "ANGRY", 1);
  if (prey.isPlayer && distanceTo(bot, prey.cx, prey.cy) < 10) setMood(prey, "WORRIED", 0.8);
}

/** Whether a bot outside its land should turn back: its trail has grown long, or a rival threatens it. */
function wantsHome(state: MatchState, bot: MatchEntity): boolean {
  const { personality, trail } = bot;
  const patience = (personality === "RISKY" ? 30 : 16) + (personality === "EXPLORER" ? 18 : 0);
  if (trail.length > patience + Math.round(22 * entityIq(bot))) return true;
  return state.smartNpc && trail.length > 3 && trailThreatened(state, bot);
}

function chooseTarget(state: MatchState, bot: MatchEntity, outside: boolean): Point {
  if (outside && wantsHome(state, bot)) return state.smartNpc ? nearestHomeCell(state, bot) : bot.home;

  const prey = choosePrey(state, bot);
  if (prey) {
    threaten(bot, prey);
    return state.smartNpc ? nearestTrailCell(prey, bot) : { x: prey.cx, y: prey.cy };
  }

  const box = state.boxHunt && !outside ? nearestHuntBox(state, bot) : null;
  if (box) return pickupCell(box);

  if (bot.personality === "COLLECTOR" && !outside) {
    const pickup = favouritePickup(state, bot);
    return pickup ? pickupCell(pickup) : pickWanderTarget(state, bot, 16);
  }
  const reach = (bot.personality === "RISKY" ? 22 : 14) + 18 * entityIq(bot);
  return pickWanderTarget(state, bot, Math.max(8, reach - Math.min(10, 0.35 * bot.trail.length)));
}

export function chooseBotGoal(state: MatchState, bot: MatchEntity): BotGoal {
  const outside = state.owner[entityCell(bot)] !== bot.id;
  const caution = bot.personality === "RISKY" ? 15 : 25;
  return {
    target: chooseTarget(state, bot, outside),
    outside,
    safetyWeight: caution + Math.min(60, 1.2 * bot.trail.length) + 20 * entityIq(bot),
  };
}

// ---------------------------------------------------------------- headings

/** A plan tries the bot's heading and so many on each side, out to 150 degrees. */
const BOT_RAY_HALF = 8;
const BOT_RAY_STEP = (5 * Math.PI) / 6 / BOT_RAY_HALF;
/** Headings that a stuck bot tries all round. */
const STUCK_RAYS = 32;
/** Score lost for each radian between a heading and the one chosen before. */
const BOT_STEER_CHANGE_WEIGHT = 4;
/** How many of the best headings are checked for a way home. */
const CHECKED_RAYS = 4;

interface Turn {
  /** Radians off the bot's heading. */
  angle: number;
  path: TurnPath;
}

function makeTurn(angle: number, stuck: boolean): Turn {
  return { angle, path: layPath(emptyPath(), angle, stuck) };
}

const FAN = Array.from({ length: 2 * BOT_RAY_HALF + 1 }, (_, i) =>
  makeTurn((i - BOT_RAY_HALF) * BOT_RAY_STEP, false),
);
const RING = Array.from({ length: STUCK_RAYS }, (_, i) =>
  makeTurn(wrapAngle((i * 2 * Math.PI) / STUCK_RAYS), true),
);
const goalTurn = makeTurn(0, false);

/** A heading that the running plan has tried. */
interface Ray {
  angle: number;
  score: number;
  /** It was found to leave no way home. */
  unsafe: boolean;
  probe: RayProbe;
}

/** Reused by every plan. The first `rayCount` belong to the current one. */
const rays: Ray[] = Array.from({ length: STUCK_RAYS + 1 }, () => ({
  angle: 0,
  score: 0,
  unsafe: false,
  probe: emptyProbe(),
}));
let rayCount = 0;

function tryTurn(
  state: MatchState,
  bot: MatchEntity,
  start: RunStart,
  turn: Turn,
  target: Point,
  seconds: number,
  panic: boolean,
): void {
  const ray = rays[rayCount++];
  const { heading, steerTo } = bot;
  const { x, y, cx, cy, t, blocked, hit } = followPath(state, bot, start, turn.path, seconds, ray.probe);
  // A heading that leaves a stuck bot stuck loses to any way out, even to one without a way home.
  const staysStuck = bot.stuck && blocked && cx === bot.cx && cy === bot.cy;
  ray.angle = heading + turn.angle;
  ray.unsafe = false;
  ray.score = 3 * t - Math.sqrt((target.x + 0.5 - x) ** 2 + (target.y + 0.5 - y) ** 2);
  ray.score -= 1.2 * Math.abs(turn.angle);
  if (!panic) ray.score -= BOT_STEER_CHANGE_WEIGHT * Math.abs(wrapAngle(ray.angle - (steerTo ?? heading)));
  if (blocked) ray.score -= 6 + 8 * (seconds - t);
  if (hit || staysStuck) ray.score -= 1000;
}

/** Fills the plan's rays: all headings worth trying, the target's own among them. */
function tryHeadings(
  state: MatchState,
  bot: MatchEntity,
  { target, outside }: BotGoal,
  panic: boolean,
): void {
  const seconds = 0.7 + 0.6 * entityIq(bot) + (outside ? 0.3 : 0);
  const start = runStart(state, bot);
  rayCount = 0;
  for (const turn of bot.stuck ? RING : FAN) tryTurn(state, bot, start, turn, target, seconds, panic);
  const bearing = Math.atan2(target.y + 0.5 - start.y, target.x + 0.5 - start.x);
  goalTurn.angle = wrapAngle(bearing - bot.heading);
  if (!bot.stuck && Math.abs(goalTurn.angle) > BOT_RAY_HALF * BOT_RAY_STEP) return;
  layPath(goalTurn.path, goalTurn.angle, bot.stuck);
  tryTurn(state, bot, start, goalTurn, target, seconds, panic);
}

function topRay(): Ray {
  let top = rays[0];
  for (let i = 1; i < rayCount; i++) if (rays[i].score > top.score) top = rays[i];
  return top;
}

/** The best ray. The top few are checked in turn, and lose score where they leave no way home. */
function bestRay(state: MatchState, bot: MatchEntity, { outside, safetyWeight }: BotGoal): Ray {
  let top = topRay();
  if (!outside && bot.trail.length === 0) return top;
  for (let checked = 0; checked < CHECKED_RAYS; checked++) {
    const { cx, cy, hit, extra } = top.probe;
    if (top.unsafe || hit || canReachHome(state, bot, cx, cy, extra)) return top;
    top.unsafe = true;
    top.score -= safetyWeight;
    top = topRay();
  }
  return top;
}

/** Any ray that runs freely; null when there is none. */
function randomRay(): Ray | null {
  const free = rays.slice(0, rayCount).filter(({ probe }) => !probe.hit && !probe.blocked);
  return free[Math.floor(Math.random() * free.length)] ?? null;
}

/** The full plan: chooses a goal and a heading and steers. A panic plan may turn hard at no cost. */
export function planBotSteer(state: MatchState, bot: MatchEntity, panic = false): void {
  if (!bot.free) steerFree(bot, bot.dir);
  const goal = chooseBotGoal(state, bot);
  tryHeadings(state, bot, goal, panic);
  const slip = Math.random() < 0.35 * bot.mistake ? randomRay() : null;
  const { angle } = slip ?? bestRay(state, bot, goal);
  steerFree(bot, { x: Math.cos(angle), y: Math.sin(angle) });
}

/** A bot's steering in one step. It plans 7 to 16 times a second, the cleverer the more often. */
export function steerBot(state: MatchState, bot: MatchEntity, dt: number): void {
  if (Math.random() < dt * (7 + 9 * entityIq(bot))) planBotSteer(state, bot);
  else botHazardCheck(state, bot);
}

// ---------------------------------------------------------------- between plans

/** Seconds between two hazard checks, and how many seconds ahead they look. */
const HAZARD_PAUSE = 0.1;
const HAZARD_SIGHT = 0.35;

const hazardProbe = emptyProbe();

/** Called between plans. Plans anew at once when the way ahead is blocked or crosses the bot's own trail. */
export function botHazardCheck(state: MatchState, bot: MatchEntity): void {
  if (!bot.free || state.time < bot.nextPanicAt) return;
  bot.nextPanicAt = state.time + HAZARD_PAUSE;
  const { hit, blocked } = probeFreeRay(state, bot, bot.steerTo ?? bot.heading, HAZARD_SIGHT, hazardProbe);
  if (hit || blocked) planBotSteer(state, bot, true);
}

/** Grid mode: the way to turn when the next cell is blocked; null when none is open. */
export function gridWallTurn(state: MatchState, bot: MatchEntity): Step | null {
  const { cx, cy, dir } = bot;
  let best: Step | null = null;
  let bestScore = 0;
  for (const step of STEPS) {
    const back = step.x === -dir.x && step.y === -dir.y;
    if (back || isBlockedCell(state, bot, cx + step.x, cy + step.y, null)) continue;
    const run = probeGridRun(state, bot, step, 4);
    const score = 3 * run.steps + (run.escape ? 40 : 0);
    if (score <= bestScore) continue;
    bestScore = score;
    best = step;
  }
  return best;
}
