/** Longest gap in milliseconds between two frames with a line that counts as having watched. */
const GAP_MS = 2000;

/**
 * Whether this client has followed the match. It was away while it drew no frames or had no line for some seconds:
 * the page was hidden, the device slept, the line was lost. Whoever comes late or loads the page anew was away until
 * then. Who was away has missed news, and must not conclude anything from what it did not see or hear. The silence
 * of the others is not being away, nor is the rebuilding of a line that it causes.
 */
export class Attendance {
  private watchedAt = Date.now();
  private backAt = -Infinity;

  /** The client takes part from now on; `late` when the others have begun without it. */
  begin(late: boolean): void {
    this.watchedAt = Date.now();
    if (late) this.backAt = this.watchedAt;
  }

  /** In each frame with a line. */
  watch(): void {
    const now = Date.now();
    if (now - this.watchedAt > GAP_MS) this.backAt = now;
    this.watchedAt = now;
  }

  get isAway(): boolean {
    return Date.now() - this.watchedAt > GAP_MS;
  }

  /** Milliseconds since the client was last away; 0 while it is, infinite when it has seen everything. */
  get backFor(): number {
    return this.isAway ? 0 : Date.now() - this.backAt;
  }
}
