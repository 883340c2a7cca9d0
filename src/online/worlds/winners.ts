/** Who won each open world last, and how far the player has come in the all-or-nothing campaign. */

import { watchRows } from "../../core/rowFeeds";
import { callRpc } from "../../core/rpc";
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

export const fetchAonCampaign = () => callRpc<AonCampaignState>("get_aon_campaign");

/** Wants an open life too. */
export const recordAonCampaignWin = (world: string) =>
  callRpc<AonCampaignState>("record_aon_campaign_win", { p_world: world });

/** `onChange` also comes when the feed begins to flow: a win may have been missed. Returns its stop. */
const feedOf = (name: string, table: string) => (onChange: () => void) =>
  watchRows(`${name}-${randomTag()}`, [{ table, onChange }], onChange);

export const subscribeClassicIoWinners = feedOf("classic-io-winners", "classic_io_winners");
export const subscribeAonCampaignWinners = feedOf("aon-campaign-winners", "aon_campaign_winners");
