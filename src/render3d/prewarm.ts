import type { WebGLRenderer } from "three";
import { prebuildCrownSprites } from "../art/characters/effects/leaderCrown";
import { splashImage } from "./effects/splashImage";
import { canvasTexture } from "./materials";

/** Browsers paint a canvas when it is first used. These would be first used at a tense moment of the match. */
export function prewarm2D(renderer: WebGLRenderer): void {
  try {
    for (const canvas of [...prebuildCrownSprites(), splashImage("+10", "#ffd84a", 24, 2).canvas]) {
      const texture = canvasTexture(canvas);
      renderer.initTexture(texture);
      texture.dispose();
    }
  } catch {
    // They are painted when they are needed, then.
  }
}
