import { SENDER_LIMITS } from "../../../src/core/senderLimits";
import type { Auth } from "../auth";
import { accountOf, type Claims, type Database, NOBODY } from "../db";
import type { Turns } from "../turns";
import { type Channels, enter, presenceOn, surplusPlaces, withdraw } from "./channels";
import type { Envelope, Join } from "./frames";
import { type Member, type Peer, reply, send } from "./member";
import { isOwnKey, isWatcherKey, type Rights, rightsOn, sameRights, TOPIC_PREFIX } from "./rights";
import type { RowFeeds } from "./rowFeeds";

/** All that joining and leaving touches. */
export interface Relay {
  db: Database;
  auth: Auth;
  turns: Turns;
  channels: Channels;
  feeds: RowFeeds;
}

const TOPIC = new RegExp(`^${TOPIC_PREFIX}[ -~]+$`);

export async function join(relay: Relay, peer: Peer, wish: Envelope & Join): Promise<void> {
  const { topic, joinRef, isPrivate, key } = wish;
  const refuse = (reason: string) => reply(peer, wish, "error", { reason });
  const old = peer.members.get(topic);
  if (old) leave(relay, old);
  const caller = callerIn(relay, peer, wish.token);
  if (!caller) return refuse("This sign-in has expired.");
  if (!TOPIC.test(topic) || peer.members.size >= SENDER_LIMITS.channels) return refuse("No such channel.");
  if (key && !isWatcherKey(key) && !isOwnKey(key, caller, topic))
    return refuse("This presence is not yours.");
  const feeds = wish.feeds.length;
  const followed = [...peer.members.values()].reduce((sum, member) => sum + member.feeds, 0);
  if (followed + feeds > SENDER_LIMITS.rowFeeds) return refuse("Too many rows are followed.");

  const member: Member = {
    peer,
    topic,
    joinRef,
    caller,
    isPrivate,
    rights: null,
    key,
    presence: null,
    feeds,
  };
  // In place before the rights are known, so that a leave in the meantime finds it.
  peer.members.set(topic, member);
  const turnAway = (reason: string) => {
    leave(relay, member);
    refuse(reason);
  };
  if (isPrivate) {
    const [rights] = await askRights(relay, [member]).catch(() => [null]);
    if (!isJoined(member)) return;
    if (!rights) return turnAway("The server is busy.");
    if (!rights.hears && !rights.sees) return turnAway("You may not join this channel.");
    member.rights = rights;
    for (const old of surplusPlaces(relay.channels, member)) expel(relay, old);
    enter(relay.channels, member);
  }
  const ids = relay.feeds.follow(member, wish.feeds);
  if (!ids) return turnAway("These rows cannot be followed.");
  reply(peer, wish, "ok", { postgres_changes: wish.feeds.map((feed, i) => ({ ...feed, id: ids[i] })) });
  if (member.rights?.sees && wish.wantsPresence)
    send(member, "presence_state", JSON.stringify(presenceOn(relay.channels, topic)));
}

export function leave(relay: Relay, member: Member): void {
  if (isJoined(member)) member.peer.members.delete(member.topic);
  relay.feeds.end(member);
  withdraw(relay.channels, member);
}

/** The client library joins again by itself, with the token it has then. */
export function expel(relay: Relay, member: Member): void {
  leave(relay, member);
  send(member, "phx_error", "{}");
}

/** Takes a member's new token. Rights and presence key belong to one account, so another must join anew. */
export async function renew(relay: Relay, member: Member, token: string): Promise<void> {
  const caller = callerIn(relay, member.peer, token);
  if (!caller || (member.isPrivate && accountOf(caller) !== accountOf(member.caller)))
    return expel(relay, member);
  member.caller = caller;
  if (member.rights) await review(relay, [member]);
}

/**
 * Asks again for everybody who is signed in; one account after the other, and for as many places as one connection may
 * have, so that players' calls pass between.
 */
export async function reviewAll(relay: Relay): Promise<void> {
  const byAccount = new Map<string, Member[]>();
  for (const members of relay.channels.members.values()) {
    for (const member of members) {
      const account = accountOf(member.caller);
      if (!account) continue;
      if (!byAccount.has(account)) byAccount.set(account, []);
      byAccount.get(account)!.push(member);
    }
  }
  for (const members of byAccount.values()) {
    for (let first = 0; first < members.length; first += SENDER_LIMITS.channels)
      await review(relay, members.slice(first, first + SENDER_LIMITS.channels));
  }
}

/** Expels those members of one account whose rights have changed, or who keep the question from being asked. */
async function review(relay: Relay, members: Member[]): Promise<void> {
  const answers = await askRights(relay, members).catch(() => null);
  members.forEach((member, i) => {
    if (isJoined(member) && !(answers && sameRights(answers[i], member.rights!))) expel(relay, member);
  });
}

function askRights({ db, turns }: Relay, members: Member[]): Promise<Rights[]> {
  const [{ caller, peer }] = members;
  const topics = members.map(({ topic }) => topic);
  return turns.take(accountOf(caller) ?? peer.address, () => rightsOn(db, caller, topics));
}

function isJoined(member: Member): boolean {
  return member.peer.members.get(member.topic) === member;
}

function callerIn({ auth }: Relay, peer: Peer, token: string): Claims | null {
  return !token || token === peer.key ? NOBODY : auth.callerOf(token);
}
