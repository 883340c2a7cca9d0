import { steadyNow } from "../../core/clock";

/** A client that drew no frame with a working connection for so many milliseconds counts as away. */
const GAP_MS = 2000;

/**
 * Whether this client has followed the match. It is away while it draws no frames or has no connection for
 * some seconds: the page is hidden, the device sleeps, the network fails. A client that joins late or reloads
 * was away until then. Having missed messages, it must not conclude anything from what it didn't see. Silent
 * peers don't make it away, nor does the reconnect that their silence causes.
 */
export class Attendance {
  private watchedAt = steadyNow();
  private backAt = -Infinity;

  /** Called when the client starts to play; `late` when the others have started without it. */
  begin(late: boolean): void {
    this.watchedAt = steadyNow();
    if (late) this.backAt = this.watchedAt;
  }

  /** Called in each frame with a working connection. */
  watch(): void {
    const now = steadyNow();
    if (now - this.watchedAt > GAP_MS) this.backAt = now;
    this.watchedAt = now;
  }

  get isAway(): boolean {
    return steadyNow() - this.watchedAt > GAP_MS;
  }

  /** Milliseconds since the client was last away; 0 while it is away, infinite if it never was. */
  get backFor(): number {
    return this.isAway ? 0 : steadyNow() - this.backAt;
  }
}
