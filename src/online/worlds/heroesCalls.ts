/** The server keeps the rounds of DAZIDA DE, their verdicts and the record. */
import { backend } from "../../core/backend";
import { soon } from "../../core/patience";
import { callRpc, dataOf, requireUserId, serverFn, withFields } from "../../core/rpc";
import type { Amounts, LookColumns } from "../../data/types";

export interface HeroesServerState {
  /** "h" and the round's number; null, like the times, while there is no round. */
  roundKey: string | null;
  startedAt: string | null;
  endsAt: string | null;
  humans: number;
  /** The running round was nearly over, so this player got a new one. */
  lateJoinNewRound: boolean;
  /** A round with a payment that the player may not have been shown, until `collectHeroesRound` has told of it. */
  paidRound: string | null;
  serverNow: string;
}

/** The most land that the blue team has ever held at the end of a round. */
export interface HeroesBest {
  percent: number;
  /** Names as their owners typed them. */
  participants: { id: string; name: string }[];
  achievedAt: string | null;
}

export const NO_HEROES_BEST: HeroesBest = { percent: 0, participants: [], achievedAt: null };

/** Each team's share of the land. */
export interface HeroesLand {
  bluePercent: number;
  redPercent: number;
}

/** The amounts are all that the player was paid for the round, however often the call is repeated. */
export interface HeroesRoundResult extends HeroesLand, Amounts {
  /** Null when nobody has seen the end. */
  winner: "blue" | "red" | "draw" | null;
  /** The round has set the record. */
  gold: boolean;
  best: Omit<HeroesBest, "achievedAt">;
}

function readBest(best: Partial<HeroesBest> | null): HeroesRoundResult["best"] {
  return { percent: Number(best?.percent) || 0, participants: best?.participants ?? [] };
}

/** The empty record where it can't be read. Fails for a visitor who is not signed in. */
export async function fetchHeroesBest(): Promise<HeroesBest> {
  await requireUserId();
  const { data } = await backend()
    .from("heroes_best")
    .select("percent, participants, achieved_at")
    .eq("id", 1)
    .retry(false)
    .maybeSingle();
  return { ...readBest(data), achievedAt: data?.achieved_at ?? null };
}

export interface CrewRow extends LookColumns {
  id: string;
}

/** How the players of these accounts look today. */
export async function fetchCrew(ids: string[]): Promise<CrewRow[]> {
  return dataOf(await backend().from("public_leaderboard").select<string, CrewRow>("*").in("id", ids)) ?? [];
}

/** `present` counts the caller as a player and assigns a round; `release` gives that place up. */
export const getHeroesMatchState = serverFn(({ data }: { data: { present: boolean; release?: boolean } }) =>
  callRpc<HeroesServerState>("heroes_my_match_state", {
    p_present: data.present,
    p_release: data.release === true,
  }),
);

type Verdict = Omit<HeroesRoundResult, keyof Amounts> & { roundCoins: number; roundXp: number };

async function askVerdict(
  procedure: string,
  params: Record<string, unknown>,
): Promise<HeroesRoundResult | null> {
  const reply = await callRpc<Verdict | null>(procedure, params, soon());
  if (reply === null) return null;
  const { roundCoins, roundXp, winner, gold, ...rest } = withFields(reply, "roundCoins", "roundXp");
  return {
    winner,
    gold,
    bluePercent: Number(rest.bluePercent),
    redPercent: Number(rest.redPercent),
    coins: roundCoins,
    xp: roundXp,
    best: readBest(rest.best),
  };
}

/** The land with which a player's page has seen a round end. */
export interface HeroesEnd extends HeroesLand {
  roundKey: string;
  /** The page missed the very end. It has the land from before. */
  away: boolean;
}

/**
 * The verdict is the median of all reports, so that nobody decides it alone. Later reports may change it. A page that
 * was away gets null while somebody who saw the end may still report it.
 */
export const settleHeroesRound = serverFn(
  ({ data }: { data: HeroesEnd }): Promise<HeroesRoundResult | null> =>
    askVerdict("heroes_settle_round", {
      p_round_key: data.roundKey,
      p_blue_percent: data.bluePercent,
      p_red_percent: data.redPercent,
      p_away: data.away,
    }),
);

/**
 * For a player who has nothing to report: the others' verdict, or null while there is none yet. `read`: the server has
 * named it as `paidRound`, and need not do so again.
 */
export const collectHeroesRound = serverFn(({ data }: { data: { roundKey: string; read: boolean } }) =>
  askVerdict("heroes_collect_round", { p_round_key: data.roundKey, p_read: data.read }),
);
