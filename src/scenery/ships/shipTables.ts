/** One colour scheme of a sailing ship. */
export interface ShipLook {
  /** Light, mid, dark. */
  wood: readonly [string, string, string];
  band: string;
  bandDark: string;
  trim: string;
  sail: string;
  sailShade: string;
  /** "#fffdf6" when absent. */
  sailLight?: string;
  stripe: string;
  flag: "jolly" | "star";
  flagColor: string;
  emblem: string;
  pennant: string;
  /** Square sails without stripes. */
  plainSails?: boolean;
}

export const SHIP_LOOKS: Readonly<Record<string, ShipLook>> = {
  pirate: {
    wood: ["#d8914f", "#a55f2e", "#5c3218"],
    band: "#dc4b3b",
    bandDark: "#a32e25",
    trim: "#ffd56b",
    sail: "#fbf1dc",
    sailShade: "#e2c797",
    stripe: "#e0513f",
    flag: "jolly",
    flagColor: "#262033",
    emblem: "#fbf4e4",
    pennant: "#e0513f",
  },
  heroes: {
    wood: ["#dc9a5a", "#a8653a", "#5a331c"],
    band: "#3a6fe0",
    bandDark: "#20449e",
    trim: "#ffd98f",
    sail: "#fdf6e6",
    sailShade: "#dcd0b6",
    stripe: "#4a82ee",
    flag: "star",
    flagColor: "#2f5fd0",
    emblem: "#ffd46b",
    pennant: "#ff6a8a",
  },
  crimson: {
    wood: ["#c98648", "#95542a", "#4f2a14"],
    band: "#3a2f4a",
    bandDark: "#221b2e",
    trim: "#ffcf5c",
    sail: "#e2503e",
    sailShade: "#9c2b24",
    sailLight: "#ff9a7c",
    stripe: "#e2503e",
    flag: "jolly",
    flagColor: "#1f1a2a",
    emblem: "#fbf4e4",
    pennant: "#ffcf5c",
    plainSails: true,
  },
  navy: {
    wood: ["#dba066", "#a8683a", "#5a3319"],
    band: "#2f5596",
    bandDark: "#1e3a6e",
    trim: "#ffd97a",
    sail: "#fbf3e2",
    sailShade: "#dcc9a2",
    stripe: "#2f5fa8",
    flag: "jolly",
    flagColor: "#b8322c",
    emblem: "#fff4e0",
    pennant: "#2f5fa8",
  },
  emerald: {
    wood: ["#d99a58", "#a3602f", "#583016"],
    band: "#2f9460",
    bandDark: "#1d6a42",
    trim: "#ffdd73",
    sail: "#fdf4de",
    sailShade: "#e0cb98",
    stripe: "#f0b23a",
    flag: "jolly",
    flagColor: "#262033",
    emblem: "#fbf4e4",
    pennant: "#27b3b8",
  },
};

export interface FleetSpec {
  ships: number;
  /** Keys of `SHIP_LOOKS`; ship after ship takes the next one, round and round. */
  looks: readonly string[];
  /** Taken the same way. */
  scales: readonly number[];
}

/** By world id; no other world has ships. */
export const SHIP_FLEETS: Readonly<Partial<Record<string, FleetSpec>>> = {
  pirate: {
    ships: 6,
    looks: ["pirate", "crimson", "navy", "emerald", "pirate", "crimson"],
    scales: [0.8, 0.68, 0.74, 0.66, 0.72, 0.62],
  },
  heroes: { ships: 5, looks: ["heroes"], scales: [0.8] },
};

/** What a baked ship covers, in ship units around its waterline; one unit is one world pixel at scale 1. */
export const SHIP_SPRITE_BOX = { x0: -104, y0: -168, w: 214, h: 184 };

/** Room that a ship needs, in ship units: to each side, and up to its mastheads. */
export const SHIP_HALF_WIDTH = 100;
export const SHIP_MAST_HEIGHT = 160;
/** Height of a ship's mirror image in the water, as a share of the ship's. */
export const SHIP_REFLECTION_SQUASH = 0.4;

/** Cells per second; larger ships sail a little faster. */
export const SHIP_SAIL_SPEED = 0.36;
/** Seconds before and after the end of a lane in which a ship turns. */
export const SHIP_TURN_TIME = 1.1;
