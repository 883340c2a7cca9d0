import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { useHudTick } from "../../shell/kit/hudTick";
import { sameSide } from "../../sim/entity";
import type { MatchState } from "../../sim/types";
import { EarningsPills, Hud } from "../hud/Hud";
import { WorldLeaderboard } from "../hud/Leaderboard";
import { useMatchNotices } from "../useMatchNotices";
import styles from "./IoHud.module.css";
import { MissionPill } from "./MissionPill";
import type { WorldNotice } from "./useWorldSession";

/** Cells within which another player is called a rival nearby. */
const NEARBY_CELLS = 14;

interface IoHudProps {
  session: { game: MatchState; playersOnline: number; isCutOff?: boolean };
  /** The mode's own banner. With live figures it needs a `useHudTick` of its own. */
  banner: ReactNode;
  notice: WorldNotice | null;
  exitLabel?: string;
  onDash(): void;
  onExit(): void;
}

/** Figures, notices and buttons over an open world. It renders by itself, ten times a second. */
export function IoHud({ session, banner, notice, exitLabel, onDash, onExit }: IoHudProps): ReactNode {
  const match = session.game;
  useHudTick();
  useMatchNotices(match);
  const { t } = useI18n();
  const nearby = rivalsNearby(match);
  return (
    <Hud
      {...{ match, onDash, onExit }}
      exitLabel={exitLabel ?? t("io.exitShort")}
      stats={
        <>
          <span>
            <i className={styles.live} />
            {t("io.online", { n: session.playersOnline })}
          </span>
          <EarningsPills match={match} xp={false} />
        </>
      }
      banner={
        <div className={styles.top}>
          {banner}
          <MissionPill match={match} />
        </div>
      }
      board={
        <>
          <div className={styles.notices}>
            {session.isCutOff && <p role="status">{t("play.lostConnection")}</p>}
            {notice && (
              <p role="status" style={{ borderColor: notice.color }}>
                {notice.text}
              </p>
            )}
            {nearby > 0 && (
              <p className={styles.rivals}>
                ⚔ {nearby > 1 ? t("io.rivalsNearby", { n: nearby }) : t("io.rivalNearby")}
              </p>
            )}
          </div>
          <WorldLeaderboard match={match} />
        </>
      }
    />
  );
}

/** Number of living players of other sides near the player; 0 while the player is down. */
export function rivalsNearby({ entities }: Pick<MatchState, "entities">): number {
  const [player] = entities;
  if (!player.alive) return 0;
  return entities.filter(
    (other) =>
      !sameSide(player, other) &&
      other.alive &&
      !other.departed &&
      Math.hypot(other.cx - player.cx, other.cy - player.cy) < NEARBY_CELLS,
  ).length;
}
