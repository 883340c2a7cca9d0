/** How often the module at each address has failed to arrive. */
const failures = new Map<string, number>();

/**
 * Runs a lazy import so that a later call can succeed after a failed one. Some browsers remember the failure of an
 * address for as long as the page lives; those that name the address are asked for it in another spelling.
 */
export async function importAgain<Module>(load: () => Promise<Module>): Promise<Module> {
  try {
    return await load();
  } catch (error) {
    const url = /https?:\/\/\S+\.js\b/.exec(String(error))?.[0];
    if (!url) throw error;
    const tries = failures.get(url) ?? 0;
    const respelled = tries > 0 && (await import(/* @vite-ignore */ `${url}?try=${tries}`).catch(() => null));
    if (respelled) return respelled;
    failures.set(url, tries + 1);
    throw error;
  }
}
