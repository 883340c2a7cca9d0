import { useEffect, useEffectEvent, useState } from "react";
import { isOfflineError } from "../../core/rpc";
import { useStore } from "../../core/store";
import { setGridSize } from "../../core/tuning";
import { accountStore, refreshProfile } from "../../data/player/account";
import { clearToasts } from "../../data/toasts";
import type { ProfileRow } from "../../data/types";
import { syncServerClock } from "../../online/serverClock";
import type { SessionStatus } from "../../online/session/peerSession";
import type { IoWorldSession } from "../../online/worlds/session";
import { connectWithTries } from "./connect";

const NOTICE_MS = 3500;

export type WorldStatus = SessionStatus | "error";

export interface WorldNotice {
  text: string;
  color: string;
}

/** What a page makes for one stay in a world. It may add whatever else lives as long as the session. */
export interface WorldVisit {
  session: IoWorldSession;
  /** Runs first in every try; its failure is the try's. */
  beforeConnect?(): Promise<void>;
  /** The stay ends, by whatever way: the page's exit, which has settled it already, or the browser's back button. */
  close?(): void;
}

export interface WorldConnection<Visit> {
  /** Null until the profile and the server's time are known. */
  visit: Visit | null;
  status: WorldStatus;
  /** With the status "error": the message of the last failure, where it had one. */
  error: string | null;
  notice: WorldNotice | null;
}

const WAITING = { visit: null, status: "connecting", error: null, notice: null } as const;

async function readProfile(): Promise<void> {
  await refreshProfile();
  // Without a message: the page has its own words for it.
  if (!accountStore.get().profile) throw new Error();
}

/**
 * Keeps the signed-in player in the world that `key` names, and in none while it is null. `enter` is called once for
 * each stay; the session is left when the key, the player or its name changes, and when the page closes.
 */
export function useWorldSession<Visit extends WorldVisit>(
  key: string | null,
  enter: (profile: ProfileRow) => Visit,
): WorldConnection<Visit> {
  const { profile } = useStore(accountStore);
  const stay = key === null ? null : `${key} ${profile?.id} ${profile?.username}`;
  const [state, setState] = useState<(WorldConnection<Visit> & { stay: string }) | null>(null);
  const create = useEffectEvent(() => profile && enter(profile));

  useEffect(() => {
    if (stay === null) return;
    const life = new AbortController();
    const { signal } = life;
    const change = (news: Partial<WorldConnection<Visit>>): void => {
      if (!signal.aborted) setState((now) => ({ ...WAITING, ...now, ...news, stay }));
    };

    async function join(): Promise<void> {
      // Its arrival begins another stay.
      if (!accountStore.get().profile) return connectWithTries(readProfile, signal, () => {});
      await syncServerClock();
      const visit = signal.aborted ? null : create();
      if (!visit) return;
      const { session } = visit;
      signal.addEventListener("abort", () => {
        visit.close?.();
        void session.leave();
        setGridSize(120);
      });
      session.onStatus = (status) => change({ status });
      session.onNotice = (text, color) => {
        change({ notice: { text, color: color || "#fff" } });
        setTimeout(() => change({ notice: null }), NOTICE_MS);
      };
      change({ visit });
      const connect = async (): Promise<void> => {
        await visit.beforeConnect?.();
        await session.connect();
      };
      await connectWithTries(connect, signal, () => change({ status: "connecting" }));
    }

    join().catch((error) => {
      console.warn("[world] the world could not be joined", error);
      // A browser's words for a request that never left tell the player nothing.
      const message = error instanceof Error && !isOfflineError(error) ? error.message : "";
      change({ status: "error", error: message || null });
    });
    return () => {
      life.abort();
      setState(null);
      clearToasts();
    };
  }, [stay]);

  return state && state.stay === stay ? state : WAITING;
}
