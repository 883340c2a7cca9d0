/*
 * Lists the daily missions with their progress and lets the player collect the reward of those
 * fulfilled. The rows come from the fixed list of mission ids, not from the answer, so guests and
 * players still waiting see them too. A single claim state serves the whole panel, and the
 * countdown sits in a component of its own so that its tick each second redraws just the chip.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useEffect } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { isolateLtr } from "../../i18n/translate";
import { Button } from "../../shell/kit/Button";
import { Bar, Chip, Message } from "../../shell/kit/Card";
import { LtrText } from "../../shell/kit/LtrText";
import { useTicker } from "../../shell/kit/useVisibleInterval";
import type { PanelProps } from "../hub/panelTypes";
import { formatHms } from "./countdown";
import { recheckDailyRewards } from "./dailyRewards";
import styles from "./MissionsPanel.module.css";
import {
  claimableMissionCount,
  collectMission,
  type DailyMission,
  type HeldMissions,
  isClaimable,
  MISSION_GOALS,
  type MissionId,
  missionOf,
  refreshDailyMissions,
  rewardOf,
  useDailyMissions,
} from "./missions";
import { useClaim } from "./useClaim";

/**
 * The order of the keys in `MISSION_GOALS` is the order of the rows. The cast is needed because
 * `Object.keys` returns plain strings.
 */
const MISSION_IDS = Object.keys(MISSION_GOALS) as MissionId[];
/**
 * The `Record` type makes a new mission without an icon a compile error.
 */
const MISSION_ICONS: Record<MissionId, string> = { io_win: "🏆", online_win: "⚔️", campaign_5: "🗺️" };

/** Today's three missions, their rewards and the time until the next ones. */
export function MissionsPanel({ uid }: Pick<PanelProps, "uid">): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  // Each opening asks anew. Standing before `useDailyMissions`, it makes that hook's own request unnecessary.
  useEffect(() => refreshDailyMissions(uid), [uid]);
  const { data, failed } = useDailyMissions(uid);
  // Shared by all rows: while one reward is being collected, the button of any other claimable
  // mission is busy too.
  const claim = useClaim<number>();
  const reward = rewardOf(data);
  // `last` may stem from an earlier claim, so its coins are hidden while a new one runs or after
  // one has failed.
  const granted = !claim.busy && !claim.failed && claim.last?.result;

  // The recheck follows a successful collection. If `collectMission` throws, it is skipped and the
  // error goes to `claim.run`.
  async function collect(account: string, id: MissionId): Promise<number> {
    const coins = await collectMission(account, id);
    recheckDailyRewards(account);
    return coins;
  }

  // What stands at the end of a row, decided in this order: a guest's way to sign in, the mark of
  // a collected mission, the reward still to be earned, and last the button to collect it.
  function ending(mission: DailyMission): ReactNode {
    if (!uid) {
      return (
        <Button size="small" onClick={() => navigate({ to: "/auth", search: { tab: "login" } })}>
          {t("dm.signIn")}
        </Button>
      );
    }
    if (mission.claimed) return <span className={styles.collected}>✓ {t("dm.claimed")}</span>;
    if (!isClaimable(mission)) return <Chip>🪙 {reward}</Chip>;
    return (
      <Button
        kind="go"
        size="small"
        busy={claim.busy}
        onClick={() => claim.run(() => collect(uid, mission.id))}
      >
        {t("dm.claim", { n: reward })} 🪙
      </Button>
    );
  }

  return (
    <div className={styles.panel}>
      {data && <Renewal missions={data} />}
      {uid && !data && (
        <Message tone={failed ? "bad" : "info"}>{t(failed ? "dm.failed" : "dm.loading")}</Message>
      )}
      <ul className={styles.missions}>
        {MISSION_IDS.map((id) => missionOf(data, id)).map((mission) => (
          <MissionRow key={mission.id} mission={mission} counted={data !== null}>
            {ending(mission)}
          </MissionRow>
        ))}
      </ul>
      <div className={styles.foot}>
        <Message isAnswer tone="good">
          {granted && t("dm.got", { n: granted })}
        </Message>
        <Message isAnswer>{claim.failed && claimableMissionCount(data) > 0 && t("dm.claimFailed")}</Message>
        <p className={styles.rule}>{t("dm.foot", { n: reward })}</p>
      </div>
    </div>
  );
}

function Renewal({ missions: { resetsIn, at } }: { missions: HeldMissions }): ReactNode {
  const { t } = useI18n();
  // `resetsIn` is in seconds and counts from `at`, which is in milliseconds. With 3600 seconds
  // left at the answer and 90,500 ms gone since, 90 whole seconds come off and 3510 remain. The
  // floor of zero stops the countdown from turning negative when the reset has passed.
  const left = Math.max(0, resetsIn - Math.floor((useTicker(1000) - at) / 1000));
  return (
    <Chip icon="clock" tone="purple" className={styles.renewal}>
      {t("dm.newIn", { time: isolateLtr(formatHms(left)) })}
    </Chip>
  );
}

interface MissionRowProps {
  mission: DailyMission;
  /** Nobody counts for a guest, and an account's count may not have come. */
  counted: boolean;
  children: ReactNode;
}

/**
 * Progress beyond the goal is cut in the text, so 7 of 5 reads 5 / 5. Without a count a question
 * mark stands there instead of a misleading zero.
 */
function MissionRow({ mission, counted, children }: MissionRowProps): ReactNode {
  const { t } = useI18n();
  const { id, progress, goal, claimed } = mission;
  // `claimed` is asked first, as in `ending`, so that the row's style and its ending agree.
  return (
    <li className={styles.mission} data-status={claimed ? "claimed" : isClaimable(mission) ? "done" : "open"}>
      <span aria-hidden className={styles.icon}>
        {MISSION_ICONS[id]}
      </span>
      <strong className={styles.name}>{t(`dm.${id}`)}</strong>
      <div className={styles.progress}>
        <Bar value={progress / goal} />
        <LtrText>
          {counted ? Math.min(progress, goal) : "?"} / {goal}
        </LtrText>
      </div>
      <div className={styles.ending}>{children}</div>
    </li>
  );
}
