import { setAlarm } from "./alarm";
import { backend } from "./backend";

/** A procedure of the server refused the call, and `message` says why. Only other errors may pass with a retry. */
export class Refusal extends Error {}

/** The database's code for an error that a procedure raises itself. */
export const REFUSAL_CODE = "P0001";

interface Reply<T> {
  data: T;
  error: { message: string; code?: string } | null;
}

/** What a request answered; its failure is thrown with the server's own message. */
export function dataOf<T>({ data, error }: Reply<T>): T {
  if (error) throw new (error.code === REFUSAL_CODE ? Refusal : Error)(error.message);
  return data;
}

/**
 * Calls a remote procedure; its parameters carry the server's "p_" names. Fails with the server's own
 * message. The type of the answer is the caller's claim. `signal` aborts the call.
 */
export async function callRpc<T = unknown>(
  name: string,
  params?: Record<string, unknown>,
  signal?: AbortSignal,
): Promise<T> {
  const call = backend().rpc(name, params);
  return dataOf(await (signal ? call.abortSignal(signal) : call)) as T;
}

/** Checks that an answer has these fields: it may be null, or come from a network's sign-in page. */
export function withFields<T extends object>(answer: T | null, ...fields: (keyof T)[]): T {
  if (answer && fields.every((field) => answer[field] != null)) return answer;
  throw new Error("The server's answer is incomplete");
}

const PAUSE_MS = 3000;
/** Three minutes, and more where calls hang. */
const TRIES = 60;
/** For calls that a player waits for: after some seconds the screen tells of the failure. */
export const IMPATIENT_TRIES = 3;

/**
 * Calls until the server has answered: a lost connection, a restart or a deadlock must cost nobody a reward. Only for
 * calls that may arrive twice. Fails at a refusal, and after the last try.
 */
export async function callUntilAnswered<T>(call: () => Promise<T>, mostTries = TRIES): Promise<T> {
  for (let tries = 1; ; tries++) {
    try {
      return await call();
    } catch (error) {
      if (error instanceof Refusal || tries === mostTries) throw error;
      console.warn("[server] no answer, so the call is repeated", error);
      await new Promise<void>((due) => setAlarm(due, PAUSE_MS));
    }
  }
}

/** Browsers and the client library each have words of their own for a request that never left or got no answer. */
export function isOfflineError(error: unknown): boolean {
  const words =
    /failed to fetch|networkerror|load failed|functionsfetcherror|authretryablefetcherror|timeouterror/i;
  return !navigator.onLine || words.test(String(error));
}

/** The signed-in account's id. */
export async function requireUserId(): Promise<string> {
  const { data } = await backend().auth.getSession();
  const id = data.session?.user.id;
  if (!id) throw new Error("Sign in required");
  return id;
}

/**
 * A mark without effect; calls work without it, too. Its type holds the functions of a module to one form: they take
 * one record, with their arguments as `data`.
 */
export function serverFn<F extends (call: { data: never }) => Promise<unknown>>(run: F): F {
  return run;
}
