/** DAZIDA DE: all players on the blue team against a red army that grows through a round. */
import { clamp } from "../../core/numbers";
import type { TextId } from "../../i18n/translate";
import { TEAMS } from "../rooms/teams";
import type { IoSessionMode } from "./session";

const [blue, red] = TEAMS;

export const HEROES = {
  worldId: "heroes",
  gridSize: 200,
  roundSeconds: 900,
  /** The verdict shows for so long before the next round. */
  resultSeconds: 10,
  startNpcs: 4,
  /** Seconds after which the army grows by one. */
  npcEverySeconds: 29,
  npcRespawnSeconds: 10,
  playerRespawnSeconds: 3,
  /** Coins that the server pays for a victory. */
  blueReward: 500,
  teams: { blue, red },
  channelForKey: (roundKey: string): string => `quillmoor-heroes-${roundKey}`,
} as const;

interface HeroesTier {
  id: TextId<"heroTier.">;
  /** English; screens show "heroTier.<id>". */
  label: string;
  iq: number;
  mistake: number;
  speedScale: number;
}

/** The whole army plays so much below the figures of its tier. */
const EASE = 0.15;
const TIER_SECONDS = 180;

/** At full strength. */
const FULL_TIERS: readonly HeroesTier[] = [
  { id: "medium", label: "MEDIUM", iq: 0.45, mistake: 0.2, speedScale: 0.9 },
  { id: "hard", label: "HARD", iq: 0.62, mistake: 0.13, speedScale: 0.94 },
  { id: "veryHard", label: "VERY HARD", iq: 0.76, mistake: 0.08, speedScale: 0.98 },
  { id: "extreme", label: "EXTREME", iq: 0.88, mistake: 0.04, speedScale: 1.02 },
  { id: "insane", label: "INSANE", iq: 1, mistake: 0.01, speedScale: 1.06 },
];

const HEROES_TIERS = FULL_TIERS.map((tier) => ({
  ...tier,
  iq: tier.iq * (1 - EASE),
  mistake: Math.min(0.5, tier.mistake / (1 - EASE)),
  speedScale: tier.speedScale * (1 - EASE / 5),
}));

/** The size of the red army so many seconds into a round. */
function heroesNpcCount(elapsed: number): number {
  return HEROES.startNpcs + Math.floor(clamp(elapsed, 0, HEROES.roundSeconds) / HEROES.npcEverySeconds);
}

export function heroesTierAt(elapsed: number): HeroesTier {
  return HEROES_TIERS[clamp(Math.floor(elapsed / TIER_SECONDS), 0, HEROES_TIERS.length - 1)];
}

/** For a session in a round. `elapsed` gives the round's seconds, and null while it isn't being played. */
export function heroesMode(elapsed: () => number | null): IoSessionMode {
  function plan() {
    const seconds = elapsed();
    if (seconds === null) return null;
    const { iq, mistake, speedScale } = heroesTierAt(seconds);
    return { count: heroesNpcCount(seconds), iq, mistake, speedScale };
  }
  const { id, base, light } = red;
  return { team: blue.id, npc: { team: id, base, light, plan, respawnDelay: HEROES.npcRespawnSeconds } };
}
