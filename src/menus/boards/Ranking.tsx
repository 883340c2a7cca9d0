/*
 * Draws a list of players that is already sorted: the first three on a podium, the rest as rows
 * below. It sorts nothing itself, so the order of the array decides who stands where. The callers
 * put the score into words and choose the portrait sizes, which lets boards that count different
 * things share it.
 */
import type { ReactNode } from "react";
import { rowLook } from "../../data/catalogue/look";
import { mapDisplayName } from "../../data/names/names";
import type { LookColumns } from "../../data/types";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../../shell/icons/Icon";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";
import styles from "./Ranking.module.css";

/** One player of a board. */
export interface RankedPlayer {
  /**
   * Serves as the React key and for looking up the shown name, so it must be unique within a
   * board.
   */
  id: string;
  /** As the player typed it. */
  name: string;
  /**
   * Printed in the list rows. The podium numbers its steps by their place in the array instead.
   */
  rank: number;
  /** What the board counts, in words. */
  score: string;
  /**
   * Marks the row as current for screen readers, and in the list also adds the label beside the
   * name.
   */
  mine: boolean;
  look: Partial<LookColumns>;
}

interface PortraitSize {
  size: number;
  scale: number;
}

/**
 * The winner's size goes to the first step alone, the podium's to the second and third, the list's
 * to the rows below.
 */
export interface PortraitSizes {
  winner: PortraitSize;
  podium: PortraitSize;
  list: PortraitSize;
}

/**
 * Cuts the array in two and sets where the list starts counting. Of 25 players 22 land in the
 * list, which starts at 4; with three or fewer there is no list.
 */
const PODIUM_STEPS = 3;

/** The first three on a podium, the others in a list. */
export function Ranking({ players, sizes }: { players: RankedPlayer[]; sizes: PortraitSizes }): ReactNode {
  const { t } = useI18n();
  return (
    <div className={styles.ranking}>
      {/* Read from the winner down; the style sheet stands them as 2, 1, 3. */}
      <ol className={styles.podium} dir="ltr">
        {players.slice(0, PODIUM_STEPS).map((player, index) => (
          <li key={player.id} className={styles.step} aria-current={player.mine}>
            {index === 0 && <Icon name="crown" className={styles.crown} />}
            <CharacterPreview {...rowLook(player.look)} {...(index === 0 ? sizes.winner : sizes.podium)} />
            <Name player={player} />
            <div className={styles.block}>
              <strong>{index + 1}</strong>
              <bdi>{player.score}</bdi>
            </div>
          </li>
        ))}
      </ol>
      {players.length > PODIUM_STEPS && (
        <ol className={styles.list} start={PODIUM_STEPS + 1}>
          {players.slice(PODIUM_STEPS).map((player) => (
            <li key={player.id} className={styles.row} aria-current={player.mine}>
              <span className={styles.rank}>{player.rank}</span>
              <CharacterPreview {...rowLook(player.look)} {...sizes.list} animate={false} />
              <Name player={player} />
              {player.mine && <span className={styles.you}>{t("aoncamp.you")}</span>}
              <span className={styles.score}>{player.score}</span>
            </li>
          ))}
        </ol>
      )}
    </div>
  );
}

function Name({ player: { id, name } }: { player: RankedPlayer }): ReactNode {
  // The `bdi` keeps a name written in the other direction from reordering the text around it.
  return <bdi className={styles.name}>{mapDisplayName(`u:${id}`, name)}</bdi>;
}
