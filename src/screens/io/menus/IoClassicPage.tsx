/*
 * Lets a player enter the busiest classic world at once or pick another on the map. The worlds
 * come from a local table, so the map is complete from the first render, while live counts and
 * winners are filled in as they arrive. Stars and unlocks decide which lands are open. All of this
 * is gathered in LandView, the shape that the campaign page uses too, so both share the same map
 * and card.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useState } from "react";
import { worldName } from "../../../data/campaign/campaign";
import { CAMPAIGN_WORLDS } from "../../../data/campaign/campaignTable";
import { IO_WORLD_IDS, worldOpenForIo } from "../../../data/campaign/ioWorlds";
import { totalStars } from "../../../data/player/progress";
import { useUnlocks } from "../../../data/player/unlocks";
import { useI18n } from "../../../i18n/I18nProvider";
import { useIoPresence } from "../../../online/presenceCounts";
import { fetchClassicIoWinners, subscribeClassicIoWinners } from "../../../online/worlds/winners";
import { useSession } from "../../../shell/gate/session";
import { useOwed } from "../../owed/useOwed";
import { useSave } from "../../useSave";
import { LandCard, LandsPage, QuickButton } from "./LandsPage";
import { busiestLand, type LandView, landHolder } from "./lands";
import { useWinners } from "./useWinners";

/** The classic worlds: who plays where, and who won there last. */
function IoClassicPage(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const { user } = useSession();
  useOwed(user?.id);
  // Also subtracted in the hint of a locked land: if a world needs 12 stars and the player has 9,
  // the hint says 3.
  const stars = totalStars(useSave());
  const unlocks = useUnlocks(user?.id);
  const live = useIoPresence(IO_WORLD_IDS);
  // Without a signed-in user nothing is asked, `reply` stays null and no land has a holder.
  const { reply } = useWinners(user?.id, fetchClassicIoWinners, subscribeClassicIoWinners);
  const [chosen, setChosen] = useState<string | null>(null);

  // States are only "open" and "locked" here. `stage` is the index in the table plus 1, and the
  // locked hint relies on that to find the world's row again.
  const lands = CAMPAIGN_WORLDS.map(
    (world, index): LandView => ({
      id: world.id,
      stage: index + 1,
      name: worldName(world.id, t),
      state: worldOpenForIo(world, stars, unlocks.worlds) ? "open" : "locked",
      live: live[world.id] ?? 0,
      holder: landHolder(`cio:${world.id}`, reply?.winners[world.id], t),
    }),
  );
  // With nobody playing this is the first open land. The first land stands in only if all are
  // locked, and the table must not be empty, because `busiest` is read without a check.
  const busiest = busiestLand(lands) ?? lands[0];
  // Until the player picks a land, the card follows the busiest one and may change as counts
  // arrive.
  const land = lands.find(({ id }) => id === chosen) ?? busiest;
  const enter = (world: string) => navigate({ to: "/io/$world", params: { world } });

  return (
    <LandsPage
      title={t("modes.classicTitle")}
      subtitle={t("cio.worldSub")}
      head={
        <QuickButton
          icon="play"
          title={t("classic.playNow")}
          line={`${t("classic.playNowSub")} · ${busiest.name}`}
          onClick={() => enter(busiest.id)}
        />
      }
      lands={lands}
      selected={land.id}
      onSelect={setChosen}
    >
      <LandCard
        land={land}
        texts="cio"
        kicker={land.live > 0 ? `🔴 ${t("cio.playing", { n: land.live })}` : `🟢 ${t("cio.empty")}`}
        lockedHint={t("cio.needStars", { n: CAMPAIGN_WORLDS[land.stage - 1].starsToUnlock - stars })}
        onEnter={() => enter(land.id)}
      />
      <p>🏆 {t("cio.goal")}</p>
    </LandsPage>
  );
}

export { IoClassicPage as component };
