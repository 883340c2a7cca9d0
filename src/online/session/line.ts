/** A match's connection: a channel that is reopened whenever it breaks or falls silent. */
import { backend } from "../../core/backend";
import { steadyNow } from "../../core/clock";
import { IO_CONFIG } from "../../core/tuning";
import { type Channel, type ChannelSetup, openChannel } from "../channel";

/** Milliseconds that a rejoin during a match may take before the next try. */
const REBUILD_LIMIT_MS = 2500;

export class Line {
  private readonly client = backend();
  private channel: Channel | null = null;
  private joining = false;
  /** Device time of the last message, presence change or join. */
  private lastRxAt = steadyNow();

  /** `onRejoin` of the setup is also called after the channel was reopened. */
  constructor(private readonly setup: ChannelSetup) {}

  get isUp(): boolean {
    return this.channel?.isUp() ?? false;
  }

  /** Rejects when the channel can't be joined. Resolves early when the line is closed meanwhile. */
  async open(limitMs?: number): Promise<void> {
    void this.channel?.close();
    const channel = openChannel(this.setup, this.client, limitMs);
    this.channel = channel;
    this.joining = true;
    try {
      await channel.joined;
      this.noteLife();
    } finally {
      if (this.channel === channel) this.joining = false;
    }
  }

  noteLife(): void {
    this.lastRxAt = steadyNow();
  }

  /** Whether nothing has arrived for so many milliseconds. */
  isSilentFor(ms: number): boolean {
    return steadyNow() - this.lastRxAt > ms;
  }

  /** Reopens the channel when it is down, or silent although peers should be sending. */
  check(expectsTalk: boolean): void {
    if (!this.channel || this.joining) return;
    if (this.isUp && !(expectsTalk && this.isSilentFor(IO_CONFIG.zombieSilenceMs))) return;
    this.open(REBUILD_LIMIT_MS).then(
      () => this.channel && this.setup.onRejoin?.(),
      () => {}, // the next check tries again
    );
  }

  send(event: string, payload: object): void {
    this.channel?.send(event, payload);
  }

  publish(): void {
    this.channel?.publish();
  }

  async close(): Promise<void> {
    const { channel } = this;
    this.channel = null;
    await channel?.close();
  }
}
