/** Moving glasses of the halloween collection. */
import { TAU } from "../../core/numbers";
import { disc, fillShape, mirrored, placed, polar, strokeShape } from "../kit/flatShapes";
import { wearGloss } from "../kit/wearKit";
import { drawSpider } from "./figures";
import { bridge, eachLens, temples } from "./glassesParts";
import { paintWear, type WearPainter } from "./painters";

/**
 * Paints moving glasses in which every position follows from phase, so a call keeps no state for
 * the next one and any frame can be drawn alone. The sines make whole turns over a phase from 0 to
 * 1, which lets the loop close without a jump. drawHalloweenGlasses passes the GLASSES table to
 * paintWear and returns its answer. Lens contents are drawn around (0, 0) inside eachLens, which
 * moves them to the left and right eye.
 */
const SOCKET = "#241b38";

/** Spokes and two rings between them. */
function webData(): string {
  let web = "";
  for (let k = 0; k < 6; k++) {
    const angle = (k * Math.PI) / 3;
    web += `M0 0 L${polar(5, angle)}`;
    // Straight pieces from this spoke to the next, 60 degrees on, so each ring is a hexagon that
    // the sixth spoke closes.
    for (const r of [1.8, 3.4]) web += `M${polar(r, angle)} L${polar(r, angle + Math.PI / 3)}`;
  }
  return web;
}

const spiderWebs: WearPainter = (ctx, color, _accent, phase) => {
  const web = webData();
  eachLens(ctx, () => {
    disc(ctx, 0, 0, 6.4, color);
    disc(ctx, 0, 0, 5, SOCKET);
    strokeShape(ctx, web, "rgba(235,235,255,0.75)", 0.45);
  });
  bridge(ctx, 1, -0.5, color);
  temples(ctx, 13.2, color);
  // The rotation turns about the left lens, and the spider stands 6.4 above that centre, on the
  // rim. It walks round once per loop: at phase 0.25 it is at (-0.6, 0).
  placed(ctx, -7, 0, TAU * phase, () =>
    // Pale, or it would be lost in the outline.
    drawSpider(ctx, 0, -6.4, 0.55, Math.sin(TAU * 6 * phase), "#cdbcff"),
  );
};

const batWings: WearPainter = (ctx, color, accent, phase) => {
  const lift = 1.6 * Math.sin(TAU * 2 * phase);
  const wing =
    `M1.5 -3 Q8 ${-6 - lift} 15 ${-5 - 1.6 * lift} Q13 0 13.5 3 ` +
    "Q11 1.6 9.5 4.5 Q7.5 2.2 5.5 5 Q3.5 2.5 1.5 3.5 Z";
  mirrored(ctx, () => {
    fillShape(ctx, wing, color);
    ctx.save();
    // Keeps x = 7.5 in place while the wing shrinks: 2.1 + 0.72 * 7.5 = 7.5. Without it the inner
    // wing would slide toward the nose.
    ctx.translate(7.5 * (1 - 0.72), 0);
    ctx.scale(0.72, 0.62);
    fillShape(ctx, wing, accent);
    ctx.restore();
  });
  // Not mirrored, so that both highlights sit on the left part of their wing, as from one light.
  for (const side of [-1, 1]) wearGloss(ctx, 6 * side - 1.5, -1.6, 1.4, 0.7, -0.4, 0.6);
  disc(ctx, 0, -0.5, 2, color);
  fillShape(ctx, "M-1.6 -1.8 L-1.2 -4 L-.4 -2.2 H.4 L1.2 -4 L1.6 -1.8 Z", color);
};

const poppingEyes: WearPainter = (ctx, color, accent, phase) => {
  eachLens(ctx, (side) => {
    // The right eye is 0.35 of a turn ahead, so the two do not pop out together.
    const pop = Math.abs(Math.sin(TAU * (phase + (side > 0 ? 0.35 : 0))));
    const length = 0.5 + 3.6 * pop;
    const r = 3.4 + 0.9 * pop;
    disc(ctx, 0, 0, 6.2, color);
    disc(ctx, 0, 0, 4.8, SOCKET);
    let spring = "M0 0";
    // Five zigzags; the last ends at y = length, behind the eyeball that is placed there.
    for (let j = 1; j <= 5; j++) spring += `L${j % 2 ? 1.4 : -1.4} ${(length * j) / 5}`;
    strokeShape(ctx, spring, "#c9d2e0", 0.9);
    placed(ctx, 0, length, 0, () => {
      disc(ctx, 0, 0, r, "#ffffff");
      const veins = `M${-0.9 * r} .4 L${-0.5 * r} .1 M${0.9 * r} -.3 L${0.5 * r} 0`;
      strokeShape(ctx, veins, "rgba(255,80,90,0.7)", 0.35);
      disc(ctx, 0.3, 0.4, 0.48 * r, accent);
      disc(ctx, 0.3, 0.4, 0.24 * r, "#1c1730");
      wearGloss(ctx, -0.35 * r, -0.4 * r, 0.22 * r, 0.14 * r, -0.4, 0.9);
    });
  });
  bridge(ctx, 1, -0.5, color);
  temples(ctx, 13, color);
};

const GLASSES: ReadonlyMap<string, WearPainter> = new Map([
  ["webspecs", spiderWebs],
  ["batshades", batWings],
  ["eyepop", poppingEyes],
]);

/** True when this family knows the shape and has drawn it. */
export function drawHalloweenGlasses(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
  phase: number,
): boolean {
  return paintWear(GLASSES, ctx, shape, color, accent, phase);
}
