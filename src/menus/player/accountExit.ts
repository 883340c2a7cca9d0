import { callRpc } from "../../core/rpc";
import { abandonAccount } from "../../data/player/account";
import { defaultSave, setDeviceOwner, storeSave } from "../../data/player/save";
import { signOutAccount } from "../../shell/accounts/googleSignIn";
import { clearPendingInvite } from "../../shell/accounts/pendingInvite";

/** Signs out and starts the app afresh, whether or not the server could be told. */
export async function signOutAndRestart(): Promise<void> {
  await signOutAccount().catch(() => {});
  window.location.replace("/");
}

/** Deletes the signed-in account and all that the device holds of it. Fails when the account still stands. */
export async function deleteMyAccount(): Promise<void> {
  const reply = await callRpc<{ deleted?: boolean } | null>("delete_my_account", { p_confirm: "DELETE" });
  if (reply?.deleted !== true) throw new Error("Account was not deleted.");
  abandonAccount();
  setDeviceOwner(null);
  clearPendingInvite();
  try {
    storeSave(defaultSave());
  } catch (error) {
    console.warn("[account] the device keeps no save", error);
  }
}
