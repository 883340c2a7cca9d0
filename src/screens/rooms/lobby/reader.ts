import { setAlarm } from "../../../core/alarm";

/** Without an answer for so long, the next read begins. */
const PATIENCE_MS = 2000;

/**
 * Reads the same rows again and again. A slow or failed read doesn't block the next one, and its answer is
 * dropped once a newer one has arrived.
 */
export class Reader<Rows> {
  /** Reads are numbered as they begin. The answers of those up to `known` are outdated. */
  private begun = 0;
  private known = 0;
  /** Something has changed since the last read began. */
  private changed = false;
  private stopped = false;
  private stopWaiting = (): void => {};

  /** `onFailure` is called with the number of reads so far. */
  constructor(
    private readonly read: () => Promise<Rows>,
    private readonly onRows: (rows: Rows) => void,
    private readonly onFailure: (reads: number) => void,
  ) {}

  /** Call it after a change. Several changes share one read, which follows the one that is under way. */
  refresh(): void {
    if (this.begun > this.known) this.changed = true;
    else void this.begin();
  }

  /** Call it after a write was answered: reads that are under way may not know of it. */
  outdate(): void {
    this.known = this.begun;
  }

  /** Begins the next read after a while, unless another has begun by then. */
  readLater(): void {
    this.stopWaiting();
    this.stopWaiting = setAlarm(() => this.begin(), PATIENCE_MS);
  }

  stop(): void {
    this.stopped = true;
    this.stopWaiting();
  }

  private async begin(): Promise<void> {
    if (this.stopped) return;
    const number = ++this.begun;
    this.changed = false;
    this.readLater();
    const rows = await this.read().catch(() => null);
    if (this.stopped || number <= this.known) return;
    if (!rows) return this.onFailure(number);
    this.known = number;
    const isLatest = number === this.begun;
    if (isLatest) this.stopWaiting();
    this.onRows(rows);
    if (isLatest && this.changed) this.refresh();
  }
}
