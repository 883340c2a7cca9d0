import { steadyNow } from "../../core/clock";

/** A page that has drawn no frame for so many milliseconds before the end was not looked at then. */
const UNWATCHED_MS = 3000;
/** Milliseconds in which a page that has just come receives what the others hold. */
export const ARRIVAL_MS = 5000;

/**
 * Whether the player looked at a match as its time ran out. What such a page shows may count although it has missed the
 * very end, but an idle phone must not win.
 */
export class Lookout {
  /** Device times of the first and the latest frame. */
  private firstAt = Infinity;
  private lastAt = -Infinity;

  /** Called in each frame before the end. */
  watch(): void {
    this.lastAt = steadyNow();
    this.firstAt = Math.min(this.firstAt, this.lastAt);
  }

  get hasWatched(): boolean {
    return this.lastAt > -Infinity;
  }

  /**
   * Asked once, at the end. `catchUpMs`: how long the page must have been there by then; `glanceMs`: for how long the
   * player may have looked away.
   */
  isLooking(catchUpMs = ARRIVAL_MS, glanceMs = UNWATCHED_MS): boolean {
    const now = steadyNow();
    return now - this.lastAt <= glanceMs && now - this.firstAt >= catchUpMs;
  }
}
