/** Where players and monsters meet: whom the monsters hunt, and who has caught one's own player. */
import type { MatchState, Monster, MonsterKind, Point, ShotKind } from "../../sim/types";
import { BOSS_RUSH, MONSTER_KINDS } from "./config";
import { type StagePlan, shotKindFor } from "./stagePlans";

export interface HuntTarget extends Point {
  /** False while the player is protected. */
  huntable: boolean;
}

/** Refills a list, with the records it holds, and returns it. A player who is down stays a target. */
export function huntTargets(list: HuntTarget[], state: MatchState): HuntTarget[] {
  let count = 0;
  for (const entity of state.entities) {
    if (entity.departed || !entity.alive || entity.team !== BOSS_RUSH.team) continue;
    const target = (list[count++] ??= { x: 0, y: 0, huntable: false });
    target.x = entity.cx + 0.5;
    target.y = entity.cy + 0.5;
    target.huntable = entity.protect <= 0;
  }
  list.length = count;
  return list;
}

/** Id of the first monster that touches the point, or -1. */
export function monsterTouching(monsters: readonly Monster[], x: number, y: number): number {
  for (const monster of monsters) {
    const { touch } = MONSTER_KINDS[monster.kind];
    if (monster.active && (monster.x - x) ** 2 + (monster.y - y) ** 2 <= touch * touch) return monster.id;
  }
  return -1;
}

/** Id of the first monster that cuts trails and stands on that of an entity, or -1. */
export function trailCutter(
  monsters: readonly Monster[],
  trailOwner: Int8Array,
  w: number,
  h: number,
  entityId: number,
): number {
  for (const monster of monsters) {
    if (!monster.active || !MONSTER_KINDS[monster.kind].cutsTrail) continue;
    const column = Math.trunc(monster.x);
    const row = Math.trunc(monster.y);
    const inside = column >= 0 && row >= 0 && column < w && row < h;
    if (inside && trailOwner[row * w + column] === entityId) return monster.id;
  }
  return -1;
}

/** Who has fired a shot that begins at a point: frames don't tell, but the nearest monster that has such shots has. */
export function shooterAt(
  monsters: readonly Monster[],
  plan: StagePlan,
  shot: ShotKind,
  { x, y }: Point,
): MonsterKind | null {
  let shooter: MonsterKind | null = null;
  let nearest = Infinity;
  for (const monster of monsters) {
    const squared = (monster.x - x) ** 2 + (monster.y - y) ** 2;
    if (!monster.active || squared >= nearest || shotKindFor(monster.kind, plan) !== shot) continue;
    shooter = monster.kind;
    nearest = squared;
  }
  return shooter;
}
