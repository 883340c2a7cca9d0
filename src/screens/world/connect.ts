/** The way into a shared world: the player's match, and a connection that is tried more than once. */
import { loadSave } from "../../data/player/save";
import type { ProfileRow } from "../../data/types";
import { netLook, type PlayerIdentity } from "../../online/wire";
import type { MatchConfig, MatchState } from "../../sim/types";
import { buildMatch } from "../play/build";

const TRIES = 3;
const PAUSE_MS = 1200;

/** A match without a time limit that holds only the player. The session adds everybody else. */
export function buildWorldMatch(
  profile: ProfileRow,
  gridSize: number,
  rules: Partial<MatchConfig>,
): { match: MatchState; me: PlayerIdentity } {
  const uid = `u:${profile.id}`;
  const name = profile.username;
  const world = { name, bots: 0, difficulty: "NORMAL", untimed: true, io: { uid } } as const;
  // No spawn seed of its own: all players must have the same spawn points and props.
  const match = buildMatch(loadSave(), { ...world, spawnSeed: undefined, ...rules }, gridSize);
  return { match, me: { uid, name, look: netLook(match.entities[0]) } };
}

/** Throws the error of the last try. Returns quietly once the signal has come. */
export async function connectWithTries(
  connect: () => Promise<void>,
  signal: AbortSignal,
  onRetry: () => void,
): Promise<void> {
  for (let tried = 1; !signal.aborted; tried++) {
    try {
      return await connect();
    } catch (error) {
      if (signal.aborted) return;
      if (tried === TRIES) throw error;
      onRetry();
      await new Promise((done) => setTimeout(done, PAUSE_MS));
    }
  }
}
