/** What sprites are made with. */
import { newCanvas } from "../art/kit/bakeCache";
import { TAU } from "../core/numbers";
import { fillRect } from "./kit";
import type { Ctx, Paint } from "./types";

/** The context of a new canvas; null where there is none to be had. */
export function createContext(w: number, h: number): Ctx | null {
  return newCanvas(w, h)?.getContext("2d") ?? null;
}

/** Gives the pixels back now, not whenever the garbage is collected. */
export function freeCanvas(canvas: HTMLCanvasElement | null | undefined): void {
  if (canvas) canvas.width = canvas.height = 0;
}

/** Fills an empty canvas with the silhouette of a picture, grown by `r` pixels on all sides. */
export function stampSilhouette(
  ctx: Ctx,
  picture: HTMLCanvasElement,
  r: number,
  paint: Paint,
  copies = 8,
): void {
  for (let k = 0; k < copies; k++) {
    const angle = (k * TAU) / copies;
    ctx.drawImage(picture, r * Math.cos(angle), r * Math.sin(angle));
  }
  ctx.globalCompositeOperation = "source-in";
  fillRect(ctx, 0, 0, picture.width, picture.height, paint);
  ctx.globalCompositeOperation = "source-over";
}

/** Lays light or shade on what a canvas shows and nowhere else. */
export function tintPicture(ctx: Ctx, paint: Paint): void {
  ctx.globalCompositeOperation = "source-atop";
  fillRect(ctx, 0, 0, ctx.canvas.width, ctx.canvas.height, paint);
  ctx.globalCompositeOperation = "source-over";
}
