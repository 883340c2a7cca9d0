/** One round of a room. The host also drives the computer players and places the boxes; nobody takes that over. */
import { BOX_RUSH } from "../../core/worldFields";
import { addNpc, applyRemoteDeath } from "../../sim/peers/remote";
import { setBoxShepherd } from "../../sim/pickups";
import { NEW_LIFE_PROTECTION, respawnAway, spawnAtSlot } from "../../sim/spawn/spawn";
import { clearTerritory, giveStartLand } from "../../sim/spawn/startLand";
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
import type { PresenceRecords } from "../presence";
import { serverClockNow } from "../serverClock";
import { Every } from "../session/every";
import { PeerSession } from "../session/peerSession";
import { RecentMap } from "../session/recentMap";
import { boxMessage, isDriven } from "../session/reports";
import type { Fields, JoinMessage, MoveEntry, PlayerIdentity, SnapMessage } from "../wire";
import { awardBox, beats, type HuntSupply, takeBoxBack, topUpHunts } from "./hunt";
import { type HuntClaim, type HuntMessage, matchChannelName, readMatchMessage } from "./protocol";
import { teamById } from "./teams";

/** Milliseconds that a newcomer waits for the snapshots of those who are there. */
const SYNC_MS = 250;
/** Milliseconds that somebody who vanished has to come back before the round is judged without them. */
const GRACE_MS = 3000;
/** Least and most milliseconds that a client which is back waits for its snapshots. */
const BACK_MS = { least: 1000, most: 5000 };
/** Milliseconds that it waits for those who vanished: if the server was down, each finds back at their own pace. */
const REUNION_MS = 12_000;
/** Milliseconds without a word from the living after which the own line is under suspicion. */
const SUSPECT_MS = 1000;
/** Milliseconds for which an absence leaves room for a result that this client would not have found itself. */
const LATELY_MS = 15_000;
/** Seconds between two words that the round is over. */
const OVER_SECONDS = 1;

export interface Seating {
  slot: number;
  /** Seats of people; the computer players take those after them. */
  humans: number;
  hostUid?: string;
  /** The others have begun without this player, who came late or has loaded the page anew. */
  late?: boolean;
  /** Of this device's entities in this round, before the page was loaded anew. */
  lives?: Lives;
}

/** By uid. */
export type Lives = Readonly<Record<string, Pick<MatchEntity, "alive" | "kos" | "boxes">>>;

export class OnlineMatchSession extends PeerSession<HuntMessage> {
  private readonly claims = new RecentMap<HuntClaim>(2048);
  private readonly supply: HuntSupply;
  private readonly seenHumans = new RecentMap<true>(64);
  /** Who was alive when last heard of and has not come back, with the device time of the loss; the latest last. */
  readonly missing = new RecentMap<number>(64);
  private seenNpc = false;
  private present: string[] = [];
  /** Device times: of the last sign that somebody is missing here, and of a peer's last word that the round is over. */
  private missedAt = -Infinity;
  overHeardAt = -Infinity;
  private isOver = false;
  private readonly overTimer = new Every(OVER_SECONDS);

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
    // Peers remember the ids of taken boxes, those from before a reload too.
    this.supply = { matchId, waited: 0, dropped: Math.floor(serverClockNow()) };
    this.seenHumans.set(me.uid, true);
    if (!boxRush) return;
    game.boxRush = true;
    game.boxHunt = { npcs: true, onClaim: (box, entity) => this.claimHunt(box, entity) };
  }

  /** Once a frame, after the match's step. */
  tick(dt: number): void {
    if (this.status !== "playing") return;
    this.keepInStep(dt);
    if (this.isOver && this.overTimer.passes(dt)) this.tellOver();
    if (!this.isHost || !this.boxRush || this.isOver) return;

    const { game } = this;
    const box = topUpHunts(this.supply, game, dt);
    if (box?.nid) this.send(boxMessage(box, box.nid));
    for (const npc of game.entities) {
      if (npc.alive || npc.isPlayer || !isDriven(npc)) continue;
      if (game.time - npc.eliminatedAt >= BOX_RUSH.respawnSeconds) return this.newLife(npc);
    }
  }

  /** Box rush: a new life for the fallen player, who keeps its boxes. */
  respawnSelf(): void {
    if (!this.player.alive) this.newLife(this.player);
  }

  /**
   * True while who is alive here may not be the truth, so that no battle must be judged: somebody vanished without
   * a fall or a farewell within the last 3 s, or this client is away, or it is back and the others are not yet.
   */
  get inDoubt(): boolean {
    const { backFor } = this.attendance;
    if (!this.line.isUp || Date.now() - this.missedAt < GRACE_MS || backFor < BACK_MS.least) return true;
    if (this.expectsTalk() && this.line.isSilentFor(SUSPECT_MS)) return true;
    if (backFor < REUNION_MS && this.missing.size > 0) return true;
    return backFor < BACK_MS.most && this.present.some((uid) => uid !== this.me.uid && !this.synced.has(uid));
  }

  /** This client has not been away lately. */
  get hasWatched(): boolean {
    return this.attendance.backFor >= LATELY_MS;
  }

  /** Nor has anybody who was alive been missing: what was seen here is the truth. */
  get hasSeenAll(): boolean {
    return this.hasWatched && this.missing.size === 0 && Date.now() - this.missedAt >= LATELY_MS;
  }

  /** Present on the channel, be its page hidden or not. */
  get isHostHere(): boolean {
    const { hostUid } = this.seating;
    return this.isHost || !hostUid || this.present.includes(hostUid);
  }

  /** From now on the others hear that the round is over, also from a page that nobody sees. */
  tellOver(): void {
    this.isOver = true;
    this.send({ t: "moves", entries: [], over: true });
  }

  /** Whether as many people as the plan seats have been seen here and, if it has computer players, one of them. */
  get everybodySeen(): boolean {
    return this.seenHumans.size >= this.seating.humans && (this.seenNpc || this.npcCount === 0);
  }

  /** The computer players go with their host. */
  override leave(): Promise<void> {
    for (const npc of this.game.entities) {
      if (isDriven(npc) && !npc.isPlayer) this.send({ t: "leave", uid: npc.uid });
    }
    return super.leave();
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
    if (!this.isHost) return;
    setBoxShepherd(game, true);
    for (let i = 0; i < this.npcCount; i++) this.spawnNpc(i);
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

  /** Each has one life in a battle, and keeps its boxes in a box rush, however often its page is loaded. */
  private enter(entity: MatchEntity, slot: number): void {
    const { game } = this;
    spawnAtSlot(game, entity, slot);
    const { alive = true, kos = 0, boxes = 0 } = this.seating.lives?.[entity.uid] ?? {};
    Object.assign(entity, { kos, boxes });
    if (alive || this.boxRush) return this.announce(entity, boxes || undefined);
    clearTerritory(game, entity);
    applyRemoteDeath(game, entity, null);
  }

  private newLife(entity: MatchEntity): void {
    const { game } = this;
    const { boxes } = entity;
    const { boxesOpened } = game;
    respawnAway(game, entity);
    entity.boxes = boxes;
    game.boxesOpened = boxesOpened;
    this.announce(entity, boxes);
  }

  // ---------------------------------------------------------------- who is there

  protected presenceRecord(): object {
    return { uid: this.me.uid };
  }

  protected onPresence(records: PresenceRecords): void {
    this.present = [...records.keys()];
  }

  /** The fallen are silent. */
  protected expectsTalk(): boolean {
    return this.game.entities.some((entity) => entity.remote && entity.alive);
  }

  /** A late joiner must see the fallen as fallen. */
  protected isSnapped(): boolean {
    return true;
  }

  /**
   * The host places all boxes, but those from before a reload only the guests can tell it. Who was gone tells its own:
   * if somebody has taken one meanwhile, that is the answer.
   */
  protected override tellsBoxes(asker: string): boolean {
    return this.isHost || asker === this.seating.hostUid || asker === this.me.uid;
  }

  protected override lose(entity: MatchEntity): void {
    if (entity.alive) {
      this.missedAt = Date.now();
      this.missing.delete(entity.uid);
      this.missing.set(entity.uid, this.missedAt);
    }
    super.lose(entity);
  }

  // ---------------------------------------------------------------- news

  protected read(fields: Fields): void {
    const message = readMatchMessage(fields);
    if (message?.t === "hunt") return void this.settleClaim(message.nid, message);
    if (message?.t === "moves" && message.over) this.overHeardAt = Date.now();
    if (message?.t === "leave") this.missing.delete(message.uid);
    if (message) this.apply(message);
  }

  /** Who was lost for their silence is not back because their hidden page answers. */
  protected override believesSnap({ uid, idle }: SnapMessage): boolean {
    return !idle || !this.missing.has(uid);
  }

  protected override applyMove(entry: MoveEntry, entity: MatchEntity | null): void {
    // A fallen player who is back keeps its land and its place on the board.
    if (!entity) this.wantSnapshot(entry.uid);
    if (entry.p && !entity?.alive) this.missedAt = Date.now();
    super.applyMove(entry, entity);
  }

  protected override onArrival(entity: MatchEntity, news: JoinMessage | SnapMessage): void {
    super.onArrival(entity, news);
    this.missing.delete(entity.uid);
    if (isNpc(entity.uid)) this.seenNpc = true;
    else this.seenHumans.set(entity.uid, true);
    if (news.t !== "join") return;
    entity.boxes = news.boxes ?? 0;
    // No refresh follows in a round, so the start land is laid exactly as its owner laid it.
    giveStartLand(this.game, entity, entity.home);
  }

  private claimHunt(box: Pickup, entity: MatchEntity): void {
    const claim = { by: entity.uid, at: serverClockNow() };
    if (!box.nid || !this.settleClaim(box.nid, claim)) return;
    awardBox(this.game, entity, box);
    this.sendTaking(box.nid, { t: "hunt", nid: box.nid, ...claim });
  }

  /** Whether the claim is the best one known. A loser who is played elsewhere is corrected there. */
  private settleClaim(nid: string, { by, at }: HuntClaim): boolean {
    this.takeBox(nid);
    const known = this.claims.get(nid);
    if (!beats({ by, at }, known) || known?.by === by) return false;
    this.claims.set(nid, { by, at });
    const loser = known && this.findByUid(known.by);
    if (loser && !loser.remote) takeBoxBack(this.game, loser);
    return true;
  }
}
