/*
 * Shows the open question as an alert dialog and, when a match is to be left, opens the settings
 * in a second dialog above it. The answer goes through resolveBackPrompt, which clears the prompt
 * and runs what belongs to it. Back, Escape, closing the dialog and the large button all mean
 * staying; only the danger button leaves. While the settings are open, back and Escape close them
 * first and leave the question standing.
 */
import { type ReactNode, useEffect, useId, useState } from "react";
import { importAgain } from "../../core/importAgain";
import { useI18n } from "../../i18n/I18nProvider";
import type { TextKey } from "../../i18n/translate";
import { useSignedIn } from "../gate/session";
import { Icon } from "../icons/Icon";
import { Button, IconButton } from "../kit/Button";
import { Divider, Message } from "../kit/Card";
import { Modal } from "../kit/Modal";
import { useFetched } from "../kit/useFetched";
import styles from "./BackConfirmDialog.module.css";
import { BACK_PRIORITY, useBackHandler } from "./backButton";
import { type BackPrompt, resolveBackPrompt } from "./backPrompt";

/** Match pages fetch it ahead, so that it opens without a connection too. */
export const loadSettingsPanel = async () =>
  (await importAgain(() => import("../settings/SettingsPanel"))).SettingsPanel;

/** The question stands unchanged until the settings have come. */
function SettingsDialog({ onClose }: { onClose(): void }): ReactNode {
  const { t } = useI18n();
  const signedIn = useSignedIn();
  // Empty while the panel loads, "failed" when it could not be fetched, otherwise the component
  // itself.
  const Panel = useFetched(loadSettingsPanel);
  if (!Panel) return null;
  return (
    <Modal icon="settings" title={t("settings.title")} layer="popup" size="wide" onClose={onClose}>
      {Panel === "failed" ? <Message>{t("common.error")}</Message> : <Panel signedIn={signedIn} />}
    </Modal>
  );
}

/**
 * Harmless when called twice: the first call clears the prompt, and the second finds none and
 * returns.
 */
const stay = (): void => resolveBackPrompt(false);

/**
 * The order matters, as the first match wins. A match that has a pause function which returned
 * false is neither paused nor live, so it gets the plain leave title.
 */
function titleKey({ kind, paused, live }: BackPrompt): TextKey {
  if (kind === "exit") return "back.exitTitle";
  if (paused) return "back.pausedTitle";
  return live ? "back.liveTitle" : "back.leaveTitle";
}

/** Asks whether the player really wants to go. From a match, the settings are at hand. */
export function BackConfirmDialog({ confirm }: { confirm: BackPrompt }): ReactNode {
  const { t } = useI18n();
  const [settingsOpen, setSettingsOpen] = useState(false);
  const id = useId();
  const exit = confirm.kind === "exit";
  const closeSettings = (): void => setSettingsOpen(false);
  useBackHandler(stay, true, BACK_PRIORITY.confirm);
  // One above the question's own priority, 31 against 30, so back reaches the settings first
  // whichever handler was registered later. Neither handler returns false, so the press ends here.
  useBackHandler(closeSettings, settingsOpen, BACK_PRIORITY.confirm + 1);

  // Ahead of every other listener: the match behind the question must not hear this key.
  useEffect(() => {
    function typed(event: KeyboardEvent): void {
      if (event.key !== "Escape") return;
      // Stopped in the window's capture phase, the key doesn't reach the dialogs either, so the
      // right layer has to be closed here by hand.
      event.stopPropagation();
      if (settingsOpen) setSettingsOpen(false);
      else stay();
    }
    // The listener sees the settingsOpen of its own render, which is why the effect runs again on
    // each change. Removing it needs the same capture flag, or it would stay.
    window.addEventListener("keydown", typed, true);
    return () => window.removeEventListener("keydown", typed, true);
  }, [settingsOpen]);

  return (
    <>
      <Modal
        role="alertdialog"
        layer="confirm"
        onClose={stay}
        labelledBy={`${id}-title`}
        describedBy={`${id}-body`}
      >
        {!exit && (
          <IconButton
            icon="settings"
            label={t("settings.title")}
            className={styles.settings}
            onClick={() => setSettingsOpen(true)}
          />
        )}
        <Icon name={exit ? "close" : "back"} className={styles.icon} />
        <h2 id={`${id}-title`}>{t(titleKey(confirm))}</h2>
        <Divider />
        <p id={`${id}-body`}>{t(exit ? "back.exitBody" : "back.leaveBody")}</p>
        {confirm.live && <p className={styles.note}>{t("back.liveNote")}</p>}
        <div className={styles.answers}>
          <Button kind="go" size="large" wide data-autofocus onClick={stay}>
            {t(exit ? "back.cancel" : "back.resume")}
          </Button>
          <Button kind="danger" wide onClick={() => resolveBackPrompt(true)}>
            {t(exit ? "back.exitConfirm" : "back.leaveConfirm")}
          </Button>
        </div>
      </Modal>
      {settingsOpen && <SettingsDialog onClose={closeSettings} />}
    </>
  );
}
