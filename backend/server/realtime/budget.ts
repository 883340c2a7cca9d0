import type { Allowance } from "../../../src/core/senderLimits";

/** What is left of an allowance; it fills up again as time passes. */
export interface Budget {
  allowance: Allowance;
  left: number;
  /** When `left` was right, in ms of `performance.now`. */
  at: number;
}

export function newBudget(allowance: Allowance): Budget {
  return { allowance, left: allowance.burst, at: performance.now() };
}

/** False, and nothing is spent, when there is not enough. */
export function spend(budget: Budget, amount: number): boolean {
  refill(budget);
  if (amount > budget.left) return false;
  budget.left -= amount;
  return true;
}

export function isFull(budget: Budget): boolean {
  refill(budget);
  return budget.left === budget.allowance.burst;
}

function refill(budget: Budget): void {
  const { perSecond, burst } = budget.allowance;
  const now = performance.now();
  budget.left = Math.min(burst, budget.left + ((now - budget.at) / 1000) * perSecond);
  budget.at = now;
}
