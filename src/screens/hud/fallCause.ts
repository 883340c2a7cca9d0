import { isolateLtr, type Translator } from "../../i18n/translate";
import type { MatchState } from "../../sim/types";

/** What felled the player, in a line; null where that isn't known, as after a reload. */
export function fallCause({ elimination: { by, ownTrail } }: MatchState, t: Translator): string | null {
  if (by) return t("rs.by", { name: isolateLtr(by.name) });
  return ownTrail ? t("rs.ownTrail") : null;
}
