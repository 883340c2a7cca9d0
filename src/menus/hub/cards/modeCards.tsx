/** The five cards of the menu, with their texts, live figures and destinations. */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useEffect, useState } from "react";
import { ONE_CHANCE_MAPS } from "../../../data/campaign/oneChance";
import { useI18n } from "../../../i18n/I18nProvider";
import { useHeroesBest, useHeroesNews } from "../../../online/worlds/heroesPhase";
import { listBossRushRuns } from "../../../shell/bossRushCalls";
import { stripLeadingEmoji } from "../../../shell/icons/Icon";
import { startVisibleInterval } from "../../../shell/kit/useVisibleInterval";
import { isPageHidden } from "../../../shell/pageHidden";
import { ModeCard, type ModeCardProps } from "./ModeCard";

/**
 * 15 seconds between two counts of the open runs.
 */
const RUNS_POLL_MS = 15_000;

/** Who stands before a mode that is played online. */
interface DoorProps {
  /**
   * With null, useOpenRuns asks nothing and the heroes card passes false to useHeroesNews.
   */
  userId: string | null;
  /** A child without an account. */
  kidLocked: boolean;
  onKidLock(): void;
}

/**
 * DoorCard sets onClick and softLocked itself from the door, so they are left out here and no card
 * can pass its own.
 */
interface DoorCardProps extends Omit<ModeCardProps, "onClick" | "softLocked"> {
  door: DoorProps;
  to: "/io" | "/online" | "/heroes-lobby" | "/boss-rush";
}

/**
 * The props written after the spread win. For a locked child the card's own sub and live give way
 * to the offline text and false, and a press calls onKidLock instead of navigating.
 */
function DoorCard({ door, to, ...card }: DoorCardProps): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  if (!door.kidLocked) return <ModeCard {...card} onClick={() => navigate({ to })} />;
  return <ModeCard {...card} sub={t("kid.offline")} live={false} softLocked onClick={door.onKidLock} />;
}

export function IoModeCard(door: DoorProps): ReactNode {
  const { t } = useI18n();
  return (
    <DoorCard
      door={door}
      to="/io"
      kind="io"
      title="IO"
      sub={t("menu.live")}
      live
      description={t("menu.ioLabel")}
    />
  );
}

export function OnlineModeCard(door: DoorProps): ReactNode {
  const { t } = useI18n();
  const title = stripLeadingEmoji(t("menu.online"));
  return <DoorCard door={door} to="/online" kind="online" title={title} sub={t("menu.onlineSub")} />;
}

/**
 * Takes no door: a locked child can press it too, and onOpen decides what follows. The number in
 * its text is the length of the map list, so it follows the data.
 */
export function OneChanceModeCard({ onOpen }: { onOpen(): void }): ReactNode {
  const { t } = useI18n();
  const sub = t("oc.cardSub", { n: ONE_CHANCE_MAPS.length });
  return <ModeCard kind="onechance" title="ONE CHANCE" sub={sub} onClick={onOpen} />;
}

/**
 * Both figures fall back to 0 while there is nothing to show, so the text then reads 0 online and
 * a best of 0.0.
 */
export function HeroesModeCard(door: DoorProps): ReactNode {
  const { t } = useI18n();
  const online = useHeroesNews(door.userId !== null, false)?.humans ?? 0;
  const best = useHeroesBest(door.userId)?.percent ?? 0;
  return (
    <DoorCard
      door={door}
      to="/heroes-lobby"
      kind="heroes"
      title="HEROES"
      sub={t("menu.heroesStatus", { online, best: best.toFixed(1) })}
      live
      sparkle
      description={t("menu.heroesLabel")}
    />
  );
}

/** How many runs are open; a failed call keeps the last count. */
function useOpenRuns(userId: string | null): number {
  const [openRuns, setOpenRuns] = useState(0);
  useEffect(() => {
    if (!userId) return;
    // The cleanup turns this off. A reply that comes after the account has changed or the card has
    // gone is then dropped, and can't show one account's count under another.
    let current = true;
    function ask(): void {
      listBossRushRuns().then(
        (runs) => current && setOpenRuns(runs.length),
        () => {},
      );
    }
    // The first count is asked for at once if the page is visible, without relying on the interval
    // for it.
    if (!isPageHidden()) ask();
    const stop = startVisibleInterval(ask, RUNS_POLL_MS);
    return () => {
      current = false;
      stop();
    };
  }, [userId]);
  return openRuns;
}

export function BossRushModeCard(door: DoorProps): ReactNode {
  const { t } = useI18n();
  // DoorCard would hide the count from a locked child anyway, so null spares the calls.
  const rooms = useOpenRuns(door.kidLocked ? null : door.userId);
  return (
    <DoorCard
      door={door}
      to="/boss-rush"
      kind="bossrush"
      title="ZEVORA RIZU"
      sub={t("br.menuStatus", { rooms })}
      live
      sparkle
      description={t("br.menuLabel")}
    />
  );
}
