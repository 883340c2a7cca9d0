/*
 * Shows how a round ended: a heading, the share of each team, the player's rewards and the way
 * out. The verdict moves the card along: it is null while the land is counted, then names a winner
 * or a draw, or comes without either. HeroesResult draws what stands in all these cases, and
 * VerdictNews adds what only a verdict can tell.
 */
import type { ReactNode } from "react";
import { mapDisplayName } from "../../../data/names/names";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import type { Team } from "../../../online/rooms/teams";
import { HEROES } from "../../../online/worlds/heroes";
import type { HeroesLand } from "../../../online/worlds/heroesCalls";
import { Chip, Message } from "../../../shell/kit/Card";
import { LtrText } from "../../../shell/kit/LtrText";
import { ResultsButton } from "../../../shell/results/ResultsButton";
import {
  ResultsActions,
  ResultsBody,
  ResultsHead,
  ResultsOverlay,
} from "../../../shell/results/ResultsOverlay";
import { LevelUpLine } from "../../../shell/results/ResultsStats";
import { ResultsKicker, ResultsSub, ResultsTitle } from "../../../shell/results/ResultsText";
import styles from "./HeroesResult.module.css";
import type { HeroesVerdict } from "./settle";

/**
 * A draw counts as a winner value here. The constant type keeps each value a literal, not just a
 * string.
 */
const HEADINGS = { blue: "heroes.blueWins", red: "heroes.redWins", draw: "heroes.draw" } as const;

interface HeroesResultProps {
  land: HeroesLand;
  /** Null while the land is counted. */
  verdict: HeroesVerdict | null;
  /** Seconds until the next round. */
  remaining: number;
  onExit(): void;
}

/** Shown over the frozen world between two rounds. */
export function HeroesResult({ land, verdict, remaining, onExit }: HeroesResultProps): ReactNode {
  const { t } = useI18n();
  const winner = verdict?.winner;
  // True only for a verdict that has neither a winner nor a failure: the heading then says that
  // the round is over, and a line adds that nobody saw it. A null verdict and a failed one without
  // a winner both leave the heading at counting; the failed one also gets a message from
  // VerdictNews.
  const unseen = verdict !== null && !winner && !verdict.failed;
  // Confetti needs a blue victory and the losing tone a red one, while a draw shares its look with
  // an open result. The seconds are rounded up, so 8.2 is told as 9 and 0 appears only when no
  // time is left.
  return (
    <ResultsOverlay tone={winner === "red" ? "lose" : "cool"} confetti={winner === "blue"}>
      <ResultsHead>
        <ResultsKicker>{t("heroes.title")}</ResultsKicker>
        <div className={`${styles.heading} ${winner === "blue" || winner === "red" ? "" : styles.open}`}>
          <ResultsTitle>
            {t(winner ? HEADINGS[winner] : unseen ? "heroes.roundOver" : "heroes.counting")}
          </ResultsTitle>
        </div>
        <div className={styles.teams}>
          <TeamTile team={HEROES.teams.blue} percent={land.bluePercent} />
          <TeamTile team={HEROES.teams.red} percent={land.redPercent} />
        </div>
      </ResultsHead>
      <ResultsBody>
        <div className={styles.news}>
          {unseen && <ResultsSub>{t("round.nobodySaw")}</ResultsSub>}
          {verdict && <VerdictNews verdict={verdict} />}
          <ResultsSub>{t("heroes.nextRound", { n: Math.ceil(remaining) })}</ResultsSub>
        </div>
        <ResultsActions>
          <ResultsButton kind="sky" onClick={onExit}>
            {t("heroes.exit")}
          </ResultsButton>
        </ResultsActions>
      </ResultsBody>
    </ResultsOverlay>
  );
}

function TeamTile({ team, percent }: { team: Team; percent: number }): ReactNode {
  const { t } = useI18n();
  return (
    <p className={styles.team}>
      <strong style={{ color: team.base }}>
        <LtrText>{percent.toFixed(1)}%</LtrText>
      </strong>
      {t(`team.${team.id}`)}
    </p>
  );
}

/**
 * Each part appears on its own condition. With 0 coins and 100 XP only the XP chip is drawn, and a
 * best of 0 percent leaves out the record line. LevelUpLine takes nothing from the verdict, so a
 * new level can be told even when the round paid no coins.
 */
function VerdictNews({ verdict: { coins, xp, gold, best, failed } }: { verdict: HeroesVerdict }): ReactNode {
  const { t } = useI18n();
  // In right-to-left text a name that breaks across two lines is hard to put together again.
  const names = best.participants.map(({ id, name }) =>
    isolateLtr(mapDisplayName(`u:${id}`, name).replaceAll(" ", "\u00a0")),
  );
  // A record without participants still gets its line, with a dash in place of the names.
  return (
    <>
      {(coins > 0 || xp > 0) && (
        <div className={styles.rewards}>
          {coins > 0 && (
            <Chip tone="gold" icon="coin">
              {t("heroes.victoryReward", { n: coins })}
            </Chip>
          )}
          {xp > 0 && (
            <Chip tone="purple" icon="xp">
              <LtrText>+{xp} XP</LtrText>
            </Chip>
          )}
        </div>
      )}
      <LevelUpLine />
      {gold && <p className={styles.gold}>{t("heroes.newBest")}</p>}
      {best.percent > 0 && (
        <p className={styles.best}>
          {t("heroes.bestEver", { percent: best.percent.toFixed(1), names: names.join(", ") || "—" })}
        </p>
      )}
      {failed && <Message>{t("io.connectFailed")}</Message>}
    </>
  );
}
