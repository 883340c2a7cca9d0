/** Moving hats of the halloween collection. */
import { TAU } from "../../core/numbers";
import { oval, type Surface } from "../kit/artKit";
import { bar, clipped, dome, fillShape, strokeShape } from "../kit/flatShapes";
import { shadeColor } from "../kit/wearKit";
import { drawBat, drawJackOLantern, drawSpider } from "./figures";
import { paintWear, type WearPainter } from "./painters";

/** Colour of the bat and the spider: darker ones drown in the hat's outline. */
const PALE = "#9a86e8";

/** The ribbed cuff of a beanie. */
export function ribbedCuff(ctx: Surface, color: string, ribs: string): void {
  bar(ctx, -13.8, -3.2, 27.6, 6, 2.4, color);
  let lines = "";
  // Eleven ribs, 2.3 apart, from x = -11.5 to 11.5.
  for (let k = 0; k <= 10; k++) lines += `M${-11.5 + 2.3 * k} -2.2 V1.8`;
  strokeShape(ctx, lines, ribs, 0.7);
}

const pumpkin: WearPainter = (ctx, color, accent, phase) => {
  // The stalk and leaves follow, because the stalk starts at y = -17, inside the pumpkin, whose
  // top is at -18.5.
  drawJackOLantern(ctx, 0, -8, 15, 10.5, color, accent, phase);
  const leaf = "#4fa83a";
  strokeShape(ctx, "M0 -17 Q1 -22 4 -23", "#3d7a2e", 2.6);
  oval(ctx, -4, -19.5, 3.6, 1.6, leaf, 0.5);
  strokeShape(ctx, "M2 -19 C5 -18 6 -21 8 -19", leaf, 0.9);
};

const witchHat: WearPainter = (ctx, color, accent, phase) => {
  const angle = TAU * phase;
  const flap = Math.abs(Math.sin(4 * angle));
  // The upper half of the orbit is the far side. The tiny margin matters at phase 1, where
  // rounding makes the sine a hair below zero: without it the bat would count as behind there, but
  // in front at phase 0.
  const behind = Math.sin(angle) < -1e-6;
  const bat = () =>
    drawBat(ctx, 17 * Math.cos(angle), -15 + 5 * Math.sin(angle), behind ? 0.85 : 1, flap, PALE);

  // Only one of the two calls runs: a far bat goes under the hat, a near one over it.
  if (behind) bat();
  oval(ctx, 0, 0, 19, 5, shadeColor(color, -0.25));
  fillShape(ctx, "M-10 -1 Q-4 -16 0 -25 Q5 -31 11 -29 Q5 -26 4 -18 Q6 -8 10 -1 Z", color);
  bar(ctx, -10.4, -6, 20.8, 4.4, 1.2, accent);
  ctx.beginPath();
  ctx.roundRect(-2.6, -6.6, 5.2, 5.6, 0.8);
  ctx.strokeStyle = "#ffcc33";
  ctx.lineWidth = 1.2;
  ctx.stroke();
  if (!behind) bat();
};

const spiderBeanie: WearPainter = (ctx, color, accent, phase) => {
  dome(ctx, 0, 0, 13, 12.5, color);
  // Threads from a corner on the upper left, and two rings across them.
  let web = "M-1 -12 A4 4 0 0 1 -9 -12 M3 -12 A8 8 0 0 1 -13 -12";
  for (let k = 0; k <= 5; k++) {
    const angle = Math.PI * (1 + k / 5);
    // The sine is negated, so the threads fan out downward: k = 1 runs 16.2 left and 11.8 down. At
    // length 20 they leave the dome, hence the clip, which repeats the dome's 13 by 12.5.
    web += `M-5 -12 l${20 * Math.cos(angle)} ${-20 * Math.sin(angle)}`;
  }
  clipped(ctx, "M-13 0 A13 12.5 0 0 1 13 0 Z", () => strokeShape(ctx, web, shadeColor(color, 0.35), 0.6));
  ribbedCuff(ctx, accent, shadeColor(accent, -0.35));
  // Swings between 4 and 8, twice per loop. The thread stops 2.5 above the body's centre, where
  // the head of a spider at scale 0.9 begins.
  const drop = 4 + 4 * Math.abs(Math.sin(TAU * phase));
  strokeShape(ctx, `M13 -2 L15 ${drop - 2.5}`, "rgba(255,255,255,0.85)", 0.5);
  drawSpider(ctx, 15, drop, 0.9, Math.sin(TAU * 3 * phase), PALE);
};

const HATS: ReadonlyMap<string, WearPainter> = new Map([
  ["pumpkinhat", pumpkin],
  ["witchbat", witchHat],
  ["spiderbeanie", spiderBeanie],
]);

/** True when this family knows the shape and has drawn it. */
export function drawHalloweenHat(
  ctx: Surface,
  shape: string,
  color: string,
  accent: string,
  phase: number,
): boolean {
  return paintWear(HATS, ctx, shape, color, accent, phase);
}
