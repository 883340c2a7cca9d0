/** Glasses of the cool collection. */

/** True when this family knows the shape and has drawn it. */
export function drawCoolGlasses(
  _ctx: CanvasRenderingContext2D,
  _shape: string,
  _colour: string,
  _accent: string,
): boolean {
  return false;
}
