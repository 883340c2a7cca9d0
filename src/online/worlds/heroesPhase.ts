/** What screens follow of DAZIDA DE: the round by the server's clock, and the record. */
import { useEffect, useState } from "react";
import { clamp } from "../../core/numbers";
import { startVisibleInterval, useTicker } from "../../shell/kit/useVisibleInterval";
import { HEROES } from "./heroes";
import {
  fetchHeroesBest,
  getHeroesMatchState,
  type HeroesBest,
  type HeroesServerState,
  NO_HEROES_BEST,
} from "./heroesCalls";

const POLL_MS = 5000;
const TICK_MS = 250;

export interface MatchPhase {
  roundKey: string | null;
  phase: "waiting" | "playing" | "results";
  /** Seconds until the round ends, and then until its result has been shown. */
  remaining: number;
  elapsed: number;
  humans: number;
  lateJoinNewRound: boolean;
  /** The server has answered. */
  loaded: boolean;
}

/** The server's last answer. Times are milliseconds. */
interface RoundNews extends Pick<MatchPhase, "roundKey" | "humans" | "lateJoinNewRound"> {
  start: number;
  end: number;
  /** By which the server is ahead of this device. */
  offset: number;
}

const NO_ROUND: MatchPhase = {
  roundKey: null,
  phase: "waiting",
  remaining: 0,
  elapsed: 0,
  humans: 0,
  lateJoinNewRound: false,
  loaded: false,
};

function readNews(state: HeroesServerState, before: RoundNews | null, now: number): RoundNews {
  const { roundKey, humans } = state;
  return {
    roundKey,
    humans,
    // Only the answer that opens the round says so.
    lateJoinNewRound: state.lateJoinNewRound || (before?.roundKey === roundKey && before.lateJoinNewRound),
    start: Date.parse(state.startedAt ?? "") || 0,
    end: Date.parse(state.endsAt ?? "") || 0,
    offset: Date.parse(state.serverNow) - now,
  };
}

function phaseAt(news: RoundNews | null, now: number): MatchPhase {
  if (!news) return NO_ROUND;
  const { roundKey, humans, lateJoinNewRound, start, end, offset } = news;
  if (!roundKey) return { ...NO_ROUND, humans, loaded: true };
  const left = (end - now - offset) / 1000;
  return {
    roundKey,
    phase: left > 0 ? "playing" : "results",
    remaining: left > 0 ? left : Math.max(0, left + HEROES.resultSeconds),
    elapsed: clamp((now + offset - start) / 1000, 0, HEROES.roundSeconds),
    humans,
    lateJoinNewRound,
    loaded: true,
  };
}

/** Ends the polls that keep the player's place; settles when the last of them is through. */
let endPresence: (() => Promise<unknown>) | undefined;

/** Gives the place up, after the last poll: a later one would take it again. After a failure it runs out by itself. */
export async function releaseHeroesPlace(): Promise<void> {
  await endPresence?.();
  await getHeroesMatchState({ data: { present: false, release: true } }).catch(() => {});
}

/** Asks again and again; after a failure the last answer stays. Returns its stop. */
function pollRound(present: boolean, tell: (news: RoundNews) => void): () => void {
  let news: RoundNews | null = null;
  let asked = 0;
  let answered = 0;
  let underWay: Promise<unknown> = Promise.resolve();

  async function ask(): Promise<void> {
    const serial = ++asked;
    const answer = getHeroesMatchState({ data: { present } }).catch(() => null);
    underWay = answer;
    const state = await answer;
    // An answer that was overtaken would lead back into the round before.
    if (!state || serial < answered) return;
    answered = serial;
    news = readNews(state, news, Date.now());
    tell(news);
  }

  void ask();
  // A player keeps its place while the page is hidden; a watcher has nothing to see then.
  const timer = present ? setInterval(ask, POLL_MS) : undefined;
  const stopWatching = present ? undefined : startVisibleInterval(ask, POLL_MS);
  function stop(): Promise<unknown> {
    answered = Infinity;
    clearInterval(timer);
    stopWatching?.();
    return underWay;
  }
  if (present) endPresence = stop;
  return stop;
}

/** For a screen that shows no clock. */
export function useHeroesNews(enabled: boolean, present: boolean): RoundNews | null {
  const [news, setNews] = useState<RoundNews | null>(null);
  useEffect(() => {
    if (!enabled) return;
    const stop = pollRound(present, setNews);
    return () => {
      stop();
      setNews(null);
    };
  }, [enabled, present]);
  return enabled ? news : null;
}

/** The round, anew four times a second. Who is `present` plays in it; the others only watch. */
export function useHeroesMatch(enabled: boolean, present: boolean): MatchPhase {
  const news = useHeroesNews(enabled, present);
  return phaseAt(news, useTicker(news?.roundKey ? TICK_MS : null));
}

/** The record; null while it is on its way. Visitors who are not signed in may not read it, and get the empty one. */
export function useHeroesBest(userId: string | null): HeroesBest | null {
  const [read, setRead] = useState<{ userId: string; best: HeroesBest } | null>(null);
  useEffect(() => {
    if (!userId) return;
    let current = true;
    void fetchHeroesBest()
      .catch(() => NO_HEROES_BEST)
      .then((best) => current && setRead({ userId, best }));
    return () => {
      current = false;
    };
  }, [userId]);
  if (!userId) return NO_HEROES_BEST;
  return read?.userId === userId ? read.best : null;
}
