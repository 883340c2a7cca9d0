import type { User } from "@supabase/supabase-js";
import { useEffect } from "react";
import { useStore } from "../../core/store";
import { accountStore, startAccount } from "../../data/account";

export interface SessionState {
  user: User | null;
  /** The first answer about the session has come. */
  ready: boolean;
}

export function useSession(): SessionState {
  useEffect(startAccount, []);
  const { user, loading } = useStore(accountStore);
  return { user, ready: !loading };
}

export const useSignedIn = (): boolean => useSession().user !== null;
