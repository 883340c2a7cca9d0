import { type ReactNode, useLayoutEffect } from "react";
import { probeBegin, probeEnd } from "../../core/frameProbe";
import { MOVEMENT, type PowerUpKind } from "../../core/tuning";
import { useI18n } from "../../i18n/I18nProvider";
import { AudioButton } from "../../shell/audio/AudioButton";
import { Icon } from "../../shell/icons/Icon";
import { IconButton } from "../../shell/kit/Button";
import { GameToasts } from "../../shell/kit/GameToasts";
import { LtrText } from "../../shell/kit/LtrText";
import type { MatchState } from "../../sim/types";
import { BoostChip } from "../controls/BoostChip";
import { DashButton } from "../controls/DashButton";
import { useSave } from "../useSave";
import styles from "./Hud.module.css";
import { Minimap } from "./Minimap";

interface HudProps {
  match: MatchState;
  /** Top left: each `span` is a pill. */
  stats: ReactNode;
  /** Top middle. */
  banner: ReactNode;
  /** On the left, above the notices. */
  board: ReactNode;
  /** At the bottom, where there is a keyboard. */
  hint?: string;
  /** Without it there is no dash button. */
  onDash?(): void;
  onExit(): void;
  /** What the exit button is called, where the mode has its own word. */
  exitLabel?: string;
}

/** The display over a match, as all modes share it. Its parent renders at every HUD tick (`useHudTick`). */
export function Hud({ match, stats, banner, board, hint, onDash, onExit, exitLabel }: HudProps): ReactNode {
  probeBegin("hud");
  useLayoutEffect(() => probeEnd("hud"));
  const { t } = useI18n();
  const player = match.entities[0];
  const boosts = Object.entries(player.boosts) as [PowerUpKind, number][];
  return (
    <div className={styles.hud}>
      {/* Below the boosts: on a low screen the largest button reaches up to them. */}
      {onDash && (
        <DashButton
          cooldownRatio={player.dashCd / MOVEMENT.dashCooldown}
          disabled={!player.alive}
          onDash={onDash}
        />
      )}
      <div className={styles.stats}>{stats}</div>
      <div>{banner}</div>
      <div className={styles.left}>
        {board}
        <GameToasts embedded />
      </div>
      <div className={styles.right}>
        <div className={styles.buttons}>
          <IconButton
            icon="close"
            label={exitLabel ?? t("hud.exitGame")}
            className={styles.exit}
            onClick={onExit}
          />
          <AudioButton glass />
        </div>
        <Minimap match={match} />
        <div className={styles.boosts}>
          {boosts.map(([boost, left]) => left > 0 && <BoostChip key={boost} kind={boost} left={left} />)}
        </div>
      </div>
      {hint && <p className={styles.hint}>{hint}</p>}
    </div>
  );
}

/** For the lane `stats`: the player's level, and coins and XP with what the match has brought so far. */
export function EarningsPills({ match, xp = true }: { match: MatchState; xp?: boolean }): ReactNode {
  const { t } = useI18n();
  const { level, coins } = useSave();
  return (
    <>
      <span>
        {t("hud.lv")} {level}
      </span>
      <span>
        <Icon name="coin" className={styles.icon} />
        {coins + match.coins}
      </span>
      {xp && (
        <span>
          <Icon name="xp" className={styles.icon} />
          <LtrText>{match.xp} XP</LtrText>
        </span>
      )}
    </>
  );
}
