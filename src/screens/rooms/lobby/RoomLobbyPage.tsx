/*
 * Opens a lobby for the room code in the address and the signed-in user, and draws it until the
 * player moves on to the round or back to the online page. An effect creates the Lobby and hands
 * it the two exits; its cleanup either disposes of the lobby or abandons it, depending on where
 * the browser has gone. The screen redraws from the lobby's view and sends presses back as calls
 * on the lobby, so it keeps no copy of the room or its players. While somebody is seated, the code
 * of the round is fetched in the background.
 */
import { useParams, useRouter } from "@tanstack/react-router";
import { type ReactNode, useEffect, useState } from "react";
import { importAgain } from "../../../core/importAgain";
import { callUntilAnswered } from "../../../core/rpc";
import { useStore } from "../../../core/store";
import { useI18n } from "../../../i18n/I18nProvider";
import type { RoomPlayer } from "../../../online/rooms/api";
import { onlineMapById } from "../../../online/rooms/plan";
import { BACK_PRIORITY, useBackHandler } from "../../../shell/back/backButton";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Card } from "../../../shell/kit/Card";
import { CountIn } from "../../../shell/kit/CountIn";
import { isAt } from "../../../shell/whereabouts";
import { WorldPicture } from "../../WorldPicture";
import { useRequiredUser } from "../player";
import { problemText } from "../problems";
import { Lobby } from "./lobby";
import styles from "./RoomLobbyPage.module.css";
import { RoomSettingsCard } from "./RoomSettingsCard";
import { Seats } from "./Seats";
import { Ticket } from "./Ticket";

/** Loads the match's code during the wait, so that a network failure at the start keeps nobody out. */
async function fetchMatch(): Promise<void> {
  // Each import has its own calls, so a failure of the second does not begin again with the first.
  await callUntilAnswered(() => importAgain(() => import("../../play/PlayPage")));
  await callUntilAnswered(() => importAgain(() => import("../../play/round/join")));
}

function RoomLobbyPage(): ReactNode {
  const { navigate, history } = useRouter();
  // Codes in upper and lower case lead to the same lobby, and the effect below does not run again
  // for a mere change of case.
  const code = useParams({ from: "/room/$code" }).code.toUpperCase();
  const userId = useRequiredUser()?.id;
  const [lobby, setLobby] = useState<Lobby | null>(null);

  // A change of code or user runs the cleanup for the old lobby before a new one opens.
  useEffect(() => {
    if (!userId) return;
    // Replaces the lobby in the browser's history: going back to it would take a seat again.
    const opened = new Lobby(code, userId, {
      // Both exits check the address first: an answer that arrives after the player has gone
      // elsewhere must not pull them off that page.
      toHub: (room) => isAt(code) && void navigate({ to: "/online", search: { room }, replace: true }),
      toRound: (search) => isAt(code) && void navigate({ to: "/play", search, replace: true }),
    });
    setLobby(opened);
    // The address is read when the cleanup runs. On /play or another /room/ page the lobby is only
    // disposed of, and the seat stays for the round; on /online, for example, it is abandoned,
    // which frees a guest's seat.
    return () => {
      // On any other path the player has left with the browser's back button.
      if (/^\/(room\/|play$)/.test(history.location.pathname)) opened.dispose();
      else opened.abandon();
    };
  }, [code, userId, navigate, history]);

  // The state still holds the last lobby after the user is gone, so both are checked.
  return userId && lobby && <LobbyScreen lobby={lobby} />;
}

function LobbyScreen({ lobby }: { lobby: Lobby }): ReactNode {
  const { t } = useI18n();
  const { room, players, awaited, pin, starting, countdown, stopMessage } = useStore(lobby.view);
  const leave = (): void => void lobby.leave();
  useBackHandler(leave, true, BACK_PRIORITY.screen);
  // A boolean keeps the effect below from running for every new room object, as after a change of
  // settings.
  const isSeated = room !== null;
  useEffect(() => {
    if (isSeated) fetchMatch().catch(() => {}); // the page of the round asks again
  }, [isSeated]);

  // A stop message takes the place of the whole room, and before the room is read only the Leave
  // button shows. A countdown of 0 draws no number, yet it still counts as starting, because
  // GoBlock gets a test against null.
  return (
    <div className={styles.page}>
      {room && <WorldPicture className={styles.backdrop} worldId={onlineMapById(room.world).worldId} />}
      <header className={styles.header}>
        <Button kind="plain" size="small" icon="back" onClick={leave}>
          {t("room.leave")}
        </Button>
        {room && !stopMessage && <Ticket room={room} pin={lobby.isHost ? pin : null} />}
      </header>

      {stopMessage ? (
        <main className={styles.stop}>
          <Card>
            <Icon name="info" className={styles.stopIcon} />
            <h1 role="alert">{problemText(stopMessage, t)}</h1>
            <Button kind="go" onClick={leave}>
              {t("room.backToOnline")}
            </Button>
          </Card>
        </main>
      ) : (
        room && (
          <main className={styles.room}>
            <div className={styles.blocks}>
              {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a guest has no button here, and the arrow keys scroll what has the focus */}
              <div tabIndex={0} className={styles.settings}>
                <RoomSettingsCard lobby={lobby} room={room} />
              </div>
              {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the same */}
              <div tabIndex={0} className={styles.seats} data-first={!lobby.isHost}>
                <Seats lobby={lobby} room={room} players={players} />
              </div>
            </div>
            <GoBlock
              lobby={lobby}
              players={players}
              awaited={awaited}
              starting={starting || countdown !== null}
            />
          </main>
        )
      )}

      {!!countdown && (
        <div className={styles.countIn}>
          <CountIn value={countdown} />
        </div>
      )}
    </div>
  );
}

interface GoBlockProps {
  lobby: Lobby;
  players: readonly RoomPlayer[];
  /**
   * How many players the start still waits for. It can be less than the number who are not ready,
   * since a guest who has been gone for a minute no longer counts.
   */
  awaited: number;
  starting: boolean;
}

function GoBlock({ lobby, players, awaited, starting }: GoBlockProps): ReactNode {
  const { t } = useI18n();
  // Undefined while the player has no seat, which shows the same button as not being ready.
  const ready = lobby.ownSeat?.is_ready;
  // The total in the status line is ready plus awaited, not the number of seats: with four
  // players, two ready, one awaited and one gone, it reads 2 of 3.
  const readyCount = players.filter(({ is_ready }) => is_ready).length;
  return (
    <div className={styles.go}>
      <Button kind={ready ? "plain" : "go"} onClick={() => lobby.toggleReady()}>
        {t(ready ? "room.notReady" : "room.readyUp")}
      </Button>
      {lobby.isHost && (
        <Button kind="gold" disabled={awaited > 0 || starting} onClick={() => lobby.start()}>
          {t("room.start")}
        </Button>
      )}
      <p role="status">
        {t("om.readyCount", { n: readyCount, m: readyCount + awaited })}
        {lobby.isHost && awaited > 0 && ` · ${t("om.waitAll")}`}
      </p>
    </div>
  );
}

export { RoomLobbyPage as component };
