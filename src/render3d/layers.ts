import { buildCharacters } from "./characters/characters";
import { buildEffects } from "./effects/effects";
import { buildMonsters } from "./figures/monsters";
import { buildRevivePost } from "./figures/revivePost";
import { buildShips } from "./figures/ships";
import { buildGround } from "./ground/ground";
import { buildPickups } from "./pickups/pickups";
import { buildScenery } from "./scenery/scenery";
import type { LayerBuilder } from "./stage";
import { buildTrails } from "./trails/trails";

/** Every layer, in the order of a frame, with the name under which the frame probe times it. */
export const LAYERS: readonly (readonly [mark: string, build: LayerBuilder])[] = [
  ["3d.ground", buildGround],
  ["3d.ground", buildScenery],
  ["3d.trails", buildTrails],
  ["3d.chars", buildCharacters],
  ["3d.world", buildShips],
  ["3d.world", buildMonsters],
  ["3d.world", buildRevivePost],
  ["3d.pickups", buildPickups],
  ["3d.fx", buildEffects],
];
