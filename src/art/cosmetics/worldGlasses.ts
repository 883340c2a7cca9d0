/** Glasses of the campaign worlds. */
import { oval } from "../kit/artKit";
import { bar, disc, fillShape, glint, mirrored, placed, polar, strokeShape } from "../kit/flatShapes";
import { shadeColor, threeStopGradient, wearGloss } from "../kit/wearKit";
import { bridge, eachLens, temples } from "./glassesParts";
import { paintWear, type WearPainter } from "./painters";

/**
 * Paints glasses about the origin, with lenses near x ±7, from a frame colour and an accent.
 * drawWorldGlasses passes the shape to paintWear, which finds the painter in GLASSES, sets round
 * joins and caps and runs it, or returns false with nothing drawn. Matching sides are drawn once
 * through `mirrored` or `eachLens`, while uneven designs place their parts directly. Parts drawn
 * later cover earlier ones, which hides where they join.
 */
const emberVisor: WearPainter = (ctx, color, accent) => {
  let flames = "M-14 4 V-3";
  for (let k = 0; k < 6; k++) {
    // Six tongues, 4.7 wide, run from x -14 to 14.2. Odd ones get a higher first control point,
    // -11 instead of -9, so the flames alternate in height.
    const x = -14 + 4.7 * k;
    const odd = k % 2;
    flames += `Q${x + 1.2} ${-9 - 2 * odd} ${x + 2.4} -4 Q${x + 3.5} ${-7 + odd} ${x + 4.7} -3`;
  }
  fillShape(ctx, `${flames} L14 4 Z`, color);
  const glow = threeStopGradient(
    ctx,
    0,
    3,
    0,
    -4,
    accent,
    shadeColor(accent, 0.225),
    shadeColor(accent, 0.45),
  );
  bar(ctx, -11.5, -2.5, 23, 5.5, 2.5, glow);
  wearGloss(ctx, -6, -1, 3, 0.9, 0, 0.6);
  temples(ctx, 13, color);
};

const gargoyleMonocle: WearPainter = (ctx, color, accent) => {
  const dark = shadeColor(color, -0.35);
  ctx.setLineDash([1.6, 1.2]);
  strokeShape(ctx, "M12 3 Q14 9 9 10", shadeColor(accent, -0.1), 1);
  // The dash pattern stays on the context, so without this reset the tick marks below would be
  // dashed like the chain.
  ctx.setLineDash([]);
  fillShape(ctx, "M12 -3 L18 -9 L17 -4 L19 -2 L15 0 Z", dark);
  disc(ctx, 7, 0, 6.6, color);
  disc(ctx, 7, 0, 4.3, `${accent}aa`);
  let ticks = "";
  for (let k = 0; k < 8; k++) {
    const angle = (k * Math.PI) / 4;
    // The marks lie on the rim, between the glass at radius 4.3 and the edge at 6.6. For k = 0
    // that is x 11.6 to 13.3.
    ticks += `M${polar(4.6, angle, 7)} L${polar(6.3, angle, 7)}`;
  }
  strokeShape(ctx, ticks, dark, 0.9);
  wearGloss(ctx, 5.5, -1.6, 1.6, 1, -0.5, 0.75);
};

const shurikenLenses: WearPainter = (ctx, color, accent) => {
  eachLens(ctx, () => {
    ctx.rotate(-Math.PI / 4);
    glint(ctx, 0, 0, 7, 3, color);
    glint(ctx, 0, 0, 4.6, 2.2, accent);
    disc(ctx, 0, 0, 1, color);
  });
  bridge(ctx, 2, 0, color);
  temples(ctx, 13, color);
};

const ledScanner: WearPainter = (ctx, color, accent) => {
  bar(ctx, -15, -5, 30, 10, 4, color);
  bar(ctx, -15, -5, 30, 3, 1.5, shadeColor(color, 0.25));
  bar(ctx, -12.5, -2.6, 25, 5.2, 2.4, `${accent}55`);
  for (let k = 0; k < 7; k++) disc(ctx, -10.5 + 3.5 * k, 0, 1, accent);
  bar(ctx, 1.5, -2.6, 3, 5.2, 1.4, `${accent}d9`);
  strokeShape(ctx, "M-15 -1 L-17 -3 M15 -1 L17 -3", color, 2.4);
};

const spyglassPatch: WearPainter = (ctx, color, accent) => {
  strokeShape(ctx, "M-12 -4 L-17 -7 M-2 -5 L13 -9", shadeColor(color, -0.35), 1.3);
  oval(ctx, -7, 0, 5.8, 5, color, -0.15);
  oval(ctx, -8.5, -1.6, 2.2, 1.3, "rgba(255,255,255,0.18)", -0.4);
  disc(ctx, 7, 0, 6, accent);
  disc(ctx, 7, 0, 4.8, shadeColor(accent, -0.3));
  disc(ctx, 7, 0, 3.8, "rgba(170,220,255,0.75)");
  wearGloss(ctx, 5.6, -1.4, 1.5, 0.9, -0.5, 0.85);
};

const hypnoSpirals: WearPainter = (ctx, color, accent) => {
  let spiral = "M0 0";
  // The radius grows with the angle through about two turns. The last t is 13, giving 0.35 × 13 =
  // 4.55, just inside the white disc of 4.8.
  for (let t = 0.25; t < 4.2 * Math.PI; t += 0.25) spiral += `L${polar(0.35 * t, Math.PI - t)}`;
  // Mirroring makes the two spirals wind in opposite directions.
  mirrored(ctx, () =>
    placed(ctx, 7, 0, 0, () => {
      disc(ctx, 0, 0, 6.3, color);
      disc(ctx, 0, 0, 4.8, "#ffffff");
      strokeShape(ctx, spiral, accent, 1.2);
    }),
  );
  bridge(ctx, 1, 0, color);
  temples(ctx, 13, color);
};

const horusEyes: WearPainter = (ctx, color, accent) => {
  const almond = "M1 0 Q7 -6 13 0 Q7 5 1 0 Z";
  mirrored(ctx, () => {
    strokeShape(ctx, "M1 -6 Q7 -9 14 -6", accent, 2);
    fillShape(ctx, almond, color);
    strokeShape(ctx, `${almond} M13 0 L18 .5 M6 3 Q6 8 10 7`, accent, 1.6);
    disc(ctx, 7, -0.4, 1.7, accent);
  });
  // The bridge crosses the middle, so it stays outside `mirrored` and is stroked once.
  strokeShape(ctx, "M-1 -1 H1", accent, 1.6);
};

const heroMask: WearPainter = (ctx, color, accent) => {
  // The side fins start at x 13, inside the mask's edge at 15, so the mask drawn next covers their
  // roots.
  mirrored(ctx, () => fillShape(ctx, "M13 -1 Q18 -3 20 2 Q17 0 13 2 Z", shadeColor(color, -0.35)));
  const mask = "M-15 -2 Q-10 -9 -2 -4.5 Q0 -3.5 2 -4.5 Q10 -9 15 -2 Q13 6 4 4 Q0 2 -4 4 Q-13 6 -15 -2 Z";
  fillShape(ctx, mask, color);
  mirrored(ctx, () => oval(ctx, 7, -0.5, 3.6, 2.5, accent, -0.15));
  wearGloss(ctx, -9, -4, 2.4, 1, -0.3, 0.45);
};

const monsterEyes: WearPainter = (ctx, color, accent) => {
  strokeShape(ctx, "M-.5 0 H.5 M-14.5 -1 L-17 -3 M16 -1 L18 -3", color, 2.2);
  // The eyes differ in size, and iris, pupil and gloss scale with r: an iris is 2.88 for r 6 and
  // 3.36 for r 7. The frames reach x 0.6 and -1.1, so they overlap, with the right one on top.
  for (const [x, r] of [
    [-7, 6],
    [7.5, 7],
  ]) {
    disc(ctx, x, 0, r + 1.6, color);
    disc(ctx, x, 0, r, "#ffffff");
    disc(ctx, x + 1, 0.8, 0.48 * r, accent);
    disc(ctx, x + 1.3, 1, 0.24 * r, "#1c1730");
    wearGloss(ctx, x - 0.35 * r, -0.4 * r, 0.25 * r, 0.16 * r, -0.4, 0.9);
  }
};

const GLASSES: ReadonlyMap<string, WearPainter> = new Map([
  ["embervisor", emberVisor],
  ["gargoyle", gargoyleMonocle],
  ["shurikenlens", shurikenLenses],
  ["ledscan", ledScanner],
  ["spyglass", spyglassPatch],
  ["hypno", hypnoSpirals],
  ["horus", horusEyes],
  ["heromask", heroMask],
  ["monstereye", monsterEyes],
]);

/** True when this family knows the shape and has drawn it. */
export function drawWorldGlasses(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
): boolean {
  return paintWear(GLASSES, ctx, shape, color, accent);
}
