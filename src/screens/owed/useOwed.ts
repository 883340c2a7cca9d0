import { useEffect } from "react";
import { importAgain } from "../../core/importAgain";
import { isAnythingOwed } from "../../data/player/owed";

const ASK_AGAIN_MS = 20_000;

/**
 * As long as the page is open, it brings to the server what earlier pages of the account could not, and collects their
 * rewards. Never in a match: a reload comes back to its own round.
 */
export function useOwed(userId: string | null | undefined): void {
  useEffect(() => {
    if (!userId) return;
    let collecting = false;
    async function collect(id: string): Promise<void> {
      if (collecting || !isAnythingOwed(id)) return;
      collecting = true;
      await importAgain(() => import("./collect"))
        .then(({ collectOwed }) => collectOwed(id))
        .catch((error) => console.warn("[owed] nothing could be collected", error));
      collecting = false;
    }
    void collect(userId);
    const timer = setInterval(collect, ASK_AGAIN_MS, userId);
    return () => clearInterval(timer);
  }, [userId]);
}
