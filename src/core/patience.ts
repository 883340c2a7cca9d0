/** Waits for `work`, but no longer than `ms`; the work itself goes on. No timer stays behind. */
export function waitAtMost(ms: number, work: Promise<unknown>): Promise<unknown> {
  return new Promise((done, fail) => {
    const timer = setTimeout(done, ms);
    work.then(done, fail).finally(() => clearTimeout(timer));
  });
}
