/** The scene's measures. One unit is one cell; x runs east, z south and y up: the cell (x, y) lies at (x, height, y). */

/** Height of the land; the sea lies at 0. */
export const LAND_TOP = 0.5;

/** The camera looks north, this far below the horizontal, and never turns. */
const PITCH = (67 * Math.PI) / 180;

/** From the camera's target towards the camera. */
export const TO_CAMERA = { y: Math.sin(PITCH), z: Math.cos(PITCH) } as const;

/** Up on the screen: a billboard spanned by this and the x axis faces the camera. */
export const BILLBOARD_UP = { y: Math.cos(PITCH), z: -Math.sin(PITCH) } as const;

/** Where shadows fall on the ground, as a unit vector. */
export const SHADOW_DIRECTION = {
  x: 0.62 / Math.hypot(0.62, 0.78),
  z: 0.78 / Math.hypot(0.62, 0.78),
} as const;

/** Cells of shadow for each cell of height. */
export const SHADOW_LENGTH = 0.5;

/** What lies flat writes no depth: this order decides what is on top. Everything else follows at 0. */
export const DRAW_ORDER = {
  sea: -3,
  ground: -2,
  trails: -1.1,
  shadows: -1,
  props: -0.75,
  pickups: -0.5,
} as const;
