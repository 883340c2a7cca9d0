/*
 * Tells a fallen player what happened and that a mate can buy them back, and lets them switch
 * between the players they watch. DownPanel is the frame with the words, and SpectatorBar is
 * passed in as its child by the HUD. Neither holds state: the watched player is read from the
 * match on each render, so the HUD's tick keeps the name current.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { watched } from "../../../screens/play/round/spectate";
import { IconButton } from "../../../shell/kit/Button";
import { ResultsTitle } from "../../../shell/results/ResultsText";
import type { MatchState } from "../../../sim/types";
import { watchMate } from "../spectate";
import type { Fall } from "../state";
import { causeOfFall } from "./causeOfFall";
import styles from "./DownPanel.module.css";

/** For a player who waits to be bought back. */
export function DownPanel({ fall, children }: { fall: Fall; children: ReactNode }): ReactNode {
  const { t } = useI18n();
  const cause = causeOfFall(fall, t);
  // The bar stays outside the status region, so a screen reader announces the fall but not each
  // change of the watched name.
  return (
    <div className={styles.panel}>
      <div role="status" className={styles.words}>
        <div className={styles.fall}>
          <ResultsTitle size={40}>{t("br.downed.title")}</ResultsTitle>
          {cause && <b>{cause}</b>}
        </div>
        <p>
          {t("br.downed.body")} <b>{t("br.downed.waiting")}</b>
          <small>{t("br.revive.hint")}</small>
        </p>
      </div>
      {children}
    </div>
  );
}

export function SpectatorBar({ match }: { match: MatchState }): ReactNode {
  const { t } = useI18n();
  // The two buttons step through the mates by -1 and 1. When nobody is being watched, a fixed text
  // takes the place of the name.
  return (
    <div data-quick className={styles.bar}>
      <IconButton icon="back" size="small" label={t("br.watchPrev")} onClick={() => watchMate(match, -1)} />
      <p>
        <small>{t("br.watching")}</small>
        <bdi>{watched(match)?.name ?? t("br.watchNobody")}</bdi>
      </p>
      <IconButton icon="next" size="small" label={t("br.watchNext")} onClick={() => watchMate(match, 1)} />
    </div>
  );
}
