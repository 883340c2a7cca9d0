/** The requests of the backend client, answered by the stand-in server over the client's connection. */
import type { SupabaseClient } from "@supabase/supabase-js";
import { REFUSAL_CODE } from "../../core/rpc";
import type { LinkStandIn } from "./realtimeStandIn";

type Row = Record<string, unknown>;
type Answer = { data: unknown; error: { message: string; code?: string } | null };

/** A server of a lab. */
export interface ServerStandIn {
  tables: Record<string, object[]>;
  /** Answers a call of a procedure, or fails with the server's message. */
  call(userId: string, name: string, params: Row): unknown;
}

const LOST: Answer = { data: null, error: { message: "Failed to fetch" } };

/** What `backend()` gives to the pages of an account. */
export function backendOver(link: LinkStandIn, server: ServerStandIn, userId: string): SupabaseClient {
  const request = async (work: () => unknown): Promise<Answer> => {
    const answer = await link.request<Answer>(() => {
      try {
        // As JSON, so that no page holds the server's own rows.
        return { data: JSON.parse(JSON.stringify(work() ?? null)), error: null };
      } catch (error) {
        return { data: null, error: { message: (error as Error).message, code: REFUSAL_CODE } };
      }
    });
    return answer ?? LOST;
  };
  const client = {
    ...link.client,
    auth: { getSession: async () => ({ data: { session: { user: { id: userId } } }, error: null }) },
    rpc(name: string, params: Row = {}) {
      const call = request(() => server.call(userId, name, params));
      return Object.assign(call, { abortSignal: () => call });
    },
    from: (name: string) => new TableQuery(server, name, request),
  };
  return client as unknown as SupabaseClient;
}

/** Reads, changes or deletes the rows that match. They keep the order in which they were seated. */
class TableQuery {
  private readonly filters: [column: string, value: unknown][] = [];
  private work = (rows: Row[]): unknown => rows;

  constructor(
    private readonly server: ServerStandIn,
    private readonly table: string,
    private readonly request: (work: () => unknown) => Promise<Answer>,
  ) {}

  select = (): this => this;
  order = (): this => this;
  abortSignal = (): this => this;

  eq(column: string, value: unknown): this {
    this.filters.push([column, value]);
    return this;
  }

  update(columns: Row): this {
    this.work = (rows) => rows.map((row) => Object.assign(row, columns));
    return this;
  }

  delete(): this {
    this.work = (rows) => {
      const table = this.server.tables[this.table];
      for (const row of rows) table.splice(table.indexOf(row), 1);
    };
    return this;
  }

  async maybeSingle(): Promise<Answer> {
    const { data, error } = await this.run();
    return { data: (data as Row[] | null)?.[0] ?? null, error };
  }

  // biome-ignore lint/suspicious/noThenProperty: the client library's queries are awaited as they are
  then<T>(onEnd: (answer: Answer) => T, onFailure?: (error: unknown) => T): Promise<T> {
    return this.run().then(onEnd, onFailure);
  }

  private run(): Promise<Answer> {
    return this.request(() => {
      const rows = this.server.tables[this.table] as Row[];
      return this.work(rows.filter((row) => this.filters.every(([column, value]) => row[column] === value)));
    });
  }
}
