/** Messages a second. The server disconnects clients that send over 100; the rest is left for moves. */
const PER_SECOND = 60;
/** More than any world has players. */
const MAX_WAITING = 64;

interface Answer<Message> {
  rest: Iterator<Message>;
  begun: boolean;
  /** Set when the answer was requested again after its first messages had been sent. */
  again: (() => Iterator<Message>) | null;
}

/**
 * Sends long answers in turn, at a pace that the server allows. Each message is built when it is sent, so it
 * is never older than those before it. A timer drives the queue, because a hidden page draws no frames.
 */
export class AnswerQueue<Message> {
  private readonly waiting = new Map<string, Answer<Message>>();
  /** When the latest messages left, oldest first. */
  private readonly sentAt: number[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly send: (message: Message) => void) {}

  /** At most one answer waits for each key. */
  add(key: string, answer: () => Iterator<Message>): void {
    const known = this.waiting.get(key);
    if (known?.begun) known.again = answer;
    if (known || this.waiting.size >= MAX_WAITING) return;
    this.waiting.set(key, { rest: answer(), begun: false, again: null });
    if (this.timer === undefined) this.drain();
  }

  /** Sends nothing for so many milliseconds. */
  hold(ms: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.drain(), ms);
  }

  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.waiting.clear();
  }

  private drain(): void {
    const { waiting, sentAt } = this;
    this.timer = undefined;
    // An answer with messages left goes to the end of the map, where this loop meets it again.
    for (const [key, answer] of waiting) {
      const now = performance.now();
      if (sentAt.length === PER_SECOND && now - sentAt[0] < 1000) return this.hold(sentAt[0] + 1001 - now);
      waiting.delete(key);
      const next = answer.rest.next();
      if (next.done) {
        if (answer.again) waiting.set(key, { rest: answer.again(), begun: false, again: null });
        continue;
      }
      answer.begun = true;
      waiting.set(key, answer);
      if (sentAt.push(now) > PER_SECOND) sentAt.shift();
      this.send(next.value);
    }
  }
}
