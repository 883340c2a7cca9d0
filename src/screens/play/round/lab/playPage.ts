/**
 * What the play page does with the rounds of a room, without its pictures. Every load of a page in the lab loads this
 * module anew, and with it all that the game remembers in its modules.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import type { ReactElement } from "react";
import { setBackendClient } from "../../../../core/backend";
import { BOX_RUSH } from "../../../../core/worldFields";
import { accountStore } from "../../../../data/player/account";
import type { ProfileRow } from "../../../../data/types";
import type { PlaySearch } from "../../../../shell/routeSearch";
import { steerPlayer } from "../../../../sim/lab/headless";
import { applyRemoteCut } from "../../../../sim/peers/remote";
import type { MatchState } from "../../../../sim/types";
import { type MatchLoop, startMatchLoop } from "../../../matchLoop";
import { beginMatch } from "../../begin";
import { createPlaySteps } from "../../playSteps";
import type { CardActions, CardView, Play } from "../../state";
import { type RoundAddress, roundAddress } from "../address";
import { joinRound } from "../join";
import { roomRound } from "../kind";
import { followNextRound } from "../nextRound";
import type { RoundOutcome } from "../outcome";
import type { RoundCard } from "../RoundCard";

type RoundCardProps = Parameters<typeof RoundCard>[0];

/** Who sits before the page. */
export interface Pilot {
  client: SupabaseClient;
  profile: ProfileRow;
  /** Played seconds after which the player and its computer players fall in a battle. */
  fallsAfter(round: number, uid: string): number;
  /** The page has given itself another address. */
  onAddress(search: PlaySearch): void;
  onCard(address: RoundAddress, outcome: RoundOutcome): void;
}

/** The whole of a box rush would only repeat itself. */
const BOX_RUSH_SECONDS = 30;

const CANVAS = { getContext: () => ({}) } as unknown as HTMLCanvasElement;
const RENDERER = { use3d: true, drawFrame() {} } as unknown as MatchLoop["renderer"];

export class PlayPage {
  view: "loading" | "playing" | "card" | "failed" | "left" = "loading";
  address!: RoundAddress;
  play: Play | null = null;
  private life = new AbortController();

  constructor(
    private readonly pilot: Pilot,
    search: PlaySearch,
  ) {
    BOX_RUSH.roundSeconds = BOX_RUSH_SECONDS;
    setBackendClient(pilot.client);
    const user = { id: pilot.profile.id } as NonNullable<ReturnType<typeof accountStore.get>["user"]>;
    accountStore.set({ session: null, user, profile: pilot.profile, loading: false });
    void this.open(search);
  }

  private async open(search: PlaySearch): Promise<void> {
    this.life.abort();
    const life = new AbortController();
    this.life = life;
    this.view = "loading";
    this.play = null;
    this.address = roundAddress(search)!;
    this.pilot.onAddress(search);
    const ready = await beginMatch(
      (signal) => joinRound(this.address, signal),
      life.signal,
      () => {
        this.view = "failed";
      },
    );
    if (!ready) return;
    if ("goTo" in ready) void this.open(ready.goTo);
    else this.begin(ready);
  }

  private begin(play: Play): void {
    const { life } = this;
    const { match } = play;
    this.play = play;
    this.view = "playing";
    match.entities[0].iq = 0.6;
    const steps = createPlaySteps(play, true, {
      uncover() {},
      countIn() {},
      end: () => play.settle((card) => life.signal.aborted || this.show(card)),
    });
    const stop = startMatchLoop({
      ...steps,
      canvas: CANVAS,
      match,
      renderer: RENDERER,
      step: (dt, steady) => {
        if (match.time > 0) this.fly(match, dt);
        steps.step(dt, steady);
      },
    });
    life.signal.addEventListener("abort", stop);
  }

  private fly(match: MatchState, dt: number): void {
    // A third of a bot's attention: the pilots only have to move.
    steerPlayer(match, dt / 3);
    if (match.boxRush || match.over) return;
    for (const entity of match.entities) {
      if (
        entity.remote ||
        !entity.alive ||
        match.time < this.pilot.fallsAfter(this.address.round, entity.uid)
      )
        continue;
      entity.protect = 0;
      entity.boosts = {};
      applyRemoteCut(match, entity, null);
    }
  }

  /** The card's element carries what it shows. */
  private show(card: CardView): void {
    const actions: CardActions = {
      again() {},
      play: (search) => void this.open(search),
      leave: () => this.leave(),
    };
    const { address, outcome, isHostHere } = (card(actions) as ReactElement<RoundCardProps>).props;
    if (this.view === "card") return;
    this.view = "card";
    this.pilot.onCard(address, outcome);
    const { play, leave: roomGone } = actions;
    const stop = followNextRound(address, isHostHere, { countdown() {}, play, roomGone });
    this.life.signal.addEventListener("abort", stop);
  }

  leave(): void {
    this.view = "left";
    this.life.abort();
    roomRound(this.address).giveUp?.();
  }
}
