/** Small figures that several hats, glasses and prints show. */
import { oval } from "../kit/artKit";
import { atAlpha, clipped, disc, fillShape, mirrored, placed, strokeShape } from "../kit/flatShapes";
import { pulseWave, shadeColor } from "../kit/wearKit";

/** A bat centred at (x, y); `flap` raises its wingtips from 0 to 1. */
export function drawBat(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  k: number,
  flap: number,
  color = "#2a2140",
): void {
  const bat = () => {
    const wing = `M0 0 Q3 ${-2 - 2.5 * flap} 6 ${-3 * flap} Q5 .8 4 .6 Q3 1.6 2 .8 Q1.2 1.6 0 1 Z`;
    mirrored(ctx, () => fillShape(ctx, wing, color));
    oval(ctx, 0, 0.2, 1.3, 1.7, color);
    fillShape(ctx, "M-1 -1 L-.6 -2.4 L-.1 -1.2 L.1 -1.2 L.6 -2.4 L1 -1 Z", color);
    mirrored(ctx, () => disc(ctx, 0.5, -0.2, 0.32, "#ffe14a"));
  };
  placed(ctx, x, y, 0, bat, k);
}

/** A spider whose body hangs at (x, y); `wiggle`, -1..1, swings its legs. */
export function drawSpider(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  k: number,
  wiggle: number,
  color = "#1c1730",
): void {
  let legs = "";
  for (let j = 0; j < 4; j++) {
    const angle = -0.9 + 0.6 * j + (j % 2 ? 0.25 : -0.25) * wiggle;
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    legs += `M0 0 Q${2.6 * cos} ${2.6 * sin - 1.2} ${3.8 * cos} ${3.8 * sin + 0.6}`;
  }
  const spider = () => {
    mirrored(ctx, () => strokeShape(ctx, legs, color, 0.7));
    oval(ctx, 0, 0.6, 1.9, 2.1, color);
    disc(ctx, 0, -1.6, 1.2, color);
    mirrored(ctx, () => disc(ctx, 0.5, -1.8, 0.35, "#ff3d4f"));
  };
  placed(ctx, x, y, 0, spider, k);
}

/** Eyes and mouth of a pumpkin whose radii are 1. */
const CARVED_FACE =
  "M-.42 -.05 L-.18 -.05 L-.3 -.42 Z M.42 -.05 L.18 -.05 L.3 -.42 Z " +
  "M-.55 .22 L-.33 .34 L-.11 .22 L.11 .34 L.33 .22 L.55 .34 L.4 .6 L-.4 .6 Z";

/** A carved pumpkin whose face flickers like a candle. */
export function drawJackOLantern(
  ctx: CanvasRenderingContext2D,
  cx: number,
  cy: number,
  rx: number,
  ry: number,
  body: string,
  glow: string,
  phase: number,
): void {
  for (const side of [-1, 1]) oval(ctx, cx + 0.55 * side * rx, cy, 0.62 * rx, ry, shadeColor(body, -0.18));
  oval(ctx, cx, cy, 0.66 * rx, ry, body);
  oval(ctx, cx - 0.25 * rx, cy - 0.45 * ry, 0.16 * rx, 0.3 * ry, shadeColor(body, 0.3), -0.3);

  const flicker = pulseWave(phase);
  const core = "#fff6c8";
  ctx.save();
  ctx.translate(cx, cy);
  ctx.scale(rx, ry);
  fillShape(ctx, CARVED_FACE, "rgb(40,16,4)");
  atAlpha(ctx, 0.6 + 0.4 * flicker, () => fillShape(ctx, CARVED_FACE, glow));
  // The hot core: the same face, shrunk toward a point just below the middle, as far as it shows in the holes.
  clipped(ctx, CARVED_FACE, () =>
    atAlpha(ctx, 0.5 * flicker, () =>
      placed(ctx, 0, 0.1 * (1 - 0.55), 0, () => fillShape(ctx, CARVED_FACE, core), 0.55),
    ),
  );
  atAlpha(ctx, 0.6 * flicker, () => oval(ctx, 0, 0.36, 0.16, 0.08, core));
  ctx.restore();
}
