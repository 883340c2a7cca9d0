/** Values of a world's `region` mask. */
export const TERRAIN_ZONES = {
  NONE: 0,
  BEACH: 1,
  GRASSLAND: 2,
  JUNGLE: 3,
  MAGIC: 4,
  LAKESIDE: 5,
  HIDDEN: 6,
  ISLET: 7,
} as const;
