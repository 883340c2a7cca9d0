/*
 * Eases a number from 0 to its target frame by frame, or sets it at once where reduced motion is
 * asked for.
 */
import { useEffect, useState } from "react";
import { prefersReducedMotion } from "../reducedMotion";

/** A figure that runs up to `target`, fast at first. Times in milliseconds. */
export function useCountUp(target: number, delay = 500, duration = 900): number {
  const [shown, setShown] = useState(0);
  useEffect(() => {
    if (prefersReducedMotion()) {
      setShown(target);
      return;
    }
    const start = performance.now() + delay;
    let frame = requestAnimationFrame(count);
    function count(): void {
      const part = Math.min(1, Math.max(0, (performance.now() - start) / duration));
      // Cubic ease-out: halfway through, 1 - 0.5 ** 3 = 0.875, so a target of 100 already shows
      // 88.
      setShown(Math.round(target * (1 - (1 - part) ** 3)));
      if (part < 1) frame = requestAnimationFrame(count);
    }
    return () => cancelAnimationFrame(frame);
  }, [target, delay, duration]);
  return shown;
}
