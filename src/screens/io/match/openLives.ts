/** Lives that the device remembers: while they run, and until the server has paid them. */
import { isServerId } from "../../../core/ids";
import { addMyPassMatch } from "../../../data/player/colorPass";
import {
  keepOwed,
  OWED_KEYS,
  type Owed,
  type OwedList,
  openEntries,
  owedEntries,
  readOwed,
  sendOwed,
  settleOwed,
} from "../../../data/player/owed";
import type { Amounts } from "../../../data/types";
import { isCount, isNumber } from "../../../online/wire";
import { type LifeReport, settleIoSession } from "../../../online/worlds/lifeCalls";
import { keepAccountFigures } from "../../keepSave";

/** The page of a running life says four times a minute that it lives, which holds for three minutes. */
const HELD_MS = 180_000;
export const SAY_AGAIN_MS = 15_000;
/** A shorter life is a match for the season pass only when it has won. */
const PASS_SECONDS = 30;

interface OpenLife extends LifeReport, Owed {}

/** As it was at the time `at`, when its page last said that it lives. */
export interface RunningLife extends OpenLife {
  /** Of the season pass, for which a life is a match. */
  matchId: string;
  won: boolean;
}

/** Ended lives. */
const LIVES: OwedList<OpenLife> = {
  key: OWED_KEYS.lives,
  read(stored) {
    const owed = readOwed(stored);
    const { active, peak, kos, boxes, eliminated } = stored;
    if (!owed || !isServerId(owed.id) || !isNumber(active) || !isNumber(peak)) return null;
    if (!isCount(kos) || !isCount(boxes)) return null;
    return { ...owed, active, peak, kos, boxes, eliminated: eliminated === true };
  },
};

/** Apart from the ended ones, which every menu pays at once, and the server pays a life only once. */
const RUNNING: OwedList<RunningLife> = {
  key: OWED_KEYS.runningLives,
  read(stored) {
    const life = LIVES.read(stored);
    const { matchId, won } = stored;
    return life && isServerId(matchId) ? { ...life, matchId, won: won === true } : null;
  },
};

/**
 * Stores a running life as it is now, so that it is paid though its page ends without a word. `heldAt`: when that was
 * last done. False if the page has slept since, and another one has taken it for gone and collected the life.
 */
export function holdLife(life: RunningLife, heldAt: number): boolean {
  const isHeld = Date.now() - heldAt < HELD_MS || owedEntries(RUNNING).some(({ id }) => id === life.id);
  if (isHeld) keepOwed(RUNNING, life);
  return isHeld;
}

/** Stores the reports of a life that ends, or would end with its page. They may follow again. */
export function keepReports(life: RunningLife): void {
  const { matchId, won, active } = life;
  keepOwed(LIVES, life);
  if (won || active >= PASS_SECONDS) addMyPassMatch(won, matchId);
  // A copy, because only the running life is settled, and its reward is still to come.
  settleOwed(RUNNING, { ...life });
}

/** Reports a life, and returns what the server has paid. Without an answer the life stays open. */
export async function payLife(life: OpenLife, tries?: number): Promise<Amounts> {
  const granted = await sendOwed(LIVES, life, () => settleIoSession(life.id, life), tries);
  void keepAccountFigures();
  return granted;
}

/** Collects the rewards of lives that earlier pages of this account left open. */
export async function payOpenLives(userId: string, tries?: number): Promise<void> {
  for (const life of openEntries(RUNNING, userId)) if (Date.now() - life.at >= HELD_MS) keepReports(life);
  await Promise.all(openEntries(LIVES, userId).map((life) => payLife(life, tries).catch(() => {})));
}
