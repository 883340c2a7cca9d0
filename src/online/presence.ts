/**
 * Who is on a channel, kept from the service's own messages. The client library's list can't be used: once a key
 * has had two records (a repeated publish, a second tab, a dead socket beside its successor), it keeps one for ever.
 */
import type { RealtimeChannel } from "@supabase/supabase-js";

/** The newest presence record of each key, as a peer wrote it. */
export type PresenceRecords = ReadonlyMap<string, unknown>;

/** Records by key. The service gives each a reference of its own. */
export type PresenceList = Record<string, { metas: { phx_ref: string }[] }>;

export interface PresenceDiff {
  joins: PresenceList;
  leaves: PresenceList;
}

/** Tells who is present after the first state and after every change. The channel's presence must be enabled. */
export function followPresence(channel: RealtimeChannel, onChange: (records: PresenceRecords) => void): void {
  const byRef = new Map<string, [key: string, record: unknown]>();
  /** Changes that have overtaken the first state. */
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
      if (!early) onChange(new Map(byRef.values()));
    });
  }

  listen<PresenceList>("presence_state", (joins) => {
    byRef.clear();
    for (const diff of [{ joins, leaves: {} }, ...(early ?? [])]) apply(diff);
    early = null;
  });
  listen<PresenceDiff>("presence_diff", (diff) => (early ? early.push(diff) : apply(diff)));
}
