/** What an ended life and a won round bring. */
import { addMyPassMatch } from "../../../data/player/colorPass";
import { grantProgress } from "../../../data/player/progress";
import { loadSave } from "../../../data/player/save";
import type { Amounts, PlayerSave } from "../../../data/types";
import { type LifeReport, settleIoSession } from "../../../online/worlds/lifeCalls";
import { keepWonStage, recordClassicIoWin, recordWonStage } from "../../../online/worlds/winners";
import { creditCoins, keepSave } from "../../keepSave";
import type { IoMode } from "./modes";

/** A shorter life is a match for the season pass only when it has won. */
const PASS_SECONDS = 30;

/** A life's figures, noted as it ends: the match forgets them with the next one. */
export interface LifeNotes extends LifeReport {
  won: boolean;
  cells: number;
  percent: number;
  /** Picked up and earned on the way. */
  coins: number;
}

export interface AonCampaignOutcome {
  /** The world after the one that was won. */
  next: string | null;
  done: boolean;
  failed?: true;
}

/** The save and the reward after the server has granted so much. Pure: it reads no storage, no clock and no server. */
function payLife(
  before: PlayerSave,
  life: LifeNotes,
  granted: Amounts,
): { save: PlayerSave; reward: Amounts } {
  const reward = { xp: granted.xp, coins: granted.coins + life.coins };
  const save = grantProgress(before, reward.xp, reward.coins);
  save.stats.territory += Math.round(life.cells);
  save.stats.boxes += life.boxes;
  if (life.eliminated) save.stats.eliminations++;
  return { save, reward };
}

/** Reports a life and stores what it has brought. Fails when the server doesn't answer. */
export async function settleLife(id: string, life: LifeNotes): Promise<Amounts> {
  if (life.won || life.active >= PASS_SECONDS) {
    await addMyPassMatch(life.won).catch(() => {}); // the season's points are no reason to bother the player
  }
  try {
    const granted = await settleIoSession(id, life);
    const { save, reward } = payLife(loadSave(), life, granted);
    keepSave(save);
    return reward;
  } finally {
    // What was picked up needs no word of the server's.
    if (life.coins > 0) creditCoins(life.coins);
  }
}

/** What a won round brings stands on the device at once: the tab may be closing. */
export function keepWin(mode: IoMode, worldId: string): void {
  creditCoins(mode.rules.reward);
  if (mode.id === "aoncamp") keepWonStage(worldId);
}

/** Crowns the player. Only a stage of the campaign has an outcome. */
export async function recordWin(mode: IoMode, worldId: string): Promise<AonCampaignOutcome | null> {
  if (mode.id === "classic") {
    await recordClassicIoWin(worldId).catch((error) => console.warn("[io] the win was not recorded", error));
  }
  if (mode.id !== "aoncamp") return null;
  try {
    const { worlds } = await recordWonStage(worldId);
    const stage = worlds.indexOf(worldId) + 1;
    return { next: worlds[stage] ?? null, done: stage >= worlds.length };
  } catch (error) {
    console.warn("[io] the win was not recorded", error);
    return { next: null, done: false, failed: true };
  }
}
