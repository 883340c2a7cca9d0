/** A player's stay in an IO world: life after life, round after round. */
import { probeCount } from "../../../core/frameProbe";
import { createStore } from "../../../core/store";
import { IO_CONFIG } from "../../../core/tuning";
import type { Amounts, ProfileRow } from "../../../data/types";
import { startIoSession } from "../../../online/worlds/lifeCalls";
import { IoWorldSession } from "../../../online/worlds/session";
import { playLose } from "../../../shell/audio/effects";
import { stepMatch } from "../../../sim/match";
import { newMissionState } from "../../../sim/missions";
import { startFreeSteering } from "../../../sim/steering";
import { territoryPercent } from "../../../sim/territory";
import type { MatchState } from "../../../sim/types";
import { keepCoins } from "../../keepSave";
import { buildWorldMatch } from "../../world/connect";
import type { PlayedVisit } from "../../world/WorldPage";
import type { IoMode } from "./modes";
import { type AonCampaignOutcome, keepWin, type LifeNotes, recordWin, settleLife } from "./settle";

/** Everybody builds the same world. */
const WORLD_SEED = 2026;
/** Seconds in which an earlier claim may still replace a win. */
const WIN_STANDS_SECONDS = 4;
/** The card hides the camera's jump to the new place. */
const CARD_LINGERS_FRAMES = 3;

interface IoLife extends Pick<LifeNotes, "active" | "peak" | "won" | "cells" | "percent"> {
  /** The server's; null until it has opened the life, and when it could not. */
  id: string | null;
}

export interface IoSessionResult extends Amounts, Pick<LifeNotes, "percent" | "kos" | "boxes"> {
  by: MatchState["elimination"]["by"];
  /** The server is being asked: for the reward, or for the next life. */
  waiting: "reward" | "life" | null;
  /** What was asked last got no answer. */
  failed: boolean;
}

export interface IoWinnerView {
  name: string;
  me: boolean;
  /** Whole seconds until the next round. */
  left: number;
}

/** What the page shows over the match. */
export interface IoView {
  /** Of the life that has fallen, until the next one begins. */
  result: IoSessionResult | null;
  winner: IoWinnerView | null;
  outcome: AonCampaignOutcome | null;
}

const newLife = (id: string | null): IoLife => ({ id, active: 0, peak: 0, won: false, cells: 0, percent: 0 });

export function enterIoWorld(profile: ProfileRow, worldId: string, mode: IoMode): IoVisit {
  const { match, me } = buildWorldMatch(profile, IO_CONFIG.gridSize, { worldId, seed: WORLD_SEED });
  match.ioMissions = newMissionState();
  match.allOrNothing = mode.allOrNothing;
  match.classicWin = !mode.allOrNothing;
  return new IoVisit(new IoWorldSession(match, me, mode.channelFor(worldId)), worldId, mode);
}

export class IoVisit implements PlayedVisit {
  readonly view = createStore<IoView>({ result: null, winner: null, outcome: null });

  /** Null once it has ended: whatever ends it first settles it. */
  private life: IoLife | null = null;
  /** The server wants a win, the end of its life and the next life one after the other. */
  private calls: Promise<unknown> = Promise.resolve();
  private paidWinAt: number | null = null;
  private cardFrames = 0;
  private leaving = false;

  constructor(
    readonly session: IoWorldSession,
    readonly worldId: string,
    readonly mode: IoMode,
  ) {}

  /** Opens the first life, once for all tries of the connection. */
  async beforeConnect(): Promise<void> {
    this.life ??= newLife((await startIoSession()).sessionId);
  }

  // ---------------------------------------------------------------- a frame

  step(dt: number): void {
    const { game, player } = this.session;
    startFreeSteering(game);
    stepMatch(game, dt);
    probeCount("#sweep", game.aonSweeps.length);

    const { life } = this;
    if (!life || !player.alive) return;
    life.active += dt;
    // Noted while it lives: a takeover empties the player's land in the moment of its fall.
    life.cells = player.cells;
    life.percent = territoryPercent(game, player);
    life.peak = Math.max(life.peak, life.percent);
  }

  net(dt: number): void {
    this.session.tick(dt);
  }

  check(): void {
    if (this.leaving) return;
    if (this.cardFrames > 0 && --this.cardFrames === 0) this.show({ result: null });
    const { aon, elimination } = this.session.game;
    if (this.session.isRoundOver) this.restartRound();
    else if (aon.winner) this.countDown(aon.winner);
    else if (elimination.eliminated && this.life) this.fall();
  }

  /** A hidden page is paid, and begins the next round with the others: its old land would be in their way. */
  unseen(): void {
    this.check();
  }

  // ---------------------------------------------------------------- lives

  /** For the card's button. Where the server opens no life, the card stays and says so. */
  async startNewLife(): Promise<void> {
    const { result } = this.view.get();
    if (!result || result.waiting) return;
    const asking: IoSessionResult = { ...result, waiting: "life", failed: false };
    this.show({ result: asking });
    const id = await this.openLife();
    // A new round may have brought the player back meanwhile.
    if (this.view.get().result !== asking || this.leaving) return;
    if (id === null) return this.show({ result: { ...result, failed: true } });
    this.life = newLife(id);
    this.session.enterNewLife();
    this.cardFrames = CARD_LINGERS_FRAMES;
  }

  /** Settles what is open, and leaves the world. */
  async leave(): Promise<void> {
    this.leaving = true;
    this.claimWin();
    void this.endLife();
    await this.calls;
    await this.session.leave();
  }

  /** Settles what is open. The coins first, at once: the tab may be closed next. */
  close(): void {
    this.keepEarnings();
    void this.endLife();
  }

  private fall(): void {
    playLose();
    const { game, player } = this.session;
    const { kos, boxes } = player;
    const figures = { percent: this.life!.percent, kos, boxes, by: game.elimination.by, coins: 0, xp: 0 };
    const settling: IoSessionResult = { ...figures, waiting: "reward", failed: false };
    this.cardFrames = 0;
    this.show({ result: settling });
    void this.endLife().then((reward) => {
      if (this.view.get().result !== settling) return;
      this.show({ result: { ...figures, ...reward, waiting: null, failed: !reward } });
    });
  }

  /** Notes the life's figures at once, and settles it in its turn. Null when nothing was paid. */
  private async endLife(): Promise<Amounts | null> {
    const { life } = this;
    if (!life) return null;
    this.life = null;
    const { game, player } = this.session;
    const { kos, boxes } = player;
    const notes = { ...life, kos, boxes, coins: game.coins, eliminated: game.elimination.eliminated };
    return this.inTurn(async () => (life.id === null ? null : settleLife(life.id, notes)));
  }

  private openLife(): Promise<string | null> {
    return this.inTurn(async () => (await startIoSession()).sessionId);
  }

  /** Calls the server when all earlier calls have ended. Null for a failure. */
  private inTurn<T>(call: () => Promise<T>): Promise<T | null> {
    const answer = this.calls.then(call).catch((error) => {
      console.warn("[io] the server could not be asked", error);
      return null;
    });
    this.calls = answer;
    return answer;
  }

  // ---------------------------------------------------------------- rounds

  /** Pays the player's win if it stands now, and each win once. */
  private claimWin(): void {
    const { game, me } = this.session;
    const { winner, at } = game.aon;
    if (winner?.uid !== me.uid || at === this.paidWinAt) return;
    this.paidWinAt = at;
    if (this.life) this.life.won = true;
    keepWin(this.mode, this.worldId);
    void this.inTurn(() => recordWin(this.mode, this.worldId)).then((outcome) => {
      if (game.aon.at === at) this.show({ outcome });
    });
  }

  /** For a page that goes: what the player has won and picked up would be lost with it. */
  keepEarnings(): void {
    this.claimWin();
    if (this.life) keepCoins(this.session.game);
  }

  private countDown({ uid, name }: { uid: string; name: string }): void {
    const { sinceWin } = this.session;
    if (sinceWin >= WIN_STANDS_SECONDS) this.claimWin();
    const left = Math.ceil(this.mode.rules.resultSeconds - sinceWin);
    const me = uid === this.session.me.uid;
    const shown = this.view.get().winner;
    if (shown?.left !== left || shown.name !== name || shown.me !== me)
      this.show({ winner: { name, me, left } });
  }

  /** All in one frame: a player without land on the new board would fall in the next one. */
  private restartRound(): void {
    this.claimWin();
    void this.endLife();
    this.session.aonRestart();
    this.session.enterNewLife();
    const life = newLife(null);
    this.life = life;
    void this.inTurn(async () => {
      life.id = (await startIoSession()).sessionId;
    });
    this.show({ winner: null, result: null, outcome: null });
  }

  private show(news: Partial<IoView>): void {
    this.view.set({ ...this.view.get(), ...news });
  }
}
