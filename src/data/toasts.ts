import { createStore } from "../core/store";

export interface Toast {
  id: number;
  /** Translated already. */
  text: string;
  /** Of the text and its glow, #rrggbb. */
  color?: string;
  /** Emoji before the text. */
  icon?: string;
  priority: "low" | "medium";
  /** A new notice replaces the older one with the same key. */
  key?: string;
  /** When it is gone, in epoch milliseconds. */
  expires: number;
}

export type Notice = Omit<Toast, "id" | "priority" | "expires"> & Partial<Pick<Toast, "priority">>;

const MAX_TOASTS = 3;
/** Milliseconds that a notice stays. */
const LIFE = { low: 1500, medium: 2200 };

const toasts = createStore<readonly Toast[]>([]);
let lastId = 0;

export function pushToast(notice: Notice): void {
  const priority = notice.priority ?? "low";
  const toast = { ...notice, id: ++lastId, priority, expires: Date.now() + LIFE[priority] };
  const others = toasts.get().filter(({ key }) => !toast.key || key !== toast.key);
  toasts.set([...others, toast].slice(-MAX_TOASTS));
}

export function clearToasts(): void {
  if (toasts.get().length > 0) toasts.set([]);
}

/** Calls the listener after every change, until the returned function is called. */
export function subscribeToasts(listener: () => void): () => void {
  return toasts.subscribe(() => listener());
}

/** Oldest first; the same list until the next change. */
export function getToasts(): readonly Toast[] {
  return toasts.get();
}

/** Drops what has expired. */
export function pruneToasts(): void {
  const now = Date.now();
  const left = toasts.get().filter(({ expires }) => expires > now);
  if (left.length < toasts.get().length) toasts.set(left);
}
