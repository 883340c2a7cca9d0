/** What the client in charge tells the others, and when. */
import type { Monster } from "../../sim/types";
import { BOSS_RUSH } from "./config";
import {
  MAX_FRAME_SHOTS,
  MonsterFrameWriter,
  newFrameShot,
  newQuantized,
  quantizeMonster,
  sameQuantized,
} from "./frames";
import type { FiredShot } from "./simulation";

export class MonsterBroadcaster {
  /** The next frame lists every monster. */
  forceKeyframe = true;
  private readonly writer = new MonsterFrameWriter();
  private readonly scratch = newQuantized();
  /** By id. */
  private readonly lastSent = Array.from({ length: BOSS_RUSH.maxMonsters }, newQuantized);
  private readonly pendingShots = Array.from({ length: MAX_FRAME_SHOTS }, newFrameShot);
  private pendingCount = 0;
  /** Seconds since the last frame, and since the last keyframe. */
  private sendAcc = 0;
  private keyframeAcc = 0;

  queueShot(id: number, shot: FiredShot): void {
    if (this.pendingCount < MAX_FRAME_SHOTS)
      Object.assign(this.pendingShots[this.pendingCount++], shot).id = id;
  }

  /** Nothing that was sent or queued before counts any more. */
  restart(): void {
    this.pendingCount = 0;
    this.forceKeyframe = true;
  }

  /**
   * The frame to send after `dt` more seconds; null when none is due or nothing has changed. While the monsters are
   * `standing` each frame is a keyframe, and keeps the speed at which they will set out to itself.
   */
  nextFrame(monsters: readonly Monster[], dt: number, standing = false): string | null {
    this.sendAcc += dt;
    this.keyframeAcc += dt;
    if (this.sendAcc < BOSS_RUSH.sendInterval) return null;
    this.sendAcc = 0;
    const keyframe = standing || this.forceKeyframe || this.keyframeAcc >= BOSS_RUSH.keyframeInterval;
    if (keyframe) this.keyframeAcc = 0;
    this.forceKeyframe = false;

    const { writer } = this;
    writer.begin(keyframe);
    for (const monster of monsters) {
      if (!monster.active) continue;
      const sent = this.lastSent[monster.id];
      const now = quantizeMonster(monster, this.scratch);
      if (standing) now.vx = now.vy = 0;
      if (keyframe || !sameQuantized(now, sent)) writer.add(Object.assign(sent, now));
    }
    for (let i = 0; i < this.pendingCount; i++) {
      const { id, x, y, a, kind } = this.pendingShots[i];
      writer.addShot(id, x, y, a, kind);
    }
    this.pendingCount = 0;
    return keyframe || writer.count + writer.shotCount > 0 ? writer.finish() : null;
  }
}
