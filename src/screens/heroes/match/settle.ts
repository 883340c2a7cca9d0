/** The verdict of a round, and what it brings. */
import { creditProgress, refreshProfile } from "../../../data/player/account";
import { grantProgress } from "../../../data/player/progress";
import { loadSave } from "../../../data/player/save";
import {
  type HeroesLand,
  type HeroesRoundResult,
  NO_HEROES_BEST,
  settleHeroesRound,
} from "../../../online/worlds/heroesCalls";
import { teamStandings } from "../../../sim/territory";
import type { MatchState } from "../../../sim/types";
import { keepSave } from "../../keepSave";

export interface HeroesVerdict extends HeroesRoundResult {
  /** The server has not confirmed it: it is this device's own count, and has brought nothing. */
  failed?: true;
}

export function measureLand(match: MatchState): HeroesLand {
  const standings = teamStandings(match);
  const percentOf = (id: string): number => standings.find(({ team }) => team === id)?.percent ?? 0;
  return { bluePercent: percentOf("blue"), redPercent: percentOf("red") };
}

function ownVerdict(land: HeroesLand): HeroesVerdict {
  const lead = land.bluePercent - land.redPercent;
  const winner = lead > 0 ? "blue" : lead < 0 ? "red" : "draw";
  return { ...land, winner, coins: 0, xp: 0, gold: false, best: NO_HEROES_BEST, failed: true };
}

/** Reports an ended round, and stores its reward with the coins that the player has picked up. Never fails. */
export async function settleHeroes(
  roundKey: string,
  land: HeroesLand,
  pickedUp: number,
): Promise<HeroesVerdict> {
  // A player who has left meanwhile gets the payment from the menu, which reads the profile: it must not count twice.
  const { level, xp, coins } = loadSave();
  const result = await settleHeroesRound({ data: { roundKey, ...land } }).catch((error) => {
    console.warn("[heroes] the round could not be reported", error);
    return null;
  });
  if (!result) return ownVerdict(land);
  keepSave(grantProgress({ ...loadSave(), level, xp, coins }, result.xp, result.coins + pickedUp));
  // A failed credit waits on the device and is tried again.
  void (pickedUp > 0 ? creditProgress(0, pickedUp).catch(() => {}) : refreshProfile());
  return result;
}
