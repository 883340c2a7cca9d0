/*
 * Runs the hosted sign-up handler without a network. The stubs for Deno and fetch must be in place
 * before the module is imported, since it reads its settings and hands over its handler while
 * loading. From then on signUp calls that handler, and the fetch stub answers from `users` and
 * `gate`, which the tests change between calls.
 */
import { beforeEach, expect, it, vi } from "vitest";

interface User {
  id: string;
  email: string;
  email_confirmed_at: string | null;
  app_metadata: { kid?: boolean };
}

/** The hosted service's side: its accounts and what its gate says. */
let users: User[];
let gate: string;
let handle: (request: Request) => Promise<Response>;

beforeEach(async () => {
  users = [];
  gate = "ok";
  // Without this, the import below would give the cached module from the second test on, and its
  // Deno.serve call wouldn't run again.
  vi.resetModules();
  vi.stubGlobal("Deno", {
    env: { get: (name: string) => (name === "SUPABASE_URL" ? "https://backend.example" : "key") },
    serve: (handler: typeof handle) => {
      handle = handler;
    },
  });
  vi.stubGlobal("fetch", async (address: string, { method, body }: { method: string; body?: string }) => {
    const path = address.replace("https://backend.example/", "");
    const sent = body ? JSON.parse(body) : {};
    const id = path.split("/").at(-1);
    // The two database functions are called by POST as well, so they must be answered before the
    // code that treats a POST as a new account.
    if (path.endsWith("kid_signup_gate")) return Response.json(gate);
    if (path.endsWith("kid_squatter"))
      return Response.json(
        users.find((user) => user.email === sent.p_email && !user.app_metadata.kid)?.id ?? null,
      );
    if (method === "GET") return Response.json(users.find((user) => user.id === id));
    if (method === "DELETE") users = users.filter((user) => user.id !== id);
    if (method !== "POST") return Response.json({});
    if (users.some((user) => user.email === sent.email))
      return Response.json({ error_code: "email_exists" }, { status: 422 });
    users.push({ id: `id${users.length}`, email_confirmed_at: "now", ...sent });
    return Response.json({});
  });
  await import("./kid-signup");
});

const signUp = async (username = "SunnyOtter4821") => {
  const body = JSON.stringify({ username, password: "pebble beach" });
  const answer = await handle(new Request("https://backend.example", { method: "POST", body }));
  return [answer.status, (await answer.json()).error];
};

it("makes a marked account once", async () => {
  expect(await signUp()).toEqual([200, undefined]);
  expect(users).toMatchObject([
    { email_confirm: true, app_metadata: { kid: true, username: "SunnyOtter4821" } },
  ]);
  expect(await signUp()).toEqual([409, "taken"]);
});

it("frees a name that an unconfirmed sign-up sits on, and no other", async () => {
  await signUp();
  // Without the kid mark the account is found as a squatter, but its confirmed address still
  // protects it.
  users[0].app_metadata = {};
  expect(await signUp()).toEqual([409, "taken"]);
  users[0].email_confirmed_at = null;
  expect(await signUp()).toEqual([200, undefined]);
  expect(users).toHaveLength(1);
});

it("passes the gate's refusals on", async () => {
  gate = "busy";
  expect(await signUp()).toEqual([503, "busy"]);
  gate = "rate_limited";
  expect(await signUp()).toEqual([429, "rate_limited"]);
});
