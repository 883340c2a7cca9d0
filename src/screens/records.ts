/** The most land the player has held in each match, in percent with one decimal. It stays on the device. */
import { numberAt } from "../core/numbers";
import { readJson, writeJson } from "../core/storage";

const KEY = "qm.records.v1";
/** Percentage points by which a run must beat a record, since records are stored rounded. */
const MARGIN = 0.05;

export function loadBestRecords(): Record<string, number> {
  const stored = readJson(KEY);
  return stored && typeof stored === "object" ? (stored as Record<string, number>) : {};
}

/** Keeps a better percentage. True when it beats an earlier record, not for the first one. */
export function recordBest(key: string, percent: number): boolean {
  const records = loadBestRecords();
  const previous = numberAt(records, key);
  if (percent <= previous + MARGIN) return false;
  writeJson(KEY, { ...records, [key]: Math.round(percent * 10) / 10 });
  return previous > 0;
}
