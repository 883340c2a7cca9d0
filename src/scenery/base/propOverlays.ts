/** The moving parts of the base props. They set their alpha outright, also on a prop that is faded. */
import { TAU } from "../../core/numbers";
import {
  faded,
  fillCircle,
  fillPolygon,
  fillRect,
  fillRoundRect,
  inFrame,
  linearGradient,
  memoByKey,
  radialGradient,
  strokeLine,
  strokeOutline,
  strokeSame,
} from "../kit";
import type { Ctx, PropOverlay } from "../types";

/** A disc of light that fades evenly. The key keeps the place, radius and colour of its first call. */
function radialGlow(
  ctx: Ctx,
  key: string,
  x: number,
  y: number,
  r: number,
  rgb: string,
  alpha: number,
): void {
  // The opacity stays out of the stored gradient, since it changes with the clock while the
  // gradient is made once per key.
  const gradient = memoByKey(key, () =>
    radialGradient(ctx, x, y, 0, x, y, r, [
      [0, `rgba(${rgb},1)`],
      [1, "rgba(0,0,0,0)"],
    ]),
  );
  faded(ctx, alpha, () => fillCircle(ctx, x, y, r, gradient));
}

/** A glow that swells and fades: `alpha` in the mean, `swing` to both sides. */
function pulse(
  id: string,
  x: number,
  y: number,
  r: number,
  rgb: string,
  alpha: number,
  swing: number,
  rate: number,
): PropOverlay {
  // The id must differ between pulses, or two of them would share one gradient with the place and
  // colour of whichever was drawn first.
  const key = `bp|${id}`;
  return (ctx, { p }, clock) =>
    radialGlow(ctx, key, x, y, r, rgb, alpha + swing * Math.sin(rate * clock + p));
}

/** Where the gold of a chest glints. */
const GLINTS = [
  [-6, -10],
  [2, -8],
  [8, -11],
];

/**
 * Built once here so that `lavavent` can draw it under its spark; its opacity runs from 0.1 to
 * 0.34.
 */
const ventGlow = pulse("lavavent", 0, -15, 16, "255,120,40", 0.22, 0.12, 2.4);

const overlays: Record<string, PropOverlay> = {
  windmill(ctx, { p }, clock) {
    inFrame(ctx, [0, -30, 0.8 * clock + p], () => {
      for (let sail = 0; sail < 4; sail++) {
        fillRect(ctx, -1, -22, 2, 22, "#6b4a3a");
        fillRoundRect(ctx, 1, -21, 6, 15, 0, sail % 2 === 0 ? "#ffc3dc" : "#ffe8f3");
        strokeSame(ctx, "rgba(60,30,50,0.55)", 0.8);
        // The quarter turns add up within the frame, so each pass draws the same upright sail a
        // step further round.
        ctx.rotate(TAU / 4);
      }
      fillCircle(ctx, 0, 0, 2.2, "#6b4a3a");
    });
  },

  lighthouse(ctx, { p }, clock) {
    const swing = Math.sin(0.6 * clock + p);
    // Brightest at both ends of the swing and dimmest in the middle: the beam's opacity goes from
    // 0.16 at swing 0 to 0.32 at swing 1 or -1.
    const power = Math.abs(swing);
    inFrame(ctx, [0, -49, 0.9 * swing], () => {
      const beam = memoByKey("bp|beam", () =>
        linearGradient(ctx, 0, 0, 90, 0, [
          [0, "rgba(255,240,170,1)"],
          [1, "rgba(255,240,170,0)"],
        ]),
      );
      ctx.globalCompositeOperation = "lighter";
      ctx.globalAlpha = 0.16 + 0.16 * power;
      fillPolygon(ctx, [0, 0, 90, -16, 90, 16], beam);
    });
    ctx.globalAlpha = 1;
    radialGlow(ctx, "bp|lighthouse", 0, -49, 12, "255,236,150", 0.5 + 0.3 * power);
  },

  lavavent(ctx, item, clock) {
    ventGlow(ctx, item, clock);
    // The spark climbs 18 units in 1.5 seconds and starts again. With p = 0 and clock = 1 the
    // height is 12, so it is drawn at y = -29 with opacity 1/3. It has faded out by the time it
    // jumps back.
    const height = (12 * clock + 9 * item.p) % 18;
    ctx.globalAlpha = 1 - height / 18;
    fillCircle(ctx, 3 * Math.sin(2 * clock + item.p), -17 - height, 2.2, "#ffd94a");
    ctx.globalAlpha = 1;
  },

  smoketower(ctx, { p }, clock) {
    for (let puff = 0; puff < 3; puff++) {
      // The puffs are a third of a cycle apart, so they follow each other evenly. At age 0.5 a
      // puff has opacity 0.2, radius 9.5 and y = -51.
      const age = (0.35 * clock + p + puff / 3) % 1;
      ctx.globalAlpha = 0.4 * (1 - age);
      const x = 4 * Math.sin(0.8 * clock + puff) + 8 * age;
      fillCircle(ctx, x, -38 - 26 * age, 5 + 9 * age, "#d8ccd2");
    }
    ctx.globalAlpha = 1;
  },

  lantern: pulse("lantern", 9, -22, 14, "255,210,110", 0.25, 0.1, 2.4),
  crystal: pulse("crystal", 0, -20, 22, "115,255,242", 0.1, 0.07, 2),
  energycrystal: pulse("energycrystal", 0, -20, 24, "255,85,220", 0.12, 0.08, 2),
  portal: pulse("portal", 0, -17, 26, "255,114,226", 0.14, 0.08, 1.6),

  chest(ctx, { p }, clock) {
    const glint = Math.max(0, Math.sin(3.2 * clock + p));
    // The negative half of the sine is cut to 0, so the gold rests for half of each cycle, and the
    // alpha is not touched then.
    if (glint === 0) return;
    const arm = 1 + 1.5 * glint;
    ctx.globalAlpha = 0.85 * glint;
    for (const [x, y] of GLINTS) {
      strokeLine(ctx, [x - arm, y, x + arm, y], "#fff6c0", 1.2);
      strokeLine(ctx, [x, y - arm, x, y + arm], "#fff6c0", 1.2);
    }
    ctx.globalAlpha = 1;
  },

  flag(ctx, { p }, clock) {
    const wave = Math.sin(4.2 * clock + p);
    ctx.globalAlpha = 0.3 + 0.25 * wave;
    // The near end stays fixed while the far end moves most: at wave = 1 it lies at y = -24, at
    // wave = -1 at y = -32.
    const sheen = [
      [3, -31],
      [9, -30 + 3 * wave, 15, -28 + 4 * wave],
    ];
    strokeOutline(ctx, sheen, "rgba(255,255,255,0.5)", 1);
    ctx.globalAlpha = 1;
  },
};

/** Asked before the registry. */
export const BASE_PROP_OVERLAYS: ReadonlyMap<string, PropOverlay> = new Map(Object.entries(overlays));
