/** The land with which the player saw rounds end, until the server has heard of it. */
import {
  callFor,
  keepOwed,
  OWED_KEYS,
  type Owed,
  type OwedList,
  openEntries,
  owedEntries,
  readOwed,
  settleOwed,
} from "../../../data/player/owed";
import { isNumber } from "../../../online/wire";
import {
  type HeroesEnd,
  type HeroesRoundResult,
  settleHeroesRound,
} from "../../../online/worlds/heroesCalls";

/** Its id is the round's key. */
export interface SeenEnd extends Owed, Omit<HeroesEnd, "roundKey"> {}

const ENDS: OwedList<SeenEnd> = {
  key: OWED_KEYS.heroesEnds,
  read(stored) {
    const owed = readOwed(stored);
    const { bluePercent, redPercent, away } = stored;
    if (!owed || !isNumber(bluePercent) || !isNumber(redPercent)) return null;
    return { ...owed, bluePercent, redPercent, away: away === true };
  },
};

/** Call it before the first report. */
export const keepEnd = (end: SeenEnd): boolean => keepOwed(ENDS, end);

/** The round goes on after all. */
export const dropEnd = (end: SeenEnd): void => settleOwed(ENDS, end);

/** Returns the verdict, or null while somebody else may still report the end. Fails without an answer. */
export async function reportEnd(end: SeenEnd, tries?: number): Promise<HeroesRoundResult | null> {
  const verdict = await callFor(end, () => settleHeroesRound({ data: { ...end, roundKey: end.id } }), tries);
  if (verdict) settleOwed(ENDS, end);
  return verdict;
}

/** What the server hasn't heard of a round that this device saw end. */
export const unheardEnd = (userId: string, roundKey: string): SeenEnd | undefined =>
  owedEntries(ENDS).find((end) => end.id === roundKey && end.userId === userId);

/** Reports what earlier rounds and pages could not. The server then names the round as one that has paid. */
export async function reportEnds(userId: string, tries?: number): Promise<void> {
  await Promise.all(openEntries(ENDS, userId).map((end) => reportEnd(end, tries).catch(() => {})));
}
