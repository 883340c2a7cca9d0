import { useEffect, useState } from "react";

/** A flag that goes down by itself, `ms` after it was last raised: "Saved!", "Copied!". */
export function useFlash(ms: number): [up: boolean, raise: () => void] {
  const [raised, setRaised] = useState(0);
  useEffect(() => {
    if (!raised) return;
    const timer = setTimeout(setRaised, ms, 0);
    return () => clearTimeout(timer);
  }, [raised, ms]);
  return [raised > 0, () => setRaised((times) => times + 1)];
}
