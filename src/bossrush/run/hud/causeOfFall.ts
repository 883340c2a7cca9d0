import type { Translator } from "../../../i18n/translate";
import type { Fall } from "../state";

/** What felled the player, in a line; null where that isn't known. */
export function causeOfFall(fall: Fall | null, t: Translator): string | null {
  if (!fall?.by) return null;
  return fall.by === "ownTrail" ? t("rs.ownTrail") : t("rs.by", { name: t(`br.c.${fall.by}`) });
}
