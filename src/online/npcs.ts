/** Names, species and personalities of computer players in online matches. The lists wrap around. */
import { type ColorPair, lighten, pickDistinctColors } from "../core/color";
import { MOVEMENT } from "../core/tuning";
import { BOT_SPECIES } from "../sim/bots/botRoster";
import type { MatchState, Personality } from "../sim/types";

export const MATCH_NPC_NAMES = ["Coco", "Mango", "Pebble", "Splash", "Nimbus", "Sushi", "Momo", "Yuzu"];
export const MATCH_NPC_SPECIES = BOT_SPECIES.slice(0, MATCH_NPC_NAMES.length);

export const IO_NPC_NAMES = [...MATCH_NPC_NAMES, "Ziggy", "Bloop"];
export const IO_NPC_SPECIES = [...MATCH_NPC_SPECIES, "capybara", "magicalbunny"];

export const NPC_PERSONALITIES: readonly Personality[] = [
  "EXPLORER",
  "COLLECTOR",
  "DEFENSIVE",
  "AGGRESSIVE",
  "RISKY",
];

/** Cells per second. */
export const NPC_SPEED = MOVEMENT.speed * 0.9;

export const nth = <T>(list: readonly T[], n: number): T => list[n % list.length];

export const isNpc = (uid: string): boolean => uid.startsWith("npc:");

/** A colour that nobody in the match wears. */
export function freeNpcColors({ entities }: MatchState): ColorPair {
  const worn = entities.filter((entity) => !entity.departed).map((entity) => entity.base);
  const [base = "#5b7bff"] = pickDistinctColors(worn, 1, Math.random);
  return { base, light: lighten(base) };
}
