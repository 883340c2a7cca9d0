/** The server keeps the rounds of DAZIDA DE, their verdicts and the record. */
import { backend } from "../../core/backend";
import { callRpc, dataOf, requireUserId, serverFn } from "../../core/rpc";
import type { Amounts, LookColumns } from "../../data/types";

export interface HeroesServerState {
  /** "h" and the round's number; null, like the times, while there is no round. */
  roundKey: string | null;
  startedAt: string | null;
  endsAt: string | null;
  humans: number;
  /** The running round was nearly over, so this player got a new one. */
  lateJoinNewRound: boolean;
  /** A round that paid this player again after later reports. `collectHeroesRound` returns how much. */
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

/** The amounts are what the player was paid since the last call: none when the call is repeated. */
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

function readResult(reply: HeroesRoundResult): HeroesRoundResult {
  const { bluePercent, redPercent, best } = reply;
  return { ...reply, bluePercent: Number(bluePercent), redPercent: Number(redPercent), best: readBest(best) };
}

/** The verdict is the median of all reports, so that nobody decides it alone. Later reports may change it. */
export const settleHeroesRound = serverFn(
  async ({ data }: { data: HeroesLand & { roundKey: string } }): Promise<HeroesRoundResult> =>
    readResult(
      await callRpc<HeroesRoundResult>("heroes_settle_round", {
        p_round_key: data.roundKey,
        p_blue_percent: data.bluePercent,
        p_red_percent: data.redPercent,
      }),
    ),
);

/** For a player who has nothing to report: the others' verdict, or null while there is none yet. */
export const collectHeroesRound = serverFn(
  async ({ data }: { data: { roundKey: string } }): Promise<HeroesRoundResult | null> => {
    const params = { p_round_key: data.roundKey };
    const reply = await callRpc<HeroesRoundResult | null>("heroes_collect_round", params);
    return reply && readResult(reply);
  },
);
