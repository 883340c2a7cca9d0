/** What an ended life and a won round bring. */
import { callUntilAnswered } from "../../../core/rpc";
import { worldName } from "../../../data/campaign/campaign";
import { addMyPassMatch } from "../../../data/player/colorPass";
import { loadSave } from "../../../data/player/save";
import type { Amounts } from "../../../data/types";
import type { Translator } from "../../../i18n/translate";
import { keepWonStage, recordClassicIoWin, recordWonStage } from "../../../online/worlds/winners";
import { creditCoins, keepSave } from "../../keepSave";
import type { IoMode } from "./modes";
import { keepLife, type OpenLife, payLife } from "./openLives";

/** A shorter life is a match for the season pass only when it has won. */
const PASS_SECONDS = 30;

/** A life's figures, noted as it ends: the match forgets them with the next one. */
export interface LifeNotes extends OpenLife {
  won: boolean;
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

/** Stores an ended life on the device at once: its report, and what counts without the server's answer. */
export function noteLife(life: LifeNotes): void {
  const { cells, boxes, eliminated } = life;
  keepLife(life);
  const save = loadSave();
  save.stats.territory += Math.round(cells);
  save.stats.boxes += boxes;
  if (eliminated) save.stats.eliminations++;
  keepSave(save);
}

/** Reports a life, and returns what the server has paid for it. Throws when there is no answer. */
export function settleLife(life: LifeNotes): Promise<Amounts> {
  if (life.won || life.active >= PASS_SECONDS) addMyPassMatch(life.won);
  return payLife(life);
}

/** Stores what a won round brings on the device at once, because the tab may be closing. */
export function keepWin(mode: IoMode, world: string, lifeId: string): void {
  void creditCoins(mode.rules.reward);
  if (mode.id === "aoncamp") keepWonStage({ world, lifeId });
}

/** Records the player as the world's winner. Only a stage of the campaign has an outcome. */
export async function recordWin(
  mode: IoMode,
  world: string,
  lifeId: string,
): Promise<AonCampaignOutcome | null> {
  const isStage = mode.id === "aoncamp";
  try {
    if (mode.id === "classic") await callUntilAnswered(() => recordClassicIoWin(world, lifeId));
    if (!isStage) return null;
    const { worlds } = await callUntilAnswered(() => recordWonStage({ world, lifeId }));
    const stage = worlds.indexOf(world) + 1;
    return { next: worlds[stage] ?? null, done: stage >= worlds.length };
  } catch (error) {
    console.warn("[io] the win was not recorded", error);
    return isStage ? { next: null, done: false, failed: true } : null;
  }
}
