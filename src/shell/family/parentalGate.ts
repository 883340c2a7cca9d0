import { readText, writeText } from "../../core/storage";
import { createStore, useStore } from "../../core/store";
import { needsParentalGate } from "./ageGate";

/** What is guarded; the dialog shows the text "gate.<purpose>". */
export type GatePurpose = "link" | "settings";

export interface ParentalGateRequest {
  id: number;
  purpose: GatePurpose;
  resolve(allowed: boolean): void;
}

const pending = createStore<ParentalGateRequest | null>(null);
let lastId = 0;

/** Asks for a grown-up. Adults pass at once, unless the caller insists with `always`. */
export function requestParentalGate(purpose: GatePurpose, { always = false } = {}): Promise<boolean> {
  if (!always && !needsParentalGate()) return Promise.resolve(true);
  pending.get()?.resolve(false);
  return new Promise((resolve) => pending.set({ id: ++lastId, purpose, resolve }));
}

export function resolveParentalGate(allowed: boolean): void {
  const request = pending.get();
  pending.set(null);
  request?.resolve(allowed);
}

export const usePendingParentalGate = (): ParentalGateRequest | null => useStore(pending);

/** Opens a web page outside the game, when a grown-up agrees. */
export async function openGatedLink(url: string): Promise<boolean> {
  const allowed = await requestParentalGate("link");
  if (allowed) window.open(url, "_blank", "noopener,noreferrer");
  return allowed;
}

// ---------------------------------------------------------------- the question

export interface GateQuestion {
  a: number;
  b: number;
  answer: number;
}

/** A product that children can't guess. */
export function makeGateQuestion(random: () => number = Math.random): GateQuestion {
  const a = 12 + Math.floor(random() * 17);
  const b = 3 + Math.floor(random() * 7);
  return { a, b, answer: a * b };
}

const LOCK_KEY = "quillmoor.parentalGate.lockedUntil";
const LOCK_MS = 60_000;

/** Epoch ms until which nobody may answer; 0 without a lock. */
export function gateLockedUntil(): number {
  const end = Number(readText(LOCK_KEY)) || 0;
  // The device's clock ran ahead when it was stored: the minute begins anew.
  return end > Date.now() + LOCK_MS ? lockGate() : end;
}

/** Returns the end of the lock, in epoch ms. */
export function lockGate(): number {
  const end = Date.now() + LOCK_MS;
  writeText(LOCK_KEY, String(end));
  return end;
}
