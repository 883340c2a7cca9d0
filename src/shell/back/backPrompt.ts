import { exitApp } from "../../core/phone";
import { createStore, useStore } from "../../core/store";

/** "Leave the match?" or "Exit the game?", waiting for the player. */
export interface BackPrompt {
  id: number;
  kind: "leave" | "exit";
  onLeave?(): void;
  onStay?(): void;
  /** The match was paused for the question. */
  paused?: boolean;
  /** The match runs on behind the question. */
  live?: boolean;
}

const pending = createStore<BackPrompt | null>(null);
let lastId = 0;

/** Asks, unless another question is open. Returns the prompt's id, or null when it was refused. */
export function openBackPrompt(prompt: Omit<BackPrompt, "id">): number | null {
  if (pending.get()) return null;
  const id = ++lastId;
  pending.set({ ...prompt, id });
  return id;
}

export function resolveBackPrompt(leave: boolean): void {
  const prompt = pending.get();
  if (!prompt) return;
  pending.set(null);
  if (prompt.kind === "leave") (leave ? prompt.onLeave : prompt.onStay)?.();
  else if (leave) void exitApp();
}

/** Takes the question away unanswered, when whoever asked is gone. */
export function dismissBackPrompt(id: number): void {
  if (pending.get()?.id === id) pending.set(null);
}

export function useBackPrompt(): BackPrompt | null {
  return useStore(pending);
}
