/** Going down, and getting up again. The player stays alive where it fell until the server says that it is up. */
import { playLose } from "../../shell/audio/effects";
import { reportBossRushDowned } from "../../shell/bossRushCalls";
import { addBurst } from "../../sim/effects";
import { setMood } from "../../sim/entity";
import { BOSS_RUSH } from "../monsters/config";
import { watchForFailure } from "./ending";
import { type Fall, memberOf, type Run, show } from "./state";

/** `monsterId` is that of the monster that did it, or -1. */
export function goDown(run: Run, monsterId = -1): void {
  // The server has left a cleared stage, and would count the fall for the next one.
  if (run.view.get().fall || run.clearedStage >= run.stage) return;
  if (monsterId >= 0) run.monsters.reportTouch(monsterId);
  void report(run, lieDown(run));
}

function lieDown(run: Run): Fall {
  const { match } = run;
  const [player] = match.entities;
  player.queued = null;
  setMood(player, "DEFEATED", Infinity);
  addBurst(match, player.cx + 0.5, player.cy + 0.5, "#ff5b5b", 0.6, 0);
  playLose();
  const fall = {
    revives: memberOf(run, run.userId)?.revives ?? 0,
    knownAfter: Infinity,
    reportFailed: false,
  };
  show(run, { fall });
  watchForFailure(run);
  return fall;
}

async function report(run: Run, fall: Fall): Promise<void> {
  fall.reportFailed = false;
  try {
    await reportBossRushDowned({ data: { runId: run.summary.id, stage: run.stage } });
    fall.knownAfter = Math.min(fall.knownAfter, run.asked);
  } catch {
    fall.reportFailed = true;
  }
}

/** Brings the player in line with its entry in the newest member list. */
export function followOwnEntry(run: Run): void {
  const own = memberOf(run, run.userId);
  const { fall } = run.view.get();
  if (own?.downed) {
    (fall ?? lieDown(run)).knownAfter = run.heard;
  } else if (own && fall) {
    // A report whose answer was lost may have been followed by a revive already.
    if (run.heard > fall.knownAfter || own.revives > fall.revives) standUp(run);
    else if (fall.reportFailed) void report(run, fall);
  }
}

function standUp(run: Run): void {
  show(run, { fall: null });
  run.session.enterNewLife();
  run.match.entities[0].protect = BOSS_RUSH.graceSeconds;
}
