/** What sessions of rooms and of open worlds share: connection, messages, and recovery after losses. */
import { steadyNow } from "../../core/clock";
import { probeBegin, probeEnd } from "../../core/frameProbe";
import { IO_CONFIG } from "../../core/tuning";
import { isPageHidden, pageHidden } from "../../shell/pageHidden";
import { entityByUid, MAX_ENTITIES } from "../../sim/entity";
import { decodeRuns } from "../../sim/peers/codec";
import { hasFreshStamps } from "../../sim/peers/playback";
import {
  applyRemoteCapture,
  applyRemoteCut,
  applyRemoteDeath,
  applyRemoteMoves,
  applyRemoteState,
  applyRemoteTrail,
  departEntity,
  finishWalk,
  joinRemoteEntity,
} from "../../sim/peers/remote";
import { addRemoteBox, takeRemoteBox } from "../../sim/pickups";
import { NEW_LIFE_PROTECTION } from "../../sim/spawn/spawn";
import { SpawnClaims } from "../../sim/spawn/spawnFacade";
import type { MatchEntity, MatchState } from "../../sim/types";
import { randomTag } from "../channel";
import { isNpc } from "../npcs";
import { HIDDEN_JOINED_AT, type PresenceMember, type PresenceRecords } from "../presence";
import { serverClockNow } from "../serverClock";
import {
  type Fields,
  isFields,
  type JoinMessage,
  type MoveEntry,
  netLook,
  type PeerMessage,
  type PlayerIdentity,
  type SnapMessage,
} from "../wire";
import { AnswerQueue } from "./answerQueue";
import { Attendance } from "./attendance";
import { Every } from "./every";
import { Line } from "./line";
import { RecentMap } from "./recentMap";
import { boxMessages, isDriven, newsHooks, snapMessage, takeMoveEntry } from "./reports";

/** "elsewhere": the player is in this match on another page, which goes on. */
export type SessionStatus = "connecting" | "syncing" | "spawning" | "playing" | "offline" | "elsewhere";

/** Least milliseconds between two requests for missing snapshots. */
const ASK_PAUSE_MS = 2000;
/** Milliseconds for which a reconnected client receives what it missed before it sends its own snapshots. */
const CATCH_UP_MS = 1000;
/** Milliseconds until the player is told of a broken connection. */
const CUT_OFF_MS = 2000;
/**
 * Milliseconds after its start of play or its return in which a page gives way to an older page of the same player.
 * Later it stays: a page that wakes after a long sleep may still tell its old time.
 */
const GIVE_WAY_MS = 3000;
/** Milliseconds by which a hidden page counts as the later one: its player looks at another. */
const HIDDEN_LAG_MS = 3_600_000;
/** Milliseconds to wait for a message of the player's other page, when presence shows one. */
const TWIN_ANSWER_MS = 2500;
/** Coins and boxes on the ground; no honest match comes near. */
const MAX_PICKUPS = 512;

/** The random fraction tells two pages apart that open in the same millisecond. */
const distinctNow = (): number => serverClockNow() + Math.random();

/** `Extra` are the messages that only one protocol has. */
export abstract class PeerSession<Extra extends { t: string }> {
  status: SessionStatus = "connecting";
  onStatus: (status: SessionStatus) => void = () => {};

  /** For how long this client has followed the match without a gap. */
  readonly attendance = new Attendance();
  protected readonly line: Line;
  /** Players whose "join" or "snap" has arrived since this client last connected. */
  protected readonly synced = new Set<string>();
  private readonly answers = new AnswerQueue<PeerMessage>((message) => this.send(message));
  private readonly byUid = new RecentMap<MatchEntity>(256);
  /**
   * Boxes known as taken. A peer that missed that may announce one of them again, and gets the stored message
   * in reply; null where the reply is left to the client that took the box.
   */
  private readonly takenBoxes = new RecentMap<PeerMessage | Extra | null>(1024);
  /** Uids from messages whose entity is missing or outdated here, until snapshots are requested. */
  private readonly strangers = new RecentMap<true>(256);
  private askedAt = -Infinity;
  /** The counts last sent for each entity. */
  private toldCounts = new WeakMap<MatchEntity, string>();
  private readonly healthTimer = new Every(IO_CONFIG.healthCheckInterval);
  private readonly movesTimer = new Every(IO_CONFIG.sendInterval);
  /** Keeps a second call of `connect` from placing the player again. */
  private readonly spawns = new SpawnClaims();
  private stopWatchingPage: (() => void) | undefined;
  private hidden = isPageHidden();
  private joinedAt = distinctNow();
  /** Server time since which this page counts as being in the match. The page with the earliest goes on. */
  private hereSince = 0;
  /** Server time at which this page placed the player; infinite before. */
  private placedAt = Infinity;
  private readonly page = randomTag();
  /**
   * Presence shows another page of this player, which may have been closed without leaving. Strangers can't cause it:
   * the server lets an account publish under its own key only.
   */
  private hasTwin = false;

  protected constructor(
    readonly game: MatchState,
    readonly me: PlayerIdentity,
    channelName: string,
    private readonly broadcastEvent: string,
  ) {
    this.player.uid = me.uid;
    game.wallClock = () => serverClockNow() / 1000;
    // Ids start at the server's time: peers remember boxes taken in an earlier visit or before a reload.
    game.ioBoxCounter = Math.floor(serverClockNow());
    game.io = newsHooks((message) => {
      if (message.t === "took") return this.sendTaking(message.nid, message);
      // Until the player has been placed, nobody can collide with it.
      if (message.t !== "cut" || this.status === "playing") this.send(message);
    });
    this.line = new Line({
      name: channelName,
      key: me.uid,
      record: () => this.presenceRecord(),
      events: {
        [broadcastEvent]: (payload) => {
          probeBegin("netRx");
          this.receive(payload);
          probeEnd("netRx");
        },
      },
      onPresence: (records, own) => {
        this.line.noteLife();
        this.hasTwin = (own as Partial<PresenceMember>[]).some(({ page }) => page !== this.page);
        this.onPresence(records);
      },
      onLeave: (uid) => this.onPresenceLeave(uid),
      onRejoin: () => this.onRejoin(),
    });
  }

  get player(): MatchEntity {
    return this.game.entities[0];
  }

  /** The connection has been down for long enough that the player should know. */
  get isCutOff(): boolean {
    return !this.hasLeft && !this.line.isUp && this.line.isSilentFor(CUT_OFF_MS);
  }

  // ---------------------------------------------------------------- what each protocol decides

  protected abstract onPresence(records: PresenceRecords): void;
  /** Gathers the peers' state, before the player gets a place. */
  protected abstract sync(): Promise<void>;
  /** Places the entities that this client controls. */
  protected abstract spawn(): void;
  /** Whether the match was running before this client joined. */
  protected abstract get isLate(): boolean;
  /** Whether a silent channel means a broken connection. */
  protected abstract expectsTalk(): boolean;
  /** Checks a message and applies it. */
  protected abstract read(message: Fields): void;
  /** Whether a peer that asks for snapshots gets one of this entity. */
  protected abstract isSnapped(entity: MatchEntity, asker: string): boolean;
  /** Whether this client sends its boxes to a peer that has missed messages. */
  protected tellsBoxes(_asker: string): boolean {
    return this.game.ioShepherd;
  }

  // ---------------------------------------------------------------- life

  /** Resolves when the session plays or was left. Rejects when the channel can't be joined: then retry. */
  async connect(): Promise<void> {
    if (this.hasLeft) return;
    this.setStatus("connecting");
    this.startHere();
    this.stopWatchingPage ??= pageHidden.subscribe((hidden) => this.onPageHidden(hidden));
    await this.line.open();
    if (this.hasLeft) return;
    this.setStatus("syncing");
    await this.sync();
    if (this.hasTwin) await new Promise((done) => setTimeout(done, TWIN_ANSWER_MS));
    if (this.hasLeft) return;
    if (this.spawns.claim(`self:${this.me.uid}`)) this.spawn();
    this.placedAt = serverClockNow();
    this.attendance.begin(this.isLate);
    this.setStatus("playing");
  }

  /** No other call may follow. */
  async leave(): Promise<void> {
    if (this.hasLeft) return;
    this.tellLeft();
    await this.end("offline");
  }

  /** Takes the entities that this client controls out of the peers' matches. */
  protected tellLeft(): void {
    this.send({ t: "leave", uid: this.me.uid });
  }

  private end(status: "offline" | "elsewhere"): Promise<void> {
    this.answers.stop();
    this.stopWatchingPage?.();
    this.setStatus(status);
    return this.line.close();
  }

  protected get hasLeft(): boolean {
    return this.status === "offline" || this.status === "elsewhere";
  }

  protected setStatus(status: SessionStatus): void {
    this.status = status;
    this.onStatus(status);
  }

  /** A hidden page runs no steps. It counts as the last to join, so that it isn't elected leader. */
  protected presenceRecord(): PresenceMember {
    const { me, page, hidden, joinedAt } = this;
    return { uid: me.uid, joinedAt: hidden ? HIDDEN_JOINED_AT : joinedAt, page };
  }

  onPageHidden(hidden: boolean): void {
    this.hidden = hidden;
    this.joinedAt = distinctNow();
    this.line.publish();
    if (hidden || this.status === "connecting") return;
    // The page may have been frozen, and the player may have continued on another one.
    this.startHere();
    this.tellHere();
    this.line.check(this.expectsTalk());
  }

  private startHere(): void {
    this.hereSince = distinctNow() + (this.hidden ? HIDDEN_LAG_MS : 0);
  }

  private tellHere(): void {
    this.answers.add("here", () => this.hereMessage());
  }

  private *hereMessage(): Generator<PeerMessage> {
    yield { t: "here", uid: this.me.uid, since: this.hereSince };
  }

  /** Another page of this player is in the match. Only one goes on, so that peers see a single life. */
  private meetTwin(since: number): void {
    if (since > this.hereSince) return this.tellHere();
    const now = serverClockNow();
    const isNew = now - this.placedAt < GIVE_WAY_MS;
    if (!isNew && now - this.hereSince >= GIVE_WAY_MS) return;
    // Peers have put the life that began here in place of the other page's, and must ask for that one again.
    if (isNew && this.status === "playing") this.tellLeft();
    void this.end("elsewhere");
  }

  /** Called after a reconnect. Peers took this client for gone, and it has missed their messages. */
  protected onRejoin(): void {
    this.startHere();
    this.answers.hold(CATCH_UP_MS);
    this.toldCounts = new WeakMap();
    this.synced.clear();
    this.askForSnapshots();
    this.replayBoxes(this.me.uid);
  }

  protected onPresenceLeave(uid: string): void {
    const entity = this.findRemote(uid);
    if (entity) this.lose(entity);
  }

  /** A peer's entity vanished without a "leave" message. It may come back. */
  protected lose(entity: MatchEntity): void {
    this.depart(entity);
  }

  /** A peer's entity is gone, with or without a word. */
  protected depart(entity: MatchEntity): void {
    departEntity(this.game, entity);
  }

  /** The part of a frame that both protocols have. */
  protected keepInStep(dt: number): void {
    if (this.line.isUp) this.attendance.watch();
    if (this.healthTimer.passes(dt)) {
      probeBegin("n.health");
      this.line.check(this.expectsTalk());
      probeEnd("n.health");
    }
    if (this.movesTimer.passes(dt)) {
      probeBegin("n.moves");
      this.sendMoves();
      probeEnd("n.moves");
    }
    const { entities, time } = this.game;
    for (const entity of entities) {
      if (entity.remote && entity.alive && time - entity.lastSeen > IO_CONFIG.staleSeconds) this.lose(entity);
    }
    if (this.strangers.size > 0 && steadyNow() - this.askedAt >= ASK_PAUSE_MS) this.askForSnapshots();
  }

  /** The present entity of this uid. */
  protected findByUid(uid: string | null): MatchEntity | null {
    if (uid === null) return null;
    const known = this.byUid.get(uid);
    if (known && !known.departed && this.game.entities[known.id] === known) return known;
    const entity = entityByUid(this.game, uid);
    if (entity) this.byUid.set(uid, entity);
    return entity;
  }

  protected findRemote(uid: string): MatchEntity | null {
    const entity = this.findByUid(uid);
    return entity?.remote ? entity : null;
  }

  // ---------------------------------------------------------------- sending

  send(message: PeerMessage | Extra): void {
    this.line.send(this.broadcastEvent, message);
  }

  /** Announces who took a box, and again whenever a peer announces that box as still there. */
  protected sendTaking(nid: string, message: PeerMessage | Extra): void {
    this.takenBoxes.set(nid, message);
    this.send(message);
  }

  /** Announces a life that begins at the entity's home. */
  announce(entity: MatchEntity, boxes?: number): void {
    // The player's name goes as the page gave it; the entity's may be the word for "you".
    const look = entity.isPlayer ? this.me.look : netLook(entity);
    this.send({ t: "join", uid: entity.uid, look, home: entity.home, boxes });
  }

  protected askForSnapshots(): void {
    this.askedAt = steadyNow();
    this.strangers.clear();
    this.send({ t: "snapreq", uid: this.me.uid });
  }

  /** This client's copy of the entity is wrong or missing: a snapshot will be requested. */
  protected wantSnapshot(uid: string): void {
    this.strangers.set(uid, true);
  }

  private sendMoves(): void {
    const entries: MoveEntry[] = [];
    for (const entity of this.game.entities) {
      if (isDriven(entity) && this.hasNews(entity)) entries.push(this.moveEntry(entity));
    }
    if (entries.length > 0) this.send({ t: "moves", entries });
  }

  /**
   * Whether an entry is due for the entity, whose counts then pass for sent. Changed counts are sent without a
   * step too, and once after a fall, so that all final boards agree.
   */
  protected hasNews(entity: MatchEntity): boolean {
    const counts = `${entity.alive} ${entity.kos} ${entity.boxes}`;
    const changed = this.toldCounts.get(entity) !== counts;
    this.toldCounts.set(entity, counts);
    return changed || (entity.alive && (entity.isPlayer || entity.visited.length > 0));
  }

  protected moveEntry(entity: MatchEntity): MoveEntry {
    return takeMoveEntry(this.game, entity);
  }

  /** Box messages go to all peers, so one replay serves everybody who misses some. */
  private replayBoxes(asker: string): void {
    if (this.tellsBoxes(asker)) this.answers.add("boxes", () => boxMessages(this.game));
  }

  private *snapshots(to: string): Generator<PeerMessage> {
    for (const entity of this.game.entities) {
      if (!this.isSnapped(entity, to)) continue;
      const snap = snapMessage(this.game, entity, to);
      if (this.attendance.isAway) snap.idle = true;
      if (entity.isPlayer) snap.look = this.me.look;
      // Until the player is placed, it owns land only from building the match, maybe another player's.
      if (this.status !== "playing") snap.owned = [];
      yield snap;
    }
  }

  // ---------------------------------------------------------------- receiving

  /** Takes a broadcast as it arrives. */
  receive(payload: unknown): void {
    this.line.noteLife();
    if (isFields(payload)) this.read(payload);
    // A hidden page draws nobody whom the news could be waiting for.
    if (this.hidden) for (const entity of this.game.entities) finishWalk(this.game, entity);
  }

  protected apply(message: PeerMessage): void {
    const { game } = this;
    switch (message.t) {
      case "moves":
        for (const entry of message.entries) this.applyMove(entry, this.findByUid(entry.uid));
        return;
      case "join":
        return this.applyJoin(message);
      case "snap":
        return this.applySnap(message);
      case "here":
        if (message.uid === this.me.uid && this.hasTwin) this.meetTwin(message.since);
        return;
      case "snapreq":
        if (message.uid === this.me.uid) this.tellHere();
        this.answers.add(message.uid, () => this.snapshots(message.uid));
        return this.replayBoxes(message.uid);
      case "cut": {
        const victim = this.findByUid(message.victim);
        if (victim && this.believesCut(victim, message.by))
          applyRemoteCut(game, victim, message.by, message.at, message.time);
        return;
      }
      case "box": {
        const taking = this.takenBoxes.get(message.nid);
        if (taking) this.send(taking);
        if (taking !== undefined || game.pickups.length >= MAX_PICKUPS) return;
        return addRemoteBox(game, message.nid, message.x, message.y, message.k);
      }
      case "took":
        return this.takeBox(message.nid);
    }

    const entity = this.findRemote(message.uid);
    if (message.t === "leave") this.strangers.delete(message.uid);
    if (!entity) return;
    switch (message.t) {
      case "leave":
        return this.depart(entity);
      case "line":
        return applyRemoteTrail(game, entity, message.cells);
      case "cap":
        return this.applyCapture(entity, message.runs, message.time);
      case "dead":
        return this.applyDeath(entity, message.by);
      default:
        message satisfies never;
    }
  }

  protected applyMove(entry: MoveEntry, entity: MatchEntity | null): void {
    if (entity && !entity.remote) return;
    if (entry.p && !entity?.alive) this.wantSnapshot(entry.uid);
    if (!entity) return;
    // The news of its fall was lost.
    if (!entry.p) applyRemoteDeath(this.game, entity, null);
    entity.kos = entry.kos;
    entity.boxes = entry.boxes;
    applyRemoteMoves(this.game, entity, entry.cells, entry.dir, entry.speed, entry.p, entry.times);
  }

  private applyJoin(message: JoinMessage): void {
    const before = this.findByUid(message.uid);
    if (before && !before.remote) return;
    if (before) departEntity(this.game, before);
    const entity = joinRemoteEntity(this.game, message.uid, message.look, message.home);
    entity.protect = NEW_LIFE_PROTECTION;
    this.onArrival(entity, message);
  }

  private applySnap(message: SnapMessage): void {
    const { game } = this;
    const before = this.findByUid(message.uid);
    if (message.to !== this.me.uid || (before && !before.remote) || !this.believesSnap(message)) return;
    if (before && !before.alive && message.alive) departEntity(game, before);
    const entity = joinRemoteEntity(game, message.uid, message.look, message.home);
    const { lastSeen } = entity;
    this.restore(entity, message);
    // An answer doesn't prove that somebody plays: hidden pages answer too.
    entity.lastSeen = lastSeen;
    entity.kos = message.kos;
    entity.boxes = message.boxes;
    if (!message.alive) applyRemoteDeath(game, entity, null);
    this.onArrival(entity, message);
  }

  /** Gives the entity the land, trail and cell of its snapshot. */
  protected restore(entity: MatchEntity, { owned, trail, at }: SnapMessage): void {
    applyRemoteState(this.game, entity, decodeRuns(owned), trail, at);
  }

  /** Called when a peer's entity has begun a life or was restored from a snapshot. */
  protected onArrival({ uid }: MatchEntity, _news: JoinMessage | SnapMessage): void {
    this.strangers.delete(uid);
    if (!isNpc(uid) && this.synced.size < MAX_ENTITIES) this.synced.add(uid);
  }

  protected applyCapture(entity: MatchEntity, runs: number[], time?: number): void {
    applyRemoteCapture(this.game, entity, decodeRuns(runs), time);
  }

  protected applyDeath(victim: MatchEntity, killerUid: string | null): void {
    applyRemoteDeath(this.game, victim, killerUid);
  }

  protected believesSnap(_message: SnapMessage): boolean {
    return true;
  }

  /** Nobody falls to a rival who isn't drawn on this screen, such as one whose line has just come back. */
  protected believesCut(_victim: MatchEntity, cutterUid: string): boolean {
    const cutter = this.findByUid(cutterUid);
    return cutter !== null && hasFreshStamps(cutter, this.game.time);
  }

  protected takeBox(nid: string, reply: PeerMessage | Extra | null = null): void {
    if (!this.takenBoxes.has(nid)) this.takenBoxes.set(nid, reply);
    takeRemoteBox(this.game, nid);
  }
}
