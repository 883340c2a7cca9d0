import { frac } from "../kit";

/** The bats of one world. */
export interface BatFlockConfig {
  /** Wandering flocks on a map of 120 x 120 cells. */
  flocks: number;
  /** Prop types whose tops bats may circle, and at how many of them. */
  roosts: readonly string[];
  maxRoosts: number;
}

/** By world id. */
export const BAT_FLOCKS: Readonly<Partial<Record<string, BatFlockConfig>>> = {
  darkcastle: { flocks: 7, roosts: ["castletower", "cryptgate"], maxRoosts: 6 },
  cemetery: { flocks: 4, roosts: ["cryptgate", "crookedtree"], maxRoosts: 3 },
  carnival: { flocks: 3, roosts: ["hauntedwheel", "hauntedarch"], maxRoosts: 2 },
};

export const DEFAULT_BAT_FLOCK: BatFlockConfig = { flocks: 4, roosts: [], maxRoosts: 0 };

/** How high above a roost's foot bats circle, in prop units, by prop type. */
export const ROOST_TOPS: Readonly<Partial<Record<string, number>>> = { castletower: 78, cryptgate: 58 };
export const DEFAULT_ROOST_TOP = 50;

/** By how much both wings are raised in each frame, in radians. */
export const BAT_WING_ANGLES = [0.95, 0.4, -0.1, -0.62];
/** The frames of one wingbeat. */
export const BAT_FRAME_ORDER = [0, 1, 2, 3, 2, 1];
/** What a frame covers, in bat units around the body; one unit is one world pixel at size 1. */
export const BAT_SPRITE_BOX = { x0: -27, y0: -24, w: 54, h: 42 };
export const BAT_INK = "rgba(6,5,12,0.9)";
export const BAT_RIM = "rgba(196,204,240,0.5)";

/** A fixed value in 0..1 for each number, by which bats differ. */
export function batHash(seed: number): number {
  return frac(Math.sin(127.1 * seed + 311.7) * 43758.5453);
}
