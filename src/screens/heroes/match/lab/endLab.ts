/**
 * The last half minute of a round of DAZIDA DE, its result and the first seconds of the next round. A seed chooses how
 * many people play, who leads, and what keeps them from the game.
 */
import { setGridSize } from "../../../../core/tuning";
import type { ProfileRow } from "../../../../data/types";
import { backendOver, type ServerStandIn } from "../../../../online/lab/callsStandIn";
import { HeroesServer } from "../../../../online/lab/heroesServer";
import { LabClock } from "../../../../online/lab/labClock";
import { openPages } from "../../../../online/lab/labPage";
import { PagePlayer } from "../../../../online/lab/pagePlayer";
import { RelayStandIn } from "../../../../online/lab/realtimeStandIn";
import { HEROES } from "../../../../online/worlds/heroes";
import type { HeroesRoundResult } from "../../../../online/worlds/heroesCalls";
import type { KeptLand } from "../memory";
import type { VisitPage } from "./visitPage";

const FRAME_MS = 100;
/** Seconds that are played before the end, and after it. The server pays the last players half a minute after it. */
const BEFORE = 30;
const AFTER = 40;

/** Whoever looked at the round so shortly before its end has seen it: the page may have been loaded anew meanwhile. */
const SEEN_SECONDS = 5;

interface Trouble {
  kind: "cut off" | "hidden" | "reloaded" | "answer lost";
  /** Seconds after the end of the round. */
  at: number;
  seconds: number;
}

const between = (least: number, most: number): number => least + Math.random() * (most - least);

function chooseTrouble(): Trouble {
  const chance = Math.random();
  if (chance < 0.5) return { kind: "cut off", at: between(-4, 0.5), seconds: between(1, 4) };
  if (chance < 0.7) return { kind: "hidden", at: between(-20, -11), seconds: between(10, 40) };
  if (chance < 0.85) return { kind: "reloaded", at: between(-4, 8), seconds: between(0.5, 3) };
  return { kind: "answer lost", at: 0, seconds: 0.2 };
}

class HeroesPlayer extends PagePlayer<VisitPage> {
  /** What the player has read last of the round. */
  verdict: HeroesRoundResult | null = null;
  /** For so many seconds the line breaks as the server answers the next question for the verdict. */
  private breaksFor = 0;

  constructor(
    readonly profile: ProfileRow,
    relay: RelayStandIn,
    private readonly server: HeroesServer,
    private land: KeptLand | null,
  ) {
    super(relay);
    this.loadsAt = 0;
  }

  /** Whether the page shows the round. */
  get isLooking(): boolean {
    return this.isVisible && this.game?.visit?.session.status === "playing";
  }

  meet({ kind, seconds }: Trouble): void {
    if (kind === "answer lost") this.breaksFor = seconds;
    else this.trouble(kind, seconds);
  }

  protected async open(): Promise<VisitPage> {
    const { VisitPage } = await import("./visitPage");
    const { profile, link, server, land } = this;
    const call: ServerStandIn["call"] = (userId, name, params) => {
      if (this.breaksFor > 0 && /heroes_(settle|collect)/.test(name)) {
        link.cutOff(this.breaksFor);
        this.breaksFor = 0;
      }
      return server.call(userId, name, params);
    };
    this.land = null;
    return new VisitPage({
      profile,
      land,
      client: backendOver(link, { tables: server.tables, call }, profile.id),
      onVerdict: (verdict) => {
        this.verdict = verdict;
      },
    });
  }
}

/** What each tab remembers of the minutes before. */
function landOf(leader: "blue" | "red"): KeptLand {
  const cells = HEROES.gridSize ** 2;
  const border = cells * (leader === "blue" ? 0.7 : 0.3);
  const teams = [
    { team: "blue", runs: [0, border] },
    { team: "red", runs: [border, cells - border] },
  ];
  return { roundKey: "h1", bluePercent: 0, redPercent: 0, teams, at: 0 };
}

const amounts = (paid?: { xp: number; coins: number } | null): string =>
  paid ? `${paid.xp} XP and ${paid.coins} coins` : "nothing";

/**
 * Plays it, and returns what was broken of these promises: all who stayed to the end are paid the same, which is the
 * victory if blue leads and somebody looked at the end; and each of them has read what they were paid.
 */
export async function playEnd(seed: number): Promise<string[]> {
  const clock = new LabClock(seed);
  // All pages share the world, which is built on this grid.
  setGridSize(HEROES.gridSize);
  try {
    openPages(clock);
    return await play(clock);
  } finally {
    clock.close();
    setGridSize(120);
  }
}

async function play(clock: LabClock): Promise<string[]> {
  const leader = Math.random() < 0.8 ? "blue" : "red";
  const profiles = Array.from({ length: 1 + Math.floor(Math.random() * 3) }, (_, i) => {
    return { id: `00000000-0000-4000-9000-00000000000${i}`, username: `Pilot ${i}` } as ProfileRow;
  });
  const server = new HeroesServer({ profiles }, BEFORE);
  const relay = new RelayStandIn(clock);
  const players = profiles.map((profile) => new HeroesPlayer(profile, relay, server, landOf(leader)));
  // One for all, as in a household that shares a router, and one for each.
  const common = chooseTrouble();
  const troubles = players.flatMap((player) =>
    [common, chooseTrouble()].map((trouble) => ({ ...trouble, player })),
  );

  const waiting = new Set(troubles);
  let seenAt = -Infinity;
  for (let now = -BEFORE; now < AFTER; now = clock.now / 1000 - BEFORE) {
    for (const trouble of waiting) {
      if (now < trouble.at) continue;
      waiting.delete(trouble);
      trouble.player.meet(trouble);
    }
    for (const player of players) await player.frame();
    if (now <= 0 && players.some((player) => player.isLooking)) seenAt = now;
    await clock.advance(FRAME_MS);
  }

  const isWon = leader === "blue" && seenAt > -SEEN_SECONDS;
  const due = amounts(isWon ? { xp: 300, coins: 500 } : { xp: 100, coins: 0 });
  const faults = players.flatMap(({ profile: { id, username }, verdict }) => {
    const paid = amounts(server.rounds[0].parts.get(id));
    const read = amounts(verdict);
    return paid === due && read === due ? [] : [`${username} gets ${paid}, reads ${read}, is due ${due}`];
  });
  const story = troubles.map(
    ({ player, kind, at, seconds }) =>
      `${at.toFixed(1)} s after the end: ${player.profile.username} ${kind} for ${seconds.toFixed(1)} s`,
  );
  return faults.length > 0 ? [...faults, ...story] : [];
}
