/** The way into a run and out of it. */
import { useEffect, useState } from "react";
import type { ProfileRow } from "../../data/types";
import { buildWorldMatch } from "../../screens/world/connect";
import { isShut, useWorldSession, type WorldVisit } from "../../screens/world/useWorldSession";
import { reconnectBossRushRun } from "../../shell/bossRushCalls";
import { arenaField, BOSS_RUSH } from "../monsters/config";
import { type HuntTarget, huntTargets } from "../monsters/contacts";
import { connectMonsterSync } from "../monsters/sync";
import { openMonsterTransport } from "../monsters/transport";
import { endRun } from "./ending";
import { beginRun, startPolling } from "./follow";
import { collectEarlierStages, collectFromEndedRun } from "./rewards";
import { RunSession } from "./session";
import { newRun, type Run, type RunNews, type StageClearResult, saysRunIsOver } from "./state";

interface RunVisit extends WorldVisit {
  userId: string;
  session: RunSession;
  /** The server's first answer; there once the session plays. */
  news: RunNews | null;
  /** What a run that is over has still paid. */
  latePay: StageClearResult | null;
}

function enterArena(profile: ProfileRow, runId: string): RunVisit {
  const { gridSize, worldId, seed, team, channelFor } = BOSS_RUSH;
  const { match, me } = buildWorldMatch(profile, gridSize, { worldId, seed });
  const { base, light } = me.look;
  const noNpcs = { team, base, light, plan: () => null, respawnDelay: 10 };
  const session = new RunSession(match, me, channelFor(runId), { team, npc: noNpcs });
  const visit: RunVisit = {
    userId: profile.id,
    session,
    news: null,
    latePay: null,
    async beforeConnect() {
      try {
        visit.news = await reconnectBossRushRun({ data: { runId } });
        session.stage = visit.news.run.stage;
      } catch (error) {
        if (saysRunIsOver(error)) visit.latePay = (await collectFromEndedRun(runId)) ?? visit.latePay;
        throw error;
      }
    },
  };
  return visit;
}

/** Brings the monsters to a player who has a place, and follows the server until the signal comes. */
async function openRun({ userId, session }: RunVisit, news: RunNews, signal: AbortSignal): Promise<Run> {
  const { game: match, me } = session;
  const transport = openMonsterTransport(news.run.id, me.uid);
  // The player may leave while the channel is still being joined.
  signal.addEventListener("abort", () => void transport.dispose());
  const targets: HuntTarget[] = [];
  const monsters = await connectMonsterSync({
    uid: me.uid,
    field: arenaField(match),
    starts: match.world.spawns,
    targets: () => huntTargets(targets, match),
    seed: BOSS_RUSH.seed,
    transport,
  });
  signal.throwIfAborted();

  const run = newRun({ userId, match, session, monsters }, news);
  beginRun(run);
  void collectEarlierStages(run);
  const stopPolling = startPolling(run);
  signal.addEventListener("abort", () => {
    stopPolling();
    endRun(run, "left");
    void monsters.dispose();
  });
  return run;
}

interface RunConnection {
  /** Null until players and monsters are connected. */
  run: Run | null;
  /** Why they can't be; empty for a failure without a message. */
  error: string | null;
  /** What a run that is over has still paid. */
  latePay?: StageClearResult | null;
}

const WAITING: RunConnection = { run: null, error: null };

/** Keeps the signed-in player in the run, and in none while its id is null. */
export function useRun(runId: string | null): RunConnection {
  const { visit, status, error } = useWorldSession(runId, (profile) => enterArena(profile, runId ?? ""));
  const placed = status === "playing" ? visit : null;
  const [connection, setConnection] = useState(WAITING);

  useEffect(() => {
    if (!placed?.news) return;
    const life = new AbortController();
    openRun(placed, placed.news, life.signal).then(
      (run) => setConnection({ run, error: null }),
      (failure) => {
        if (life.signal.aborted) return;
        console.warn("[boss rush] the monsters could not be reached", failure);
        setConnection({ run: null, error: failure instanceof Error ? failure.message : "" });
      },
    );
    return () => {
      life.abort();
      setConnection(WAITING);
    };
  }, [placed]);

  if (isShut(status)) return { run: null, error: error ?? "", latePay: visit?.latePay };
  return placed ? connection : WAITING;
}
