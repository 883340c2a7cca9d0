/*
 * Draws the campaign screen and holds what the player has picked on it: a world, a level and
 * whether the swipe hint still shows. The rest is worked out again on each render from the save
 * and the granted levels, through the helpers in opening. The strip and the map both change worlds
 * through selectWorld, while a click on a flag only changes the level on the card. The card's play
 * action leads to /play with the level's id.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useState } from "react";
import { readTextOrThrow, writeText } from "../../core/storage";
import { bossName } from "../../data/campaign/campaign";
import {
  CAMPAIGN_WORLDS,
  type CampaignLevel,
  type CampaignWorld,
  MAX_STARS,
} from "../../data/campaign/campaignTable";
import { saveLook } from "../../data/catalogue/look";
import { rewardClaimed, totalStars } from "../../data/player/progress";
import { useUnlocks } from "../../data/player/unlocks";
import { useI18n } from "../../i18n/I18nProvider";
import { useSession } from "../../shell/gate/session";
import { Chip } from "../../shell/kit/Card";
import { LtrText } from "../../shell/kit/LtrText";
import { Page } from "../../shell/kit/Page";
import { useMediaQuery } from "../../shell/kit/useMediaQuery";
import { themeFor } from "../../sim/world/themes";
import { useSave } from "../useSave";
import { CampaignLevelCard } from "./CampaignLevelCard";
import styles from "./CampaignMapPage.module.css";
import { currentLevel, currentWorld, lockReason, type Progress, starsOf } from "./opening";
import type { MapLayout } from "./road";
import { WorldMap } from "./WorldMap";
import { WorldStrip } from "./WorldStrip";

const WIDE = "(orientation: landscape) and (min-aspect-ratio: 4/3)";
/**
 * Extends WIDE, so a desktop window matches both queries and has to be tested for first when the
 * layout is chosen.
 */
const DESKTOP = `${WIDE} and (min-width: 1000px) and (min-height: 620px)`;

const HINT_KEY = "quillmoor.campaignSwipeHint.v1";

/**
 * When storage can't be read, the hint counts as already seen and stays hidden.
 */
function isHintNew(): boolean {
  try {
    return readTextOrThrow(HINT_KEY) !== "1";
  } catch {
    return false;
  }
}

/** The player walks from level to level and from world to world, and starts what is open. */
function CampaignMapPage(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const save = useSave();
  const { user } = useSession();
  const { levels: granted } = useUnlocks(user?.id);
  const wide = useMediaQuery(WIDE);
  const desktop = useMediaQuery(DESKTOP);
  const layout: MapLayout = desktop ? "desktop" : wide ? "wide" : "portrait";

  // Null means that the map follows currentWorld, so it moves on with the progress until the
  // player picks a world.
  const [pickedWorld, pickWorld] = useState<CampaignWorld | null>(null);
  // Kept as the level itself, not as an index, so that it can be looked up in the shown world and
  // ignored if it isn't there.
  const [pickedLevel, pickLevel] = useState<CampaignLevel | null>(null);
  // Passed as a function, so storage is read on the first render only.
  const [hint, setHint] = useState(isHintNew);

  const progress: Progress = { total: totalStars(save), stars: save.campaign.stars, granted };
  const here = currentWorld(progress);
  const world = pickedWorld ?? here;
  // A level picked in another world counts no more.
  const picked = pickedLevel ? world.levels.indexOf(pickedLevel) : -1;
  // currentLevel gives -1 for a closed world or one with nothing left to play; the first level is
  // shown then.
  const selected = picked >= 0 ? picked : Math.max(0, currentLevel(world, progress));
  const level = world.levels[selected];
  const reason = lockReason(world, selected, progress);
  const lockText = reason && t(reason.key, { n: reason.n });

  function selectWorld(index: number): void {
    // The first choice of a world, by strip, button or swipe, ends the hint for later visits too.
    if (hint) {
      setHint(false);
      writeText(HINT_KEY, "1");
    }
    // The map reports swipes at either end of the campaign too. Going back from the first world
    // asks for index -1, which is held at 0.
    pickWorld(CAMPAIGN_WORLDS[Math.min(CAMPAIGN_WORLDS.length - 1, Math.max(0, index))]);
    // Without this, a level picked earlier would be selected again on return to its world, in
    // place of the one to play next.
    pickLevel(null);
  }

  const { backdropTop, backdropBottom } = themeFor(world.id).palette;
  return (
    <Page
      title={t("campaign.title")}
      end={
        <Chip icon="star">
          <LtrText>
            {progress.total} / {MAX_STARS}
          </LtrText>
        </Chip>
      }
      backdrop={
        <div
          aria-hidden
          className={styles.sky}
          style={{ background: `linear-gradient(${backdropTop}, ${backdropBottom})` }}
        />
      }
      className={`${styles.body} ${styles[layout]}`}
    >
      <WorldStrip {...{ world, here, progress }} smooth={pickedWorld !== null} onSelect={selectWorld} />
      <div className={styles.table}>
        <WorldMap
          {...{ world, layout, progress, selected, hint, lockText }}
          look={saveLook(save)}
          onSelect={(index) => pickLevel(world.levels[index])}
          onTurn={(worlds) => selectWorld(CAMPAIGN_WORLDS.indexOf(world) + worlds)}
        />
        <CampaignLevelCard
          n={selected + 1}
          level={level}
          got={starsOf(world, selected, progress)}
          claimed={rewardClaimed(save, level.id)}
          boss={bossName(level, t)}
          lockReason={lockText}
          onPlay={() => navigate({ to: "/play", search: { level: level.id } })}
        />
      </div>
    </Page>
  );
}

export { CampaignMapPage as component };
