import type { AuthChangeEvent, Session, SupabaseClient } from "@supabase/supabase-js";
import { setBackendClient } from "../../core/backend";
import { REFUSAL_CODE, Refusal } from "../../core/rpc";
import { testNewPage } from "./owed";

type Row = Record<string, unknown>;
type Answer = { data: unknown; error: { message: string; code?: string } | null };

/** One request that reached the backend. */
interface StandInCall {
  /** "select", "insert" or "update" on `profiles`, or the name of a procedure. */
  name: string;
  params: Row;
  /** Who was signed in when it arrived. */
  account: string | null;
}

/**
 * A small backend in memory for tests: a session, the rows of `profiles` with their feed, and procedures. A
 * procedure that throws answers with an error, or with a `Refusal`; one that returns a promise answers late.
 */
export interface BackendStandIn {
  rows: Map<string, Row>;
  procedures: Record<string, (params: Row, account: string | null) => unknown>;
  calls: StandInCall[];
  /** Topics of the open channels. */
  channels: Set<string>;
  /** While it is set, requests on `profiles` fail with it. */
  failure: Error | null;
  /** While it is set, the server refuses with this code to tell whose session it is. */
  userFault: string | null;
  /** While it is set, a write to `profiles` reaches its row only when this has ended. */
  beforeUpdate?(): Promise<void>;
  /** While it is set, a write to `profiles` is answered only when this has ended. */
  beforeAnswer?(): Promise<void>;
  /** Reports a session; for the account signed in already it stands for a fresh token. */
  signIn(id: string, user?: { email?: string; user_metadata?: Row }): void;
  signOut(): void;
  /** Changes a row and sends the event, with these columns and the id only. */
  change(id: string, columns: Row): void;
  /** Every open channel loses the line and finds it again. */
  reconnect(): void;
  /** The parameters of all calls of that name. */
  paramsOf(name: string): Row[];
}

/** Puts a fresh stand-in in the place of the backend client. */
export function useBackendStandIn(): BackendStandIn {
  testNewPage();
  let session: Session | null = null;
  const reports = new Set<(event: AuthChangeEvent, session: Session | null) => void>();
  const feeds = new Map<string, { id: string; send: (event: { new: Row }) => void }[]>();
  const statusReports = new Map<string, ((status: string) => void) | undefined>();

  const account = (): string | null => session?.user.id ?? null;

  async function answer(call: Omit<StandInCall, "account">, run: () => unknown): Promise<Answer> {
    // A request leaves after the work that made it.
    await Promise.resolve();
    standIn.calls.push({ ...call, account: account() });
    try {
      return { data: (await run()) ?? null, error: null };
    } catch (error) {
      const code = error instanceof Refusal ? REFUSAL_CODE : undefined;
      return { data: null, error: { message: (error as Error).message, code } };
    }
  }

  function report(event: AuthChangeEvent, next: Session | null): void {
    session = next;
    for (const each of reports) each(event, session);
  }

  /** The chain of calls that ends with one row. */
  function request(name: string, params: Row, run: (id: string) => Row | undefined) {
    let id = String(params.id ?? "");
    let wanted: string[] = [];
    const end = () =>
      answer({ name, params }, async () => {
        if (name === "update" && standIn.beforeUpdate) await standIn.beforeUpdate();
        if (standIn.failure) throw standIn.failure;
        const row = run(id);
        if (name === "update" && standIn.beforeAnswer) await standIn.beforeAnswer();
        return row && Object.fromEntries(Object.entries(row).filter(([column]) => wanted.includes(column)));
      });
    const chain = {
      select(columns: string) {
        wanted = columns.split(", ");
        return chain;
      },
      eq(_column: string, value: string) {
        id = value;
        return chain;
      },
      abortSignal: () => chain,
      maybeSingle: end,
      async single(): Promise<Answer> {
        const { data, error } = await end();
        return { data, error: error ?? (data ? null : { message: "no row" }) };
      },
    };
    return chain;
  }

  const standIn: BackendStandIn = {
    rows: new Map(),
    procedures: {},
    calls: [],
    channels: new Set(),
    failure: null,
    userFault: null,
    signIn: (id, user) => report("SIGNED_IN", { user: { id, ...user } } as unknown as Session),
    signOut: () => report("SIGNED_OUT", null),
    change(id, columns) {
      standIn.rows.set(id, { ...standIn.rows.get(id), ...columns });
      for (const feed of [...feeds.values()].flat()) {
        if (feed.id === id) feed.send({ new: { id, ...columns } });
      }
    },
    reconnect() {
      for (const topic of standIn.channels)
        for (const status of ["CHANNEL_ERROR", "SUBSCRIBED"]) statusReports.get(topic)?.(status);
    },
    paramsOf: (name) => standIn.calls.filter((call) => call.name === name).map(({ params }) => params),
  };

  setBackendClient({
    auth: {
      getSession: async () => ({ data: { session }, error: null }),
      getUser: async () => ({ error: standIn.userFault && { code: standIn.userFault } }),
      signOut: async () => standIn.signOut(),
      onAuthStateChange(listener: (event: AuthChangeEvent, session: Session | null) => void) {
        reports.add(listener);
        return { data: { subscription: { unsubscribe: () => reports.delete(listener) } } };
      },
    },
    from: () => ({
      select: (columns: string) => request("select", {}, (id) => standIn.rows.get(id)).select(columns),
      insert: (row: Row) =>
        request("insert", row, (id) => {
          if (standIn.rows.has(id)) throw new Error("duplicate key");
          standIn.rows.set(id, row);
          return row;
        }),
      update: (columns: Row) =>
        request("update", columns, (id) => {
          if (id !== account() || !standIn.rows.has(id)) return undefined;
          standIn.change(id, columns);
          return standIn.rows.get(id);
        }),
    }),
    rpc(name: string, params: Row = {}) {
      const call = answer({ name, params }, () => standIn.procedures[name]?.(params, account()));
      return Object.assign(call, { abortSignal: () => call });
    },
    channel(topic: string) {
      const own: { id: string; send: (event: { new: Row }) => void }[] = [];
      const channel = {
        topic,
        on(_type: string, { filter }: { filter: string }, send: (event: { new: Row }) => void) {
          own.push({ id: filter.replace("id=eq.", ""), send });
          return channel;
        },
        subscribe(onStatus?: (status: string) => void) {
          statusReports.set(topic, onStatus);
          feeds.set(topic, own);
          standIn.channels.add(topic);
          return channel;
        },
      };
      return channel;
    },
    async removeChannel({ topic }: { topic: string }) {
      feeds.delete(topic);
      standIn.channels.delete(topic);
      return "ok";
    },
  } as unknown as SupabaseClient);
  return standIn;
}
