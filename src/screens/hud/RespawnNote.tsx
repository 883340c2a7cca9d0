import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import type { MatchState } from "../../sim/types";
import { fallCause } from "./fallCause";
import { HudNote } from "./HudNote";

/** Shown between two lives. The line may have been cut where the screen doesn't reach, so it says by whom. */
export function RespawnNote({ match }: { match: MatchState }): ReactNode {
  const { t } = useI18n();
  return (
    <HudNote>
      <p>
        {t("heroes.backInFight")}
        <small>{fallCause(match, t)}</small>
      </p>
    </HudNote>
  );
}
