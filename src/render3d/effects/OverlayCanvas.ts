import type { Viewport } from "../../render2d/types";
import { createContext } from "../../scenery/baking";
import type { Ctx } from "../../scenery/types";

const MAX_RATIO = 1.5;

/** A 2D canvas over the GPU's, for what the GPU cannot draw. It shows only in frames that use it. */
export class OverlayCanvas {
  /** Its pixels for each layout pixel. */
  ratio = 1;
  private readonly ctx = createContext(0, 0)!;
  private readonly below: HTMLCanvasElement;
  private isInUse = false;

  constructor(below: HTMLCanvasElement) {
    this.below = below;
    this.ctx.canvas.style.cssText = "position:absolute;inset:0;width:100%;height:100%;pointer-events:none";
  }

  /** Its context, empty at a frame's first call. */
  use({ w, h, dpr }: Viewport): Ctx {
    const { ctx } = this;
    const { canvas } = ctx;
    ctx.globalAlpha = 1;
    if (this.isInUse) return ctx;
    this.isInUse = true;
    this.ratio = Math.min(dpr, MAX_RATIO);
    const width = Math.round(w * this.ratio);
    const height = Math.round(h * this.ratio);
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height });
    ctx.resetTransform();
    ctx.clearRect(0, 0, width, height);
    if (!canvas.parentNode) this.below.after(canvas);
    return ctx;
  }

  endFrame(): void {
    if (!this.isInUse) this.remove();
    this.isInUse = false;
  }

  remove(): void {
    this.ctx.canvas.remove();
  }
}
