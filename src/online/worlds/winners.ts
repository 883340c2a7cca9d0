/** Who won each open world last, and how far the player has come in the all-or-nothing campaign. */
import { isServerId } from "../../core/ids";
import { soon } from "../../core/patience";
import { watchRows } from "../../core/rowFeeds";
import { callRpc, withFields } from "../../core/rpc";
import { readJson, removeText } from "../../core/storage";
import { accountStore } from "../../data/player/account";
import {
  keepOwed,
  OWED_KEYS,
  type Owed,
  type OwedList,
  openEntries,
  readOwed,
  sendOwed,
} from "../../data/player/owed";
import type { LookColumns } from "../../data/types";
import { randomTag } from "../channel";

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

/** A won land of the campaign. Its id is that of the life that has won it. */
export interface WonLand extends Owed {
  world: string;
}

const LANDS: OwedList<WonLand> = {
  key: OWED_KEYS.lands,
  read(stored) {
    const owed = readOwed(stored);
    return owed && typeof stored.world === "string" ? { ...owed, world: stored.world } : null;
  },
};

/** Keeps a won land on the device until the server has it: the tab may be closing. */
export const keepWonLand = (land: WonLand): boolean => keepOwed(LANDS, land);

/** The server accepts one land for each life, and repeats its answer. */
export const recordWonLand = (land: WonLand, tries?: number): Promise<AonCampaignState> =>
  sendOwed(
    LANDS,
    land,
    async () => {
      const params = { p_world: land.world, p_session_id: isServerId(land.id) ? land.id : undefined };
      const state = await callRpc<AonCampaignState | null>("record_aon_campaign_win", params, soon());
      return withFields(state, "worlds");
    },
    tries,
  );

/** Takes over the land that an open tab of an older version has stored, which may not know its life. */
function takeFormerLand(): void {
  const stored = Object(readJson(OWED_KEYS.formerLand));
  const land = LANDS.read({ ...stored, id: stored.lifeId ?? stored.world });
  if (land && keepOwed(LANDS, land)) removeText(OWED_KEYS.formerLand);
}

/** Records the lands that earlier pages of this account could not, one after the other, as each opens the next. */
export async function recordWonLands(userId: string, tries?: number): Promise<void> {
  takeFormerLand();
  for (const land of openEntries(LANDS, userId)) await recordWonLand(land, tries).catch(() => {});
}

export async function fetchAonCampaign(): Promise<AonCampaignState> {
  const userId = accountStore.get().user?.id;
  if (userId) await recordWonLands(userId, 1);
  return withFields(await callRpc<AonCampaignState | null>("get_aon_campaign"), "worlds", "winners");
}

/** Also calls `onChange` once the feed is connected: a win may have been missed. Returns a stop function. */
const feedOf = (name: string, table: string) => (onChange: () => void) =>
  watchRows(`${name}-${randomTag()}`, [{ table, onChange }], onChange);

export const subscribeClassicIoWinners = feedOf("classic-io-winners", "classic_io_winners");
export const subscribeAonCampaignWinners = feedOf("aon-campaign-winners", "aon_campaign_winners");
