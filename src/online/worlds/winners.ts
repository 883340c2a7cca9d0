/** Who won each open world last, and how far the player has come in the all-or-nothing campaign. */
import { watchRows } from "../../core/rowFeeds";
import { callRpc, Refusal } from "../../core/rpc";
import { readJson, removeText, writeJson } from "../../core/storage";
import { accountStore } from "../../data/player/account";
import type { LookColumns } from "../../data/types";
import { randomTag } from "../channel";

export type WinnerLook = Partial<LookColumns>;

export interface Winner {
  /** As its owner typed it. */
  name: string;
  /** The player who asked. */
  me: boolean;
  look?: WinnerLook | null;
}

export interface ClassicIoWinners {
  /** By world id. */
  winners: Partial<Record<string, Winner>>;
}

export interface AonCampaignState extends ClassicIoWinners {
  /** World ids in the order of the stages. */
  worlds: string[];
  /** Stages that the player has won; the one after them is open. */
  max_cleared: number;
}

export const fetchClassicIoWinners = () => callRpc<ClassicIoWinners>("get_classic_io_winners");

/** The server takes a win only from a life that is still open, and at least 30 s old. */
export const recordClassicIoWin = (world: string) => callRpc("record_classic_io_win", { p_world: world });

const WON_STAGE_KEY = "quillmoor.wonStage";

/** Keeps a won stage on the device until the server has it: the tab may be closing. */
export function keepWonStage(world: string): void {
  writeJson(WON_STAGE_KEY, { world, userId: accountStore.get().user?.id });
}

/** The server takes it while the life is open in which it was won. What it refuses is not kept. */
export async function recordWonStage(world: string): Promise<AonCampaignState> {
  try {
    const state = await callRpc<AonCampaignState>("record_aon_campaign_win", { p_world: world });
    removeText(WON_STAGE_KEY);
    return state;
  } catch (error) {
    if (error instanceof Refusal) removeText(WON_STAGE_KEY);
    throw error;
  }
}

export async function fetchAonCampaign(): Promise<AonCampaignState> {
  const kept = readJson(WON_STAGE_KEY) as { world?: string; userId?: string } | undefined;
  if (typeof kept?.world === "string" && kept.userId === accountStore.get().user?.id) {
    await recordWonStage(kept.world).catch(() => {});
  }
  return callRpc<AonCampaignState>("get_aon_campaign");
}

/** `onChange` also comes when the feed begins to flow: a win may have been missed. Returns its stop. */
const feedOf = (name: string, table: string) => (onChange: () => void) =>
  watchRows(`${name}-${randomTag()}`, [{ table, onChange }], onChange);

export const subscribeClassicIoWinners = feedOf("classic-io-winners", "classic_io_winners");
export const subscribeAonCampaignWinners = feedOf("aon-campaign-winners", "aon_campaign_winners");
