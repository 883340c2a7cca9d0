import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import { Button } from "../../../shell/kit/Button";
import type { MatchState } from "../../../sim/types";
import { fallCause } from "../../hud/fallCause";
import { HudNote } from "../../hud/HudNote";
import { watched, watchNext } from "./spectate";

/**
 * Shown to players whose one life in a battle is over. At first the camera stays with them, and the bar says what felled
 * them. Its parent renders at every HUD tick.
 */
export function SpectatorBar({ match }: { match: MatchState }): ReactNode {
  const { t } = useI18n();
  const followed = watched(match);
  return (
    <HudNote>
      <p>
        {t("play.spectatingRound")}
        <small>
          {followed
            ? t("play.watching", { name: isolateLtr(followed.name) })
            : (fallCause(match, t) ?? t("play.watchingRound"))}
        </small>
      </p>
      <Button data-quick size="small" onClick={() => watchNext(match)}>
        {t("play.nextPlayer")}
      </Button>
    </HudNote>
  );
}
