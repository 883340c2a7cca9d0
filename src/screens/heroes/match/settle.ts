/** The verdict of a round, and what it brings. */
import { callUntilAnswered } from "../../../core/rpc";
import type { Translator } from "../../../i18n/translate";
import {
  collectHeroesRound,
  type HeroesLand,
  type HeroesRoundResult,
  NO_HEROES_BEST,
} from "../../../online/worlds/heroesCalls";
import { teamStandings } from "../../../sim/territory";
import type { MatchState } from "../../../sim/types";
import { keepAccountFigures } from "../../keepSave";
import { reportEnd, type SeenEnd, unheardEnd } from "./ends";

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
 * Reports how a round ended and returns the verdict: null while there is none. Without `end` the player has nothing to
 * report, and gets the others' verdict. Never fails.
 */
export async function settleHeroes(roundKey: string, end: SeenEnd | null): Promise<HeroesVerdict | null> {
  let verdict: HeroesRoundResult | null;
  try {
    verdict = end ? await reportEnd(end, 1) : await collectHeroesRound({ data: { roundKey, read: false } });
  } catch (error) {
    console.warn("[heroes] the round could not be reported", error);
    return ownVerdict(end?.away ? null : end);
  }
  if (verdict) void keepAccountFigures();
  return verdict;
}

/** The verdict of a `paidRound`, which counts as read with it. Null if the server can't be reached. */
export async function readPaidRound(userId: string, roundKey: string): Promise<HeroesRoundResult | null> {
  // The round may only have no winner because this device's report got lost.
  const end = unheardEnd(userId, roundKey);
  if (end) await reportEnd(end).catch(() => {});
  const ask = () => collectHeroesRound({ data: { roundKey, read: true } });
  const verdict = await callUntilAnswered(ask).catch(() => null);
  if (verdict) void keepAccountFigures();
  return verdict;
}

/** What the lobby or the next round tells of a round whose card the player may have missed. */
export function tellFormer(former: HeroesRoundResult | null, t: Translator): string | null {
  if (!former) return null;
  if (former.coins > 0) return t("heroes.formerWon", { n: former.coins });
  return former.winner ? null : t("heroes.formerUnseen");
}
