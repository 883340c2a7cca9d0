/** Prints of the cool collection. */

/** True when this family knows the shape and has drawn it. */
export function drawCoolPrint(_ctx: CanvasRenderingContext2D, _shape: string, _accent: string): boolean {
  return false;
}
