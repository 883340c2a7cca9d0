/** Rounded as the server does: halves up, and never down to nothing. What is free, or not for sale, stays so. */
export function salePrice(base: number, pct?: number | null): number {
  if (base <= 0 || !pct || pct < 0) return base;
  return Math.max(1, Math.round((base * (100 - pct)) / 100));
}
