/** How a ribbon looks: glossy, darker at its edges, with a stripe of light along its middle. */
import { DataTexture, LinearFilter, RepeatWrapping, type Vector3 } from "three";
import { clamp01 } from "../../core/numbers";
import type { ShadingStep } from "../shading";
import { HALF_WIDTH, STUB } from "./ribbon";

const TEXELS = 64;

/** The profile across the strip. Red: the body's shading; green: the sheen; alpha: its opacity. */
export function slimeTexture(): DataTexture {
  const texels = new Uint8ClampedArray(4 * TEXELS);
  for (let i = 0; i < TEXELS; i++) {
    const offCentre = (i + 0.5) / TEXELS - 0.5;
    const outwards = 2 * Math.abs(offCentre);
    texels[4 * i] = 255 * (1 - 0.5 * clamp01((outwards - 0.66) / 0.24));
    texels[4 * i + 1] = 255 * 0.32 * Math.exp(-((offCentre / 0.16) ** 2));
    texels[4 * i + 3] = 255 * (1 - clamp01((outwards - 0.86) / 0.14));
  }
  const texture = new DataTexture(new Uint8Array(texels.buffer), TEXELS, 1);
  texture.wrapT = RepeatWrapping;
  texture.magFilter = texture.minFilter = LinearFilter;
  texture.needsUpdate = true;
  return texture;
}

export type SlimeInputs = {
  /** The effects clock, in seconds. */
  trailTime: { value: number };
  /** In cells. */
  trailLen: { value: number };
  /** Cells of a dash (0 for an unbroken stripe), cells of a gap, the stripe's strength. */
  dash: { value: Vector3 };
};

export function slimeShading(uniforms: SlimeInputs): ShadingStep {
  return {
    uniforms,
    readsMap: true,
    fragmentHead: "uniform float trailTime, trailLen;\nuniform vec3 dash;",
    fragment: /* glsl */ `
      vec4 slime = texture2D(map, vMapUv);
      float along = vMapUv.y;
      float tail = saturate(along / ${STUB});
      float ends = tail * tail * (1.0 - smoothstep(trailLen - 0.3, trailLen, along));

      float reach = (0.085 + 0.025 * sin(8.0 * trailTime)) / ${2 * HALF_WIDTH};
      float stripe = 1.0 - smoothstep(reach - 0.03, reach + 0.012, abs(vMapUv.x - 0.5));
      stripe *= smoothstep(0.7, 0.8, along);
      if (dash.x > 0.0) {
        // The dashes run towards the head.
        float phase = mod(along - 2.0 * trailTime, dash.x + dash.y);
        stripe *= smoothstep(0.0, 0.05, phase) * (1.0 - smoothstep(dash.x - 0.05, dash.x, phase));
      }

      vec3 body = (diffuseColor.rgb * gradeMul + gradeAdd) * slime.r + 0.4 * slime.g;
      diffuseColor = vec4(mix(body, vec3(1.0), stripe * dash.z), slime.a * ends);`,
  };
}
