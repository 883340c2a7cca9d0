/*
 * Shows the world's name, the kind of IO round and the share of land that wins it. That share
 * comes from the mode's rules, so the banner follows any change to them.
 */
import type { ReactNode } from "react";
import { worldName } from "../../../data/campaign/campaign";
import { useI18n } from "../../../i18n/I18nProvider";
import { LtrText } from "../../../shell/kit/LtrText";
import styles from "../../hud/Banner.module.css";
import type { IoMode } from "./modes";

/** Where the player is, and what wins there. */
export function IoBanner({ worldId, mode }: { worldId: string; mode: IoMode }): ReactNode {
  const { t } = useI18n();
  return (
    <div className={styles.banner}>
      <strong>{worldName(worldId, t)}</strong>
      <small>{mode.allOrNothing ? `IO ${t("modes.aonTitle")}` : "IO"}</small>
      <LtrText>🎯 {mode.rules.winPercent}%</LtrText>
    </div>
  );
}
