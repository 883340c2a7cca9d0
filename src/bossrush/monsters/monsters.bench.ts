/*
 * Measures the mean time of a simulation step together with the traffic it causes: fired shots are
 * queued, a frame is written and decoded, and what was decoded drives a mirror and a projectile
 * pool, as on a receiving client. The set-up stays outside the timed function.
 */
import { type BenchRow, meanTime } from "../../core/bench";
import { seededRandom } from "../../core/random";
import { setGridSize } from "../../core/tuning";
import { MonsterBroadcaster } from "./broadcaster";
import { arenaField, BOSS_RUSH } from "./config";
import { MonsterFrameReader } from "./frames";
import { MonsterMirror } from "./mirror";
import { ProjectilePool } from "./projectiles";
import { MonsterSim } from "./simulation";
import { STAGE_PLANS } from "./stagePlans";
import { arenaMatch } from "./testArena";

/** Every step writes and reads a frame; in a match only one of eight does. */
function busiestStep(): number {
  const game = arenaMatch();
  const field = arenaField(game);
  setGridSize(120);
  const sim = new MonsterSim();
  sim.begin(STAGE_PLANS[10], field, game.world.spawns, seededRandom(1));
  // Copies of six monsters' first places, so the targets stay put while the monsters move.
  const targets = sim.monsters.slice(0, 6).map(({ x, y }) => ({ x, y, huntable: true }));
  const [broadcaster, reader, shots] = [
    new MonsterBroadcaster(),
    new MonsterFrameReader(),
    new ProjectilePool(),
  ];
  // Borrows the list of a second simulation, because the mirror writes into its monsters and would
  // otherwise overwrite those being stepped.
  const mirror = new MonsterMirror(new MonsterSim().monsters, field);
  let shotId = 0;
  return meanTime(() => {
    sim.step(1 / 60, field, targets);
    for (let i = 0; i < sim.firedCount; i++) broadcaster.queueShot(shotId++, sim.fired[i]);
    const frame = reader.decode(broadcaster.nextFrame(sim.monsters, BOSS_RUSH.sendInterval) ?? "");
    if (!frame) return;
    mirror.apply(frame);
    for (const { id, x, y, a, kind } of frame.shots) shots.spawn(id, x, y, a, kind);
    shots.step(1 / 60);
  });
}

export default [
  {
    name: "monsters: a step of stage 10 with six targets, its frame written and read",
    limit: 1,
    run: busiestStep,
  },
] satisfies BenchRow[];
