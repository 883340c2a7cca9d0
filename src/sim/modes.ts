/** Rules that some modes add: newcomers, rounds that a share of the land wins, new boards. */
import { pickDistinctColors } from "../core/color";
import { seededRandom } from "../core/random";
import { AON_CONFIG, CLASSIC_IO_CONFIG, MOVEMENT } from "../core/tuning";
import { botLook, botPersonality } from "./bots/botRoster";
import { addBurst } from "./effects";
import { eliminateEntity } from "./eliminate";
import { setMood, updateAliveCount } from "./entity";
import { addNpc } from "./peers/remote";
import { reviveAt } from "./spawn/spawn";
import { findSpawnPoint } from "./spawn/spawnSearch";
import { advanceSweeps } from "./takeover";
import { clearBoard, heldCells, territoryPercent } from "./territory";
import type { MatchEntity, MatchState } from "./types";

/** Seconds of protection when an all-or-nothing or classic round begins. */
const ROUND_PROTECTION = 5;

// ---------------------------------------------------------------- newcomers

/** Sends a new bot every so many seconds, until `max` entities play; none in the last `endMargin` seconds. */
export function startNpcWaves(state: MatchState, every = 40, max = 12, endMargin = 15): void {
  state.npcWave = { every, max, endMargin, next: state.time + every, added: 0 };
}

export function stepNpcWave(state: MatchState): void {
  const wave = state.npcWave;
  if (!wave || state.time < wave.next || state.io || !state.entities[0]?.alive) return;
  if (state.timeLeft < wave.endMargin) return;
  const present = state.entities.filter((entity) => !entity.departed);
  if (present.length >= wave.max) {
    wave.next = Infinity;
    return;
  }
  wave.next = state.time + wave.every;

  const template = present.find((entity) => !entity.isPlayer && !entity.remote);
  const entry = present.length - 1;
  const inUse = [...new Set(present.map((entity) => entity.base))];
  const [base] = pickDistinctColors(inUse, 1, seededRandom(Math.floor(state.time * 1000)));
  const newcomer = addNpc(
    state,
    `npc:wave:${wave.added}`,
    botLook(entry, base),
    findSpawnPoint(state),
    botPersonality(entry),
    template?.speed ?? MOVEMENT.speed,
  );
  // Offline nobody has a network id.
  newcomer.uid = "";
  newcomer.mistake = template?.mistake ?? 0.2;
  newcomer.iq = template?.iq ?? 0.35;
  newcomer.protect = 2;
  wave.added++;
  addBurst(state, newcomer.cx + 0.5, newcomer.cy + 0.5, base, 0.7, 0);
  updateAliveCount(state);
}

export function enableSmartNpcs(state: MatchState): void {
  state.smartNpc = true;
}

// ---------------------------------------------------------------- rounds

/** Takeovers, the leader, falls without land, and the win. */
export function stepAllOrNothing(state: MatchState): void {
  advanceSweeps(state, false);
  markLeader(state);
  for (const entity of state.entities) {
    if (entity.remote || !entity.alive || entity.departed) continue;
    if (entity.cells <= 0 && entity.protect <= 0 && state.aonSweeps.length === 0) {
      eliminateEntity(state, entity, false, null);
    } else if (canWin(state, entity, AON_CONFIG.winPercent)) {
      advanceSweeps(state, true);
      win(state, entity, AON_CONFIG.resultSeconds);
    }
  }
}

/** Marks whoever holds the most land. */
export function markLeader(state: MatchState): void {
  let leader: MatchEntity | null = null;
  let most = 0;
  for (const entity of state.entities) {
    entity.aonLeader = false;
    if (!entity.alive || entity.departed || heldCells(entity) <= most) continue;
    leader = entity;
    most = heldCells(entity);
  }
  if (leader) leader.aonLeader = true;
}

export function checkClassicWin(state: MatchState): void {
  const { winPercent, resultSeconds } = CLASSIC_IO_CONFIG;
  const winner = state.entities.find(
    (entity) => !entity.remote && entity.alive && !entity.departed && canWin(state, entity, winPercent),
  );
  if (winner) win(state, winner, resultSeconds);
}

/** NPCs never win a round. */
function canWin(state: MatchState, entity: MatchEntity, percent: number): boolean {
  return !state.aon.winner && !entity.uid.startsWith("npc:") && territoryPercent(state, entity) >= percent;
}

function win(state: MatchState, entity: MatchEntity, seconds: number): void {
  const { uid, name, base } = entity;
  state.aon = { winner: { uid, name, color: base }, at: state.wallClock() };
  setMood(entity, "CELEBRATE", seconds);
  state.io?.onWin?.(entity);
}

// ---------------------------------------------------------------- new boards

/** A new round. Nobody holds land afterwards: the caller places everybody in the same frame. */
export function resetAonRound(state: MatchState): void {
  clearBoard(state);
  for (const entity of state.entities) {
    if (entity.reportedCells !== undefined) entity.reportedCells = 0;
    entity.aonLeader = false;
    if (!entity.remote) entity.protect = Math.max(entity.protect, ROUND_PROTECTION);
  }
  state.aon = { winner: null, at: 0 };
}

/** A new stage: everybody comes back at home, protected for so many seconds. */
export function resetRound(state: MatchState, protection: number): void {
  clearBoard(state);
  for (const entity of state.entities) {
    if (entity.departed) continue;
    entity.boosts = {};
    entity.slowT = 0;
    entity.slowMul = 1;
    entity.dashTimer = 0;
    entity.dashCd = 0;
    entity.alive = true;
    entity.lifeStatus = "ALIVE";
    entity.deathT = 0;
    setMood(entity, "EXCITED", 1);
    reviveAt(state, entity, { ...entity.home });
    entity.protect = protection;
  }
  state.bursts.length = 0;
  state.splashes.length = 0;
  state.particles.length = 0;
}
