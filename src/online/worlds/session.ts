/** A client's session in an open world: classic IO, all or nothing, the red army's map, or a boss rush. */
import { steadyNow } from "../../core/clock";
import type { ColorPair } from "../../core/color";
import { probeBegin, probeEnd } from "../../core/frameProbe";
import { IO_CONFIG } from "../../core/tuning";
import { mapDisplayName } from "../../data/names/names";
import { translate } from "../../i18n/translate";
import { hasStartTerritory, isUncuttable } from "../../sim/entity";
import { resetAonRound } from "../../sim/modes";
import { decodeRuns, encodeOwnedRuns, encodeTerritories, landBoxes } from "../../sim/peers/codec";
import { applyRemoteCapture, setTerritories, type TerritoryNews } from "../../sim/peers/remote";
import { applyTeamLand, encodeTeamLand, type TeamLand } from "../../sim/peers/teamLand";
import { setShepherd } from "../../sim/pickups";
import { pickRespawnPoint, respawnAway } from "../../sim/spawn/spawn";
import { hasHomeLand } from "../../sim/spawn/startLand";
import { paintStartDisc } from "../../sim/territory";
import type { MatchEntity, MatchState } from "../../sim/types";
import { isNpc } from "../npcs";
import {
  electLeader,
  HIDDEN_JOINED_AT,
  type PresenceMember,
  type PresenceRecords,
  readJoinedAt,
} from "../presence";
import { serverClockNow } from "../serverClock";
import { Every } from "../session/every";
import { PeerSession } from "../session/peerSession";
import { RecentMap } from "../session/recentMap";
import { isDriven } from "../session/reports";
import { isCrowdedBy, placePlayer } from "../session/startPlace";
import {
  type Fields,
  isNumber,
  type JoinMessage,
  type MoveEntry,
  type PlayerIdentity,
  type SnapMessage,
} from "../wire";
import { applyEventRules, currentIoEvent, type IoEvent } from "./events";
import {
  capturedNearby,
  claimBounds,
  clampReported,
  filterClaim,
  plausibleContact,
  winPlausible,
} from "./plausibility";
import {
  type IoMessage,
  type LandEntry,
  type OwnMessage,
  readIoMessage,
  type WinMessage,
  type WorldMessage,
} from "./protocol";
import { beginRound, isOfThisRound, isRoundOver, newRounds, secondsSinceWin } from "./rounds";
import { adoptOrphanNpcs, type Flock, handBackNpcs, type NpcTeam, respawnFlock, tendFlock } from "./shepherd";

/** A joining client requests snapshots up to so many times, and checks for answers so often after each. */
const SYNC = { requests: 24, looks: 5, lookMs: 100 };
/** Seconds between two refreshes of all land. */
const OWN_SECONDS = 3;
/** Seconds between two announcements of a win, for peers that missed the first one. */
const WIN_SECONDS = 1;
/** Milliseconds for which the claim of a win waits for the land that proves it. */
const WIN_HOLD_MS = 4000;

/** A team mode: everybody keeps their land when they fall. */
export interface IoSessionMode {
  team: string;
  npc: NpcTeam;
}

export class IoWorldSession extends PeerSession<WorldMessage> {
  event: IoEvent | null = null;
  /** Called when an event begins, and with null when it ends. */
  onEvent: (event: IoEvent | null) => void = () => {};
  onNotice: (text: string, color: string) => void = () => {};

  private presence: PresenceRecords = new Map();
  /** Uid of the client that should be the shepherd: the one that came first. */
  private elected: string | null = null;
  /** Players from whom moves, joins or snapshots have arrived. */
  private readonly heard = new RecentMap<true>(256);
  private readonly flock: Flock;
  private readonly rounds = newRounds();
  private pendingWin: { claim: WinMessage; until: number } | null = null;
  /** This client joined as the round began, and has missed nothing. */
  fromStart = false;
  /** A peer, or this tab's memory, has supplied the land of the teams. */
  knowsLand = false;
  /** Device time at which this client last sent team land that the shepherd didn't know. */
  private remindedAt = -Infinity;
  /** Match time at which the player's life began. */
  private lifeBeganAt = -Infinity;
  private readonly ownTimer = new Every(OWN_SECONDS);
  private readonly winTimer = new Every(WIN_SECONDS);
  private readonly reconcileTimer = new Every(IO_CONFIG.reconcileInterval);

  /** Await `syncServerClock` first: the time of joining decides who is the shepherd. */
  constructor(
    game: MatchState,
    me: PlayerIdentity,
    channelName = IO_CONFIG.channel,
    private readonly mode: IoSessionMode | null = null,
    private readonly humanOnly = false,
  ) {
    super(game, mode ? { ...me, look: { ...me.look, team: mode.team } } : me, channelName, "io");
    if (mode) {
      this.player.team = mode.team;
      game.keepTerritory = true;
    }
    game.io!.onWin = () => this.tellWin();
    this.flock = {
      game,
      team: mode?.npc ?? null,
      counter: 0,
      lastFill: 0,
      tellJoin: (npc) => this.tellStart(npc),
      tellLeave: ({ uid }) => this.send({ t: "leave", uid }),
    };
  }

  get playersOnline(): number {
    return Math.max(1, this.presence.size);
  }

  /** Whether this client is elected. `game.ioShepherd` tells whether it does the shepherd's work. */
  get isShepherd(): boolean {
    return this.elected === this.me.uid;
  }

  get sinceWin(): number {
    return secondsSinceWin(this.rounds, this.game);
  }

  /** The next round has begun: `aonRestart` is due. */
  get isRoundOver(): boolean {
    return isRoundOver(this.rounds, this.game);
  }

  /** Once a frame, after the match's step. */
  tick(dt: number): void {
    if (this.status !== "playing") return;
    const { game, player } = this;
    if (!player.alive && !game.spawnHint) {
      probeBegin("n.hint");
      game.spawnHint = pickRespawnPoint(game, player);
      probeEnd("n.hint");
    }
    this.retryWin();
    this.keepInStep(dt);
    if (this.ownTimer.passes(dt)) {
      probeBegin("n.own");
      this.sendLand();
      probeEnd("n.own");
    }
    if (this.winTimer.passes(dt) && game.aon.winner?.uid === this.me.uid) this.tellWin();
    if (this.reconcileTimer.passes(dt)) {
      probeBegin("n.reconcile");
      for (const uid of this.visiblePeers()) if (!this.findByUid(uid)) this.wantSnapshot(uid);
      probeEnd("n.reconcile");
    }
    this.applyEvent();
    this.updateShepherd();
    if (game.ioShepherd && !this.humanOnly) {
      probeBegin("n.npcs");
      tendFlock(this.flock, this.playersOnline);
      probeEnd("n.npcs");
    }
  }

  /** Brings the player back, at the place that was prepared while it was down. */
  enterNewLife(): void {
    const { game, player } = this;
    this.send({ t: "leave", uid: player.uid });
    respawnAway(game, player, Math.random, game.spawnHint);
    game.spawnHint = null;
    this.lifeBeganAt = game.time;
    this.tellStart(player);
  }

  /** A new round on an empty board. `enterNewLife` must follow in the same frame. */
  aonRestart(): void {
    const { game } = this;
    if (beginRound(this.rounds, game)) this.askForSnapshots();
    resetAonRound(game);
    // Peers whose countdown ended a moment earlier have announced their new places already.
    for (const entity of game.entities) {
      if (entity.remote && entity.alive && entity.protect > 0) paintStartDisc(game, entity);
    }
    respawnFlock(this.flock);
  }

  // ---------------------------------------------------------------- the start

  protected async sync(): Promise<void> {
    const isPending = (uid: string) => uid !== this.me.uid && !this.synced.has(uid);
    for (let request = 0; request < SYNC.requests; request++) {
      this.askForSnapshots();
      for (let look = 0; look < SYNC.looks; look++) {
        await new Promise((done) => setTimeout(done, SYNC.lookMs));
        // The first request always waits its full time, so that presence has arrived.
        if (this.hasLeft || (request > 0 && ![...this.presence.keys()].some(isPending))) return;
      }
    }
  }

  protected spawn(): void {
    this.setStatus("spawning");
    this.rounds.enteredAt = this.game.wallClock();
    this.player.ioPast = [];
    this.lifeBeganAt = this.game.time;
    this.placeSelf();
  }

  private placeSelf(): void {
    placePlayer(this.game);
    this.lifeBeganAt = this.game.time;
    this.tellStart(this.player);
  }

  /** Announces a new life with its land, which a former owner would otherwise go on counting. */
  private tellStart(entity: MatchEntity): void {
    this.announce(entity);
    this.send({ t: "own", entries: [{ uid: entity.uid, runs: encodeOwnedRuns(this.game, entity) }] });
  }

  /** Places the player again when others have taken the land from which it was about to set out. */
  private ensurePlayableStart(): void {
    const { game, player, status } = this;
    if (status !== "playing" || !player.alive || !isUncuttable(player)) return;
    // Land that is left from earlier lives is of no use to a new one.
    const hasLand = player.protect > 0 ? hasHomeLand(game, player) : hasStartTerritory(player);
    if (!hasLand) this.placeSelf();
  }

  // ---------------------------------------------------------------- presence and the shepherd

  protected override presenceRecord(): PresenceMember & { name: string } {
    return { ...super.presenceRecord(), name: this.me.name };
  }

  protected onPresence(records: PresenceRecords): void {
    this.presence = records;
    // The first state after joining may lack this client's own record: nobody is elected from it.
    if (!records.has(this.me.uid)) return;
    this.elected = electLeader(records);
    this.updateShepherd();
  }

  protected override onPresenceLeave(uid: string): void {
    this.heard.delete(uid);
    super.onPresenceLeave(uid);
  }

  /** Takes the shepherd's work up or lays it down. A shepherd goes on until its successor is heard playing. */
  private updateShepherd(): void {
    const { game, elected } = this;
    const successorPlays = elected !== null && this.heard.has(elected);
    const on = this.status === "playing" && (this.isShepherd || (game.ioShepherd && !successorPlays));
    if (on === game.ioShepherd) return;
    setShepherd(game, on);
    if (on) adoptOrphanNpcs(this.flock);
    else handBackNpcs(this.flock);
  }

  /** Most worlds have no common start: a joining client has missed what was before. */
  protected get isLate(): boolean {
    return !this.fromStart;
  }

  protected expectsTalk(): boolean {
    const isTalking = ({ remote, departed, uid }: MatchEntity): boolean =>
      remote && !departed && !this.presence.has(uid);
    return this.visiblePeers().length > 0 || this.game.entities.some(isTalking);
  }

  /** Uids of the players whose pages send something by themselves. */
  private visiblePeers(): string[] {
    return [...this.presence]
      .filter(([uid, record]) => uid !== this.me.uid && readJoinedAt(record) !== HIDDEN_JOINED_AT)
      .map(([uid]) => uid);
  }

  private applyEvent(): void {
    const event = currentIoEvent(serverClockNow());
    const changed = event?.kind !== this.event?.kind;
    this.event = event;
    applyEventRules(this.game, event?.kind);
    if (changed) this.onEvent(event);
  }

  // ---------------------------------------------------------------- sending

  override send(message: IoMessage): void {
    super.send(tellsLand(message) ? Object.assign(message, { since: this.rounds.formerWinAt }) : message);
  }

  private tellWin(): void {
    const { game, me, player } = this;
    this.send({ t: "win", uid: me.uid, name: me.name, color: player.base, at: game.aon.at });
  }

  /** Fallen players answer too, since newcomers wait until they have heard of everybody. */
  protected isSnapped(entity: MatchEntity): boolean {
    return isDriven(entity) && (entity.alive || entity.isPlayer);
  }

  /** A fallen player goes on sending while it waits for its next life. */
  protected override hasNews(entity: MatchEntity): boolean {
    return entity.isPlayer || super.hasNews(entity);
  }

  protected override moveEntry(entity: MatchEntity): MoveEntry {
    const entry = super.moveEntry(entity);
    entry.own = entity.cells;
    return entry;
  }

  private sendLand(): void {
    const { game } = this;
    const entries = landEntries(game);
    const teams = this.mode && game.ioShepherd ? encodeTeamLand(game) : undefined;
    if (entries.length > 0 || teams) this.send({ t: "own", entries, teams });
  }

  // ---------------------------------------------------------------- receiving

  protected read(fields: Fields): void {
    const message = readIoMessage(fields);
    if (!message) return;
    if (tellsLand(message) && !this.isOfThisRound(fields.since)) return;
    if (message.t === "win") this.acceptWin(message);
    else if (message.t === "own") this.applyLand(message);
    else this.apply(message);
  }

  /** Older versions of the game don't send the round with their land. */
  private isOfThisRound(since: unknown): boolean {
    const { rounds, game, attendance } = this;
    return !isNumber(since) || isOfThisRound(rounds, since, game.wallClock(), attendance);
  }

  protected override applyMove(entry: MoveEntry, entity: MatchEntity | null): void {
    if (!isNpc(entry.uid)) this.heard.set(entry.uid, true);
    if (entity?.remote && entry.own !== undefined) entity.reportedCells = clampReported(entity, entry.own);
    super.applyMove(entry, entity);
  }

  protected override onArrival(entity: MatchEntity, news: JoinMessage | SnapMessage): void {
    super.onArrival(entity, news);
    if (isNpc(entity.uid)) {
      if (this.game.ioShepherd) adoptOrphanNpcs(this.flock);
    } else {
      this.heard.set(entity.uid, true);
      const isNews = news.t === "join" && this.status === "playing";
      if (isNews) this.onNotice(translate("io.entered", { name: entity.name }), entity.base);
    }
    if (news.t === "join" && isCrowdedBy(this.game, this.lifeBeganAt, entity)) this.placeSelf();
    else this.ensurePlayableStart();
  }

  protected override applyCapture(entity: MatchEntity, runs: number[], time?: number): void {
    const { game } = this;
    const nearby = capturedNearby(entity, decodeRuns(runs));
    const kept = nearby ? filterClaim(runs, claimBounds(game, entity, landBoxes(game))).runs : [];
    applyRemoteCapture(game, entity, decodeRuns(kept), time);
    this.ensurePlayableStart();
  }

  /** The fall counts in any case; a killer who was far away gets no credit. */
  protected override applyDeath(victim: MatchEntity, killerUid: string | null): void {
    super.applyDeath(victim, plausibleContact(victim, this.findByUid(killerUid)) ? killerUid : null);
  }

  protected override believesCut(victim: MatchEntity, cutterUid: string): boolean {
    return (
      super.believesCut(victim, cutterUid) &&
      plausibleContact(victim, this.findByUid(cutterUid), this.game.time)
    );
  }

  private applyLand({ entries, teams }: OwnMessage): void {
    const { game } = this;
    const boxes = landBoxes(game);
    const news: TerritoryNews[] = [];
    for (const { uid, runs } of entries) {
      const entity = this.findRemote(uid);
      if (!entity) continue;
      const claim = filterClaim(runs, claimBounds(game, entity, boxes));
      // After a missed takeover the bounds would never reach the land that it brought.
      if (claim.trimmed && entity.alive) this.wantSnapshot(uid);
      news.push({ entity, runs: claim.runs });
    }
    setTerritories(game, news);
    // Also a hidden page answers: it may be the only one that knows who held what before the shepherd came.
    if (!teams || !this.learnLand(teams) || steadyNow() - this.remindedAt < OWN_SECONDS * 1000) return;
    this.remindedAt = steadyNow();
    this.send({ t: "own", entries: [], teams: encodeTeamLand(game) });
  }

  /** Applies the team land that a peer knows. Returns true when this client knows of more. */
  learnLand(teams: readonly TeamLand[]): boolean {
    const { game, me, mode } = this;
    if (!mode) return false;
    this.knowsLand = true;
    const colors = new Map<string, ColorPair>([[mode.npc.team, mode.npc]]).set(mode.team, me.look);
    return applyTeamLand(game, teams, (team) => colors.get(team) ?? null);
  }

  /** The earliest plausible claim wins, in whatever order they come. */
  private acceptWin(claim: WinMessage): void {
    const { game, pendingWin } = this;
    if (!game.allOrNothing && !game.classicWin) return;
    if (game.aon.winner && claim.at >= game.aon.at) return;
    const { uid, name, color, at } = claim;
    if (winPlausible(game, this.findRemote(uid), at)) {
      this.pendingWin = null;
      game.aon = { winner: { uid, name: mapDisplayName(uid, name), color }, at };
    } else if (!pendingWin || at < pendingWin.claim.at) {
      this.pendingWin = { claim, until: steadyNow() + WIN_HOLD_MS };
    }
  }

  private retryWin(): void {
    if (!this.pendingWin) return;
    if (this.game.aon.winner || steadyNow() > this.pendingWin.until) this.pendingWin = null;
    else this.acceptWin(this.pendingWin.claim);
  }
}

const tellsLand = ({ t }: IoMessage): boolean => t === "own" || t === "snap";

/** All land of the entities that this client controls. */
export function landEntries(game: MatchState): LandEntry[] {
  const runs = encodeTerritories(game);
  return game.entities
    .filter((entity) => isDriven(entity) && entity.cells > 0 && (entity.alive || game.keepTerritory))
    .map(({ uid, id }) => ({ uid, runs: runs[id] }));
}
