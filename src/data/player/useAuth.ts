/*
 * Joins the live account state with the functions that act on it, in one object for components.
 */
import { useEffect } from "react";
import { useStore } from "../../core/store";
import {
  type AccountState,
  accountStore,
  creditProgress,
  refreshProfile,
  setProfile,
  startAccount,
  updateProfile,
} from "./account";

const actions = { setProfile, updateProfile, refreshProfile, creditProgress };

/** The account, as every screen sees it. */
export function useAuth(): AccountState & typeof actions {
  // The empty list runs this once per mount, not at every render.
  useEffect(startAccount, []);
  return { ...useStore(accountStore), ...actions };
}
