/*
 * Turns an ended solo match into a save, a credit and a result card. settleMatch works these out
 * from its arguments, with kind.settle deciding what the kind of game brings. settlePlayMatch then
 * stores the save and shows the card before any answer from the server. For an account,
 * creditAccount asks for the credit and shows a corrected card afterwards; a guest's progress is
 * added on the device.
 */
import { accountStore, creditProgress } from "../../data/player/account";
import { addMyPassMatch } from "../../data/player/colorPass";
import { addGuestProgress, type CreditResult } from "../../data/player/credits";
import { loadSave } from "../../data/player/save";
import type { Amounts, PlayerSave } from "../../data/types";
import { territoryPercent } from "../../sim/territory";
import type { MatchState } from "../../sim/types";
import { keepSave } from "../keepSave";
import { recordBest } from "../records";
import { maybeAskForReview } from "./review";
import type { MatchResult, ResultCard, Settlement, SoloRules } from "./state";

/** What an ended match brings. Pure: it reads no storage, no clock and no server. */
export function settleMatch(
  match: MatchState,
  before: PlayerSave,
  kind: SoloRules,
  signedIn: boolean,
): Settlement {
  const settlement = kind.settle(match, before, readResult(match));
  const { stats, level, xp, coins } = before;
  const save: PlayerSave = {
    ...settlement.save,
    stats: countMatch(stats, match, settlement.card.result),
    // The server grants these to an account.
    ...(signedIn && { level, xp, coins }),
  };
  return { ...settlement, save, card: { ...settlement.card, save } };
}

/** The player's statistics with one more match. */
export function countMatch(
  stats: PlayerSave["stats"],
  match: MatchState,
  { won, eliminated }: Pick<MatchResult, "won" | "eliminated">,
): PlayerSave["stats"] {
  // Eliminations count the player's own falls, not the rivals beaten.
  return {
    matches: stats.matches + 1,
    wins: stats.wins + (won ? 1 : 0),
    territory: stats.territory + Math.round(match.entities[0].cells),
    powerUps: stats.powerUps + match.powerUpsUsed,
    eliminations: stats.eliminations + (eliminated ? 1 : 0),
    boxes: stats.boxes + match.boxesOpened,
  };
}

function readResult(match: MatchState): MatchResult {
  const player = match.entities[0];
  const { eliminated, by } = match.elimination;
  // Sorts a copy, because entities[0] must remain the player. The sort is stable, so on equal land
  // the player, who comes first, gets the better rank.
  const order = [...match.entities].sort((a, b) => b.cells - a.cells);
  const won = !eliminated && match.winnerId === player.id;
  return {
    percent: territoryPercent(match, player),
    rank: order.indexOf(player) + 1,
    totalPlayers: order.length,
    time: match.time,
    eliminated,
    by,
    lastStanding: won && match.aliveCount <= 1,
    won,
    newBest: false,
  };
}

/**
 * Settles an ended match. `show` gets its card at once, and again when the server has credited the account.
 */
export function settlePlayMatch(match: MatchState, kind: SoloRules, show: (card: ResultCard) => void): void {
  match.over = true;
  const signedIn = accountStore.get().user !== null;
  const { save, credit, card } = settleMatch(match, loadSave(), kind, signedIn);
  // readResult leaves newBest false, as settleMatch may not read the records. It has to be filled
  // in before the card is shown.
  card.result.newBest = recordBest(kind.recordKey, card.result.percent);
  card.notes = keepSave(save) ? [] : ["rs.unsaved"];
  show(card);

  const { won } = card.result;
  if (signedIn) {
    creditAccount(credit, card, show);
    addMyPassMatch(won);
  } else {
    addGuestProgress(credit.xp, credit.coins);
  }
  if (won && card.kind !== "run") maybeAskForReview();
}

async function creditAccount(
  asked: Amounts,
  card: ResultCard,
  show: (card: ResultCard) => void,
): Promise<void> {
  let reply: CreditResult | null;
  try {
    reply = await creditProgress(asked.xp, asked.coins);
  } catch (error) {
    // The credit is kept on the device and retried later.
    console.error("Failed to credit progress", error);
    return;
  }
  // Without a reply the first card stays as it is.
  if (!reply) return;
  const { grantedXp, grantedCoins, ...held } = reply;
  // The save is loaded anew because it may have changed during the request; only the figures in
  // the reply replace its own.
  const save = { ...loadSave(), ...held };
  keepSave(save);
  // The credit asked for can exceed the card's reward. With 60 coins on the card and 65 asked for,
  // a grant of 63 still shows 60, and a grant of 30 shows 30. A card without a reward keeps its
  // null.
  const granted = card.granted && {
    xp: Math.min(card.granted.xp, grantedXp),
    coins: Math.min(card.granted.coins, grantedCoins),
  };
  // The notices of the daily limits have no place over a card.
  const notes = [...(card.notes ?? [])];
  // Compared with the amount asked for, not with the card's, so a cut is noted even where the
  // card's figure stays the same.
  if (grantedXp < asked.xp) notes.push("xp.dayCap");
  if (grantedCoins < asked.coins) notes.push("coins.dayCap");
  show({ ...card, save, granted, notes });
}
