import { type ReactNode, useId } from "react";
import { Icon } from "../../../shell/icons/Icon";
import { type ArtKind, LobbyArt } from "../art/LobbyArt";
import styles from "./ModeCard.module.css";

export interface ModeCardProps {
  /** Chooses the drawing and the background. */
  kind: Exclude<ArtKind, "adventure">;
  title: string;
  sub?: string;
  /** People play there right now. */
  live?: boolean;
  sparkle?: boolean;
  /** Looks locked, and can be pressed all the same: the press explains why. */
  softLocked?: boolean;
  /** For screen readers, after the words on the card: those are its name, so that voice control finds it. */
  description?: string;
  onClick(): void;
}

export function ModeCard({
  kind,
  title,
  sub,
  live,
  sparkle,
  softLocked,
  description,
  onClick,
}: ModeCardProps): ReactNode {
  const descriptionId = useId();
  return (
    <button
      type="button"
      data-kind={kind}
      aria-describedby={description && descriptionId}
      className={`${styles.card} ${softLocked ? styles.locked : ""}`}
      onClick={onClick}
    >
      <span className={styles.ground}>
        {kind === "bossrush" && (
          <>
            <span className={styles.beam} />
            <span className={styles.beam} />
          </>
        )}
      </span>
      <span className={styles.artBox}>
        <span className={styles.art}>
          <LobbyArt kind={kind} />
          {live && <span className={styles.live} />}
        </span>
      </span>
      {sparkle && (
        <span className={styles.sparkles}>
          <span />
          <span />
          <span />
          <span />
        </span>
      )}
      <span className={styles.title}>{title}</span>
      {/* No line begins with the dot. */}
      {sub && <span className={styles.sub}>{sub.replace(" ·", "\u00a0·")}</span>}
      {softLocked && <Icon name="lock" className={styles.lock} />}
      {description && (
        <span id={descriptionId} hidden>
          {description}
        </span>
      )}
    </button>
  );
}
