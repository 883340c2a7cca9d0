/**
 * What the page of DAZIDA DE does round after round, without its pictures. Each page of the lab loads this module anew,
 * and with it everything that the game keeps in module variables.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import type { ProfileRow } from "../../../../data/types";
import type { HeroesRoundResult } from "../../../../online/worlds/heroesCalls";
import { phaseAt, pollRound, type RoundNews } from "../../../../online/worlds/heroesPhase";
import { isPageHidden, pageHidden } from "../../../../shell/pageHidden";
import { NO_PICTURE, signIn } from "../../../lab/bareParts";
import { startMatchLoop } from "../../../matchLoop";
import { connectWithTries } from "../../../world/connect";
import { type KeptLand, keepLand } from "../memory";
import { HeroesVisit } from "../visit";

const TICK_MS = 250;

interface Player {
  client: SupabaseClient;
  profile: ProfileRow;
  /** What the tab remembers of a round that it has played before. */
  land: KeptLand | null;
  /** Called with each verdict that the player can read. */
  onVerdict(verdict: HeroesRoundResult): void;
}

export class VisitPage {
  visit: HeroesVisit | null = null;
  private news: RoundNews | null = null;
  private round = phaseAt(null, 0);
  /** The last round of which the visit was told that it has paid. */
  private heardOf: string | null = null;
  private life = new AbortController();

  constructor(private readonly player: Player) {
    signIn(player);
    if (player.land) keepLand(player.land);
    pageHidden.subscribe((hidden) => {
      if (!hidden) return this.render();
      this.visit?.keepLand();
      this.visit?.keepCoins();
    });
    pollRound(true, (news) => {
      this.news = news;
      this.render();
    });
    this.tick();
  }

  private tick(): void {
    if (!isPageHidden()) this.render();
    setTimeout(() => this.tick(), TICK_MS);
  }

  private render(): void {
    const { roundKey } = this.round;
    this.round = phaseAt(this.news, Date.now());
    if (this.round.roundKey !== roundKey) this.enter(this.round.roundKey!);
    const { paidRound } = this.round;
    if (this.visit?.session.status !== "playing" || paidRound === this.heardOf) return;
    this.heardOf = paidRound;
    if (paidRound) void this.visit.hearOfPay(paidRound);
  }

  private enter(roundKey: string): void {
    this.life.abort();
    this.life = new AbortController();
    this.heardOf = null;
    const { signal } = this.life;
    const visit = new HeroesVisit(this.player.profile, roundKey, () => this.round);
    const { session } = visit;
    this.visit = visit;
    visit.view.subscribe(({ verdict, former }) => {
      const news = verdict ?? former;
      if (news && !("failed" in news)) this.player.onVerdict(news);
    });
    signal.addEventListener("abort", () => {
      visit.keepCoins();
      visit.close();
      void session.leave();
    });
    session.onStatus = (status) => {
      if (status === "playing") signal.addEventListener("abort", this.play(visit));
    };
    void connectWithTries(
      () => session.connect(),
      signal,
      () => {},
    );
  }

  /** Returns the stop of the match's frames. */
  private play(visit: HeroesVisit): () => void {
    const match = visit.session.game;
    return startMatchLoop({
      ...NO_PICTURE,
      match,
      step(dt) {
        visit.step(dt);
      },
      net: (dt) => visit.net(dt),
      check: () => visit.check(),
      unseen: () => visit.unseen(),
    });
  }
}
