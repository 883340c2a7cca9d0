/** The shots in flight. Every client flies its own, over land and water alike. */
import type { MonsterKind, Projectile, ShotKind } from "../../sim/types";
import { SHOT_KINDS } from "./config";

const MAX_PROJECTILES = 48;
/** An id that comes again within so many seconds is a repeat. */
const REPEAT_SECONDS = 6;

export function newProjectile(): Projectile {
  return { shotId: -1, active: false, kind: "fire", by: null, x: 0, y: 0, vx: 0, vy: 0, age: 0, a: 0 };
}

const isIdle = (projectile: Projectile): boolean => !projectile.active;

export class ProjectilePool {
  readonly list = Array.from({ length: MAX_PROJECTILES }, newProjectile);
  /** When each id was last spawned, by `clock`. */
  private readonly seen = new Float64Array(256).fill(-Infinity);
  private clock = 0;

  /** Drops repeats, and what finds the pool full. */
  spawn(id: number, x: number, y: number, a: number, kind: ShotKind, by: MonsterKind | null = null): void {
    if (this.clock - this.seen[id & 255] < REPEAT_SECONDS) return;
    this.seen[id & 255] = this.clock;
    const projectile = this.list.find(isIdle);
    if (!projectile) return;
    projectile.shotId = id;
    projectile.active = true;
    projectile.kind = kind;
    projectile.by = by;
    projectile.x = x;
    projectile.y = y;
    projectile.a = a;
    projectile.vx = Math.cos(a) * SHOT_KINDS[kind].speed;
    projectile.vy = Math.sin(a) * SHOT_KINDS[kind].speed;
    projectile.age = 0;
  }

  step(dt: number): void {
    this.clock += dt;
    for (const projectile of this.list) {
      if (!projectile.active) continue;
      projectile.age += dt;
      projectile.active = projectile.age < SHOT_KINDS[projectile.kind].life;
      if (!projectile.active) continue;
      projectile.x += projectile.vx * dt;
      projectile.y += projectile.vy * dt;
    }
  }

  /** The first projectile that hits the point; it is spent. */
  hitting(x: number, y: number): Projectile | null {
    for (const projectile of this.list) {
      const { radius } = SHOT_KINDS[projectile.kind];
      if (!projectile.active || (projectile.x - x) ** 2 + (projectile.y - y) ** 2 > radius * radius) continue;
      projectile.active = false;
      return projectile;
    }
    return null;
  }

  clear(): void {
    for (const projectile of this.list) projectile.active = false;
    this.seen.fill(-Infinity);
  }
}
