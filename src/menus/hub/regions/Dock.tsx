/*
 * Draws the menu's row of buttons from one list of icon, text key and action. Some actions open a
 * panel through open, one navigates to the tutorial, and the rest are handed to the parent, which
 * decides what they show.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import type { TextKey } from "../../../i18n/translate";
import { Icon, type IconName, stripLeadingEmoji } from "../../../shell/icons/Icon";
import { capsToTitleCase } from "../labels";
import type { PanelProps } from "../panelTypes";
import styles from "./Dock.module.css";

/**
 * The inherited open covers the plain panels; the callbacks below are for buttons whose result the
 * parent chooses.
 */
interface DockProps extends Pick<PanelProps, "open"> {
  /** Children share the game instead of inviting to it. */
  shareMode: boolean;
  onTopPlayers(): void;
  onInvite(): void;
  onAbout(): void;
  className: string;
}

export function Dock({ open, shareMode, onTopPlayers, onInvite, onAbout, className }: DockProps): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  // The icon also serves as React key, so no two buttons may share one, and "bag" picks out the
  // accented button.
  const buttons: [icon: IconName, label: TextKey, press: () => void][] = [
    ["bag", "menu.shop", () => open("shop")],
    ["shirt", "menu.collection", () => open("collection")],
    ["trophy", "menu.topplayers", onTopPlayers],
    ["medal", "menu.profile", () => open("profile")],
    ["gift", shareMode ? "share.menu" : "menu.invite", onInvite],
    ["book", "menu.tutorial", () => navigate({ to: "/tutorial" })],
    ["settings", "settings.menu", () => open("settings")],
    ["info", "menu.aboutShort", onAbout],
  ];
  // The emoji has to go before the case is changed: capsToTitleCase leaves a label alone if it
  // holds anything but capitals and spaces.
  return (
    <nav aria-label={t("common.menuNav")} className={`${styles.dock} ${className}`}>
      {buttons.map(([icon, label, press]) => (
        <button
          key={icon}
          type="button"
          className={`${styles.button} ${icon === "bag" ? styles.accent : ""}`}
          onClick={press}
        >
          <Icon name={icon} className={styles.icon} />
          <span className={styles.label}>{capsToTitleCase(stripLeadingEmoji(t(label)))}</span>
        </button>
      ))}
    </nav>
  );
}
