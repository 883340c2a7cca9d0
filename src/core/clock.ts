export const DAY_MS = 86_400_000;

const now = (): number => globalThis.performance?.now() ?? 0;

const loadedAt = now();

/** Clock of everything that loops on its own (water, clouds, swaying props), in seconds. */
export function secondsSinceLoad(): number {
  return (now() - loadedAt) / 1000;
}
