import { useEffect, useMemo } from "react";
import { backend } from "../../core/backend";
import { type RowChange, watchRows } from "../../core/rowFeeds";
import { createStore, type Store, useStore } from "../../core/store";

/** What the staff opened for a player. */
export interface UnlockState {
  /** World ids. */
  worlds: readonly string[];
  /** Campaign level ids. */
  levels: readonly string[];
  /** True once the row of the account was read. */
  loaded: boolean;
  refresh(): Promise<void>;
}

interface UnlockColumns {
  unlocked_worlds: string[] | null;
  campaign_unlocks: string[] | null;
}

type Listener = (row: Partial<UnlockColumns>) => void;

/** One channel an account, shared by every screen that follows it. */
const feeds = new Map<string, { unwatch(): void; listeners: Set<Listener> }>();
let channelsMade = 0;

function listen(accountId: string, listener: Listener): () => void {
  let feed = feeds.get(accountId);
  if (!feed) {
    const listeners = new Set<Listener>();
    const onChange = (change: RowChange<UnlockColumns>): void => {
      for (const each of [...listeners]) each(change.new);
    };
    // A name of its own saves the new channel from waiting until the last one has closed.
    const unwatch = watchRows(`profile-unlocks-${accountId}-${++channelsMade}`, [
      { table: "profiles", event: "UPDATE", filter: `id=eq.${accountId}`, onChange },
    ]);
    feed = { unwatch, listeners };
    feeds.set(accountId, feed);
  }
  const { unwatch, listeners } = feed;
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    feeds.delete(accountId);
    unwatch();
  };
}

/** The unlocks of one account, for one screen: an answer that comes late finds no reader any more. */
function createUnlocks(accountId: string | null): { store: Store<UnlockState>; follow(): () => void } {
  const store = createStore<UnlockState>({ worlds: [], levels: [], loaded: false, refresh });

  /** An event may leave out columns that did not change. */
  function take(row: Partial<UnlockColumns>, loaded: boolean): void {
    const { worlds, levels } = store.get();
    store.set({
      worlds: row.unlocked_worlds === undefined ? worlds : (row.unlocked_worlds ?? []),
      levels: row.campaign_unlocks === undefined ? levels : (row.campaign_unlocks ?? []),
      loaded,
      refresh,
    });
  }

  async function refresh(): Promise<void> {
    if (!accountId) return;
    const { data, error } = await backend()
      .from("profiles")
      .select("unlocked_worlds, campaign_unlocks")
      .eq("id", accountId)
      .maybeSingle<UnlockColumns>();
    // A lost connection closes nothing that was open.
    take(error ? {} : (data ?? { unlocked_worlds: null, campaign_unlocks: null }), true);
  }

  function follow(): () => void {
    if (!accountId) return () => {};
    void refresh();
    const leave = listen(accountId, (row) => take(row, store.get().loaded));
    window.addEventListener("focus", refresh);
    document.addEventListener("visibilitychange", refresh);
    return () => {
      leave();
      window.removeEventListener("focus", refresh);
      document.removeEventListener("visibilitychange", refresh);
    };
  }

  return { store, follow };
}

export function useUnlocks(accountId: string | null | undefined): UnlockState {
  const unlocks = useMemo(() => createUnlocks(accountId || null), [accountId]);
  useEffect(() => unlocks.follow(), [unlocks]);
  return useStore(unlocks.store);
}
