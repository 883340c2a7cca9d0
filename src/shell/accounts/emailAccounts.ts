/** Accounts with an e-mail address. */
import { backend } from "../../core/backend";
import { isPhone } from "../../core/phone";

/** Where the link in a confirmation mail leads: no mail program can open the phone app's own address. */
export function confirmationAddress(): string {
  return (isPhone() && import.meta.env.VITE_PUBLIC_SITE) || window.location.origin;
}

export async function emailSignIn(email: string, password: string): Promise<void> {
  const { error } = await backend().auth.signInWithPassword({ email, password });
  if (error) throw error;
}

/** False when the player must first follow the link in a confirmation mail; true when signed in already. */
export async function emailSignUp(email: string, password: string, username: string): Promise<boolean> {
  const { data, error } = await backend().auth.signUp({
    email,
    password,
    options: { emailRedirectTo: confirmationAddress(), data: { username } },
  });
  if (error) throw error;
  return data.session !== null;
}
