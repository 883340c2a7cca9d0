/** A match full of characters as different as they can be, for pictures and measures. */
import { GENERATED_COLORS } from "../../core/color";
import { setGridSize } from "../../core/tuning";
import { GLASSES } from "../../data/catalogue/glasses";
import { HATS } from "../../data/catalogue/hats";
import { SHIRTS } from "../../data/catalogue/shirts";
import { SPECIES } from "../../data/catalogue/species";
import { createMatch } from "../../sim/match";
import type { MatchEntity, MatchState } from "../../sim/types";

/** On dry land. */
const CROWD_CENTRE = 60;

const SPECIES_IDS = [...SPECIES.keys()];

/** Puts it so many cells from the crowd's centre. */
export function standAt(entity: MatchEntity, dx: number, dy: number, heading = Math.PI / 2): void {
  const px = CROWD_CENTRE + dx;
  const py = CROWD_CENTRE + dy;
  Object.assign(entity, { free: true, heading, px, py, cx: Math.floor(px), cy: Math.floor(py) });
}

/** Looks with consecutive numbers go through all species. */
export function dress(entity: MatchEntity, look: number): void {
  const pick = <T>(list: readonly T[], step: number): T => list[(look * step) % list.length];
  const { base, light } = pick(GENERATED_COLORS, 17);
  const worn = { hat: pick(HATS, 7).id, shirt: pick(SHIRTS, 5).id, glasses: pick(GLASSES, 3).id };
  Object.assign(entity, { species: pick(SPECIES_IDS, 11), base, light, ...worn });
}

/** `first` is the number of the first look. */
export function crowdMatch(count: number, first = 0, worldId = "summer"): MatchState {
  setGridSize(120);
  const color = { base: "#ff5ea8", light: "#ffa6d1" };
  const state = createMatch({ color, worldId, spawnSeed: 7, bots: Math.min(count - 1, 1) });
  // More than a world has homes for.
  for (let id = 2; id < count; id++) state.entities.push({ ...state.entities[1], id, boosts: {} });
  for (const entity of state.entities) {
    dress(entity, first + entity.id);
    standAt(entity, 0, 0);
  }
  return state;
}
