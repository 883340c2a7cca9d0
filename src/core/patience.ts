import { setAlarm } from "./alarm";

/** Waits for `work`, but no longer than `ms`; the work itself goes on. No timer stays behind. */
export function waitAtMost<T>(ms: number, work: Promise<T>): Promise<T | undefined> {
  return new Promise((done, fail) => {
    const stop = setAlarm(() => done(undefined), ms);
    work.then(done, fail).finally(stop);
  });
}

/**
 * For a call that may hang: aborts it after five seconds, so that its caller can go on or try again. A request that
 * still waits in the browser is then never sent, and can't overwrite a newer one.
 */
export const soon = (): AbortSignal => AbortSignal.timeout(5000);
