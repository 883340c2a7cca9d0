import { setImmediate } from "node:timers/promises";
import { accountOf, type Database } from "../db";
import { logError } from "../http";
import type { FeedWish } from "./frames";
import { type Member, send } from "./member";

/** So many members hear of a change in one go; then come the messages that matches have sent meanwhile. */
const AT_ONCE = 100;

/** One wish of a client to hear of a table's changes. */
interface Feed {
  /** Named in every change sent for it. */
  id: number;
  member: Member;
  table: string;
  /** INSERT, UPDATE, DELETE or "*". */
  event: string;
  /** Only rows with this value. */
  filter: { column: string; value: string } | null;
}

interface Change {
  table: string;
  type: "INSERT" | "UPDATE" | "DELETE";
  key: Record<string, unknown>;
  at: string;
}

/** What the client library needs to read the values of a table. */
type Columns = { name: string; type: string }[];

export interface RowFeeds {
  /** The ids of the new feeds; null, and none is opened, when a table has no feed or a filter is not understood. */
  follow(member: Member, wishes: FeedWish[]): number[] | null;
  end(member: Member): void;
  /** Ends when all changes until now have been told. */
  told(): Promise<void>;
}

/** Tells clients of the row changes they may see, in the order in which these happened. */
export async function rowFeeds(db: Database): Promise<RowFeeds> {
  const tables = await db.query<{ name: string; columns: Columns }>("select * from server.watch_tables()");
  const columnsOf = new Map(tables.map((table) => [table.name, table.columns]));
  const followed = new Map(tables.map((table) => [table.name, new Set<Feed>()]));
  const feedsOf = new WeakMap<Member, Feed[]>();
  let count = 0;
  let last: Promise<void> = Promise.resolve();

  await db.listen("row_changes", (text) => {
    const change: Change = JSON.parse(text);
    const heard = [...followed.get(change.table)!].filter((feed) => hears(feed, change));
    if (heard.length === 0) return;
    last = last.then(() => tell(change, heard)).catch(logError);
  });

  async function tell(change: Change, heard: Feed[]): Promise<void> {
    if (!heard.some((feed) => followed.get(change.table)!.has(feed))) return; // all have left meanwhile
    if (change.type === "DELETE") return pass(change, heard, null);
    const users = new Set(heard.map(({ member }) => accountOf(member.caller)));
    const [row] = await db.query<{
      present: Record<string, unknown> | null;
      readers: string[];
      open: boolean;
    }>(
      `select * from server.readers($1, $2::text::jsonb,
        array(select jsonb_array_elements_text($3::text::jsonb))::uuid[])`,
      [change.table, JSON.stringify(change.key), JSON.stringify([...users])],
    );
    const { present } = row;
    if (!present) return; // gone again; its delete comes next
    const readers = new Set<string | null>(row.open ? [...row.readers, null] : row.readers);
    const reached = heard.filter(
      ({ member, filter }) =>
        readers.has(accountOf(member.caller)) && (!filter || String(present[filter.column]) === filter.value),
    );
    await pass(change, reached, present);
  }

  async function pass(
    { table, type, key, at }: Change,
    reached: Feed[],
    present: object | null,
  ): Promise<void> {
    const byMember = new Map<Member, Feed[]>();
    for (const feed of reached) byMember.set(feed.member, [...(byMember.get(feed.member) ?? []), feed]);
    const columns = columnsOf.get(table)!;
    const head = { schema: "public", table, commit_timestamp: at, type, columns, errors: null };
    const rows = { record: present ?? {}, old_record: type === "INSERT" ? {} : key };
    const data = JSON.stringify({ ...head, ...rows });
    let sent = 0;
    for (const [member, feeds] of byMember) {
      const ids = feeds.filter((feed) => followed.get(table)!.has(feed)).map(({ id }) => id);
      if (ids.length === 0) continue; // ended since the change
      send(member, "postgres_changes", `{"ids":${JSON.stringify(ids)},"data":${data}}`);
      if (++sent % AT_ONCE === 0) await setImmediate();
    }
  }

  function feedFor(member: Member, { schema, table, event, filter }: FeedWish): Feed | null {
    const columns = schema === "public" ? columnsOf.get(table) : undefined;
    const [, column, value] = /^(\w+)=eq\.(.*)$/s.exec(filter ?? "") ?? [];
    if (!columns || (filter && !columns.some(({ name }) => name === column))) return null;
    return {
      id: ++count,
      member,
      table,
      event: event.toUpperCase(),
      filter: filter ? { column, value } : null,
    };
  }

  return {
    follow(member, wishes) {
      const feeds = wishes.map((wish) => feedFor(member, wish));
      if (!feeds.every((feed) => feed !== null)) return null;
      feedsOf.set(member, feeds);
      for (const feed of feeds) followed.get(feed.table)!.add(feed);
      return feeds.map(({ id }) => id);
    },
    end(member) {
      for (const feed of feedsOf.get(member) ?? []) followed.get(feed.table)!.delete(feed);
    },
    told: () => last,
  };
}

/** Deletes pass every filter: like the hosted service's, they carry the key alone. */
function hears({ event, filter }: Feed, { type, key }: Change): boolean {
  if (event !== "*" && event !== type) return false;
  return (
    type === "DELETE" || !filter || !(filter.column in key) || String(key[filter.column]) === filter.value
  );
}
