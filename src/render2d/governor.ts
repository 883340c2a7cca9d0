import {
  ENOUGH,
  HITCH,
  LOWEST_HZ,
  measuredRate,
  nearestScreenRate,
  RateGovernor,
  rateBelow,
  remember,
  TOP_HZ,
  WINDOW,
} from "../core/frameRates";
import { COOL_DOWN_SECONDS, frameBudget, HOT_LEVEL, WARM_LEVEL } from "../core/pacing";

/** Longer frames count as this long: the page was hidden. */
const LONGEST_FRAME = 0.25;

/**
 * Decides which frames of the page are drawn. It lowers the rate when frames come late or stutter, raises it again
 * after a clean stretch, and holds it down while the device is hot. All times are in seconds.
 */
export class FrameGovernor extends RateGovernor {
  /** False while sprites are baked ahead: such frames don't tell the screen's rate. */
  isWarm = true;
  /** Least time between two drawn frames. */
  private frameMin: number;
  /** Time gathered since the last drawn frame. */
  private pending = 0;
  private started = false;
  private frames = 0;
  /** Frames and time of the window over which the rate is judged. */
  private rateFrames = 0;
  private rateTime = 0;
  /** Since when the device has been cool during a heat cut; -1 when it isn't. */
  private coolSince = -1;
  /** Frame lengths from which the screen's rate is read; null once it is known. */
  private rateProbe: number[] | null = [];

  constructor(hz = TOP_HZ) {
    super("2d", hz, 20);
    this.frameMin = frameBudget(hz);
  }

  /** The rate at which the view may run from now on. */
  useRate(rate: number): void {
    if (!(rate > 0)) return;
    this.rateProbe = null;
    const hz = Math.min(TOP_HZ, Math.round(rate));
    this.topHz = Math.max(this.topHz, hz);
    if (hz !== this.hz) this.set(hz);
  }

  /** Takes the device's thermal level: 0 for cool, rising with the heat, -1 when nobody says. */
  setHeat(level: number): void {
    if (level < 0) return;
    if (level >= WARM_LEVEL) {
      this.coolSince = -1;
      if (level < HOT_LEVEL || this.hz <= LOWEST_HZ || this.heatCut) return;
      this.heatCut = true;
      this.step(LOWEST_HZ, `heat ${level}`);
    } else if (this.heatCut) {
      if (this.coolSince < 0) this.coolSince = this.time;
      if (this.time - this.coolSince <= COOL_DOWN_SECONDS) return;
      this.heatCut = false;
      this.coolSince = -1;
      console.info("[2d] cool again: full rate");
      this.onRate?.(TOP_HZ, this.hz);
    }
  }

  /** Called with every frame of the page; true when this one is to be drawn. */
  tick(dt: number): boolean {
    this.pending += dt;
    // The next frame of the page would come closer to the budget.
    if (this.started && this.pending < this.frameMin - dt / 2) return false;
    this.started = true;
    const length = Math.min(LONGEST_FRAME, this.pending);
    this.pending = 0;
    this.time += length;
    if (length > 0) this.govern(length);
    return true;
  }

  private set(hz: number): void {
    this.hz = hz;
    this.frameMin = frameBudget(hz);
    this.lateAt.length = 0;
    this.hitchAt.length = 0;
    this.rateFrames = 0;
    this.rateTime = 0;
    this.changedAt = this.time;
  }

  private step(hz: number, reason: string): void {
    const previous = this.hz;
    this.set(hz);
    this.onRate?.(hz, previous);
    console.info(`[2d] rate ${hz} (${reason} at ${previous})`);
  }

  private govern(length: number): void {
    this.frames++;
    remember(this.lateAt, this.time, length > 1.4 / this.hz);
    remember(this.hitchAt, this.time, length > HITCH);
    if (this.rateProbe && this.isWarm && this.frames > 10) this.probeScreen(this.rateProbe, length);
    if (this.hz > LOWEST_HZ) this.slowDown(length);
    this.climb();
  }

  /** Reads the screen's rate from the first frames, where nobody tells it. */
  private probeScreen(samples: number[], length: number): void {
    const measured = measuredRate(samples, length);
    if (measured === 0) return;
    this.rateProbe = null;
    const hz = nearestScreenRate(measured);
    this.topHz = Math.max(this.topHz, hz);
    if (measured < ENOUGH * this.hz) this.set(hz);
  }

  private slowDown(length: number): void {
    this.rateFrames++;
    this.rateTime += length;
    const settled = this.time > 10 && this.time - this.changedAt > 6;
    let reason = settled && this.hitchAt.length >= 4 ? "hitches" : "";
    if (!reason && this.rateTime >= WINDOW) {
      const fps = this.rateFrames / this.rateTime;
      if (settled && fps < ENOUGH * this.hz) reason = `${fps.toFixed(0)} fps`;
      this.rateFrames = 0;
      this.rateTime = 0;
    }
    if (reason) this.step(rateBelow(this.hz), reason);
  }
}
