/** The monsters of a stage, as the one client in charge moves them. A step allocates nothing. */
import { TAU } from "../../core/numbers";
import type { Monster, MonsterKind, Point, RandomSource, ShotKind } from "../../sim/types";
import { isLandAt, type LandBoard } from "../../sim/world/land";
import { BOSS_RUSH, MONSTER_KINDS, SHOT_KINDS } from "./config";
import type { HuntTarget } from "./contacts";
import { placeMonster } from "./placement";
import { type StagePlan, shotKindFor, slotKinds } from "./stagePlans";

const LOOK_AHEAD_CELLS = 1.6;
/** Turns that a monster tries before water, the gentlest first. */
const DETOUR_ANGLES = [0.7, -0.7, 1.45, -1.45, 2.3, -2.3];
const CELLS_PER_HOP = 2.4;
/** How fast a monster turns toward its prey: the share of the way that it makes good in a second. */
const CHASE_TURN = 4.5;

export interface FiredShot extends Point {
  a: number;
  kind: ShotKind;
}

export function newMonster(id: number): Monster {
  // biome-ignore format: one line for what belongs together
  return {
    id, kind: "splotch", active: false, state: "ROAM",
    x: 0, y: 0, vx: 0, vy: 0, face: 1,
    cool: 0, aim: 0, aimA: 0, stun: 0, wander: 0,
    hop: 0, age: 0, hue: 0,
  };
}

export const speedOf = ({ vx, vy }: Monster): number => Math.sqrt(vx * vx + vy * vy);

/** Hops on as far as belongs to a way of so many cells. */
export function hopAlong(monster: Monster, cells: number): void {
  monster.hop = (monster.hop + cells / CELLS_PER_HOP) % 1;
}

function head(monster: Monster, angle: number, speed: number): void {
  monster.vx = Math.cos(angle) * speed;
  monster.vy = Math.sin(angle) * speed;
}

const roamSpeed = (kind: MonsterKind, plan: StagePlan): number => plan.speed * MONSTER_KINDS[kind].speed;

export class MonsterSim {
  /** By id. Records are used again, never replaced. */
  readonly monsters = Array.from({ length: BOSS_RUSH.maxMonsters }, (_, id) => newMonster(id));
  /** The first `firedCount` were fired in the last step. */
  readonly fired = this.monsters.map((): FiredShot => ({ x: 0, y: 0, a: 0, kind: "fire" }));
  firedCount = 0;
  private plan: StagePlan | null = null;

  /** Goes on with the monsters that stand. */
  setPlan(plan: StagePlan | null): void {
    this.plan = plan;
  }

  /** Lays a stage's monsters around the spawn points, those that cut trails far from `avoid`. */
  begin(
    plan: StagePlan | null,
    field: LandBoard,
    starts: readonly Point[],
    rand: RandomSource,
    avoid: readonly HuntTarget[] = [],
  ): void {
    for (const monster of this.monsters) monster.active = false;
    this.plan = plan;
    if (!plan) return;
    slotKinds(plan).forEach((kind, id) => {
      const monster = Object.assign(this.monsters[id], newMonster(id), { kind, active: true });
      placeMonster(monster, field, starts, rand, avoid);
      head(monster, TAU * rand(), roamSpeed(kind, plan));
      monster.face = monster.vx < 0 ? -1 : 1;
      monster.cool = MONSTER_KINDS[kind].cool * (0.4 + 0.8 * rand());
      monster.hop = rand();
      monster.age = 4 * rand();
      monster.wander = 1 + 3 * rand();
      monster.hue = rand();
    });
  }

  /** An id that is no slot changes nothing. */
  stun(id: number, seconds: number): void {
    const monster = this.monsters[id];
    if (monster?.active) monster.stun = Math.max(monster.stun, seconds);
  }

  step(dt: number, field: LandBoard, targets: readonly HuntTarget[]): void {
    const { plan } = this;
    this.firedCount = 0;
    if (!plan) return;
    for (const monster of this.monsters) {
      if (!monster.active) continue;
      monster.age += dt;
      if (monster.cool > 0) monster.cool -= dt;
      if (monster.stun > 0) reel(monster, dt);
      else if (monster.aim > 0) this.windUp(monster, plan, dt);
      else hunt(monster, plan, dt, field, targets);
    }
  }

  private windUp(monster: Monster, plan: StagePlan, dt: number): void {
    monster.state = "AIM";
    monster.aim -= dt;
    monster.vx = monster.vy = 0;
    monster.hop = (monster.hop + 0.35 * dt) % 1;
    if (monster.aim > 0) return;

    const kind = shotKindFor(monster.kind, plan);
    if (kind) {
      const shot = this.fired[this.firedCount++];
      shot.x = monster.x;
      shot.y = monster.y;
      shot.a = monster.aimA;
      shot.kind = kind;
      monster.cool = MONSTER_KINDS[monster.kind].cool;
    }
    monster.aim = 0;
    monster.face = Math.cos(monster.aimA) < 0 ? -1 : 1;
    head(monster, monster.aimA, roamSpeed(monster.kind, plan));
  }
}

/** A stunned monster keeps its velocity for afterwards. */
function reel(monster: Monster, dt: number): void {
  monster.state = "STUNNED";
  monster.stun -= dt;
  monster.aim = 0;
  monster.hop = (monster.hop + 0.6 * dt) % 1;
}

function hunt(
  monster: Monster,
  plan: StagePlan,
  dt: number,
  field: LandBoard,
  targets: readonly HuntTarget[],
): void {
  let dx = 0;
  let dy = 0;
  let squared = Infinity;
  for (const target of targets) {
    const x = target.x - monster.x;
    const y = target.y - monster.y;
    if (!target.huntable || x * x + y * y >= squared) continue;
    dx = x;
    dy = y;
    squared = x * x + y * y;
  }

  const { range, chase } = MONSTER_KINDS[monster.kind];
  const shot = shotKindFor(monster.kind, plan);
  if (shot && monster.cool <= 0 && squared <= range * range && squared > 1) {
    monster.state = "AIM";
    monster.aim = SHOT_KINDS[shot].windup;
    monster.aimA = Math.atan2(dy, dx);
    return;
  }

  let speed = roamSpeed(monster.kind, plan);
  if (squared < (plan.chaseRadius * chase) ** 2) {
    monster.state = "CHASE";
    speed *= BOSS_RUSH.chaseSpeed;
    const distance = Math.sqrt(squared) || 1;
    const pull = Math.min(1, CHASE_TURN * dt) * speed;
    monster.vx += (dx / distance - monster.vx / (speedOf(monster) || 1)) * pull;
    monster.vy += (dy / distance - monster.vy / (speedOf(monster) || 1)) * pull;
  } else {
    roam(monster, speed, dt);
  }
  const factor = speed / (speedOf(monster) || 1);
  monster.vx *= factor;
  monster.vy *= factor;

  avoidWater(monster, speed, field);
  walk(monster, dt, field);
  hopAlong(monster, speed * dt);
}

/** Turns now and then. A step draws no random numbers: the monster's age and id stand in for them. */
function roam(monster: Monster, speed: number, dt: number): void {
  monster.state = "ROAM";
  monster.wander -= dt;
  if (monster.wander > 0) return;
  const { age, id, vx, vy } = monster;
  monster.wander = 1.5 + ((age * 9301 + id * 49297) % 233) / 100;
  head(monster, Math.atan2(vy, vx) + (((age * 233 + id * 71) % 2) - 0.5) * 1.8, speed);
}

function avoidWater(monster: Monster, speed: number, field: LandBoard): void {
  const { x, y, vx, vy } = monster;
  const reach = LOOK_AHEAD_CELLS / speed;
  if (isLandAt(field, x + vx * reach, y + vy * reach)) return;
  monster.wander = Math.max(monster.wander, 0.6);
  const heading = Math.atan2(vy, vx);
  for (const turn of DETOUR_ANGLES) {
    head(monster, heading + turn, speed);
    if (isLandAt(field, x + monster.vx * reach, y + monster.vy * reach)) return;
  }
  monster.vx = -vx;
  monster.vy = -vy;
}

/** One axis at a time, so that it slides along a coast. */
function walk(monster: Monster, dt: number, field: LandBoard): void {
  if (isLandAt(field, monster.x + monster.vx * dt, monster.y)) monster.x += monster.vx * dt;
  else monster.vx = -monster.vx;
  if (isLandAt(field, monster.x, monster.y + monster.vy * dt)) monster.y += monster.vy * dt;
  else monster.vy = -monster.vy;
  if (Math.abs(monster.vx) > 0.05) monster.face = Math.sign(monster.vx);
}
