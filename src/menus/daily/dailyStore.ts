import { useEffect } from "react";
import { waitAtMost } from "../../core/patience";
import { callUntilAnswered } from "../../core/rpc";
import { createStore, type Store, useStore } from "../../core/store";

/** What the server last said about one account. */
export interface DailyRecord<T> {
  uid: string | null;
  data: T | null;
  /** The last request failed; older data stays. */
  failed: boolean;
}

/** One record for the whole app run, shared by a top-bar button and its panel. It follows the account. */
export interface DailyStore<T> {
  record: Store<DailyRecord<T>>;
  load(): Promise<T>;
  /** Epoch milliseconds until which nobody needs to ask again. */
  freshUntil: number;
  /** Counts requests, claims and accounts: an answer that was asked for before the latest is out of date. */
  turn: number;
  /** Mounted components; they share one request when the window gets the focus. */
  readers: number;
  focused(): void;
}

const FRESH_MS = 30_000;
/** How long a claim without an answer waits for the record to be read again: enough for a second request. */
const SECOND_LOOK_MS = 10_000;

const emptyRecord = <T>(uid: string | null): DailyRecord<T> => ({ uid, data: null, failed: false });

export function createDailyStore<T>(load: () => Promise<T>): DailyStore<T> {
  const store: DailyStore<T> = {
    record: createStore(emptyRecord<T>(null)),
    load,
    freshUntil: 0,
    turn: 0,
    readers: 0,
    focused: () => void refreshDaily(store, store.record.get().uid, true),
  };
  return store;
}

/**
 * Makes the store this account's and asks the server until it answers, unless a fresh answer stands or is on its way.
 * Never fails.
 */
export async function refreshDaily<T>(
  store: DailyStore<T>,
  uid: string | null,
  force = false,
): Promise<void> {
  const { record } = store;
  if (uid !== record.get().uid) record.set(emptyRecord(uid));
  else if (!force && Date.now() < store.freshUntil) return;
  const turn = ++store.turn;
  if (!uid) return;
  store.freshUntil = Date.now() + FRESH_MS;
  const isLatest = (): boolean => turn === store.turn;
  async function read(): Promise<void> {
    if (!isLatest()) return;
    try {
      const data = await store.load();
      if (isLatest()) record.set({ uid, data, failed: false });
    } catch (error) {
      if (!isLatest()) return;
      store.freshUntil = 0;
      record.set({ ...record.get(), failed: true });
      throw error;
    }
  }
  await callUntilAnswered(read).catch(() => {});
}

/** Asks again after a claim, unless another account has come since. */
export async function recheckDaily<T>(store: DailyStore<T>, uid: string): Promise<void> {
  if (store.record.get().uid === uid) await refreshDaily(store, uid, true);
}

/**
 * Takes what a claim answers, unless another account has come since. Null when no answer came: the claim may have arrived
 * all the same, so the server is asked again for the caller to look at the record.
 */
export async function claimDaily<T, Reply>(
  store: DailyStore<T>,
  uid: string,
  claim: Promise<Reply>,
  newsOf: (reply: Reply) => Partial<T>,
): Promise<Reply | null> {
  const reply = await claim.catch(() => null);
  const { uid: held, data } = store.record.get();
  if (!reply) {
    await waitAtMost(SECOND_LOOK_MS, recheckDaily(store, uid));
  } else if (held === uid && data) {
    store.turn++;
    store.record.set({ uid, data: { ...data, ...newsOf(reply) }, failed: false });
  }
  return reply;
}

/** The record of this account, kept up to date while the component is mounted. */
export function useDaily<T>(store: DailyStore<T>, uid: string | null): DailyRecord<T> {
  useEffect(() => {
    void refreshDaily(store, uid);
    if (store.readers++ === 0) window.addEventListener("focus", store.focused);
    return () => {
      if (--store.readers === 0) window.removeEventListener("focus", store.focused);
    };
  }, [store, uid]);
  const record = useStore(store.record);
  return record.uid === uid ? record : emptyRecord(uid);
}
