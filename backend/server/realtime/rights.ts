import { accountOf, type Claims, type Database } from "../db";

export const TOPIC_PREFIX = "realtime:";

export interface Rights {
  hears: boolean;
  speaks: boolean;
  sees: boolean;
  appears: boolean;
}

/** What the caller may do on each of these private channels. */
export function rightsOn(db: Database, caller: Claims, topics: string[]): Promise<Rights[]> {
  return db.as<Rights>(
    caller,
    `select private.channel_allowed(topic, 'broadcast', false) as hears,
      private.channel_allowed(topic, 'broadcast', true) as speaks,
      private.channel_allowed(topic, 'presence', false) as sees,
      private.channel_allowed(topic, 'presence', true) as appears
    from unnest($1::text[]) with ordinality as asked(topic, place) order by place`,
    [topics.map((topic) => topic.slice(TOPIC_PREFIX.length))],
  );
}

export function sameRights(a: Rights, b: Rights): boolean {
  return a.hears === b.hears && a.speaks === b.speaks && a.sees === b.sees && a.appears === b.appears;
}

/** The key of a menu that only counts a world's players. */
export function isWatcherKey(key: string): boolean {
  return /^watch-[\w.-]*$/.test(key);
}

/**
 * A key under which the caller may appear: "u:" and the account id, or the bare id on a monster channel.
 * Clients keep keys as names in a plain record, where "constructor" would break the list for everybody.
 */
export function isOwnKey(key: string, caller: Claims, topic: string): boolean {
  const account = accountOf(caller);
  return account !== null && (key === `u:${account}` || (key === account && topic.endsWith("-m")));
}
