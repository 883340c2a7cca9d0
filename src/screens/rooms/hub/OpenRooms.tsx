/*
 * Lists the lobby rooms and passes a picked one to the parent, which does the joining and owns
 * `busy`. The header's button and the first effect share one `refresh`, whose answer replaces the
 * whole list. Each card turns a room's row into its map, mode, seat dots and one of three calls to
 * action: full, locked or free to join.
 */
import { type ReactNode, useCallback, useEffect, useState } from "react";
import { worldName } from "../../../data/campaign/campaign";
import { useI18n } from "../../../i18n/I18nProvider";
import type { TextKey } from "../../../i18n/translate";
import { type LobbyRoomEntry, listLobbyRooms } from "../../../online/rooms/calls";
import { onlineMapById } from "../../../online/rooms/plan";
import { type GameMode, gameModeOf } from "../../../online/rooms/teams";
import { Icon } from "../../../shell/icons/Icon";
import { Card } from "../../../shell/kit/Card";
import { LtrText } from "../../../shell/kit/LtrText";
import { WorldPicture } from "../../WorldPicture";
import styles from "./OpenRooms.module.css";
import { RoomListHeader } from "./RoomListHeader";

/**
 * Keyed by `GameMode`, so a mode that is added without a look here doesn't compile.
 */
const MODE_LOOKS: Record<GameMode, { labelKey: TextKey; emblem: string }> = {
  deathmatch: { labelKey: "room.deathmatch", emblem: "⚔️" },
  team_deathmatch: { labelKey: "room.teamDeathmatch", emblem: "🛡️" },
  box_rush: { labelKey: "room.boxRush", emblem: "📦" },
  team_box_rush: { labelKey: "room.teamBoxRush", emblem: "📦" },
};

/**
 * Colours repeat after the eighth: the ninth dot, seat 8, takes the first one again.
 */
const SEAT_COLORS = ["#ff5ea8", "#4aa8ff", "#ffc73d", "#57d97b", "#9b5bff", "#ff8b3d", "#2fd6e0", "#a6e831"];
const MOST_DOTS = 12;

interface OpenRoomsProps {
  busy: boolean;
  onPick(room: LobbyRoomEntry): void;
}

/** The rooms that wait for players, read on opening and on request. A failed read keeps the old list. */
export function OpenRooms({ busy, onPick }: OpenRoomsProps): ReactNode {
  const { t } = useI18n();
  const [rooms, setRooms] = useState<LobbyRoomEntry[]>([]);
  // The function stays the same between renders; a new one each time would make the effect read
  // the list after every render. `void` matters as well, because React takes what an effect
  // returns for its cleanup, and a promise is none.
  const refresh = useCallback(() => void listLobbyRooms().then(setRooms, () => {}), []);
  useEffect(refresh, [refresh]);

  return (
    <Card as="section" className={styles.rooms}>
      <RoomListHeader
        title={t("online.openRooms")}
        count={rooms.length}
        refreshLabel={t("online.refresh")}
        onRefresh={refresh}
      />
      {rooms.length === 0 ? (
        <p className={styles.none}>
          <Icon name="users" className={styles.nobody} />
          {t("online.noRooms")}
        </p>
      ) : (
        <ul>
          {rooms.map((room) => (
            <li key={room.id}>
              <LobbyRoomCard room={room} busy={busy} onPick={() => !busy && onPick(room)} />
            </li>
          ))}
        </ul>
      )}
    </Card>
  );
}

interface LobbyRoomCardProps {
  room: LobbyRoomEntry;
  busy: boolean;
  onPick(): void;
}

function LobbyRoomCard({ room, busy, onPick }: LobbyRoomCardProps): ReactNode {
  const { t } = useI18n();
  const { code, players, max_players: seats, is_private: locked } = room;
  const { worldId } = onlineMapById(room.world);
  const { labelKey, emblem } = MODE_LOOKS[gameModeOf(room.game_mode)];
  const name = worldName(worldId, t);
  // Also true if a row ever counts more players than seats.
  const full = players >= seats;
  // Between 1 and 12 dots: 4 seats give 4, 20 seats give 12. With 15 of those 20 taken all dots
  // are filled, and the text beside them keeps the exact numbers.
  const dots = Array.from({ length: Math.max(1, Math.min(MOST_DOTS, seats)) }, (_, seat) => seat);
  // Full is asked before locked, since a PIN is no help where no seat is left. `as const` keeps
  // the keys literal, as `t` needs them, and the icon's name also picks the style through
  // `data-way`.
  const [goIcon, goKey] = full
    ? (["close", "rooms.full"] as const)
    : locked
      ? (["lock", "rooms.pinShort"] as const)
      : (["next", "rooms.joinNow"] as const);

  // Only a full room is really disabled. While busy, the button just announces itself as disabled
  // and keeps the focus, and the list's handler drops the press.
  return (
    <button
      type="button"
      className={styles.room}
      aria-disabled={busy || full}
      disabled={full}
      onClick={onPick}
    >
      {locked && <span className="visually-hidden">{t("rooms.lockedAria", { code })}</span>}
      <span className={styles.map}>
        <WorldPicture worldId={worldId} />
        <span aria-hidden className={styles.mode}>
          {emblem}
        </span>
        {locked && <Icon name="lock" className={styles.lock} />}
      </span>
      <span className={styles.facts}>
        <strong>{name}</strong>
        <span className={styles.tags}>
          <span>{t(labelKey)}</span>
          <span dir="ltr" data-live={!full}>
            {t("rooms.seats", { n: players, max: seats })}
          </span>
        </span>
        <span className={styles.dots}>
          {dots.map((seat) => (
            <i
              key={seat}
              style={seat < players ? { background: SEAT_COLORS[seat % SEAT_COLORS.length] } : {}}
            />
          ))}
        </span>
      </span>
      <span className={styles.go} data-way={goIcon}>
        <strong>
          <Icon name={goIcon} />
          {t(goKey)}
        </strong>
        <LtrText>{code}</LtrText>
      </span>
    </button>
  );
}
