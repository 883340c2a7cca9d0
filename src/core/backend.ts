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

const ANSWER_LIMIT_MS = 30_000;

/** A server that never answers counts as out of reach, so that nobody waits for ever. */
const fetchInTime: typeof fetch = (resource, options) =>
  fetch(resource, { ...options, signal: options?.signal ?? AbortSignal.timeout(ANSWER_LIMIT_MS) });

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
    auth: { storage: sessionStore, storageKey: "quillmoor.auth" },
  });
  return client;
}

/** Whether players can sign in with their account of another service; the client itself can't tell. */
export async function acceptsProvider(provider: "google"): Promise<boolean> {
  const answer = await fetch(`${address()}/auth/v1/settings`, { headers: { apikey: publicKey() } });
  if (!answer.ok) throw new Error(`The sign-in settings answer ${answer.status}`);
  return (await answer.json()).external?.[provider] === true;
}

/** Lets tests put a client of their own in place; null makes the next call build the real one again. */
export function useBackendClient(standIn: SupabaseClient | null): void {
  client = standIn;
}
