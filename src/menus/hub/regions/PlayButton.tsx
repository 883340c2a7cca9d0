/*
 * Draws the lobby's button that leads to the campaign route, with the campaign's name and the
 * stars earned out of MAX_STARS under its label. The save is only read here: it gives the star
 * count and goes on to StartHereHint, which decides for itself whether to appear.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { MAX_STARS } from "../../../data/campaign/campaignTable";
import { totalStars } from "../../../data/player/progress";
import type { PlayerSave } from "../../../data/types";
import { useI18n } from "../../../i18n/I18nProvider";
import { stripLeadingEmoji } from "../../../shell/icons/Icon";
import { LtrText } from "../../../shell/kit/LtrText";
import { LobbyArt } from "../art/LobbyArt";
import styles from "./PlayButton.module.css";
import { StartHereHint } from "./StartHereHint";

/** The way into the campaign. */
export function PlayButton({ save, className }: { save: PlayerSave; className: string }): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  // The hint is a child of the button, so a click that lands on it bubbles up to the same handler
  // and opens the campaign too.
  return (
    <button
      type="button"
      className={`${styles.button} ${className}`}
      onClick={() => navigate({ to: "/campaign" })}
    >
      <span className={styles.halo} />
      <span className={styles.face}>
        <span className={styles.sweep} />
        <LobbyArt kind="adventure" className={styles.art} />
        <span className={styles.texts}>
          <span className={styles.label}>{t("menu.play")}</span>
          <span className={styles.line}>
            {stripLeadingEmoji(t("menu.campaign"))} ·{" "}
            <LtrText>{`★ ${totalStars(save)}/${MAX_STARS}`}</LtrText>
          </span>
        </span>
      </span>
      <StartHereHint save={save} />
    </button>
  );
}
