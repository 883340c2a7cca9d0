/*
 * Draws the strip over the match: the tier, the clock or the end of the round, and each team's
 * share of the land. It keeps no state of its own, so each render takes the time from the round
 * and the shares from the match as they are then.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import { HEROES, heroesTierAt } from "../../../online/worlds/heroes";
import type { MatchPhase } from "../../../online/worlds/heroesPhase";
import { useHudTick } from "../../../shell/kit/hudTick";
import { formatClock } from "../../../shell/results/formatClock";
import type { MatchState } from "../../../sim/types";
import banner from "../../hud/Banner.module.css";
import styles from "./HeroesBanner.module.css";
import { measureLand } from "./settle";

/** Where the round stands, and how the land is split between the teams. */
export function HeroesBanner({ match, round }: { match: MatchState; round: MatchPhase }): ReactNode {
  // Called for the renders that it brings. A change inside the match object is no new prop, so
  // React alone would not draw it.
  useHudTick();
  const { t } = useI18n();
  const { bluePercent, redPercent } = measureLand(match);
  const { blue, red } = HEROES.teams;
  const playing = round.phase === "playing";
  // Outside of play this is the full length of a round. The isolation keeps the digits in order
  // within a right-to-left sentence.
  const time = isolateLtr(formatClock(playing ? round.remaining : HEROES.roundSeconds));
  // The cap at 100 applies to each coloured part alone, not to their sum or to the printed
  // figures. A share of 33.37 prints as 33.4% but is drawn 33.37% wide.
  return (
    <div className={`${banner.banner} ${styles.round}`}>
      <small>
        {t("heroes.title")} · {t(`heroTier.${heroesTierAt(round.elapsed).id}`)}
      </small>
      {round.phase === "results" ? (
        <strong>{t("heroes.roundOver")}</strong>
      ) : (
        <>
          <strong>{t("heroes.timeRemaining", { time })}</strong>
          <span className={styles.status}>{t(playing ? "heroes.inProgress" : "heroes.waitingPlayers")}</span>
        </>
      )}
      <div className={styles.split}>
        <span className={styles.blue}>
          <span className="visually-hidden">{t("team.blue")} </span>
          {bluePercent.toFixed(1)}%
        </span>
        <span className={styles.bar}>
          <i style={{ width: `${Math.min(100, bluePercent)}%`, background: blue.base }} />
          <i style={{ width: `${Math.min(100, redPercent)}%`, background: red.base }} />
        </span>
        <span className={styles.red}>
          <span className="visually-hidden">{t("team.red")} </span>
          {redPercent.toFixed(1)}%
        </span>
      </div>
    </div>
  );
}
