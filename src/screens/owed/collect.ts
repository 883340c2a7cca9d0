import { IMPATIENT_TRIES } from "../../core/rpc";
import { tellReachedMaps } from "../../data/campaign/reachedMap";
import { reportPassMatches } from "../../data/player/colorPass";
import { recordWonLands } from "../../online/worlds/winners";
import { reportEnds } from "../heroes/match/ends";
import { payOpenLives } from "../io/match/openLives";
import { settleOpenRounds } from "../play/round/openRounds";

/** All that the device still owes the server for an account, or the server the account. */
const KINDS = [
  settleOpenRounds,
  payOpenLives,
  reportEnds,
  recordWonLands,
  reportPassMatches,
  tellReachedMaps,
];

/** Soon gives up without an answer, since `useOwed` asks again. */
export async function collectOwed(userId: string): Promise<void> {
  await Promise.all(KINDS.map((collect) => collect(userId, IMPATIENT_TRIES)));
}
