import { GpuContext } from "../GpuContext";
import { CharGpu } from "./CharGpu";
import { OpRecorder } from "./OpRecorder";

/** A small renderer of its own for the moving portraits of the menus. */
export class PortraitGpu {
  readonly canvas = document.createElement("canvas");
  readonly recorder = new OpRecorder();
  private readonly context: GpuContext;
  private readonly gpu: CharGpu;

  /** Throws where the device gives no GPU context. */
  constructor() {
    this.context = new GpuContext(this.canvas, {
      antialias: false,
      depth: false,
      preserveDrawingBuffer: true,
    });
    const { renderer } = this.context;
    renderer.setClearColor(0, 0);
    // Only its atlas is used.
    this.gpu = new CharGpu(renderer, 16, 16, 64);
  }

  /** Clears a square picture of `side` pixels and draws the recorder's quads; false when it cannot. */
  draw(side: number): boolean {
    const { canvas, context } = this;
    const { renderer } = context;
    if (context.hasFailed) return false;
    if (canvas.width !== side || canvas.height !== side) renderer.setSize(side, side, false);
    renderer.clear();
    return this.gpu.drawScreen(this.recorder.quads, side, side) && !context.hasFailed;
  }

  dispose(): void {
    this.gpu.dispose();
    this.context.dispose();
  }
}
