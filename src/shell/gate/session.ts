import type { User } from "@supabase/supabase-js";
import { useEffect } from "react";
import { useStore } from "../../core/store";
import { isKidAccount } from "../../data/names/kidNames";
import { accountStore, startAccount } from "../../data/player/account";
import { getAgeGate } from "../family/ageGate";

interface SessionState {
  user: User | null;
  /** The first answer about the session has come. */
  ready: boolean;
}

export function useSession(): SessionState {
  useEffect(startAccount, []);
  const { user, loading } = useStore(accountStore);
  return { user, ready: !loading };
}

/** A grown-up's account on a child's device. The gate signs it out; until that is done it opens no door. */
export function isStrayAccount(user: User | null): boolean {
  return user !== null && getAgeGate().status === "child" && !isKidAccount(user);
}

export const useSignedIn = (): boolean => useSession().user !== null;
