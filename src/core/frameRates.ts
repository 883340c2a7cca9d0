/** How the governors of both views judge frames. Rates are in Hz, times in seconds. */

/** The highest and the lowest rate of a view. */
export const TOP_HZ = 144;
export const LOWEST_HZ = 60;
/** A frame longer than this is a hitch that the player sees. */
export const HITCH = 0.034;
/** The rate is judged over so many seconds. */
export const WINDOW = 3;
/** A view that reaches less than this share of its rate runs too fast for the device. */
export const ENOUGH = 0.85;

/** Rates that screens have, as far as a view goes. */
const SCREEN_RATES = [LOWEST_HZ, 72, 90, 120, TOP_HZ];
/** Late frames and hitches are remembered for so many seconds. */
const MEMORY = 2;

/** Keeps in `times` the recent moments at which something happened. */
export function remember(times: number[], now: number, happened: boolean): void {
  if (happened) times.push(now);
  while (times.length > 0 && times[0] < now - MEMORY) times.shift();
}

/** Collects the lengths of the first frames. Gives the rate of the middle one of 30, and 0 until there are as many. */
export function measuredRate(lengths: number[], length: number): number {
  return lengths.push(length) < 30 ? 0 : 1 / lengths.sort((a, b) => a - b)[15];
}

export function nearestScreenRate(measured: number): number {
  const distance = (rate: number): number => Math.abs(rate - measured);
  return SCREEN_RATES.reduce((best, rate) => (distance(rate) < distance(best) ? rate : best));
}

/** The rate to ask for when a view is too fast for the device. `chooseViewRate` fits it to the screen. */
export const rateBelow = (hz: number): number => (hz > 120 ? 120 : hz > 90 ? 80 : LOWEST_HZ);

/** How a lowered view waits for its full rate. */
export interface Climb {
  /** Start of the current clean stretch; -1 for none. */
  cleanSince: number;
  /** How long the stretch must be, twice as long each time. */
  wait: number;
}

/** The length of a clean stretch after which the view may ask for its full rate again; 0 while it may not. */
export function climbAfter(climb: Climb, now: number, changedAt: number, isClean: boolean): number {
  if (!isClean) {
    climb.cleanSince = -1;
    return 0;
  }
  if (climb.cleanSince < 0) climb.cleanSince = now;
  const { wait } = climb;
  if (now - Math.max(climb.cleanSince, changedAt) <= wait) return 0;
  climb.cleanSince = -1;
  climb.wait *= 2;
  return wait;
}
