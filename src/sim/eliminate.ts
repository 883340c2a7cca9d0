/** Falling, and being saved from it. */
import { debugImmortal } from "../core/frameProbe";
import { DEATH_SECONDS, POWER_UPS } from "../core/tuning";
import { type CharacterFamily, speciesTraitsFor } from "../data/catalogue/species";
import { translate } from "../i18n/translate";
import { addBurst, addKoMarker, addSplash, spawnParticles } from "./effects";
import { cellCentre, hasBoost, ruleClock, setMood, updateAliveCount } from "./entity";
import { passLandOn } from "./takeover";
import { clearTrail, trimTrailThrough } from "./trail";
import type { MatchEntity, MatchState, ParticleShape } from "./types";

/** What the local player earns for taking somebody out. */
const KO_COINS = 15;
const KO_XP = 40;
/** Seconds after a save in which the same rival can't fell the victim: a crossing at an angle cuts the line twice. */
const SAVED_SECONDS = 0.5;

/** What flies about when one of the family falls, beside its own colours. */
const DEBRIS: Record<CharacterFamily, { shape: ParticleShape; colors: readonly string[] }> = {
  ROBOTS: { shape: "pixel", colors: ["#39ff9e", "#ffffff"] },
  ALIENS: { shape: "star", colors: ["#c07bff", "#7be3ff"] },
  MAGICAL: { shape: "spark", colors: ["#ffe07a", "#ffffff"] },
  ANIMALS: { shape: "dot", colors: ["#ffffff", "#ffd93d"] },
  HUMANS: { shape: "dot", colors: ["#ffffff", "#ffd93d"] },
  VEHICLES: { shape: "spark", colors: ["#ffffff", "#7be3ff"] },
  SNACKS: { shape: "star", colors: ["#ff7ab8", "#fff6b0"] },
};

/**
 * Lets an active shield save the entity: the shield ends and the trail is cut through the cell, or cleared without
 * one. False without a shield.
 */
export function consumeShield(state: MatchState, entity: MatchEntity, cell = -1): boolean {
  if (!hasBoost(entity, "SHIELD")) return false;
  entity.boosts.SHIELD = 0;
  if (cell < 0 || !trimTrailThrough(state, entity, cell)) clearTrail(state, entity);
  if (!entity.remote) state.io?.onLine(entity, entity.trail.slice());

  const { cx, cy, base, light } = entity;
  const { color } = POWER_UPS.SHIELD;
  if (cell >= 0) {
    const { x, y } = cellCentre(cell);
    spawnParticles(state, x, y, [base, light, "#ffffff"], 10, 4);
  }
  addBurst(state, cx, cy, color, 0.6, 0);
  spawnParticles(state, cx, cy, [color, "#ffffff"], 14, 5);
  setMood(entity, "SURPRISED", 1);
  if (entity.isPlayer) addSplash(state, cx, cy, translate("splash.shieldSaved"), color, 1.2);
  return true;
}

/**
 * Takes the victim out of the match, unless something saves it. Its land stays on the board, but for all-or-nothing,
 * where the killer gets it. `byPlayer`: the local player did it.
 */
export function eliminateEntity(
  state: MatchState,
  victim: MatchEntity,
  byPlayer: boolean,
  killer: MatchEntity | null,
  cell = -1,
): void {
  if (!victim.alive || victim.protect > 0 || victim.departed) return;
  const now = ruleClock(state);
  if (killer && killer.id === victim.savedFrom && now < victim.savedUntil) return;
  if (consumeShield(state, victim, cell)) {
    victim.savedFrom = killer?.id ?? -1;
    victim.savedUntil = now + SAVED_SECONDS;
    return;
  }
  clearTrail(state, victim);
  victim.queued = null;
  if (victim.isPlayer) {
    if (debugImmortal && !state.io) return;
    if (state.onPlayerDown) {
      state.onPlayerDown();
      return;
    }
  }

  victim.killedBy = killer?.id ?? -1;
  victim.alive = false;
  victim.lifeStatus = "ELIMINATED";
  victim.eliminatedAt = state.time;
  victim.deathT = 0;
  victim.boosts = {};
  victim.dashTimer = 0;
  setMood(victim, "DEFEATED", DEATH_SECONDS);
  victim.face = 0.8;
  showFall(state, victim);
  updateAliveCount(state);

  if (killer?.alive && !killer.departed) killer.kos++;
  if (killer && !killer.departed && state.allOrNothing) passLandOn(state, victim, killer);
  if (!victim.remote) state.io?.onDeath(victim, killer?.uid || null);
  if (victim.isPlayer) notePlayerFall(state, victim, killer);
  else noteRivalFall(state, victim, byPlayer);
  if (!state.io && state.aliveCount <= 1) endWithSurvivor(state);
}

/** The entity ran into its own trail. */
export function fallOnOwnTrail(state: MatchState, entity: MatchEntity): void {
  eliminateEntity(state, entity, false, null);
  if (entity.isPlayer) state.elimination.ownTrail = !entity.alive;
}

function showFall(state: MatchState, victim: MatchEntity): void {
  const { cx, cy, base, light } = victim;
  const { shape, colors } = DEBRIS[speciesTraitsFor(victim.species).family];
  addBurst(state, cx, cy, "#ffffff", 0.35, 0);
  addBurst(state, cx, cy, base, 0.8, 1);
  spawnParticles(state, cx, cy, [base, light, ...colors], 34, 8, shape);
  addKoMarker(state, victim);
}

function notePlayerFall(state: MatchState, player: MatchEntity, killer: MatchEntity | null): void {
  const { elimination } = state;
  elimination.eliminated = true;
  elimination.at = state.time;
  elimination.by = killer && killer !== player ? { name: killer.name, color: killer.base } : null;
  state.shake = 0.7;
  addSplash(state, player.cx, player.cy, translate("splash.eliminated"), "#ff5b5b", 1.8);
}

function noteRivalFall(state: MatchState, rival: MatchEntity, byPlayer: boolean): void {
  const { cx, cy, name, base } = rival;
  if (!byPlayer) {
    addSplash(state, cx, cy, translate("splash.isOut", { name }), base, 1.3);
    return;
  }
  addSplash(state, cx, cy, translate("splash.ko"), "#ffd93d", 1.3);
  state.shake = 0.3;
  state.coins += KO_COINS;
  state.xp += KO_XP;
  state.playerKOs++;
  setMood(state.entities[0], "CELEBRATE", 1.4);
}

/** Offline the last one standing wins. */
function endWithSurvivor(state: MatchState): void {
  const survivor = state.entities.find((entity) => entity.alive);
  state.winnerId = survivor?.id ?? null;
  if (survivor) setMood(survivor, "CELEBRATE", 3);
  state.over = true;
}
