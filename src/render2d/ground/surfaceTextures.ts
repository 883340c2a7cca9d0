/** Procedural tiles of water, lava, planks and sky. */
import { clamp01, mix } from "../../core/numbers";
import { createContext } from "../../scenery/baking";
import { fillCircle, fillRect, memoByKey, radialGradient, strokeLine } from "../../scenery/kit";
import type { Ctx } from "../../scenery/types";
import { valueNoiseTable } from "./groundNoise";

/** Side of the repeating textures. */
export const TEXTURE_SIDE = 256;

/**
 * Sizes the canvas and hands its context to `paint`; the tile is the finished canvas, and its key
 * gets the prefix `surface|` before it goes to `memoByKey`.
 */
function makeTexture(key: string, w: number, h: number, paint: (ctx: Ctx) => void): HTMLCanvasElement {
  return memoByKey(`surface|${key}`, () => {
    const ctx = createContext(w, h)!;
    paint(ctx);
    return ctx.canvas;
  });
}

/**
 * `pixel` counts pixels row by row and indexes the noise tables, while `at` is its first byte,
 * four times as large: pixel 10 starts at byte 40.
 */
type PixelPainter = (data: Uint8ClampedArray, at: number, pixel: number) => void;

/** `paint` writes four bytes from `at` on for each pixel. */
function makePixels(key: string, prepare: () => PixelPainter): HTMLCanvasElement {
  return makeTexture(key, TEXTURE_SIDE, TEXTURE_SIDE, (ctx) => {
    const image = ctx.createImageData(TEXTURE_SIDE, TEXTURE_SIDE);
    // Runs once, ahead of the loop, so that a painter's noise tables are built once per tile and
    // not for each of its 65,536 pixels.
    const paint = prepare();
    for (let pixel = 0; pixel < TEXTURE_SIDE ** 2; pixel++) paint(image.data, 4 * pixel, pixel);
    ctx.putImageData(image, 0, 0);
  });
}

/** Bright lines where two noise fields cross. */
export function causticTexture(): HTMLCanvasElement {
  return makePixels("caustic", () => {
    const a = valueNoiseTable(TEXTURE_SIDE, 4, 3, 91);
    const b = valueNoiseTable(TEXTURE_SIDE, 4, 3, 1777);
    return (data, at, pixel) => {
      // 1 where the two fields are equal, 0 once they differ by 1/9 or more. The cube below thins
      // the line: a difference of 0.05 gives t = 0.55 and an alpha of about 42.
      const t = Math.max(0, 1 - 9 * Math.abs(a[pixel] - b[pixel]));
      data[at] = data[at + 1] = 255;
      data[at + 2] = 250;
      data[at + 3] = 255 * t * t * t;
    };
  });
}

/** A tile of lava, opaque and without seams. */
export function lavaTexture(): HTMLCanvasElement {
  return makePixels("lava", () => {
    const flow = valueNoiseTable(TEXTURE_SIDE, 4, 4, 555);
    const spots = valueNoiseTable(TEXTURE_SIDE, 8, 3, 8080);
    return (data, at, pixel) => {
      const t = flow[pixel];
      const a = spots[pixel];
      // Three zones of one noise value: the line glows brightest at 0.5, crust sets in above 0.56
      // and is full at 0.64, and darkening starts below 0.44. Crust and darkening therefore never
      // meet in one pixel.
      const line = Math.exp(-(((t - 0.5) / 0.045) ** 2));
      const crust = clamp01((t - 0.56) / 0.08);
      const dark = 0.35 * clamp01((0.44 - t) / 0.1);
      // The painters needn't round or limit their values, since the clamped byte array does both
      // on writing.
      data[at] = mix(255, 70 + 50 * a, crust) * (1 - 0.3 * dark);
      data[at + 1] = mix(mix(110 + 70 * a, 235, line), 26 + 18 * a, crust) * (1 - dark);
      data[at + 2] = mix(mix(20 + 20 * a, 120, line), 20, crust) * (1 - dark);
      data[at + 3] = 255;
    };
  });
}

const PLANKS = ["#b9824f", "#ad7646", "#c28b57", "#a8703f", "#b67e4b", "#bf8854"];
const PLANK_SEAM = "rgba(70,38,16,0.55)";

export function floorTexture(): HTMLCanvasElement {
  return makeTexture("floor", TEXTURE_SIDE, TEXTURE_SIDE, (ctx) => {
    const height = TEXTURE_SIDE / PLANKS.length;
    PLANKS.forEach((color, plank) => {
      const top = plank * height;
      fillRect(ctx, 0, top, TEXTURE_SIDE, height, color);
      for (let line = 0; line < 3; line++) {
        // Three grain lines, the outer two 6 pixels inside the plank's edges. With planks of 256 /
        // 6 = 42.7 pixels they lie about 6, 21.3 and 36.7 below its top.
        const y = top + 6 + (line * (height - 12)) / 2;
        const points: number[] = [];
        for (let x = 0; x <= TEXTURE_SIDE; x += 32) {
          points.push(x, y + 1.6 * Math.sin((x + 37 * plank + 11 * line) * 0.05));
        }
        strokeLine(ctx, points, "rgba(90,50,20,0.16)", 1.2);
      }
      fillRect(ctx, 0, top + 1, TEXTURE_SIDE, 2, "rgba(255,230,190,0.18)");
      fillRect(ctx, 0, top + height - 2, TEXTURE_SIDE, 2, PLANK_SEAM);
      // The remainder keeps each plank's joint inside the tile and staggers them: x = 0, 97, 194,
      // 35, 132, 229.
      fillRect(ctx, (97 * plank) % TEXTURE_SIDE, top, 2, height, PLANK_SEAM);
    });
  });
}

const PUFF_BALLS = [
  [70, 62, 38],
  [110, 50, 46],
  [150, 62, 36],
  [40, 74, 24],
  [180, 74, 24],
  [110, 80, 44],
];

/** 220 x 140. */
export function cloudPuffTexture(): HTMLCanvasElement {
  return makeTexture("puff", 220, 140, (ctx) => {
    // All shadows go down before the first ball, otherwise a ball's shadow would darken the
    // neighbours painted before it.
    for (const [x, y, r] of PUFF_BALLS) fillCircle(ctx, x + 4, y + 9, r, "rgba(170,160,235,0.55)");
    for (const [x, y, r] of PUFF_BALLS) {
      // The bright spot sits up and to the left. Its centre is about 0.53 r from the ball's and
      // its radius 0.1 r, so it stays inside the outer circle and the gradient covers the whole
      // ball.
      const light = radialGradient(ctx, x - 0.35 * r, y - 0.4 * r, 0.1 * r, x, y, r, [
        [0, "#ffffff"],
        [0.75, "#f3f0ff"],
        [1, "#dcd6fb"],
      ]);
      fillCircle(ctx, x, y, r, light);
    }
  });
}

/** A soft disc of light, `rgb` as "255,89,214". */
export function nebulaSprite(rgb: string, alpha: number): HTMLCanvasElement {
  return makeTexture(`nebula ${rgb}`, TEXTURE_SIDE, TEXTURE_SIDE, (ctx) => {
    const half = TEXTURE_SIDE / 2;
    // The light reaches zero at 128 pixels, just at the middle of each side. The corners lie
    // farther out and take the last stop, so the square doesn't show.
    const glow = radialGradient(ctx, half, half, 0, half, half, half, [
      [0, `rgba(${rgb},${alpha})`],
      [1, `rgba(${rgb},0)`],
    ]);
    fillRect(ctx, 0, 0, TEXTURE_SIDE, TEXTURE_SIDE, glow);
  });
}
