/** Missions of the open worlds: a box starts one, the local player has a minute for it. */
import { GRID } from "../core/tuning";
import { addBurst, addFlyer, addSplash } from "./effects";
import type { ActiveMission, IoMissionState, MatchEntity, MatchState, Pickup } from "./types";

export const IO_MISSION = {
  /** Seconds to complete a mission. */
  SECONDS: 60,
  /** Coins for a completed one. */
  REWARD: 50,
  /** Coin icons to collect, eliminations to make. */
  COINS: 25,
  KOS: 1,
  /** Seconds before the first mission box, and from a mission's end to the next box. */
  FIRST_DELAY: 6,
  NEXT_DELAY: 5,
  /** Seconds the outcome is shown. */
  RESULT_SECONDS: 3,
  /** Wanted distance of the box from the player, in cells. */
  NEAR: 10,
  FAR: 32,
};

/** Random cells tried for a mission box. */
const BOX_TRIES = 160;

export function newMissionState(): IoMissionState {
  return { active: null, result: null, next: IO_MISSION.FIRST_DELAY, serial: 0 };
}

/** What a mission of this kind counts. */
function missionCount(state: MatchState, kind: ActiveMission["kind"]): number {
  return kind === "ELIMINATE" ? state.entities[0].kos : state.coinIcons;
}

/** How much of the mission's goal is reached. */
export function missionProgress(state: MatchState, mission: ActiveMission): number {
  return Math.max(0, missionCount(state, mission.kind) - mission.base);
}

export function stepMissions(state: MatchState, dt: number): void {
  const missions = state.ioMissions;
  if (!missions) return;
  const { active, result } = missions;
  const player = state.entities[0];
  if (result) {
    result.life -= dt;
    if (result.life <= 0) missions.result = null;
  }
  if (active) {
    active.left -= dt;
    if (missionProgress(state, active) >= active.goal) finishMission(state, true);
    else if (active.left <= 0 || !player.alive) finishMission(state, false);
  } else if (player.alive && !state.pickups.some((pickup) => pickup.mission && !pickup.taken)) {
    missions.next -= dt;
    if (missions.next <= 0) spawnMissionBox(state);
  }
}

/** The player begins a life elsewhere: the next step places the box anew. Eliminations count from 0 again. */
export function moveMissions(state: MatchState): void {
  const { ioMissions: missions } = state;
  if (!missions) return;
  state.pickups = state.pickups.filter((pickup) => !pickup.mission);
  if (missions.active?.kind === "ELIMINATE") missions.active.base = 0;
}

/** Puts a mission box near the player. */
function spawnMissionBox(state: MatchState): void {
  const { land } = state.world;
  const { cx, cy } = state.entities[0];
  let best: { x: number; y: number } | null = null;
  let least = Infinity;
  for (let i = 0; i < BOX_TRIES && least > 0; i++) {
    const x = Math.floor(Math.random() * GRID.w);
    const y = Math.floor(Math.random() * GRID.h);
    if (land[y * GRID.w + x] === 0) continue;
    const distance = Math.sqrt((x - cx) ** 2 + (y - cy) ** 2);
    const miss = Math.max(0, IO_MISSION.NEAR - distance, distance - IO_MISSION.FAR);
    if (miss >= least) continue;
    least = miss;
    best = { x: x + 0.5, y: y + 0.5 };
  }
  if (!best) return;
  state.pickups.push({ ...best, kind: "HUNT", taken: false, p: Math.random() * 2 * Math.PI, mission: true });
}

/** Starts a mission for the local player; anybody else leaves the box where it is. */
export function takeMissionBox(state: MatchState, entity: MatchEntity, pickup: Pickup): void {
  const missions = state.ioMissions;
  if (!entity.isPlayer || !missions || missions.active) {
    pickup.taken = false;
    return;
  }
  addFlyer(state, pickup, entity);
  const kind = Math.random() < 0.5 ? "ELIMINATE" : "COINS";
  missions.active = {
    kind,
    goal: kind === "ELIMINATE" ? IO_MISSION.KOS : IO_MISSION.COINS,
    base: missionCount(state, kind),
    left: IO_MISSION.SECONDS,
  };
  addBurst(state, pickup.x, pickup.y, "#ffb52e", 0.7, 0);
  addBurst(state, pickup.x, pickup.y, "#ffffff", 0.4, 2);
}

export function finishMission(state: MatchState, won: boolean): void {
  const missions = state.ioMissions;
  if (!missions?.active) return;
  missions.result = { won, kind: missions.active.kind, life: IO_MISSION.RESULT_SECONDS };
  missions.active = null;
  missions.next = IO_MISSION.NEXT_DELAY;
  missions.serial++;
  if (!won) return;
  const { cx, cy } = state.entities[0];
  state.coins += IO_MISSION.REWARD;
  addSplash(state, cx + 0.5, cy - 0.5, `✓ +${IO_MISSION.REWARD}`, "#ffcc3d", 1.6);
  addBurst(state, cx + 0.5, cy + 0.5, "#ffcc3d", 0.7, 0);
  addBurst(state, cx + 0.5, cy + 0.5, "#ffffff", 0.45, 2);
}
