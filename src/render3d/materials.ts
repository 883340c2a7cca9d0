/**
 * How 2D art is shown in the scene. It comes in two conventions, and mixed up it looks washed out or dark: a canvas
 * is tagged as sRGB and decoded by the GPU (`canvasTexture`); a sheet drawn on the GPU holds raw premultiplied sRGB
 * and is decoded in the shader (`DECODE_SHEET`).
 */
import {
  CanvasTexture,
  CustomBlending,
  DoubleSide,
  DstColorFactor,
  MeshBasicMaterial,
  SpriteMaterial,
  SRGBColorSpace,
  type Texture,
  Vector2,
  type Vector4,
} from "three";
import { type ShadingStep, shade } from "./shading";

export function canvasTexture(canvas: HTMLCanvasElement): CanvasTexture {
  const texture = new CanvasTexture(canvas);
  texture.colorSpace = SRGBColorSpace;
  return texture;
}

/** Shows one rectangle of the texture: low u, low v, high u, high v. `cellUv` is held by reference. */
export function mapIntoCell(cellUv: Vector4): ShadingStep {
  return {
    uniforms: { cellUv: { value: cellUv } },
    vertexHead: "uniform vec4 cellUv;",
    vertex: "vMapUv = mix(cellUv.xy, cellUv.zw, vMapUv);",
    fragmentHead: "uniform vec4 cellUv;",
  };
}

const DECODE_SHEET: ShadingStep = {
  fragment: /* glsl */ `
    if (diffuseColor.a > 0.0) diffuseColor.rgb /= diffuseColor.a;
    diffuseColor = sRGBTransferEOTF(diffuseColor);`,
};

/**
 * Light from above, a warm rim towards the sun, a shade away from it, and the world's grade. The ink stays dark.
 * `width` and `height` are the texture's; `bounds` is GLSL for the picture's own rectangle in it.
 */
export function softLight(width: number, height: number, bounds = "vec4(0.0, 0.0, 1.0, 1.0)"): ShadingStep {
  return {
    uniforms: { texel: { value: new Vector2(1 / width, 1 / height) } },
    fragmentHead: /* glsl */ `
      uniform vec2 texel;

      // How much of the art lies one and two steps away.
      float coverBeside(vec2 stride, vec4 bounds) {
        return 0.5 * (texture2D(map, clamp(vMapUv + stride, bounds.xy, bounds.zw)).a
          + texture2D(map, clamp(vMapUv + 2.0 * stride, bounds.xy, bounds.zw)).a);
      }

      vec3 softLight(vec4 art, vec4 bounds) {
        vec2 toSun = 3.0 * vec2(-texel.x, texel.y);
        float height = smoothstep(0.0, 1.0, (vMapUv.y - bounds.y) / max(bounds.w - bounds.y, 0.0001));
        float lit = smoothstep(0.012, 0.09, dot(art.rgb, vec3(0.2126, 0.7152, 0.0722)));
        vec3 color = art.rgb * mix(0.86, 1.05, height);
        color += vec3(1.0, 0.95, 0.82) * saturate(art.a - coverBeside(toSun, bounds)) * 0.2 * lit;
        color *= 1.0 - 0.16 * saturate(art.a - coverBeside(-toSun, bounds));
        return color * gradeMul + gradeAdd * lit;
      }`,
    fragment: `diffuseColor.rgb = softLight(diffuseColor, ${bounds});`,
  };
}

/** The steps that show one cell of a sheet drawn on the GPU, lit. */
export function sheetCellSteps(width: number, height: number, cellUv: Vector4): ShadingStep[] {
  return [mapIntoCell(cellUv), DECODE_SHEET, softLight(width, height, "cellUv")];
}

export const SPRITE = { transparent: true, alphaTest: 0.04, depthWrite: false };

/** For the whole of a `canvasTexture`; `steps` come first. */
export function spriteMaterial(
  map: Texture,
  width: number,
  height: number,
  ...steps: ShadingStep[]
): SpriteMaterial {
  return shade(new SpriteMaterial({ ...SPRITE, map }), ...steps, softLight(width, height));
}

/** For one cell of a sheet drawn on the GPU. */
export function cellSpriteMaterial(
  map: Texture,
  width: number,
  height: number,
  cellUv: Vector4,
): SpriteMaterial {
  return shade(new SpriteMaterial({ ...SPRITE, map }), ...sheetCellSteps(width, height, cellUv));
}

/** For a see-through picture on a mesh, seen from either side. */
export function decalMaterial(map: Texture): MeshBasicMaterial {
  return new MeshBasicMaterial({
    map,
    transparent: true,
    depthWrite: false,
    side: DoubleSide,
    forceSinglePass: true,
  });
}

/** For the shadow that a picture of either convention casts on the ground; `steps` come first. */
export function silhouetteMaterial(map: Texture, ...steps: ShadingStep[]): MeshBasicMaterial {
  const material = decalMaterial(map);
  // It multiplies: laid over a dark ground, its violet would shine.
  material.setValues({ blending: CustomBlending, blendSrc: DstColorFactor, premultipliedAlpha: true });
  return shade(material, ...steps, {
    fragment: "diffuseColor = vec4(0.09, 0.07, 0.2, 0.3 * diffuseColor.a);",
  });
}
