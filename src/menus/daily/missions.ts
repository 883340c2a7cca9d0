import { soon } from "../../core/patience";
import { callRpc, withFields } from "../../core/rpc";
import { claimDaily, createDailyStore, refreshDaily, useDaily } from "./dailyStore";

/** How often each must be done, in the order of the panel. The server counts, and holds the same figures. */
export const MISSION_GOALS = { io_win: 1, online_win: 1, campaign_5: 5 };

export type MissionId = keyof typeof MISSION_GOALS;

export interface DailyMission {
  id: MissionId;
  progress: number;
  goal: number;
  /** Its reward was collected today. */
  claimed: boolean;
}

export interface DailyMissionsState {
  missions: DailyMission[];
  /** Coins a mission. */
  reward?: number;
  /** Seconds from the reply until the missions renew. */
  resetsIn: number;
}

/** A reply with the time of its arrival, from which `resetsIn` counts. */
export interface HeldMissions extends DailyMissionsState {
  at: number;
}

interface MissionClaim {
  state: DailyMissionsState;
  /** Coins. */
  granted: number;
}

async function getDailyMissions(): Promise<HeldMissions> {
  return arrived(await callRpc<DailyMissionsState | null>("get_daily_missions", {}, soon()));
}

async function claimDailyMission(id: MissionId): Promise<MissionClaim> {
  const reply = await callRpc<MissionClaim | null>("claim_daily_mission", { p_mission: id }, soon());
  return withFields(reply, "state");
}

function arrived(state: DailyMissionsState | null): HeldMissions {
  return { ...withFields(state, "missions", "resetsIn"), at: Date.now() };
}

const store = createDailyStore(getDailyMissions);

export const refreshDailyMissions = (uid: string | null) => void refreshDaily(store, uid, true);
export const useDailyMissions = (uid: string | null) => useDaily(store, uid);

/** Collects a mission's reward and returns the coins. Fails when the reward still waits. */
export async function collectMission(uid: string, id: MissionId): Promise<number> {
  const reply = await claimDaily(store, uid, claimDailyMission(id), ({ state }) => arrived(state));
  if (reply) return reply.granted;
  const { data } = store.record.get();
  if (!missionOf(data, id).claimed) throw new Error("The mission's reward was not paid");
  return rewardOf(data);
}

/** Coins a mission, also before the server has told them. */
export const rewardOf = (state: DailyMissionsState | null): number => state?.reward ?? 100;

export const isClaimable = ({ claimed, progress, goal }: DailyMission): boolean =>
  !claimed && progress >= goal;

export function claimableMissionCount(state: DailyMissionsState | null): number {
  return state?.missions.filter(isClaimable).length ?? 0;
}

/** The server's mission, or one that is not begun. */
export function missionOf(state: DailyMissionsState | null, id: MissionId): DailyMission {
  const sent = state?.missions.find((mission) => mission.id === id);
  return sent ?? { id, progress: 0, goal: MISSION_GOALS[id], claimed: false };
}
