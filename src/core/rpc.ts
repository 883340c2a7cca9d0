import { backend } from "./backend";

/** What a request answered; its failure is thrown with the server's own message. */
export function dataOf<T>({ data, error }: { data: T; error: { message: string } | null }): T {
  if (error) throw new Error(error.message);
  return data;
}

/**
 * Calls a remote procedure; its parameters carry the server's "p_" names. Fails with the server's own
 * message. The type of the answer is the caller's claim.
 */
export async function callRpc<T = unknown>(name: string, params?: Record<string, unknown>): Promise<T> {
  return dataOf(await backend().rpc(name, params)) as T;
}

/** Browsers and the client library each have words of their own for a request that never left or got no answer. */
export function isOfflineError(error: unknown): boolean {
  const words = /failed to fetch|networkerror|load failed|functionsfetcherror|timeouterror/i;
  return !navigator.onLine || words.test(String(error));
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
