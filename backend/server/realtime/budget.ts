import { type Allowance, SENDER_LIMITS } from "../../../src/core/senderLimits";

/** What is left of an allowance; it fills up again as time passes. */
interface Budget {
  allowance: Allowance;
  left: number;
}

/** What a connection, or an account over all its connections, may still send. */
export interface Purse {
  messages: Budget;
  bytes: Budget;
  /** When both were last filled up, in ms of `performance.now`. */
  at: number;
}

export function newPurse(messages: Allowance): Purse {
  const full = (allowance: Allowance): Budget => ({ allowance, left: allowance.burst });
  return { messages: full(messages), bytes: full(SENDER_LIMITS.bytes), at: performance.now() };
}

/** False, and nothing is spent, when there is not enough. */
export function spend(purse: Purse, messages: number, bytes: number): boolean {
  refill(purse);
  if (messages > purse.messages.left || bytes > purse.bytes.left) return false;
  purse.messages.left -= messages;
  purse.bytes.left -= bytes;
  return true;
}

export function isFull(purse: Purse): boolean {
  refill(purse);
  return [purse.messages, purse.bytes].every(({ allowance, left }) => left === allowance.burst);
}

function refill(purse: Purse): void {
  const now = performance.now();
  for (const budget of [purse.messages, purse.bytes]) {
    const { perSecond, burst } = budget.allowance;
    budget.left = Math.min(burst, budget.left + ((now - purse.at) / 1000) * perSecond);
  }
  purse.at = now;
}
