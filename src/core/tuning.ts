/** The game's tuning values. Only the grid's size changes while the app runs. */

// ---------------------------------------------------------------- the grid

/**
 * The shared grid. Cell (x, y) has the index y * w + x. Every per-cell array is only valid while the grid
 * keeps the size it was built with.
 */
export const GRID = {
  /** Cells across. */
  w: 120,
  /** Cells down. */
  h: 120,
  /** World pixels per cell; never changes. */
  cell: 20,
};

/** Pages set their mode's size before they build a match, and 120 when they leave. */
export function setGridSize(w: number, h = w): void {
  GRID.w = w;
  GRID.h = h;
}

/** Cells that the shorter side of the view shows. */
const VIEW_CELLS = 19.65;
/** On very small screens fewer cells show, in place of smaller ones. */
const MIN_VIEW_SCALE = 0.6875;

/** Screen pixels per world pixel, for a view whose shorter side has that many pixels. */
export function viewScale(side: number): number {
  return Math.max(MIN_VIEW_SCALE, side / (VIEW_CELLS * GRID.cell));
}

// ---------------------------------------------------------------- movement

export const MOVEMENT = {
  /** Cells per second of a player. */
  speed: 10,
  /** Cells per second during a dash. */
  dashSpeed: 17,
  /** Seconds a dash lasts. */
  dashDuration: 0.6,
  /** Seconds before the next dash. */
  dashCooldown: 6,
  /** Radius in cells of the land everyone starts with. */
  startRadius: 4,
};

/** Length of the death animation, in seconds. */
export const DEATH_SECONDS = 1.2;

/** Bots by difficulty: cells per second, and how often they err. */
export const BOT_DIFFICULTY = {
  EASY: { botSpeed: 6.8, mistake: 0.5 },
  NORMAL: { botSpeed: 7.4, mistake: 0.3 },
  HARD: { botSpeed: 8, mistake: 0.16 },
  EXPERT: { botSpeed: 8.8, mistake: 0.06 },
};

export type BotDifficulty = keyof typeof BOT_DIFFICULTY;

/** XP needed to complete a level. The server counts the same in `private.pay`. */
export function xpForLevel(level: number): number {
  return 120 + 90 * level;
}

// ---------------------------------------------------------------- power-ups

export type Rarity = "COMMON" | "RARE" | "EPIC" | "LEGENDARY" | "MYTHIC" | "SECRET";

export const RARITY_COLORS: Record<Rarity, string> = {
  COMMON: "#8bd47c",
  RARE: "#57b8ff",
  EPIC: "#b07bff",
  LEGENDARY: "#ffb02e",
  MYTHIC: "#ff5ea8",
  SECRET: "#2b2038",
};

export type PowerUpKind = "SPEED" | "SHIELD" | "DASH" | "MAGNET" | "FREEZE" | "TERRITORY" | "LUCKY";

export interface PowerUpDef {
  /** English, as `description`. Players read the text `powerup.<kind>.label`. */
  label: string;
  color: string;
  icon: string;
  /** Seconds the boost runs; 0 for an instant effect. */
  duration: number;
  /** How often it helps, where the HUD shows that in place of the seconds. A SHIELD ends with its time all the same. */
  uses?: number;
  /** SPEED, FREEZE: speed factor. MAGNET: reach in cells. TERRITORY: XP factor. LUCKY: coin factor. */
  strength: number;
  rarity: Rarity;
  /** Relative weight when a box draws its kind; 0 is never drawn. */
  spawnWeight: number;
  description: string;
}

/** The weighted draw of a box walks the kinds in this order. */
export const POWER_UPS: Record<PowerUpKind, PowerUpDef> = {
  SPEED: {
    label: "Speed",
    color: "#ffb43d",
    icon: "\u26a1",
    duration: 8,
    strength: 1.45,
    rarity: "COMMON",
    spawnWeight: 26,
    description: "Move much faster",
  },
  SHIELD: {
    label: "Shield",
    color: "#57d1ff",
    icon: "\u{1f6e1}",
    duration: 8,
    uses: 1,
    strength: 1,
    rarity: "RARE",
    spawnWeight: 18,
    description: "Survive one hit",
  },
  // No box gives it: it stands here for its upgrades.
  DASH: {
    label: "Dash",
    color: "#ff7a59",
    icon: "\u{1f4a8}",
    duration: 0,
    uses: 1,
    strength: 1,
    rarity: "COMMON",
    spawnWeight: 0,
    description: "Instant dash recharge",
  },
  MAGNET: {
    label: "Magnet",
    color: "#ff7bc4",
    icon: "\u{1f9f2}",
    duration: 8,
    strength: 8,
    rarity: "COMMON",
    spawnWeight: 18,
    description: "Pull nearby coins",
  },
  FREEZE: {
    label: "Freeze",
    color: "#9fe8ff",
    icon: "\u2744\ufe0f",
    duration: 5,
    strength: 0.5,
    rarity: "EPIC",
    spawnWeight: 8,
    description: "Slow every opponent",
  },
  TERRITORY: {
    label: "Territory Boost",
    color: "#6ee87f",
    icon: "\u{1f3dd}",
    duration: 10,
    strength: 2,
    rarity: "EPIC",
    spawnWeight: 7,
    description: "Double capture rewards",
  },
  LUCKY: {
    label: "Lucky Color",
    color: "#ffd93d",
    icon: "\u2728",
    duration: 10,
    strength: 1.5,
    rarity: "LEGENDARY",
    spawnWeight: 4,
    description: "Sparkling bonus coins",
  },
};

export const BOXES = {
  /** Power-up boxes kept on an offline map. */
  MAX_ACTIVE_BOXES: 8,
  /** Shortest and longest seconds before a missing box is replaced. */
  MIN_RESPAWN_TIME: 3,
  MAX_RESPAWN_TIME: 8,
  /** Seconds the player's power-up reveal stays up. */
  REVEAL_SECONDS: 1.2,
  /** Coins placed on a 120 x 120 map. */
  COIN_COUNT: 34,
};

// ---------------------------------------------------------------- the box rush

export const BOX_RUSH = {
  /** Length of a round in seconds. */
  roundSeconds: 300,
  /** Most untaken hunt boxes on the map. */
  activeBoxes: 12,
  /** Seconds between two new hunt boxes while at least one is out. */
  spawnEvery: 1.25,
  /** Seconds until an eliminated player comes back. */
  respawnSeconds: 3,
  /** A bot heads for the nearest untaken hunt box closer than this, in cells. */
  npcSeek: 32,
};

// ---------------------------------------------------------------- shared worlds

/**
 * The server admits players only to channels whose names it knows: a change of any `channelFor` needs a migration for
 * `private.channel_allowed`.
 */
export const IO_CONFIG = {
  /** Realtime channel of a session that names no world. */
  channel: "quillmoor-io-world-2",
  channelFor: (worldId: string): string => `quillmoor-io-${worldId}-2`,
  /** Cells across and down. */
  gridSize: 180,
  /** Seconds between two position messages. */
  sendInterval: 0.05,
  /** Match seconds without a message after which a remote entity is removed. */
  staleSeconds: 6,
  /** Seconds between two channel health checks. */
  healthCheckInterval: 1.5,
  /** Milliseconds of silence, while others are present, after which the channel is rebuilt. */
  zombieSilenceMs: 3500,
  /** Seconds between two checks for present players without an entity. */
  reconcileInterval: 5,
  /** Preferred distance in cells of a spawn from others and from past places. */
  spawnDistance: 58,
  /** The least such distance, in cells, when room is short. */
  minSpawnDistance: 30,
  /** Seconds before a dead NPC comes back. */
  npcRespawnDelay: 3,
  /** Players plus NPCs a world is filled up to. */
  populationTarget: 8,
  maxNpcs: 8,
  /** Weights of territory percent, eliminations and boxes in the score. */
  score: { territory: 1, ko: 2.5, box: 0.6 },
  /** Wall-clock seconds from the start of one world event to the start of the next. */
  eventSlotSeconds: 240,
  /** Seconds an event runs at the start of its slot. */
  eventDurationSeconds: 90,
};

/** The all-or-nothing worlds. */
export const AON_CONFIG = {
  /** Percent of the land that wins the round. */
  winPercent: 90,
  /** Coins for the winner. */
  reward: 250,
  /** Seconds the winner is shown before the next round. */
  resultSeconds: 8,
  /** The world of the mode's open room; its players are those that the menus count. */
  world: "summer",
  channelFor: (worldId: string): string => `quillmoor-aon-${worldId}-2`,
};

/** The classic worlds; fields as in `AON_CONFIG`. */
export const CLASSIC_IO_CONFIG = { winPercent: 85, reward: 250, resultSeconds: 8 };

export const AON_CAMPAIGN_CONFIG = {
  channelFor: (worldId: string): string => `quillmoor-aoncamp-${worldId}-2`,
};

/** World events, with English texts. `online/worlds/events.ts` holds their times and rules. */
export const IO_EVENTS = {
  RUSH_HOUR: {
    label: "RUSH HOUR",
    blurb: "Extra Rush Boxes are appearing!",
    color: "#ffb02e",
    icon: "\u{1f381}",
  },
  COLOR_STORM: {
    label: "COLOR STORM",
    blurb: "Grasslands count double on the leaderboard!",
    color: "#b07bff",
    icon: "\u{1f300}",
  },
  TERRITORY_FRENZY: {
    label: "TERRITORY FRENZY",
    blurb: "Capture rewards are boosted!",
    color: "#6ee87f",
    icon: "\u{1f3dd}",
  },
  MYSTERY_ISLAND: {
    label: "MYSTERY ISLAND",
    blurb: "The hidden isle is glowing with treasure!",
    color: "#4aa8ff",
    icon: "\u{1f5dd}",
  },
};

export type IoEventKind = keyof typeof IO_EVENTS;

// ---------------------------------------------------------------- the tutorial's rivals

/** The bots of matches wear `OPPONENT_COLORS`. */
export const PLAYER_PALETTE = [
  { name: "Pink", base: "#ff5ea8", light: "#ffa6d1" },
  { name: "Blue", base: "#5b7bff", light: "#a8b9ff" },
  { name: "Orange", base: "#ffa42b", light: "#ffd08a" },
  { name: "Violet", base: "#9b5bff", light: "#c9a6ff" },
  { name: "Mint", base: "#22c1a0", light: "#89e8d6" },
  { name: "Sun", base: "#ffd93d", light: "#ffeda1" },
  { name: "Lagoon", base: "#39d5ff", light: "#a9ecff" },
  { name: "Coral", base: "#ff6b5b", light: "#ffb1a6" },
];
