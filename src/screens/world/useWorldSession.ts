import { useEffect, useEffectEvent, useState } from "react";
import { isOfflineError } from "../../core/rpc";
import { useStore } from "../../core/store";
import { setGridSize } from "../../core/tuning";
import { accountStore, refreshProfile } from "../../data/player/account";
import { clearToasts } from "../../data/toasts";
import type { ProfileRow } from "../../data/types";
import { translate } from "../../i18n/translate";
import { syncServerClock } from "../../online/serverClock";
import type { SessionStatus } from "../../online/session/peerSession";
import type { IoWorldSession } from "../../online/worlds/session";
import { connectWithTries } from "./connect";

const NOTICE_MS = 3500;

export type WorldStatus = SessionStatus | "error";

/** Whether the page shows a message instead of the world. */
export const isShut = (status: WorldStatus): boolean => status === "error" || status === "elsewhere";

export interface WorldNotice {
  text: string;
  color: string;
}

/** One stay in a world. Its page may add anything that lives as long as the session. */
export interface WorldVisit {
  session: IoWorldSession;
  /** Runs first in every try to connect. When it fails, the try has failed. */
  beforeConnect?(): Promise<void>;
  /**
   * Called at the end of the stay, however the player leaves, and before that when the player continues on
   * another page. The page's exit button has settled the stay already, so a repeated call must change nothing.
   */
  close?(): void;
}

export interface WorldConnection<Visit> {
  /** Null until the profile and the server's time are known. */
  visit: Visit | null;
  status: WorldStatus;
  /** Why the player can't be in the world. Set for "elsewhere", and for an "error" that had a message. */
  error: string | null;
  notice: WorldNotice | null;
}

const WAITING = { visit: null, status: "connecting", error: null, notice: null } as const;

async function readProfile(): Promise<void> {
  await refreshProfile();
  // No message, because the page has its own words for it.
  if (!accountStore.get().profile) throw new Error();
}

/**
 * Keeps the signed-in player in the world that `key` names, or in none while it is null. Each stay calls
 * `enter` once, and ends when the key, the player or its name changes, or the page closes.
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
      // A profile that arrives changes `stay`, and this effect runs again.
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
      session.onStatus = (status) => {
        const isElsewhere = status === "elsewhere";
        if (isElsewhere) visit.close?.();
        change({ status, error: isElsewhere ? translate("play.elsewhere") : null });
      };
      let clearing: ReturnType<typeof setTimeout> | undefined;
      session.onNotice = (text, color) => {
        change({ notice: { text, color: color || "#fff" } });
        clearTimeout(clearing);
        clearing = setTimeout(() => change({ notice: null }), NOTICE_MS);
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
      // The browser's own message for a request that never left tells players nothing.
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
