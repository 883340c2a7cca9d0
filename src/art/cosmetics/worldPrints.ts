/** Prints of the campaign worlds. */

/** True when this family knows the shape and has drawn it. */
export function drawWorldPrint(_ctx: CanvasRenderingContext2D, _shape: string, _accent: string): boolean {
  return false;
}
