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
  /** Key of a round with a payment that the player may not have been shown yet. */
  paidRound: string | null;
  /** The server has answered. */
  loaded: boolean;
  /** The server has never answered, although several polls have been sent. */
  silent: boolean;
}

/** The server's last answer. Times are milliseconds. */
export interface RoundNews
  extends Pick<MatchPhase, "roundKey" | "humans" | "lateJoinNewRound" | "paidRound"> {
  start: number;
  end: number;
  /** How far the server's clock is ahead of this device's. */
  offset: number;
}

const NO_ROUND: MatchPhase = {
  roundKey: null,
  phase: "waiting",
  remaining: 0,
  elapsed: 0,
  humans: 0,
  lateJoinNewRound: false,
  paidRound: null,
  loaded: false,
  silent: false,
};

const SILENCE: MatchPhase = { ...NO_ROUND, silent: true };

function readNews(state: HeroesServerState, before: RoundNews | null, now: number): RoundNews {
  const { roundKey, humans, paidRound } = state;
  return {
    roundKey,
    humans,
    paidRound,
    // Only the first answer of a round has it set.
    lateJoinNewRound: state.lateJoinNewRound || (before?.roundKey === roundKey && before.lateJoinNewRound),
    start: Date.parse(state.startedAt ?? "") || 0,
    end: Date.parse(state.endsAt ?? "") || 0,
    offset: Date.parse(state.serverNow) - now,
  };
}

export function phaseAt(news: RoundNews | null, now: number): MatchPhase {
  if (!news) return NO_ROUND;
  const { roundKey, humans, lateJoinNewRound, paidRound, start, end, offset } = news;
  if (!roundKey) return { ...NO_ROUND, humans, paidRound, loaded: true };
  const left = (end - now - offset) / 1000;
  return {
    roundKey,
    phase: left > 0 ? "playing" : "results",
    remaining: left > 0 ? left : Math.max(0, left + HEROES.resultSeconds),
    elapsed: clamp((now + offset - start) / 1000, 0, HEROES.roundSeconds),
    humans,
    lateJoinNewRound,
    paidRound,
    loaded: true,
    silent: false,
  };
}

/** Ends the polls that keep the player's place. Resolves when the last one is answered. */
let endPresence: (() => Promise<unknown>) | undefined;
/** Set while the place is being given up. */
let releasing: Promise<void> | null = null;

/**
 * Gives up the player's place after the last poll, since a later poll would take it again. Call it before the
 * page goes: the polls of a next visit wait for it. If the call fails, the place expires by itself.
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

/** Runs every `ms`, also on a hidden page. Returns a function that stops it. */
function repeat(run: () => void, ms: number): () => void {
  let stop = setAlarm(ring, ms);
  function ring(): void {
    stop = setAlarm(ring, ms);
    run();
  }
  return () => stop();
}

/**
 * Polls the server and passes on each answer. After a failure the last answer stays; without any answer yet,
 * several failures are reported as null. Returns a function that stops it.
 */
export function pollRound(present: boolean, tell: (news: RoundNews | null) => void): () => void {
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
    // An answer that a later one has overtaken could lead back into the round before.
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
  // A player's polls keep the place while the page is hidden. A page that only watches can pause.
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

/** The server's last answer, for a screen that shows no clock. */
export function useHeroesNews(enabled: boolean, present: boolean): RoundNews | null {
  return useRound(enabled, present).news;
}

/** The round, updated four times a second. `present` is true for players, false for pages that only watch. */
export function useHeroesMatch(enabled: boolean, present: boolean): MatchPhase {
  const { news, silent } = useRound(enabled, present);
  const now = useTicker(news?.roundKey ? TICK_MS : null);
  return silent ? SILENCE : phaseAt(news, now);
}

/** The record; null while it loads. Visitors who aren't signed in may not read it and get the empty one. */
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
