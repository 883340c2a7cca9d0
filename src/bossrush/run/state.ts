/** One player's stay in a run. The server holds the stage and who is down; this record follows it. */
import { steadyNow } from "../../core/clock";
import { createStore, type Store } from "../../core/store";
import { mapDisplayName } from "../../data/names/names";
import { type BossRushRunSummary, RUN_IS_OVER, type RunMember } from "../../shell/bossRushCalls";
import type { MatchState, MonsterKind } from "../../sim/types";
import type { MonsterSync } from "../monsters/sync";
import type { RunSession } from "./session";

export interface RunNews {
  run: BossRushRunSummary;
  members: RunMember[];
}

export interface StageClearResult {
  stage: number;
  coins: number;
  xp: number;
  diamonds: number;
}

/** What the page shows over the match. The HUD reads the run itself. */
export interface RunView {
  /** The frames come evenly, and the match runs. */
  steady: boolean;
  /** Null while the player is up. */
  fall: Fall | null;
  /** Whole seconds until the new stage begins. */
  countIn: number | null;
  result: StageClearResult | null;
  /** How the run has ended for this player. */
  end: "cleared" | "failed" | "left" | null;
}

export interface Fall {
  /** Match time. */
  at: number;
  /** What felled the player; null where that isn't known, as after a reload. */
  by: MonsterKind | "ownTrail" | null;
  /** The player's revives before it. */
  revives: number;
  /** Number of the last refresh whose answer may not tell of it; infinite until the server is known to have heard. */
  knownAfter: number;
  reportFailed: boolean;
}

export interface Run {
  userId: string;
  match: MatchState;
  session: Pick<RunSession, "tick" | "enterNewLife" | "stage">;
  monsters: MonsterSync;
  view: Store<RunView>;

  summary: BossRushRunSummary;
  members: RunMember[];
  /** Refreshes are numbered: the last one that was sent, and the newest that was answered, with its device time. */
  asked: number;
  heard: number;
  heardAt: number;
  /** The server has ended the run. */
  over: boolean;

  /** The stage on the board, which the summary may be ahead of, and the device time at which it was set up. */
  stage: number;
  stageSetUpAt: number;
  /** Seconds. */
  countInLeft: number;
  /** The last stage that is known to be cleared, and those of them that the server has not answered for. */
  clearedStage: number;
  unpaid: number[];
  /** The claims under way. */
  collecting: Promise<void> | null;
  /** The stage on which the player came in. Those before it may have been paid long ago. */
  entryStage: number;

  /** The player's first place, chosen before the first news of the monsters, has been compared with theirs. */
  startChecked: boolean;
  /** Device time at which the player last stood at the revive post. */
  atPostAt: number;
  /** User id of the mate for whom the server is being asked. */
  reviving: string | null;
  failTimer: ReturnType<typeof setTimeout> | null;
  /** The player has lain there for some time, and nobody is left to help. */
  onHelpless(): void;
}

export function newRun(
  parts: Pick<Run, "userId" | "match" | "session" | "monsters">,
  { run, members }: RunNews,
): Run {
  return {
    ...parts,
    view: createStore<RunView>({ steady: false, fall: null, countIn: null, result: null, end: null }),
    summary: run,
    members,
    asked: 0,
    heard: 0,
    heardAt: steadyNow(),
    over: false,
    stage: run.stage,
    stageSetUpAt: steadyNow(),
    countInLeft: 0,
    clearedStage: run.stage - 1,
    unpaid: [],
    collecting: null,
    entryStage: run.stage,
    startChecked: false,
    atPostAt: -Infinity,
    reviving: null,
    failTimer: null,
    onHelpless() {},
  };
}

export function show({ view }: Run, news: Partial<RunView>): void {
  view.set({ ...view.get(), ...news });
}

/** The argument of the server's calls. */
export const about = (run: Run): { data: { runId: string } } => ({ data: { runId: run.summary.id } });

export const memberOf = (run: Run, userId: string): RunMember | undefined =>
  run.members.find((member) => member.userId === userId);

/** As it may be shown; the same as over the member's character. */
export function memberName(run: Run, { userId, username }: RunMember): string {
  return userId === run.userId ? username : mapDisplayName(`u:${userId}`, username);
}

export function saysRunIsOver(error: unknown): boolean {
  return error instanceof Error && error.message === RUN_IS_OVER;
}
