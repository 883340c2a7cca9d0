/*
 * Lets a player pick a land of the campaign on a map and enter it, or go straight into the mode's
 * open world. The server's answer from useWinners gives the worlds, their ids go to useIoPresence
 * for the player counts, and campaignLands joins both into the list that LandsPage draws. Until an
 * answer has come that list is empty, so the map, the bar and the land card are left out while the
 * quick button is already there.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useState } from "react";
import { AON_CAMPAIGN_CONFIG, AON_CONFIG } from "../../../core/tuning";
import { CAMPAIGN_WORLDS } from "../../../data/campaign/campaignTable";
import { useI18n } from "../../../i18n/I18nProvider";
import { useIoPresence } from "../../../online/presenceCounts";
import { fetchAonCampaign, subscribeAonCampaignWinners } from "../../../online/worlds/winners";
import { Bar, Message } from "../../../shell/kit/Card";
import { useOwed } from "../../owed/useOwed";
import { useRequiredUser } from "../../rooms/player";
import { LandCard, LandsPage, QuickButton } from "./LandsPage";
import { LiveChip } from "./LiveChip";
import { campaignLands } from "./lands";
import { useWinners } from "./useWinners";

/** The campaign of all or nothing, land after land, and the mode's open world without stages. */
function AonCampaignPage(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const user = useRequiredUser();
  useOwed(user?.id);
  const { reply: campaign, failed } = useWinners(user?.id, fetchAonCampaign, subscribeAonCampaignWinners);
  const live = useIoPresence(campaign?.worlds ?? [], AON_CAMPAIGN_CONFIG.channelFor);
  // The open world is counted apart from the stages, through its own config, and a missing count
  // reads as 0.
  const quickLive =
    useIoPresence(user ? [AON_CONFIG.world] : [], AON_CONFIG.channelFor)[AON_CONFIG.world] ?? 0;
  const [chosen, setChosen] = useState<string | null>(null);

  const lands = campaign ? campaignLands(campaign, live, t) : [];
  // The player's pick comes first, then the next land, then the first one. Once every stage is won
  // no land is "next", so the card falls back to stage 1.
  const land =
    lands.find(({ id }) => id === chosen) ?? lands.find(({ state }) => state === "next") ?? lands.at(0);
  const total = lands.length;
  // Worlds left out by campaignLands make `total` smaller than the server's list. With 4 lands
  // shown of 5 and all 5 cleared, this gives 4 of 4 and not 5 of 4.
  const cleared = Math.min(campaign?.max_cleared ?? 0, total);
  // Both ways in use the same route, and the mode in its search tells them apart.
  const enter = (world: string, mode: "aon" | "aoncamp") =>
    navigate({ to: "/io/$world", params: { world }, search: { mode } });

  return (
    <LandsPage
      title={t("modes.aonTitle")}
      subtitle={t("aoncamp.worldSub", { n: total || CAMPAIGN_WORLDS.length })}
      head={
        <>
          {total > 0 && <Bar value={cleared / total} color="var(--gold)" />}
          {total > 0 && <p>{t("aoncamp.progress", { n: cleared, total })}</p>}
          {failed && <Message>{t("common.error")}</Message>}
        </>
      }
      lands={lands}
      selected={land?.id}
      onSelect={setChosen}
    >
      {land && (
        <LandCard
          land={land}
          texts="aoncamp"
          kicker={land.state === "next" ? `⬇ ${t("aoncamp.nextLand")}` : undefined}
          lockedHint={t("aoncamp.locked")}
          onEnter={() => enter(land.id, "aoncamp")}
        />
      )}
      <QuickButton
        icon="bolt"
        title={t("journey.quick")}
        line={t("journey.quickSub")}
        end={<LiveChip count={quickLive} />}
        onClick={() => enter(AON_CONFIG.world, "aon")}
      />
    </LandsPage>
  );
}

export { AonCampaignPage as component };
