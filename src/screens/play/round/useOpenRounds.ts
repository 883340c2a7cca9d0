import { useEffect } from "react";
import { importAgain } from "../../../core/importAgain";
import { openRounds } from "./memory";

/** Milliseconds after which a round that was still being played is asked for again. */
const ASK_AGAIN_MS = 20_000;

/** As long as the page is open, it collects the rewards of rounds that ended without this player. */
export function useOpenRounds(userId: string | null): void {
  useEffect(() => {
    if (!userId) return;
    let asking = false;
    async function collect(id: string): Promise<void> {
      if (asking || openRounds(id).length === 0) return;
      asking = true;
      await importAgain(() => import("./openRounds"))
        .then(({ settleOpenRounds }) => settleOpenRounds(id))
        .catch((error) => console.warn("[play] open rounds could not be settled", error));
      asking = false;
    }
    void collect(userId);
    const timer = setInterval(collect, ASK_AGAIN_MS, userId);
    return () => clearInterval(timer);
  }, [userId]);
}
