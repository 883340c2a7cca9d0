import { setGridSize } from "../../core/tuning";
import { saveLook } from "../../data/catalogue/look";
import type { PlayerSave } from "../../data/types";
import { createMatch } from "../../sim/match";
import { enableSmartNpcs, startNpcWaves } from "../../sim/modes";
import type { MatchConfig, MatchState } from "../../sim/types";

/** What the address may set in a match against bots. */
export type MatchOptions = Pick<MatchConfig, "seed" | "bots" | "spawnSeed"> & { slot?: number };

/** A match of the save's player, on a square grid of so many cells a side. */
export function buildMatch(save: PlayerSave, rules: Partial<MatchConfig>, gridSize = 120): MatchState {
  const { base, light, ...look } = saveLook(save);
  setGridSize(gridSize);
  return createMatch({
    ...look,
    color: { base, light },
    name: save.username,
    spawnSeed: Math.floor(Math.random() * 2 ** 31),
    ...rules,
  });
}

/** A match against bots. More of them join as it goes on. */
export function buildPlayMatch(save: PlayerSave, rules: Partial<MatchConfig>): MatchState {
  const match = buildMatch(save, rules);
  startNpcWaves(match);
  enableSmartNpcs(match);
  return match;
}

/** The rules that an address sets; what it leaves out stays as it is. */
export function optionRules({ seed, bots, spawnSeed, slot }: MatchOptions): Partial<MatchConfig> {
  return {
    ...(seed !== undefined && { seed }),
    ...(bots !== undefined && { bots: Math.max(1, Math.floor(bots)) }),
    ...(spawnSeed !== undefined && { spawnSeed }),
    ...(slot !== undefined && { playerSlot: Math.floor(slot) }),
  };
}
