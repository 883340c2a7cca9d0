/*
 * Offers the ways into an online room and seats the player. Quick match, a new room, a typed code,
 * a PIN and a pick from the open list all go through `enter`, which gives `enterPlace` the request
 * for a seat, the way to the lobby and the way to hand the seat back. `attempt` lies under all of
 * these and under signing out: it holds the shared `busy` and `problem`. A private room in which
 * the player has no seat sets `lockedCode`, which opens the PIN sheet; a room named in the page's
 * address does so from the start.
 */
import type { User } from "@supabase/supabase-js";
import { useNavigate, useSearch } from "@tanstack/react-router";
import { type ReactNode, useState } from "react";
import { callUntilAnswered, IMPATIENT_TRIES } from "../../../core/rpc";
import { isKidAccount } from "../../../data/names/kidNames";
import { useAuth } from "../../../data/player/useAuth";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import {
  createRoom,
  enterRoom,
  getRoomByCode,
  listPlayers,
  ROOM_CODE_PREFIX,
  type Room,
} from "../../../online/rooms/api";
import { joinPrivateRoom, quickMatch } from "../../../online/rooms/calls";
import { ONLINE_MAPS } from "../../../online/rooms/plan";
import { isPin } from "../../../online/rooms/roomPin";
import { signOutAccount } from "../../../shell/accounts/signOut";
import { BeachBackdrop } from "../../../shell/beach/BeachBackdrop";
import { Button } from "../../../shell/kit/Button";
import { Card, Message } from "../../../shell/kit/Card";
import { Page } from "../../../shell/kit/Page";
import { roomSearch } from "../../../shell/routeSearch";
import { isAt, stayHere } from "../../../shell/whereabouts";
import { useOwed } from "../../owed/useOwed";
import { useSave } from "../../useSave";
import { WorldPicture } from "../../WorldPicture";
import { CodeField } from "../CodeField";
import { ColorFace, SaveFace } from "../Faces";
import { PinSheet } from "../PinSheet";
import { ownRoomLook, useRequiredUser } from "../player";
import { type Problem, pinProblemOf, problemOf, problemText } from "../problems";
import { enterPlace } from "./enterPlace";
import { giveUpSeat } from "./giveUpSeat";
import styles from "./OnlineHubPage.module.css";
import { OpenRooms } from "./OpenRooms";
import { WayCard } from "./WayCard";

/**
 * The host card reads the world too, so its picture shows the map that the new room gets.
 */
const NEW_ROOM = { world: ONLINE_MAPS[0].worldId, npcEnabled: true, npcCount: 4 };

/**
 * Draws nothing without a user, so `Hub` and its hooks can count on a user id.
 */
function OnlineHubPage(): ReactNode {
  const user = useRequiredUser();
  return user && <Hub user={user} />;
}

/** Every way from here seats the player first, and then leads to the room's lobby. */
function Hub({ user }: { user: User }): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const { profile } = useAuth();
  const save = useSave();
  const { room: linkedRoom = null } = roomSearch(useSearch({ strict: false }));
  useOwed(user.id);
  const [digits, setDigits] = useState("");
  const [busy, setBusy] = useState(false);
  const [problem, setProblem] = useState<Problem | null>(null);
  /** The private room whose PIN is being asked for. */
  const [lockedCode, setLockedCode] = useState(linkedRoom);

  /** One action at a time. */
  async function attempt(action: () => Promise<void>): Promise<void> {
    if (busy) return;
    setBusy(true);
    setProblem(null);
    // Catching here also lets the next line run, so a failed action doesn't leave the page busy
    // for good.
    await action().catch((error) => setProblem(problemOf(error)));
    setBusy(false);
  }

  /** `ask` seats the player, or tells why not. */
  const enter = (ask: () => Promise<Room | null>) =>
    attempt(() =>
      enterPlace(ask, {
        leadTo: ({ code }) => navigate({ to: "/room/$code", params: { code } }),
        // The time of the press goes along, because only a seat that is newer than it may be given
        // up; an older one was the player's before.
        giveUp: (room, askedAt) => giveUpSeat(room, user.id, askedAt),
      }),
    );
  const joinAny = () => enter(() => callUntilAnswered(() => quickMatch(ownRoomLook()), IMPATIENT_TRIES));
  const openRoom = () => enter(() => createRoom(user.id, ownRoomLook(), true, NEW_ROOM));

  // Null closes the sheet. The problem is cleared with it, since the sheet and the code card show
  // the same one: left standing, a wrong PIN would reappear under the code field.
  function askForPin(code: string | null): void {
    setProblem(null);
    setLockedCode(code);
  }

  /**
   * Closing the tab keeps the seat, which needs no PIN and leads back into a match that has started. The server knows
   * whether one that the player has left can be taken back.
   */
  async function hasSeat({ id }: Room): Promise<boolean> {
    const seats = await callUntilAnswered(() => listPlayers(id), IMPATIENT_TRIES);
    return seats.some(({ user_id }) => user_id === user.id);
  }

  const joinByCode = (code: string) =>
    enter(async () => {
      const room = await callUntilAnswered(() => getRoomByCode(code), IMPATIENT_TRIES);
      // A public room ends the check at once, so the seats are read only for a private one. A
      // player who still sits there goes in without a PIN.
      if (room && (room.is_public || (await hasSeat(room)))) return enterRoom(room, user.id, ownRoomLook());
      if (room) askForPin(room.code);
      else setProblem("online.noRoomCode");
      // Null means that no seat was taken. By now the sheet is open or the problem is set, and
      // both stay, as `attempt` clears the problem before the action and not after it.
      return null;
    });
  // The field holds bare digits, so the prefix drawn beside them is put back for the lookup.
  const joinTyped = () => joinByCode(ROOM_CODE_PREFIX + digits);

  const joinWithPin = (code: string, pin: string, clearPin: () => void) =>
    enter(async () => {
      const join = () => joinPrivateRoom({ data: { code, pin, look: ownRoomLook() } });
      const reply = await callUntilAnswered(join, IMPATIENT_TRIES);
      if (reply.ok) return reply.room;
      // A refusal comes as a reply and not as an error. The field is emptied for another try, and
      // the sheet stays open with the reason because `lockedCode` is untouched. A call that throws
      // skips this and leaves the digits in place.
      clearPin();
      setProblem(pinProblemOf(reply.reason));
      return null;
    });

  const signOut = () =>
    attempt(async () => {
      // Must be taken before the wait, since it is asked afterwards whether the player has stayed
      // on this page.
      const isHere = stayHere();
      await signOutAccount();
      // This page may have sent its signed-out player on to the sign-in page already.
      if (isHere() || isAt("/auth")) await navigate({ to: "/", replace: true });
    });

  return (
    <Page
      title={t("online.title")}
      backdrop={<BeachBackdrop />}
      className={styles.body}
      end={
        <div className={styles.me}>
          <SaveFace save={save} size={34} />
          <bdi>{profile?.username ?? t("online.player")}</bdi>
        </div>
      }
    >
      <div className={styles.ways}>
        <WayCard way="quick" title={t("om.quick")} line={t("om.quickDesc")} busy={busy} onClick={joinAny}>
          <ColorFace base="#3fa0ff" light="#a5d5ff" size={70} />
          <SaveFace save={save} size={84} />
          <ColorFace base="#36c95f" light="#b4f0c4" size={70} />
        </WayCard>
        <WayCard way="host" title={t("om.host")} line={t("om.hostDesc")} busy={busy} onClick={openRoom}>
          <WorldPicture worldId={NEW_ROOM.world} />
        </WayCard>
        <Card className={styles.code}>
          <h2>{t("om.haveCode")}</h2>
          <div className={styles.entry}>
            <CodeField
              value={digits}
              prefix={ROOM_CODE_PREFIX}
              label={t("online.joinWithCode")}
              onChange={setDigits}
              onEnter={joinTyped}
            />
            <Button kind="go" size="small" busy={busy} disabled={!isPin(digits)} onClick={joinTyped}>
              {t("common.join")}
            </Button>
          </div>
          <Message isAnswer>{problem && !lockedCode && problemText(problem, t)}</Message>
        </Card>
      </div>

      <OpenRooms busy={busy} onPick={({ code }) => joinByCode(code)} />

      {!isKidAccount(user) && (
        <Button kind="plain" size="small" className={styles.signOut} busy={busy} onClick={signOut}>
          {t("online.signOut")}
        </Button>
      )}

      {lockedCode && (
        <PinSheet
          title={t("rooms.enterPinTitle")}
          hint={t("rooms.enterPinHint", { code: isolateLtr(lockedCode) })}
          note={t("rooms.pinDigitsOnly")}
          cancelLabel={t("common.cancel")}
          submitLabel={t("common.join")}
          problem={problem}
          onSubmit={(pin, clear) => joinWithPin(lockedCode, pin, clear)}
          onClose={() => askForPin(null)}
        />
      )}
    </Page>
  );
}

export { OnlineHubPage as component };
