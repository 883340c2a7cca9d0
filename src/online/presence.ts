/**
 * The clients on a channel, tracked from the service's own messages. The client library's list can't be used:
 * once a key has had two records (a repeated publish, a second tab, a dead socket), it keeps one for ever.
 */
import type { RealtimeChannel } from "@supabase/supabase-js";

/** The newest presence record of each key, as a peer wrote it. */
export type PresenceRecords = ReadonlyMap<string, unknown>;

/** What players publish in a match. */
export interface PresenceMember {
  uid: string;
  /** Milliseconds on the server's clock. */
  joinedAt: number;
  /** Tells the pages of one player apart. */
  page: string;
}

/** When the client of a presence record joined; infinite if the record doesn't say. */
export function readJoinedAt(record: unknown): number {
  const { joinedAt } = (record ?? {}) as Partial<PresenceMember>;
  return Number.isFinite(joinedAt) ? joinedAt! : Infinity;
}

/** Published by a hidden page in place of its time of joining: it is elected last, and sends nothing by itself. */
export const HIDDEN_JOINED_AT = Number.MAX_SAFE_INTEGER;

/**
 * The client that joined first among those that may lead; of two at once the one with the smaller uid. All
 * clients read the same records, so they agree without a message.
 */
export function electLeader(
  records: PresenceRecords,
  mayLead: (uid: string) => boolean = () => true,
): string | null {
  let elected: string | null = null;
  let earliest = Infinity;
  for (const [uid, record] of records) {
    const at = readJoinedAt(record);
    if (elected !== null && (at > earliest || (at === earliest && uid > elected))) continue;
    if (!mayLead(uid)) continue;
    elected = uid;
    earliest = at;
  }
  return elected;
}

/** Records by key. The service gives each a reference of its own. */
export type PresenceList = Record<string, { metas: { phx_ref: string }[] }>;

export interface PresenceDiff {
  joins: PresenceList;
  leaves: PresenceList;
}

/**
 * Calls `onChange` after the first state and every change. `recordsOf` gives all records of a key, also those that a
 * newer one hides. The channel's presence must be enabled.
 */
export function followPresence(
  channel: RealtimeChannel,
  onChange: (records: PresenceRecords, recordsOf: (key: string) => unknown[]) => void,
): void {
  const byRef = new Map<string, [key: string, record: unknown]>();
  const recordsOf = (wanted: string): unknown[] =>
    [...byRef.values()].flatMap(([key, record]) => (key === wanted ? [record] : []));
  /** Changes that arrived before the first state. */
  let early: PresenceDiff[] | null = [];

  function apply({ joins, leaves }: PresenceDiff): void {
    for (const [key, { metas }] of Object.entries(joins)) {
      for (const meta of metas) byRef.set(meta.phx_ref, [key, meta]);
    }
    for (const { metas } of Object.values(leaves)) for (const meta of metas) byRef.delete(meta.phx_ref);
  }

  function listen<Message>(event: string, take: (message: Message) => void): void {
    channel.on(event as "system", {}, (message) => {
      take(message);
      if (!early) onChange(new Map(byRef.values()), recordsOf);
    });
  }

  listen<PresenceList>("presence_state", (joins) => {
    byRef.clear();
    for (const diff of [{ joins, leaves: {} }, ...(early ?? [])]) apply(diff);
    early = null;
  });
  listen<PresenceDiff>("presence_diff", (diff) => (early ? early.push(diff) : apply(diff)));
}
