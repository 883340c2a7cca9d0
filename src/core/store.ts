import { useSyncExternalStore } from "react";

/** One value that lives as long as the app, with everyone who follows it. */
export interface Store<T> {
  get(): T;
  /** Replaces the value and tells the listeners; setting the same value again is no change. */
  set(value: T): void;
  /** Calls the listener after every change, until the returned function is called. */
  subscribe(listener: (value: T) => void): () => void;
}

/** An initial value given as a function is computed at the first read. */
export function createStore<T>(initial: T | (() => T)): Store<T> {
  let value: T;
  let ready = false;
  const subscriptions = new Set<{ listener: (value: T) => void }>();

  function get(): T {
    if (!ready) {
      value = typeof initial === "function" ? (initial as () => T)() : initial;
      ready = true;
    }
    return value;
  }

  function set(next: T): void {
    if (Object.is(get(), next)) return;
    value = next;
    for (const { listener } of [...subscriptions]) {
      try {
        listener(value);
      } catch (error) {
        console.error("[store] a listener failed", error);
      }
    }
  }

  function subscribe(listener: (value: T) => void): () => void {
    const subscription = { listener };
    subscriptions.add(subscription);
    return () => {
      subscriptions.delete(subscription);
    };
  }

  return { get, set, subscribe };
}

/** The store's value; the component renders again when it changes. */
export function useStore<T>(store: Store<T>): T {
  return useSyncExternalStore(store.subscribe, store.get, store.get);
}
