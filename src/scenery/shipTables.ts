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
  /** Sails without stripes. */
  plainSails?: boolean;
}

/** What a baked ship covers, in ship units around its waterline; one unit is one world pixel at scale 1. */
export const SHIP_SPRITE_BOX = { x0: -104, y0: -168, w: 214, h: 184 };
