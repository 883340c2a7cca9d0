import { useEffect } from "react";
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

const emptyRecord = <T>(uid: string | null): DailyRecord<T> => ({ uid, data: null, failed: false });

export function createDailyStore<T>(load: () => Promise<T>): DailyStore<T> {
  const store: DailyStore<T> = {
    record: createStore(emptyRecord<T>(null)),
    load,
    freshUntil: 0,
    turn: 0,
    readers: 0,
    focused: () => refreshDaily(store, store.record.get().uid, true),
  };
  return store;
}

/** Makes the store this account's and asks the server, unless a fresh answer stands or is on its way. */
export function refreshDaily<T>(store: DailyStore<T>, uid: string | null, force = false): void {
  const { record } = store;
  if (uid !== record.get().uid) record.set(emptyRecord(uid));
  else if (!force && Date.now() < store.freshUntil) return;
  const turn = ++store.turn;
  if (!uid) return;
  store.freshUntil = Date.now() + FRESH_MS;
  store.load().then(
    (data) => turn === store.turn && record.set({ uid, data, failed: false }),
    () => {
      if (turn !== store.turn) return;
      store.freshUntil = 0;
      record.set({ ...record.get(), failed: true });
    },
  );
}

/** Asks again after a claim, unless another account has come since. */
export function recheckDaily<T>(store: DailyStore<T>, uid: string): void {
  if (store.record.get().uid === uid) refreshDaily(store, uid, true);
}

/** Takes what a claim answered, unless another account has come since. */
export function updateDaily<T>(store: DailyStore<T>, uid: string, change: (data: T) => T): void {
  const { uid: held, data } = store.record.get();
  if (held !== uid || data === null) return;
  store.turn++;
  store.record.set({ uid, data: change(data), failed: false });
}

/** The record of this account, kept up to date while the component is mounted. */
export function useDaily<T>(store: DailyStore<T>, uid: string | null): DailyRecord<T> {
  useEffect(() => {
    refreshDaily(store, uid);
    if (store.readers++ === 0) window.addEventListener("focus", store.focused);
    return () => {
      if (--store.readers === 0) window.removeEventListener("focus", store.focused);
    };
  }, [store, uid]);
  const record = useStore(store.record);
  return record.uid === uid ? record : emptyRecord(uid);
}
