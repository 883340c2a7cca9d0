/** The scenery of the heroes' lobby: two ships at sunset before a meadow, on two stacked canvases of the window's size. */
import { freeCanvas } from "../../baking";
import type { Ctx } from "../../types";
import { sizeLayer } from "../kit";
import { layOutHeroes, type SceneViewport } from "./layout";
import { drawHeroesPieces, freeHeroesPieces, type HeroesPieces, populateHeroesScene } from "./moving";
import { paintHeroesBackdrop } from "./still";

export interface HeroesScene {
  /** Sizes the canvases and paints the still one. The same size always gives the same picture. */
  layout(viewport: SceneViewport): void;
  /** Draws the moving layer for a time in seconds; nothing before the first layout. */
  frame(seconds: number): void;
  /** Frees the sprites and the pixels of both canvases. */
  dispose(): void;
}

export function createHeroesLobbyScene(still: HTMLCanvasElement, moving: HTMLCanvasElement): HeroesScene {
  let shown: { ctx: Ctx; pieces: HeroesPieces } | null = null;
  // Nothing behind an opaque layer has to be drawn.
  still.getContext("2d", { alpha: false });

  function clear(): void {
    if (shown) freeHeroesPieces(shown.pieces);
    shown = null;
  }

  return {
    layout(viewport) {
      const { w, h, dpr } = viewport;
      clear();
      const stillCtx = sizeLayer(still, w, h, dpr);
      const ctx = sizeLayer(moving, w, h, dpr);
      if (!stillCtx || !ctx) return;
      const layout = layOutHeroes(viewport);
      paintHeroesBackdrop(stillCtx, layout);
      shown = { ctx, pieces: populateHeroesScene(stillCtx, layout) };
    },
    frame(seconds) {
      if (shown) drawHeroesPieces(shown.ctx, shown.pieces, seconds);
    },
    dispose() {
      clear();
      freeCanvas(still);
      freeCanvas(moving);
    },
  };
}
