/** Glasses that move. */

/** True when this family knows the shape and has drawn it. */
export function drawLiveGlasses(
  _ctx: CanvasRenderingContext2D,
  _shape: string,
  _colour: string,
  _accent: string,
  _phase: number,
): boolean {
  return false;
}
