import { MEASURED_CLEARANCE } from "./measuredClearance";

type Clearance = readonly [head: number, hat: number];

/** Set by hand, in place of the measured rows: `npm run labels` leaves these alone. */
const TUNED: readonly (readonly [species: string, row: Clearance])[] = [
  ["kid", [-16, 8.5]],
  ["bunny", [-26.5, 12.5]],
  ["magicalbunny", [-27, 12.5]],
  ["greenalien", [-33.5, 17.5]],
  ["glowalien", [-33.5, 19]],
  ["purplepop", [-34.5, 17.5]],
  ["cosmo", [-32, 18.5]],
  ["jellybot", [-32, 16.5]],
  ["robobee", [-30.5, 17.5]],
  ["train", [-30.5, 10]],
  ["slime", [-20.5, 22.5]],
  ["cloudy", [-25, 21]],
  ["astravale", [-26, 23]],
  ["fairy", [-27, 18]],
  ["turtle", [-13.5, 7.5]],
  ["lollipop", [-8, 9.5]],
  ["crab", [-18, 9.5]],
  ["bot", [-22, 8]],
];

/**
 * Keeps name labels clear of tall features, by rig id, in character units: how high the highest feature
 * stands above the head's top (negative, as y grows downward), and how much room the label leaves above
 * the top of a worn hat.
 */
export const LABEL_CLEARANCE: ReadonlyMap<string, Clearance> = new Map([...MEASURED_CLEARANCE, ...TUNED]);
