/** The address of each module whose fetch has failed, and how often. */
const failed = new WeakMap<object, { url: string; tries: number }>();

/**
 * Runs a lazy import so that a later call can succeed after a failed one. Browsers remember the failure of an
 * address for as long as the page lives; those that name the address are asked for it in another spelling.
 */
export async function importAgain<Module>(load: () => Promise<Module>): Promise<Module> {
  const before = failed.get(load);
  if (before) return import(/* @vite-ignore */ `${before.url}?try=${++before.tries}`);
  try {
    return await load();
  } catch (error) {
    const url = /https?:\/\/\S+\.js\b/.exec(String(error))?.[0];
    if (url) failed.set(load, { url, tries: 0 });
    throw error;
  }
}
