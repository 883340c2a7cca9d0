/*
 * Shows the calendar of daily gifts and lets the player collect today's. The outer component
 * handles guests, loading and failure, and `Calendar` draws the loaded state. Whether today's gift
 * is taken is read from `gift.claimed` throughout, while the result of `useClaim` adds only the
 * burst, the busy button and the failure text.
 */
import type { ReactNode } from "react";
import type { DailyLoginState, RewardEntry } from "../../data/player/colorPass";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { Message } from "../../shell/kit/Card";
import type { PanelProps } from "../hub/panelTypes";
import { PanelNotice } from "../PanelNotice";
import styles from "./DailyGiftPanel.module.css";
import { collectGift, useDailyRewards } from "./dailyRewards";
import { CollectedMark, RewardBurst, RewardView } from "./RewardView";
import { giftOfToday, rewardLabel } from "./rewards";
import { useClaim } from "./useClaim";

/** The calendar of seven gifts, and today's to collect. */
export function DailyGiftPanel({ uid }: Pick<PanelProps, "uid">): ReactNode {
  const { t } = useI18n();
  const { data, failed } = useDailyRewards(uid);
  // Data wins over `failed`, so the calendar stays once there is something to draw.
  if (uid && data) return <Calendar uid={uid} gift={data.gift} />;
  if (!uid) return <PanelNotice icon="gift">{t("gift.signIn")}</PanelNotice>;
  return (
    <PanelNotice icon="gift" state={failed ? "failed" : "loading"}>
      {t(failed ? "gift.failed" : "common.loading")}
    </PanelNotice>
  );
}

/**
 * With `gift.day` at 3 and nothing collected, days 1 and 2 are done, 3 is today and 4 to 7 are
 * coming. Collecting turns day 3 to done as well.
 */
function dayStatus(gift: DailyLoginState, day: number): "done" | "today" | "coming" {
  if (day === gift.day) return gift.claimed ? "done" : "today";
  return day < gift.day ? "done" : "coming";
}

function Calendar({ uid, gift }: { uid: string; gift: DailyLoginState }): ReactNode {
  const { t } = useI18n();
  // A claim results in the kind of reward, which picks the burst. The burst's key is the time of
  // the claim, so a new claim mounts a new burst and plays it afresh.
  const { busy, failed, last, run } = useClaim<RewardEntry["kind"]>();
  // Once the gift counts as claimed, the button and the failure text both go, even if the last
  // attempt here had failed.
  return (
    <div className={styles.panel}>
      <p className={styles.lead}>{t("gift.sub")}</p>
      <ol className={styles.calendar}>
        {gift.rewards.map((reward) => {
          // The day is optional in the type, hence the default. It also serves as the React key,
          // so no two rewards may share one.
          const { day = 0 } = reward;
          const status = dayStatus(gift, day);
          return (
            <li
              key={day}
              className={day === 7 ? `${styles.day} ${styles.big}` : styles.day}
              data-status={status}
              aria-current={day === gift.day ? "date" : undefined}
            >
              <div className={styles.leaf}>
                <strong>{t("gift.day", { n: day })}</strong>
                <RewardView reward={reward} />
              </div>
              {status === "done" && <CollectedMark />}
              {last && day === gift.day && <RewardBurst key={last.at} kind={last.result} />}
            </li>
          );
        })}
      </ol>
      <div className={styles.action}>
        {!gift.claimed && (
          <Button kind="go" size="large" busy={busy} onClick={() => run(() => collectGift(uid))}>
            {t("gift.claim", { reward: rewardLabel(giftOfToday(gift), t) })}
          </Button>
        )}
        <Message tone="good">{gift.claimed && t("gift.claimed")}</Message>
        <Message isAnswer>{failed && !gift.claimed && t("gift.claimFailed")}</Message>
      </div>
      <p className={styles.note}>{t("gift.missed")}</p>
    </div>
  );
}
