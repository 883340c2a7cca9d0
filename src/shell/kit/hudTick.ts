import { createStore, useStore } from "../../core/store";

const tick = createStore(0);

/** Refreshes the figures over a match. Its page calls this ten times a second. */
export function bumpHudTick(): void {
  tick.set(tick.get() + 1);
}

/** The component renders again at every tick. */
export const useHudTick = (): number => useStore(tick);
