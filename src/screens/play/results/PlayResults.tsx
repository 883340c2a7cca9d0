/*
 * Shows the card for a quick game, or for a campaign level that ended without its goal. The result
 * sorts into three moods: a fall, a celebration, or a plain end such as time running out behind
 * somebody else. That choice sets the tone, the figure and the icon, while `titleKey` picks the
 * title from the same flags.
 */
import type { ReactNode } from "react";
import { objectiveText } from "../../../data/campaign/campaign";
import { useI18n } from "../../../i18n/I18nProvider";
import type { TextKey } from "../../../i18n/translate";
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
import { ResultsRewards } from "../../../shell/results/ResultsStats";
import { ResultsKicker, ResultsSub, ResultsTitle } from "../../../shell/results/ResultsText";
import { placeName } from "../level";
import type { CardActions, MatchResult, RunCard } from "../state";
import { CardProgress, FallCause, RunStats, Stars, WinIcon } from "./parts";

interface PlayResultsProps {
  card: RunCard;
  actions: CardActions;
}

/** A quick game, or a campaign level that was lost. */
export function PlayResults({ card, actions }: PlayResultsProps): ReactNode {
  const { t } = useI18n();
  const { result, save, place, granted } = card;
  const { eliminated, lastStanding } = result;
  // A fall outweighs everything else, so `won` and `lastStanding` count only for a player who is
  // still standing.
  const celebrate = !eliminated && (result.won || lastStanding);
  // A level shows its name. A quick game has no `place` and shows the champion line if the player
  // was the last one standing, otherwise false, which leaves the kicker out.
  const kicker = place ? placeName(place, t) : lastStanding && t("results.champion");
  // With `won` and `lastStanding` both false and no fall, the tone is "cool", the mood "HAPPY" and
  // the stage is left undefined. A level's goal is repeated only for a player who didn't fall. Its
  // stars are fixed at 0, because a cleared level gets a card of another kind.
  return (
    <ResultsOverlay tone={eliminated ? "lose" : celebrate ? "win" : "cool"}>
      <ResultsHead>
        {kicker && <ResultsKicker>{kicker}</ResultsKicker>}
        {celebrate && <WinIcon name={lastStanding ? "crown" : "trophy"} />}
        <ResultsTitle>{t(titleKey(result))}</ResultsTitle>
        {eliminated && <FallCause by={result.by} />}
        {place && !eliminated && <ResultsSub>{objectiveText(place.level.objective, t)}</ResultsSub>}
        {place && <Stars earned={0} />}
        <ResultsHero
          save={save}
          mood={eliminated ? "DEFEATED" : celebrate ? "CELEBRATE" : "HAPPY"}
          stage={eliminated ? "medal" : celebrate ? "podium" : undefined}
          stamp={result.newBest ? t("rs.newBest") : undefined}
        />
      </ResultsHead>
      <ResultsBody>
        <RunStats result={result} />
        <ResultsRewards coins={granted?.coins ?? 0} xp={granted?.xp ?? 0} />
        <CardProgress card={card} />
        <ResultsSpacer />
        <ResultsActions>
          <ResultsButton kind="go" icon="play" onClick={actions.again}>
            {t("common.playAgain")}
          </ResultsButton>
          <ResultsRow>
            <ResultsButton kind="sky" onClick={actions.leave}>
              {t("common.menu")}
            </ResultsButton>
          </ResultsRow>
        </ResultsActions>
      </ResultsBody>
    </ResultsOverlay>
  );
}

/**
 * The order decides when several flags are set: a last one standing who also won gets the title
 * for standing last, not the one for victory.
 */
function titleKey({ eliminated, lastStanding, won }: MatchResult): TextKey {
  if (eliminated) return "rs.eliminated";
  if (lastStanding) return "results.lastStanding";
  return won ? "results.victory" : "results.niceRun";
}
