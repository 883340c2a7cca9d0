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

/** A longer frame moves the picture's clock by no more than this. */
const LONGEST_STEP = 0.1;
/** A long frame is no hitch when it follows an expected stall this closely. */
const STALL_GRACE = 1.5;
/** So many recent late frames or hitches are too many. */
const TOO_MANY = 4;
/** The rate is lowered after so many slow windows in a row. */
const SLOW_WINDOWS = 3;
const REPORT_SECONDS = 5;

/**
 * Decides which frames of the page are drawn, and how sharp. It gives up rate, then sharpness, when frames come late
 * or the device is hot, and takes them back when it can. All times are in seconds.
 */
export class QualityGovernor extends RateGovernor {
  /** Least time between two drawn frames. */
  frameMin: number;
  /** Buffer pixels per layout pixel. */
  pixelRatio: number;
  /** Length of the last drawn frame. */
  step = 0;
  /** Of the last frame, for the console. */
  drawCalls = 0;

  private readonly minRatio: number;
  private readonly maxRatio: number;
  /** Time gathered since the last drawn frame. */
  private pending = 0;
  /** Steps from which the screen's rate is read; null once it is known. */
  private rateProbe: number[] | null = [];
  /** Frames and time of the current window. */
  private rateFrames = 0;
  private rateTime = 0;
  private slowWindows = 0;
  private stalledAt = Number.NEGATIVE_INFINITY;
  /** The lower rate was asked for already during this heat cut. */
  private heatAsked = false;
  /** Since when the device has been cool during a heat cut; -1 when it isn't. */
  private coolSince = -1;
  /** Frames and time since the last line of figures. */
  private fpsFrames = 0;
  private fpsTime = 0;

  constructor(hz: number, minRatio: number, maxRatio: number) {
    super("3d", hz, 8);
    this.frameMin = frameBudget(hz);
    this.minRatio = minRatio;
    this.maxRatio = this.pixelRatio = maxRatio;
  }

  /** The rate at which the view may run from now on. */
  useRate(rate: number): void {
    if (rate > 0) this.adoptRate(Math.min(TOP_HZ, Math.round(rate)));
  }

  /** Takes the device's thermal level: 0 for cool, rising with the heat, -1 when nobody says. */
  setHeat(level: number): void {
    if (level >= WARM_LEVEL) this.coolSince = -1;
    if (level >= HOT_LEVEL) this.cutForHeat(level);
    else if (level >= 0 && level < WARM_LEVEL && this.heatCut) this.coolDown();
  }

  /** Called with every frame of the page; true when this one is to be drawn, as an `urgent` one always is. */
  tick(dt: number, urgent = false): boolean {
    this.pending += dt;
    // The next frame of the page would come closer to the budget.
    if (!urgent && this.time > 0 && this.pending < this.frameMin - dt / 2) return false;
    this.step = Math.min(LONGEST_STEP, this.pending);
    this.pending = 0;
    this.time += this.step;
    if (this.step > 0) this.govern(this.step);
    return true;
  }

  /** The next frames will be long through no fault of the device. */
  expectStall(): void {
    this.stalledAt = this.time;
  }

  /** The view has another size: what was measured no longer counts. */
  startOver(): void {
    this.expectStall();
    this.forgetFrames();
    this.changedAt = this.time;
  }

  private forgetFrames(): void {
    this.lateAt.length = this.hitchAt.length = 0;
    this.rateFrames = this.rateTime = 0;
  }

  private setRate(hz: number): void {
    this.hz = hz;
    this.frameMin = frameBudget(hz);
    this.forgetFrames();
  }

  private adoptRate(hz: number): void {
    this.rateProbe = null;
    this.topHz = Math.max(this.topHz, hz);
    if (hz === this.hz) return;
    this.setRate(hz);
    console.info(`[3d] screen rate ${hz}`);
  }

  private lowerRate(hz: number, reason: string): void {
    const previous = this.hz;
    this.setRate(hz);
    this.changedAt = this.time;
    this.onRate?.(hz, previous);
    console.info(`[3d] rate ${hz} (${reason} at ${previous})`);
  }

  private setRatio(ratio: number): void {
    this.pixelRatio = ratio;
    this.changedAt = this.time;
  }

  private cutForHeat(level: number): void {
    if (this.hz > LOWEST_HZ && !this.heatAsked) {
      this.heatCut = this.heatAsked = true;
      this.lowerRate(LOWEST_HZ, `heat ${level}`);
    }
    const ratio = level >= 4 ? 1.25 : 1.6;
    if (this.pixelRatio <= ratio) return;
    this.heatCut = true;
    this.setRatio(ratio);
    console.info(`[3d] res x${ratio} (heat ${level})`);
  }

  private coolDown(): void {
    if (this.coolSince < 0) this.coolSince = this.time;
    if (this.time - this.coolSince <= COOL_DOWN_SECONDS) return;
    this.heatCut = this.heatAsked = false;
    this.coolSince = -1;
    this.setRatio(this.maxRatio);
    console.info("[3d] cool again: full rate and sharpness");
    this.onRate?.(TOP_HZ, this.hz);
  }

  private govern(step: number): void {
    this.fpsFrames++;
    this.fpsTime += step;
    remember(this.lateAt, this.time, step > 1.4 / this.hz);
    remember(this.hitchAt, this.time, step > HITCH && this.time - this.stalledAt > STALL_GRACE);
    if (this.rateProbe && this.fpsFrames > 10) this.probeScreen(this.rateProbe, step);
    if (this.hz > LOWEST_HZ) this.slowDown(step);
    this.climb();
    if (this.hz <= LOWEST_HZ) this.soften();
    if (this.fpsTime >= REPORT_SECONDS) this.report();
  }

  /** Reads the screen's rate from the first frames, where nobody tells it. */
  private probeScreen(samples: number[], step: number): void {
    const measured = measuredRate(samples, step);
    if (measured === 0) return;
    this.rateProbe = null;
    const nearest = nearestScreenRate(measured);
    this.topHz = Math.max(this.topHz, nearest);
    if (measured >= ENOUGH * this.hz) return;
    this.adoptRate(nearest);
    this.changedAt = this.time;
  }

  private slowDown(step: number): void {
    this.rateFrames++;
    this.rateTime += step;
    // The first seconds, and those after a change, say little about the device.
    const settled = this.time > 10 && this.time - this.changedAt > 6;
    let reason = settled && this.hitchAt.length >= TOO_MANY ? "hitches" : "";
    if (!reason && this.rateTime >= WINDOW) {
      const fps = this.rateFrames / this.rateTime;
      this.slowWindows = settled && fps < ENOUGH * this.hz ? this.slowWindows + 1 : 0;
      if (this.slowWindows >= SLOW_WINDOWS) reason = `${Math.round(fps)} fps for ${SLOW_WINDOWS * WINDOW} s`;
      this.rateFrames = this.rateTime = 0;
    }
    if (!reason) return;
    this.slowWindows = 0;
    this.lowerRate(rateBelow(this.hz), reason);
  }

  /** At the lowest rate only sharpness is left to give. */
  private soften(): void {
    const settled = this.time - this.changedAt > 3;
    if (!settled || this.lateAt.length < TOO_MANY || this.pixelRatio <= this.minRatio) return;
    this.setRatio(this.minRatio);
    this.lateAt.length = 0;
  }

  private report(): void {
    const fps = (this.fpsFrames / this.fpsTime).toFixed(1);
    console.info(`[3d] fps ${fps} hz ${this.hz} res x${this.pixelRatio.toFixed(2)} calls ${this.drawCalls}`);
    this.fpsFrames = this.fpsTime = 0;
  }
}
