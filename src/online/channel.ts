/** The door to the realtime service: channels with broadcasts and presence. */
import type { RealtimeChannel } from "@supabase/supabase-js";
import { ringDueAlarms } from "../core/alarm";
import { backend } from "../core/backend";
import { takeName } from "../core/channelNames";
import { followPresence, type PresenceRecords } from "./presence";

const SUBSCRIBE_LIMIT_MS = 12_000;

/** For names and keys that no other screen or client must share. */
export const randomTag = (): string => Math.random().toString(36).slice(2) || "0";

export interface ChannelSetup {
  name: string;
  /** Presence key. */
  key: string;
  /** The presence record to publish under the key, on joining and after every rejoin. */
  record(): object;
  /** Receivers by broadcast event. Payloads arrive unchecked. */
  events: Record<string, (payload: unknown) => void>;
  /**
   * Called after the first presence state and after every change. `own` holds all records under this client's key:
   * the player may have more pages on the channel.
   */
  onPresence(records: PresenceRecords, own: readonly unknown[]): void;
  /** Called before `onPresence` when the last record of a key is gone. */
  onLeave?(key: string): void;
  /** Called when the client has rejoined by itself. Messages sent in between are lost. */
  onRejoin?(): void;
}

export interface Channel {
  /** Resolves once the channel is joined, or closed before. Rejects, and closes it, when joining fails. */
  joined: Promise<void>;
  /** Joined, over a connection that is up. */
  isUp(): boolean;
  /** Broadcasts to all others, or drops the payload while the channel is not up. */
  send(event: string, payload: object): void;
  /** Publishes the presence record again, after it has changed. */
  publish(): void;
  /** Removing the channel also withdraws the presence record. */
  close(): Promise<void>;
}

/** Opens a private channel. Own broadcasts don't come back, and none is acknowledged. */
export function openChannel(setup: ChannelSetup, client = backend(), limitMs = SUBSCRIBE_LIMIT_MS): Channel {
  let channel: RealtimeChannel | null = null;
  let settle: ((failure?: Error) => void) | null = null;
  const joined = new Promise<void>((resolve, reject) => {
    const limit = setTimeout(() => {
      settle?.(new Error("Realtime connection timed out"));
      // A phone that changes networks keeps a dead socket. Two lost heartbeats make the client replace it.
      void client.realtime.sendHeartbeat();
    }, limitMs);
    settle = (failure) => {
      settle = null;
      clearTimeout(limit);
      if (!failure) return resolve();
      reject(failure);
      void close();
    };
  });

  const isUp = (): boolean => channel?.state === "joined" && channel.socket.isConnected();
  const publish = (): void => {
    if (isUp()) channel?.track(setup.record()).catch(() => {});
  };

  const config = {
    private: true,
    broadcast: { self: false, ack: false },
    presence: { key: setup.key, enabled: true },
  };
  const release = takeName(client, setup.name, config, (made) => {
    channel = made;
    for (const [event, receive] of Object.entries(setup.events)) {
      made.on("broadcast", { event }, ({ payload }) => {
        if (!channel) return;
        receive(payload);
        ringDueAlarms();
      });
    }
    let before: PresenceRecords = new Map();
    followPresence(made, (records, recordsOf) => {
      if (!channel) return;
      for (const key of before.keys()) if (!records.has(key)) setup.onLeave?.(key);
      before = records;
      setup.onPresence(records, recordsOf(setup.key));
    });
    made.subscribe((status, error) => {
      if (!channel) return;
      if (status !== "SUBSCRIBED") return settle?.(error ?? new Error(status));
      publish();
      if (settle) settle();
      else setup.onRejoin?.();
    });
  });

  function close(): Promise<void> {
    channel = null;
    settle?.();
    return release();
  }

  return {
    joined,
    isUp,
    publish,
    close,
    send(event, payload) {
      // Otherwise the client library would send each message as an HTTP request, 20 times a second.
      if (isUp()) void channel?.send({ type: "broadcast", event, payload });
    },
  };
}

/** Reports the number of clients on a channel without being one of them. Returns a function that stops it. */
export function watchPresence(name: string, onCount: (count: number) => void): () => void {
  const config = { private: true, presence: { key: `watch-${randomTag()}`, enabled: true } };
  const close = takeName(backend(), name, config, (channel) => {
    followPresence(channel, ({ size }) => onCount(size));
    channel.subscribe();
  });
  return () => void close();
}
