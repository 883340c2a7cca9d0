import { randomUUID } from "node:crypto";
import { SENDER_LIMITS } from "../../../src/core/senderLimits";
import { accountOf } from "../db";
import { type Budget, isFull, newBudget, spend } from "./budget";
import { deliver, dismiss, type Member, send } from "./member";
import { isOwnKey, isWatcherKey } from "./rights";

/** The private channels: who is on them, and what they tell one another. */
export interface Channels {
  /** By topic. */
  members: Map<string, Set<Member>>;
  /** Bytes that an account may still pass on to others. A new connection must not bring a new allowance. */
  budgets: Map<string | null, Budget>;
}

export function newChannels(): Channels {
  return { members: new Map(), budgets: new Map() };
}

export function enter(channels: Channels, member: Member): void {
  channels.members.set(member.topic, (channels.members.get(member.topic) ?? new Set<Member>()).add(member));
}

export function withdraw(channels: Channels, member: Member): void {
  const others = channels.members.get(member.topic);
  if (!others?.delete(member)) return;
  if (others.size === 0) channels.members.delete(member.topic);
  announce(channels, member, null, member.presence);
}

/** Never to the sender, and to nobody who only counts the players from a menu. */
export function broadcast(channels: Channels, sender: Member, frame: Buffer): void {
  if (!sender.rights?.speaks || !charge(channels, sender, frame.length)) return;
  for (const member of channels.members.get(sender.topic) ?? []) {
    if (member !== sender && member.rights?.hears && !isWatcherKey(member.key)) deliver(member.peer, frame);
  }
}

/** Publishes a presence record, or with null takes it back. False when that is refused. */
export function appear(channels: Channels, member: Member, record: object | null): boolean {
  if (!member.rights?.appears) return false;
  if (record) {
    const { length } = JSON.stringify(record);
    if (!isOwnKey(member.key, member.caller, member.topic) || length > SENDER_LIMITS.presenceLength)
      return false;
    // Others get it twice: when it comes and when it goes.
    if (!charge(channels, member, 2 * length)) return false;
  }
  const old = member.presence;
  member.presence = record && { ...record, phx_ref: randomUUID() };
  announce(channels, member, member.presence, old);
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

export function forgetRestedSenders({ budgets }: Channels): void {
  for (const [account, budget] of budgets) if (isFull(budget)) budgets.delete(account);
}

function announce(channels: Channels, member: Member, joined: object | null, left: object | null): void {
  if (!joined && !left) return;
  const part = (meta: object | null) => (meta ? { [member.key]: { metas: [meta] } } : {});
  const diff = { joins: part(joined), leaves: part(left) };
  for (const other of channels.members.get(member.topic) ?? [])
    if (other.rights?.sees) send(other, "presence_diff", diff);
}

function charge({ budgets }: Channels, sender: Member, bytes: number): boolean {
  const account = accountOf(sender.caller);
  const budget = budgets.get(account) ?? newBudget(SENDER_LIMITS.bytes);
  budgets.set(account, budget);
  const covered = spend(budget, bytes);
  if (!covered) dismiss(sender.peer, "flood");
  return covered;
}
