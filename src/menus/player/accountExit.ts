import { soon } from "../../core/patience";
import { callRpc, callUntilAnswered, IMPATIENT_TRIES } from "../../core/rpc";
import { abandonAccount, accountStore, isAbandoned } from "../../data/player/account";
import { defaultSave, setDeviceOwner, storeSave } from "../../data/player/save";
import { clearPendingInvite } from "../../shell/accounts/pendingInvite";
import { signOutAccount } from "../../shell/accounts/signOut";
import { canReload } from "../../shell/kit/ErrorPage";
import { stayHere } from "../../shell/whereabouts";

const signOut = (): Promise<void> => signOutAccount().catch(() => {});

/**
 * Signs out, whether or not the server could be told, and starts the app afresh. False where the app cannot be
 * fetched now, or the player has left the menu meanwhile: the guest then plays on in this page.
 */
export async function signOutAndRestart(): Promise<boolean> {
  // Asked while the sign-out runs: after it the player could begin something as a guest, which the reload would end.
  const online = canReload();
  const isHere = stayHere();
  await signOut();
  if (!(await online) || !isHere()) return false;
  history.replaceState(history.state, "", "/");
  window.location.reload();
  return true;
}

/** Deletes the signed-in account and all that the device holds of it. Fails when the account still stands. */
export async function deleteMyAccount(): Promise<void> {
  const { user } = accountStore.get();
  // An account that is gone already counts as deleted. The page may have noticed that before a lost answer is repeated.
  const ask = async () =>
    isAbandoned(user)
      ? { deleted: true }
      : callRpc<{ deleted?: boolean } | null>("delete_my_account", { p_confirm: "DELETE" }, soon());
  const reply = await callUntilAnswered(ask, IMPATIENT_TRIES);
  if (reply?.deleted !== true) throw new Error("Account was not deleted.");
  abandonAccount();
  // Now, for the player may close the app without reading the news.
  void signOut();
  setDeviceOwner(null);
  clearPendingInvite();
  try {
    storeSave(defaultSave());
  } catch (error) {
    console.warn("[account] the device keeps no save", error);
  }
}
