/** How far a player has come in ONE CHANCE on one life, as the account's record. Maps count from 1. */
import { newRequestId } from "../../core/ids";
import { soon } from "../../core/patience";
import { callRpc } from "../../core/rpc";
import {
  OWED_KEYS,
  type Owed,
  type OwedList,
  openEntries,
  owedEntries,
  readOwed,
  sendOwed,
  settleOwed,
} from "../player/owed";
import { ONE_CHANCE_MAPS } from "./oneChance";

interface MapRecord {
  /** 0 for a player without a run. */
  best: number;
  newBest: boolean;
}

interface ReachedMap extends Owed {
  map: number;
}

const REACHED: OwedList<ReachedMap> = {
  key: OWED_KEYS.oneChance,
  read(stored) {
    const owed = readOwed(stored);
    const map = Number(stored.map);
    return owed && ONE_CHANCE_MAPS[map - 1] ? { ...owed, map } : null;
  },
};

/** A run begins on the first map. The server allows ten seconds a map, from the start of the latest run it knows. */
async function tell(map: number): Promise<MapRecord> {
  const start = () => callRpc("one_chance_start", {}, soon());
  if (map === 1) {
    await start();
    return { best: 1, newBest: false };
  }
  const record = await callRpc<MapRecord>("one_chance_reach", { p_map: map }, soon());
  if (record.best >= map) return record;
  if (record.best === 0) await start();
  throw new Error("It is too early for this map");
}

const send = (reached: ReachedMap, tries?: number): Promise<MapRecord> =>
  sendOwed(REACHED, reached, () => tell(reached.map), tries);

/** Returns the player's record, and whether this is a new one. */
export function tellReachedMap(userId: string, map: number): Promise<MapRecord> {
  // Of the maps that the server has not heard of, only the farthest counts.
  for (const former of owedEntries(REACHED))
    if (former.userId === userId && former.map <= map) settleOwed(REACHED, former);
  return send({ id: newRequestId(), userId, at: Date.now(), map });
}

/** Tells what earlier pages of this account could not. */
export async function tellReachedMaps(userId: string, tries?: number): Promise<void> {
  for (const reached of openEntries(REACHED, userId)) await send(reached, tries).catch(() => {});
}
