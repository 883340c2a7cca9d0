/** Lives that are not paid yet. The device keeps their reports: the tab may be closing. */
import { isServerId } from "../../../core/ids";
import { callUntilAnswered } from "../../../core/rpc";
import { readJson, writeJson } from "../../../core/storage";
import { requireAccount } from "../../../data/player/account";
import type { Amounts } from "../../../data/types";
import { isCount, isFields, isNumber } from "../../../online/wire";
import { type LifeReport, settleIoSession } from "../../../online/worlds/lifeCalls";
import { keepAccountFigures } from "../../keepSave";

const KEY = "quillmoor.openLives";
/** The server remembers no more lives than these. */
const MOST = 10;

export interface OpenLife extends LifeReport {
  id: string;
  /** The account that played it. */
  userId: string | undefined;
}

function isOpenLife(life: unknown): life is OpenLife {
  if (!isFields(life) || !isServerId(life.id)) return false;
  return isNumber(life.active) && isNumber(life.peak) && isCount(life.kos) && isCount(life.boxes);
}

function openLives(): OpenLife[] {
  const stored = readJson(KEY);
  return Array.isArray(stored) ? stored.filter(isOpenLife) : [];
}

const livesBut = (id: string): OpenLife[] => openLives().filter((life) => life.id !== id);

/** Replaces an earlier report of the same life. */
export function keepLife({ id, userId, active, peak, kos, boxes, eliminated }: OpenLife): void {
  writeJson(KEY, [...livesBut(id), { id, userId, active, peak, kos, boxes, eliminated }].slice(-MOST));
}

/** Reports a life, and returns what the server has paid. Without an answer the life stays open. */
export async function payLife(life: OpenLife): Promise<Amounts> {
  const granted = await callUntilAnswered(async () => {
    requireAccount(life.userId);
    return settleIoSession(life.id, life);
  });
  writeJson(KEY, livesBut(life.id));
  void keepAccountFigures();
  return granted;
}

/** Collects the rewards of lives that an earlier visit left open. */
export function payOpenLives(userId: string): void {
  for (const life of openLives()) if (life.userId === userId) payLife(life).catch(() => {});
}
