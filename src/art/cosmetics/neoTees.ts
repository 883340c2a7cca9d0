/** Prints of the neo collection. */

/** True when this family knows the shape and has drawn it. */
export function drawNeoTee(
  _ctx: CanvasRenderingContext2D,
  _shape: string,
  _colour: string,
  _accent: string,
): boolean {
  return false;
}
