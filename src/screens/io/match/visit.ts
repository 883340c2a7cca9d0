/** A player's stay in an IO world: life after life, round after round. */
import { probeCount } from "../../../core/frameProbe";
import { newRequestId } from "../../../core/ids";
import { createStore } from "../../../core/store";
import { IO_CONFIG } from "../../../core/tuning";
import { callFor } from "../../../data/player/owed";
import { pushToast } from "../../../data/toasts";
import type { Amounts, ProfileRow } from "../../../data/types";
import { translate } from "../../../i18n/translate";
import { startIoSession } from "../../../online/worlds/lifeCalls";
import { IoWorldSession } from "../../../online/worlds/session";
import { playLose } from "../../../shell/audio/effects";
import { isPageHidden } from "../../../shell/pageHidden";
import { stepMatch } from "../../../sim/match";
import { newMissionState } from "../../../sim/missions";
import { startFreeSteering } from "../../../sim/steering";
import { territoryPercent } from "../../../sim/territory";
import type { MatchState } from "../../../sim/types";
import { keepCoins } from "../../keepSave";
import { buildWorldMatch } from "../../world/connect";
import type { PlayedVisit } from "../../world/WorldPage";
import type { IoMode } from "./modes";
import { holdLife, keepReports, payLife, payOpenLives, SAY_AGAIN_MS } from "./openLives";
import { type AonCampaignOutcome, keepWin, type LifeNotes, noteLife, outcomeText, recordWin } from "./settle";

/** Everybody builds the same world. */
const WORLD_SEED = 2026;
/** Seconds in which an earlier claim may still replace a win. */
const WIN_STANDS_SECONDS = 4;
/** Seconds after a win in which its card still shows news. Later nobody could read them. */
const LAST_NEWS_SECONDS = 6;
/** The old life's card stays for so many frames, to hide the camera's jump to the new place. */
const CARD_LINGERS_FRAMES = 3;

interface IoLife extends Pick<LifeNotes, "id" | "matchId" | "active" | "peak" | "won" | "cells" | "percent"> {
  /** Coins picked up, for each credit those that the server grants. */
  coins: Promise<number>[];
  /** Device time at which it was last stored, in ms. */
  heldAt: number;
  /** Set by whatever ends the life first, so that it is settled only once. */
  over: boolean;
  /** The last call to the server. Beginning, win and end of the life are reported one after the other. */
  calls: Promise<unknown>;
}

/** What a life has brought. */
interface LifeReward extends Amounts {
  /** The server has paid nothing for it. */
  failed: boolean;
}

export interface IoSessionResult
  extends LifeReward,
    Pick<LifeNotes, "percent" | "kos" | "boxes">,
    Pick<MatchState["elimination"], "by" | "ownTrail"> {
  /** The server is being asked for the reward. */
  waiting: boolean;
}

export interface IoWinnerView {
  name: string;
  me: boolean;
  /** Whole seconds until the next round. */
  left: number;
}

/** What the page shows over the match. */
interface IoView {
  /** Result of the fallen life, until the next one begins. */
  result: IoSessionResult | null;
  winner: IoWinnerView | null;
  outcome: AonCampaignOutcome | null;
}

/** Calls the server after the life's earlier calls. Returns null after a failure. */
function tellOf<T>(life: IoLife, call: () => Promise<T>): Promise<T | null> {
  const answer = life.calls.then(call).catch((error) => {
    console.warn("[io] the server could not be asked", error);
    return null;
  });
  life.calls = answer;
  return answer;
}

export function enterIoWorld(profile: ProfileRow, worldId: string, mode: IoMode): IoVisit {
  const { match, me } = buildWorldMatch(profile, IO_CONFIG.gridSize, { worldId, seed: WORLD_SEED });
  match.ioMissions = newMissionState();
  match.allOrNothing = mode.allOrNothing;
  match.classicWin = !mode.allOrNothing;
  return new IoVisit(new IoWorldSession(match, me, mode.channelFor(worldId)), profile.id, worldId, mode);
}

export class IoVisit implements PlayedVisit {
  readonly view = createStore<IoView>({ result: null, winner: null, outcome: null });

  /** Null until the match runs. */
  private life: IoLife | null = null;
  /**
   * Settles when the server has been told of the latest life. On the server a new life ends the ones before it,
   * so they must arrive in their order.
   */
  private begun: Promise<unknown> = Promise.resolve();
  /** Time of the last win that was claimed, on the world's clock. */
  private paidWinAt: number | null = null;
  /** Outcome of a won stage that arrived too late for the card. It is shown in the next round. */
  private lateNews: AonCampaignOutcome | null = null;
  private cardFrames = 0;
  private leaving = false;

  constructor(
    readonly session: IoWorldSession,
    /** The account that plays. */
    private readonly userId: string,
    readonly worldId: string,
    readonly mode: IoMode,
  ) {}

  // ---------------------------------------------------------------- a frame

  step(dt: number): void {
    const { game, player } = this.session;
    startFreeSteering(game);
    stepMatch(game, dt);
    probeCount("#sweep", game.aonSweeps.length);

    this.life ??= this.beginLife();
    const { life } = this;
    if (life.over || !player.alive) return;
    life.active += dt;
    // Stored while the player lives, because a takeover empties its land at the moment of the fall.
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
    else if (elimination.eliminated && this.life && !this.life.over) this.fall(this.life);
    else this.tellLateNews();
    if (this.life && Math.abs(Date.now() - this.life.heldAt) >= SAY_AGAIN_MS) this.hold(this.life);
  }

  /** A hidden page is paid too. It starts each round with the others, or they would meet its old land there. */
  unseen(): void {
    this.check();
  }

  // ---------------------------------------------------------------- lives

  /** For the card's button. */
  startNewLife(): void {
    if (!this.view.get().result || this.cardFrames > 0 || this.leaving) return;
    this.enterNewLife();
    this.cardFrames = CARD_LINGERS_FRAMES;
    // Of an earlier page: the server remembers ten lives, and the player may come to no menu before. It pays nothing for
    // a life of this page whose beginning it hasn't heard of yet.
    void this.begun.then(() => payOpenLives(this.userId));
  }

  /** Settles what is open, and leaves the world. */
  async leave(): Promise<void> {
    this.leaving = true;
    this.claimWin();
    void this.endLife();
    await this.life?.calls;
    await this.session.leave();
  }

  /** Settles what is open. The coins first, at once: the tab may be closed next. */
  close(): void {
    this.keepEarnings();
    void this.endLife();
  }

  /** Starts a life at once. The server is told in the background. */
  private beginLife(): IoLife {
    const id = newRequestId();
    const beganAt = Date.now();
    const tell = () => startIoSession(id, (Date.now() - beganAt) / 1000);
    const figures = { active: 0, peak: 0, won: false, cells: 0, percent: 0 };
    const life: IoLife = {
      ...{ id, matchId: newRequestId(), ...figures },
      ...{ coins: [], heldAt: beganAt, over: false, calls: Promise.resolve() },
    };
    const { begun } = this;
    // No report that waits on the device: sent late, it would end the life that runs by then.
    this.begun = tellOf(life, () => begun.then(() => callFor({ id, userId: this.userId }, tell)));
    return life;
  }

  /** The match forgets the coins of the old life, also those for a rival who fell after the player. */
  private enterNewLife(): void {
    this.keepCoins();
    this.session.enterNewLife();
    this.life = this.beginLife();
  }

  /** Credits the coins collected so far, because the page may be closed next. */
  private keepCoins(): void {
    const credit = keepCoins(this.session.game);
    this.life?.coins.push(credit);
  }

  /** Says that this page lives, so that no other one may collect its running life. */
  private hold(life: IoLife): void {
    if (life.over) return;
    if (holdLife(this.notesOf(life), life.heldAt)) {
      life.heldAt = Date.now();
    } else if (!isPageHidden()) {
      // It was collected while this page slept. What the player does from now on counts for another one.
      void this.endLife();
      this.life = this.beginLife();
    }
  }

  private fall({ percent }: IoLife): void {
    playLose();
    const { game, player } = this.session;
    const { kos, boxes } = player;
    const { by, ownTrail } = game.elimination;
    const settling = { percent, kos, boxes, by, ownTrail, coins: 0, xp: 0, waiting: true, failed: false };
    this.cardFrames = 0;
    this.show({ result: settling });
    void this.endLife().then((reward) => {
      if (this.view.get().result === settling)
        this.show({ result: { ...settling, ...reward, waiting: false } });
    });
  }

  /** Stores the life's figures and credits its coins at once, and settles it after its earlier calls. */
  private async endLife(): Promise<LifeReward | null> {
    const { life } = this;
    if (!life || life.over) return null;
    life.over = true;
    const notes = this.notesOf(life);
    noteLife(notes);
    this.keepCoins();
    const granted = await tellOf(life, () => payLife(notes));
    const coins = (await Promise.all(life.coins)).reduce((sum, credit) => sum + credit, granted?.coins ?? 0);
    return { xp: granted?.xp ?? 0, coins, failed: !granted };
  }

  private notesOf({ id, matchId, active, peak, won, cells, percent }: IoLife): LifeNotes {
    const { game, player } = this.session;
    const { kos, boxes } = player;
    const figures = { matchId, active, peak, won, cells, percent, kos, boxes };
    return { id, userId: this.userId, at: Date.now(), ...figures, eliminated: game.elimination.eliminated };
  }

  // ---------------------------------------------------------------- rounds

  /** Claims the current win if it is the player's, and each win only once. */
  private claimWin(): void {
    const { session, mode, life } = this;
    const { game, me } = session;
    const { winner, at } = game.aon;
    if (!life || winner?.uid !== me.uid || at === this.paidWinAt) return;
    this.paidWinAt = at;
    life.won = true;
    const land = { id: life.id, userId: this.userId, at: Date.now(), world: this.worldId };
    keepWin(mode, land);
    void tellOf(life, () => recordWin(mode, land)).then((outcome) => {
      if (game.aon.at === at && session.sinceWin < LAST_NEWS_SECONDS) this.show({ outcome });
      else this.lateNews = outcome;
    });
  }

  /** Called when the page is hidden: a phone may end it without another word. */
  holdEarnings(): void {
    this.claimWin();
    this.keepCoins();
    if (this.life) this.hold(this.life);
  }

  /** Called when the page closes, so that a win, the collected coins and the running life aren't lost with it. */
  keepEarnings(): void {
    this.claimWin();
    this.keepCoins();
    if (this.life && !this.life.over) keepReports(this.notesOf(this.life));
  }

  private tellLateNews(): void {
    if (!this.lateNews) return;
    pushToast({ text: outcomeText(this.lateNews, translate), icon: "👑", priority: "medium" });
    this.lateNews = null;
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
    this.enterNewLife();
    this.show({ winner: null, result: null, outcome: null });
  }

  private show(news: Partial<IoView>): void {
    this.view.set({ ...this.view.get(), ...news });
  }
}
