import { type ReactNode, useEffect, useRef } from "react";
import { worldName } from "../../../data/campaign/campaign";
import { useI18n } from "../../../i18n/I18nProvider";
import { onlineMapById } from "../../../online/rooms/plan";
import { Button } from "../../../shell/kit/Button";
import { Message } from "../../../shell/kit/Card";
import { LtrText } from "../../../shell/kit/LtrText";
import { ResultsBoard } from "../../../shell/results/ResultsBoard";
import { ResultsButton } from "../../../shell/results/ResultsButton";
import {
  ResultsActions,
  ResultsBody,
  ResultsHead,
  ResultsOverlay,
} from "../../../shell/results/ResultsOverlay";
import { ResultsRewards } from "../../../shell/results/ResultsStats";
import { ResultsKicker, ResultsSub, ResultsTitle } from "../../../shell/results/ResultsText";
import type { GrantedReward } from "./openRounds";
import type { RoundOutcome } from "./outcome";
import styles from "./RoundResultScreen.module.css";

/** For so long the list shows its top, before it scrolls to the player. */
const WINNER_FIRST_MS = 2000;

/** A map that the next round may be played on. */
export interface VoteOption {
  /** Its world. */
  id: string;
  votes: number;
  mine: boolean;
  isCurrent: boolean;
}

interface RoundResultScreenProps {
  worldId: string;
  round: number;
  outcome: RoundOutcome;
  /** Null until the server has answered. */
  granted: GrantedReward | null;
  /** Seconds until the next round, once that is known. */
  countdown: number | null;
  /** Nobody has started the next round, which still may come. */
  hostAway?: boolean;
  /** There will be no next round. */
  roomGone?: boolean;
  /** Empty without a vote. */
  options: readonly VoteOption[];
  onVote(id: string): void;
  onLeave(): void;
}

/** The places of a round, and the vote on the next one's map. */
export function RoundResultScreen(props: RoundResultScreenProps): ReactNode {
  const { worldId, round, outcome, granted, hostAway, roomGone, onVote, onLeave } = props;
  const { t } = useI18n();
  const options = roomGone ? [] : props.options;
  const countdown = roomGone ? null : props.countdown;

  function news(): string {
    if (roomGone) return t("room.hostClosed");
    if (countdown !== null) return t("round.nextIn", { n: countdown > 0 ? countdown : t("round.go") });
    if (hostAway) return t("round.hostAway");
    return options.length > 0 ? t("vote.title") : "";
  }

  return (
    <ResultsOverlay tone={outcome.won ? "win" : "cool"}>
      <ResultsHead>
        <ResultsKicker>{t("round.kicker", { n: round })}</ResultsKicker>
        <ResultsTitle>{t("round.title")}</ResultsTitle>
        <ResultsSub>
          {onlineMapById(worldId).icon} {worldName(worldId, t)}
        </ResultsSub>
        {outcome.rows.length > 0 ? <Places {...outcome} /> : <ResultsSub>{t("round.nobodySaw")}</ResultsSub>}
      </ResultsHead>
      <ResultsBody>
        {granted ? (
          <ResultsRewards {...granted} />
        ) : (
          <div className={styles.saving}>
            <ResultsSub>{t("round.saving")}</ResultsSub>
          </div>
        )}
        {granted?.failed && <Message>{t("io.connectFailed")}</Message>}
        {/* The votes are counted when the countdown begins, so it replaces their heading. */}
        <p role="status" className={`${styles.heading} ${countdown === null ? "" : styles.countdown}`}>
          {news()}
        </p>
        {options.length > 0 && <MapVote {...{ options, onVote }} closed={countdown !== null} />}
        <ResultsActions>
          <ResultsButton kind="sky" onClick={onLeave}>
            {t("round.leave")}
          </ResultsButton>
        </ResultsActions>
      </ResultsBody>
    </ResultsOverlay>
  );
}

/** A long list scrolls by itself, so that the vote stays in view, and moves on to the player's row. */
function Places({ rows, position }: RoundOutcome): ReactNode {
  const { t } = useI18n();
  const box = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const row = box.current?.querySelectorAll("li")[position - 1];
    const timer = setTimeout(
      () => row?.scrollIntoView({ block: "nearest", behavior: "smooth" }),
      WINNER_FIRST_MS,
    );
    return () => clearTimeout(timer);
  }, [position]);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll what has the focus
    <div ref={box} tabIndex={0} className={styles.places}>
      <ResultsBoard
        rows={rows.map(({ name, team, percent, kos, eliminated, isPlayer, ...row }) => ({
          ...row,
          name: team ? t(`team.${team}`) : name,
          value: percent,
          me: isPlayer,
          out: eliminated,
          tag: t("round.ko", { n: kos }),
        }))}
      />
    </div>
  );
}

interface MapVoteProps extends Pick<RoundResultScreenProps, "options" | "onVote"> {
  closed: boolean;
}

function MapVote({ options, closed, onVote }: MapVoteProps): ReactNode {
  const { t } = useI18n();
  return (
    <>
      <div className={styles.options}>
        {options.map(({ id, votes, mine, isCurrent }) => {
          const name = worldName(id, t);
          return (
            <div key={id}>
              <Button
                kind={mine ? "gold" : "plain"}
                size="small"
                busy={closed}
                aria-pressed={mine}
                aria-label={`${isCurrent ? `${t("vote.keep")}: ` : ""}${name} — ${t("vote.countAria", { n: votes })}`}
                onClick={() => onVote(id)}
              >
                {onlineMapById(id).icon} {isCurrent ? t("vote.keep") : name}
              </Button>
              <b aria-hidden className={votes > 0 ? styles.voted : ""}>
                <LtrText>{votes}</LtrText>
              </b>
            </div>
          );
        })}
      </div>
      <p className={styles.tie}>{t("vote.tieKeeps")}</p>
    </>
  );
}
