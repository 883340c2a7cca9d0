import { TAU } from "../../core/numbers";
import { freeCanvas } from "../../scenery/baking";
import type { LobbyScene } from "../../scenery/lobby/island";
import { makeCanvas, outward, sizeLayer } from "../../scenery/lobby/kit";
import type { Ctx } from "../../scenery/types";

/** Small on purpose: stretched over the window, the rays get their soft edges. */
const RADIUS = 192;
const RAYS = 18;
/** How far they reach, as a share of the window's longer side. */
const REACH = 0.75;
const OPACITY = 0.55;
const TURN_SECONDS = 140;

/**
 * The scene with rays that turn slowly around its sun, on a small layer that is stretched over the window. Turning a
 * large element by a style would cost a device without a graphics chip four times as much as all the rest.
 */
export function withSunRays(scene: LobbyScene, layer: HTMLCanvasElement): LobbyScene {
  const rays = makeCanvas(2 * RADIUS, 2 * RADIUS);
  paintSunRays(rays);
  let ctx: Ctx | null = null;
  /** The sun, in pixels of the layer. */
  let x = 0;
  let y = 0;
  return {
    *layout(input) {
      const sun = yield* scene.layout(input);
      const scale = RADIUS / (REACH * Math.max(input.w, input.h));
      ctx = sizeLayer(layer, input.w * scale, input.h * scale, 1);
      x = sun.x * scale;
      y = sun.y * scale;
      return sun;
    },
    frame(seconds) {
      scene.frame(seconds);
      if (!ctx) return;
      ctx.resetTransform();
      ctx.clearRect(0, 0, layer.width, layer.height);
      ctx.translate(x, y);
      ctx.rotate((TAU * seconds) / TURN_SECONDS);
      ctx.drawImage(rays, -RADIUS, -RADIUS);
    },
    dispose() {
      scene.dispose();
      freeCanvas(rays);
      freeCanvas(layer);
    },
  };
}

/** Rays of uneven width and strength around the centre of the canvas. */
function paintSunRays(canvas: HTMLCanvasElement): void {
  const ctx = canvas.getContext("2d");
  if (!ctx) return;
  for (let k = 0; k < RAYS; k++) {
    const alpha = OPACITY * (0.22 + 0.06 * ((13 * k) % 4));
    const angle = (TAU * k) / RAYS + 0.08 * Math.sin(7.3 * k);
    const spread = 0.035 + 0.012 * ((37 * k) % 5);
    ctx.fillStyle = outward(ctx, RADIUS, RADIUS, RADIUS, [
      [0, `rgba(255,246,214,${alpha})`],
      [0.45, `rgba(255,214,160,${0.4 * alpha})`],
      [1, "rgba(255,214,160,0)"],
    ]);
    ctx.beginPath();
    ctx.moveTo(RADIUS, RADIUS);
    ctx.arc(RADIUS, RADIUS, RADIUS, angle - spread, angle + spread);
    ctx.fill();
  }
}
