/** Finds the drawing of a hat, a pair of glasses or a shirt print by its shape. */
import { hexOr } from "../../../data/catalogue/wearables";
import { drawClassicTee } from "../../cosmetics/classicTees";
import { drawCoolGlasses } from "../../cosmetics/coolGlasses";
import { drawCoolHat } from "../../cosmetics/coolHats";
import { drawLiveGlasses } from "../../cosmetics/liveGlasses";
import { drawLiveHat } from "../../cosmetics/liveHats";
import { drawLiveTee } from "../../cosmetics/liveTees";
import { drawNeoGlasses } from "../../cosmetics/neoGlasses";
import { drawNeoHat } from "../../cosmetics/neoHats";
import { drawNeoTee } from "../../cosmetics/neoTees";
import { drawPrintShirt } from "../../cosmetics/printShirts";
import { drawWorldGlasses } from "../../cosmetics/worldGlasses";
import { drawWorldHat } from "../../cosmetics/worldHats";
import { accessoryPhase, printBadge, shadeColor } from "../../kit/wearKit";
import { drawBuiltInGlasses } from "./builtInGlasses";
import { drawBuiltInHat } from "./builtInHats";

/** Draws a hat round its anchor on top of the head. */
export function drawHatShape(
  ctx: CanvasRenderingContext2D,
  shape: string,
  tint: string,
  accent: string,
): void {
  // Tints come from peers, and a colour that no canvas reads would throw in every frame.
  const color = hexOr(tint, "#808080");
  ctx.lineJoin = "round";
  ctx.lineCap = "round";
  if (
    drawWorldHat(ctx, shape, color, accent) ||
    drawCoolHat(ctx, shape, color, accent) ||
    drawNeoHat(ctx, shape, color) ||
    drawLiveHat(ctx, shape, color, accent, accessoryPhase)
  ) {
    return;
  }
  drawBuiltInHat(ctx, shape, color, accent, shadeColor(color, -0.28), shadeColor(color, 0.3));
}

/** Draws glasses round the middle of the eye line. */
export function drawGlassesShape(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
): void {
  ctx.strokeStyle = color;
  ctx.lineWidth = 2.4;
  ctx.lineJoin = "round";
  if (
    drawWorldGlasses(ctx, shape, color, accent) ||
    drawCoolGlasses(ctx, shape, color, accent) ||
    drawNeoGlasses(ctx, shape, color, accent) ||
    drawLiveGlasses(ctx, shape, color, accent, accessoryPhase)
  ) {
    return;
  }
  drawBuiltInGlasses(ctx, shape, color, accent);
}

/** Two stripes and a dot, for shapes that have no drawing. */
function drawPlainPrint(ctx: CanvasRenderingContext2D): void {
  ctx.beginPath();
  for (const side of [-1, 1]) {
    ctx.moveTo(7 * side, -12);
    ctx.quadraticCurveTo(0, -8, 7 * side, -3);
  }
  ctx.stroke();
  ctx.beginPath();
  ctx.arc(0, -7, 2.5, 0, Math.PI * 2);
  ctx.fill();
}

/** Draws a print in the slot on the chest, over a badge when it has a background colour. */
export function drawShirtPrintShape(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
  background: string | null,
): void {
  ctx.save();
  // Prints are designed round (0, -7) and shown a little lower.
  ctx.translate(0, 4);
  if (background) printBadge(ctx, background);
  ctx.strokeStyle = accent;
  ctx.fillStyle = accent;
  ctx.lineWidth = 2;
  ctx.lineCap = "round";
  const drawn =
    drawClassicTee(ctx, shape, color, accent, accessoryPhase) ||
    drawPrintShirt(ctx, shape, color, accent) ||
    drawNeoTee(ctx, shape, color, accent) ||
    drawLiveTee(ctx, shape, color, accent, accessoryPhase);
  if (!drawn) drawPlainPrint(ctx);
  ctx.restore();
}
