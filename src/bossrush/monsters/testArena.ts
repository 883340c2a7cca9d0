/** The arena without a page, for tests, measures and pictures. */
import { setGridSize } from "../../core/tuning";
import { createMatch } from "../../sim/match";
import type { MatchState } from "../../sim/types";
import { arenaField, BOSS_RUSH } from "./config";
import { type HuntTarget, huntTargets } from "./contacts";
import { stagePlan } from "./stagePlans";
import { MonsterSync } from "./sync";
import type { MonsterTransport } from "./transport";

export function arenaMatch(uid = "u:0"): MatchState {
  // The size is set apart from any match, so it goes first: createMatch then builds its board with
  // the Boss Rush size.
  setGridSize(BOSS_RUSH.gridSize);
  const color = { base: "#5b7bff", light: "#a8b9ff" };
  const { worldId, seed, team } = BOSS_RUSH;
  const game = createMatch({ color, worldId, seed, untimed: true, io: { uid }, botIQ: 0.85 });
  // entities[0] is the local player, here as in the run code. The team is set once the match has
  // made that entity.
  game.entities[0].team = team;
  return game;
}

/** Puts the monsters of a stage into a match. */
export function addMonsters(game: MatchState, stage: number, transport?: MonsterTransport): MonsterSync {
  const list: HuntTarget[] = [];
  // A function rather than a finished list: each call hands huntTargets the live match and the
  // same array again, so targets follow the match after set-up.
  const targets = () => huntTargets(list, game);
  const { ioUid: uid, world } = game;
  const sync = new MonsterSync({
    uid,
    field: arenaField(game),
    starts: world.spawns,
    targets,
    seed: BOSS_RUSH.seed,
    transport,
  });
  sync.setStage(stagePlan(stage));
  game.creatures = sync.monsters;
  game.projectiles = sync.projectiles;
  // stagePlan may give null for a stage, and `?.` would then leave undefined; `??` turns that into
  // null.
  game.creatureShot = stagePlan(stage)?.championShot ?? null;
  return sync;
}
