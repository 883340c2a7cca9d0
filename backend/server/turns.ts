import { Refusal } from "./http";

export interface Turns {
  /** Runs `work` when it is that caller's turn; refuses a caller who has too much waiting already. */
  take<T>(caller: string, work: () => Promise<T>): Promise<T>;
  /** Refuses all that waits or comes, and lets what runs come to its end. */
  end(): Promise<void>;
}

/**
 * Shares something scarce: callers take turns, so whoever asks for a lot waits behind nobody but themselves. A turn
 * ends with what follows from its work, which `settled` waits for; the caller has the answer before.
 */
export function takeTurns(most: { atOnce: number; waiting: number }, settled?: () => Promise<void>): Turns {
  /** The caller whose turn is next stands first. */
  const lines = new Map<string, (() => Promise<void>)[]>();
  const running = new Set<Promise<void>>();
  let ended = false;

  function startNext(): void {
    for (const [caller, line] of lines) {
      if (running.size >= most.atOnce) return;
      const work = line.shift()!;
      const done = work()
        .then(settled)
        .then(() => {
          running.delete(done);
          startNext();
        });
      running.add(done);
      lines.delete(caller);
      if (line.length > 0) lines.set(caller, line);
    }
  }

  return {
    take: (caller, work) =>
      new Promise((resolve, reject) => {
        const line = lines.get(caller) ?? [];
        if (line.length >= most.waiting) throw busy(429);
        const run = async () => (ended ? Promise.reject(busy(503)) : work());
        line.push(() => run().then(resolve, reject));
        lines.set(caller, line);
        startNext();
      }),
    async end() {
      ended = true;
      await Promise.all(running);
    },
  };
}

function busy(status: number): Refusal {
  return new Refusal(status, { message: "The server is busy. Please try again." });
}
