/** The player's stay in one round: the match, its online session and the verdict. */
import { steadyNow } from "../../../core/clock";
import { createStore } from "../../../core/store";
import type { ProfileRow } from "../../../data/types";
import { ARRIVAL_MS, Lookout } from "../../../online/session/lookout";
import { HEROES, heroesMode } from "../../../online/worlds/heroes";
import type { HeroesRoundResult } from "../../../online/worlds/heroesCalls";
import type { MatchPhase } from "../../../online/worlds/heroesPhase";
import { IoWorldSession } from "../../../online/worlds/session";
import { playLose } from "../../../shell/audio/effects";
import { isPageHidden } from "../../../shell/pageHidden";
import { stepMatch } from "../../../sim/match";
import { encodeTeamLand } from "../../../sim/peers/teamLand";
import { startFreeSteering } from "../../../sim/steering";
import { keepCoins } from "../../keepSave";
import { buildWorldMatch } from "../../world/connect";
import type { PlayedVisit } from "../../world/WorldPage";
import { dropEnd, keepEnd, reportEnds, type SeenEnd } from "./ends";
import { forgetLand, type KeptLand, keepLand, readLand } from "./memory";
import { type HeroesVerdict, measureLand, readPaidRound, settleHeroes } from "./settle";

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
/** Milliseconds after which a page may report land although no peer was left to send it the earlier state. */
const STRANGER_MS = 60_000;
/** A page that is loaded only after the end counts as seen if its tab was looked at so many milliseconds ago. */
const RELOAD_MS = 10_000;
const ASK_PAUSE_MS = 2000;
/** No answer comes so late that it sets the round's clock back by more seconds. */
const LATEST_ANSWER = 30;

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
  private readonly userId: string;
  private fellAt = 0;
  private readonly lookout = new Lookout();
  /** The land that this tab stored before a reload; null once the peers have sent the current state. */
  private kept: KeptLand | null;
  /** What this page may report of the round's end; null when nobody looked at it then. */
  private ended: SeenEnd | null = null;
  private settling = false;
  /** Settles with the last call for the verdict. */
  private settled: Promise<void> = Promise.resolve();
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
    this.userId = profile.id;
    const { match, me } = buildWorldMatch(profile, HEROES.gridSize, rules);
    const mode = heroesMode(() => (this.isPlaying ? round().elapsed : null));
    this.session = new IoWorldSession(match, me, HEROES.channelForKey(roundKey), mode);
    this.kept = readLand(roundKey);
    if (this.kept) this.session.learnLand(this.kept.teams);
    else this.session.fromStart = round().elapsed < OPENING_SECONDS;
    void reportEnds(this.userId);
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
    this.lookout.watch();
    this.session.tick(dt);
    this.followLife();
    if (this.session.attendance.backFor >= ARRIVAL_MS) this.kept = null;
  }

  check(): void {
    if (this.noteEnd() && !this.settling && steadyNow() >= this.askAgainAt) this.settled = this.settle();
  }

  /** The server pays whoever stays, also on a hidden page, and the next round tells of it. */
  unseen(): void {
    this.noteEnd();
  }

  /** Returns whether the round is over and the next one hasn't begun. */
  private noteEnd(): boolean {
    const { roundKey, phase, remaining } = this.round();
    if (roundKey !== this.roundKey) return false;
    const { over } = this.view.get();
    if (phase !== "results") {
      if (over && remaining > LATEST_ANSWER) this.resume();
      return false;
    }
    if (!over) {
      this.ended = this.seenEnd();
      if (this.ended) keepEnd(this.ended);
      forgetLand();
      this.show({ over: true });
    }
    return true;
  }

  /** The device's clock was ahead, until the server's next answer. */
  private resume(): void {
    if (this.ended) dropEnd(this.ended);
    this.show({ over: false, verdict: null });
  }

  /** Retried until there is a verdict: the peer that saw the end may be slow, or the server out of reach. */
  private async settle(): Promise<void> {
    this.settling = true;
    const verdict = await settleHeroes(this.roundKey, this.ended);
    this.show({ verdict });
    if (verdict && !verdict.failed) return this.keepCoins();
    this.askAgainAt = steadyNow() + ASK_PAUSE_MS;
    this.settling = false;
  }

  /** Shows what the server has paid for an earlier round, or for this one once more, as others may report later. */
  async hearOfPay(paidRound: string): Promise<void> {
    const news = await readPaidRound(this.userId, paidRound);
    if (news) this.show(paidRound === this.roundKey ? { verdict: news } : { former: news });
  }

  private seenEnd(): SeenEnd | null {
    if (isPageHidden()) return null;
    const now = Date.now();
    const { kept, lookout } = this;
    const { attendance, game, fromStart, knowsLand } = this.session;
    const catchUp = fromStart || knowsLand ? ARRIVAL_MS : STRANGER_MS;
    const wasSeen = lookout.hasWatched
      ? lookout.isLooking(kept ? 0 : catchUp)
      : now - (kept?.at ?? 0) <= RELOAD_MS;
    if (!wasSeen) return null;
    const entry = { id: this.roundKey, userId: this.userId, at: now };
    // What the tab has stored is older than the end.
    if (kept) return { ...entry, bluePercent: kept.bluePercent, redPercent: kept.redPercent, away: true };
    return { ...entry, ...measureLand(game), away: attendance.backFor < catchUp };
  }

  /** Called when the page is hidden, since it may be loaded anew afterwards. */
  keepLand(): void {
    const { game, status } = this.session;
    if (status !== "playing" || this.view.get().over) return;
    const land = this.kept ?? { ...measureLand(game), roundKey: this.roundKey, teams: encodeTeamLand(game) };
    keepLand({ ...land, at: Date.now() });
  }

  /** Called whenever the player leaves, whatever the way. */
  keepCoins(): void {
    keepCoins(this.session.game);
  }

  leave(): Promise<void> {
    return this.session.leave();
  }

  /** What the server hasn't heard of this round is reported from wherever the player goes on. */
  close(): void {
    void this.settled.then(() => reportEnds(this.userId));
  }

  private followLife(): void {
    const { eliminated } = this.session.game.elimination;
    if (eliminated !== this.view.get().down) {
      this.show({ down: eliminated });
      this.fellAt = performance.now();
      if (eliminated) playLose();
    } else if (eliminated && performance.now() - this.fellAt > HEROES.playerRespawnSeconds * 1000) {
      // The match forgets the coins of the old life.
      this.keepCoins();
      this.session.enterNewLife();
      this.show({ down: false });
    }
  }

  private show(news: Partial<HeroesView>): void {
    this.view.set({ ...this.view.get(), ...news });
  }
}
