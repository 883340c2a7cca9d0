import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import WebSocket from "ws";
import type { Query } from "./server/db";
import { startServer } from "./server/main";

/** A signed-in account with its profile. */
export interface Player {
  id: string;
  /** For requests and sockets made by hand. */
  token: string;
  client: SupabaseClient;
  /** Runs a procedure; fails with the server's message. */
  call<T = Record<string, unknown>>(name: string, params?: Record<string, unknown>): Promise<T>;
}

export interface TestBackend {
  url: string;
  /** SQL as the server itself, past all rights. */
  sql: Query;
  /** Signs a new player up. */
  player(name?: string): Promise<Player>;
  /** A client that is not signed in. */
  guest(): SupabaseClient;
  close(): Promise<void>;
}

/** A backend in memory. */
export async function startBackend(): Promise<TestBackend> {
  const server = await startServer();
  const clients: SupabaseClient[] = [];
  let count = 0;

  function guest(): SupabaseClient {
    const client = createClient(server.url, "local", {
      auth: { persistSession: false, autoRefreshToken: false },
      // Each from an address of its own, so that a crowd does not meet the limits of one.
      global: { headers: { "x-forwarded-for": `device-${clients.length}` } },
      realtime: { transport: WebSocket as never },
    });
    clients.push(client);
    return client;
  }

  return {
    url: server.url,
    sql: server.db.query,
    guest,
    async player(name = `Player ${++count}`) {
      const client = guest();
      const email = `${name.replace(/\W+/g, ".")}.${++count}@test.example`;
      const { data, error } = await client.auth.signUp({ email, password: "let me in" });
      if (error) throw error;
      const id = data.user!.id;
      const made = await client.from("profiles").insert({ id, username: name });
      if (made.error) throw new Error(made.error.message);
      return {
        id,
        token: data.session!.access_token,
        client,
        call: (procedure, params) => callAs(client, procedure, params),
      };
    },
    async close() {
      for (const client of clients) void client.realtime.disconnect();
      await server.close();
    },
  };
}

async function callAs<T>(client: SupabaseClient, name: string, params?: Record<string, unknown>): Promise<T> {
  const { data, error } = await client.rpc(name, params);
  if (error) throw new Error(error.message);
  return data as T;
}
