/** One match from its creation through every step to its end. */
import { pickDistinctColors } from "../core/color";
import { seededRandom } from "../core/random";
import { BOT_DIFFICULTY, BOXES, DEATH_SECONDS, GRID, MOVEMENT, type PowerUpKind } from "../core/tuning";
import { translate } from "../i18n/translate";
import { botLook, botPersonality } from "./bots/botRoster";
import { steerBot } from "./bots/bots";
import { ageEffects } from "./effects";
import { createEntity, hasBoost, markColorTwins, noteTurn, updateAliveCount } from "./entity";
import { stepMissions } from "./missions";
import { checkClassicWin, markLeader, stepAllOrNothing, stepNpcWave } from "./modes";
import { moveFree, moveOnGrid } from "./movement";
import { playRemote } from "./peers/remote";
import { pullCoins, spawnPickup, stepBoxTimer, touchPickups } from "./pickups";
import { slotPoint } from "./spawn/spawn";
import { landComponentSize } from "./spawn/spawnSearch";
import { emptyMatch } from "./state";
import { landCentroid } from "./steering";
import { paintStartDisc, teamStandings } from "./territory";
import { appendShownTrailPoint } from "./trail";
import type { MatchConfig, MatchEntity, MatchState, Point } from "./types";
import { generateWorld } from "./world/generate";
import { landField } from "./world/shore";

// ---------------------------------------------------------------- creation

/** A new match on the grid's current size. */
export function createMatch(config: MatchConfig): MatchState {
  const online = !!config.io;
  const worldSeed = config.seed ?? 7;
  // Players who share a world must agree on its spawn points and props.
  const spawnSeed = config.spawnSeed ?? (online ? worldSeed : Math.floor(Math.random() * 2 ** 31));
  // Offline there is a slot for the player and each bot, so 7 bots make 8. Online the others join
  // later, hence 1 unless the config asks for more.
  const slots = Math.max(1, config.spawnSlots ?? (online ? 1 : (config.bots ?? 0) + 1));
  const world = generateWorld(worldSeed, slots, spawnSeed, config.worldId);
  const state = emptyMatch(world);
  const places = world.spawns.length;

  // A world may offer fewer spawn points than slots; offline the surplus bots are then dropped.
  const count = Math.min(slots, places);
  // The player's slot shifts everybody: with playerSlot 2 the player takes slot 2 and bot 1 slot
  // 3.
  const home = (id: number): Point => slotPoint(world, id + (config.playerSlot ?? 0));
  // The offset gives the colours a random sequence of their own.
  const colors = pickDistinctColors([config.color.base], places - 1, seededRandom(spawnSeed + 77));
  // The player must go in first, because other code such as the missions reads the local player as
  // entities[0].
  state.entities.push(createPlayer(config, home(0)));
  for (let id = 1; id < count && !online; id++) {
    state.entities.push(createBot(config, id, home(id), colors[id - 1]));
  }
  markColorTwins(state.entities);
  for (const entity of state.entities) paintStartDisc(state, entity);

  state.aliveCount = count;
  // Infinity stays Infinity when a step subtracts from it, so an untimed match never reaches the
  // end of time.
  state.timeLeft = config.untimed ? Infinity : (config.matchSeconds ?? 150);
  state.ioUid = config.io?.uid ?? "";
  state.gentleBots = config.gentleBots ?? false;
  state.boxesEnabled = config.boxes !== false && !online;

  const { COIN_COUNT, MAX_ACTIVE_BOXES } = BOXES;
  // Keeps the coins as dense as on a board of 120 x 120 cells: 240 x 240 gets four times
  // COIN_COUNT.
  const coins = online ? Math.round((COIN_COUNT * GRID.w * GRID.h) / 120 ** 2) : COIN_COUNT;
  for (let i = 0; i < coins; i++) spawnPickup(state, "COIN");
  if (state.boxesEnabled) for (let i = 0; i < MAX_ACTIVE_BOXES; i++) spawnPickup(state, "BOX");

  // Built now and kept with the land, so that no frame of play has to wait for them.
  landField(world.land);
  landCentroid(world.land);
  landComponentSize(state, 0);
  return state;
}

function createPlayer(config: MatchConfig, home: Point): MatchEntity {
  const { color, hat = "", shirt, glasses, species = "kid" } = config;
  // An empty name also falls back to the translated one, which ?? would let through.
  const name = config.name || translate("splash.you");
  return createEntity({
    id: 0,
    home,
    look: { name, base: color.base, light: color.light, hat, shirt, glasses, species },
    isPlayer: true,
    uid: config.io?.uid,
    // For tests, where a bot steers the player.
    iq: config.botIQ ?? 0.35,
  });
}

function createBot(config: MatchConfig, id: number, home: Point, base: string): MatchEntity {
  const { botSpeed, mistake } = BOT_DIFFICULTY[config.difficulty ?? "NORMAL"];
  const entry = id - 1;
  // Bot ids start at 1 because 0 is the player, while roster entries start at 0.
  return createEntity({
    id,
    home,
    look: botLook(entry, base),
    speed: Math.min(0.95 * MOVEMENT.speed, botSpeed * (config.botSpeedScale ?? 1)),
    personality: botPersonality(entry),
    mistake: mistake * (config.botMistakeScale ?? 1),
    iq: config.botIQ ?? 0.35,
  });
}

// ---------------------------------------------------------------- one step

/** Advances the match by `dt` seconds. */
export function stepMatch(state: MatchState, dt: number): void {
  // A winner stops the match only in these two modes; in others aon.winner has no effect here.
  const decided = (state.allOrNothing || state.classicWin) && state.aon.winner !== null;
  if (state.over || state.paused || decided) return;

  state.time += dt;
  state.fxTime += dt;
  state.timeLeft = Math.max(0, state.timeLeft - dt);
  stepNpcWave(state);
  state.shake = Math.max(0, state.shake - 1.6 * dt);
  if (state.reveal) {
    state.reveal.life -= dt;
    if (state.reveal.life <= 0) state.reveal = null;
  }

  // Runs before anybody moves, so an elimination made later in this step completes a mission in
  // the next one.
  stepMissions(state, dt);
  // All-or-nothing takes precedence: while it is on, neither the leader nor the classic win is
  // looked at here.
  if (state.allOrNothing) stepAllOrNothing(state);
  else if (state.io) {
    markLeader(state);
    if (state.classicWin) checkClassicWin(state);
  }
  stepBoxTimer(state, dt);

  // Entities act one after another in list order, so each meets the board as the earlier ones left
  // it.
  for (const entity of state.entities) stepEntity(state, entity, dt);

  touchPickups(state);
  ageEffects(state, dt);
  state.zoomPulse = Math.max(0, state.zoomPulse - 1.2 * dt);
  updateAliveCount(state);
  // Taken pickups stay in the list, only flagged, until this point. The check first spares a new
  // array in the many steps where nothing was taken.
  if (state.pickups.some((pickup) => pickup.taken)) {
    state.pickups = state.pickups.filter((pickup) => !pickup.taken);
  }
  // If something earlier in the step has already ended the match, its result stands.
  if (state.timeLeft <= 0 && !state.over) {
    state.winnerId = timeWinner(state);
    state.over = true;
  }
}

/** Advances the effects only, as during a count-in. */
export function stepEffects(state: MatchState, dt: number): void {
  // Unlike stepMatch this goes on after a match is decided, so the effects can still play out;
  // only a pause holds them.
  if (state.paused) return;
  state.fxTime += dt;
  ageEffects(state, dt);
}

function stepEntity(state: MatchState, entity: MatchEntity, dt: number): void {
  // Comes before the early returns, so the timers of fallen and departed entities run down too.
  ageTimers(entity, dt);
  if (entity.departed) return;
  if (!entity.alive) {
    entity.deathT = Math.min(DEATH_SECONDS, entity.deathT + dt);
    return;
  }
  // Closes a share of the gap to the wanted lean: at 1/60 s that is a tenth, so a dash takes 0.16
  // to 0.178 in its first step. The cap at 1 keeps a long step from overshooting.
  entity.lean += ((entity.dashTimer > 0 ? 0.34 : 0.16) - entity.lean) * Math.min(1, 6 * dt);
  // A peer's entity is played from what its peer reported, so it must not be steered or moved here
  // as well.
  if (entity.remote) {
    playRemote(state, entity, dt);
    return;
  }

  if (!entity.isPlayer) {
    if (!entity.free) noteTurn(entity);
    steerBot(state, entity, dt);
  }
  if (entity.free) moveFree(state, entity, dt);
  else moveOnGrid(state, entity, dt);
  // The move just made may have killed the entity, so it is checked again.
  if (entity.alive && hasBoost(entity, "MAGNET")) pullCoins(state, entity, dt);
  if (!entity.free && !entity.isPlayer) appendShownTrailPoint(entity);
}

function ageTimers(entity: MatchEntity, dt: number): void {
  entity.face = Math.max(0, entity.face - dt);
  entity.protect = Math.max(0, entity.protect - dt);
  entity.slowT = Math.max(0, entity.slowT - dt);
  entity.dashTimer = Math.max(0, entity.dashTimer - dt);
  entity.dashCd = Math.max(0, entity.dashCd - dt);
  entity.moodT = Math.max(0, entity.moodT - dt);
  // Once its time is up, a passing mood falls back to HAPPY, but only for the living; others keep
  // theirs.
  if (entity.moodT === 0 && entity.lifeStatus === "ALIVE") entity.mood = "HAPPY";
  const { boosts } = entity;
  for (const kind in boosts) {
    const left = boosts[kind as PowerUpKind] ?? 0;
    // A spent boost stays in the record as 0 and is not deleted, so having a key does not mean
    // having the boost.
    if (left > 0) boosts[kind as PowerUpKind] = Math.max(0, left - dt);
  }
}

// ---------------------------------------------------------------- the end of time

/** Who wins when the time is up: the leading team's best member, else whoever holds the most land, fallen or not. */
function timeWinner(state: MatchState): number | null {
  // Without teams this is undefined, and the loop below then considers every entity.
  const team = teamStandings(state).at(0)?.team;
  let best: MatchEntity | null = null;
  for (const entity of state.entities) {
    if (team && (entity.team !== team || entity.departed)) continue;
    // Only strictly more land replaces the best, so of two with 40 cells each the earlier in the
    // list wins.
    if (!best || entity.cells > best.cells) best = entity;
  }
  return best?.id ?? null;
}
