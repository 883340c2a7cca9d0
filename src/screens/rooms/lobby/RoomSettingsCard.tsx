/*
 * Draws the room's settings from the room row and turns the host's presses into changes on the
 * lobby. No setting is kept here: a button looks pressed or a switch looks on because the room
 * says so, and it moves when the lobby's view brings a new room. Local state covers just what is
 * open on the screen, namely the map picker, the PIN sheet and the last problem with a PIN. Guests
 * get the same card with its controls disabled or left out.
 */
import { type ReactNode, useState } from "react";
import { worldName } from "../../../data/campaign/campaign";
import { useI18n } from "../../../i18n/I18nProvider";
import type { TextKey } from "../../../i18n/translate";
import type { Room } from "../../../online/rooms/api";
import { npcSettingOf, ONLINE_MAPS, onlineMapById } from "../../../online/rooms/plan";
import { isBoxRushMode, isTeamMode, TEAM_COUNT_CHOICES, teamCountOf } from "../../../online/rooms/teams";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Card, Message } from "../../../shell/kit/Card";
import { Modal } from "../../../shell/kit/Modal";
import { WorldPicture } from "../../WorldPicture";
import { PinSheet } from "../PinSheet";
import { type Problem, problemOf, problemText } from "../problems";
import type { Lobby } from "./lobby";
import styles from "./RoomSettingsCard.module.css";
import { autoFillSettings, modeSettings, npcStepSettings } from "./settings";

interface SettingsProps {
  lobby: Lobby;
  room: Room;
}

/** Everybody sees the settings; the host changes them. */
export function RoomSettingsCard({ lobby, room }: SettingsProps): ReactNode {
  const { t } = useI18n();
  const boxes = isBoxRushMode(room.game_mode);
  // Zero stands for a game without teams, here and in the calls of modeSettings.
  const teams = isTeamMode(room.game_mode) ? teamCountOf(room.team_count) : 0;

  // The game and the number of teams are two choices stored as one mode, so each button passes its
  // own half and the current value of the other. With two teams in a battle, the box rush button
  // asks for modeSettings(true, 2), which keeps the teams, and the solo button for
  // modeSettings(false, 0).
  const modeButton = (toBoxes: boolean, toTeams: number, emblem: ReactNode, labelKey: TextKey) => (
    <button
      key={labelKey}
      type="button"
      aria-pressed={toBoxes === boxes && toTeams === teams}
      onClick={() => lobby.changeSettings(modeSettings(toBoxes, toTeams))}
    >
      <span aria-hidden className={styles.emblem}>
        {emblem}
      </span>
      {t(labelKey)}
    </button>
  );

  function stepButton(step: -1 | 1): ReactNode {
    // Worked out from the shown room at each render. Without a result there is no step in that
    // direction, and the button is busy and does nothing.
    const settings = npcStepSettings(room, step);
    return (
      lobby.isHost && (
        <Button
          data-quick
          size="small"
          aria-label={step < 0 ? "-" : "+"}
          busy={!settings}
          onClick={() => settings && lobby.changeSettings(settings)}
        >
          {step < 0 ? "−" : "+"}
        </Button>
      )
    );
  }

  // The disabled fieldset switches off the buttons inside it for guests. MapChoice stands outside
  // and has to check for the host itself. Every entry of TEAM_COUNT_CHOICES needs a text under its
  // own "om.teams" key.
  return (
    <Card as="section" aria-label={t("room.settings")} className={styles.card}>
      <MapChoice lobby={lobby} room={room} />
      <fieldset disabled={!lobby.isHost}>
        <div className={styles.choices}>
          {modeButton(false, teams, "⚔️", "om.battle")}
          {modeButton(true, teams, <Icon name="box" />, "om.boxRush")}
        </div>
        <div className={styles.choices}>
          {modeButton(boxes, 0, "👤", "om.solo")}
          {TEAM_COUNT_CHOICES.map((count) =>
            modeButton(boxes, count, <Icon name="shield" />, `om.teams${count}`),
          )}
        </div>
        <div className={styles.row}>
          <RowLabel emblem="🤖" text={t("om.npcs")} />
          {stepButton(-1)}
          <output>{npcSettingOf(room)}</output>
          {stepButton(1)}
        </div>
        {teams > 0 && (
          <SwitchRow on={room.auto_npc} onToggle={() => lobby.changeSettings(autoFillSettings(room))}>
            <RowLabel emblem={<Icon name="users" />} text={t("om.autoFill")} />
          </SwitchRow>
        )}
        <Privacy lobby={lobby} room={room} />
      </fieldset>
      <p className={styles.rule}>{t(boxes ? "room.boxRushRule" : "room.oneLifeEach")}</p>
    </Card>
  );
}

/**
 * The emblem is hidden from screen readers, so the text alone names the row.
 */
function RowLabel({ emblem, text }: { emblem: ReactNode; text: string }): ReactNode {
  return (
    <>
      <span aria-hidden className={styles.emblem}>
        {emblem}
      </span>
      <span className={styles.rowText}>{text}</span>
    </>
  );
}

/**
 * A switch without state of its own: a press only reports, and the knob follows when the caller
 * passes a new value.
 */
function SwitchRow({
  on,
  onToggle,
  children,
}: {
  on: boolean;
  onToggle(): void;
  children: ReactNode;
}): ReactNode {
  return (
    <button type="button" role="switch" aria-checked={on} className={styles.row} onClick={onToggle}>
      {children}
      <span className={styles.switch} />
    </button>
  );
}

function MapChoice({ lobby, room }: SettingsProps): ReactNode {
  const { t } = useI18n();
  const [picking, setPicking] = useState(false);
  // Taken from the map that was found rather than from the room's column, so that the picture, the
  // name and the pressed button in the picker agree.
  const shown = onlineMapById(room.world).worldId;

  // The picker closes at once and does not wait for the server.
  function pick(world: string): void {
    setPicking(false);
    void lobby.changeSettings({ world });
  }

  return (
    <div className={styles.map}>
      <WorldPicture worldId={shown} />
      <h2>{worldName(shown, t)}</h2>
      {lobby.isHost && (
        <Button kind="plain" size="small" icon="map" onClick={() => setPicking(true)}>
          {t("om.changeMap")}
        </Button>
      )}
      {picking && (
        <Modal
          title={t("om.pickMap")}
          closeLabel={t("om.cancel")}
          icon="map"
          size="wide"
          layer="panel"
          onClose={() => setPicking(false)}
        >
          <div className={styles.maps}>
            {ONLINE_MAPS.map(({ worldId }) => (
              <button
                key={worldId}
                type="button"
                aria-pressed={worldId === shown}
                onClick={() => pick(worldId)}
              >
                <WorldPicture worldId={worldId} />
                {worldName(worldId, t)}
              </button>
            ))}
          </div>
        </Modal>
      )}
    </div>
  );
}

/**
 * Making a room private needs a PIN first, so that press only opens the sheet; making it public
 * sends null right away. The switch itself turns when the room's is_public does, so closing the
 * sheet leaves it as it was.
 */
function Privacy({ lobby, room }: SettingsProps): ReactNode {
  const { t } = useI18n();
  const [asking, setAsking] = useState(false);
  // Shown in the sheet while that is open, otherwise below the switch, where a failure to make the
  // room public appears.
  const [problem, setProblem] = useState<Problem | null>(null);

  // Opening and closing both clear the last problem, so an old message does not greet the next
  // attempt.
  function ask(open: boolean): void {
    setProblem(null);
    setAsking(open);
  }

  // A failure leaves the sheet open with its message, so the host can try again. It is handled
  // here, and the promise given to the sheet still fulfils.
  const setPin = (pin: string | null) =>
    lobby.setPin(pin).then(
      () => ask(false),
      (error) => setProblem(problemOf(error)),
    );

  return (
    <div>
      <SwitchRow on={!room.is_public} onToggle={() => (room.is_public ? ask(true) : setPin(null))}>
        <RowLabel emblem={<Icon name="lock" />} text={t("om.private")} />
      </SwitchRow>
      <Message>{problem && !asking && problemText(problem, t)}</Message>
      {asking && (
        <PinSheet
          title={t("om.pinTitle")}
          note={t("rooms.privateHint")}
          unfinished={t("rooms.pinNeedFour")}
          cancelLabel={t("om.cancel")}
          submitLabel={t("common.save")}
          problem={problem}
          onSubmit={setPin}
          onClose={() => ask(false)}
        />
      )}
    </div>
  );
}
