/*
 * Draws the ranking in the HUD as an ordered list. Entities are sorted first, then `topOf` numbers
 * them and cuts the list to what fits, so a row keeps its place in the whole ranking. A match with
 * teams gets a row per ranked team, without that cut. An open world sorts by its own score but
 * shares the player rows, which also tell how many living entities the board leaves out.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../../shell/icons/Icon";
import { LtrText } from "../../shell/kit/LtrText";
import { ioScore, territoryPercent } from "../../sim/territory";
import type { MatchEntity, MatchState } from "../../sim/types";
import styles from "./Leaderboard.module.css";
import { boxesText, rankEntities, rankTeams } from "./standings";

const ROWS = 5;

interface Standing {
  entity: MatchEntity;
  /** From 1. */
  place: number;
}

/** The best of the match; the last row is the player's when it stands further down. */
export function topStandings({ entities }: Pick<MatchState, "entities">, byBoxes = false): Standing[] {
  const present = entities.filter((entity) => !entity.departed);
  return topOf(rankEntities(present, byBoxes));
}

/**
 * Expects a list that is already sorted. Numbering comes before cutting: a player at index 6 gives
 * places 1, 2, 3, 4 and 7.
 */
function topOf(ranked: readonly MatchEntity[]): Standing[] {
  const order = ranked.map((entity, index) => ({ entity, place: index + 1 }));
  const player = order.findIndex(({ entity }) => entity.isPlayer);
  // Without a player `findIndex` gives -1, which also passes as below `ROWS`, so the plain top
  // five is shown.
  return player < ROWS ? order.slice(0, ROWS) : [...order.slice(0, ROWS - 1), order[player]];
}

interface LeaderboardProps {
  match: MatchState;
  /** Counts boxes instead of land. */
  scoreBoxes?: boolean;
}

/** Who is ahead: the teams where there are some, else the players. */
export function Leaderboard({ match, scoreBoxes = false }: LeaderboardProps): ReactNode {
  // One entity with a team that hasn't departed is enough to switch the whole board to teams.
  const hasTeams = match.entities.some(({ team, departed }) => team && !departed);
  return (
    <ol className={styles.board}>
      {hasTeams ? (
        <TeamRows {...{ match, scoreBoxes }} />
      ) : (
        <PlayerRows {...{ match, scoreBoxes }} top={topStandings(match, scoreBoxes)} />
      )}
    </ol>
  );
}

/** The board of an open world: those who live now, by land, knock-outs and boxes together. */
export function WorldLeaderboard({ match }: { match: MatchState }): ReactNode {
  // `filter` has made a new array, so sorting it in place leaves the match's own order alone,
  // where entity 0 has to stay first.
  const ranked = match.entities.filter(isAlive).sort((a, b) => ioScore(match, b) - ioScore(match, a));
  return (
    <ol className={styles.board}>
      <PlayerRows match={match} scoreBoxes={false} top={topOf(ranked)} />
    </ol>
  );
}

const isAlive = ({ alive, departed }: MatchEntity): boolean => alive && !departed;
const percentText = (percent: number): string => `${percent.toFixed(1)}%`;

function TeamRows({ match, scoreBoxes }: Required<LeaderboardProps>): ReactNode {
  const { t } = useI18n();
  return rankTeams(match, scoreBoxes).map(({ team, value }, index) => (
    <BoardRow
      key={team.id}
      place={index + 1}
      color={team.base}
      name={t(`team.${team.id}`)}
      me={team.id === match.entities[0].team}
    >
      <LtrText>{scoreBoxes ? boxesText(value) : percentText(value)}</LtrText>
    </BoardRow>
  ));
}

function PlayerRows({ match, scoreBoxes, top }: Required<LeaderboardProps> & { top: Standing[] }): ReactNode {
  const { t } = useI18n();
  // Counts the living on both sides, so a fallen entity in a row doesn't lower the number: 12
  // alive and 4 living rows out of 5 leave 8 hidden.
  const hidden = match.entities.filter(isAlive).length - top.filter(({ entity }) => isAlive(entity)).length;
  return (
    <>
      {top.map(({ entity, place }) => {
        // Who hunts boxes comes back.
        const out = !entity.alive && !scoreBoxes;
        const score = scoreBoxes ? boxesText(entity.boxes) : percentText(territoryPercent(match, entity));
        return (
          <BoardRow
            key={entity.id}
            {...{ place, out }}
            color={entity.base}
            name={entity.name}
            me={entity.isPlayer}
          >
            {out ? <span>{t("hud.out")}</span> : <LtrText>{score}</LtrText>}
          </BoardRow>
        );
      })}
      {hidden > 0 && (
        <li>
          <Icon name="users" className={styles.more} />
          {t("rs.andMore", { n: hidden })}
        </li>
      )}
    </>
  );
}

interface BoardRowProps {
  place: number;
  color: string;
  name: string;
  me: boolean;
  out?: boolean;
  /** The score. */
  children: ReactNode;
}

function BoardRow({ place, color, name, me, out, children }: BoardRowProps): ReactNode {
  return (
    <li className={`${me ? styles.me : ""} ${out ? styles.out : ""}`}>
      <b className={styles.place} style={{ backgroundColor: color }}>
        {place}
      </b>
      <bdi className={styles.name}>{name}</bdi>
      {children}
    </li>
  );
}
