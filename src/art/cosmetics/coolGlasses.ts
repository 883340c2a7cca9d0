/** Glasses of the cool collection, and the island's palm shades. */
import { oval, type Surface } from "../kit/artKit";
import { atAlpha, bar, disc, fillShape, glint, mirrored, placed, strokeShape } from "../kit/flatShapes";
import { shadeColor, threeStopGradient, WEAR_RAINBOW, wearGloss } from "../kit/wearKit";
import { bridge, eachLens, temples } from "./glassesParts";
import { paintWear, type WearPainter } from "./painters";

/** Rectangles on whole units, as pixel art is made of. */
function pixels(
  ctx: Surface,
  color: string,
  ...blocks: [x: number, y: number, w: number, h: number][]
): void {
  ctx.fillStyle = color;
  for (const block of blocks) ctx.fillRect(...block);
}

const pixelShades: WearPainter = (ctx, color, accent) => {
  pixels(ctx, color, [-15, -5, 30, 2]);
  // The numbers are the left edges of the lenses: 12 units wide, they cover -14 to -2 and 2 to 14.
  // Rows of 12, 8 and 4 units step inwards, and the accent blocks form a small staircase.
  for (const x of [-14, 2]) {
    pixels(ctx, color, [x, -3, 12, 4], [x + 2, 1, 8, 2], [x + 4, 3, 4, 2]);
    pixels(ctx, accent, [x + 2, -3, 2, 2], [x + 4, -1, 2, 2]);
  }
};

/** A lens with a straight top at the height `top`. */
function darkLens(ctx: Surface, top: number, color: string): void {
  // The sides curve down to a fixed bottom at 4.5, so `top` alters only the upper edge and the
  // height. Callers place the origin in the middle of a lens first.
  fillShape(ctx, `M-6.5 ${top} H6.5 Q6.5 4.5 0 4.5 Q-6.5 4.5 -6.5 ${top} Z`, color);
  wearGloss(ctx, -3, 0, 1.6, 0.8, -0.3, 0.5);
}

const flameShades: WearPainter = (ctx, color, accent) => {
  const flames = "M-6.5 -1 Q-6 -8 -3 -5 Q-2 -11 1 -5.5 Q3 -9 5 -4 Q7 -4 6.5 -1 Z";
  eachLens(ctx, () => {
    // The flames end at y -1 and the lens painted over them starts at -2, so their lower edge
    // stays hidden and no gap opens.
    fillShape(ctx, flames, accent);
    darkLens(ctx, -2, color);
  });
  bridge(ctx, 0.5, -1.5, color);
  temples(ctx, 13.5, color);
};

const shadowShades: WearPainter = (ctx, color) => {
  eachLens(ctx, () => darkLens(ctx, -2.5, color));
  bridge(ctx, 0.5, -1.5, color);
  temples(ctx, 13.5, color);
};

const hotPixelShades: WearPainter = (ctx, color, accent) => {
  pixels(ctx, color, [-1, -3, 2, 2]);
  eachLens(ctx, () => {
    pixels(ctx, color, [-7, -3, 14, 4], [-6, 1, 12, 2], [-4, 3, 8, 2]);
    pixels(ctx, accent, [-5, -1, 2, 2], [-3, 1, 2, 2]);
  });
  temples(ctx, 14, color);
};

const catEyes: WearPainter = (ctx, color, accent) => {
  // One half is drawn from x 1 out to the wing tip at 17 and mirrored. That leaves 2 units open in
  // the middle, which the bridge closes.
  mirrored(ctx, () => {
    fillShape(ctx, "M1 -1 Q7 -5 13 -3.5 L17 -8 Q15.5 0 12 3 Q7 5.5 1 -1 Z", color);
    oval(ctx, 7, 0, 4.6, 3.3, accent, -0.12);
    glint(ctx, 15.5, -6.5, 1.6, 0.7);
  });
  bridge(ctx, 1.5, -1, color);
};

const laserVisor: WearPainter = (ctx, color, accent) => {
  fillShape(ctx, "M-16 -1 Q-14 -6 0 -6 Q14 -6 16 -1 Q14 5 0 4.5 Q-14 5 -16 -1 Z", color);
  bar(ctx, -12.5, -2.6, 25, 5, 2.5, shadeColor(color, -0.35));
  // The beam is built up from wide and faint to narrow and bright: a translucent glow, an accent
  // line, then a thinner white core. Another order would bury the core.
  atAlpha(ctx, 0.45, () => bar(ctx, -12.5, -2, 25, 4, 2, accent));
  strokeShape(ctx, "M-11.5 0 H11.5", accent, 1.6);
  strokeShape(ctx, "M-11 0 H11", "#ffffff", 0.7);
  disc(ctx, 14, -1, 1.2, accent);
};

const shutterShades: WearPainter = (ctx, color) => {
  eachLens(ctx, () => {
    bar(ctx, -6.5, -5, 13, 9.5, 3, color);
    // Slats of 1.3 units every 2.1 leave 0.8 of the frame between them. The last ends at 4, within
    // the lens, which ends at 4.5.
    for (let k = 0; k < 4; k++) bar(ctx, -5.2, -3.6 + 2.1 * k, 10.4, 1.3, 0.6, WEAR_RAINBOW[k]);
  });
  bridge(ctx, 0.5, -1, color);
  temples(ctx, 13.5, color);
};

const skiGoggles: WearPainter = (ctx, color, accent) => {
  // The strap goes first and is wider than the frame, which hides its middle and leaves the ends
  // showing. It is the only part that takes `color`.
  bar(ctx, -19, -3, 38, 4.5, 2, color);
  const frame = "M-15 -5 Q0 -9 15 -5 Q17 2 13 5 Q6 6 2 3 H-2 Q-6 6 -13 5 Q-17 2 -15 -5 Z";
  fillShape(ctx, frame, "#1c1f2e");
  const mirror = threeStopGradient(ctx, -12, -6, 12, 4, shadeColor(accent, 0.3), accent, "#9b6bff");
  const lens =
    "M-13 -4 Q0 -7.4 13 -4 Q14.5 1.5 11.5 3.6 Q6 4.5 2.5 1.8 H-2.5 Q-6 4.5 -11.5 3.6 Q-14.5 1.5 -13 -4 Z";
  fillShape(ctx, lens, mirror);
  wearGloss(ctx, -6, -3, 4, 1.1, -0.2, 0.75);
};

const movieGlasses: WearPainter = (ctx, color) => {
  bar(ctx, -15, -5, 30, 9.5, 2.5, color);
  bar(ctx, -12.5, -3, 10, 6, 1.5, "#ff3d4f");
  bar(ctx, 2.5, -3, 10, 6, 1.5, "#2ed3ff");
  // Both highlights sit 3.5 units in from the left edge of their pane. Mirroring them would make
  // the light come from two sides.
  for (const x of [-9, 6]) wearGloss(ctx, x, -1.5, 2, 0.8, -0.2, 0.6);
  temples(ctx, 15, color);
};

const gemLenses: WearPainter = (ctx, color, accent) => {
  eachLens(ctx, () => {
    fillShape(ctx, "M-6.5 -2 L-3.5 -5.5 H3.5 L6.5 -2 L0 5.5 Z", color);
    fillShape(ctx, "M-6.5 -2 H6.5 L0 5.5 Z", shadeColor(color, 0.5));
    // The accent fills only the upper left facet, over the base colour; with the lighter lower
    // half and the centre line it gives the stone its cut.
    fillShape(ctx, "M-3.5 -5.5 L0 -2 H-6.5 Z", accent);
    strokeShape(ctx, "M0 -5.5 V5.5", shadeColor(color, -0.3), 0.7);
    glint(ctx, 3, -4, 1.8, 0.6);
  });
  bridge(ctx, 0.5, -2, color);
  temples(ctx, 13.5, color);
};

const cyclopsEye: WearPainter = (ctx, color, accent) => {
  bar(ctx, -17, -2.5, 34, 4.5, 2, shadeColor(color, -0.35));
  disc(ctx, 0, 0, 8.5, color);
  disc(ctx, 0, 0, 6.3, "#121520");
  atAlpha(ctx, 0.4, () => disc(ctx, 0, 0, 5.5, accent));
  disc(ctx, 0, 0, 3.2, accent);
  disc(ctx, 0, 0, 1.3, "#ffffff");
  const bolt = shadeColor(color, 0.5);
  // Six bolts stand 60 degrees apart. Their distance of 7.4 is halfway between the dark glass at
  // 6.3 and the rim's edge at 8.5.
  for (let k = 0; k < 6; k++) placed(ctx, 0, 0, (k * Math.PI) / 3 + 0.5, () => disc(ctx, 7.4, 0, 0.7, bolt));
  wearGloss(ctx, -2.2, -2.6, 1.5, 0.9, -0.5, 0.75);
};

const diveMask: WearPainter = (ctx, color, accent) => {
  bar(ctx, -19, -3, 38, 4, 2, shadeColor(color, -0.35));
  bar(ctx, -14.5, -6.5, 29, 12, 5, color);
  // The accent has to be a six-digit hex colour: the added cc is its alpha, 204 of 255 or 0.8. A
  // named or rgb() colour would become invalid here.
  bar(ctx, -12, -4.5, 24, 8, 3.5, `${accent}cc`);
  fillShape(ctx, "M-3 5 Q0 0 3 5 L2 7 H-2 Z", color);
  wearGloss(ctx, -6, -2.5, 4, 1.1, -0.25, 0.7);
};

const palmShades: WearPainter = (ctx, color, accent) => {
  mirrored(ctx, () => {
    for (const [turn, length] of [
      [-1.2, 6],
      [-0.6, 7],
      [0, 5.5],
    ]) {
      // Centre and half-length are both half the leaf's length, so each leaf starts at the hub and
      // turns about it. The brown disc then covers the joint.
      placed(ctx, 11.5, -4, turn, () => oval(ctx, length / 2, 0, length / 2, 1.3, accent));
    }
    disc(ctx, 11.5, -4, 1.1, "#8b5a33");
  });
  // A canvas gradient follows the transform in force when it is filled, so one made here in lens
  // units serves both lenses, running from top to bottom in each.
  const sunset = threeStopGradient(ctx, 0, -4.5, 0, 4.5, "#ff7a59", "#bd5562", "#7a2f6b");
  eachLens(ctx, () => {
    disc(ctx, 0, 0, 6, color);
    disc(ctx, 0, 0, 4.4, sunset);
    wearGloss(ctx, -1.6, -1.7, 1.6, 0.9, -0.5, 0.75);
  });
  bridge(ctx, 1.5, -0.5, color);
  temples(ctx, 13, color);
};

const GLASSES: ReadonlyMap<string, WearPainter> = new Map([
  ["pixelshades", pixelShades],
  ["fireshades", flameShades],
  ["shieldshades", shadowShades],
  ["pixelfire", hotPixelShades],
  ["cateye", catEyes],
  ["laservisor", laserVisor],
  ["shutter", shutterShades],
  ["skigoggle", skiGoggles],
  ["threed", movieGlasses],
  ["gemlens", gemLenses],
  ["cyclops", cyclopsEye],
  ["divemask", diveMask],
  ["palmshades", palmShades],
]);

/** True when this family knows the shape and has drawn it. */
export function drawCoolGlasses(ctx: Surface, shape: string, color: string, accent: string): boolean {
  // No phase is handed on, as none of these painters takes one. The shadow, shutter and movie
  // glasses also ignore the accent.
  return paintWear(GLASSES, ctx, shape, color, accent);
}
