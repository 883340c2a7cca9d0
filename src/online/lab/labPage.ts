/** Browser pages that share one process. Each has a window, storage, timers and frames of its own. */
import { AsyncLocalStorage } from "node:async_hooks";
import type { LabClock, Timer } from "./labClock";

/** The page whose code runs; it follows that code through its promises. */
const running = new AsyncLocalStorage<LabPage>();

const SECOND = 1000;
const MINUTE = 60 * SECOND;

/** `localStorage` or `sessionStorage`; both outlive a reload. */
export class StoreStandIn {
  private readonly texts = new Map<string, string>();
  getItem = (key: string): string | null => this.texts.get(key) ?? null;
  setItem = (key: string, text: string): void => void this.texts.set(key, text);
  removeItem = (key: string): void => void this.texts.delete(key);
}

/** What outlives a page on its device. */
export interface Device {
  localStorage: StoreStandIn;
  sessionStorage: StoreStandIn;
  /** Milliseconds by which its clock is fast. */
  clockError: number;
}

export class LabPage {
  readonly window = Object.assign(new EventTarget(), {
    innerWidth: 800,
    innerHeight: 600,
    devicePixelRatio: 1,
  });
  readonly document = Object.assign(new EventTarget(), { hidden: false });
  isClosed = false;
  private asleepUntil = 0;
  /** Milliseconds of sleep, which its running time leaves out as on most phones. */
  private slept = 0;
  private hiddenAt = 0;
  /** When the timers of the hidden page run next. */
  private wakesAt = 0;
  /** Due timers that wait until the page may run again. */
  private readonly held: Timer[] = [];
  private readonly frames: FrameRequestCallback[] = [];

  constructor(
    private readonly clock: LabClock,
    readonly device: Device,
  ) {}

  /** Runs code of the page, unless it is closed. */
  enter<T>(run: () => T): T | undefined {
    return this.isClosed ? undefined : running.run(this, run);
  }

  setTimeout(run: () => void, ms: number): Timer {
    const timer: Timer = { at: this.clock.now + ms, run };
    this.clock.at(timer.at, () => {
      if (this.document.hidden || this.isAsleep) this.held.push(timer);
      else this.enter(() => timer.run?.());
    });
    return timer;
  }

  requestFrame(draw: FrameRequestCallback): void {
    this.frames.push(draw);
  }

  get isAsleep(): boolean {
    return this.clock.now < this.asleepUntil;
  }

  /** What `performance.now()` returns there. */
  get runningTime(): number {
    return this.clock.now - this.slept;
  }

  /** Stops all code of the page. The page's connection has to hold back incoming messages itself. */
  sleep(seconds: number): void {
    const until = Math.max(this.asleepUntil, this.clock.now + seconds * SECOND);
    this.slept += until - Math.max(this.asleepUntil, this.clock.now);
    this.asleepUntil = until;
  }

  /** The timers of a hidden page run once a second, and after a minute once a minute. It draws no frames. */
  setHidden(hidden: boolean): void {
    this.document.hidden = hidden;
    this.hiddenAt = this.clock.now;
    this.wakesAt = this.clock.now + SECOND;
    const tell = (): void => void this.document.dispatchEvent(new Event("visibilitychange"));
    if (this.isAsleep) this.held.push({ at: this.clock.now, run: tell });
    else this.enter(tell);
  }

  /** Called in each frame of the lab. */
  frame(): void {
    const { now } = this.clock;
    const { hidden } = this.document;
    if (this.isAsleep || (hidden && now < this.wakesAt)) return;
    this.wakesAt = now + (now - this.hiddenAt < MINUTE ? SECOND : MINUTE);
    for (const timer of this.held.splice(0)) this.enter(() => timer.run?.());
    if (hidden) return;
    for (const draw of this.frames.splice(0)) this.enter(() => draw(this.runningTime));
  }

  close(): void {
    this.isClosed = true;
  }
}

/** Until the lab is closed, code of a page sees that page's globals, and all other code the original ones. */
export function openPages(clock: LabClock): void {
  const { setTimeout } = globalThis;
  const { now } = Date;
  clock.replace(Date, "now", { value: () => now() + (running.getStore()?.device.clockError ?? 0) });
  clock.replace(performance, "now", { value: () => running.getStore()?.runningTime ?? clock.now });
  clock.replace(globalThis, "setTimeout", {
    value(run: () => void, ms = 0) {
      const page = running.getStore();
      return page ? page.setTimeout(run, ms) : setTimeout(run, ms);
    },
  });
  clock.replace(globalThis, "requestAnimationFrame", {
    value: (draw: FrameRequestCallback) => running.getStore()?.requestFrame(draw),
  });
  clock.replace(globalThis, "cancelAnimationFrame", { value() {} });
  for (const name of ["window", "document"] as const) {
    clock.replace(globalThis, name, { get: () => running.getStore()?.[name] });
  }
  clock.replace(globalThis, "navigator", { value: { onLine: true } });
  for (const name of ["localStorage", "sessionStorage"] as const) {
    clock.replace(globalThis, name, { get: () => running.getStore()?.device[name] });
  }
}
