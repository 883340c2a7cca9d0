import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { IconButton } from "../kit/Button";
import { toggleMute, useAudioSettings } from "../settings/audio";
import styles from "./AudioButton.module.css";
import { playClick } from "./effects";

interface AudioButtonProps {
  className?: string;
  /** For the ground of a match. */
  glass?: boolean;
}

/** Mutes the game and lets it sound again. */
export function AudioButton({ className = "", glass = false }: AudioButtonProps): ReactNode {
  const { t } = useI18n();
  const { muted } = useAudioSettings();
  const press = (): void => {
    toggleMute();
    playClick(); // heard only when the press has switched the sound on
  };
  return (
    <div className={`${styles.host} ${className}`}>
      <IconButton
        icon={muted ? "speakerOff" : "speaker"}
        label={t(muted ? "audio.unmute" : "audio.mute")}
        aria-pressed={muted}
        className={glass ? styles.glass : ""}
        onClick={press}
      />
    </div>
  );
}
