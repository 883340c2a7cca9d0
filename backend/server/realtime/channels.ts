import { randomUUID } from "node:crypto";
import { SENDER_LIMITS } from "../../../src/core/senderLimits";
import { accountOf } from "../db";
import { isFull, newPurse, type Purse, spend } from "./budget";
import type { Broadcast } from "./frames";
import { deliver, dismiss, type Member, messageTo, send } from "./member";
import { isOwnKey, isWatcherKey } from "./rights";

/** The private channels: who is on them, and what they tell one another. */
export interface Channels {
  /** By topic. */
  members: Map<string, Set<Member>>;
  /** What an account may still pass on to others. A new connection must not bring a new allowance. */
  purses: Map<string | null, Purse>;
}

export function newChannels(): Channels {
  return { members: new Map(), purses: new Map() };
}

export function enter(channels: Channels, member: Member): void {
  channels.members.set(member.topic, (channels.members.get(member.topic) ?? new Set<Member>()).add(member));
}

/**
 * The oldest places of an account, as many as must go before it takes one more on this channel. Menus that only count
 * the players take none: a whole class may share an account, and guests may count them too.
 */
export function surplusPlaces(channels: Channels, { topic, caller, key }: Member): Member[] {
  const account = accountOf(caller);
  if (!account || isWatcherKey(key)) return [];
  const places = [...(channels.members.get(topic) ?? [])].filter(
    (member) => accountOf(member.caller) === account && !isWatcherKey(member.key),
  );
  return places.slice(0, Math.max(0, places.length + 1 - SENDER_LIMITS.places));
}

export function withdraw(channels: Channels, member: Member): void {
  const others = channels.members.get(member.topic);
  if (!others?.delete(member)) return;
  if (others.size === 0) channels.members.delete(member.topic);
  announce(channels, member, null, member.presence);
}

/** Never to the sender, and to nobody who only counts the players from a menu. Throws when it cannot be read. */
export function broadcast(channels: Channels, sender: Member, message: Broadcast): void {
  if (!sender.rights?.speaks || !charge(channels, sender, 1, message.size)) return;
  const frame = message.relayed();
  for (const member of channels.members.get(sender.topic) ?? []) {
    if (member !== sender && member.rights?.hears && !isWatcherKey(member.key)) deliver(member.peer, frame);
  }
}

/** Publishes a presence record, or with null takes it back. False when that is refused. */
export function appear(channels: Channels, member: Member, record: object | null): boolean {
  if (!member.rights?.appears) return false;
  const presence = record && { ...record, phx_ref: randomUUID() };
  if (presence) {
    if (!isOwnKey(member.key, member.caller, member.topic)) return false;
    if (JSON.stringify(record).length > SENDER_LIMITS.presenceLength) return false;
    // Others get it twice: when it comes and when it goes.
    const bytes =
      2 * Buffer.byteLength(messageTo(member, "presence_diff", presenceDiff(member, presence, null)));
    if (!charge(channels, member, SENDER_LIMITS.presenceMessages, bytes)) return false;
  }
  const old = member.presence;
  member.presence = presence;
  announce(channels, member, presence, old);
  return true;
}

export function presenceOn(channels: Channels, topic: string): object {
  const state: Record<string, { metas: object[] }> = {};
  for (const { key, presence } of channels.members.get(topic) ?? []) {
    if (!presence) continue;
    state[key] ??= { metas: [] };
    state[key].metas.push(presence);
  }
  return state;
}

export function forgetRestedSenders({ purses }: Channels): void {
  for (const [account, purse] of purses) if (isFull(purse)) purses.delete(account);
}

function announce(channels: Channels, member: Member, joined: object | null, left: object | null): void {
  if (!joined && !left) return;
  const diff = presenceDiff(member, joined, left);
  for (const other of channels.members.get(member.topic) ?? [])
    if (other.rights?.sees) send(other, "presence_diff", diff);
}

function presenceDiff({ key }: Member, joined: object | null, left: object | null): string {
  const part = (meta: object | null) => (meta ? { [key]: { metas: [meta] } } : {});
  return JSON.stringify({ joins: part(joined), leaves: part(left) });
}

function charge({ purses }: Channels, sender: Member, messages: number, bytes: number): boolean {
  const account = accountOf(sender.caller);
  const purse = purses.get(account) ?? newPurse(SENDER_LIMITS.accountMessages);
  purses.set(account, purse);
  const covered = spend(purse, messages, bytes);
  if (!covered) dismiss(sender.peer, "flood");
  return covered;
}
