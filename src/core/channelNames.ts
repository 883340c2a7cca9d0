/** One holder for each name of a realtime channel. */
import type { RealtimeChannel, RealtimeChannelOptions, SupabaseClient } from "@supabase/supabase-js";

/**
 * For each name in use, the function that closes its channel. The client library has one channel a name, and would give
 * it to a second caller too.
 */
const holders = new WeakMap<SupabaseClient, Map<string, () => Promise<void>>>();

/**
 * Makes a channel as soon as its name is free, and gives it to `start`. Whoever still holds the name loses it.
 * Returns what closes the channel, or keeps it from being made.
 */
export function takeName(
  client: SupabaseClient,
  name: string,
  config: RealtimeChannelOptions["config"],
  start: (channel: RealtimeChannel) => void,
): () => Promise<void> {
  const names = holders.get(client) ?? new Map<string, () => Promise<void>>();
  holders.set(client, names);
  const freed = names.get(name)?.();
  let closed: Promise<void> | null = null;
  let channel: RealtimeChannel | null = null;

  void (async () => {
    await freed;
    // A private channel is judged by the token that its join carries.
    if (config.private) await client.realtime.setAuth().catch(() => {});
    if (closed) return;
    channel = client.channel(name, { config });
    start(channel);
  })();

  async function remove(): Promise<void> {
    await (channel ? client.removeChannel(channel).catch(() => {}) : freed);
    if (names.get(name) === close) names.delete(name);
  }
  const close = (): Promise<void> => (closed ??= remove());
  names.set(name, close);
  return close;
}
