/** The player's stay in one round: the match, its online session and the verdict. */
import { createStore } from "../../../core/store";
import type { ProfileRow } from "../../../data/types";
import { HEROES, heroesMode } from "../../../online/worlds/heroes";
import type { HeroesLand, HeroesRoundResult } from "../../../online/worlds/heroesCalls";
import type { MatchPhase } from "../../../online/worlds/heroesPhase";
import { IoWorldSession } from "../../../online/worlds/session";
import { playLose } from "../../../shell/audio/effects";
import { stepMatch } from "../../../sim/match";
import { encodeTeamLand } from "../../../sim/peers/teamLand";
import { startFreeSteering } from "../../../sim/steering";
import { keepCoins } from "../../keepSave";
import { buildWorldMatch } from "../../world/connect";
import type { PlayedVisit } from "../../world/WorldPage";
import { collectFormerRound, collectLatePay, forgetRound, type KeptLand, keepLand, readLand } from "./memory";
import { type HeroesVerdict, measureLand, settleHeroes } from "./settle";

/** What the page shows of a visit. */
interface HeroesView {
  /** The player waits for its next life. */
  down: boolean;
  /** The round has ended. Stays true, although a late answer may set the round's clock back a little. */
  over: boolean;
  verdict: HeroesVerdict | null;
  /** Verdict of an earlier round that the player hasn't seen yet. */
  former: HeroesRoundResult | null;
}

/** A player who joins within so many seconds of a round's start has missed nothing that counts. */
const OPENING_SECONDS = 20;
/** Milliseconds after its return in which a page has received all land again. */
const CATCH_UP_MS = 5000;
/** Milliseconds after which a page may report land although no peer was left to send it the earlier state. */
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
    former: null,
  });
  private fellAt = 0;
  /** The land that this tab stored before a reload; null once the peers have sent the current state. */
  private kept: KeptLand | null;
  /** The final land that this page may report; null when it missed the end. */
  private lastLand: HeroesLand | null = null;
  private settling = false;
  /** Device time before which the server isn't asked for the verdict again. */
  private askAgainAt = 0;

  /** `round` returns the latest phase, which may belong to the next round already. */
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
    void collectFormerRound(roundKey).then((former) => this.show({ former }));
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

  /** A hidden page gets the reward too, but reports no land, because it hasn't seen the end. */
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

  /** Retried until there is a verdict: the peer that saw the end may be slow, or the server out of reach. */
  private async settle(roundKey: string): Promise<void> {
    this.settling = true;
    const verdict = await settleHeroes(roundKey, this.lastLand);
    this.show({ verdict });
    if (verdict && !verdict.failed) {
      // This page may be hidden: a round without a winner stays remembered, and the next round tells of it.
      if (verdict.winner) forgetRound(roundKey);
      return this.keepCoins();
    }
    this.askAgainAt = Date.now() + ASK_PAUSE_MS;
    this.settling = false;
  }

  /** Shows what the server has paid later, for this or an earlier round, because others reported it too. */
  async hearOfPay(paidRound: string): Promise<void> {
    const news = await collectLatePay(paidRound);
    const { verdict } = this.view.get();
    if (!news) return;
    if (paidRound !== this.roundKey || !verdict) return this.show({ former: news });
    this.show({ verdict: { ...news, xp: verdict.xp + news.xp, coins: verdict.coins + news.coins } });
  }

  private finalLand(): HeroesLand | null {
    const { attendance, game, fromStart, knowsLand } = this.session;
    if (this.kept) return this.kept;
    const catchUp = fromStart || knowsLand ? CATCH_UP_MS : STRANGER_MS;
    return attendance.backFor >= catchUp ? measureLand(game) : null;
  }

  /** Called when the page is hidden, since it may be loaded anew afterwards. */
  keepLand(): void {
    const { game, status } = this.session;
    if (this.kept || status !== "playing") return;
    const isFinal = this.view.get().over;
    const land = isFinal ? this.lastLand : measureLand(game);
    keepLand(land && { ...land, roundKey: this.roundKey, teams: encodeTeamLand(game), isFinal });
  }

  /** Called whenever the player leaves, whatever the way. */
  keepCoins(): void {
    keepCoins(this.session.game);
  }

  /** A verdict that is still on its way counts all the same. */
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
