/** The main menu's scenery: an islet in the sea at sunset, on three stacked canvases. */
import { freeCanvas } from "../baking";
import type { Ctx } from "../types";
import { type LobbyLayoutInput, layOutIsland, type Spot } from "./islandLayout";
import { bakeMovingPieces, drawMovingPieces, freeMovingPieces, type MovingPieces } from "./islandMoving";
import { paintIslandBack, paintIslandFront } from "./islandStill";
import { sizeLayer } from "./kit";

export interface LobbyScene {
  /**
   * Bakes what moves, sizes the canvases, paints the two still ones and gives the centre of the sun: in steps, between
   * which the page can answer a press. The old picture stays until the last one.
   */
  layout(input: LobbyLayoutInput): Generator<void, Spot>;
  /** Draws the moving layer for a time in seconds; nothing before the first layout. */
  frame(seconds: number): void;
  /** Frees the sprites and the pixels of all three canvases. */
  dispose(): void;
}

/** The canvases from the back to the front. Two have the window's size; the front one is a strip along its bottom. */
export function createLobbyScene(
  still: HTMLCanvasElement,
  moving: HTMLCanvasElement,
  front: HTMLCanvasElement,
): LobbyScene {
  let pieces: MovingPieces | null = null;
  let movingCtx: Ctx | null = null;

  function dropPieces(): void {
    if (pieces) freeMovingPieces(pieces);
    pieces = null;
  }

  return {
    *layout(input) {
      const layout = layOutIsland(input);
      const { w, h, dpr } = input;
      const baked = yield* bakeMovingPieces(layout);
      yield;
      dropPieces();
      pieces = baked;
      // Nothing behind an opaque layer has to be drawn.
      still.getContext("2d", { alpha: false });
      const stillCtx = sizeLayer(still, w, h, dpr);
      if (stillCtx) paintIslandBack(stillCtx, layout);
      const frontCtx = sizeLayer(front, w, h - layout.frontTop, dpr);
      if (frontCtx) paintIslandFront(frontCtx, layout);
      movingCtx = sizeLayer(moving, w, h, dpr);
      return layout.sun;
    },
    frame(seconds) {
      if (movingCtx && pieces) drawMovingPieces(movingCtx, pieces, seconds);
    },
    dispose() {
      dropPieces();
      for (const layer of [still, moving, front]) freeCanvas(layer);
    },
  };
}
