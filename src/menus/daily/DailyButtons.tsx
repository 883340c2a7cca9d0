import type { ReactNode } from "react";
import { unclaimedPassRewards } from "../../data/player/colorPass";
import { useI18n } from "../../i18n/I18nProvider";
import { GIFT_ICON_ART, MISSIONS_ICON_ART, PASS_ICON_ART } from "../hub/art/topArt";
import { TopButton } from "../hub/TopButton";
import { useDailyRewards, useGiftWaiting } from "./dailyRewards";
import { claimableMissionCount, useDailyMissions } from "./missions";

interface DailyButtonProps {
  uid: string | null;
  onOpen(): void;
}

/** Calls while today's gift waits. A guest has none. */
export function GiftButton({ uid, onOpen }: DailyButtonProps): ReactNode {
  const { t } = useI18n();
  const waiting = useGiftWaiting(uid);
  return (
    uid && <TopButton icon={GIFT_ICON_ART} label={t("gift.open")} badge={waiting && "!"} onClick={onOpen} />
  );
}

/** Counts the rewards of the pass that wait. A guest has none. */
export function PassButton({ uid, onOpen }: DailyButtonProps): ReactNode {
  const { t } = useI18n();
  const waiting = unclaimedPassRewards(useDailyRewards(uid).data?.pass);
  return uid && <TopButton icon={PASS_ICON_ART} label={t("pass.open")} badge={waiting} onClick={onOpen} />;
}

/** Counts the missions that wait to be collected. */
export function MissionsButton({ uid, onOpen }: DailyButtonProps): ReactNode {
  const { t } = useI18n();
  const waiting = claimableMissionCount(useDailyMissions(uid).data);
  return <TopButton icon={MISSIONS_ICON_ART} label={t("dm.open")} badge={waiting} onClick={onOpen} />;
}
