import { WebGLRenderer } from "three";
import { probeInstrumentGl } from "../core/frameProbe";

/** A canvas's GPU context with its renderer, from asking for it to giving it back. */
export class GpuContext {
  readonly renderer: WebGLRenderer;
  private readonly gl: WebGL2RenderingContext;
  private wasLost = false;

  /** Throws where the device gives none. */
  constructor(canvas: HTMLCanvasElement, attributes: WebGLContextAttributes) {
    const gl = canvas.getContext("webgl2", attributes);
    if (!gl) throw new Error("The device gives no GPU context");
    probeInstrumentGl(gl);
    canvas.addEventListener("webglcontextlost", () => {
      this.wasLost = true;
    });
    this.gl = gl;
    this.renderer = new WebGLRenderer({ canvas, context: gl });
    // Asking waits for the compiler.
    this.renderer.debug.checkShaderErrors = import.meta.env.DEV;
  }

  /** For good: a context that comes back, as it may while the page is hidden, has lost all that was drawn into it. */
  get isLost(): boolean {
    return this.wasLost || this.gl.isContextLost();
  }

  /** Gives the context back, of which a page may hold only a few. The canvas is of no more use. */
  dispose(): void {
    this.renderer.dispose();
    if (!this.gl.isContextLost()) this.renderer.forceContextLoss();
  }
}
