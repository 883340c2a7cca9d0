/**
 * One client's monsters of a run. Of those present, the one who came first simulates them and sends frames; all
 * others follow. Everybody applies that rule alone: there is no handshake, and the server has no say.
 */
import { seededRandom } from "../../core/random";
import { electLeader, type PresenceRecords } from "../../online/presence";
import { Every } from "../../online/session/every";
import { RecentMap } from "../../online/session/recentMap";
import type { Point, Projectile, RandomSource } from "../../sim/types";
import type { LandBoard } from "../../sim/world/land";
import { MonsterBroadcaster } from "./broadcaster";
import { BOSS_RUSH } from "./config";
import { type HuntTarget, shooterAt } from "./contacts";
import { type FrameMonster, MonsterFrameReader } from "./frames";
import { MonsterMirror } from "./mirror";
import { ProjectilePool } from "./projectiles";
import { type FiredShot, MonsterSim } from "./simulation";
import { type StagePlan, slotKinds } from "./stagePlans";
import type { MonsterTransport } from "./transport";

/** Seconds for which a monster reels after it has touched somebody. */
const TOUCH_STUN = 0.7;
const STALE_MS = BOSS_RUSH.staleSeconds * 1000;
/** A page whose last tick is so long ago stands still: it is hidden, covered, or counts in. */
const STANDSTILL_MS = 1000;
const MAX_SENDERS = 16;
const LINE_CHECK_SECONDS = 3;

interface MonsterSyncOptions {
  /** "u:" and the account id. */
  uid: string;
  field: LandBoard;
  /** The world's spawn points. */
  starts: readonly Point[];
  targets(): readonly HuntTarget[];
  /** Of the random numbers that place a stage's monsters. */
  seed?: number;
  /** Without one this client is alone, and in charge. */
  transport?: MonsterTransport | null;
}

export class MonsterSync {
  private readonly sim = new MonsterSim();
  private readonly shots = new ProjectilePool();
  /** For `creatures` and `projectiles` of the match. */
  readonly monsters = this.sim.monsters;
  readonly projectiles = this.shots.list;
  /** A follower's last keyframe was of the stage on its own board. Frames don't name theirs. */
  inStep = false;

  private readonly broadcaster = new MonsterBroadcaster();
  private readonly reader = new MonsterFrameReader();
  private readonly mirror: MonsterMirror;
  private readonly transport: MonsterTransport | null;
  private readonly rand: RandomSource;
  private readonly lineCheck = new Every(LINE_CHECK_SECONDS);
  /** The authority is the elected leader. Whoever has no channel plays solo, and is in charge as well. */
  private role: "follower" | "authority" | "solo";
  private plan: StagePlan | null = null;
  /** Id of the newest shot, whoever sent it. */
  private shotSeq = 0;
  /** Each sender's last accepted frame: every client numbers its own. */
  private readonly lastSeq = new RecentMap<{ seq: number; at: number }>(MAX_SENDERS);
  /** Those who may not lead: peers who fell silent, and this client after a stall. */
  private readonly passedOver = new Set<string>();
  /** Seconds since the last frame that was news, of whatever stage. */
  private sinceMessage = 0;
  /** Page time of the last drawn frame, and of the last one in which the monsters moved. */
  private lastFrameAt: number | null = null;
  private lastTickAt = -Infinity;
  private disposed = false;

  constructor(private readonly opts: MonsterSyncOptions) {
    this.mirror = new MonsterMirror(this.monsters, opts.field);
    this.transport = opts.transport ?? null;
    this.rand = seededRandom(opts.seed || 1);
    this.role = this.transport ? "follower" : "solo";
  }

  get inCharge(): boolean {
    return this.role !== "follower";
  }

  /** Fails when the channel can't be joined. */
  async connect(): Promise<void> {
    const { transport } = this;
    if (!transport) return;
    await transport.connect({
      onSnapshot: (text, sender) => this.receive(text, sender),
      onTouch: (id) => {
        if (this.inCharge) this.sim.stun(id, TOUCH_STUN);
      },
      onKeyframeRequest: () => {
        if (this.inCharge) this.broadcaster.forceKeyframe = true;
      },
      onPeers: () => {
        for (const uid of this.passedOver) {
          if (uid !== this.opts.uid && !transport.peers().has(uid)) this.passedOver.delete(uid);
        }
        this.elect();
      },
    });
    this.elect();
    if (!this.inCharge) transport.requestKeyframe();
  }

  /** A follower shows no monsters until a keyframe brings those of the new stage. */
  setStage(plan: StagePlan | null): void {
    if (plan?.stage === this.plan?.stage) return;
    this.plan = plan;
    this.lastSeq.clear();
    this.shots.clear();
    this.broadcaster.restart();
    this.inStep = false;
    this.layStage(this.inCharge ? plan : null);
  }

  /** Once in every frame while the match plays. */
  tick(dt: number): void {
    if (this.disposed) return;
    this.noticeStall();
    this.lastTickAt = performance.now();
    if (this.lineCheck.passes(dt)) this.transport?.check();
    this.shots.step(dt);
    if (this.inCharge) this.simulate(dt);
    else this.follow(dt);
  }

  /**
   * Instead of `tick` in the frames of a count-in: whoever is in charge leaves the monsters standing, but has not stalled.
   * Mates count in at other moments, and need the new monsters by then.
   */
  stand(dt: number): void {
    this.noticeStall();
    if (this.inCharge) this.broadcast(dt, true);
    else this.follow(dt);
  }

  /** This client's player has met a monster, which is stunned for it. */
  reportTouch(id: number): void {
    if (this.inCharge) this.sim.stun(id, TOUCH_STUN);
    else this.transport?.sendTouch(id);
  }

  /** The shot that hits a point. It is spent on this client only. */
  projectilesHitting(x: number, y: number): Projectile | null {
    return this.shots.hitting(x, y);
  }

  async dispose(): Promise<void> {
    this.disposed = true;
    this.role = "follower";
    await this.transport?.dispose();
  }

  // ---------------------------------------------------------------- who is in charge

  private leader(): string | null {
    const peers: PresenceRecords = this.transport?.peers() ?? new Map();
    return electLeader(peers, (uid) => !this.passedOver.has(uid));
  }

  private elect(): void {
    const { uid } = this.opts;
    const shouldLead = (this.leader() ?? uid) === uid;
    if (this.disposed || shouldLead === this.inCharge) return;
    if (shouldLead) this.takeCharge();
    else this.stepDown();
  }

  private takeCharge(): void {
    this.role = "authority";
    this.passedOver.delete(this.opts.uid);
    this.broadcaster.restart();
    // Frames don't name their stage, and the last leader may have left before it learned of this one.
    if (!this.isOfStage(this.monsters.filter(({ active }) => active))) return this.layStage(this.plan);
    this.sim.setPlan(this.plan);
    this.mirror.handOver();
  }

  private stepDown(): void {
    this.role = "follower";
    this.inStep = false;
    this.sinceMessage = 0;
    this.mirror.takeOver();
    this.transport?.requestKeyframe();
  }

  /** Whoever comes back from the background has been passed over by the others, or is about to be. */
  private noticeStall(): void {
    const now = performance.now();
    const stalled = now - (this.lastFrameAt ?? now) > STALE_MS;
    this.lastFrameAt = now;
    if (!stalled || this.role !== "authority") return;
    const { uid } = this.opts;
    if (![...(this.transport?.peers().keys() ?? [])].some((peer) => peer !== uid)) return;
    this.passedOver.add(uid);
    this.stepDown();
  }

  private passOverLeader(): void {
    const leader = this.leader();
    if (leader !== null && leader !== this.opts.uid) this.passedOver.add(leader);
    this.sinceMessage = 0;
    this.elect();
  }

  private fly(id: number, shot: FiredShot): void {
    const by = this.plan && shooterAt(this.monsters, this.plan, shot.kind, shot);
    this.shots.spawn(id, shot.x, shot.y, shot.a, shot.kind, by);
  }

  // ---------------------------------------------------------------- in charge

  private layStage(plan: StagePlan | null): void {
    const { field, starts, targets } = this.opts;
    this.sim.begin(plan, field, starts, this.rand, targets());
  }

  private simulate(dt: number): void {
    const { sim, broadcaster, transport } = this;
    sim.step(dt, this.opts.field, this.opts.targets());
    for (let i = 0; i < sim.firedCount; i++) {
      const shot = sim.fired[i];
      this.shotSeq = (this.shotSeq + 1) & 255;
      this.fly(this.shotSeq, shot);
      if (transport) broadcaster.queueShot(this.shotSeq, shot);
    }
    this.broadcast(dt, false);
  }

  private broadcast(dt: number, standing: boolean): void {
    const { broadcaster, transport } = this;
    if (!transport || !this.plan) return;
    const text = broadcaster.nextFrame(this.monsters, dt, standing);
    if (text !== null) transport.sendSnapshot(text);
  }

  // ---------------------------------------------------------------- following

  private receive(text: string, sender: string | null): void {
    if (sender !== null && this.passedOver.delete(sender)) this.elect();
    const frame = this.inCharge ? null : this.reader.decode(text);
    if (!frame || !this.acceptSeq(sender ?? "", frame.seq)) return;
    this.sinceMessage = 0;
    if (frame.keyframe) this.inStep = this.isOfStage(frame.monsters);
    if (this.inStep) this.mirror.apply(frame);
    // Shots would gather while the page stands still, and all fly at once when it goes on.
    const ticking = performance.now() - this.lastTickAt < STANDSTILL_MS;
    for (const shot of frame.shots) {
      // Once in charge this client counts on from here, or its first shots would be taken for repeats.
      this.shotSeq = shot.id;
      if (ticking && this.inStep) this.fly(shot.id, shot);
    }
  }

  private isOfStage(monsters: readonly FrameMonster[]): boolean {
    const kinds = this.plan ? slotKinds(this.plan) : [];
    return monsters.length === kinds.length && monsters.every(({ id, kind }) => kind === kinds[id]);
  }

  /** False for a repeat or an older frame. After a silence any number is new. */
  private acceptSeq(sender: string, seq: number): boolean {
    const at = performance.now();
    const last = this.lastSeq.get(sender);
    if (last && at - last.at <= STALE_MS) {
      const ahead = (seq - last.seq) & 255;
      if (ahead === 0 || ahead > 128) return false;
    }
    this.lastSeq.set(sender, { seq, at });
    return true;
  }

  private follow(dt: number): void {
    this.sinceMessage += dt;
    const stale = this.sinceMessage > BOSS_RUSH.staleSeconds;
    if (this.plan && this.sinceMessage > BOSS_RUSH.takeoverSeconds) this.passOverLeader();
    if (!this.inCharge) this.mirror.step(dt, stale || !this.inStep);
  }
}

export async function connectMonsterSync(opts: MonsterSyncOptions): Promise<MonsterSync> {
  const sync = new MonsterSync(opts);
  await sync.connect();
  return sync;
}
