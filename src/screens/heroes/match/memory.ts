/** The land as this tab last measured it, for a page that is loaded anew in the same round. */
import { readTabText, removeTabText, writeTabText } from "../../../core/storage";
import { isFields, isNumber } from "../../../online/wire";
import type { HeroesLand } from "../../../online/worlds/heroesCalls";
import { readTeams } from "../../../online/worlds/protocol";
import type { TeamLand } from "../../../sim/peers/teamLand";

const LAND_KEY = "quillmoor.heroesLand";

export interface KeptLand extends HeroesLand {
  roundKey: string;
  teams: TeamLand[];
  /** Device time at which the page was hidden or left. */
  at: number;
}

export const keepLand = (land: KeptLand): boolean => writeTabText(LAND_KEY, JSON.stringify(land));

export const forgetLand = (): boolean => removeTabText(LAND_KEY);

export function readLand(roundKey: string): KeptLand | null {
  let kept: unknown;
  try {
    kept = JSON.parse(readTabText(LAND_KEY) ?? "null");
  } catch {
    return null;
  }
  if (!isFields(kept) || kept.roundKey !== roundKey) return null;
  const { bluePercent, redPercent, at } = kept;
  const teams = readTeams(kept.teams);
  return isNumber(bluePercent) && isNumber(redPercent) && teams
    ? { roundKey, bluePercent, redPercent, teams, at: Number(at) || 0 }
    : null;
}
