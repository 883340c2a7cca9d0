/** What the cards of this page share. */
import type { CSSProperties, ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { Icon, type IconName } from "../../../shell/icons/Icon";
import { formatClock } from "../../../shell/results/formatClock";
import { ResultsLevelBar, ResultsStats } from "../../../shell/results/ResultsStats";
import { ResultsByChip, ResultsSub } from "../../../shell/results/ResultsText";
import type { MatchResult, ResultCard } from "../state";
import styles from "./parts.module.css";

/** Land, place and time. The most land brings a trophy only to a winner. */
export function RunStats({ result }: { result: MatchResult }): ReactNode {
  const { t } = useI18n();
  const { percent, rank, totalPlayers, time, won } = result;
  return (
    <ResultsStats
      items={[
        { icon: "map", value: `${percent.toFixed(1)}%`, label: t("rs.territory") },
        {
          icon: won && rank === 1 ? "trophy" : "medal",
          value: `#${rank}`,
          label: t("rs.rankOf", { n: totalPlayers }),
        },
        { icon: "clock", value: formatClock(time), label: t("rs.time") },
      ]}
    />
  );
}

/** Who ended the run. */
export function FallCause({ by }: Pick<MatchResult, "by">): ReactNode {
  const { t } = useI18n();
  return by ? <ResultsByChip {...by} /> : <ResultsSub>{t("rs.ownTrail")}</ResultsSub>;
}

/** The player's level, and why the match has brought less than it should. */
export function CardProgress({ card }: { card: ResultCard }): ReactNode {
  const { t } = useI18n();
  return (
    <>
      <ResultsLevelBar save={card.save} />
      {card.notes?.map((note) => (
        <ResultsSub key={note}>{t(note)}</ResultsSub>
      ))}
    </>
  );
}

/** The picture of a win, above its title. */
export function WinIcon({ name }: { name: IconName }): ReactNode {
  return <Icon name={name} className={styles.winIcon} />;
}

/** Three places for stars. The earned ones drop in one after the other. */
export function Stars({ earned }: { earned: number }): ReactNode {
  return (
    <div role="img" aria-label={`${earned}/3`} className={styles.stars}>
      {[1, 2, 3].map((number) => (
        <span key={number} style={{ "--i": number - 1 } as CSSProperties}>
          <Icon name="starEmpty" className={styles.socket} />
          {number <= earned && <Icon name="star" className={styles.star} />}
        </span>
      ))}
    </div>
  );
}

/** Drops the arrow with which some translated labels end, for buttons that show an icon instead. */
export function stripTrailingArrow(label: string): string {
  return label.replace(/\s*[→←]\s*$/, "");
}
