/** Following the server: its stage, its members, and the revive post that comes of both. */
import { steadyNow } from "../../core/clock";
import { failBossRushRun, reconnectBossRushRun } from "../../shell/bossRushCalls";
import { pageHidden } from "../../shell/pageHidden";
import { resetRound } from "../../sim/modes";
import { arenaField, BOSS_RUSH, MONSTER_KINDS } from "../monsters/config";
import { pickShopSpot } from "../monsters/shopSpot";
import { BOSS_RUSH_STAGE_COUNT, stagePlan } from "../monsters/stagePlans";
import { endRun, watchForFailure } from "./ending";
import { followOwnEntry, goDown } from "./falls";
import { collectRewards, hasFollowed, noteCleared } from "./rewards";
import { about, type Run, saysRunIsOver, show } from "./state";

export const POLL_MS = 3000;

/** Joins match and monsters on the stage that the run stands on, without a count-in. */
export function beginRun(run: Run): void {
  const { match, monsters } = run;
  match.creatures = monsters.monsters;
  match.projectiles = monsters.projectiles;
  // Mates cut no lines, so the match itself fells nobody but those who run into their own.
  match.onPlayerDown = () => goDown(run, "ownTrail");
  run.onHelpless = () => void giveUp(run);
  const hazards: { x: number; y: number; r: number }[] = [];
  match.spawnHazards = () => {
    let count = 0;
    for (const { active, kind, x, y } of monsters.monsters) {
      if (!active) continue;
      const hazard = (hazards[count++] ??= { x, y, r: 0 });
      hazard.x = x;
      hazard.y = y;
      hazard.r = MONSTER_KINDS[kind].cutsTrail ? BOSS_RUSH.cutterClearance : BOSS_RUSH.spawnClearance;
    }
    hazards.length = count;
    return hazards;
  };
  setMonsters(run);
  followMembers(run);
}

/**
 * Returns its stop. A hidden page polls too: it still tells mates of its land, which must not be that of an old stage.
 * And the lobby drops a room that has been silent for a minute, but its host may only have gone to call a friend.
 */
export function startPolling(run: Run): () => void {
  const timer = setInterval(() => void pollRun(run), POLL_MS);
  // A phone freezes the timer with the page.
  const unsubscribe = pageHidden.subscribe((hidden) => hidden || void pollRun(run));
  return () => {
    clearInterval(timer);
    unsubscribe();
  };
}

/** It never fails: the next one tries again. */
export async function pollRun(run: Run): Promise<void> {
  if (run.over) await collectRewards(run);
  else if (!run.view.get().end) await refreshRun(run).catch(() => {});
}

/**
 * Only the server's word ends the run: a mate may be back, or have bought the player back already. A hidden page gives
 * nothing up; it tries again after each poll.
 */
async function giveUp(run: Run): Promise<void> {
  if (pageHidden.get()) return;
  await failBossRushRun(about(run)).catch(() => {});
  await pollRun(run);
}

/** Fails when the server gives no answer. */
export async function refreshRun(run: Run): Promise<void> {
  const number = ++run.asked;
  const news = await reconnectBossRushRun(about(run)).catch((error) => {
    if (!saysRunIsOver(error)) throw error;
    return null;
  });
  // An answer that was overtaken would bring back an old stage.
  if (run.view.get().end || number < run.heard) return;
  const missedNothing = hasFollowed(run);
  run.heard = number;
  run.heardAt = steadyNow();
  if (news) {
    run.summary = news.run;
    run.members = news.members;
    if (news.run.stage > run.stage) beginStage(run, news.run.stage);
    followMembers(run);
  } else {
    run.over = true;
    // Clearing the last stage ends a run too, and mates may have come so far unseen: the answers to the claims tell.
    if (missedNothing && run.stage < BOSS_RUSH_STAGE_COUNT) endRun(run, "failed");
    else noteCleared(run, BOSS_RUSH_STAGE_COUNT);
  }
  void collectRewards(run);
}

function beginStage(run: Run, stage: number): void {
  noteCleared(run, stage - 1);
  run.stage = run.session.stage = stage;
  run.stageSetUpAt = steadyNow();
  run.countInLeft = BOSS_RUSH.interStageSeconds;
  resetRound(run.match, BOSS_RUSH.graceSeconds);
  // After the players: monsters are placed away from where these stand.
  setMonsters(run);
  show(run, { fall: null, countIn: run.countInLeft });
}

function setMonsters({ match, monsters, stage }: Run): void {
  const plan = stagePlan(stage);
  match.creatureShot = plan?.championShot ?? null;
  monsters.setStage(plan);
}

function followMembers(run: Run): void {
  const { match, summary, members, stage } = run;
  const revives = members.reduce((sum, member) => sum + member.revives, 0);
  match.shop = pickShopSpot(summary.id, stage, revives, arenaField(match), match.world.spawns);
  followOwnEntry(run);
  watchForFailure(run);
}
