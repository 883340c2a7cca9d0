/*
 * Renders one campaign level from its props alone and keeps no state, so the parent decides which
 * level is selected and whether it is open. `lockReason` chooses between two layouts: with a
 * reason, the card shows a lock and that text; without one, it shows the play button, the chips
 * and the tip. The name and the objective appear in both.
 */
import type { ReactNode } from "react";
import { levelName, levelTip, objectiveText } from "../../data/campaign/campaign";
import type { CampaignLevel } from "../../data/campaign/campaignTable";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../../shell/icons/Icon";
import { Button } from "../../shell/kit/Button";
import { Card, Chip } from "../../shell/kit/Card";
import { LtrText } from "../../shell/kit/LtrText";
import styles from "./CampaignLevelCard.module.css";
import { OBJECTIVE_ICONS } from "./objectives";

interface CampaignLevelCardProps {
  /** Number of the level in its world, from 1. */
  n: number;
  /**
   * Supplies the objective, the number of bots and the reward, and the name and tip are looked up
   * from it.
   */
  level: CampaignLevel;
  /** Its stars. */
  got: number;
  /** Its reward was collected. */
  claimed: boolean;
  /**
   * Name put into the boss chip; null leaves the chip out.
   */
  boss: string | null;
  /** Why it can't be played; null when it can. */
  lockReason: string | null;
  /**
   * Can't be called from a locked card, since the button isn't rendered there.
   */
  onPlay(): void;
}

/** What the selected level asks and gives, and the way into it. */
export function CampaignLevelCard({
  n,
  level,
  got,
  claimed,
  boss,
  lockReason,
  onPlay,
}: CampaignLevelCardProps): ReactNode {
  const { t } = useI18n();
  // One bot has a text of its own, while other counts are passed to the translation as `n`. The
  // reward's coins and XP are shown only until it is claimed; then a single chip replaces both.
  const { bots, reward, objective } = level;
  // `aria-live="polite"` lets a screen reader announce the changed content when another level is
  // selected, without interrupting what it is reading.
  return (
    <Card as="section" className={styles.card} aria-live="polite">
      <div className={styles.head}>
        <span className={styles.goal} aria-hidden>
          {OBJECTIVE_ICONS[objective.kind]}
        </span>
        <div className={styles.texts}>
          <p className={styles.name}>
            {t("cmap.level", { n })} · {levelName(level, t)}
          </p>
          <h2>{objectiveText(objective, t)}</h2>
        </div>
        {lockReason ? (
          <span className={styles.lock}>🔒</span>
        ) : (
          <Button kind="go" icon="play" onClick={onPlay}>
            {t(got > 0 ? "campaign.replay" : "common.play")}
          </Button>
        )}
      </div>
      {lockReason ? (
        <p className={styles.reason}>{lockReason}</p>
      ) : (
        <>
          <ul className={styles.chips}>
            <Chip as="li">🤖 {bots === 1 ? t("cmap.rivalsOne") : t("cmap.rivals", { n: bots })}</Chip>
            {boss && (
              <Chip as="li" tone="pink">
                👑 {t("cmap.boss", { name: boss })}
              </Chip>
            )}
            {claimed ? (
              <Chip as="li" tone="green">
                ✓ {t("cmap.claimed")}
              </Chip>
            ) : (
              <>
                <Chip as="li">
                  <Icon name="coin" className={styles.coin} />
                  <LtrText>+{reward.coins}</LtrText>
                </Chip>
                <Chip as="li" tone="purple">
                  ✨ <LtrText>+{reward.xp} XP</LtrText>
                </Chip>
              </>
            )}
            <Chip as="li">
              <span className={got > 0 ? styles.won : styles.stars}>★★★</span>
              {got === 0 && ` ${t("cmap.allStars")}`}
            </Chip>
          </ul>
          <p className={styles.tip}>{levelTip(level, t)}</p>
        </>
      )}
    </Card>
  );
}
