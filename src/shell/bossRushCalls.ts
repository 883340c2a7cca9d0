/** The boss rush's calls to the server, for its own pages and for its card in the menu. */
import { callRpc, serverFn } from "../core/rpc";
import { refreshProfile } from "../data/player/account";

/**
 * What the server pays for each of the ten stages; the last one is the boss. `backend/bossrush.test.ts` holds this
 * table and `reviveCost` to the server's own figures.
 */
export const BOSS_RUSH_STAGE_REWARDS = [
  { stage: 1, coins: 100, xp: 50, diamonds: 0 },
  { stage: 2, coins: 150, xp: 75, diamonds: 0 },
  { stage: 3, coins: 200, xp: 100, diamonds: 0 },
  { stage: 4, coins: 250, xp: 125, diamonds: 0 },
  { stage: 5, coins: 300, xp: 150, diamonds: 0 },
  { stage: 6, coins: 350, xp: 175, diamonds: 0 },
  { stage: 7, coins: 400, xp: 200, diamonds: 0 },
  { stage: 8, coins: 450, xp: 225, diamonds: 0 },
  { stage: 9, coins: 500, xp: 250, diamonds: 0 },
  { stage: 10, coins: 0, xp: 500, diamonds: 5 },
] as const;

/** What the server asks, in coins, for reviving a player who has been revived so many times in the run. */
export const reviveCost = (revives: number): number => 250 * 4 ** revives;

export interface BossRushRunSummary {
  id: string;
  /** Shown to players. */
  code: string;
  state: "OPEN" | "LOCKED" | "FULL" | "ENDED";
  /** 1 to 10. */
  stage: number;
  /** When the stage began, as ISO time. */
  stageStartedAt: string;
  players: number;
  maxPlayers: number;
  /** In the list: the player has a place in it, and may always come back. */
  mine?: boolean;
}

export interface RunMember {
  userId: string;
  username: string;
  /** Revives so far. */
  revives: number;
  downed: boolean;
  present: boolean;
}

interface StagePay {
  coins?: number;
  xp?: number;
  diamonds?: number;
}

interface StageCompletion {
  run: BossRushRunSummary;
  /** What this call paid: nothing when the stage was paid before. */
  granted?: StagePay | null;
  /** What the player has got for the stage, by this call or an earlier one whose answer may be lost. */
  paid?: StagePay | null;
}

export interface ReviveResult {
  ok: boolean;
  /** Why not: "insufficient_coins", "not_downed" or something else. */
  reason?: string | null;
}

/** The server's refusal of what comes too late. Pages decide by it, also those that are open now: the words stay. */
export const RUN_IS_OVER = "This run is over.";

interface RunCall {
  data: { runId: string };
}

interface StageCall {
  data: { runId: string; stage: number };
}

/** The open runs. The server names an ended one among them when it has just paid the player for it. */
export const listBossRushRuns = serverFn(async () => {
  const runs = (await callRpc<BossRushRunSummary[] | null>("boss_rush_list_runs")) ?? [];
  const open = runs.filter(({ state }) => state !== "ENDED");
  if (open.length < runs.length) void refreshProfile();
  return open;
});

export const createBossRushRun = serverFn(() => callRpc<BossRushRunSummary>("boss_rush_create_run"));

/** Fails when the run is locked or full. */
export const joinBossRushRun = serverFn(({ data }: RunCall) =>
  callRpc<BossRushRunSummary>("boss_rush_join_run", { p_run_id: data.runId }),
);

/** The server picks a run, or opens one. */
export const quickJoinBossRush = serverFn(() => callRpc<BossRushRunSummary>("boss_rush_quick_join"));

export const reconnectBossRushRun = serverFn(({ data }: RunCall) =>
  callRpc<{ run: BossRushRunSummary; members: RunMember[] }>("boss_rush_reconnect", { p_run_id: data.runId }),
);

export const leaveBossRushRun = serverFn(({ data }: RunCall) =>
  callRpc<void>("boss_rush_leave_run", { p_run_id: data.runId }),
);

export const completeBossRushStage = serverFn(({ data }: StageCall) =>
  callRpc<StageCompletion>("boss_rush_complete_stage", { p_run_id: data.runId, p_stage: data.stage }),
);

export const failBossRushRun = serverFn(({ data }: RunCall) =>
  callRpc<void>("boss_rush_fail_run", { p_run_id: data.runId }),
);

/** Costs no more than `price`: a call that arrives late may find the player down once more. */
export const reviveBossRushPlayer = serverFn(
  ({ data }: { data: { runId: string; targetUserId: string; price: number } }) =>
    callRpc<ReviveResult>("boss_rush_revive", {
      p_run_id: data.runId,
      p_target_user_id: data.targetUserId,
      p_price: data.price,
    }),
);

/** A fall in a stage that the run has left counts for nothing. */
export const reportBossRushDowned = serverFn(({ data }: StageCall) =>
  callRpc<void>("boss_rush_report_downed", { p_run_id: data.runId, p_stage: data.stage }),
);
