/** The player's stay in one round: its match, its session, and what each frame means for them. */
import { createStore } from "../../../core/store";
import type { ProfileRow } from "../../../data/types";
import { HEROES, heroesMode } from "../../../online/worlds/heroes";
import type { HeroesLand } from "../../../online/worlds/heroesCalls";
import type { MatchPhase } from "../../../online/worlds/heroesPhase";
import { IoWorldSession } from "../../../online/worlds/session";
import { playLose } from "../../../shell/audio/effects";
import { stepMatch } from "../../../sim/match";
import { encodeTeamLand } from "../../../sim/peers/teamLand";
import { startFreeSteering } from "../../../sim/steering";
import { keepCoins } from "../../keepSave";
import { buildWorldMatch } from "../../world/connect";
import type { PlayedVisit } from "../../world/WorldPage";
import { collectFormerRound, forgetRound, type KeptLand, keepLand, readLand } from "./memory";
import { type HeroesVerdict, measureLand, settleHeroes } from "./settle";

/** What the page shows of a visit. */
interface HeroesView {
  /** The player waits for its next life. */
  down: boolean;
  /** For good, although a slow answer may set the round's clock back a little. */
  over: boolean;
  verdict: HeroesVerdict | null;
  /** The round before has ended without a winner, as nobody has seen it. */
  formerUnseen: boolean;
}

/** Seconds from a round's start in which nobody misses much. */
const OPENING_SECONDS = 20;
/** Milliseconds after which a page that was away knows all land again. */
const CATCH_UP_MS = 5000;
/** Milliseconds after which the land counts that a page found empty, because all who knew better were gone. */
const STRANGER_MS = 60_000;
const ASK_PAUSE_MS = 2000;

/** All players of a round build the same world from its number. */
const seedOf = (roundKey: string): number => 7000 + (Number(roundKey.slice(1)) % 100_000);

export class HeroesVisit implements PlayedVisit {
  readonly session: IoWorldSession;
  readonly view = createStore<HeroesView>({
    down: false,
    over: false,
    verdict: null,
    formerUnseen: false,
  });
  private fellAt = 0;
  /** The land when this tab was last here; null once the board has caught up with it. */
  private kept: KeptLand | null;
  /** What this page may report as the round's end; null when it has missed it. */
  private lastLand: HeroesLand | null = null;
  private settling = false;
  /** Device time. */
  private askAgainAt = 0;

  /** `round` gives the latest phase, which may be that of the next round already. */
  constructor(
    profile: ProfileRow,
    private readonly roundKey: string,
    private readonly round: () => MatchPhase,
  ) {
    const { base, light } = HEROES.teams.blue;
    const rules = { color: { base, light }, worldId: HEROES.worldId, seed: seedOf(roundKey) };
    const { match, me } = buildWorldMatch(profile, HEROES.gridSize, rules);
    const mode = heroesMode(() => (this.isPlaying ? round().elapsed : null));
    this.session = new IoWorldSession(match, me, HEROES.channelForKey(roundKey), mode);
    this.kept = readLand(roundKey);
    if (this.kept) this.session.learnLand(this.kept.teams);
    else this.session.fromStart = round().elapsed < OPENING_SECONDS;
    void collectFormerRound(roundKey).then((formerUnseen) => this.show({ formerUnseen }));
  }

  private get isPlaying(): boolean {
    const { roundKey, phase } = this.round();
    return (
      roundKey === this.roundKey &&
      phase === "playing" &&
      !this.view.get().over &&
      this.session.status === "playing"
    );
  }

  step(dt: number): void {
    if (!this.isPlaying) return;
    startFreeSteering(this.session.game);
    stepMatch(this.session.game, dt);
  }

  net(dt: number): void {
    if (!this.isPlaying) return;
    this.session.tick(dt);
    this.followLife();
    if (this.session.attendance.backFor >= CATCH_UP_MS) this.kept = null;
  }

  check(): void {
    this.end(true);
  }

  /** A hidden page is paid too, but it has not seen the end, and must not fix the verdict for everybody. */
  unseen(): void {
    this.end(false);
  }

  private end(seen: boolean): void {
    const { roundKey, phase } = this.round();
    if (phase !== "results" || roundKey !== this.roundKey) return;
    if (!this.view.get().over) {
      this.lastLand = seen ? this.finalLand() : null;
      this.show({ over: true });
      if (seen) this.keepLand();
    }
    if (!this.settling && Date.now() >= this.askAgainAt) void this.settle(roundKey);
  }

  /** Asks again until there is a verdict: its witness may be a moment behind, or the server out of reach. */
  private async settle(roundKey: string): Promise<void> {
    this.settling = true;
    const verdict = await settleHeroes(roundKey, this.lastLand);
    this.show({ verdict });
    if (verdict && !verdict.failed) {
      // Of a round without a winner the player hears in the next one, too: this page may be hidden.
      if (verdict.winner) forgetRound(roundKey);
      return this.keepCoins();
    }
    this.askAgainAt = Date.now() + ASK_PAUSE_MS;
    this.settling = false;
  }

  private finalLand(): HeroesLand | null {
    const { attendance, game, fromStart, knowsLand } = this.session;
    if (this.kept) return this.kept;
    const catchUp = fromStart || knowsLand ? CATCH_UP_MS : STRANGER_MS;
    return attendance.backFor >= catchUp ? measureLand(game) : null;
  }

  /** For a page that is about to be hidden, and maybe loaded anew. */
  keepLand(): void {
    const { game, status } = this.session;
    if (this.kept || status !== "playing") return;
    const isFinal = this.view.get().over;
    const land = isFinal ? this.lastLand : measureLand(game);
    keepLand(land && { ...land, roundKey: this.roundKey, teams: encodeTeamLand(game), isFinal });
  }

  /** By whatever way the player goes. */
  keepCoins(): void {
    keepCoins(this.session.game);
  }

  /** A verdict that is on its way counts all the same. */
  leave(): Promise<void> {
    return this.session.leave();
  }

  private followLife(): void {
    const { eliminated } = this.session.game.elimination;
    if (eliminated !== this.view.get().down) {
      this.show({ down: eliminated });
      this.fellAt = performance.now();
      if (eliminated) playLose();
    } else if (eliminated && performance.now() - this.fellAt > HEROES.playerRespawnSeconds * 1000) {
      this.session.enterNewLife();
      this.show({ down: false });
    }
  }

  private show(news: Partial<HeroesView>): void {
    this.view.set({ ...this.view.get(), ...news });
  }
}
