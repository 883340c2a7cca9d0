/** Applies what peers report: joins, walks, captures, falls, departures. None of it is trusted. */
import type { ColorPair } from "../../core/color";
import { DEATH_SECONDS, GRID, MOVEMENT } from "../../core/tuning";
import { cleanLook } from "../../data/catalogue/look";
import { mapDisplayName } from "../../data/names/names";
import { checkCellCollision } from "../cellEntry";
import { addBurst, addSplash, spawnParticles } from "../effects";
import { eliminateEntity } from "../eliminate";
import {
  createEntity,
  entityByUid,
  isOwnCell,
  MAX_ENTITIES,
  markColorTwins,
  sameSide,
  setMood,
  unitStep,
  updateAliveCount,
} from "../entity";
import { clearTerritory, growStartTerritory, isAtHome } from "../spawn/startLand";
import { finishSweeps } from "../takeover";
import { captureCell, paintStartDisc, setOwner } from "../territory";
import { clearTrail, layTrailCell } from "../trail";
import type { EntityLook, MatchEntity, MatchState, Personality, Point, RemoteVisit } from "../types";
import { isLand, isOnGrid } from "../world/land";
import { eachRun } from "./codec";
import { cutTooLate, isEarlier, noteCut, plausibleTime } from "./crossings";
import {
  hasFreshStamps,
  isPlayed,
  NOT_YET,
  playStamps,
  pushPositionSample,
  timeCuts,
  updateShownPosition,
} from "./playback";

/** From so many entities on, a newcomer takes the place of a fallen one. */
const CROWD = 120;
/** An entity walks up to so many reported cells at its own pace. With more of them waiting it skips ahead. */
const MAX_PENDING = 40;
/** Cells per second; nobody walks faster. */
const MAX_SPEED = 40;
/** How near a capture has to be, in cells, for the local player to read about it. */
const SPLASH_RADIUS = 30;
/** Seconds after which everybody has heard of a capture. */
const NEWS_SECONDS = 2;

// ---------------------------------------------------------------- checks

function isLandCell({ world }: MatchState, cell: number): boolean {
  return Number.isInteger(cell) && world.land[cell] === 1;
}

function isLandPoint({ world }: MatchState, { x, y }: Point): boolean {
  return Number.isInteger(x) && Number.isInteger(y) && isLand(world.land, x, y);
}

// ---------------------------------------------------------------- joining and leaving

/** Returns the entity with this uid, or a new one that starts at `home`. Never fails. */
export function joinRemoteEntity(state: MatchState, uid: string, look: EntityLook, home: Point): MatchEntity {
  return enter(state, uid, look, isLandPoint(state, home) ? home : state.world.spawns[0]);
}

/** An NPC that this client plays and announces. */
export function addNpc(
  state: MatchState,
  uid: string,
  look: EntityLook,
  home: Point,
  personality: Personality,
  speed: number,
): MatchEntity {
  // Its home isn't checked: sessions may add an NPC before they have found a place for it.
  const npc = enter(state, uid, look, home);
  adoptEntity(npc, personality, speed);
  return npc;
}

/** This client takes the entity over, and plays it as a bot from where it stands. */
export function adoptEntity(entity: MatchEntity, personality: Personality, speed: number): void {
  entity.remote = false;
  entity.personality = personality;
  entity.speed = speed;
  entity.mistake = 0.22;
  entity.pending.length = 0;
  entity.posBuf.length = 0;
  entity.reportedCells = undefined;
}

/** Hands the entity over to a peer. */
export function releaseEntity(state: MatchState, entity: MatchEntity): void {
  entity.remote = true;
  entity.lastSeen = state.time;
  entity.visited = [];
  // The peer doesn't know of any active power-up.
  entity.boosts = {};
  entity.shownX = entity.shownY = entity.playT = NaN;
}

function enter(state: MatchState, uid: string, look: EntityLook, home: Point): MatchEntity {
  const present = entityByUid(state, uid);
  if (present) {
    if (look.team) present.team = look.team;
    return present;
  }

  const { entities } = state;
  const id = takeSlot(state);
  const { name, ...worn } = cleanLook(look);
  const shownLook = { ...worn, name: mapDisplayName(uid, name), team: look.team };
  const entity = createEntity({ id, home, look: shownLook, uid, remote: true, lastSeen: state.time });
  entities[id] = entity;
  paintStartDisc(state, entity);
  growStartTerritory(state, entity);
  entity.ioPast = [{ ...entity.home }];
  markColorTwins(entities.filter((other) => !other.departed));
  updateAliveCount(state);
  return entity;
}

/** Returns an id for a newcomer: a new one, or that of a former entity, which loses its trail and land. */
function takeSlot(state: MatchState): number {
  const former = findSlot(state);
  if (!former) return state.entities.length;
  clearTrail(state, former);
  clearTerritory(state, former);
  return former.id;
}

/** The entity whose id a newcomer takes; null while there is room. Never one that this client controls. */
function findSlot({ entities, keepTerritory }: MatchState): MatchEntity | null {
  const others = entities.filter((entity) => entity.id > 0 && (entity.remote || entity.departed));
  const departed = others.filter((entity) => entity.departed);
  const fallen = others.filter((entity) => !entity.alive);
  const landless = (entity: MatchEntity) => !keepTerritory || entity.cells === 0;

  const free = departed.find(landless);
  if (free || entities.length < CROWD) return free ?? null;
  const spare = fallen.find(landless);
  if (spare || entities.length < MAX_ENTITIES) return spare ?? null;
  return (
    least(departed, (entity) => entity.cells) ??
    least(fallen, (entity) => entity.cells) ??
    least(others, (entity) => entity.lastSeen)
  );
}

function least(entities: readonly MatchEntity[], value: (entity: MatchEntity) => number): MatchEntity | null {
  let found: MatchEntity | null = null;
  for (const entity of entities) if (!found || value(entity) < value(found)) found = entity;
  return found;
}

/** Removes the entity from the match, without an effect or a credit for anybody. */
export function departEntity(state: MatchState, entity: MatchEntity): void {
  if (entity.departed) return;
  clearTrail(state, entity);
  if (!state.keepTerritory) clearTerritory(state, entity);
  entity.departed = true;
  entity.alive = false;
  entity.lifeStatus = "ELIMINATED";
  entity.deathT = DEATH_SECONDS;
  entity.pending.length = 0;
  updateAliveCount(state);
}

/** A departed member of the team, created if there is none. It holds the land that was left to the team. */
export function formerMate(state: MatchState, team: string, colors: ColorPair): MatchEntity {
  const { entities, world } = state;
  const known = entities.find((entity) => entity.departed && entity.team === team);
  if (known) return known;
  const { base, light } = colors;
  const look = { name: "", base, light, hat: "", species: "", team };
  const mate = createEntity({ id: takeSlot(state), home: world.spawns[0], look, remote: true });
  entities[mate.id] = mate;
  departEntity(state, mate);
  return mate;
}

// ---------------------------------------------------------------- a peer's entity walks

/**
 * Cells it entered, its turn, its base speed (cells per second), its position stamp, and when it entered each cell
 * (seconds on the server's clock).
 */
export function applyRemoteMoves(
  state: MatchState,
  entity: MatchEntity,
  cells: readonly number[],
  turn: Point | null,
  speed: number,
  stamp: readonly number[] | null = null,
  times: readonly number[] = [],
): void {
  entity.lastSeen = state.time;
  entity.speed = Number.isFinite(speed) && speed > 0 ? Math.min(speed, MAX_SPEED) : MOVEMENT.speed;
  if (!entity.alive) return;

  const isStamped =
    !!stamp && stamp.length >= 3 && stamp.every(Number.isFinite) && isOnGrid(stamp[0], stamp[1]);
  const ts = isStamped ? stamp[2] : -Infinity;
  const { pending } = entity;
  if (isStamped) timeCuts(entity, ts);
  for (let i = 0; i < cells.length; i++) {
    if (isLandCell(state, cells[i])) pending.push({ cell: cells[i], ts, at: plausibleTime(state, times[i]) });
  }
  const step = turn && unitStep(turn.x, turn.y);
  if (step) entity.queued = step;
  if (isStamped) pushPositionSample(state, entity, stamp[0], stamp[1], ts);
  if (pending.length > MAX_PENDING) finishWalk(state, entity);
}

/** The entity enters all reported cells now, whether or not it is drawn there yet. */
export function finishWalk(state: MatchState, entity: MatchEntity): void {
  while (entity.pending.length > 0 && entity.alive) enterNextCell(state, entity);
}

/** One cell of a remote walk, or a cut on the way. */
function enterNextCell(state: MatchState, entity: MatchEntity): void {
  const { cell, at, victim } = entity.pending.shift() as RemoteVisit;
  if (victim) return cutByPeer(state, victim, entity, cell, at);
  const x = cell % GRID.w;
  const y = Math.floor(cell / GRID.w);
  entity.dir = unitStep(x - entity.cx, y - entity.cy) ?? entity.dir;
  entity.cx = x;
  entity.cy = y;
  entity.t = 0;

  const mark = state.trailOwner[cell];
  const rival = mark >= 0 ? state.entities[mark] : entity;
  if (!rival.remote && !sameSide(entity, rival)) {
    const laidAt = state.trailAt[cell];
    // The rival came later: its line cuts this one, which hadn't arrived here yet.
    if (at !== undefined && isEarlier(at, entity, laidAt, rival)) noteCut(entity, laidAt);
    else cutByPeer(state, rival, entity, cell, at);
  }

  if (isOwnCell(state, cell, entity)) {
    // The land that the trail encloses arrives as a capture of its own.
    clearTrail(state, entity);
  } else if (!entity.trailSet.has(cell)) {
    layTrailCell(state, entity, cell);
    checkCellCollision(state, entity);
  }
}

/** A remote entity's part of a step: it is drawn where its owner saw it, and enters the cells that lie on that way. */
export function playRemote(state: MatchState, entity: MatchEntity, dt: number): void {
  const played = playStamps(entity, state.time, dt);
  if (played) enterPlayedCells(state, entity);
  else walkCells(state, entity, dt);
  updateShownPosition(entity, played, dt);
}

function enterPlayedCells(state: MatchState, entity: MatchEntity): void {
  const { pending } = entity;
  while (pending.length > 0 && isPlayed(entity, pending[0])) enterNextCell(state, entity);
  if (entity.queued && pending.length === 0) entity.dir = entity.queued;
}

/** Without stamps it walks the cells that its owner reported, faster the more of them wait. */
function walkCells(state: MatchState, entity: MatchEntity, dt: number): void {
  const { pending } = entity;
  const waiting = pending.length;
  const rate = waiting === 0 ? 0.75 : 1 + Math.min(0.45, 0.12 * (waiting - 1));
  entity.remoteRate += (rate - entity.remoteRate) * Math.min(1, 5 * dt);

  let budget = entity.speed * dt * entity.remoteRate;
  if (waiting === 0) {
    // It walks on, but not out of its cell before news of that comes.
    if (entity.queued) entity.t = Math.min(entity.t + budget, 0.45);
  } else {
    while (budget > 0 && pending.length > 0 && entity.alive) {
      const rest = 1 - entity.t;
      if (budget < rest) {
        entity.t += budget;
        break;
      }
      budget -= rest;
      enterNextCell(state, entity);
    }
    if (entity.queued && pending.length === 0) entity.dir = entity.queued;
  }
}

// ---------------------------------------------------------------- a peer's entity and the board

/** Whether a peer that claims this cell for its entity can't have known yet that somebody else captured it. */
function isOutdated(state: MatchState, entity: MatchEntity, cell: number): boolean {
  const mark = state.owner[cell];
  if (mark < 0 || mark === entity.id) return false;
  if (state.wallClock() - state.capturedAt[cell] > NEWS_SECONDS) return false;
  // A life that begins takes what lies around its home.
  return entity.protect === 0 || !isAtHome(entity, cell);
}

/** Completes a running takeover of the entity's land, before news about that land is applied. */
function settleTakeover(state: MatchState, victim: MatchEntity): void {
  finishSweeps(state, (sweep) => sweep.from === victim.id);
}

/** Cells that a peer's entity has captured, at a second on the server's clock. */
export function applyRemoteCapture(
  state: MatchState,
  entity: MatchEntity,
  cells: readonly number[],
  time?: number,
): void {
  entity.lastSeen = state.time;
  const at = plausibleTime(state, time) ?? state.wallClock();
  settleTakeover(state, entity);
  let count = 0;
  let sumX = 0;
  let sumY = 0;
  for (const cell of cells) {
    if (!isLandCell(state, cell) || isOwnCell(state, cell, entity)) continue;
    // Of two captures on the way to each other, the later one holds on every client.
    const holder = state.entities[state.owner[cell]];
    if (holder && isEarlier(at, entity, state.capturedAt[cell], holder)) continue;
    captureCell(state, cell, entity.id, at);
    count++;
    sumX += cell % GRID.w;
    sumY += Math.floor(cell / GRID.w);
  }
  clearTrail(state, entity);
  if (count === 0) return;

  const { name, base, light } = entity;
  const x = sumX / count;
  const y = sumY / count;
  entity.face = 0.7;
  setMood(entity, "EXCITED", 1);
  addBurst(state, x, y, light, 0.8, 0);
  spawnParticles(state, x, y, [base, light, "#ffffff"], Math.min(24, 6 + count / 10), 5);
  const player = state.entities[0];
  const isNear = (player.cx - x) ** 2 + (player.cy - y) ** 2 < SPLASH_RADIUS * SPLASH_RADIUS;
  if (player.alive && isNear) addSplash(state, x, y, `${name} +${count}`, base, 1.1);
}

/** Replaces the entity's open trail. */
function replaceTrail(state: MatchState, entity: MatchEntity, cells: readonly number[]): void {
  clearTrail(state, entity);
  for (const cell of cells) {
    if (isLandCell(state, cell) && !entity.trailSet.has(cell)) layTrailCell(state, entity, cell);
  }
}

/** Applies a peer's snapshot of its entity: land, trail and cell. */
export function applyRemoteState(
  state: MatchState,
  entity: MatchEntity,
  owned: readonly number[],
  trail: readonly number[],
  at: Point,
): void {
  if (!isLandPoint(state, at)) return;
  clearTerritory(state, entity);
  for (const cell of owned) {
    if (isLandCell(state, cell) && !isOutdated(state, entity, cell)) setOwner(state, cell, entity.id);
  }
  replaceTrail(state, entity, trail);
  entity.cx = at.x;
  entity.cy = at.y;
  entity.t = 0;
  entity.pending.length = 0;
  entity.lastSeen = state.time;
}

/** A shield saved a peer's entity, and this is what remains of its trail. */
export function applyRemoteTrail(state: MatchState, entity: MatchEntity, cells: readonly number[]): void {
  if (entity.remote && entity.alive) replaceTrail(state, entity, cells);
}

export function applyRemoteDeath(state: MatchState, entity: MatchEntity, killerUid: string | null): void {
  if (!entity.alive) return;
  // Whatever it did before it fell still counts.
  finishWalk(state, entity);
  entity.slowT = 0;
  // The victim's own client has decided. No shield or protection may save it here.
  entity.boosts = {};
  entity.protect = 0;
  entity.savedUntil = -Infinity;
  const killer = entityByUid(state, killerUid);
  eliminateEntity(state, entity, killer?.isPlayer ?? false, killer);
}

// ---------------------------------------------------------------- whole territories

/** Claimed owner of each cell; -1 where none of the entities in the news claims it. */
let claims = new Int8Array(0);

/** Gives the entities exactly the land they claim. */
function settleClaims(state: MatchState, entities: readonly MatchEntity[]): void {
  for (const entity of entities) settleTakeover(state, entity);
  const { owner, world } = state;
  const listed = new Uint8Array(256);
  for (const { id } of entities) listed[id] = 1;
  for (let cell = 0; cell < owner.length; cell++) {
    const claim = claims[cell];
    const mark = owner[cell];
    if (claim === mark) continue;
    const holder = mark >= 0 && listed[mark] === 0 ? state.entities[mark] : null;
    // A life began here after the claim was sent.
    if (holder && holder.protect > 0 && isAtHome(holder, cell)) continue;
    if (holder && claim >= 0 && isOutdated(state, state.entities[claim], cell)) continue;
    if (claim >= 0 && world.land[cell] === 1) setOwner(state, cell, claim);
    else if (claim < 0 && listed[mark & 255] === 1) setOwner(state, cell, -1);
  }
}

function clearClaims({ owner }: MatchState): void {
  if (claims.length !== owner.length) claims = new Int8Array(owner.length);
  claims.fill(-1);
}

export interface TerritoryNews {
  entity: MatchEntity;
  /** Runs of all its land, undecoded. */
  runs: readonly number[];
}

/** Replaces the whole land of each entity in the news. Of two claims to a cell the later one wins. */
export function setTerritories(state: MatchState, news: readonly TerritoryNews[]): void {
  clearClaims(state);
  for (const { entity, runs } of news) eachRun(runs, (start, end) => claims.fill(entity.id, start, end));
  settleClaims(
    state,
    news.map(({ entity }) => entity),
  );
}

// ---------------------------------------------------------------- an entity of this client

/** A peer reports that its entity cut the victim's trail at the cell, at a second on the server's clock. */
export function applyRemoteCut(
  state: MatchState,
  victim: MatchEntity,
  killerUid: string | null,
  cell = -1,
  time?: number,
): void {
  if (!victim.alive || victim.remote) return;
  const killer = entityByUid(state, killerUid);
  const at = plausibleTime(state, time);
  const place = Number.isInteger(cell) && cell >= 0 && cell < state.owner.length ? cell : -1;
  const isDrawnLater = killer && place >= 0 && hasFreshStamps(killer, state.time);
  if (isDrawnLater) killer.pending.push({ cell: place, ts: NOT_YET, at, victim });
  else cutByPeer(state, victim, killer, place, at);
}

/** A peer's entity cut one of this client's, which falls unless it had felled the peer's before. */
function cutByPeer(
  state: MatchState,
  victim: MatchEntity,
  killer: MatchEntity | null,
  cell: number,
  at: number | undefined,
): void {
  // The victim's trail no longer lies there.
  if (cell >= 0 && !victim.trailSet.has(cell)) return;
  if (killer && at !== undefined && cutTooLate(killer, victim, at)) return;
  eliminateEntity(state, victim, killer?.isPlayer ?? false, killer, cell);
}
