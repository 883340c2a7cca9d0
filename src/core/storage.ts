/**
 * The device's stores, guarded: a browser may refuse access, be full, or not have them at all.
 * A read then finds nothing and a write returns false.
 */

type StoreName = "localStorage" | "sessionStorage";

function read(store: StoreName, key: string): string | null {
  try {
    return globalThis[store].getItem(key);
  } catch {
    return null;
  }
}

function write(store: StoreName, key: string, text: string): boolean {
  try {
    globalThis[store].setItem(key, text);
    return true;
  } catch {
    return false;
  }
}

function remove(store: StoreName, key: string): boolean {
  try {
    globalThis[store].removeItem(key);
    return true;
  } catch {
    return false;
  }
}

export const readText = (key: string): string | null => read("localStorage", key);
export const writeText = (key: string, text: string): boolean => write("localStorage", key, text);
export const removeText = (key: string): boolean => remove("localStorage", key);

/** The same three for the store that lives as long as the browser tab. */
export const readTabText = (key: string): string | null => read("sessionStorage", key);
export const writeTabText = (key: string, text: string): boolean => write("sessionStorage", key, text);
export const removeTabText = (key: string): boolean => remove("sessionStorage", key);

/** The stored value, or undefined when it is missing or damaged. Its shape is the caller's to check. */
export function readJson(key: string): unknown {
  const text = readText(key);
  if (text === null) return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export const writeJson = (key: string, value: unknown): boolean => writeText(key, JSON.stringify(value));

/** For the save, which must tell the player when the device refuses it. */
export function writeTextOrThrow(key: string, text: string): void {
  globalThis.localStorage.setItem(key, text);
}

/**
 * For what players are asked or shown only once. A device that refuses access can't remember it, so the caller must
 * notice, or it would come back at every visit.
 */
export function readTextOrThrow(key: string): string | null {
  return globalThis.localStorage.getItem(key);
}
