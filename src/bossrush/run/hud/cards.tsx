/** What covers the arena: the way in, a cleared stage, a failed run. */
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { useSave } from "../../../screens/useSave";
import { BeachCover } from "../../../shell/beach/BeachCover";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Chip, Message } from "../../../shell/kit/Card";
import { GoldTitle } from "../../../shell/kit/GoldTitle";
import loading from "../../../shell/kit/LoadingScreen.module.css";
import { LtrText } from "../../../shell/kit/LtrText";
import { ResultsButton } from "../../../shell/results/ResultsButton";
import { ResultsHero } from "../../../shell/results/ResultsHero";
import {
  ResultsActions,
  ResultsBody,
  ResultsHead,
  ResultsOverlay,
  ResultsSpacer,
} from "../../../shell/results/ResultsOverlay";
import { ResultsRewards } from "../../../shell/results/ResultsStats";
import { ResultsKicker, ResultsSub, ResultsTitle } from "../../../shell/results/ResultsText";
import { BOSS_RUSH_STAGE_COUNT, stagePlan } from "../../monsters/stagePlans";
import type { Fall, StageClearResult } from "../state";
import styles from "./cards.module.css";
import { causeOfFall } from "./causeOfFall";

/**
 * Everything is optional: without props this is the plain connecting cover, which RunMatch lays
 * over the arena until the first steady frame.
 */
interface RunCoverProps {
  /** Why the run can't be entered; empty for a failure without a message. */
  error?: string | null;
  /**
   * Reached from the empty error alone; an error with a message offers no retry.
   */
  onRetry?(): void;
  onBack?(): void;
}

/**
 * `error` has three cases. Null means still connecting and shows the loading bar. An empty string
 * shows the general "unreachable" text with a retry button. Any other string is shown as it is,
 * with just the way back to the lobby. Testing for null rather than for falsiness is what keeps
 * the first two apart.
 */
export function RunCover({ error = null, onRetry, onBack }: RunCoverProps): ReactNode {
  const { t } = useI18n();
  // `bdi` keeps a message in another writing direction from disturbing the text around it.
  return (
    <BeachCover>
      <ResultsKicker>{t("br.kicker")}</ResultsKicker>
      <GoldTitle as="h1" text={t("br.title")} className="qm-gold-title--pink" />
      {error === null ? (
        <>
          <div aria-hidden className={loading.bar} />
          <p role="status">{t("br.connecting")}</p>
        </>
      ) : (
        <>
          <Message>
            <bdi>{error || t("br.unreachable")}</bdi>
          </Message>
          {!error && (
            <Button kind="go" onClick={onRetry}>
              {t("br.retry")}
            </Button>
          )}
          <Button onClick={onBack}>{t("br.backToLobby")}</Button>
        </>
      )}
    </BeachCover>
  );
}

interface StageClearCardProps {
  result: StageClearResult;
  /** Absent when the run is over. */
  onNext?(): void;
  /**
   * While the run is mounted this is the leave of useWorldExits; for a late payment, where there
   * is no run, it merely navigates to the lobby.
   */
  onLeave(): void;
}

export function StageClearCard({ result, onNext, onLeave }: StageClearCardProps): ReactNode {
  const { t } = useI18n();
  const save = useSave();
  const { stage, coins, xp, diamonds } = result;
  // Going on takes both a handler and a plan for the next stage: after stage 4, stagePlan(5) must
  // not be null. Otherwise the lobby button is the single way out.
  const goesOn = onNext && stagePlan(stage + 1) !== null;
  // Shown only when the player can't go on, and the order decides. A cleared last stage wins even
  // if onNext is given; next comes a run that could continue but has no plan for the stage; what
  // remains is a run that is over.
  const why = stage >= BOSS_RUSH_STAGE_COUNT ? "br.runCleared" : onNext ? "br.noStage" : "br.runOverBody";
  // With coins and xp both 0 the card says that the reward was given already. Diamonds are tested
  // separately, so their chip can appear beside that line as well as beside a normal reward.
  return (
    <ResultsOverlay tone="win">
      <ResultsHead>
        <ResultsKicker>{t("br.title")}</ResultsKicker>
        <Icon name="trophy" className={styles.trophy} />
        <ResultsTitle>{t("br.stageClear", { n: stage })}</ResultsTitle>
        <ResultsHero save={save} mood="CELEBRATE" stage="podium" />
      </ResultsHead>
      <ResultsBody>
        {coins > 0 || xp > 0 ? (
          <ResultsRewards coins={coins} xp={xp} />
        ) : (
          <ResultsSub>{t("br.rewardAlready")}</ResultsSub>
        )}
        {diamonds > 0 && (
          <Chip tone="purple" className={styles.diamonds}>
            <LtrText>+{diamonds}</LtrText>
            <Icon name="diamond" />
          </Chip>
        )}
        {!goesOn && <ResultsSub>{t(why)}</ResultsSub>}
        <ResultsSpacer />
        <ResultsActions>
          {goesOn && (
            <ResultsButton kind="gold" iconAfter="next" onClick={onNext}>
              {t("br.nextStage")}
            </ResultsButton>
          )}
          <ResultsButton kind="sky" onClick={onLeave}>
            {t("br.backToLobby")}
          </ResultsButton>
        </ResultsActions>
      </ResultsBody>
    </ResultsOverlay>
  );
}

/**
 * `fall` may be null, since a run can also end as failed through the server's answer while this
 * player is standing. There is no retry here: the one button calls onLeave, for which RunMatch
 * passes askToLeave and not the direct leave of the clear card.
 */
export function FailedCard({ fall, onLeave }: { fall: Fall | null; onLeave(): void }): ReactNode {
  const { t } = useI18n();
  // The same helper words the cause in DownPanel, so both places give the same reason for a fall.
  // An empty result drops the line.
  const cause = causeOfFall(fall, t);
  return (
    <ResultsOverlay tone="lose" z={40}>
      <ResultsHead>
        <ResultsKicker>{t("br.title")}</ResultsKicker>
        <Icon name="skull" className={styles.skull} />
        <ResultsTitle>{t("br.failed.title")}</ResultsTitle>
        {cause && <ResultsSub>{cause}</ResultsSub>}
        <ResultsSub>{t("br.failed.body")}</ResultsSub>
      </ResultsHead>
      <ResultsBody>
        <Chip className={styles.nobody}>{t("br.watchNobody")}</Chip>
        <p className={styles.kept}>{t("br.failed.kept")}</p>
        <ResultsSpacer />
        <ResultsActions>
          <ResultsButton kind="go" icon="back" onClick={onLeave}>
            {t("br.backToLobby")}
          </ResultsButton>
        </ResultsActions>
      </ResultsBody>
    </ResultsOverlay>
  );
}
