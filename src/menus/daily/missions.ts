import { callRpc } from "../../core/rpc";
import { createDailyStore, recheckDaily, refreshDaily, updateDaily, useDaily } from "./dailyStore";

export type MissionId = "io_win" | "online_win" | "campaign_5";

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

export const MISSION_ORDER: readonly MissionId[] = ["io_win", "online_win", "campaign_5"];

const getDailyMissions = () => callRpc<DailyMissionsState>("get_daily_missions");

const claimDailyMission = (id: MissionId) =>
  callRpc<{ state: DailyMissionsState; granted: number }>("claim_daily_mission", { p_mission: id });

const arrived = (state: DailyMissionsState): HeldMissions => ({ ...state, at: Date.now() });

const store = createDailyStore(() => getDailyMissions().then(arrived));

export const refreshDailyMissions = (uid: string | null) => refreshDaily(store, uid, true);
export const useDailyMissions = (uid: string | null) => useDaily(store, uid);

/** Collects a mission's reward and answers the coins. After a failure the server is asked what is true. */
export async function collectMission(uid: string, id: MissionId): Promise<number> {
  try {
    const { state, granted } = await claimDailyMission(id);
    updateDaily(store, uid, () => arrived(state));
    return granted;
  } catch (error) {
    recheckDaily(store, uid);
    throw error;
  }
}

export const isClaimable = ({ claimed, progress, goal }: DailyMission): boolean =>
  !claimed && progress >= goal;

export function claimableMissionCount(state: DailyMissionsState | null): number {
  return state?.missions.filter(isClaimable).length ?? 0;
}

/** The server's mission, or one that is not begun. */
export function missionOf(state: DailyMissionsState | null, id: MissionId): DailyMission {
  const sent = state?.missions.find((mission) => mission.id === id);
  return sent ?? { id, progress: 0, goal: id === "campaign_5" ? 5 : 1, claimed: false };
}
