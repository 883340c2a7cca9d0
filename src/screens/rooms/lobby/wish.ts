import { callUntilAnswered } from "../../../core/rpc";

/** Changes to a row that the player wants. The lobby shows them in place of the values that were read. */
export interface Wish<Columns> {
  wanted: Partial<Columns>;
  /** Resolves when the server has all wanted changes; null when nothing is being written. */
  writing: Promise<void> | null;
  /** Must be safe to repeat. */
  write(wanted: Partial<Columns>): Promise<void>;
}

export const newWish = <Columns>(write: Wish<Columns>["write"]): Wish<Columns> => ({
  wanted: {},
  writing: null,
  write,
});

/** Writes go out one after the other, each with all changes wanted by then. Rejects with a refusal. */
export function want<Columns>(wish: Wish<Columns>, change: Partial<Columns>): Promise<void> {
  wish.wanted = { ...wish.wanted, ...change };
  wish.writing ??= writeAll(wish);
  return wish.writing;
}

async function writeAll<Columns>(wish: Wish<Columns>): Promise<void> {
  let sent: Partial<Columns> | undefined;
  const writeLatest = (): Promise<void> => {
    sent = wish.wanted;
    return wish.write(sent);
  };
  try {
    while (sent !== wish.wanted) await callUntilAnswered(writeLatest);
  } finally {
    wish.writing = null;
  }
}
