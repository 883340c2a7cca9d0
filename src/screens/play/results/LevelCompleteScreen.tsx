/*
 * Shows the card for a cleared campaign level: stars, mission, reward, progress and the ways
 * onward. It gets everything from the finished card and grants nothing itself. The buttons hand
 * the choice back through `actions`, either with the id of the next level or to leave.
 */
import { type ReactNode, useEffect } from "react";
import { levelNumber, objectiveText, worldName } from "../../../data/campaign/campaign";
import { useI18n } from "../../../i18n/I18nProvider";
import { playCoin } from "../../../shell/audio/effects";
import { Icon } from "../../../shell/icons/Icon";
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
import type { CardActions, LevelCard } from "../state";
import styles from "./LevelCompleteScreen.module.css";
import { CardProgress, Stars, stripTrailingArrow } from "./parts";

/** Milliseconds from the card's appearance to the sound of each star; `parts.module.css` has the same times. */
const STAR_TIMES = [700, 1050, 1400];

interface LevelCompleteScreenProps {
  card: LevelCard;
  actions: CardActions;
}

/** A campaign level whose goal was met. */
export function LevelCompleteScreen({ card, actions }: LevelCompleteScreenProps): ReactNode {
  const { t } = useI18n();
  // `granted` is null when this clear paid nothing because the reward was collected before. `next`
  // can be missing, and `unlocked` tells whether this clear is what opened it.
  const { save, place, stars, granted, next, unlocked } = card;
  const { world, level } = place;

  // One sound for each star earned: two stars sound at 700 and 1050 ms, and none leave the list
  // empty. The cleanup stops sounds still to come when the card goes away or the number of stars
  // changes. Without it they would play over the following screen.
  useEffect(() => {
    const timers = STAR_TIMES.slice(0, stars).map((time) => setTimeout(playCoin, time));
    return () => timers.forEach(clearTimeout);
  }, [stars]);

  // A grant of zero is still an object and shows as a reward of +0, while null brings the note
  // that it was collected. The unlock note needs both `next` and `unlocked`, but the gold button
  // needs `next` alone, so a level cleared again still leads on. Without a next level, the way to
  // the map is the one button left.
  return (
    <ResultsOverlay tone="win">
      <ResultsHead>
        <ResultsKicker>
          {world.icon} {t("level.kicker", { world: worldName(world.id, t), n: levelNumber(level.id) })}
        </ResultsKicker>
        <ResultsTitle>{t("level.complete")}</ResultsTitle>
        <Stars earned={stars} />
        <ResultsHero save={save} mood="CELEBRATE" stage="podium" />
      </ResultsHead>
      <ResultsBody>
        <div className={styles.mission}>
          <Icon name="check" className={styles.check} />
          <p>
            <span>
              {t("rs.mission")} · {placeName(place, t)}
            </span>
            <strong>{objectiveText(level.objective, t)}</strong>
          </p>
        </div>
        {granted ? <ResultsRewards {...granted} /> : <ResultsSub>{t("level.rewardCollected")}</ResultsSub>}
        <CardProgress card={card} />
        {next && unlocked && <ResultsSub>{t("level.unlocked", { name: placeName(next, t) })}</ResultsSub>}
        <ResultsSpacer />
        <ResultsActions>
          {next && (
            <ResultsButton
              kind="gold"
              iconAfter="next"
              onClick={() => actions.play({ level: next.level.id })}
            >
              {stripTrailingArrow(t("level.next"))}
            </ResultsButton>
          )}
          <ResultsRow>
            <ResultsButton kind="sky" icon="map" onClick={actions.leave}>
              {t("level.map")}
            </ResultsButton>
          </ResultsRow>
        </ResultsActions>
      </ResultsBody>
    </ResultsOverlay>
  );
}
