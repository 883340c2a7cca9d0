/** Cleared stages and their pay. The server pays each member once, so asking again is always safe. */
import { refreshProfile } from "../../data/player/account";
import { pushToast } from "../../data/toasts";
import { translate } from "../../i18n/translate";
import { completeBossRushStage } from "../../shell/bossRushCalls";
import { BOSS_RUSH_STAGE_COUNT, stagePlan } from "../monsters/stagePlans";
import { countPassMatch, endRun } from "./ending";
import { stageObjective } from "./objective";
import { type Run, saysRunIsOver, show } from "./state";

/** Mates begin a stage up to a poll later, and until then they send the land of the old one. */
const OLD_LAND_MS = 10_000;

export function checkStageClear(run: Run): void {
  if (run.clearedStage >= run.stage || Date.now() - run.stageSetUpAt < OLD_LAND_MS) return;
  if (!stageObjective(run.match, stagePlan(run.stage), run.members.length)?.done) return;
  noteCleared(run, run.stage);
  void collectRewards(run);
}

/** Every stage up to this one is cleared, whoever saw it first. */
export function noteCleared(run: Run, stage: number): void {
  while (run.clearedStage < stage) run.unpaid.push(++run.clearedStage);
}

/** Asks for the unpaid stages in their order. What gets no answer waits for the next call. */
export async function collectRewards(run: Run): Promise<void> {
  if (run.collecting) return;
  run.collecting = true;
  try {
    while (run.unpaid.length > 0) {
      await collect(run, run.unpaid[0]);
      run.unpaid.shift();
    }
  } catch (error) {
    if (saysRunIsOver(error)) endRun(run, "failed");
    else pushToast({ text: translate("br.unreachable"), icon: "⚠️", priority: "medium", key: "stage" });
  }
  run.collecting = false;
}

async function collect(run: Run, stage: number): Promise<void> {
  const answer = await completeBossRushStage({ data: { runId: run.summary.id, stage } });
  const { coins = 0, xp = 0, diamonds = 0 } = answer.granted ?? {};
  run.summary = answer.run;
  show(run, { result: { stage, coins, xp, diamonds } });
  if (stage >= BOSS_RUSH_STAGE_COUNT) endRun(run, "cleared");
  countPassMatch(true);
  void refreshProfile();
}
