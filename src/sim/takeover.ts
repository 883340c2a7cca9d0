/** All-or-nothing: whoever falls loses all land to the killer, in a sweep that spreads from where the victim fell. */
import { GRID } from "../core/tuning";
import { addBurst, addSplash, spawnParticles } from "./effects";
import { cellCentre, setMood } from "./entity";
import { setOwner } from "./territory";
import { clearTrail, trimTrailToLand } from "./trail";
import type { AonSweep, MatchEntity, MatchState } from "./types";

/** Every so many cells a sweep sparkles, at most so often in one step. */
const SPARKLE_CELLS = 23;
const MAX_SPARKLES = 3;

/**
 * Whoever gets a victim's land. News of falls comes to each client in another order: a killer who has fallen meanwhile
 * passes the land on to whoever felled it. Null for two who felled each other.
 */
function findHeir({ entities }: MatchState, killer: MatchEntity): MatchEntity | null {
  let heir = killer;
  for (let i = 0; i < entities.length; i++) {
    const next = heir.alive ? undefined : entities[heir.killedBy ?? -1];
    if (!next || next.departed) return heir;
    heir = next;
  }
  return null;
}

/** Takes the fallen victim's land away for its killer. */
export function passLandOn(state: MatchState, victim: MatchEntity, killer: MatchEntity): void {
  const heir = findHeir(state, killer);
  if (heir) return startTakeover(state, victim, heir);
  finishSweeps(state, (sweep) => sweep.to === victim.id);
  for (const cell of landByDistance(state, victim)) setOwner(state, cell, -1);
}

/** Sends the victim's land, and the killer's open trail, on their way to the killer. */
export function startTakeover(state: MatchState, victim: MatchEntity, killer: MatchEntity): void {
  // Land still on its way to the victim arrives first, and goes on to the killer with the rest.
  finishSweeps(state, (sweep) => sweep.to === victim.id);
  const { cx, cy } = victim;
  const land = landByDistance(state, victim);
  victim.cells = 0;
  const kept = killer.trail.filter((cell) => state.world.land[cell] === 1 && state.owner[cell] !== victim.id);
  clearTrail(state, killer);
  if (land.length + kept.length === 0) return;

  const percent = (land.length / state.landCells) * 100;
  const dur = Math.min(2.2, 0.9 + land.length / 3000);
  state.aonSweeps.push({
    from: victim.id,
    to: killer.id,
    cells: [...kept, ...land],
    at: state.time,
    dur,
    done: 0,
    keep: kept.length,
  });

  addBurst(state, cx, cy, "#ffffff", 0.5, 0);
  addBurst(state, cx, cy, killer.base, 1.1, 1);
  spawnParticles(state, cx, cy, [killer.base, killer.light, "#ffffff", "#ffd93d"], 46, 10, "star");
  state.shake = Math.max(state.shake, Math.min(1, 0.55 + percent / 60));
  state.zoomPulse = Math.max(state.zoomPulse, Math.min(1, 0.4 + percent / 40));
  addSplash(state, cx, cy - 1, `+${percent.toFixed(percent < 10 ? 1 : 0)}%`, killer.base, 2.4);
  if (killer.isPlayer && killer.alive) {
    setMood(killer, "CELEBRATE", 2);
    state.aonTakeovers++;
    state.aonLast = { name: victim.name, pct: percent, at: state.time, dur };
  }
}

/** The cells an entity owns, nearest to it first, and by index where the distance is the same. */
function landByDistance(state: MatchState, entity: MatchEntity): number[] {
  const { owner } = state;
  const size = owner.length;
  const keys: number[] = [];
  for (let cell = 0; cell < size; cell++) {
    if (owner[cell] !== entity.id) continue;
    const dx = (cell % GRID.w) - entity.cx;
    const dy = Math.floor(cell / GRID.w) - entity.cy;
    keys.push((dx * dx + dy * dy) * size + cell);
  }
  return Array.from(Float64Array.from(keys).sort(), (key) => key % size);
}

// ---------------------------------------------------------------- sweeps

/** Hands over the cells that are due; with `all`, every takeover ends now. */
export function advanceSweeps(state: MatchState, all: boolean): void {
  if (all) {
    finishSweeps(state, () => true);
    return;
  }
  const { aonSweeps, time } = state;
  let sparkles = MAX_SPARKLES;
  for (let i = aonSweeps.length - 1; i >= 0; i--) {
    const sweep = aonSweeps[i];
    const total = sweep.cells.length;
    const due = Math.min(total, Math.ceil((total * (time - sweep.at)) / sweep.dur));
    sparkles = handOver(state, sweep, Math.max(due, sweep.keep), sparkles);
    if (sweep.done >= total) aonSweeps.splice(i, 1);
  }
}

/** Ends the chosen takeovers now, the latest first. */
export function finishSweeps(state: MatchState, chosen: (sweep: AonSweep) => boolean): void {
  const { aonSweeps } = state;
  for (let i = aonSweeps.length - 1; i >= 0; i--) {
    if (!chosen(aonSweeps[i])) continue;
    const [sweep] = aonSweeps.splice(i, 1);
    handOver(state, sweep, sweep.cells.length, 0);
  }
}

/** Moves a sweep on until `due` cells are handled; takes and gives back the sparkles left in this step. */
function handOver(state: MatchState, sweep: AonSweep, due: number, sparkles: number): number {
  const { owner } = state;
  const killer = state.entities[sweep.to];
  const heir = killer.departed ? -1 : killer.id;
  let left = sparkles;
  for (; sweep.done < due; sweep.done++) {
    const cell = sweep.cells[sweep.done];
    const kept = sweep.done < sweep.keep;
    // Others may have taken the victim's land meanwhile: they keep it.
    if (kept ? heir < 0 || owner[cell] === heir : owner[cell] !== sweep.from) continue;
    setOwner(state, cell, heir);
    if (heir < 0) continue;
    if (killer.reportedCells !== undefined) killer.reportedCells++;
    if (!kept && left > 0 && sweep.done % SPARKLE_CELLS === 0) {
      sparkle(state, killer, cell, left === MAX_SPARKLES);
      left--;
    }
  }
  if (heir >= 0) trimTrailToLand(state, killer);
  return left;
}

function sparkle(state: MatchState, killer: MatchEntity, cell: number, ring: boolean): void {
  const { x, y } = cellCentre(cell);
  spawnParticles(state, x, y, [killer.base, killer.light, "#ffffff"], 5, 4, "star");
  if (ring) addBurst(state, x, y, killer.base, 0.45, 1);
}
