/** The map's own entry as a number; 0 when it is missing or no number. */
export function numberAt(map: Readonly<Record<string, unknown>>, key: string): number {
  return Object.hasOwn(map, key) ? Number(map[key]) || 0 : 0;
}

/** A whole turn in radians. */
export const TAU = 2 * Math.PI;

export function clamp(value: number, least: number, most: number): number {
  return Math.min(most, Math.max(least, value));
}

/** Limited to 0..1. Compares: painters call it for every pixel, and `Math.min` costs more there. */
export function clamp01(value: number): number {
  if (value < 0) return 0;
  if (value > 1) return 1;
  return value;
}

/** From `a` at 0 to `b` at 1. */
export function mix(a: number, b: number, t: number): number {
  return a + (b - a) * t;
}

/** The remainder of a division that is never negative: where something that drifts on and on is within a span. */
export function wrapped(value: number, span: number): number {
  return ((value % span) + span) % span;
}

/** A count or a price as the game writes it in every language: 4,500. */
export function formatCount(count: number): string {
  // Not `toLocaleString`: its first call loads the locale's data, which takes a frame or two.
  return String(Math.round(count)).replace(/\B(?=(\d{3})+$)/g, ",");
}

/** A typed text with 0 to 9 in place of the digits that Arabic and Persian keyboards write. */
export function latinDigits(text: string): string {
  return text.replace(/[\u0660-\u0669\u06f0-\u06f9]/g, (digit) => String(digit.charCodeAt(0) % 16));
}
