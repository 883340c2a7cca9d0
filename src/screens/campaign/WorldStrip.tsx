import { type CSSProperties, type ReactNode, useEffect, useRef } from "react";
import { worldName } from "../../data/campaign/campaign";
import { CAMPAIGN_WORLDS, type CampaignWorld } from "../../data/campaign/campaignTable";
import { useI18n } from "../../i18n/I18nProvider";
import { WorldPicture } from "../WorldPicture";
import { isWorldOpen, type Progress } from "./opening";
import styles from "./WorldStrip.module.css";

interface WorldStripProps {
  /** The world on the map. */
  world: CampaignWorld;
  /** The world in which the player's road goes on. */
  here: CampaignWorld;
  progress: Progress;
  /** Glides to the shown world instead of starting there. */
  smooth: boolean;
  onSelect(index: number): void;
}

/** All worlds in a row, to be pulled sideways. */
export function WorldStrip({ world, here, progress, smooth, onSelect }: WorldStripProps): ReactNode {
  const { t } = useI18n();
  const shown = useRef<HTMLButtonElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another world is what moves the strip
  useEffect(() => {
    shown.current?.scrollIntoView({
      inline: "center",
      block: "nearest",
      behavior: smooth ? "smooth" : "instant",
    });
  }, [world, smooth]);

  return (
    <nav className={styles.strip} aria-label={t("cmap.worlds")}>
      {CAMPAIGN_WORLDS.map((one, index) => {
        const open = isWorldOpen(one, progress);
        return (
          <button
            key={one.id}
            type="button"
            ref={one === world ? shown : undefined}
            aria-current={one === world}
            className={`${styles.world} ${open ? "" : styles.closed}`}
            style={{ "--world": one.color } as CSSProperties}
            onClick={() => onSelect(index)}
          >
            {one === here && <span className={styles.here}>{t("cmap.here")}</span>}
            <span className={styles.picture}>
              <WorldPicture worldId={one.id} />
            </span>
            <span className={styles.number}>{index + 1}</span>
            {!open && <span className={styles.lock}>🔒</span>}
            <span className={styles.name}>{worldName(one.id, t)}</span>
          </button>
        );
      })}
    </nav>
  );
}
