/*
 * Shows how many players are in the given list and what their diamonds and coins add up to.
 */
import type { ReactNode } from "react";
import type { PlayerListEntry } from "../calls";
import { StatTile, StatTiles } from "./StatTile";

/** What the listed players hold together. */
export function Totals({ players }: { players: readonly PlayerListEntry[] }): ReactNode {
  // Starts from 0, so an empty list gives 0 where `reduce` would otherwise throw. Coins of 100 and
  // 250 give 350.
  const sum = (of: "coins" | "diamonds"): number => players.reduce((all, player) => all + player[of], 0);
  return (
    <StatTiles>
      <StatTile label="PLAYERS LISTED" value={players.length} />
      <StatTile label="DIAMONDS" value={sum("diamonds")} tone="sky" />
      <StatTile label="COINS" value={sum("coins")} tone="gold" />
    </StatTiles>
  );
}
