/** The monsters as a client shows them that is not in charge: moved on between frames, and eased onto the news. */
import type { Monster } from "../../sim/types";
import { isLandAt, type LandBoard } from "../../sim/world/land";
import { BOSS_RUSH } from "./config";
import { type FrameMonster, type MonsterFrame, PLACE_STEPS } from "./frames";
import { hopAlong, speedOf } from "./simulation";

/** A monster that is farther from its news appears there, and doesn't sweep over whoever stands between. */
const JUMP_CELLS = 5;
/** Share of its error that a monster makes good in a second. */
const EASING = 6;
/** How far the wire's rounding may have moved a place. */
const ROUNDING = 0.5 / PLACE_STEPS;

export class MonsterMirror {
  /** By id: the last place received, and the seconds that the monster has walked on from there. */
  private readonly aimX = new Float32Array(BOSS_RUSH.maxMonsters);
  private readonly aimY = new Float32Array(BOSS_RUSH.maxMonsters);
  private readonly aimAge = new Float32Array(BOSS_RUSH.maxMonsters);
  private readonly listed = new Uint8Array(BOSS_RUSH.maxMonsters);

  constructor(
    private readonly monsters: readonly Monster[],
    private readonly field: LandBoard,
  ) {}

  apply(frame: MonsterFrame): void {
    const { monsters, listed } = this;
    listed.fill(0);
    for (const news of frame.monsters) {
      if (news.id >= monsters.length) continue;
      listed[news.id] = 1;
      takeNews(monsters[news.id], news);
      this.aimAt(news);
    }
    if (frame.keyframe) for (const monster of monsters) monster.active = listed[monster.id] === 1;
  }

  /** In a stale picture the monsters stand where they are. */
  step(dt: number, stale: boolean): void {
    const k = Math.min(1, EASING * dt);
    for (const monster of this.monsters) {
      if (!monster.active) continue;
      monster.age += dt;
      if (stale) continue;
      const { id, vx, vy } = monster;
      const ahead = this.aimAge[id] + dt;
      const dry = isLandAt(this.field, this.aimX[id] + vx * ahead, this.aimY[id] + vy * ahead);
      const walked = dry && monster.state !== "STUNNED" ? dt : 0;
      this.aimAge[id] += walked;
      monster.x += (this.aimX[id] + vx * this.aimAge[id] - monster.x) * k + vx * walked * (1 - k);
      monster.y += (this.aimY[id] + vy * this.aimAge[id] - monster.y) * k + vy * walked * (1 - k);
      hopAlong(monster, speedOf(monster) * walked);
    }
  }

  /** Goes on from where this client's own simulation has left the monsters. */
  takeOver(): void {
    for (const monster of this.monsters) this.aimAt(monster);
  }

  /** Readies the monsters for the simulation, in which one that stands in the water would never move again. */
  handOver(): void {
    for (const monster of this.monsters) {
      if (!monster.active) continue;
      for (let corner = 0; corner < 4 && !isLandAt(this.field, monster.x, monster.y); corner++) {
        monster.x = this.aimX[monster.id] + (corner & 1 ? ROUNDING : -ROUNDING);
        monster.y = this.aimY[monster.id] + (corner & 2 ? ROUNDING : -ROUNDING);
      }
    }
  }

  private aimAt({ id, x, y }: FrameMonster): void {
    this.aimX[id] = x;
    this.aimY[id] = y;
    this.aimAge[id] = 0;
  }
}

function takeNews(monster: Monster, { id, kind, state, face, x, y, vx, vy }: FrameMonster): void {
  if (!monster.active) {
    // What no frame carries: enough that they neither hop in step nor look alike.
    monster.hop = (id * 0.137) % 1;
    monster.hue = (id * 0.618) % 1;
    monster.age = id * 0.31;
  }
  if (!monster.active || (monster.x - x) ** 2 + (monster.y - y) ** 2 > JUMP_CELLS ** 2) {
    monster.x = x;
    monster.y = y;
  }
  monster.active = true;
  monster.kind = kind;
  monster.state = state;
  monster.face = face;
  monster.vx = vx;
  monster.vy = vy;
}
