/*
 * Ranks a match's entities by the land they hold and draws a short board of them. The ranking
 * numbers everyone before it cuts the list, so that the player keeps a true place, and the
 * component adds a line that counts the living left off the board. Nothing is stored: each render
 * ranks the match anew.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../../shell/kit/Icon";
import { LtrText } from "../../shell/kit/LtrText";
import { territoryPercent } from "../../sim/territory";
import type { MatchEntity, MatchState } from "../../sim/types";
import styles from "./Leaderboard.module.css";

const ROWS = 5;

interface Standing {
  entity: MatchEntity;
  /** From 1. */
  place: number;
}

/** The best of the match; the last row is the player's when it stands further down. */
export function topStandings({ entities }: Pick<MatchState, "entities">): Standing[] {
  // Sorting works in place, so it gets a copy: other code takes the first entity of the match for
  // the player. The living come before the fallen, however many cells either hold.
  const order = entities
    .slice()
    .sort((a, b) => Number(b.alive) - Number(a.alive) || b.cells - a.cells)
    .map((entity, index) => ({ entity, place: index + 1 }));
  const player = order.findIndex(({ entity }) => entity.isPlayer);
  // A player in eighth place gives the places 1, 2, 3, 4 and 8. Without a player the index is -1,
  // and the first five stay.
  return player < ROWS ? order.slice(0, ROWS) : [...order.slice(0, ROWS - 1), order[player]];
}

/** Who holds how much of the land. */
export function Leaderboard({ match }: { match: MatchState }): ReactNode {
  const { t } = useI18n();
  const top = topStandings(match);
  // Fallen rows aren't part of aliveCount, so only living ones are subtracted: 12 alive with 4 of
  // them on the board leaves 8.
  const hidden = match.aliveCount - top.filter(({ entity }) => entity.alive).length;
  return (
    <ol className={styles.board}>
      {top.map(({ entity, place }) => (
        <li
          key={entity.id}
          className={`${entity.isPlayer ? styles.me : ""} ${entity.alive ? "" : styles.out}`}
        >
          <b className={styles.place} style={{ backgroundColor: entity.base }}>
            {place}
          </b>
          <bdi className={styles.name}>{entity.name}</bdi>
          {entity.alive ? (
            <LtrText>{territoryPercent(match, entity).toFixed(1)}%</LtrText>
          ) : (
            <span>{t("hud.out")}</span>
          )}
        </li>
      ))}
      {hidden > 0 && (
        <li>
          <Icon name="users" className={styles.more} />
          {t("rs.andMore", { n: hidden })}
        </li>
      )}
    </ol>
  );
}
