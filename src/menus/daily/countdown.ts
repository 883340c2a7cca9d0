import { useReducer } from "react";
import { useVisibleInterval } from "../../shell/kit/useVisibleInterval";

/** Whole seconds as hh:mm:ss; the hours grow as they need. */
export function formatHms(seconds: number): string {
  return [seconds / 3600, (seconds % 3600) / 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, "0"))
    .join(":");
}

/** The time in epoch milliseconds. While active, the component renders again every second. */
export function useSecondTicker(active: boolean): number {
  const [, tick] = useReducer((ticks: number) => ticks + 1, 0);
  useVisibleInterval(tick, active ? 1000 : null);
  return Date.now();
}
