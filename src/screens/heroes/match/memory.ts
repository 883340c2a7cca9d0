/** What a device keeps of its round for the next time that the page is loaded. */
import { callUntilAnswered } from "../../../core/rpc";
import {
  readTabText,
  readText,
  removeTabText,
  removeText,
  writeTabText,
  writeText,
} from "../../../core/storage";
import { isFields, isNumber } from "../../../online/wire";
import { collectHeroesRound, type HeroesLand, settleHeroesRound } from "../../../online/worlds/heroesCalls";
import { readTeams } from "../../../online/worlds/protocol";
import type { TeamLand } from "../../../sim/peers/teamLand";
import { keepAccountFigures } from "../../keepSave";

const LAND_KEY = "quillmoor.heroesLand";
const ROUND_KEY = "quillmoor.heroesRound";

/** The land as this tab last measured it. */
export interface KeptLand extends HeroesLand {
  roundKey: string;
  teams: TeamLand[];
  /** The player has seen the round end with it. */
  isFinal: boolean;
}

export function keepLand(land: KeptLand | null): void {
  if (land) writeTabText(LAND_KEY, JSON.stringify(land));
  else removeTabText(LAND_KEY);
}

export function readLand(roundKey: string): KeptLand | null {
  let kept: unknown;
  try {
    kept = JSON.parse(readTabText(LAND_KEY) ?? "null");
  } catch {
    return null;
  }
  if (!isFields(kept) || kept.roundKey !== roundKey) return null;
  const { bluePercent, redPercent, isFinal } = kept;
  const teams = readTeams(kept.teams);
  return isNumber(bluePercent) && isNumber(redPercent) && teams
    ? { roundKey, bluePercent, redPercent, teams, isFinal: isFinal === true }
    : null;
}

/** The round's reward has come: nothing is left to collect. */
export function forgetRound(roundKey: string): void {
  if (readText(ROUND_KEY) === roundKey) removeText(ROUND_KEY);
}

/**
 * Collects the reward of the round before, in case its player was away when it ended, or the server was. `next` is the
 * round that begins; null asks on the way there. True when nobody has seen the end.
 */
export async function collectFormerRound(next: string | null): Promise<boolean> {
  const former = readText(ROUND_KEY);
  if (next) writeText(ROUND_KEY, next);
  if (!former || former === next) return false;
  const land = readLand(former);
  const ask = () =>
    land?.isFinal
      ? settleHeroesRound({ data: { ...land, roundKey: former } })
      : collectHeroesRound({ data: { roundKey: former } });
  const verdict = await callUntilAnswered(ask).catch(() => null);
  if (!verdict) return false;
  // Of a round without a winner the player hears in the next one.
  if (verdict.winner) forgetRound(former);
  if (verdict.xp > 0 || verdict.coins > 0) void keepAccountFigures();
  return !verdict.winner;
}
