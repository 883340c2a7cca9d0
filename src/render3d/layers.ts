import { buildGround } from "./ground/ground";
import { buildScenery } from "./scenery/scenery";
import type { LayerBuilder } from "./stage";

/** Every layer, in the order of a frame, with the name under which the frame probe times it. */
export const LAYERS: readonly (readonly [mark: string, build: LayerBuilder])[] = [
  ["3d.ground", buildGround],
  ["3d.ground", buildScenery],
];
