/** A 3D view outside of any page, for pictures and measures. */
import type { Viewport } from "../render2d/types";
import type { MatchState } from "../sim/types";
import { Renderer3D } from "./Renderer3D";

export interface TestView {
  renderer: Renderer3D;
  /** Draws one frame; its picture can be read from `renderer.canvas` until the script yields. */
  draw(state: MatchState, dt?: number): void;
}

/** Runs `use` with a view of this size, and gives its context back. */
export function withTestView<T>(viewport: Viewport, use: (view: TestView) => T): T {
  const canvas = document.createElement("canvas");
  document.createElement("div").append(canvas);
  const { devicePixelRatio } = window;
  Object.assign(window, { devicePixelRatio: viewport.dpr });
  const renderer = new Renderer3D(canvas);
  try {
    return use({ renderer, draw: (state, dt = 1 / 60) => renderer.render(state, viewport, dt) });
  } finally {
    renderer.dispose();
    Object.assign(window, { devicePixelRatio });
  }
}
