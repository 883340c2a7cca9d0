/** Time and chance of the link lab. Timers, both clocks and `Math.random` follow it until it is closed. */
import { seededRandom } from "../../core/random";

const START = Date.UTC(2026, 0, 1);

export interface Timer {
  at: number;
  /** Null once it was cleared. */
  run: (() => void) | null;
}

export class LabClock {
  /** Milliseconds since the lab began. */
  now = 0;
  /** Sorted by time, the next one to run last. */
  private readonly timers: Timer[] = [];
  private readonly undo: (() => void)[] = [];

  constructor(seed: number) {
    // Spread out, because neighbouring seeds would start with similar numbers.
    this.replace(Math, "random", { value: seededRandom(Math.imul(seed, 2654435761) >>> 0) });
    this.replace(Date, "now", { value: () => START + Math.floor(this.now) });
    this.replace(performance, "now", { value: () => this.now });
    this.replace(globalThis, "setTimeout", {
      value: (run: () => void, ms = 0) => this.at(this.now + ms, run),
    });
    this.replace(globalThis, "clearTimeout", {
      value(timer?: Timer) {
        if (timer) timer.run = null;
      },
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

  /** Replaces a property of an object until the lab is closed. */
  replace(holder: object, name: string, standIn: PropertyDescriptor): void {
    const before = Object.getOwnPropertyDescriptor(holder, name);
    Object.defineProperty(holder, name, { configurable: true, ...standIn });
    this.undo.push(() => {
      if (before) Object.defineProperty(holder, name, before);
      else Reflect.deleteProperty(holder, name);
    });
  }

  close(): void {
    for (const undo of this.undo.splice(0).reverse()) undo();
  }
}
