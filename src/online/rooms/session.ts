/**
 * One round of a room. The host also controls the computer players, and no other client takes them over. The
 * client that has been present for longest is the shepherd, which places the boxes.
 */
import { steadyNow } from "../../core/clock";
import { BOX_RUSH, IO_CONFIG } from "../../core/tuning";
import { decodeRuns } from "../../sim/peers/codec";
import { addNpc, applyRemoteDeath } from "../../sim/peers/remote";
import { setShepherd } from "../../sim/pickups";
import { NEW_LIFE_PROTECTION, respawnAway, spawnAtSlot } from "../../sim/spawn/spawn";
import { clearTerritory, giveStartLand } from "../../sim/spawn/startLand";
import { setOwner } from "../../sim/territory";
import type { MatchEntity, MatchState, Pickup } from "../../sim/types";
import {
  freeNpcColors,
  isNpc,
  MATCH_NPC_NAMES,
  MATCH_NPC_SPECIES,
  NPC_PERSONALITIES,
  NPC_SPEED,
  nth,
} from "../npcs";
import { electLeader, type PresenceRecords } from "../presence";
import { serverClockNow } from "../serverClock";
import { Every } from "../session/every";
import { PeerSession } from "../session/peerSession";
import { RecentMap } from "../session/recentMap";
import { boxMessage, isDriven } from "../session/reports";
import { isCrowdedBy, placePlayer } from "../session/startPlace";
import type { Fields, JoinMessage, MoveEntry, PlayerIdentity, SnapMessage } from "../wire";
import { awardBox, beats, type HuntSupply, takeBoxBack, topUpHunts } from "./hunt";
import { type HuntClaim, type HuntMessage, matchChannelName, readMatchMessage } from "./protocol";
import { teamById } from "./teams";

/** Milliseconds that a joining client waits for snapshots. */
const SYNC_MS = 250;
/** Milliseconds in which a vanished player may come back before the round is judged without them. */
const GRACE_MS = 3000;
/** Least and most milliseconds that a returned client waits for its snapshots. */
const BACK_MS = { least: 1000, most: 5000 };
/**
 * Milliseconds that it waits for players who have vanished or never came: after a server failure all arrive at
 * their own pace.
 */
const REUNION_MS = 12_000;
/** Milliseconds without a message from living players after which this client suspects its connection. */
const SUSPECT_MS = 1000;
/** Milliseconds after an absence in which this client may have missed what decided the round. */
const LATELY_MS = 15_000;
/** Seconds between two messages that the round is over. */
const OVER_SECONDS = 1;
/** Match seconds in which a client that has joined hears from all players who are awake. */
const GREETING_SECONDS = 2;
/** Seconds between two elections of the shepherd. */
const ELECTION_SECONDS = 1;
/** Match seconds between two signs of life of a fallen player. */
const SIGN_SECONDS = 2;

export interface Seating {
  slot: number;
  /** Seats of people; the computer players follow after them. */
  humans: number;
  /** The round began without this player, who joined late or reloaded the page. */
  late?: boolean;
  /** Lives of this device's entities, stored before the page was reloaded. */
  lives?: Lives;
}

interface StoredLife extends Pick<MatchEntity, "alive" | "kos" | "boxes"> {
  /** Runs of the land that a fallen entity holds. */
  land?: readonly number[];
}

/** By uid. */
export type Lives = Readonly<Record<string, StoredLife>>;

export class OnlineMatchSession extends PeerSession<HuntMessage> {
  private readonly claims = new RecentMap<HuntClaim>(2048);
  private readonly supply: HuntSupply;
  private readonly seenHumans = new RecentMap<true>(64);
  /** Entities that vanished while alive, by uid, with the device time of the loss; the latest loss last. */
  readonly missing = new RecentMap<number>(64);
  private seenNpc = false;
  private presence: PresenceRecords = new Map();
  /** Uid of the shepherd, the client that places the boxes, both power-ups and hunt boxes. */
  private shepherd: string | null = null;
  /** Device times of the last sign of a missing player, and of the last message that the round is over. */
  private missedAt = -Infinity;
  overHeardAt = -Infinity;
  private isOver = false;
  private readonly overTimer = new Every(OVER_SECONDS);
  private readonly electionTimer = new Every(ELECTION_SECONDS);
  private signedAt = 0;
  /** Match time at which the player came back from its last fall. */
  private lifeBeganAt = -Infinity;

  constructor(
    game: MatchState,
    me: PlayerIdentity,
    private readonly matchId: string,
    private readonly isHost: boolean,
    private readonly npcCount: number,
    private readonly seating: Seating,
    private readonly teamPlan: { npcTeams: readonly string[] } | null = null,
    private readonly boxRush = false,
  ) {
    super(game, me, matchChannelName(matchId), "match");
    // Ids start at the server's time: peers remember boxes taken before a reload.
    this.supply = { owner: me.uid, waited: 0, dropped: Math.floor(serverClockNow()) };
    this.seenHumans.set(me.uid, true);
    if (!boxRush) return;
    game.boxHunt = { onClaim: (box, entity) => this.claimHunt(box, entity) };
  }

  /** Once a frame, after the match's step. */
  tick(dt: number): void {
    if (this.status !== "playing") return;
    this.keepInStep(dt);
    if (this.isOver && this.overTimer.passes(dt)) this.tellOver();
    if (!this.shepherd || this.electionTimer.passes(dt)) this.electShepherd();
    if (!this.boxRush || this.isOver) return;

    const { game } = this;
    const box = game.ioShepherd ? topUpHunts(this.supply, game, dt) : null;
    if (box?.nid) this.send(boxMessage(box, box.nid));
    for (const npc of game.entities) {
      if (npc.alive || npc.isPlayer || !isDriven(npc)) continue;
      if (game.time - npc.eliminatedAt >= BOX_RUSH.respawnSeconds) return this.newLife(npc);
    }
  }

  /** Box rush: a new life for the fallen player, who keeps its boxes. */
  respawnSelf(): void {
    if (this.player.alive) return;
    this.newLife(this.player);
    this.lifeBeganAt = this.game.time;
  }

  /**
   * True while this client's list of living players may be wrong. No battle is decided meanwhile. The list is
   * unsure after a player vanished, while this client is away or offline, and until all have met again.
   */
  get inDoubt(): boolean {
    const { backFor } = this.attendance;
    if (!this.line.isUp || steadyNow() - this.missedAt < GRACE_MS || backFor < BACK_MS.least) return true;
    if (this.expectsTalk() && this.line.isSilentFor(SUSPECT_MS)) return true;
    if (backFor < REUNION_MS && (this.missing.size > 0 || !this.everybodySeen)) return true;
    return (
      backFor < BACK_MS.most &&
      [...this.presence.keys()].some((uid) => uid !== this.me.uid && !this.synced.has(uid))
    );
  }

  /** Whether this client has followed the match without a gap lately. */
  get hasWatched(): boolean {
    return this.attendance.backFor >= LATELY_MS;
  }

  /** Whether, besides, no living player has been missing lately: this client knows the true result. */
  get hasSeenAll(): boolean {
    return this.hasWatched && this.missing.size === 0 && steadyNow() - this.missedAt >= LATELY_MS;
  }

  /** Tells the peers that the round is over. `tick` repeats it, and a hidden page calls this again itself. */
  tellOver(): void {
    this.isOver = true;
    this.send({ t: "moves", entries: [], over: true });
  }

  /** Whether this client has met as many people as have seats, and a computer player if there are any. */
  get everybodySeen(): boolean {
    return this.seenHumans.size >= this.seating.humans && (this.seenNpc || this.npcCount === 0);
  }

  /** The computer players leave with their host. */
  protected override tellLeft(): void {
    for (const npc of this.game.entities) {
      if (isDriven(npc) && !npc.isPlayer) this.send({ t: "leave", uid: npc.uid });
    }
    super.tellLeft();
  }

  // ---------------------------------------------------------------- the start

  protected get isLate(): boolean {
    return this.seating.late === true;
  }

  protected sync(): Promise<void> {
    this.askForSnapshots();
    return new Promise((done) => setTimeout(done, SYNC_MS));
  }

  protected spawn(): void {
    const { game, player } = this;
    this.enter(player, this.seating.slot);
    player.protect = NEW_LIFE_PROTECTION;
    game.playerKOs = player.kos;
    game.boxesOpened = player.boxes;
    if (this.isHost) for (let i = 0; i < this.npcCount; i++) this.spawnNpc(i);
    this.returnLand();
  }

  /**
   * Gives the fallen the free cells of the land that they held before a reload. Only where nobody else is present:
   * other players know better who has taken some of it since.
   */
  private returnLand(): void {
    const { game, me, presence, seating } = this;
    if ([...presence.keys()].some((uid) => uid !== me.uid)) return;
    for (const [uid, { land = [] }] of Object.entries(seating.lives ?? {})) {
      const entity = this.findByUid(uid);
      if (!entity || !this.staysFallen(entity)) continue;
      for (const cell of decodeRuns(land))
        if (game.owner[cell] < 0 && game.world.land[cell] === 1) setOwner(game, cell, entity.id);
    }
  }

  private spawnNpc(index: number): void {
    const { game } = this;
    const team = teamById(this.teamPlan?.npcTeams[index]);
    const { base, light } = team ?? freeNpcColors(game);
    const name = nth(MATCH_NPC_NAMES, index);
    const look = { name, base, light, hat: "", species: nth(MATCH_NPC_SPECIES, index), team: team?.id };
    const uid = `npc:${this.matchId}:${index}`;
    const npc = addNpc(game, uid, look, { x: 0, y: 0 }, nth(NPC_PERSONALITIES, index), NPC_SPEED);
    this.seenNpc = true;
    this.enter(npc, this.seating.humans + index);
  }

  /** A reload brings no second life in a battle, and keeps the boxes in a box rush. */
  private enter(entity: MatchEntity, slot: number): void {
    const { game } = this;
    spawnAtSlot(game, entity, slot);
    const { alive = true, kos = 0, boxes = 0 } = this.seating.lives?.[entity.uid] ?? {};
    Object.assign(entity, { kos, boxes });
    if (alive || this.boxRush) return this.announce(entity, boxes || undefined);
    clearTerritory(game, entity);
    applyRemoteDeath(game, entity, null);
    // The others remember its land.
    this.wantSnapshot(entity.uid);
  }

  /** Boxes, and coins that aren't credited yet, outlast a fall. Knockouts are counted anew. */
  private newLife(entity: MatchEntity): void {
    const { game } = this;
    const { boxes } = entity;
    const { boxesOpened, coins } = game;
    respawnAway(game, entity);
    entity.boxes = boxes;
    Object.assign(game, { boxesOpened, coins });
    this.announce(entity, boxes);
  }

  // ---------------------------------------------------------------- presence

  protected onPresence(records: PresenceRecords): void {
    this.presence = records;
  }

  /** Two clients may place boxes for a moment. Each counts the other's too, so there are never too many. */
  private electShepherd(): void {
    const { me, presence, line, game } = this;
    // While offline, and until this client's own presence record has arrived, nothing changes.
    if (!line.isUp || !presence.has(me.uid)) return;
    // A page that is present may be asleep.
    const isAwake = (uid: string): boolean => {
      const peer = this.findByUid(uid);
      if (!peer) return game.time < GREETING_SECONDS;
      return !peer.remote || game.time - peer.lastSeen < IO_CONFIG.staleSeconds;
    };
    this.shepherd = electLeader(presence, isAwake);
    setShepherd(game, this.shepherd === me.uid);
  }

  /**
   * The page of a fallen player may be the shepherd's, so it must show that it is awake. Computer players that have
   * survived a battle stand still, and whoever has yet to see its end must not take their silence for a broken line. A
   * box rush ends by the clock, whatever is heard.
   */
  protected override hasNews(entity: MatchEntity): boolean {
    const { time, over } = this.game;
    const hasSurvived = over && entity.alive && !this.boxRush;
    const isSign = entity.isPlayer && !entity.alive && time - this.signedAt >= SIGN_SECONDS;
    if (isSign) this.signedAt = time;
    return super.hasNews(entity) || isSign || hasSurvived;
  }

  /** Fallen players send too little to tell a broken connection. */
  protected expectsTalk(): boolean {
    return this.game.entities.some((entity) => entity.remote && entity.alive);
  }

  /**
   * Also fallen entities: a late joiner must see them as fallen. In a battle the shepherd answers for all of them,
   * since their own pages may be closed, or loaded anew without their land.
   */
  protected isSnapped(entity: MatchEntity, asker: string): boolean {
    // Until this page has placed the player, another one may be playing.
    if (isDriven(entity)) return this.status === "playing";
    return this.staysFallen(entity) && this.tellsBoxes(asker);
  }

  /** In a battle the fallen keep their land and their place in the result, whether or not their page is there. */
  private staysFallen({ alive, departed }: MatchEntity): boolean {
    return !this.boxRush && !alive && !departed;
  }

  /**
   * The shepherd must learn from its peers which boxes exist. A reconnected client sends its own, and peers reply
   * where one was taken meanwhile.
   */
  protected override tellsBoxes(asker: string): boolean {
    return super.tellsBoxes(asker) || asker === this.shepherd || asker === this.me.uid;
  }

  protected override lose(entity: MatchEntity): void {
    if (entity.alive) {
      this.missedAt = steadyNow();
      this.missing.delete(entity.uid);
      this.missing.set(entity.uid, this.missedAt);
    }
    super.lose(entity);
  }

  protected override depart(entity: MatchEntity): void {
    if (!this.staysFallen(entity)) super.depart(entity);
  }

  // ---------------------------------------------------------------- messages

  protected read(fields: Fields): void {
    const message = readMatchMessage(fields);
    if (message?.t === "hunt") return void this.settleClaim(message.nid, message);
    // The client that took the box may be gone when somebody who missed this announces it again.
    if (message?.t === "took") return this.takeBox(message.nid, message);
    if (message?.t === "moves" && message.over) this.overHeardAt = steadyNow();
    if (message?.t === "leave") this.missing.delete(message.uid);
    if (message?.t === "snap" && message.to === this.me.uid) this.recall(message);
    if (message) this.apply(message);
  }

  /** A player who vanished by falling silent isn't back because a hidden page answers. */
  protected override believesSnap({ uid, idle }: SnapMessage): boolean {
    return !idle || !this.missing.has(uid);
  }

  /** After a reload, a peer tells this client what its own fallen entity holds. */
  private recall(message: SnapMessage): void {
    const own = this.findByUid(message.uid);
    if (own && !own.remote && !message.alive && this.staysFallen(own)) this.restore(own, message);
  }

  /** A page that was loaded anew tells of no land until it has heard of it. */
  protected override restore(entity: MatchEntity, message: SnapMessage): void {
    if (!this.staysFallen(entity) || message.owned.length > 0) super.restore(entity, message);
  }

  protected override applyMove(entry: MoveEntry, entity: MatchEntity | null): void {
    // Also for fallen players who are back: their land and their place on the board count.
    if (!entity) this.wantSnapshot(entry.uid);
    if (entry.p && !entity?.alive) this.missedAt = steadyNow();
    super.applyMove(entry, entity);
  }

  protected override onArrival(entity: MatchEntity, news: JoinMessage | SnapMessage): void {
    super.onArrival(entity, news);
    this.missing.delete(entity.uid);
    if (isNpc(entity.uid)) this.seenNpc = true;
    else this.seenHumans.set(entity.uid, true);
    if (news.t !== "join") return;
    entity.boxes = news.boxes ?? 0;
    const { game, player } = this;
    if (isCrowdedBy(game, this.lifeBeganAt, entity)) {
      placePlayer(game);
      this.lifeBeganAt = game.time;
      this.announce(player, player.boxes);
    }
    // Rounds never send all land again, so the start land must be the same as on the owner's client.
    giveStartLand(game, entity, entity.home);
  }

  private claimHunt(box: Pickup, entity: MatchEntity): void {
    const claim = { by: entity.uid, at: serverClockNow() };
    if (!box.nid || !this.settleClaim(box.nid, claim)) return;
    awardBox(this.game, entity, box);
    this.sendTaking(box.nid, { t: "hunt", nid: box.nid, ...claim });
  }

  /** Returns whether the claim is the best one known. The loser's own client takes the box back. */
  private settleClaim(nid: string, { by, at }: HuntClaim): boolean {
    this.takeBox(nid, { t: "hunt", nid, by, at });
    const known = this.claims.get(nid);
    if (!beats({ by, at }, known) || known?.by === by) return false;
    this.claims.set(nid, { by, at });
    const loser = known && this.findByUid(known.by);
    if (loser && !loser.remote) takeBoxBack(this.game, loser);
    return true;
  }
}
