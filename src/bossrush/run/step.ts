/** One frame of a run. */
import { MOVEMENT } from "../../core/tuning";
import { translate } from "../../i18n/translate";
import { PROJECTILE_COLORS } from "../../render2d/things/projectileKit";
import { addSplash } from "../../sim/effects";
import { consumeShield } from "../../sim/eliminate";
import { stepEffects, stepMatch } from "../../sim/match";
import { nearShop } from "../../sim/revivePost";
import { slowEntity, startFreeSteering } from "../../sim/steering";
import { BOSS_RUSH, SHOT_KINDS, SLOW_EFFECT } from "../monsters/config";
import { monsterTouching, trailCutter } from "../monsters/contacts";
import { goDown, keepStartClear } from "./falls";
import { keepWatchingMates } from "./spectate";
import { type Fall, type Run, show } from "./state";

/**
 * The view is read once at the top, so a fall that begins in this frame first changes the camera
 * and speed in the next one.
 */
export function stepRun(run: Run, dt: number): void {
  const { match } = run;
  const [player] = match.entities;
  const { fall, result, end } = run.view.get();
  if (fall) keepWatchingMates(match, fall.at);
  else match.spectateId = null;
  // This comes before the early returns, so standing at the post also counts during the count-in
  // and while the player is down.
  if (nearShop(match.shop, player.cx + 0.5, player.cy + 0.5)) run.atPostAt = Date.now();

  player.aimFree = run.countInLeft > 0;
  if (end) return stepEffects(match, dt);
  keepStartClear(run);
  // `aimFree` was set from what was left before this frame. The frame that brings the count to
  // zero therefore still stands still, and play starts with the next.
  if (player.aimFree) return countIn(run, dt);

  // The next stage begins behind the card of the last one. Nobody can steer there, so the player waits unharmed.
  if (result && !fall) player.protect = BOSS_RUSH.graceSeconds;
  player.speed = fall || result ? 0 : MOVEMENT.speed;
  if (player.speed === 0) player.dashTimer = 0;

  startFreeSteering(match);
  stepMatch(match, dt);
  run.session.tick(dt);
  run.monsters.tick(dt);
  // Hits come last, judged by where the player and monsters stand after this frame's moves.
  if (!fall && player.alive && player.protect <= 0) testHits(run);
}

function countIn(run: Run, dt: number): void {
  run.countInLeft = Math.max(0, run.countInLeft - dt);
  // Rounded up, 2.1 seconds show as 3 and 0.004 as 1. Zero becomes null, which takes the number
  // away.
  const value = Math.ceil(run.countInLeft) || null;
  if (value !== run.view.get().countIn) show(run, { countIn: value });
  run.monsters.stand(dt);
  stepEffects(run.match, dt);
}

/** Each client decides the hits on its own player only. A shield saves from one of them, not from all in a frame. */
function testHits(run: Run): void {
  const { match, monsters } = run;
  const [player] = match.entities;
  // Entities hold cells, monsters and shots are compared with points: cell 4 is tested at its
  // centre, 4.5.
  const x = player.cx + 0.5;
  const y = player.cy + 0.5;
  const { gridSize } = BOSS_RUSH;

  const toucher = monsterTouching(monsters.monsters, x, y);
  // Zero is a valid monster index, so only a negative answer means no contact.
  if (toucher >= 0) takeHit(run, toucher);
  const cutter = trailCutter(monsters.monsters, match.trailOwner, gridSize, gridSize, player.id);
  if (cutter >= 0) takeHit(run, cutter);

  const shot = monsters.projectilesHitting(x, y);
  if (!shot) return;
  // No body was touched, hence -1. The kind must then be passed along, as the default would look
  // up a monster at -1.
  if (SHOT_KINDS[shot.kind].effect === "down") return takeHit(run, -1, shot.by);
  slowEntity(player, SLOW_EFFECT.seconds, SLOW_EFFECT.factor);
  addSplash(match, player.cx, player.cy, translate("br.slowed"), PROJECTILE_COLORS[shot.kind], 1.2);
}

function takeHit(run: Run, monsterId: number, by: Fall["by"] = run.monsters.monsters[monsterId].kind): void {
  const [player] = run.match.entities;
  if (!consumeShield(run.match, player)) return goDown(run, by, monsterId);
  if (monsterId >= 0) run.monsters.reportTouch(monsterId);
  // `testHits` doesn't look at this again within the frame, so a trail cut right after a shielded
  // touch still counts.
  player.protect = BOSS_RUSH.graceSeconds;
}
