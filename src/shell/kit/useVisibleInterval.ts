import { useEffect, useReducer, useRef } from "react";
import { isPageHidden, pageHidden } from "../pageHidden";

/** Runs `tick` every `ms` while somebody can see the page, and at once when they come back. Returns its stop. */
export function startVisibleInterval(tick: () => void, ms: number): () => void {
  let timer = isPageHidden() ? undefined : setInterval(tick, ms);
  const unsubscribe = pageHidden.subscribe((hidden) => {
    clearInterval(timer);
    if (hidden) return;
    timer = setInterval(tick, ms);
    tick();
  });
  return () => {
    unsubscribe();
    clearInterval(timer);
  };
}

/** For every poll and countdown of a screen. It does not run at mounting; `ms` null switches it off. */
export function useVisibleInterval(tick: () => void, ms: number | null): void {
  const latest = useRef(tick);
  useEffect(() => {
    latest.current = tick;
  });
  useEffect(() => (ms === null ? undefined : startVisibleInterval(() => latest.current(), ms)), [ms]);
}

/** The time in epoch milliseconds. The component renders again every `ms`; null switches that off. */
export function useTicker(ms: number | null): number {
  const [, tick] = useReducer((ticks: number) => ticks + 1, 0);
  useVisibleInterval(tick, ms);
  return Date.now();
}
