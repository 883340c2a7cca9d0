/** The realtime service and its client library in memory, with a separate connection for each client. */
import type { SupabaseClient } from "@supabase/supabase-js";
import { SENDER_LIMITS } from "../../core/senderLimits";
import type { PresenceDiff, PresenceList } from "../presence";
import type { LabClock } from "./labClock";

/** As on the server: a connection that sends more is closed. */
const RATE = SENDER_LIMITS.messages;

export interface Broadcast {
  at: number;
  /** The sender's presence key. */
  from: string;
  event: string;
  /** JSON. */
  text: string;
}

export class RelayStandIn {
  /** Milliseconds from client to client, and how far one message may differ from it. */
  delay = Number(process.env.LAB_DELAY ?? 80);
  jitter = 40;
  /** Share of the deliveries of broadcasts that is lost. */
  loss = 0;
  /** Loses the deliveries for which it returns true. */
  drops: (broadcast: Broadcast, to: string) => boolean = () => false;
  /** Every broadcast that reached the server. */
  readonly log: Broadcast[] = [];
  readonly joined = new Set<ChannelStandIn>();
  private records = 0;

  constructor(readonly clock: LabClock) {}

  peersOf({ topic }: ChannelStandIn): ChannelStandIn[] {
    return [...this.joined].filter((channel) => channel.topic === topic);
  }

  broadcast(sender: ChannelStandIn, event: string, text: string): void {
    const broadcast = { at: this.clock.now, from: sender.key, event, text };
    this.log.push(broadcast);
    for (const peer of this.peersOf(sender)) {
      if (peer === sender || peer.socket.isMuted || Math.random() < this.loss) continue;
      if (this.drops(broadcast, peer.key)) continue;
      peer.socket.down(() => peer.emit(`broadcast ${event}`, { payload: JSON.parse(text) }));
    }
  }

  join(channel: ChannelStandIn): void {
    this.joined.add(channel);
    const state: PresenceList = {};
    for (const { key, record } of this.peersOf(channel))
      if (record) (state[key] ??= { metas: [] }).metas.push(record);
    channel.socket.down(() => {
      channel.report("SUBSCRIBED");
      channel.emit("presence_state", state);
    });
  }

  /** Replaces the channel's presence record, or withdraws it with null. */
  publish(channel: ChannelStandIn, record: object | null): void {
    const listed = (): PresenceList => (channel.record ? { [channel.key]: { metas: [channel.record] } } : {});
    const leaves = listed();
    channel.record = record && { ...record, phx_ref: String(++this.records) };
    const diff: PresenceDiff = { joins: listed(), leaves };
    for (const peer of this.peersOf(channel)) peer.socket.down(() => peer.emit("presence_diff", diff));
  }

  remove(channel: ChannelStandIn): void {
    if (this.joined.delete(channel) && channel.record) this.publish(channel, null);
  }
}

/** One client's connection. Each direction keeps its order. */
export class LinkStandIn {
  /** Times that the server closed it for sending too much. */
  floods = 0;
  /** Runs the client's handlers for everything that arrives. */
  enter: (run: () => void) => void = (run) => run();
  private readonly channels = new Map<string, ChannelStandIn>();
  private mutedUntil = 0;
  private asleepUntil = 0;
  private closedUntil = 0;
  private offlineUntil = 0;
  private lastUp = 0;
  private lastDown = 0;
  private allowance: { left: number; at: number } = { left: RATE.burst, at: 0 };

  constructor(readonly relay: RelayStandIn) {}

  /** What `backend()` gives on this client. */
  readonly client = {
    realtime: { setAuth: async () => {}, sendHeartbeat() {} },
    channel: (topic: string, { config }: { config: { presence?: { key: string } } }) => {
      if (this.channels.has(topic)) throw new Error(`The channel ${topic} is still open`);
      const channel = new ChannelStandIn(this, topic, config.presence?.key ?? "");
      this.channels.set(topic, channel);
      return channel;
    },
    removeChannel: async (channel: ChannelStandIn) => {
      channel.state = "closed";
      this.up(() => this.relay.remove(channel));
      await null;
      this.channels.delete(channel.topic);
    },
  } as unknown as SupabaseClient;

  get openChannels(): number {
    return this.channels.size;
  }

  get isMuted(): boolean {
    return this.now < this.mutedUntil;
  }

  get isAsleep(): boolean {
    return this.now < this.asleepUntil;
  }

  isConnected(): boolean {
    return this.now >= this.closedUntil;
  }

  /** The connection looks sound, but broadcasts vanish in both directions and all else waits. */
  mute(seconds: number): void {
    this.mutedUntil = this.now + seconds * 1000;
  }

  /** The device draws no frames, and what is sent to it waits. */
  sleep(seconds: number): void {
    this.asleepUntil = Math.max(this.asleepUntil, this.now + seconds * 1000);
  }

  /** The socket closes, as both ends notice at once, and can't be opened for a while. */
  close(seconds = Infinity): void {
    this.closedUntil = this.now + seconds * 1000;
    for (const channel of this.channels.values()) {
      channel.report("CHANNEL_ERROR");
      this.up(() => this.relay.remove(channel));
    }
  }

  /** The device has no network at all: requests fail as well. */
  cutOff(seconds: number): void {
    this.offlineUntil = this.now + seconds * 1000;
    this.close(seconds);
  }

  /** A request outside the socket. Null when it failed, although the server may have received it. */
  request<T>(answer: () => T): Promise<T | null> {
    const { clock } = this.relay;
    const isOffline = () => this.now < this.offlineUntil;
    return new Promise((resolve) => {
      const end = (found: T | null) => this.enter(() => resolve(found));
      if (isOffline()) return void clock.at(this.arrival(0), () => end(null));
      clock.at(this.arrival(this.mutedUntil), () => {
        const found = answer();
        const arrival = Math.max(this.arrival(this.mutedUntil), this.asleepUntil);
        clock.at(arrival, () => end(isOffline() ? null : found));
      });
    });
  }

  up(arrive: () => void): void {
    this.lastUp = Math.max(this.lastUp, this.arrival(this.mutedUntil));
    this.relay.clock.at(this.lastUp, arrive);
  }

  down(arrive: () => void): void {
    this.lastDown = Math.max(this.lastDown, this.arrival(this.mutedUntil), this.asleepUntil);
    this.relay.clock.at(this.lastDown, arrive);
  }

  /** Counts a message; false when it was one too many. */
  spend(): boolean {
    const { left, at } = this.allowance;
    const grown = Math.min(RATE.burst, left + ((this.now - at) / 1000) * RATE.perSecond);
    this.allowance = { left: grown - 1, at: this.now };
    if (grown >= 1) return true;
    this.floods++;
    this.close(1);
    return false;
  }

  private get now(): number {
    return this.relay.clock.now;
  }

  /** The delay to or from the server is half of that between two clients. */
  private arrival(notBefore: number): number {
    const { delay, jitter } = this.relay;
    return Math.max(this.now, notBefore) + (delay + (2 * Math.random() - 1) * jitter) / 2;
  }
}

class ChannelStandIn {
  state: "closed" | "joining" | "joined" | "errored" = "closed";
  /** The presence record that the server holds. */
  record: { phx_ref: string } | null = null;
  private readonly listeners = new Map<string, (message: unknown) => void>();
  private onStatus: (status: string) => void = () => {};

  constructor(
    readonly socket: LinkStandIn,
    readonly topic: string,
    readonly key: string,
  ) {}

  on(type: string, { event }: { event?: string }, listener: (message: unknown) => void): this {
    this.listeners.set(event ? `${type} ${event}` : type, listener);
    return this;
  }

  emit(name: string, message?: unknown): void {
    if (this.state === "joined") this.socket.enter(() => this.listeners.get(name)?.(message));
  }

  report(status: "SUBSCRIBED" | "CHANNEL_ERROR"): void {
    if (this.state === "closed" || this.state === "errored") return;
    this.state = status === "SUBSCRIBED" ? "joined" : "errored";
    this.socket.enter(() => this.onStatus(status));
  }

  subscribe(onStatus = this.onStatus): this {
    const { socket } = this;
    this.onStatus = onStatus;
    this.state = "joining";
    socket.up(() => {
      if (!socket.isConnected()) return this.report("CHANNEL_ERROR");
      socket.relay.join(this);
    });
    return this;
  }

  async track(record: object): Promise<void> {
    this.socket.up(() => this.socket.relay.publish(this, record));
  }

  async send({ event, payload }: { event: string; payload: unknown }): Promise<void> {
    const { socket } = this;
    const text = JSON.stringify(payload);
    if (!socket.isMuted && socket.spend()) socket.up(() => socket.relay.broadcast(this, event, text));
  }
}
