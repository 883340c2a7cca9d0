/*
 * Shows the open runs of the boss rush and takes the player into one, by quick join, by hosting or
 * from a card. The list loads on mount, then at an interval, on request and after a refused entry.
 * Every way in goes through `enterRun`, which lets one request run at a time and tells
 * `enterPlace` how to navigate and how to give a place back. To decide about giving back, it
 * compares the run with the list as it was before the request.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useCallback, useEffect, useRef, useState } from "react";
import { callUntilAnswered } from "../../core/rpc";
import { useI18n } from "../../i18n/I18nProvider";
import type { TextKey } from "../../i18n/translate";
import { enterPlace } from "../../screens/rooms/hub/enterPlace";
import hub from "../../screens/rooms/hub/OnlineHubPage.module.css";
import list from "../../screens/rooms/hub/OpenRooms.module.css";
import { RoomListHeader } from "../../screens/rooms/hub/RoomListHeader";
import { WayCard } from "../../screens/rooms/hub/WayCard";
import { useRequiredUser } from "../../screens/rooms/player";
import {
  type BossRushRunSummary,
  createBossRushRun,
  joinBossRushRun,
  leaveBossRushRun,
  listBossRushRuns,
  quickJoinBossRush,
} from "../../shell/bossRushCalls";
import { Button } from "../../shell/kit/Button";
import { Card, Message } from "../../shell/kit/Card";
import { Modal } from "../../shell/kit/Modal";
import { Page } from "../../shell/kit/Page";
import { useTicker, useVisibleInterval } from "../../shell/kit/useVisibleInterval";
import { BOSS_RUSH_STAGE_COUNT } from "../monsters/stagePlans";
import styles from "./BossRushLobbyPage.module.css";
import { BossRushRoomCard } from "./BossRushRoomCard";
import { MonsterBrief } from "./MonsterBrief";
import { MonsterPortraitCanvas } from "./MonsterPortraitCanvas";
import { StagePips } from "./StagePips";

/**
 * Time between two loads of the list, in milliseconds.
 */
const POLL_MS = 6000;

/**
 * `Lobby` mounts only once there is a user, so nothing is listed before that.
 */
function BossRushLobbyPage(): ReactNode {
  return useRequiredUser() && <Lobby />;
}

function Lobby(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  // Null until the first list arrives, which tells "loading" from "no rooms".
  const [runs, setRuns] = useState<BossRushRunSummary[] | null>(null);
  const [problem, setProblem] = useState<TextKey | null>(null);
  const [busy, setBusy] = useState(false);
  // The latest request for the list. `enterRun` falls back on it when the player is quicker than
  // the first answer.
  const listed = useRef<Promise<BossRushRunSummary[]>>(null);

  // A failure sets only the message: the rooms listed before stay on screen. Each new attempt
  // clears the message first. The empty dependency list keeps the function the same between
  // renders, so the effect below loads once on mount instead of after every render.
  const loadRuns = useCallback(() => {
    setProblem(null);
    listed.current = listBossRushRuns();
    listed.current.then(setRuns, () => setProblem("br.unreachable"));
  }, []);
  useEffect(loadRuns, [loadRuns]);
  useVisibleInterval(loadRuns, POLL_MS);
  // For the clocks of the cards.
  useTicker(runs?.length ? 1000 : null);

  /** One at a time. */
  async function enterRun(ask: () => Promise<BossRushRunSummary>): Promise<void> {
    // Covers all ways in at once, since the cards and both buttons share this flag.
    if (busy) return;
    setBusy(true);
    setProblem(null);
    // Taken before asking: a list loaded afterwards could already show the new run as the player's
    // own, and the place would then never be given back.
    const before = runs ?? listed.current;
    async function giveUp({ id: runId }: BossRushRunSummary): Promise<void> {
      // The place that the player had before stays. So does one of which nobody knows.
      const known = await before;
      // If the list had run A as `mine` and quick join returns A again, the player stays in it. If
      // it returns B, which was not `mine`, B is left. With no list at all nothing is left, as the
      // place might be an old one.
      if (!known || known.some(({ id, mine }) => id === runId && mine)) return;
      await callUntilAnswered(() => leaveBossRushRun({ data: { runId } }));
    }
    try {
      await enterPlace(ask, {
        leadTo: ({ id }) => navigate({ to: "/boss-rush/$runId", params: { runId: id } }),
        giveUp,
      });
    } catch {
      // The order matters: `loadRuns` clears the message at once, so the refusal has to be set
      // after it. The reload itself brings the cards up to date, since a refusal often means that
      // a room has changed.
      loadRuns();
      setProblem("br.joinRefused");
    }
    // Reached after success and failure alike, because the catch swallows the error. Without it
    // the buttons would stay blocked.
    setBusy(false);
  }

  return (
    <Page
      title={t("br.title")}
      pink
      backdrop={<div className={styles.night} />}
      className={styles.body}
      end={<span className={styles.tag}>{t("br.coopTag")}</span>}
    >
      <div className={hub.ways}>
        <Arena />
        <WayCard
          way="quick"
          title={t("br.quickJoin")}
          line={t("br.quickDesc")}
          busy={busy}
          pictureClass={styles.picture}
          onClick={() => enterRun(quickJoinBossRush)}
        >
          <MonsterPortraitCanvas kind="hexer" element="hex" px={110} />
          <MonsterPortraitCanvas kind="splotch" px={110} />
        </WayCard>
        <WayCard
          way="host"
          title={t("br.createRoom")}
          line={t("br.hostDesc")}
          busy={busy}
          pictureClass={styles.picture}
          onClick={() => enterRun(createBossRushRun)}
        >
          <MonsterPortraitCanvas kind="champion" element="hex" px={110} />
        </WayCard>
      </div>

      <Card as="section" className={list.rooms}>
        {problem && (
          <div className={styles.problem}>
            <Message>{t(problem)}</Message>
            <Button size="small" onClick={loadRuns}>
              {t("br.retry")}
            </Button>
          </div>
        )}
        <RoomListHeader
          title={t("br.openRooms")}
          count={runs?.length ?? 0}
          refreshLabel={t("br.retry")}
          onRefresh={loadRuns}
        />
        {runs?.length ? (
          <ul>
            {runs.map((run) => (
              <BossRushRoomCard
                key={run.id}
                run={run}
                busy={busy}
                onJoin={() => enterRun(() => joinBossRushRun({ data: { runId: run.id } }))}
              />
            ))}
          </ul>
        ) : (
          <p className={list.none}>{runs ? t("br.noRooms") : !problem && t("br.loading")}</p>
        )}
      </Card>
    </Page>
  );
}

/** What awaits the team, and the way to the brief. */
function Arena(): ReactNode {
  const { t } = useI18n();
  // The dialog is mounted only while this is true, so the brief's portraits are not drawn until
  // somebody asks for them.
  const [briefOpen, setBriefOpen] = useState(false);
  return (
    <div className={styles.arena}>
      <div className={styles.crowd}>
        <MonsterPortraitCanvas kind="ember" element="fire" px={96} />
        <MonsterPortraitCanvas kind="volt" element="volt" px={96} />
        <MonsterPortraitCanvas kind="boss" element="hex" px={128} />
        <MonsterPortraitCanvas kind="tide" element="wave" px={96} />
        <MonsterPortraitCanvas kind="splotch" px={96} />
      </div>
      <p>{t("br.arenaLine")}</p>
      <StagePips reached={BOSS_RUSH_STAGE_COUNT} />
      <Button kind="pink" size="small" onClick={() => setBriefOpen(true)}>
        👾 {t("br.briefOpen")}
      </Button>
      {briefOpen && (
        <Modal
          title={t("br.briefShort")}
          closeLabel={t("br.close")}
          icon="skull"
          size="wide"
          onClose={() => setBriefOpen(false)}
        >
          <MonsterBrief />
        </Modal>
      )}
    </div>
  );
}

export { BossRushLobbyPage as component };
