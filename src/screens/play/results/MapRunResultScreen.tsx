/*
 * Shows the card after a map of the ladder, for a player who survived it as well as for one who
 * fell. Two values choose the contents: whether the player was eliminated, and whether there is a
 * next map. The main button either starts that map or calls `actions.again`.
 */
import type { ReactNode } from "react";
import { worldName } from "../../../data/campaign/campaign";
import { mapAt, ONE_CHANCE_MAPS } from "../../../data/campaign/oneChance";
import { useI18n } from "../../../i18n/I18nProvider";
import { stripLeadingEmoji } from "../../../shell/icons/Icon";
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
import { ResultsMapCard, ResultsRewards } from "../../../shell/results/ResultsStats";
import { ResultsKicker, ResultsTitle } from "../../../shell/results/ResultsText";
import type { CardActions, MapCard } from "../state";
import { CardProgress, FallCause, RunStats, stripTrailingArrow, WinIcon } from "./parts";

interface MapRunResultScreenProps {
  card: MapCard;
  actions: CardActions;
}

/** A map of the ONE CHANCE ladder: on to the next one, or back to the first. */
export function MapRunResultScreen({ card, actions }: MapRunResultScreenProps): ReactNode {
  const { t } = useI18n();
  const { result, save, granted, index, next } = card;
  // Taken from `eliminated` and not from `won`, the same test by which `mapRun` settles the match.
  const survived = !result.eliminated;
  // `stage` counts from 0, as `index` and `next` do. Only the text of the kicker adds 1.
  const mapName = (stage: number): string => worldName(mapAt(stage).worldId, t);
  // `next` is null in two cases, after a fall and after the last map, so it has to be read
  // together with `survived`. Surviving index 4 gives the crown, a preview of index 5 and a button
  // that plays stage 5. Surviving index 23 of 24 gives the trophy and "play again". A fall at
  // index 4 gives the cause, no preview and the restart text. The last two share one button, since
  // both begin the ladder anew. Tests against null matter here, because a plain truth test would
  // also reject index 0.
  return (
    <ResultsOverlay tone={survived ? "win" : "lose"}>
      <ResultsHead>
        <ResultsKicker>
          {t("play.mapOf", { n: index + 1, total: ONE_CHANCE_MAPS.length })} · {mapName(index)}
        </ResultsKicker>
        {survived ? (
          <>
            <WinIcon name={next === null ? "trophy" : "crown"} />
            <ResultsTitle>
              {next === null ? stripLeadingEmoji(t("rs.allCleared")) : t("play.cleared")}
            </ResultsTitle>
            <ResultsHero
              save={save}
              mood="CELEBRATE"
              stage="podium"
              stamp={result.newBest ? t("rs.newBest") : undefined}
            />
          </>
        ) : (
          <>
            <ResultsTitle>{t("rs.eliminated")}</ResultsTitle>
            <FallCause by={result.by} />
            <ResultsHero save={save} mood="DEFEATED" stage="medal" />
          </>
        )}
      </ResultsHead>
      <ResultsBody>
        <RunStats result={result} />
        <ResultsRewards coins={granted?.coins ?? 0} xp={granted?.xp ?? 0} />
        <CardProgress card={card} />
        {next !== null && (
          <ResultsMapCard worldId={mapAt(next).worldId} name={mapName(next)} label={t("rs.nextMap")} />
        )}
        <ResultsSpacer />
        <ResultsActions>
          {next === null ? (
            <ResultsButton kind="go" icon="play" onClick={actions.again}>
              {t(survived ? "play.again" : "play.restart")}
            </ResultsButton>
          ) : (
            <ResultsButton kind="gold" iconAfter="next" onClick={() => actions.play({ stage: next })}>
              {stripTrailingArrow(t("play.next"))}
            </ResultsButton>
          )}
          <ResultsRow>
            <ResultsButton kind="sky" onClick={actions.leave}>
              {t("common.mainMenu")}
            </ResultsButton>
          </ResultsRow>
        </ResultsActions>
      </ResultsBody>
    </ResultsOverlay>
  );
}
