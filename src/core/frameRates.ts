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

/** What the governors of both views share: the rate with what was seen of it, and the way back up. */
export class RateGovernor {
  /** The rate the view runs at, in Hz. */
  hz: number;
  /** Asks the screen for another rate; the answer comes back through `useRate`. */
  onRate: ((asked: number, previous: number) => void) | null = null;
  /** The governor's own clock: the steps of all drawn frames. */
  time = 0;
  /** The highest rate known to be available; 0 until one is. */
  protected topHz = 0;
  /** When frames came late, and when one was a hitch. */
  protected readonly lateAt: number[] = [];
  protected readonly hitchAt: number[] = [];
  /** When the view last changed, or asked for its full rate. */
  protected changedAt = 0;
  /** The view is held down by heat. */
  protected heatCut = false;
  private readonly tag: "2d" | "3d";
  /** Start of the current clean stretch; -1 for none. */
  private cleanSince = -1;
  /** How long the stretch must be, twice as long each time. */
  private cleanWait: number;

  constructor(tag: "2d" | "3d", hz: number, cleanWait: number) {
    this.tag = tag;
    this.hz = hz;
    this.cleanWait = cleanWait;
  }

  /** Asks for the full rate again after a clean stretch, each time after a longer one. */
  protected climb(): void {
    const isClean =
      this.topHz > this.hz && !this.heatCut && this.hitchAt.length === 0 && this.lateAt.length <= 2;
    if (!isClean) {
      this.cleanSince = -1;
      return;
    }
    if (this.cleanSince < 0) this.cleanSince = this.time;
    const wait = this.cleanWait;
    if (this.time - Math.max(this.cleanSince, this.changedAt) <= wait) return;
    this.cleanSince = -1;
    this.cleanWait *= 2;
    this.changedAt = this.time;
    console.info(`[${this.tag}] rate back up from ${this.hz} (${wait} s clean)`);
    this.onRate?.(this.topHz, this.hz);
  }
}
