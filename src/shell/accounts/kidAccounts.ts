import { backend } from "../../core/backend";
import { latinDigits } from "../../core/numbers";
import { isOfflineError } from "../../core/rpc";
import { canonicalKidUsername, kidEmail } from "../../data/names/kidNames";

/** How the server refuses a sign-up. */
const REFUSALS = ["invalid_name", "weak_password", "taken", "rate_limited", "busy"] as const;

type KidAccountFault = (typeof REFUSALS)[number] | "wrong_login" | "offline" | "server_error";

/** Carries the last part of the text's key "kacc.err.<code>". */
export class KidAccountError extends Error {
  override name = "KidAccountError";
  readonly code: KidAccountFault;

  constructor(code: KidAccountFault) {
    super(code);
    this.code = code;
  }
}

const connectionFault = (error: unknown): KidAccountFault =>
  isOfflineError(error) ? "offline" : "server_error";

async function signUpFault(error: unknown): Promise<KidAccountFault> {
  const response = (error as { context?: unknown }).context;
  const body =
    response instanceof Response
      ? await response
          .clone()
          .json()
          .catch(() => null)
      : null;
  return REFUSALS.find((refusal) => refusal === body?.error) ?? connectionFault(error);
}

/** Makes an account without an e-mail address and signs in. Fails with a `KidAccountError`. */
export async function kidSignUp(username: string, password: string): Promise<void> {
  const { error } = await backend()
    .functions.invoke("kid-signup", { body: { username, password } })
    .catch((error: unknown) => ({ error }));
  const fault = error ? await signUpFault(error) : null;
  if (fault && fault !== "taken") throw new KidAccountError(fault);
  try {
    // A taken name may be the player's own: an earlier try made the account and lost the connection after it.
    await kidLogIn(username, password);
  } catch (failure) {
    const foreign = fault && (failure as KidAccountError).code === "wrong_login";
    throw foreign ? new KidAccountError(fault) : failure;
  }
}

/** Signs in with a name as children type it. Fails with a `KidAccountError`. */
export async function kidLogIn(typedName: string, password: string): Promise<void> {
  const username = canonicalKidUsername(latinDigits(typedName));
  if (!username) throw new KidAccountError("wrong_login");
  const { error } = await backend()
    .auth.signInWithPassword({ email: kidEmail(username), password })
    .catch((error) => ({ error }));
  if (!error) return;
  if (error.status === 429) throw new KidAccountError("rate_limited");
  const refused = error.status === 400 || /invalid login credentials/i.test(error.message);
  throw new KidAccountError(refused ? "wrong_login" : connectionFault(error));
}
