/** The player's stay in one round: its match, its session, and what each frame means for them. */
import { createStore } from "../../../core/store";
import type { ProfileRow } from "../../../data/types";
import { HEROES, heroesMode } from "../../../online/worlds/heroes";
import type { MatchPhase } from "../../../online/worlds/heroesPhase";
import { IoWorldSession } from "../../../online/worlds/session";
import { playLose } from "../../../shell/audio/effects";
import { stepMatch } from "../../../sim/match";
import { startFreeSteering } from "../../../sim/steering";
import { buildWorldMatch } from "../../world/connect";
import type { PlayedVisit } from "../../world/WorldPage";
import { type HeroesVerdict, measureLand, settleHeroes } from "./settle";

/** What the page shows of a visit. */
interface HeroesView {
  /** The player waits for its next life. */
  down: boolean;
  /** For good, although a slow answer may set the round's clock back a little. */
  over: boolean;
  verdict: HeroesVerdict | null;
}

/** All players of a round build the same world from its number. */
const seedOf = (roundKey: string): number => 7000 + (Number(roundKey.slice(1)) % 100_000);

export class HeroesVisit implements PlayedVisit {
  readonly session: IoWorldSession;
  readonly view = createStore<HeroesView>({ down: false, over: false, verdict: null });
  private fellAt = 0;
  private settling: Promise<void> | null = null;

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
  }

  private get isPlaying(): boolean {
    const { roundKey, phase } = this.round();
    return (
      roundKey === this.roundKey && phase === "playing" && !this.settling && this.session.status === "playing"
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
  }

  /** Only frames lead here: a hidden page, which has not seen the end, must not fix the verdict for everybody. */
  check(): void {
    const { roundKey, phase } = this.round();
    if (this.settling || phase !== "results" || roundKey !== this.roundKey) return;
    const { game } = this.session;
    this.show({ over: true });
    this.settling = settleHeroes(roundKey, measureLand(game), game.coins).then((verdict) =>
      this.show({ verdict }),
    );
  }

  /** Waits for a verdict that is on its way: a place that is given up is not paid. */
  async leave(): Promise<void> {
    await Promise.all([this.session.leave(), this.settling]);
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
