import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import { Button } from "../../../shell/kit/Button";
import type { MatchState } from "../../../sim/types";
import { HudNote } from "../../hud/HudNote";
import { watched, watchNext } from "./spectate";

/** Shown to spectators, whose one life in a battle is over. Its parent renders at every HUD tick. */
export function SpectatorBar({ match }: { match: MatchState }): ReactNode {
  const { t } = useI18n();
  const followed = watched(match);
  const { by } = match.elimination;
  const nameOf = ({ name }: { name: string }) => ({ name: isolateLtr(name) });
  // At first the camera stays with the fallen player, whose line may have been cut where the screen doesn't reach.
  const cause = by ? t("rs.by", nameOf(by)) : t("play.watchingRound");
  return (
    <HudNote>
      <p>
        {t("play.spectatingRound")}
        <small>{followed ? t("play.watching", nameOf(followed)) : cause}</small>
      </p>
      <Button data-quick size="small" onClick={() => watchNext(match)}>
        {t("play.nextPlayer")}
      </Button>
    </HudNote>
  );
}

/** Shown in a box rush, between two lives. */
export function RespawnCard(): ReactNode {
  const { t } = useI18n();
  return <HudNote>{t("heroes.backInFight")}</HudNote>;
}
