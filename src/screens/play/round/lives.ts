/** What this device's own players had in a round. A page that is loaded anew goes on from there. */
import { readJson, writeJson } from "../../../core/storage";
import type { Lives } from "../../../online/rooms/session";
import { isCount, isFields } from "../../../online/wire";
import type { MatchState } from "../../../sim/types";

/** Only the latest round counts. */
const KEY = "quillmoor.round";

export function readLives(matchId: string): Lives {
  const stored = readJson(KEY);
  if (!isFields(stored) || stored.matchId !== matchId || !isFields(stored.lives)) return {};
  const lives: Record<string, Lives[string]> = {};
  for (const [uid, life] of Object.entries(stored.lives)) {
    if (!isFields(life) || !isCount(life.kos) || !isCount(life.boxes)) continue;
    lives[uid] = { alive: life.alive !== false, kos: life.kos, boxes: life.boxes };
  }
  return lives;
}

/** Returns what is called in every frame; it stores the lives when they have changed. */
export function createLivesKeeper(matchId: string, { entities }: MatchState): () => void {
  let stored = -1;
  return () => {
    let sum = 0;
    for (const { remote, alive, kos, boxes } of entities)
      if (!remote) sum += kos + boxes + (alive ? 0 : 0.01);
    if (sum === stored) return;
    stored = sum;
    const own = entities.filter(({ remote, departed }) => !remote && !departed);
    const lives = Object.fromEntries(own.map(({ uid, alive, kos, boxes }) => [uid, { alive, kos, boxes }]));
    writeJson(KEY, { matchId, lives });
  };
}
