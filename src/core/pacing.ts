import { LOWEST_HZ, TOP_HZ } from "./frameRates";
import { readText } from "./storage";

/** Thermal levels below this one count as cool. */
export const WARM_LEVEL = 2;
/** Thermal levels from this one on count as hot. */
export const HOT_LEVEL = 3;
/** After a heat cut, the full rate returns once the device has been cool for this long. */
export const COOL_DOWN_SECONDS = 45;

/** The slowest view rate that still feels smooth, in Hz. */
const LOWEST_VIEW_RATE = 55;

const QUICK_FRAME_MS = 20;
const SETTLED_RUN = 15;
const SETTLE_LIMIT_MS = 2500;

/** False when the debug setting "r3d.hz" holds the screen at 60 Hz. */
export function highRateAllowed(): boolean {
  return readText("r3d.hz") !== "60";
}

/** The rate at which a view begins, in Hz. */
export const firstRate = (): number => (highRateAllowed() ? TOP_HZ : LOWEST_HZ);

/**
 * Least seconds between two drawn frames at a rate in Hz: the interval of a slightly higher rate, so that
 * frames arriving a little early are still drawn.
 */
export function frameBudget(hz: number): number {
  return 1 / (hz + Math.max(2, 0.034 * hz));
}

/**
 * The rate in Hz the view runs at, after a governor asked for one, had `previous` before, and the platform
 * granted a screen rate (0 when it did not say). Frames are skipped evenly, so the result is the screen's
 * rate divided by a whole number, unless that would be too slow to look at.
 */
export function chooseViewRate(asked: number, previous: number, granted: number): number {
  // The screen is slower now than the view was, so each of its frames is drawn.
  if (granted > 0 && granted < previous) return granted;
  const base = granted > 0 ? granted : previous;
  // Up to 5 % above the asked rate is near enough.
  const divided = base / Math.max(1, Math.ceil(base / asked - 0.05));
  if (divided >= LOWEST_VIEW_RATE) return divided;
  return granted > 0 ? base : asked;
}

/**
 * A detector to call with every drawn frame's time stamp (ms): true once the frames come quickly one after
 * another, or when waiting longer would be worse than showing an unsteady picture.
 */
export function createSettleDetector(): (time: number) => boolean {
  let frames = 0;
  let first = 0;
  let previous = 0;
  let quickRun = 0;
  return (time) => {
    if (frames === 0) first = time;
    quickRun = frames > 0 && time - previous < QUICK_FRAME_MS ? quickRun + 1 : 0;
    previous = time;
    frames++;
    return quickRun >= SETTLED_RUN || time - first > SETTLE_LIMIT_MS;
  };
}
