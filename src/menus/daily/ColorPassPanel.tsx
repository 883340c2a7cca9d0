/*
 * Shows the season's pass: the tier reached, the points toward the next one, the track of rewards
 * and one button that collects everything waiting. The outer component settles the guest, loading
 * and failed cases, so `Season` can rely on a `uid` and a loaded pass. Collecting goes through
 * `useClaim`, whose state drives the button, the messages and the burst, while items won are also
 * put into the player's save.
 */
import type { ReactNode } from "react";
import { DAY_MS } from "../../core/clock";
import {
  type ColorPassState,
  type PassClaim,
  passSeasonNumber,
  unclaimedPassRewards,
} from "../../data/player/colorPass";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { Bar, Chip, Message } from "../../shell/kit/Card";
import { GoldTitle } from "../../shell/kit/GoldTitle";
import { LtrText } from "../../shell/kit/LtrText";
import type { PanelProps } from "../hub/panelTypes";
import { PanelNotice } from "../PanelNotice";
import styles from "./ColorPassPanel.module.css";
import { collectPassRewards, useDailyRewards } from "./dailyRewards";
import { MoreBelow } from "./MoreBelow";
import { PassTrack } from "./PassTrack";
import { RewardBurst } from "./RewardView";
import { addRewardItems, claimLabel, PASS_POINTS } from "./rewards";
import { useClaim } from "./useClaim";

/**
 * `as const` keeps the texts as literal keys, so `t` receives known keys rather than plain
 * strings.
 */
const POINTS = [
  { points: PASS_POINTS.match, text: "pass.match" },
  { points: PASS_POINTS.mission, text: "pass.mission" },
  { points: PASS_POINTS.win, text: "pass.win" },
] as const;

type Wardrobe = Pick<PanelProps, "save" | "setSave">;

/** The month's tiers with their two lanes of rewards. */
export function ColorPassPanel({ uid, save, setSave }: Wardrobe & Pick<PanelProps, "uid">): ReactNode {
  const { t } = useI18n();
  const { data, failed } = useDailyRewards(uid);
  // Loaded data comes before `failed`, so a failure reported beside data does not take the pass
  // away.
  if (uid && data) return <Season uid={uid} pass={data.pass} save={save} setSave={setSave} />;
  if (!uid) return <PanelNotice icon="ticket">{t("pass.signIn")}</PanelNotice>;
  return (
    <PanelNotice icon="ticket" state={failed ? "failed" : "loading"}>
      {t(failed ? "pass.failed" : "common.loading")}
    </PanelNotice>
  );
}

function Season({ uid, pass, save, setSave }: Wardrobe & { uid: string; pass: ColorPassState }): ReactNode {
  const { t } = useI18n();
  const { busy, failed, last, run } = useClaim<PassClaim>();
  const maxed = pass.tier >= pass.tiers;
  // Points count from the start of the season, so those of the finished tiers are taken off. With
  // 100 per tier, 340 points at tier 3 leave 40 and the bar stands at 40/100. On the last tier the
  // bar is simply full.
  const points = maxed ? pass.per_tier : pass.points - pass.tier * pass.per_tier;
  // Part of a day counts as a whole one: 36 hours give 2, while 20 hours give 1 and so the text
  // for the last day. That text also covers an end already past, where the number is zero or less.
  const daysLeft = Math.ceil((Date.parse(pass.ends_at) - Date.now()) / DAY_MS);
  const waiting = unclaimedPassRewards(pass);
  // What the last claim brought, in words. It is shown once nothing waits any more, in place of
  // the standing text.
  const collected = last && claimLabel(last.result, t);

  // The save is touched only after the collection has succeeded; if that throws, nothing is added
  // and the error passes to `run`.
  async function collect(): Promise<PassClaim> {
    const claim = await collectPassRewards(uid, save);
    const { items } = claim;
    // The updater form adds the items to the save as it is by then, not to the one this render saw
    // before the wait. The claim is returned without waiting for the save.
    if (items?.length) void setSave((current) => addRewardItems(current, items));
    return claim;
  }

  return (
    <div className={styles.panel}>
      <header className={styles.banner}>
        <div className={styles.season}>
          <GoldTitle as="h3" text={t("pass.season", { n: passSeasonNumber(pass.season) })} />
          <Chip icon="clock">{daysLeft <= 1 ? t("pass.lastDay") : t("pass.left", { n: daysLeft })}</Chip>
        </div>
        <div className={styles.level}>
          <strong
            key={`badge ${last?.at}`}
            className={last ? `${styles.badge} ${styles.popped}` : styles.badge}
            title={t("pass.tier", { n: pass.tier })}
          >
            {pass.tier}
          </strong>
          <Bar value={points / pass.per_tier} color="var(--gold)" className={styles.bar} />
          <LtrText>{maxed ? "MAX" : `${points}/${pass.per_tier}`}</LtrText>
          {last && <RewardBurst key={last.at} kind="coins" />}
        </div>
      </header>
      <PassTrack pass={pass} save={save} />
      <div className={styles.action}>
        {waiting > 0 && (
          <Button kind="go" size="large" busy={busy} onClick={() => run(collect)}>
            {t("pass.claimAll", { n: waiting })}
          </Button>
        )}
        <Message tone={collected ? "good" : "info"}>
          {waiting === 0 && (collected || t(maxed ? "pass.max" : "pass.allClaimed"))}
        </Message>
        <Message isAnswer>{failed && waiting > 0 && t("pass.claimFailed")}</Message>
      </div>
      <ul className={styles.earnings}>
        {POINTS.map(({ points, text }) => (
          <li key={text}>
            <LtrText>+{points}</LtrText>
            {t(text)}
          </li>
        ))}
      </ul>
      <MoreBelow />
    </div>
  );
}
