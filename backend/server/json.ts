/** Lists and records inside one another. The game needs a handful; thousands overflow the stack of any reader. */
const DEPTH_LIMIT = 16;

/** Reads a stranger's JSON. Throws when it is none, is too deep, or has a key or text that `refused` matches. */
export function parseJson(text: string, refused?: RegExp): unknown {
  const value: unknown = JSON.parse(text);
  if (!isSound(value, DEPTH_LIMIT, refused)) throw new Error("Not the JSON of a client");
  return value;
}

function isSound(value: unknown, depth: number, refused?: RegExp): boolean {
  if (typeof value === "string") return !refused?.test(value);
  if (value === null || typeof value !== "object") return true;
  if (depth === 0 || (refused && Object.keys(value).some((key) => refused.test(key)))) return false;
  return (Array.isArray(value) ? value : Object.values(value)).every((part) =>
    isSound(part, depth - 1, refused),
  );
}

/** A record with text keys, or an empty one for anything else a client may send. */
export function record(value: unknown): Record<string, unknown> {
  return value !== null && typeof value === "object" && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {};
}

/** A text, or an empty one for anything else; `String` can be made to throw. */
export function textOf(value: unknown): string {
  return typeof value === "string" ? value : "";
}
