import { useEffect, useState } from "react";
import { IO_CONFIG } from "../core/tuning";
import { watchPresence } from "./channel";

/** Number of players in each of these open worlds. A world is missing until its first count arrives. */
export function useIoPresence(
  worldIds: readonly string[],
  channelFor: (worldId: string) => string = IO_CONFIG.channelFor,
): Readonly<Record<string, number>> {
  const [counts, setCounts] = useState<Record<string, number>>({});
  const ids = worldIds.join(",");
  useEffect(() => {
    const stops = (ids ? ids.split(",") : []).map((id) =>
      watchPresence(channelFor(id), (count) =>
        setCounts((known) => ((known[id] ?? 0) === count ? known : { ...known, [id]: count })),
      ),
    );
    return () => {
      for (const stop of stops) stop();
    };
  }, [ids, channelFor]);
  return counts;
}
