import { formatCount } from "../../core/numbers";

/** A count that fits a chip of the wallet: 9,999, 12.3K, 250K, 1.3M, 12M. */
export function compactNumber(n: number): string {
  if (n < 10_000) return formatCount(n);
  const [unit, sign, wholeFrom] = n < 1e6 ? [1e3, "K", 1e5] : [1e6, "M", 1e7];
  if (n >= wholeFrom) return `${Math.round(n / unit)}${sign}`;
  // Rounded in tenths: 1.15 as a fraction lies just below the half.
  return `${(Math.round(n / (unit / 10)) / 10).toFixed(1)}${sign}`;
}

/** "TUTORIAL" becomes "Tutorial"; a label with anything but capitals from A to Z keeps its case. */
export function capsToTitleCase(label: string): string {
  if (!/^[A-Z\s]+$/.test(label)) return label;
  return label.toLowerCase().replace(/(^|\s)[a-z]/g, (start) => start.toUpperCase());
}
