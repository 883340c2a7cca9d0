/** The short-lived effects, drawn flat over the scene at the places where their points are seen. */
import { Vector2 } from "three";
import type { Ctx } from "../../scenery/types";
import type { MatchState } from "../../sim/types";
import { OpRecorder } from "../characters/OpRecorder";
import type { Layer, Stage } from "../stage";
import { FxShapeBatch } from "./FxShapeBatch";
import { OverlayCanvas } from "./OverlayCanvas";
import { drawAmbientBands, drawFlyers, drawShots, drawSplashes, type FxPainter } from "./painters";
import { addShapes } from "./shapes";

export function buildEffects(stage: Stage): Layer {
  const { renderer } = stage;
  const recorder = new OpRecorder();
  const shapes = new FxShapeBatch();
  /** The viewport in buffer pixels. The buffer itself keeps its size for a moment while the device is turned. */
  const screen = new Vector2();
  const overlay = new OverlayCanvas(renderer.domElement);

  /** In one batch on the GPU; on the overlay in a frame in which that fails. */
  function draw(paint: FxPainter, state: MatchState): void {
    recorder.reset(1, 0, 0, 1, 0, 0);
    paint(recorder as unknown as Ctx, stage, state, renderer.getPixelRatio());
    if (!recorder.unsupported && stage.gpu.drawScreen(recorder.quads, screen.x, screen.y)) return;
    const ctx = overlay.use(stage.viewport);
    paint(ctx, stage, state, overlay.ratio);
  }

  return {
    drawOver(state) {
      const { w, h } = stage.viewport;
      const ratio = renderer.getPixelRatio();
      screen.set(w, h).multiplyScalar(ratio).floor();
      recorder.recycle();
      draw(drawAmbientBands, state);
      draw(drawFlyers, state);
      addShapes(shapes, stage, state, ratio);
      shapes.draw(renderer, screen);
      draw(drawShots, state);
      draw(drawSplashes, state);
      overlay.endFrame();
    },
    dispose() {
      shapes.dispose();
      overlay.remove();
    },
  };
}
