/**
 * The records of one match. Positions and distances are in cells, times in seconds; ids are whole. Names with `io`
 * belong to online matches, names with `aon` to rounds that a share of the land wins.
 */
import type { ColorPair } from "../core/color";
import type { BotDifficulty, PowerUpKind } from "../core/tuning";
import type { TextId } from "../i18n/translate";

export interface Point {
  x: number;
  y: number;
}

/** One of the four unit steps. The records are shared and frozen: compare them by value. */
export type Step = Readonly<Point>;

/** Numbers in [0, 1). */
export type RandomSource = () => number;

// ---------------------------------------------------------------- worlds

/** The worlds that have a name; each has a theme, music and a land of its own. */
export type WorldId = TextId<"world.", ".name">;

/** Style of a world's water; it picks the family of the ground painting, too. */
type WaterStyle =
  "ocean" | "river" | "stream" | "sunsetsea" | "lava" | "sky" | "space" | "syrup" | "frozen" | "reef";

export type LightingMode =
  | "sunny"
  | "dappled"
  | "glow"
  | "sunset"
  | "lava"
  | "heavenly"
  | "candy"
  | "carnival"
  | "frost"
  | "aqua"
  | "scifi"
  | "moonlit"
  | "neon";

export type AmbientParticleKind =
  | "ash"
  | "bat"
  | "bird"
  | "bubble"
  | "butterfly"
  | "candyfloat"
  | "cloud"
  | "confetti"
  | "ember"
  | "feather"
  | "firefly"
  | "gull"
  | "insect"
  | "leaf"
  | "magicMist"
  | "meteorTrail"
  | "mist"
  | "nebula"
  | "parrot"
  | "petal"
  | "rainbow"
  | "reflection"
  | "snow"
  | "spacedust"
  | "sparkle"
  | "spirit"
  | "star"
  | "steam"
  | "warmDust"
  | "waterSpark"
  | "wave";

/** Sound beds and random calls under a world's music. */
export type SoundLayer =
  | "birds"
  | "bubbles"
  | "candy"
  | "carnival"
  | "chimes"
  | "coast"
  | "cosmic"
  | "crowd"
  | "energy"
  | "frost"
  | "insects"
  | "jungle"
  | "lava"
  | "magic"
  | "ocean"
  | "owl"
  | "reef"
  | "scifi"
  | "sky"
  | "sparkle"
  | "spooky"
  | "volcano"
  | "wind";

/** Six-digit hex colours with a leading hash. */
export interface ThemePalette {
  /** Top and bottom of the backdrop behind the map. */
  backdropTop: string;
  backdropBottom: string;
  water: string;
  shallow: string;
  /** The two tones of the land. */
  ground: string;
  groundAlt: string;
  /** The two tones of the coast. */
  edge: string;
  edgeAlt: string;
  /** Colours of particles, glows and effects. */
  accent: string;
  glow: string;
}

/** Least distances between props, in cells. */
interface ThemeSpread {
  /** Between any two props. */
  gap: number;
  /** Between two props of one type. */
  same: number;
}

type VoiceWave = "sine" | "triangle" | "square" | "sawtooth";

/** The notes of a world: scale degrees, -1 for a rest. */
interface MusicPhrase {
  /** 32 steps, one loop. */
  melody: readonly number[];
  /** 16 steps, played twice in a loop. */
  bass: readonly number[];
  /** Four chords of three degrees; one sounds every 8 steps. */
  chords: readonly (readonly [number, number, number])[];
}

export interface ThemeMusic extends MusicPhrase {
  /** Beats per minute; a step is a sixteenth note. */
  tempo: number;
  /** Frequency of scale degree 0, in Hz. */
  root: number;
  /** Semitones of the scale degrees above the root. */
  scale: readonly number[];
  /** 16 steps: "k" kick, "s" snare, "h" hi-hat, "." rest. */
  drums: string;
  wave: VoiceWave;
  bassWave: VoiceWave;
  padWave: VoiceWave;
  /** Low-pass cut-off of the melody voice, in Hz. */
  brightness: number;
  /** Share of a step by which every odd step is delayed. */
  swing: number;
  layers: readonly SoundLayer[];
}

/** Where a prop may stand. */
export type PropZone = "sand" | "shore" | "inland" | "land";

/** One scenery entry of a world theme. */
export interface ThemeObjectSpec {
  /** Prop type id. */
  type: string;
  zone: PropZone;
  /** Relative weight of the random pick. */
  weight: number;
  /** Terrain zone the prop belongs to; absent where it may stand in any. */
  region?: number;
}

export interface WorldTheme {
  /** World id. */
  id: string;
  palette: ThemePalette;
  /** Land colours by terrain zone, where the world has zones. */
  regions?: Readonly<Record<number, { ground: string; groundAlt: string }>>;
  /** Props the world may show. The random pick walks them in this order: another order gives other scenery. */
  objects: readonly ThemeObjectSpec[];
  /** Props on a 120 x 120 grid, landmarks included. */
  density: number;
  spread?: ThemeSpread;
  /** Prop type to count on a 120 x 120 grid; placed first, in key order, and never picked at random. */
  landmarks?: Readonly<Record<string, number>>;
  particles: readonly AmbientParticleKind[];
  /** Factor on the amount of ambient particles; 1 when absent. */
  ambientScale?: number;
  water: WaterStyle;
  lighting: LightingMode;
  music: ThemeMusic;
}

/** One prop of the scenery. */
export interface DecoItem {
  /** Where its foot stands. */
  x: number;
  y: number;
  /** Prop type id. */
  type: string;
  /** Size factor. */
  s: number;
  /** Phase of its sway, in radians. */
  p: number;
  /** 0..1; picks a variant. */
  hue: number;
}

export interface ConnectivityReport {
  /** Separate pieces of land left: 1 when all land is connected. */
  patches: number;
  /** Patches sunk. */
  removed: number;
  /** Causeways cut. */
  carved: number;
  /** Share of the land that the largest piece holds, 0..1. */
  mainRatio: number;
}

/** A world's masks: one byte per cell. */
export interface LandMasks {
  /** 1 for land, 0 for water. */
  land: Uint8Array;
  /** 1 on land near water. */
  sand: Uint8Array;
  /** 1 on water near land. */
  shore: Uint8Array;
  /** Terrain zone of each cell, 0 for none. */
  region: Uint8Array;
  connectivity: ConnectivityReport;
}

export interface SpawnReport {
  /** Distance the search asked for between two spawn points. */
  minDistance: number;
  /** Smallest distance it reached. */
  achieved: number;
  /** Random attempts made. */
  attempts: number;
  /** Smallest room around a spawn point divided by the largest, 0..1. */
  spaceRatio: number;
}

/** A generated world. Nothing changes it once it is made; renderers key their caches by the object. */
export interface WorldMap extends LandMasks {
  /** World id in use: an unknown one has become "island". */
  id: string;
  theme: WorldTheme;
  /** Props, sorted by y. */
  deco: DecoItem[];
  /** Spawn points in slot order; never empty. */
  spawns: Point[];
  spawnReport: SpawnReport;
}

// ---------------------------------------------------------------- entities

export type Personality = "EXPLORER" | "AGGRESSIVE" | "DEFENSIVE" | "COLLECTOR" | "RISKY";

export type Mood = "HAPPY" | "EXCITED" | "SURPRISED" | "CELEBRATE" | "DEFEATED" | "ANGRY" | "WORRIED";

type LifeStatus = "ALIVE" | "ELIMINATED";

/** How an entity that joins later looks. */
export interface EntityLook extends ColorPair {
  name: string;
  /** Look codes; empty text for none. */
  hat: string;
  shirt?: string;
  glasses?: string;
  /** Species id. */
  species: string;
  /** Team name, such as "blue". */
  team?: string;
}

/** One position stamp of a remote entity. */
interface PositionSample extends Point {
  /** Match time here when the stamp arrived. */
  t: number;
  /** The owner's match time of the stamp. */
  ts: number;
}

/** An entity has entered a cell. */
export interface Visit {
  cell: number;
  /** Seconds on the server's clock; undefined where a peer doesn't tell them. */
  at: number | undefined;
}

/** What a peer's entity did on a cell. It counts here once the entity is drawn there. */
export interface RemoteVisit extends Visit {
  /** The owner's match time, up to which it has happened. */
  ts: number;
  /** Set where the news is that it cut this entity's trail there: it isn't entered then. */
  victim?: MatchEntity;
}

/**
 * A player, a bot or an NPC: a bot of an online match, which one client plays for everybody. Only `createEntity` makes
 * one: all entities share one shape, so what an entity lacks is undefined rather than missing.
 */
export interface MatchEntity {
  /** Place in the entity list and value in the grids, 0 to 126. */
  id: number;
  /** True for the local human only. */
  isPlayer: boolean;
  name: string;
  /** Body colours, six-digit hex. */
  base: string;
  light: string;
  /** Look codes; empty text for none. */
  hat: string;
  shirt: string;
  glasses: string;
  /** Species id. */
  species: string;
  /** Team name; undefined when it plays alone. Screens and sessions write it at any time. */
  team: string | undefined;

  /** Current cell. */
  cx: number;
  cy: number;
  /** Grid mode: progress toward the next cell along `dir`, 0..1. */
  t: number;
  dir: Step;
  /** Turn to take at the next cell. Remote: the direction that its owner reported last. */
  queued: Step | null;
  /** Base speed in cells per second. */
  speed: number;

  /**
   * Steers freely; never switched back. A bot does from its first plan on, a moment after it appears. Until then it
   * goes along the grid, as the tutorial's player always does.
   */
  free: boolean;
  /** Position in free mode. */
  px: number;
  py: number;
  /** Heading in radians: 0 = +x, growing toward +y. */
  heading: number;
  /** Angle it turns toward; null goes straight. */
  steerTo: number | null;
  /** The last move covered less than 0.3 of its length. */
  stuck: boolean;
  /** Where the player was stuck last. */
  stuckAt: Point;
  /** The shore has turned the last move aside: much less of it than asked led along the heading. */
  aside: boolean;
  /** Steering turns it at once; set by the screens during a count-in. */
  aimFree: boolean;

  /** Cells of the open trail, oldest first, and the same cells as a set. */
  trail: number[];
  trailSet: Set<number>;
  /** Drawn trail: x0, y0, x1, y1, ... */
  trailPts: number[];
  /**
   * Copy of a local entity's trail when it was last cleared, and the match time of that. A cut that a peer reports a
   * moment later may still be true.
   */
  recentTrail: number[];
  recentTrailAt: number;

  /** Home cell. */
  home: Point;
  /** Cells it owns; kept by `setOwner`. */
  cells: number;

  personality: Personality;
  /** Error rate of a bot, 0..1. */
  mistake: number;
  /** Planning quality and rate of a bot, 0..1; undefined counts as 0.35. */
  iq: number | undefined;
  /** Match time before which the quick hazard check rests. */
  nextPanicAt: number;

  alive: boolean;
  /** The same as `alive`; whoever writes one writes both. */
  lifeStatus: LifeStatus;
  /** Seconds since the elimination, capped at `DEATH_SECONDS`. */
  deathT: number;
  /** Match time of the elimination. */
  eliminatedAt: number;
  /** Killer's id, -1 for none; undefined before the first elimination. */
  killedBy: number | undefined;

  mood: Mood;
  /** Seconds the mood still holds. */
  moodT: number;
  /** Body lean for drawing. */
  lean: number;
  /** Seconds a special face still shows. */
  face: number;
  /** Seconds of protection from elimination. */
  protect: number;
  /** Id of the rival from whom a shield has just saved it, and until when that rival can't fell it, by `ruleClock`. */
  savedFrom: number;
  savedUntil: number;
  /** Seconds and speed factor of a slow. */
  slowT: number;
  slowMul: number;
  /** Seconds left of a dash, and until the next one. */
  dashTimer: number;
  dashCd: number;
  /** Seconds left of each active power-up. */
  boosts: Partial<Record<PowerUpKind, number>>;
  /** Mark under look-alikes: 0 none, 1 to 3. */
  marker: number;
  /** Holds the most land of a round. */
  aonLeader: boolean;

  /** Network id: "u:" and the account id for players, "npc:..." for NPCs, else empty. */
  uid: string;
  /** Controlled by another client, which is called its owner. */
  remote: boolean;
  /** Left the match; its slot may be used again. */
  departed: boolean;
  /** Cells a remote entity has still to enter. */
  pending: RemoteVisit[];
  /** Cells entered since the session last sent them. */
  visited: Visit[];
  /** Match time of the last news about it. */
  lastSeen: number;
  /** Eliminations credited; power-up boxes taken, in a box rush hunt boxes instead. */
  kos: number;
  boxes: number;
  /** Where it has lived, oldest first, at most 6 places. A new life begins away from them. */
  ioPast: Point[];

  /** Turn memory of grid-mode bots: the last two directions and the cell of the turn. */
  lastDir: Step | undefined;
  prevDir: Step | undefined;
  turnCx: number;
  turnCy: number;

  /** Remote: land as its owner counts it. */
  reportedCells: number | undefined;
  /** Remote: smoothed position at which it is drawn; NaN until the first frame. */
  shownX: number;
  shownY: number;
  /** Remote: newest position stamps, oldest first, at most 12. */
  posBuf: PositionSample[];
  /** Remote: playback clock, in the owner's match time; NaN until it runs. */
  playT: number;
  /** Remote: how far the playback clock runs behind the newest stamp, 0.1 to 0.2 s. */
  playLag: number;
  /** Remote: walking-rate factor, 0.75 to 1.45. */
  remoteRate: number;
  /** Remote: second on the server's clock at which an entity of this client cut its open trail, else -Infinity. */
  cutAt: number;
}

// ---------------------------------------------------------------- pickups

/** Coin, power-up box, hunt box. A mission box is a "HUNT", too, and carries the mark `mission`. */
export type PickupKind = "COIN" | "BOX" | "HUNT";

export interface Pickup extends Point {
  kind: PickupKind;
  /** Taken in this step; leaves the list at the step's end. */
  taken: boolean;
  /** Phase of its bobbing, in radians. */
  p: number;
  /** Big coin. */
  big?: true;
  /** Network id. */
  nid?: string;
  /** The box that starts a mission. */
  mission?: true;
}

// ---------------------------------------------------------------- effects

/** A floating text. */
interface Splash extends Point {
  text: string;
  color: string;
  /** Seconds left. */
  life: number;
}

/** A growing ring. */
interface Burst extends Point {
  color: string;
  /** Seconds left. */
  life: number;
  /** Radius, in units of 0.35 cells. */
  r: number;
}

export type ParticleShape = "dot" | "pixel" | "star" | "spark";

export interface Particle extends Point {
  /** Velocity in cells per second. */
  vx: number;
  vy: number;
  /** Seconds left, and seconds at birth. */
  life: number;
  max: number;
  color: string;
  /** World pixels. */
  size: number;
  shape: ParticleShape;
}

/** Marks where someone fell. */
interface KoMarker extends Point {
  color: string;
  /** Seconds left. */
  life: number;
  /** Who fell. */
  name: string;
  /** Shown text, kept by the 2D renderer. */
  label?: string;
}

/** A taken pickup on its way to its taker. */
export interface Flyer extends Point {
  kind: PickupKind;
  big?: true;
  /** Phase of the pickup's bobbing, in radians. */
  p: number;
  /** The taker's id. */
  to: number;
  /** Progress, 0..1. */
  t: number;
}

/** The wave over the land that the local player has just captured. */
export interface PaintWave {
  /** First and last cell of each captured run within a row, in pairs, inclusive. */
  runs: number[];
  /** Where it starts. */
  ox: number;
  oy: number;
  /** Bounds of the captured cells. */
  x0: number;
  y0: number;
  x1: number;
  y1: number;
  /** Distance from the origin to the farthest captured cell. */
  reach: number;
  /** Seconds it takes. */
  dur: number;
  /** `fxTime` of the capture. */
  at: number;
  /** The capturer's colours. */
  base: string;
  light: string;
  /** Serial: 1 for the app's first wave. */
  n: number;
  /** Sparks on its edge still to come, soonest first; `t` in seconds after `at`. */
  sparks: (Point & { t: number })[];
}

// ---------------------------------------------------------------- mode rules

type MissionKind = "ELIMINATE" | "COINS";

export interface ActiveMission {
  kind: MissionKind;
  /** Count to reach. */
  goal: number;
  /** The count when the mission began. */
  base: number;
  /** Seconds left. */
  left: number;
}

export interface IoMissionState {
  active: ActiveMission | null;
  /** Outcome on show; `life` in seconds. */
  result: { won: boolean; kind: MissionKind; life: number } | null;
  /** Seconds until a mission box may appear. */
  next: number;
  /** Missions finished. */
  serial: number;
}

/** Newcomers of an offline match. */
interface NpcWave {
  /** Seconds between two newcomers. */
  every: number;
  /** Entities at which the waves stop for good. */
  max: number;
  /** No newcomer when fewer seconds than this are left. */
  endMargin: number;
  /** Match time of the next newcomer. */
  next: number;
  /** Newcomers so far. */
  added: number;
}

/** A takeover on its way: the victim's land changes hands cell by cell. */
export interface AonSweep {
  /** Ids of victim and killer. */
  from: number;
  to: number;
  /** The killer's kept trail cells, then the victim's land, nearest first. */
  cells: number[];
  /** Match time of the elimination. */
  at: number;
  /** Seconds it takes. */
  dur: number;
  /** Cells handled so far. */
  done: number;
  /** Kept trail cells at the front of `cells`. */
  keep: number;
}

interface RoundWinner {
  uid: string;
  name: string;
  color: string;
}

// ---------------------------------------------------------------- hooks

/** Installed by an online session. Every call comes from inside a step; the session sends at once. */
export interface NetHooks {
  /** A local entity was eliminated. */
  onDeath(victim: MatchEntity, killerUid: string | null): void;
  /** A local entity captured these cells, ascending. */
  onCapture(entity: MatchEntity, cells: number[]): void;
  /** A local entity cut a remote one, or a remote one laid trail where a local rival stands. */
  onCut(victim: MatchEntity, cutter: MatchEntity, cell: number): void;
  /** A shield saved a local entity; this is what remains of its trail. */
  onLine(entity: MatchEntity, trail: number[]): void;
  /** This client placed a box; it carries its `nid`. */
  onBoxSpawn(pickup: Pickup): void;
  onBoxTaken(nid: string, taker: MatchEntity): void;
  /** A local entity won the round. */
  onWin?(winner: MatchEntity): void;
}

/** Decides who gets a hunt box. */
interface BoxHuntHooks {
  onClaim(pickup: Pickup, entity: MatchEntity): void;
}

/** A circle in which nobody may spawn. */
export interface SpawnHazard extends Point {
  r: number;
}

// ---------------------------------------------------------------- the boss rush

export type ShotKind = "fire" | "volt" | "gust" | "hex" | "wave";

export type MonsterKind =
  "splotch" | "wraith" | "brute" | "hexer" | "tide" | "ember" | "volt" | "gale" | "champion" | "boss";

export interface Monster extends Point {
  /** Slot, 0 to 31. */
  id: number;
  kind: MonsterKind;
  /** Takes part in the current stage. */
  active: boolean;
  /** Velocity in cells per second. */
  vx: number;
  vy: number;
  state: "ROAM" | "CHASE" | "STUNNED" | "AIM";
  /** Seconds until it may aim again. */
  cool: number;
  /** Seconds of wind-up left; 0 when it isn't aiming. */
  aim: number;
  /** Angle it aims at, in radians. */
  aimA: number;
  /** Phase of its hop, 0..1. */
  hop: number;
  /** 1 faces right, -1 left. */
  face: number;
  /** Seconds alive. */
  age: number;
  /** Seconds of stun left. */
  stun: number;
  /** Seconds until the next roaming turn. */
  wander: number;
  /** 0..1; colour variation. */
  hue: number;
}

export interface Projectile extends Point {
  /** 8-bit id given by the client that runs the monsters; -1 when idle. */
  shotId: number;
  active: boolean;
  kind: ShotKind;
  /** Who fired it; null where that is not known. */
  by: MonsterKind | null;
  /** Velocity in cells per second. */
  vx: number;
  vy: number;
  /** Seconds in flight. */
  age: number;
  /** Flight angle in radians. */
  a: number;
}

// ---------------------------------------------------------------- the match

/** What a match is built from. */
export interface MatchConfig {
  /** The player's body colours. */
  color: ColorPair;
  /** The player's shown name; the word for "you" when absent. */
  name?: string;
  /** Look codes of the player. */
  hat?: string;
  shirt?: string;
  glasses?: string;
  /** The player's species id. */
  species?: string;
  /** World id; the island when absent or unknown. */
  worldId?: string;
  /** World seed, 7 when absent. */
  seed?: number;
  /** Seed of spawn points and bot colours. */
  spawnSeed?: number;
  /** Spawn points to prepare. */
  spawnSlots?: number;
  /** Spawn point of the player; wraps around. */
  playerSlot?: number;
  /** Makes the match online; `uid` is the local account id. */
  io?: { uid: string };
  /** Of an offline match. With `spawnSlots` given, every spawn point but the player's gets a bot instead. */
  bots?: number;
  /** Of the bots; "NORMAL" when absent. */
  difficulty?: BotDifficulty;
  /** Factors on the bots' speed and error rate, 1 when absent. */
  botSpeedScale?: number;
  botMistakeScale?: number;
  /** 0..1, 0.35 when absent. */
  botIQ?: number;
  /** Bots never chase the local player. */
  gentleBots?: boolean;
  /** No time limit. */
  untimed?: boolean;
  /** 150 when absent. */
  matchSeconds?: number;
  /** False turns power-up boxes off. */
  boxes?: boolean;
}

/** The local player's elimination. */
interface EliminationInfo {
  eliminated: boolean;
  /** Match time. */
  at: number;
  by: { name: string; color: string } | null;
  /** The player ran into their own trail. Others without a rival had no land left, or came back fallen from a reload. */
  ownTrail: boolean;
}

/** One match. The page that created it owns it; the simulation and the online sessions change it in place. */
export interface MatchState {
  world: WorldMap;
  /** Owner of each cell: entity id or -1. Only `territory.ts` writes it; a new board is a new array. */
  owner: Int8Array;
  /** Owner of the open trail on each cell: entity id or -1. A new board is a new array. */
  trailOwner: Int8Array;
  /** Online: seconds on the server's clock at which an entity of this client last laid trail on each cell. */
  trailAt: Float64Array;
  /** When each cell was last captured, by whomever, by `ruleClock`. */
  capturedAt: Float64Array;
  /** Rises with every change of `owner`. */
  landVersion: number;
  /** Number of land cells. */
  landCells: number;
  /** Place in the list = id; entity 0 is the local player. */
  entities: MatchEntity[];
  pickups: Pickup[];

  splashes: Splash[];
  bursts: Burst[];
  particles: Particle[];
  markers: KoMarker[];
  flyers: Flyer[];
  paintWave: PaintWave | undefined;
  /** Power-up the local player has just opened; `life` in seconds. */
  reveal: { kind: PowerUpKind; life: number } | null;
  /** Camera shake, 0..1. */
  shake: number;
  /** Camera zoom pulse, 0..1. */
  zoomPulse: number;

  /** Match time. */
  time: number;
  /** Effects clock; runs on during a count-in. */
  fxTime: number;
  /** Seconds left; infinite without a limit. */
  timeLeft: number;
  paused: boolean;
  /** The only mark of an ended match. Screens may clear it, with `winnerId`, and play on. */
  over: boolean;
  winnerId: number | null;
  /** Living entities. */
  aliveCount: number;
  /** Share of the entities eliminated, 0..1. */
  tension: number;
  /** Each life of the local player has a record of its own. */
  elimination: EliminationInfo;
  /** Entity the camera follows; null for the local player. */
  spectateId: number | null;

  /** The local player's tallies of this life. */
  coins: number;
  xp: number;
  captures: number;
  powerUpsUsed: number;
  boxesOpened: number;
  coinsCollected: number;
  playerKOs: number;
  /** Coin icons the local player collected in all its lives, as missions count them; a big coin counts 2. */
  coinIcons: number;

  /** Seconds until the next power-up box. */
  boxTimer: number;
  /** This client places power-up boxes. */
  boxesEnabled: boolean;
  /** Coins placed so far. */
  coinSerial: number;

  /** Set while a session runs the match online. */
  io: NetHooks | null;
  /** Local account id in the network ids of boxes. */
  ioUid: string;
  /** This client is the shepherd, which places the boxes of an online map. */
  ioShepherd: boolean;
  /** Serial of the network ids of boxes. */
  ioBoxCounter: number;
  /** Factor on the local player's capture XP. */
  ioCaptureBonus: number;
  /** Factor on the number of boxes of an online map. */
  ioBoxBonus: number;
  /** Terrain zone favoured for new boxes; 0 for none. */
  ioBoxRegion: number;
  /** Only in a box rush, where power-up boxes don't count into `boxes`. */
  boxHunt: BoxHuntHooks | null;
  /** Where the dead local player will come back. */
  spawnHint: Point | null;
  /** Seconds since 1970. Sessions put the server's clock here. */
  wallClock: () => number;

  /** Departed and dead entities keep their land, and teams spawn together. */
  keepTerritory: boolean;
  /** Whoever falls loses all land to the killer. */
  allOrNothing: boolean;
  /** A share of the land wins the round. */
  classicWin: boolean;
  /** The round's winner, and the wall-clock second of the win. */
  aon: { winner: RoundWinner | null; at: number };
  aonSweeps: AonSweep[];
  /** Takeovers won by the local player. */
  aonTakeovers: number;
  /** The last of them: victim, percent of the land, match time, seconds of the sweep. */
  aonLast: { name: string; pct: number; at: number; dur: number } | null;
  /** Bots never chase the local player. */
  gentleBots: boolean;
  /** Bots guard their trails and aim at those of others. */
  smartNpc: boolean;
  npcWave: NpcWave | undefined;
  ioMissions: IoMissionState | undefined;

  /** The boss rush fills these. */
  creatures: Monster[] | null;
  /** What the stage's champion fires. */
  creatureShot: ShotKind | null;
  projectiles: Projectile[] | null;
  /** The revive post. */
  shop: Point | null;
  spawnHazards: (() => readonly SpawnHazard[]) | undefined;
  /** Called instead of eliminating the local player. */
  onPlayerDown: (() => void) | undefined;
}
