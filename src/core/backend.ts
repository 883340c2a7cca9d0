import { createClient, type SupabaseClient } from "@supabase/supabase-js";
import { waitAtMost } from "./patience";
import { readText, removeText, writeText } from "./storage";

/** Keeps the sign-in on the device, or in memory for this visit where the device refuses it. */
const refused = new Map<string, string>();
const sessionStore = {
  getItem: (key: string): string | null => refused.get(key) ?? readText(key),
  setItem(key: string, text: string): void {
    if (writeText(key, text)) refused.delete(key);
    else refused.set(key, text);
  },
  removeItem(key: string): void {
    refused.delete(key);
    removeText(key);
  },
};

const SESSION_KEY = "quillmoor.auth";
const ANSWER_LIMIT_MS = 30_000;
/** How long a player who signs out waits for the server to hear of it. */
const GOODBYE_MS = 1000;

/** A server that never answers counts as out of reach, so that nobody waits for ever. */
const fetchInTime: typeof fetch = (resource, options) =>
  fetch(resource, { ...options, signal: options?.signal ?? AbortSignal.timeout(ANSWER_LIMIT_MS) });

/**
 * Takes the time at which a session ends out of the answer. It is by the server's clock, and the client library would
 * compare it with the device's. Without it, the library counts the session's length from now.
 */
async function withoutEnd(answer: Response): Promise<Response> {
  if (!answer.ok) return answer;
  const { expires_at: _end, ...session } = await answer.json();
  return Response.json(session);
}

/**
 * The client library deletes a sign-in whose renewal is refused, and a child without the password has then lost the
 * account. A server with too much to do has refused nothing, nor has a network that answers with a page of its own.
 * Both count as a server out of reach, which the library asks again.
 */
function orOutOfReach(answer: Response): Response {
  const isRefusal = answer.status !== 429 && answer.headers.get("Content-Type")?.includes("json");
  return answer.ok || isRefusal ? answer : new Response(null, { status: 503 });
}

/** The token that the server refused last, and the new one. Requests that are refused together share one renewal. */
let renewal: { refused: string; token: Promise<string | null> } | null = null;

async function renew(refused: string): Promise<string | null> {
  const { auth } = backend();
  const { data } = await auth.getSession();
  // Another account may have signed in meanwhile.
  if (`Bearer ${data.session?.access_token}` !== refused) return null;
  const renewed = await auth.refreshSession();
  return renewed.data.session ? `Bearer ${renewed.data.session.access_token}` : null;
}

/**
 * Where the device's clock was set back, the server refuses a token before the client would renew it. It is renewed
 * then, for the socket too, and the request sent once more.
 */
const fetchSignedIn: typeof fetch = async (resource, options) => {
  const answer = await fetchInTime(resource, options);
  const [, call, grant] = /\/auth\/v1\/(\w+)(?:\?grant_type=(\w+))?/.exec(String(resource)) ?? [];
  if (grant === "refresh_token") return withoutEnd(orOutOfReach(answer));
  if (call) return call === "token" || call === "signup" ? withoutEnd(answer) : answer;
  const headers = new Headers(options?.headers);
  const refused = headers.get("Authorization");
  if (answer.status !== 401 || !refused) return answer;
  if (renewal?.refused !== refused) renewal = { refused, token: renew(refused).catch(() => null) };
  const own = renewal;
  const token = await own.token;
  if (!token) {
    if (renewal === own) renewal = null;
    return answer;
  }
  headers.set("Authorization", token);
  return fetchInTime(resource, { ...options, headers });
};

/** A match is over in the ten seconds that the client would pause between tries to get its socket back. */
const reconnectAfterMs = (tries: number): number => (tries <= 20 ? 1000 : 5000);

let client: SupabaseClient | null = null;

const address = (): string => import.meta.env.VITE_BACKEND_URL || globalThis.location.origin;
const publicKey = (): string => import.meta.env.VITE_BACKEND_KEY || "local";

/**
 * The app's one backend client, made at the first call. Builds for a hosted backend carry its address and
 * publishable key; without an address, the server that served the page is the backend.
 */
export function backend(): SupabaseClient {
  client ??= createClient(address(), publicKey(), {
    global: { fetch: fetchSignedIn },
    auth: { storage: sessionStore, storageKey: SESSION_KEY },
    realtime: { reconnectAfterMs },
  });
  return client;
}

/** Tells the server, which may be out of reach, and ends the sign-in on this device in any case. */
export async function endSession(): Promise<void> {
  const { auth } = backend();
  const token = /"access_token":"([^"]+)"/.exec(sessionStore.getItem(SESSION_KEY) ?? "")?.[1];
  if (token) await waitAtMost(GOODBYE_MS, auth.admin.signOut(token, "local")).catch(() => {});
  sessionStore.removeItem(SESSION_KEY);
  // Without a stored session the client only tells its listeners.
  await auth.signOut({ scope: "local" });
}

/** Whether players can sign in with their account of another service; the client itself can't tell. */
export async function acceptsProvider(provider: "google"): Promise<boolean> {
  const answer = await fetchInTime(`${address()}/auth/v1/settings`, { headers: { apikey: publicKey() } });
  if (!answer.ok) throw new Error(`The sign-in settings answer ${answer.status}`);
  return (await answer.json()).external?.[provider] === true;
}

/** Lets tests put a client of their own in place; null makes the next call build the real one again. */
export function setBackendClient(standIn: SupabaseClient | null): void {
  client = standIn;
}
