import { backend } from "./backend";

/**
 * Calls a remote procedure; its parameters carry the server's "p_" names. Fails with the server's own
 * message. The type of the answer is the caller's claim.
 */
export async function callRpc<T = unknown>(name: string, params?: Record<string, unknown>): Promise<T> {
  const { data, error } = await backend().rpc(name, params);
  if (error) throw new Error(error.message);
  return data as T;
}

/** The signed-in account's id. */
export async function requireUserId(): Promise<string> {
  const { data } = await backend().auth.getSession();
  const id = data.session?.user.id;
  if (!id) throw new Error("Sign in required");
  return id;
}

/** Marks a function that works on the server through remote procedures: its arguments travel in `data`. */
export function serverFn<F extends (call: { data: never }) => Promise<unknown>>(run: F): F {
  return run;
}
