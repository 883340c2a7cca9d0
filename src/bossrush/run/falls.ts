/** Going down, and getting up again. The player stays alive where it fell until the server says that it is up. */
import { playLose } from "../../shell/audio/effects";
import { reportBossRushDowned } from "../../shell/bossRushCalls";
import { addBurst } from "../../sim/effects";
import { setMood } from "../../sim/entity";
import { BOSS_RUSH } from "../monsters/config";
import { nearestDistance } from "../monsters/placement";
import { watchForFailure } from "./ending";
import { type Fall, memberOf, type Run, show } from "./state";

/** `monsterId` is that of the monster that has touched the player or cut the trail, or -1. */
export function goDown(run: Run, by: Fall["by"] = null, monsterId = -1): void {
  // The server has left a cleared stage, and would count the fall for the next one.
  if (run.view.get().fall || run.clearedStage >= run.stage) return;
  if (monsterId >= 0) run.monsters.reportTouch(monsterId);
  void report(run, lieDown(run, by));
}

function lieDown(run: Run, by: Fall["by"]): Fall {
  const { match } = run;
  const [player] = match.entities;
  player.queued = null;
  setMood(player, "DEFEATED", Infinity);
  addBurst(match, player.cx + 0.5, player.cy + 0.5, "#ff5b5b", 0.6, 0);
  playLose();
  match.spectateId = player.id;
  const fall: Fall = {
    at: match.time,
    by,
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
    (fall ?? lieDown(run, null)).knownAfter = run.heard;
  } else if (own && fall) {
    // A report whose answer was lost may have been followed by a revive already.
    if (run.heard > fall.knownAfter || own.revives > fall.revives) standUp(run);
    else if (fall.reportFailed) void report(run, fall);
  }
}

function standUp(run: Run): void {
  show(run, { fall: null });
  startAnew(run);
}

/** Puts the player on a place clear of monsters. */
function startAnew({ session, match }: Run): void {
  session.enterNewLife();
  match.entities[0].protect = BOSS_RUSH.graceSeconds;
}

/** In every frame: the place of a player who comes in is chosen before the first news of the monsters. */
export function keepStartClear(run: Run): void {
  const { inCharge, inStep, monsters } = run.monsters;
  if (run.startChecked || !(inCharge || inStep)) return;
  run.startChecked = true;
  // Whoever is in charge has laid them away from the player, and whoever lies down will get up elsewhere.
  if (inCharge || run.view.get().fall) return;
  const [{ cx, cy }] = run.match.entities;
  const shown = monsters.filter(({ active }) => active);
  if (nearestDistance(shown, cx + 0.5, cy + 0.5) < BOSS_RUSH.arrivalClearance) startAnew(run);
}
