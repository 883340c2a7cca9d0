/*
 * Draws who sits in the room, with computer players and free seats filling up the picture. lineUp
 * decides how many computer players fit and which team everybody is in; this code only groups its
 * result and chooses how many free seats to show. Without teams there is one grid, with teams one
 * column each, and both draw their seats through the same seatList. The one action is a move to
 * another team, which goes to the lobby.
 */
import type { CSSProperties, ReactNode } from "react";
import { mapDisplayName } from "../../../data/names/names";
import { useI18n } from "../../../i18n/I18nProvider";
import type { Room, RoomPlayer } from "../../../online/rooms/api";
import { lineUp } from "../../../online/rooms/plan";
import { activeTeams, isTeamMode } from "../../../online/rooms/teams";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Card, Chip } from "../../../shell/kit/Card";
import { SeatFace } from "../Faces";
import type { Lobby } from "./lobby";
import styles from "./Seats.module.css";

/**
 * The grid grows in steps of this many seats.
 */
const SEATS_IN_ROW = 4;
/** A smaller team shows one free seat. */
const FULL_LOOKING_TEAM = 3;

interface SeatsProps {
  lobby: Lobby;
  room: Room;
  players: readonly RoomPlayer[];
}

/** Who would play if the round began now: in one grid, or in a column for each team. */
export function Seats({ lobby, room, players }: SeatsProps): ReactNode {
  const { t } = useI18n();
  // The entries of teams belong to the players by index, so the list must keep its order between
  // this call and the filter below. npcTeams holds one team id for each computer player.
  const { npcsAsked, teams, npcTeams } = lineUp(room, players);
  const taken = players.length + npcsAsked;
  // Rounds up to full rows, shows two rows at least and stops at the room's limit. With 5 taken it
  // gives 8 seats, with 9 it gives 12, and in a room for 6 it gives 6.
  const gridSeats = Math.min(room.max_players, SEATS_IN_ROW * Math.max(2, Math.ceil(taken / SEATS_IN_ROW)));
  // Stays empty in a mode without teams, and that is what selects the grid below.
  const sides = (isTeamMode(room.game_mode) ? activeTeams(room.team_count) : []).map((team) => ({
    team,
    humans: players.filter((_, seat) => teams[seat] === team.id),
    npcs: npcTeams.filter((id) => id === team.id).length,
  }));

  // People come first, then computer players, then free seats. The own seat is recognised by
  // identity, so the players must be the very objects the lobby holds, not copies.
  const seatList = (humans: readonly RoomPlayer[], npcs: number, free: number, faceSize: number) => (
    <ul>
      {humans.map((player) => (
        <PlayerSeat
          key={player.user_id}
          player={player}
          own={player === lobby.ownSeat}
          host={player.user_id === room.host_id}
          faceSize={faceSize}
        />
      ))}
      <OtherSeats count={npcs} kind="npc" emblem="🤖" text={t("om.npc")} />
      <OtherSeats count={free} kind="free" emblem="+" text={t("om.waiting")} />
    </ul>
  );

  // The counts are kept left to right, so that taken/limit and the team sizes do not swap sides in
  // a right-to-left language. A team of two gets one free seat, a team of three none.
  return (
    <Card as="section" className={styles.card}>
      <header>
        <h2>{t("om.players")}</h2>
        <Chip dir="ltr">
          {taken}/{room.max_players}
        </Chip>
        {sides.length > 0 && (
          <p dir="ltr">{sides.map(({ humans, npcs }) => humans.length + npcs).join(" VS ")}</p>
        )}
      </header>
      {sides.length === 0 ? (
        <div className={styles.grid}>{seatList(players, npcsAsked, gridSeats - taken, 84)}</div>
      ) : (
        <div className={styles.teams}>
          {sides.map(({ team, humans, npcs }) => {
            // Turns the button of the player's own team busy and changes its text, as there is
            // nowhere to move.
            const here = humans.some((player) => player === lobby.ownSeat);
            return (
              <section
                key={team.id}
                aria-label={t(`team.${team.id}`)}
                style={{ "--team": team.base, "--team-light": team.light } as CSSProperties}
              >
                <h3>{t(`team.${team.id}`)}</h3>
                {seatList(humans, npcs, humans.length + npcs < FULL_LOOKING_TEAM ? 1 : 0, 40)}
                <Button kind="plain" size="small" busy={here} onClick={() => lobby.moveToTeam(team.id)}>
                  {t(here ? "om.youHere" : "om.moveHere")}
                </Button>
              </section>
            );
          })}
        </div>
      )}
    </Card>
  );
}

interface PlayerSeatProps {
  player: RoomPlayer;
  own: boolean;
  host: boolean;
  faceSize: number;
}

/**
 * The name stands in a bdi element because players may write it in either direction, and it must
 * not reorder the text around it. The mark is a bare sign, so it carries a label for screen
 * readers.
 */
function PlayerSeat({ player, own, host, faceSize }: PlayerSeatProps): ReactNode {
  const { t } = useI18n();
  const { user_id, username, character_id, color_id, is_ready } = player;
  return (
    <li className={styles.seat} aria-current={own}>
      <span className={styles.face}>
        <SeatFace characterId={character_id} colorId={color_id} size={faceSize} />
      </span>
      <bdi className={styles.name}>{mapDisplayName(`u:${user_id}`, username)}</bdi>
      {host && <Icon name="crown" title={t("room.host")} className={styles.crown} />}
      <span
        role="img"
        aria-label={t(is_ready ? "room.ready" : "room.waiting")}
        className={styles.mark}
        data-ready={is_ready}
      >
        {is_ready ? "✓" : "…"}
      </span>
    </li>
  );
}

interface OtherSeatsProps {
  count: number;
  /**
   * Also picks the class in the style sheet.
   */
  kind: "npc" | "free";
  emblem: string;
  text: string;
}

/**
 * The seats of one kind are all alike, so their index serves as the key. A count of zero or less
 * draws nothing, since Array.from takes a negative length as zero.
 */
function OtherSeats({ count, kind, emblem, text }: OtherSeatsProps): ReactNode {
  return Array.from({ length: count }, (_, place) => place).map((place) => (
    <li key={place} className={`${styles.seat} ${styles[kind]}`}>
      <span aria-hidden className={styles.face}>
        {emblem}
      </span>
      <span className={styles.name}>{text}</span>
    </li>
  ));
}
