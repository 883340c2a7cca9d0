/** Whole seconds as hh:mm:ss; the hours grow as they need. */
export function formatHms(seconds: number): string {
  return [seconds / 3600, (seconds % 3600) / 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, "0"))
    .join(":");
}
