/** What the device stores about its round, for the next time that the page is loaded. */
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
import {
  collectHeroesRound,
  type HeroesLand,
  type HeroesRoundResult,
  settleHeroesRound,
} from "../../../online/worlds/heroesCalls";
import { readTeams } from "../../../online/worlds/protocol";
import type { TeamLand } from "../../../sim/peers/teamLand";
import { keepAccountFigures } from "../../keepSave";

const LAND_KEY = "quillmoor.heroesLand";
const ROUND_KEY = "quillmoor.heroesRound";

/** The land as this tab last measured it. */
export interface KeptLand extends HeroesLand {
  roundKey: string;
  teams: TeamLand[];
  /** The player saw the round end with this land. */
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

/** Called when the round's reward has arrived and nothing is left to collect. */
export function forgetRound(roundKey: string): void {
  if (readText(ROUND_KEY) === roundKey) removeText(ROUND_KEY);
}

/**
 * Collects the reward of the previous round, in case the player or the server was away at its end. `next` is
 * the key of the round that begins; null in the lobby. Returns the verdict, if the player took part.
 */
export async function collectFormerRound(next: string | null): Promise<HeroesRoundResult | null> {
  const former = readText(ROUND_KEY);
  if (next) writeText(ROUND_KEY, next);
  if (!former || former === next) return null;
  const land = readLand(former);
  const ask = () =>
    land?.isFinal
      ? settleHeroesRound({ data: { ...land, roundKey: former } })
      : collectHeroesRound({ data: { roundKey: former } });
  const verdict = await collect(ask);
  // A round without a winner stays remembered, so that the next round can tell the player about it.
  if (verdict?.winner) forgetRound(former);
  return verdict;
}

/** What the player earned by reports that others sent later. The server has credited it already. */
export const collectLatePay = (roundKey: string): Promise<HeroesRoundResult | null> =>
  collect(() => collectHeroesRound({ data: { roundKey } }));

async function collect(ask: () => Promise<HeroesRoundResult | null>): Promise<HeroesRoundResult | null> {
  const verdict = await callUntilAnswered(ask).catch(() => null);
  if (verdict && (verdict.xp > 0 || verdict.coins > 0)) void keepAccountFigures();
  return verdict;
}
