import { WebGLRenderer } from "three";
import { probeInstrumentGl } from "../core/frameProbe";

/** A canvas's GPU context with its renderer, from asking for it to giving it back. */
export class GpuContext {
  readonly renderer: WebGLRenderer;
  /** The driver has refused a shader, as it would in every other context. */
  refusesShaders = false;
  private readonly gl: WebGL2RenderingContext;
  private lost = false;

  /** Throws where the device gives none. */
  constructor(canvas: HTMLCanvasElement, attributes: WebGLContextAttributes) {
    const gl = canvas.getContext("webgl2", attributes);
    if (!gl) throw new Error("The device gives no GPU context");
    probeInstrumentGl(gl);
    canvas.addEventListener("webglcontextlost", () => {
      this.lost = true;
    });
    this.gl = gl;
    try {
      this.renderer = new WebGLRenderer({ canvas, context: gl });
    } catch (error) {
      giveBack(gl);
      throw error;
    }
    // By itself the library would go on, and leave out whatever the shader draws.
    this.renderer.debug.onShaderError = (_, program, ...shaders) => {
      this.refusesShaders = true;
      const reasons = shaders.map((shader) => gl.getShaderInfoLog(shader));
      console.warn("[3d] the driver refuses a shader:", gl.getProgramInfoLog(program), ...reasons);
    };
  }

  /**
   * The context was lost, or the driver has refused a shader. For good: a context that comes back, as it may while the
   * page is hidden, has lost all that was drawn into it.
   */
  get hasFailed(): boolean {
    return this.refusesShaders || this.lost || this.gl.isContextLost();
  }

  /** The canvas is of no more use. */
  dispose(): void {
    this.renderer.dispose();
    giveBack(this.gl);
  }
}

/** A page may hold only a few contexts, and a canvas that is dropped keeps its own for a while. */
function giveBack(gl: WebGL2RenderingContext): void {
  if (!gl.isContextLost()) gl.getExtension("WEBGL_lose_context")?.loseContext();
}
