const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/;

/** Whether a value has the form in which the server writes the ids of accounts, rooms, matches and runs. */
export function isServerId(value: unknown): value is string {
  return typeof value === "string" && UUID.test(value);
}

/** Writes 32 hexadecimal digits as a UUID. */
const uuid = (digits: string): string => digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-");

const hex = (figure: number, digits: number): string =>
  figure.toString(16).padStart(digits, "0").slice(-digits);

/** A random UUID. Built from bytes, since pages opened over plain http have no `crypto.randomUUID`. */
export function newRequestId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  bytes[6] = (bytes[6] & 0x0f) | 0x40;
  bytes[8] = (bytes[8] & 0x3f) | 0x80;
  return uuid(Array.from(bytes, (byte) => hex(byte, 2)).join(""));
}

/** For a record that was stored without an id: one that follows from its figures, so that all tabs find the same. */
export function requestIdOf(a: number, b: number, time = 0): string {
  return uuid(hex(a, 8) + hex(b, 8) + hex(time, 16));
}

/** The id of one part of something that is sent in parts: its last four digits are the part's number, from 0. */
export function partId(id: string, part: number): string {
  return id.slice(0, -4) + hex(part, 4);
}
