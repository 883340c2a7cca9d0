/**
 * What the play page does with the rounds of a room, without its pictures. Each page of the lab loads this
 * module anew, and with it everything that the game keeps in module variables.
 */
import type { SupabaseClient } from "@supabase/supabase-js";
import type { ReactElement } from "react";
import { BOX_RUSH } from "../../../../core/tuning";
import type { ProfileRow } from "../../../../data/types";
import type { PlaySearch } from "../../../../shell/routeSearch";
import { steerPlayer } from "../../../../sim/lab/headless";
import { applyRemoteCut } from "../../../../sim/peers/remote";
import type { MatchState } from "../../../../sim/types";
import { NO_PICTURE, signIn } from "../../../lab/bareParts";
import { startMatchLoop } from "../../../matchLoop";
import { beginMatch } from "../../begin";
import { createPlaySteps } from "../../playSteps";
import type { CardActions, CardView, Play } from "../../state";
import { type RoundAddress, roundAddress } from "../address";
import { joinRound } from "../join";
import { roomRound } from "../kind";
import { followNextRound } from "../nextRound";
import { settleOpenRounds } from "../openRounds";
import type { RoundOutcome } from "../outcome";
import type { RoundCard } from "../RoundCard";
import { BOX_RUSH_SECONDS } from "./plan";

type RoundCardProps = Parameters<typeof RoundCard>[0];

/** The player in front of the page. */
export interface Pilot {
  client: SupabaseClient;
  profile: ProfileRow;
  /** Played seconds after which the player and its computer players fall in a battle. */
  fallsAfter(round: number, uid: string): number;
  /** Called when the page changes its address. */
  onAddress(search: PlaySearch): void;
  onCard(address: RoundAddress, outcome: RoundOutcome): void;
}

/** What the menu does for a player who left a round or closed its page. */
export function openMenu(pilot: Pilot): void {
  signIn(pilot);
  void settleOpenRounds(pilot.profile.id);
}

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
    signIn(pilot);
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
      (signal) => joinRound(this.address, signal, () => {}),
      life.signal,
      () => {
        this.view = "failed";
      },
    );
    if (!ready) return;
    if ("goTo" in ready) void this.open(ready.goTo);
    else if ("closed" in ready) this.view = "left";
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
      ...NO_PICTURE,
      match,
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
    if (match.boxHunt || match.over) return;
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

  /** Reads what the card shows from the props of its element. */
  private show(card: CardView): void {
    const actions: CardActions = {
      again() {},
      play: (search) => void this.open(search),
      leave: () => this.leave(),
    };
    const { address, outcome } = (card(actions) as ReactElement<RoundCardProps>).props;
    if (this.view === "card") return;
    this.view = "card";
    this.pilot.onCard(address, outcome);
    const { play, leave: roomGone } = actions;
    const stop = followNextRound(address, { countdown() {}, hostAway() {}, play, roomGone });
    this.life.signal.addEventListener("abort", stop);
  }

  leave(): void {
    this.view = "left";
    this.life.abort();
    roomRound(this.address).giveUp?.();
  }
}
