/** What a room's round and an open world share: the line, the news in both directions, and the ways back into step. */
import { probeBegin, probeEnd } from "../../core/frameProbe";
import { IO_CONFIG } from "../../core/tuning";
import { pageHidden } from "../../shell/pageHidden";
import { entityByUid, MAX_ENTITIES } from "../../sim/entity";
import { decodeRuns } from "../../sim/peers/codec";
import {
  applyRemoteCapture,
  applyRemoteCut,
  applyRemoteDeath,
  applyRemoteMoves,
  applyRemoteState,
  applyRemoteTrail,
  departEntity,
  joinRemoteEntity,
} from "../../sim/peers/remote";
import { addRemoteBox, takeRemoteBox } from "../../sim/pickups";
import { NEW_LIFE_PROTECTION } from "../../sim/spawn/spawn";
import { SpawnClaims } from "../../sim/spawn/spawnFacade";
import type { MatchEntity, MatchState } from "../../sim/types";
import { isNpc } from "../npcs";
import type { PresenceRecords } from "../presence";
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

export type SessionStatus = "connecting" | "syncing" | "spawning" | "playing" | "offline";

/** Least milliseconds between two requests for the snapshots of strangers. */
const ASK_PAUSE_MS = 2000;
/** Milliseconds in which a client that is back hears what it missed, before it tells its own state. */
const CATCH_UP_MS = 1000;
/** Milliseconds of a broken line that pass without a word to the player. */
const CUT_OFF_MS = 2000;
/** Coins and boxes on the ground; no honest match comes near. */
const MAX_PICKUPS = 512;

/** `Extra` are the messages that only one protocol has. */
export abstract class PeerSession<Extra extends { t: string }> {
  status: SessionStatus = "connecting";
  onStatus: (status: SessionStatus) => void = () => {};

  /** What this client may conclude from what it has seen. */
  readonly attendance = new Attendance();
  protected readonly line: Line;
  /** Whose "join" or "snap" has come since everybody was last asked. */
  protected readonly synced = new Set<string>();
  private readonly answers = new AnswerQueue<PeerMessage>((message) => this.send(message));
  private readonly byUid = new RecentMap<MatchEntity>(256);
  /**
   * A replay of the boxes can cross the news that one was taken, and a peer can miss that news. With each box stands
   * what this client has told of it, if it was taken here.
   */
  private readonly takenBoxes = new RecentMap<PeerMessage | Extra | null>(1024);
  /** Whom this client hears of without having them right. */
  private readonly strangers = new RecentMap<true>(256);
  private askedAt = -Infinity;
  /** The counts that were last sent of each entity. */
  private toldCounts = new WeakMap<MatchEntity, string>();
  private readonly healthTimer = new Every(IO_CONFIG.healthCheckInterval);
  private readonly movesTimer = new Every(IO_CONFIG.sendInterval);
  private readonly spawns = new SpawnClaims();
  private stopWatchingPage: (() => void) | undefined;

  protected constructor(
    readonly game: MatchState,
    readonly me: PlayerIdentity,
    channelName: string,
    private readonly broadcastEvent: string,
  ) {
    this.player.uid = me.uid;
    game.wallClock = () => serverClockNow() / 1000;
    // Peers remember the ids of taken boxes, those of an earlier visit or of the page before a reload too.
    game.ioBoxCounter = Math.floor(serverClockNow());
    game.io = newsHooks((message) => {
      if (message.t === "took") return this.sendTaking(message.nid, message);
      // A player who has no place yet stands in nobody's way.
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
      onPresence: (records) => {
        this.line.noteLife();
        this.onPresence(records);
      },
      onLeave: (uid) => this.onPresenceLeave(uid),
      onRejoin: () => this.onRejoin(),
    });
  }

  get player(): MatchEntity {
    return this.game.entities[0];
  }

  /** The line has been down for long enough that the player should know. */
  get isCutOff(): boolean {
    return !this.hasLeft && !this.line.isUp && this.line.isSilentFor(CUT_OFF_MS);
  }

  // ---------------------------------------------------------------- what each protocol decides

  protected abstract presenceRecord(): object;
  protected abstract onPresence(records: PresenceRecords): void;
  /** Gathers the peers' state, before the player gets a place. */
  protected abstract sync(): Promise<void>;
  /** Places whom this client drives. */
  protected abstract spawn(): void;
  /** Whether the others have played before this client came. */
  protected abstract get isLate(): boolean;
  /** Whether silence means a broken line. */
  protected abstract expectsTalk(): boolean;
  /** Checks a message and applies it. */
  protected abstract read(message: Fields): void;
  /** Whether peers who ask get a snapshot of the entity. */
  protected abstract isSnapped(entity: MatchEntity): boolean;
  /** Whether it is for this client to tell the boxes when somebody has missed news. */
  protected tellsBoxes(_asker: string): boolean {
    return this.game.ioShepherd;
  }

  // ---------------------------------------------------------------- life

  /** Ends when the session plays or was left. Fails when the channel can't be joined, and may then be tried again. */
  async connect(): Promise<void> {
    if (this.hasLeft) return;
    this.setStatus("connecting");
    this.stopWatchingPage ??= pageHidden.subscribe((hidden) => this.onPageHidden(hidden));
    await this.line.open();
    if (this.hasLeft) return;
    this.setStatus("syncing");
    await this.sync();
    if (this.hasLeft) return;
    if (this.spawns.claim(`self:${this.me.uid}`)) this.spawn();
    this.attendance.begin(this.isLate);
    this.setStatus("playing");
  }

  /** The last call. */
  async leave(): Promise<void> {
    if (this.hasLeft) return;
    this.send({ t: "leave", uid: this.me.uid });
    this.answers.stop();
    this.stopWatchingPage?.();
    this.setStatus("offline");
    await this.line.close();
  }

  protected get hasLeft(): boolean {
    return this.status === "offline";
  }

  protected setStatus(status: SessionStatus): void {
    this.status = status;
    this.onStatus(status);
  }

  protected onPageHidden(hidden: boolean): void {
    if (!hidden && this.status !== "connecting") this.line.check(this.expectsTalk());
  }

  /** The line is back. Peers took this client for gone, and it has missed their news. */
  protected onRejoin(): void {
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

  /** A peer's entity is gone without a word. It may come back. */
  protected lose(entity: MatchEntity): void {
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
    if (this.strangers.size > 0 && Date.now() - this.askedAt >= ASK_PAUSE_MS) this.askForSnapshots();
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

  /** Tells who has taken a box, and again whenever a peer believes that it still lies there. */
  protected sendTaking(nid: string, message: PeerMessage | Extra): void {
    this.takenBoxes.set(nid, message);
    this.send(message);
  }

  /** Tells the peers of a life that begins at the entity's home. */
  announce(entity: MatchEntity, boxes?: number): void {
    // The player's name goes as the page gave it; the entity's may be the word for "you".
    const look = entity.isPlayer ? this.me.look : netLook(entity);
    this.send({ t: "join", uid: entity.uid, look, home: entity.home, boxes });
  }

  protected askForSnapshots(): void {
    this.askedAt = Date.now();
    this.strangers.clear();
    this.send({ t: "snapreq", uid: this.me.uid });
  }

  /** What is known here of this uid is wrong or missing: a snapshot will be asked for. */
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

  /** Counts travel also without a step, and once more after a fall: else the boards of a round's end would differ. */
  protected hasNews(entity: MatchEntity): boolean {
    const counts = `${entity.alive} ${entity.kos} ${entity.boxes}`;
    const changed = this.toldCounts.get(entity) !== counts;
    this.toldCounts.set(entity, counts);
    return changed || (entity.alive && (entity.isPlayer || entity.visited.length > 0));
  }

  protected moveEntry(entity: MatchEntity): MoveEntry {
    return takeMoveEntry(this.game, entity);
  }

  /** Boxes have no addressee: one replay serves all who miss some. */
  private replayBoxes(asker: string): void {
    if (this.tellsBoxes(asker)) this.answers.add("boxes", () => boxMessages(this.game));
  }

  private *snapshots(to: string): Generator<PeerMessage> {
    for (const entity of this.game.entities) {
      if (!isDriven(entity) || !this.isSnapped(entity)) continue;
      const snap = snapMessage(this.game, entity, to);
      if (this.attendance.isAway) snap.idle = true;
      if (entity.isPlayer) snap.look = this.me.look;
      // Until the player has a place, its land is only where the match was made, and maybe somebody else's.
      if (this.status !== "playing") snap.owned = [];
      yield snap;
    }
  }

  // ---------------------------------------------------------------- receiving

  /** Takes a broadcast as it arrives. */
  receive(payload: unknown): void {
    this.line.noteLife();
    if (isFields(payload)) this.read(payload);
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
      case "snapreq":
        this.answers.add(message.uid, () => this.snapshots(message.uid));
        return this.replayBoxes(message.uid);
      case "cut": {
        const victim = this.findByUid(message.victim);
        if (victim && this.believesCut(victim, message.by))
          applyRemoteCut(game, victim, message.by, message.at);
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
    if (message.t === "leave") departEntity(game, entity);
    else if (message.t === "line") applyRemoteTrail(game, entity, message.cells);
    else if (message.t === "cap") this.applyCapture(entity, message.runs);
    else this.applyDeath(entity, message.by);
  }

  protected applyMove(entry: MoveEntry, entity: MatchEntity | null): void {
    if (entity && !entity.remote) return;
    if (entry.p && !entity?.alive) this.wantSnapshot(entry.uid);
    if (!entity) return;
    // The news of its fall was lost.
    if (!entry.p) applyRemoteDeath(this.game, entity, null);
    entity.kos = entry.kos;
    entity.boxes = entry.boxes;
    applyRemoteMoves(this.game, entity, entry.cells, entry.dir, entry.speed, entry.p);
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
    applyRemoteState(game, entity, decodeRuns(message.owned), message.trail, message.at);
    // A hidden page answers too, but nobody plays there.
    entity.lastSeen = lastSeen;
    entity.kos = message.kos;
    entity.boxes = message.boxes;
    if (!message.alive) applyRemoteDeath(game, entity, null);
    this.onArrival(entity, message);
  }

  /** A peer's entity has begun a life, or is known anew. */
  protected onArrival({ uid }: MatchEntity, _news: JoinMessage | SnapMessage): void {
    this.strangers.delete(uid);
    if (!isNpc(uid) && this.synced.size < MAX_ENTITIES) this.synced.add(uid);
  }

  protected applyCapture(entity: MatchEntity, runs: number[]): void {
    applyRemoteCapture(this.game, entity, decodeRuns(runs));
  }

  protected applyDeath(victim: MatchEntity, killerUid: string | null): void {
    applyRemoteDeath(this.game, victim, killerUid);
  }

  protected believesSnap(_message: SnapMessage): boolean {
    return true;
  }

  protected believesCut(_victim: MatchEntity, _cutterUid: string): boolean {
    return true;
  }

  protected takeBox(nid: string): void {
    if (!this.takenBoxes.has(nid)) this.takenBoxes.set(nid, null);
    takeRemoteBox(this.game, nid);
  }
}
