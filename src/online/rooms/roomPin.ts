/** The server keeps only a hash of a room's PIN; the host's tab remembers it, to show it again. */
import { latinDigits } from "../../core/numbers";
import { readTabText, removeTabText, writeTabText } from "../../core/storage";

/** Of a PIN, and of a room's code after its prefix. */
export const PIN_LENGTH = 4;

/** The first four digits of a text. */
export const pinDigits = (text: string): string => latinDigits(text).replace(/\D/g, "").slice(0, PIN_LENGTH);

export const isPin = (text: string): boolean => text.length === PIN_LENGTH && pinDigits(text) === text;

const keyOf = (code: string): string => `quillmoor.roompin.${code.toUpperCase()}`;

export function rememberRoomPin(code: string, pin: string): void {
  writeTabText(keyOf(code), pin);
}

export function recallRoomPin(code: string): string | null {
  const pin = readTabText(keyOf(code));
  return pin !== null && isPin(pin) ? pin : null;
}

export function forgetRoomPin(code: string): void {
  removeTabText(keyOf(code));
}
