/** Time and chance of the link lab: timers, both clocks and `Math.random` follow the lab until it is closed. */
import { seededRandom } from "../../core/random";

const START = Date.UTC(2026, 0, 1);

interface Timer {
  at: number;
  run: (() => void) | null;
}

export class LabClock {
  /** Milliseconds since the lab began. */
  now = 0;
  /** The soonest last. */
  private readonly timers: Timer[] = [];
  private readonly undo: (() => void)[] = [];

  constructor(seed: number) {
    // Neighbouring seeds would begin alike.
    this.replace(Math, "random", seededRandom(Math.imul(seed, 2654435761) >>> 0));
    this.replace(Date, "now", () => START + Math.floor(this.now));
    this.replace(performance, "now", () => this.now);
    this.replace(globalThis, "setTimeout", (run: () => void, ms = 0) => this.at(this.now + ms, run));
    this.replace(globalThis, "clearTimeout", (timer?: Timer) => {
      if (timer) timer.run = null;
    });
  }

  /** Timers of the same moment run in the order in which they were set. */
  at(at: number, run: () => void): Timer {
    const { timers } = this;
    const timer = { at, run };
    let low = 0;
    for (let high = timers.length; low < high; ) {
      const middle = (low + high) >> 1;
      if (timers[middle].at > at) low = middle + 1;
      else high = middle;
    }
    timers.splice(low, 0, timer);
    return timer;
  }

  /** Runs the timers that are due, then whatever awaited them. */
  async advance(ms: number): Promise<void> {
    const end = this.now + ms;
    while ((this.timers.at(-1)?.at ?? Infinity) <= end) {
      const timer = this.timers.pop()!;
      this.now = Math.max(this.now, timer.at);
      timer.run?.();
    }
    this.now = end;
    await new Promise(setImmediate);
  }

  close(): void {
    for (const undo of this.undo.splice(0)) undo();
  }

  private replace(holder: object, name: string, standIn: unknown): void {
    const before = Reflect.get(holder, name);
    Reflect.set(holder, name, standIn);
    this.undo.push(() => Reflect.set(holder, name, before));
  }
}
