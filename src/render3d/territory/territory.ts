/** Everybody's land. It has no mesh of its own: it is a step in the shader of the ground. */
import { Vector2 } from "three";
import { GRID } from "../../core/tuning";
import { fillAlphaOn } from "../../render2d/land/territory";
import type { MatchState } from "../../sim/types";
import type { ShadingStep } from "../shading";
import type { Stage } from "../stage";
import { BorderField } from "./borderField";
import { CaptureWave } from "./captureWave";
import { probeLight } from "./lightProbe";
import { Palette } from "./palette";
import { TERRITORY_HEAD, TERRITORY_STEP } from "./shader";

interface Territory {
  shading: ShadingStep;
  update(state: MatchState): void;
  dispose(): void;
}

/**
 * The uniforms are handed over once. Later updates change the contents of the textures and the
 * value fields of the wave's uniforms, so those objects must stay the same ones.
 */
export function buildTerritory({ renderer, world }: Stage): Territory {
  const field = new BorderField(renderer);
  const palette = new Palette();
  const wave = new CaptureWave();
  const light = probeLight(world);
  // No state has a null board, so the first update always fills the field.
  let board: Int8Array | null = null;
  let landVersion = -1;

  return {
    shading: {
      uniforms: {
        ...wave.uniforms,
        fieldTex: { value: field.target.texture },
        palTex: { value: palette.texture },
        lightMul: { value: light.mul },
        lightAdd: { value: light.add },
        gridSize: { value: new Vector2(GRID.w, GRID.h) },
        tintA: { value: fillAlphaOn(world) },
      },
      fragmentHead: TERRITORY_HEAD,
      fragment: TERRITORY_STEP,
    },
    update(state) {
      // Both checks are needed: land can change within the same array, and another match can bring
      // a new array whose version happens to be equal.
      if (state.owner !== board || state.landVersion !== landVersion) field.update(state.owner);
      board = state.owner;
      landVersion = state.landVersion;
      palette.update(state.entities);
      wave.update(state);
    },
    // Frees the field and the four textures made here. The material that uses the shading belongs
    // to the caller.
    dispose() {
      for (const held of [field, palette.texture, wave.texture, light.mul, light.add]) held.dispose();
    },
  };
}
