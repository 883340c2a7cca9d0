/** Reports of lives that are not paid yet. */
import { isServerId } from "../../../core/ids";
import {
  keepOwed,
  OWED_KEYS,
  type Owed,
  type OwedList,
  openEntries,
  readOwed,
  sendOwed,
} from "../../../data/player/owed";
import type { Amounts } from "../../../data/types";
import { isCount, isNumber } from "../../../online/wire";
import { type LifeReport, settleIoSession } from "../../../online/worlds/lifeCalls";
import { keepAccountFigures } from "../../keepSave";

export interface OpenLife extends LifeReport, Owed {}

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

/** Stores a life, in the place of an earlier report of it. */
export const keepLife = (life: OpenLife): boolean => keepOwed(LIVES, life);

/** Reports a life, and returns what the server has paid. Without an answer the life stays open. */
export async function payLife(life: OpenLife, tries?: number): Promise<Amounts> {
  const granted = await sendOwed(LIVES, life, () => settleIoSession(life.id, life), tries);
  void keepAccountFigures();
  return granted;
}

/** Collects the rewards of lives that earlier pages of this account left open. */
export async function payOpenLives(userId: string, tries?: number): Promise<void> {
  await Promise.all(openEntries(LIVES, userId).map((life) => payLife(life, tries).catch(() => {})));
}
