import { isKidUsername, kidEmail } from "../../src/data/names/kidNames";
import { checkKidPassword } from "../../src/data/names/passwords";
import type { Answer } from "./http";

/** What the two servers do differently; everything else about a kid's sign-up stands below. */
export interface KidAccounts {
  /** Counts the try: "ok", "rate_limited" or "busy". */
  gate(address: string): Promise<string>;
  /** Makes a confirmed account with data that only the server writes; false when the e-mail is taken. */
  create(email: string, password: string, appData: { kid: true; username: string }): Promise<boolean>;
}

export async function signUpKid(
  body: Record<string, unknown>,
  address: string,
  accounts: KidAccounts,
): Promise<Answer> {
  const { username, password } = body;
  if (typeof username !== "string" || !isKidUsername(username)) return failure(400, "invalid_name");
  if (typeof password !== "string" || checkKidPassword(password, username))
    return failure(400, "weak_password");
  const gate = await accounts.gate(address);
  if (gate !== "ok") return failure(gate === "busy" ? 503 : 429, gate);
  const made = await accounts.create(kidEmail(username), password, { kid: true, username });
  return made ? { status: 200, body: { ok: true } } : failure(409, "taken");
}

function failure(status: number, error: string): Answer {
  return { status, body: { error } };
}
