import { createClient, type SupabaseClient } from "@supabase/supabase-js";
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

/** A server that never answers counts as out of reach, so that nobody waits for ever. */
const fetchInTime: typeof fetch = (resource, options) =>
  fetch(resource, { ...options, signal: options?.signal ?? AbortSignal.timeout(ANSWER_LIMIT_MS) });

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
    global: { fetch: fetchInTime },
    auth: { storage: sessionStore, storageKey: SESSION_KEY },
    realtime: { reconnectAfterMs },
  });
  return client;
}

/** Ends the sign-in on this device, also when the server cannot be told. */
export async function endSession(): Promise<void> {
  const signOut = () => backend().auth.signOut({ scope: "local" });
  if (!(await signOut()).error) return;
  // The client keeps a session that the server did not end. Without one, it only tells its listeners.
  sessionStore.removeItem(SESSION_KEY);
  await signOut();
}

/** Whether players can sign in with their account of another service; the client itself can't tell. */
export async function acceptsProvider(provider: "google"): Promise<boolean> {
  const answer = await fetch(`${address()}/auth/v1/settings`, { headers: { apikey: publicKey() } });
  if (!answer.ok) throw new Error(`The sign-in settings answer ${answer.status}`);
  return (await answer.json()).external?.[provider] === true;
}

/** Lets tests put a client of their own in place; null makes the next call build the real one again. */
export function setBackendClient(standIn: SupabaseClient | null): void {
  client = standIn;
}
