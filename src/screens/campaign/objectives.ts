/*
 * Gives each objective kind its icon; the Record type rejects a missing one.
 */
import type { ObjectiveKind } from "../../data/campaign/campaignTable";

export const OBJECTIVE_ICONS: Readonly<Record<ObjectiveKind, string>> = {
  TERRITORY: "🚩",
  BOXES: "📦",
  KO: "⚔\u{fe0f}",
  LAST: "👑",
};
