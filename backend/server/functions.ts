/*
 * Answers POST calls to kid-signup and refuses anything else with 404. The checks and their order
 * lie in signUpKid, which gets two callbacks: one asks the database whether the address may try,
 * the other makes the account.
 */
import { rememberAddress } from "./accounts/knownAddresses";
import { createUser } from "./accounts/users";
import type { Database } from "./db";
import { type Answer, type Call, Refusal } from "./http";
import { record } from "./json";
import { signUpKid } from "./kidSignup";

/** The functions that the hosted service runs beside its database. */
export function functionService(db: Database) {
  return async (call: Call): Promise<Answer> => {
    if (call.path !== "kid-signup" || call.method !== "POST")
      throw new Refusal(404, { message: "Not found." });
    return signUpKid(record(call.body), call.address, {
      async gate(address) {
        const [row] = await db.query<{ gate: string }>("select public.kid_signup_gate($1) as gate", [
          address,
        ]);
        return row.gate;
      },
      async create(email, password, appData) {
        const id = await createUser(db, { email, password, appData });
        if (id) await rememberAddress(db, id, call.address); // the kid signs in next
        // A null id becomes false, which signUpKid answers with 409.
        return id !== null;
      },
    });
  };
}
