/** The verdict of a round, and what it brings. */
import { grantProgress } from "../../../data/player/progress";
import { loadSave } from "../../../data/player/save";
import {
  collectHeroesRound,
  type HeroesLand,
  type HeroesRoundResult,
  NO_HEROES_BEST,
  settleHeroesRound,
} from "../../../online/worlds/heroesCalls";
import { teamStandings } from "../../../sim/territory";
import type { MatchState } from "../../../sim/types";
import { keepAccountFigures, keepSave } from "../../keepSave";

export interface HeroesVerdict extends HeroesRoundResult {
  /** This device's own count, which the server has neither confirmed nor rewarded. */
  failed?: true;
}

export const NO_LAND: HeroesLand = { bluePercent: 0, redPercent: 0 };

export function measureLand(match: MatchState): HeroesLand {
  const standings = teamStandings(match);
  const percentOf = (id: string): number => standings.find(({ team }) => team === id)?.percent ?? 0;
  return { bluePercent: percentOf("blue"), redPercent: percentOf("red") };
}

function ownVerdict(land: HeroesLand | null): HeroesVerdict {
  const { bluePercent, redPercent } = land ?? NO_LAND;
  const lead = bluePercent - redPercent;
  const winner = land && (lead > 0 ? "blue" : lead < 0 ? "red" : "draw");
  return {
    bluePercent,
    redPercent,
    winner,
    coins: 0,
    xp: 0,
    gold: false,
    best: NO_HEROES_BEST,
    failed: true,
  };
}

/**
 * Reports an ended round and stores its reward. Without `land` the player missed the end, and it asks for the
 * others' verdict: null while there is none yet. Never fails.
 */
export async function settleHeroes(roundKey: string, land: HeroesLand | null): Promise<HeroesVerdict | null> {
  // The account's row may bring the reward into the save before the answer comes, as in the menu of a player who has
  // left. Added to the figures from before the call, it counts only once.
  const { level, xp, coins } = loadSave();
  let result: HeroesRoundResult | null;
  try {
    result = land
      ? await settleHeroesRound({ data: { roundKey, ...land } })
      : await collectHeroesRound({ data: { roundKey } });
  } catch (error) {
    console.warn("[heroes] the round could not be reported", error);
    return ownVerdict(land);
  }
  if (!result) return null;
  keepSave(grantProgress({ ...loadSave(), level, xp, coins }, result.xp, result.coins));
  void keepAccountFigures();
  return result;
}
