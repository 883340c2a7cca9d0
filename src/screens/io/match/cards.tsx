/** The two cards of an IO world: a round's winner, and the end of a life. */
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import { Icon } from "../../../shell/icons/Icon";
import { Message } from "../../../shell/kit/Card";
import { ResultsButton } from "../../../shell/results/ResultsButton";
import { ResultsHero } from "../../../shell/results/ResultsHero";
import {
  ResultsActions,
  ResultsBody,
  ResultsHead,
  ResultsOverlay,
  ResultsRow,
  ResultsSpacer,
} from "../../../shell/results/ResultsOverlay";
import { ResultsRewards, ResultsStats } from "../../../shell/results/ResultsStats";
import { ResultsByChip, ResultsSub, ResultsTitle } from "../../../shell/results/ResultsText";
import { useSave } from "../../useSave";
import styles from "./cards.module.css";
import type { IoMode } from "./modes";
import { type AonCampaignOutcome, outcomeText } from "./settle";
import type { IoSessionResult, IoWinnerView } from "./visit";

/**
 * Translation keys for the two kinds of round. `as const` keeps them as literal types, so that `t`
 * can check them. Both entries need the same fields, because the card reads them without knowing
 * which one it got.
 */
const WIN_TEXTS = {
  classic: {
    own: "cio.youWin",
    other: "cio.wins",
    sub: "cio.sub",
    reward: "cio.reward",
    next: "cio.nextRound",
  },
  aon: {
    own: "aon.youWin",
    other: "aon.wins",
    sub: "aon.title",
    reward: "aon.reward",
    next: "aon.nextMatch",
  },
} as const;

/**
 * `outcome` is null outside the campaign, and also until a result has been recorded, so the card
 * must work without it. `left` goes into the countdown text as it is; the card runs no timer of
 * its own and depends on being rendered again with a new number.
 */
interface WinnerCardProps {
  winner: IoWinnerView;
  outcome: AonCampaignOutcome | null;
  mode: IoMode;
}

/** It has no button: the next round takes it away. */
export function WinnerCard({ winner: { name, me, left }, outcome, mode }: WinnerCardProps): ReactNode {
  const { t } = useI18n();
  const save = useSave();
  // A failed recording is shown as a message, any other outcome as a quiet subtitle. The name is
  // capitalised because JSX would take a lowercase one for an HTML tag.
  const News = outcome?.failed ? Message : ResultsSub;
  // Goes by `allOrNothing`, not by the id, so `aon` and `aoncamp` share their texts. What is
  // special about a campaign stage comes through `outcome`.
  const texts = mode.allOrNothing ? WIN_TEXTS.aon : WIN_TEXTS.classic;
  return (
    <ResultsOverlay tone="win">
      <ResultsHead>
        <ResultsTitle>{me ? t(texts.own) : t(texts.other, { name: isolateLtr(name) })}</ResultsTitle>
        <ResultsSub>{t(texts.sub)}</ResultsSub>
        <ResultsHero save={save} mood={me ? "CELEBRATE" : "HAPPY"} stage="medal" />
      </ResultsHead>
      <ResultsBody>
        <div className={styles.news}>
          {me && (
            <p className={styles.reward}>
              <Icon name="coin" className={styles.coin} />
              {t(texts.reward, { n: mode.rules.reward })}
            </p>
          )}
          {me && !mode.allOrNothing && <ResultsSub>{t("cio.onMap")}</ResultsSub>}
          {me && outcome && <News>{outcomeText(outcome, t)}</News>}
          <p className={styles.countDown}>{t(texts.next, { n: left })}</p>
        </div>
      </ResultsBody>
    </ResultsOverlay>
  );
}

/**
 * The card decides nothing itself: a new life and leaving are both left to the caller.
 */
interface LifeCardProps {
  result: IoSessionResult;
  onNewLife(): void;
  onExit(): void;
}

/**
 * Sums up a life that has ended, with a button for the next one. The cause is shown as the rival's
 * chip, or as a general line when `by` is null; the note about the own trail is independent of
 * that. Land is rounded to one decimal, so 12.34 reads "12.3%".
 */
export function LifeCard({ result, onNewLife, onExit }: LifeCardProps): ReactNode {
  const { t } = useI18n();
  const save = useSave();
  // `waiting` and `failed` are separate. While waiting, a note stands in place of coins and
  // experience, so that no unfinished amounts appear. After a failure the amounts are still shown,
  // with the message below them.
  const { by, ownTrail, percent, kos, boxes, coins, xp, waiting, failed } = result;
  return (
    <ResultsOverlay tone="lose">
      <ResultsHead>
        <ResultsTitle>{t("rs.eliminated")}</ResultsTitle>
        {ownTrail && <ResultsSub>{t("rs.ownTrail")}</ResultsSub>}
        {by ? <ResultsByChip {...by} /> : <ResultsSub>{t("io.elimBody")}</ResultsSub>}
        <ResultsHero save={save} mood="DEFEATED" stage="medal" />
      </ResultsHead>
      <ResultsBody>
        <ResultsStats
          items={[
            { icon: "map", value: `${percent.toFixed(1)}%`, label: t("io.territory") },
            { icon: "skull", value: kos, label: t("io.kos") },
            { icon: "box", value: boxes, label: t("io.boxes") },
          ]}
        />
        {waiting ? (
          <ResultsSub>{t("io.savingRewards")}</ResultsSub>
        ) : (
          <ResultsRewards coins={coins} xp={xp} />
        )}
        {failed && <Message>{t("io.connectFailed")}</Message>}
        <ResultsSpacer />
        <p className={styles.hint}>{t("io.newLifeHint")}</p>
        <ResultsActions>
          <ResultsButton kind="go" icon="play" onClick={onNewLife}>
            {t("io.newLife")}
          </ResultsButton>
          <ResultsRow>
            <ResultsButton kind="sky" onClick={onExit}>
              {t("io.exit")}
            </ResultsButton>
          </ResultsRow>
        </ResultsActions>
      </ResultsBody>
    </ResultsOverlay>
  );
}
