import { type ReactNode, useLayoutEffect } from "react";
import { probeBegin, probeEnd } from "../../core/frameProbe";
import { MOVEMENT, type PowerUpKind } from "../../core/tuning";
import { useI18n } from "../../i18n/I18nProvider";
import { AudioButton } from "../../shell/audio/AudioButton";
import { IconButton } from "../../shell/kit/Button";
import { GameToasts } from "../../shell/kit/GameToasts";
import { useHudTick } from "../../shell/kit/hudTick";
import { Icon } from "../../shell/kit/Icon";
import { LtrText } from "../../shell/kit/LtrText";
import type { MatchState } from "../../sim/types";
import { BoostChip } from "../controls/BoostChip";
import { DashButton } from "../controls/DashButton";
import { useMatchNotices } from "../useMatchNotices";
import { useSave } from "../useSave";
import { Banner } from "./Banner";
import { Leaderboard } from "./Leaderboard";
import { Minimap } from "./Minimap";
import styles from "./PlayHud.module.css";
import type { PlayKind } from "./state";

interface PlayHudProps {
  match: MatchState;
  kind: PlayKind;
  onDash(): void;
  onExit(): void;
}

/** Figures and buttons over a match. It renders by itself, ten times a second. */
export function PlayHud({ match, kind, onDash, onExit }: PlayHudProps): ReactNode {
  probeBegin("hud");
  useLayoutEffect(() => probeEnd("hud"));
  useHudTick();
  useMatchNotices(match);
  const { t } = useI18n();
  const { level, coins } = useSave();
  const player = match.entities[0];
  const boosts = Object.entries(player.boosts) as [PowerUpKind, number][];
  return (
    <div className={styles.hud}>
      {/* Below the boosts: on a low screen the largest button reaches up to them. */}
      <DashButton cooldownRatio={player.dashCd / MOVEMENT.dashCooldown} onDash={onDash} />
      <div className={styles.stats}>
        <span>
          {t("hud.lv")} {level}
        </span>
        <span>
          <Icon name="coin" className={styles.icon} />
          {coins + match.coins}
        </span>
        <span>
          <Icon name="xp" className={styles.icon} />
          <LtrText>{match.xp} XP</LtrText>
        </span>
      </div>
      <div className={styles.banner}>
        <Banner mission={kind.mission?.(match, t)} timeLeft={match.timeLeft} label={kind.label} />
      </div>
      <div className={styles.left}>
        <Leaderboard match={match} />
        <GameToasts embedded />
      </div>
      <div className={styles.right}>
        <div className={styles.buttons}>
          <IconButton icon="close" label={t("hud.exitGame")} className={styles.exit} onClick={onExit} />
          <AudioButton glass />
        </div>
        <Minimap match={match} />
        {boosts.map(([boost, left]) => left > 0 && <BoostChip key={boost} kind={boost} left={left} />)}
      </div>
      <p className={styles.hint}>{t("hud.controlsHint", { box: t("brand.boxName") })}</p>
    </div>
  );
}
