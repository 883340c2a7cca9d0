/** What screens follow of DAZIDA DE: the round by the server's clock, and the record. */
import { useEffect, useState } from "react";
import { setAlarm } from "../../core/alarm";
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
/** After so many failures without any answer the server is out of reach. */
const PATIENT_POLLS = 3;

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
  /** It never has, for some time. */
  silent: boolean;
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
  silent: false,
};

const SILENCE: MatchPhase = { ...NO_ROUND, silent: true };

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
    silent: false,
  };
}

/** Ends the polls that keep the player's place; settles when the last of them is through. */
let endPresence: (() => Promise<unknown>) | undefined;
/** The place is being given up. */
let releasing: Promise<void> | null = null;

/**
 * Gives the place up, after the last poll: a later one would take it again. Call it before the page goes: whoever
 * comes back gets a place only after that. After a failure the place runs out by itself.
 */
export function releaseHeroesPlace(): Promise<void> {
  async function release(): Promise<void> {
    await endPresence?.();
    await getHeroesMatchState({ data: { present: false, release: true } }).catch(() => {});
    if (releasing === released) releasing = null;
  }
  const released = release();
  releasing = released;
  return released;
}

/** Runs every `ms`, also on a hidden page. Returns its stop. */
function repeat(run: () => void, ms: number): () => void {
  let stop = setAlarm(ring, ms);
  function ring(): void {
    stop = setAlarm(ring, ms);
    run();
  }
  return () => stop();
}

/**
 * Asks again and again; after a failure the last answer stays, and without any the silence is told as null. Returns
 * its stop.
 */
function pollRound(present: boolean, tell: (news: RoundNews | null) => void): () => void {
  let news: RoundNews | null = null;
  let asked = 0;
  let answered = 0;
  let failures = 0;
  let underWay: Promise<unknown> = Promise.resolve();

  async function ask(): Promise<void> {
    const serial = ++asked;
    const question = () => getHeroesMatchState({ data: { present } });
    const answer = (present && releasing ? releasing.then(question) : question()).catch(() => null);
    underWay = answer;
    const state = await answer;
    // An answer that was overtaken would lead back into the round before.
    if (serial < answered) return;
    if (!state) {
      if (!news && ++failures >= PATIENT_POLLS) tell(null);
      return;
    }
    answered = serial;
    news = readNews(state, news, Date.now());
    tell(news);
  }

  void ask();
  // A player keeps its place while the page is hidden; a watcher has nothing to see then.
  const stopAsking = present ? repeat(ask, POLL_MS) : startVisibleInterval(ask, POLL_MS);
  function stop(): Promise<unknown> {
    answered = Infinity;
    stopAsking();
    return underWay;
  }
  if (present) endPresence = stop;
  return stop;
}

interface Followed {
  news: RoundNews | null;
  silent: boolean;
}

const NOTHING: Followed = { news: null, silent: false };

function useRound(enabled: boolean, present: boolean): Followed {
  const [followed, setFollowed] = useState(NOTHING);
  useEffect(() => {
    if (!enabled) return;
    const stop = pollRound(present, (news) => setFollowed({ news, silent: !news }));
    return () => {
      stop();
      setFollowed(NOTHING);
    };
  }, [enabled, present]);
  return enabled ? followed : NOTHING;
}

/** For a screen that shows no clock. */
export function useHeroesNews(enabled: boolean, present: boolean): RoundNews | null {
  return useRound(enabled, present).news;
}

/** The round, anew four times a second. Who is `present` plays in it; the others only watch. */
export function useHeroesMatch(enabled: boolean, present: boolean): MatchPhase {
  const { news, silent } = useRound(enabled, present);
  const now = useTicker(news?.roundKey ? TICK_MS : null);
  return silent ? SILENCE : phaseAt(news, now);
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
