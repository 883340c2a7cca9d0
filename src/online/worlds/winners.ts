/** Who won each open world last, and how far the player has come in the all-or-nothing campaign. */
import { isServerId } from "../../core/ids";
import { soon } from "../../core/patience";
import { watchRows } from "../../core/rowFeeds";
import { callRpc, Refusal, withFields } from "../../core/rpc";
import { readJson, removeText, writeJson } from "../../core/storage";
import { accountStore } from "../../data/player/account";
import type { LookColumns } from "../../data/types";
import { randomTag } from "../channel";
import { isFields } from "../wire";

export type WinnerLook = Partial<LookColumns>;

export interface Winner {
  /** As its owner typed it. */
  name: string;
  /** True for the player who asked. */
  me: boolean;
  look?: WinnerLook | null;
}

interface ClassicIoWinners {
  /** By world id. */
  winners: Partial<Record<string, Winner>>;
}

export interface AonCampaignState extends ClassicIoWinners {
  /** World ids in the order of the stages. */
  worlds: string[];
  /** Stages that the player has won; the one after them is open. */
  max_cleared: number;
}

export async function fetchClassicIoWinners(): Promise<ClassicIoWinners> {
  return withFields(await callRpc<ClassicIoWinners | null>("get_classic_io_winners"), "winners");
}

/** The server accepts one win for each life, and none in its first 30 s. A repeated call changes nothing. */
export const recordClassicIoWin = (world: string, lifeId: string) =>
  callRpc("record_classic_io_win", { p_world: world, p_session_id: lifeId }, soon());

const WON_STAGE_KEY = "quillmoor.wonStage";

interface WonStage {
  world: string;
  /** The life that has won it. Older versions of the game kept none. */
  lifeId?: string;
}

/** Keeps a won stage on the device until the server has it: the tab may be closing. */
export function keepWonStage(stage: WonStage): void {
  writeJson(WON_STAGE_KEY, { ...stage, userId: accountStore.get().user?.id });
}

/** The stored stage, if the signed-in player has won it. */
function keptStage(): WonStage | null {
  const kept = readJson(WON_STAGE_KEY);
  if (!isFields(kept) || typeof kept.world !== "string") return null;
  if (kept.userId !== accountStore.get().user?.id) return null;
  return { world: kept.world, lifeId: isServerId(kept.lifeId) ? kept.lifeId : undefined };
}

/** The server accepts one stage for each life; a repeated call is harmless. A refused stage is dropped. */
export async function recordWonStage({ world, lifeId }: WonStage): Promise<AonCampaignState> {
  const forget = (): void => {
    if (keptStage()?.lifeId === lifeId) removeText(WON_STAGE_KEY);
  };
  try {
    const params = { p_world: world, p_session_id: lifeId };
    const state = await callRpc<AonCampaignState | null>("record_aon_campaign_win", params, soon());
    const campaign = withFields(state, "worlds");
    forget();
    return campaign;
  } catch (error) {
    if (error instanceof Refusal) forget();
    throw error;
  }
}

export async function fetchAonCampaign(): Promise<AonCampaignState> {
  const kept = keptStage();
  if (kept) await recordWonStage(kept).catch(() => {});
  return withFields(await callRpc<AonCampaignState | null>("get_aon_campaign"), "worlds", "winners");
}

/** Also calls `onChange` once the feed is connected: a win may have been missed. Returns a stop function. */
const feedOf = (name: string, table: string) => (onChange: () => void) =>
  watchRows(`${name}-${randomTag()}`, [{ table, onChange }], onChange);

export const subscribeClassicIoWinners = feedOf("classic-io-winners", "classic_io_winners");
export const subscribeAonCampaignWinners = feedOf("aon-campaign-winners", "aon_campaign_winners");
