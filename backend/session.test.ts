/** The game's own client against the real server, with a device whose clock is wrong. */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import WebSocket from "ws";
import { backend as client, setBackendClient } from "../src/core/backend";
import { watchRows } from "../src/core/rowFeeds";
import { callRpc, Refusal } from "../src/core/rpc";
import { startBackend } from "./testing";

const SESSION_KEY = "quillmoor.auth";
const server = await startBackend();
vi.stubEnv("VITE_BACKEND_URL", server.url);
vi.stubGlobal("WebSocket", WebSocket);
/**
 * Outlives each test: the second one starts from the session that the first one stored.
 */
const device = new Map<string, string>();
vi.stubGlobal("localStorage", {
  getItem: (key: string) => device.get(key) ?? null,
  setItem: (key: string, text: string) => device.set(key, text),
  removeItem: (key: string) => device.delete(key),
});

const account = { email: "late@test.example", password: "let me in" };
const stored = () => JSON.parse(localStorage.getItem(SESSION_KEY)!);
const tokensSent: string[] = [];

beforeAll(() => setBackendClient(null));
afterAll(async () => {
  // The second test leaves Date ahead, so the third runs with that clock too.
  vi.useRealTimers();
  await client().auth.stopAutoRefresh();
  void client().realtime.disconnect();
  setBackendClient(null);
  await server.close();
});

test("a token's end is told by the device's clock, not by the server's", async () => {
  const { fetch } = globalThis;
  // Moves the server's end of the token 600 seconds ahead, as a device sees it whose clock is ten
  // minutes slow.
  vi.stubGlobal("fetch", async (...request: Parameters<typeof fetch>) => {
    const answer = await fetch(...request);
    const body = await answer.json();
    return Response.json({ ...body, expires_at: body.expires_at + 600 });
  });
  await client().auth.signUp(account);
  vi.stubGlobal("fetch", fetch);
  // Taken from the server's clock, this would be about 4200.
  expect(stored().expires_at - Date.now() / 1000).toBeLessThan(3601);
});

test("a token that is refused is renewed once, for all that wait and for the socket", async () => {
  const { fetch } = globalThis;
  const { user, ...session } = stored();
  await client().from("profiles").insert({ id: user.id, username: "Late" });
  const feed = vi.fn();
  const stop = watchRows("profile", [
    { table: "profiles", filter: `id=eq.${user.id}`, onChange: ({ new: row }) => feed(row) },
  ]);
  // A change made before the channel is joined might not reach the feed.
  await vi.waitFor(() => expect(client().getChannels()[0]?.state).toBe("joined"), 5000);

  // The client must believe in a token that the server refuses. Date jumps 3601 seconds, just past
  // the token's 3600, while the stored end moves 7200 further and so still lies about two hours
  // ahead.
  const late = { ...session, user, expires_at: session.expires_at + 7200 };
  localStorage.setItem(SESSION_KEY, JSON.stringify(late));
  // With Date alone faked, timeouts go on running as usual.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 3_601_000 });
  vi.stubGlobal("fetch", (...request: Parameters<typeof fetch>) => {
    if (String(request[0]).includes("grant_type=refresh_token")) tokensSent.push("renewal");
    return fetch(...request);
  });
  // Both leave with the same expired token, so both need the renewal.
  const credits = [5, 6].map((p_coins) =>
    client().rpc("credit_my_progress", { p_xp: 0, p_coins, p_request_id: crypto.randomUUID() }),
  );
  for (const { error } of await Promise.all(credits)) expect(error).toBeNull();
  expect(tokensSent).toEqual(["renewal"]);
  // The socket holds a token of its own, which must follow the stored one.
  expect(client().realtime.accessTokenValue).toBe(stored().access_token);
  // 250 coins at the start, and 5 and 6 from the two calls. The row also shows that the feed still
  // works after the renewal.
  await vi.waitFor(() => expect(feed).toHaveBeenCalledWith(expect.objectContaining({ coins: 261 })), 5000);
  stop();
});

test("a call that leaves before the sign-in is renewed is no refusal, so that pages repeat it", async () => {
  await client().auth.signOut({ scope: "local" });
  // The `never` leaves Error as the only type of `failure`.
  const failure = await callRpc<never>("credit_my_progress", { p_xp: 1, p_coins: 0 }).catch(
    (error: Error) => error,
  );
  expect(failure.message).toBe("not authenticated");
  expect(failure).not.toBeInstanceOf(Refusal);
});
