/** Changes of the server's rows, as they happen. */
import { ringDueAlarms } from "./alarm";
import { backend } from "./backend";
import { takeName } from "./channelNames";

export interface RowChange<Row> {
  eventType: "INSERT" | "UPDATE" | "DELETE";
  new: Partial<Row>;
  /** A delete carries only the key columns, and comes whatever the filter says. */
  old: Partial<Row>;
}

export interface RowFeed {
  table: string;
  /** Every kind where absent. */
  event?: RowChange<never>["eventType"];
  /** Such as `id=eq.<id>`. */
  filter?: string;
  /** The type of the rows is the caller's claim. */
  onChange(change: RowChange<never>): void;
}

/**
 * Follows changes of rows until the returned function is called. `onJoined` comes whenever the feed begins to flow,
 * also after a lost line (`wasCutOff`): nobody sends again what changed before, so it must be read.
 */
export function watchRows(
  name: string,
  feeds: readonly RowFeed[],
  onJoined?: (wasCutOff: boolean) => void,
): () => void {
  let watching = true;
  let cutOff = false;
  const close = takeName(backend(), name, {}, (channel) => {
    for (const { table, event, filter, onChange } of feeds) {
      const rows = { event: (event ?? "*") as "*", schema: "public", table, filter };
      channel.on("postgres_changes", rows, (change) => {
        if (!watching) return;
        onChange(change as never);
        ringDueAlarms();
      });
    }
    channel.subscribe((status) => {
      if (watching && status === "SUBSCRIBED") onJoined?.(cutOff);
      cutOff = status !== "SUBSCRIBED";
    });
  });
  return () => {
    watching = false;
    void close();
  };
}
