/** Cleared stages and their pay. The server pays each member once, so asking again is always safe. */
import { steadyNow } from "../../core/clock";
import { addMyPassMatch } from "../../data/player/colorPass";
import { pushToast } from "../../data/toasts";
import { translate } from "../../i18n/translate";
import { keepAccountFigures } from "../../screens/keepSave";
import { type BossRushRunSummary, completeBossRushStage } from "../../shell/bossRushCalls";
import { BOSS_RUSH_STAGE_COUNT, stagePlan } from "../monsters/stagePlans";
import { endRun } from "./ending";
import { stageObjective } from "./objective";
import { type Run, type StageClearResult, saysRunIsOver, show } from "./state";

/** The server lets no stage be cleared sooner after its beginning. */
const SHORTEST_STAGE_MS = 10_000;

/** Whether the last news of the run is so fresh that this page can't have missed a whole stage. */
export const hasFollowed = (run: Run): boolean => steadyNow() - run.heardAt < SHORTEST_STAGE_MS;

export function checkStageClear(run: Run): void {
  if (run.clearedStage >= run.stage || steadyNow() - run.stageSetUpAt < SHORTEST_STAGE_MS) return;
  // The target grows with the team, and newcomers may have come while this page was away.
  if (!hasFollowed(run)) return;
  if (!stageObjective(run.match, stagePlan(run.stage), run.members.length)?.done) return;
  noteCleared(run, run.stage);
  void collectRewards(run);
}

/** Every stage up to this one is cleared, whoever saw it first. */
export function noteCleared(run: Run, stage: number): void {
  while (run.clearedStage < stage) run.unpaid.push(++run.clearedStage);
}

// ---------------------------------------------------------------- asking for the pay

/** A page that was closed or loaded anew as a stage was cleared may have missed its pay. */
export function collectEarlierStages(run: Run): Promise<void> {
  for (let stage = 1; stage < run.entryStage; stage++) run.unpaid.push(stage);
  return collectRewards(run);
}

/** The same for a run that is over. Ends with the last stage that was paid now, if any. */
export async function collectFromEndedRun(runId: string): Promise<StageClearResult | null> {
  let last: StageClearResult | null = null;
  try {
    for (let stage = 1; stage <= BOSS_RUSH_STAGE_COUNT; stage++) {
      last = (await claim(runId, stage)).result ?? last;
    }
  } catch (error) {
    if (!saysRunIsOver(error)) throw error;
  }
  return last;
}

/** Asks for the unpaid stages in their order. What gets no answer waits for the next call. */
export async function collectRewards(run: Run): Promise<void> {
  if (run.unpaid.length > 0) await (run.collecting ??= collectUnpaid(run));
}

async function collectUnpaid(run: Run): Promise<void> {
  const { unpaid } = run;
  try {
    while (unpaid.length > 0) {
      await collect(run, unpaid[0]);
      unpaid.shift();
    }
  } catch (error) {
    if (saysRunIsOver(error)) {
      unpaid.length = 0;
      endRun(run, "failed");
    } else pushToast({ text: translate("br.unreachable"), icon: "⚠️", priority: "medium", key: "stage" });
  }
  run.collecting = null;
}

async function collect(run: Run, stage: number): Promise<void> {
  const { run: summary, result } = await claim(run.summary.id, stage, stage >= run.entryStage);
  run.summary = summary;
  if (result) show(run, { result });
  if (stage >= BOSS_RUSH_STAGE_COUNT) endRun(run, "cleared");
}

/**
 * Claims one stage. There is a result when something was granted. A stage that was cleared since this page came in
 * (`seen`) has one in any case: if it was paid before, the answer was lost.
 */
async function claim(
  runId: string,
  stage: number,
  seen = false,
): Promise<{ run: BossRushRunSummary; result: StageClearResult | null }> {
  const { run, granted, paid } = await completeBossRushStage({ data: { runId, stage } });
  if (!granted && !seen) return { run, result: null };
  addMyPassMatch(true);
  // The stage's card tells of a new level as soon as the save has it.
  void keepAccountFigures();
  const { coins = 0, xp = 0, diamonds = 0 } = paid ?? {};
  return { run, result: { stage, coins, xp, diamonds } };
}
