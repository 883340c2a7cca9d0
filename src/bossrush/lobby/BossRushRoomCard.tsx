/*
 * Draws one run of the lobby's list as a card with its stage's monster, progress, clock, seats and
 * a button. A single flag, `joinable`, decides the card's look, the button's label and whether it
 * can be pressed. The clock is worked out anew on each render, so it moves only as often as the
 * parent renders.
 */
import type { ReactNode } from "react";
import { clamp } from "../../core/numbers";
import { useI18n } from "../../i18n/I18nProvider";
import type { BossRushRunSummary } from "../../shell/bossRushCalls";
import { Button } from "../../shell/kit/Button";
import { LtrText } from "../../shell/kit/LtrText";
import { formatClock } from "../../shell/results/formatClock";
import { elapsedSince } from "../elapsed";
import styles from "./BossRushRoomCard.module.css";
import { MonsterPortraitCanvas } from "./MonsterPortraitCanvas";
import { LOBBY_ROSTER } from "./roster";
import { StagePips } from "./StagePips";

interface BossRushRoomCardProps {
  run: BossRushRunSummary;
  /**
   * Set for every card while any entry is under way.
   */
  busy: boolean;
  /**
   * Also called to rejoin; the card makes no difference between the two.
   */
  onJoin(): void;
}

export function BossRushRoomCard({ run, busy, onJoin }: BossRushRoomCardProps): ReactNode {
  const { t } = useI18n();
  const { code, state, stage, players, maxPlayers: max, mine } = run;
  // The player's own run can be entered in any state, even locked on stage 4. Any other has to be
  // open, on stage 1 and with a seat left: 2 of 6 will do, 6 of 6 won't.
  const joinable = mine || (state === "OPEN" && stage === 1 && players < max);
  return (
    <li
      className={`${styles.room} ${joinable ? styles.open : ""} ${mine ? styles.mine : ""}`}
      aria-label={t("br.cardAria", { code, n: stage, players, max, state: t(`br.state.${state}`) })}
    >
      <div className={styles.art}>
        <MonsterPortraitCanvas {...LOBBY_ROSTER[clamp(stage, 1, LOBBY_ROSTER.length) - 1]} px={52} middle />
        {t("br.stage", { n: stage })}
      </div>
      <div className={styles.facts}>
        <StagePips reached={stage} />
        <p className={styles.pills}>
          <span>
            ⏱ <LtrText>{formatClock(elapsedSince(run.stageStartedAt))}</LtrText>
          </span>
          <span>
            👥 <LtrText>{t("br.seats", { n: players, max })}</LtrText>
          </span>
        </p>
        <small>
          {state === "LOCKED" ? (
            `🔒 ${t("br.lockedHint")}`
          ) : state === "FULL" ? (
            t("br.fullHint")
          ) : (
            <LtrText>{code}</LtrText>
          )}
        </small>
      </div>
      <Button kind={joinable ? "go" : "plain"} size="small" busy={busy} disabled={!joinable} onClick={onJoin}>
        {mine ? t("br.rejoin") : joinable ? t("br.join") : "✕"}
      </Button>
    </li>
  );
}
