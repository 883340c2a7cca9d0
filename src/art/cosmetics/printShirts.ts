/** Prints of the first shirts and of the hiphop collection, and the way to the other still prints. */
import { drawCoolPrint } from "./coolPrints";
import { drawWorldPrint } from "./worldPrints";

/** True when this family knows the shape and has drawn it. The fabric's colour is not used. */
export function drawPrintShirt(
  ctx: CanvasRenderingContext2D,
  shape: string,
  _colour: string,
  accent: string,
): boolean {
  ctx.lineCap = "round";
  ctx.lineJoin = "round";
  return drawWorldPrint(ctx, shape, accent) || drawCoolPrint(ctx, shape, accent);
}
