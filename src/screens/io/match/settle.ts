/** What an ended life and a won round bring. */
import { worldName } from "../../../data/campaign/campaign";
import { callFor } from "../../../data/player/owed";
import { loadSave } from "../../../data/player/save";
import type { Translator } from "../../../i18n/translate";
import { keepWonLand, recordClassicIoWin, recordWonLand, type WonLand } from "../../../online/worlds/winners";
import { creditCoins, keepSave } from "../../keepSave";
import type { IoMode } from "./modes";
import { keepReports, type RunningLife } from "./openLives";

/** A life's figures, noted as it ends: the match forgets them with the next one. */
export interface LifeNotes extends RunningLife {
  cells: number;
  percent: number;
}

export interface AonCampaignOutcome {
  /** The world after the one that was won. */
  next: string | null;
  done: boolean;
  failed?: true;
}

export function outcomeText({ next, done, failed }: AonCampaignOutcome, t: Translator): string {
  if (failed) return t("aoncamp.notRecorded");
  return done || !next ? t("aoncamp.allDone") : t("aoncamp.unlocked", { world: worldName(next, t) });
}

/** Stores an ended life on the device at once: its reports, and what counts without the server's answer. */
export function noteLife(life: LifeNotes): void {
  const { cells, boxes, eliminated } = life;
  keepReports(life);
  const save = loadSave();
  save.stats.territory += Math.round(cells);
  save.stats.boxes += boxes;
  if (eliminated) save.stats.eliminations++;
  keepSave(save);
}

/** Stores what a won round brings on the device at once, because the tab may be closing. */
export function keepWin(mode: IoMode, land: WonLand): void {
  void creditCoins(mode.rules.reward);
  if (mode.id === "aoncamp") keepWonLand(land);
}

/**
 * Records the player as the world's winner. Only a stage of the campaign has an outcome. The crown of a classic world
 * doesn't wait on the device: sent late, it would be taken from a later winner.
 */
export async function recordWin(mode: IoMode, land: WonLand): Promise<AonCampaignOutcome | null> {
  const { world, id } = land;
  const isStage = mode.id === "aoncamp";
  try {
    if (mode.id === "classic") await callFor(land, () => recordClassicIoWin(world, id));
    if (!isStage) return null;
    const { worlds } = await recordWonLand(land);
    const stage = worlds.indexOf(world) + 1;
    return { next: worlds[stage] ?? null, done: stage >= worlds.length };
  } catch (error) {
    console.warn("[io] the win was not recorded", error);
    return isStage ? { next: null, done: false, failed: true } : null;
  }
}
