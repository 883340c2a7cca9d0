/** How the ground and the sea around it are shaded. `vGround` is the point in the scene. */
import { RepeatWrapping, type Texture, Vector2, Vector3 } from "three";
import { GRID } from "../../core/tuning";
import type { SurfaceKind } from "../../render2d/ground/groundStyles";
import { lavaTexture, TEXTURE_SIDE } from "../../render2d/ground/surfaceTextures";
import { canvasTexture } from "../materials";
import type { ShadingStep } from "../shading";
import type { Stage } from "../stage";
import { WINDOW } from "./windowMath";

/** The light that a wave's crest adds: a colour and its strength. */
const CREST_TINTS: Readonly<
  Record<SurfaceKind, readonly [r: number, g: number, b: number, strength: number]>
> = {
  water: [0.88, 0.95, 1, 0.22],
  lava: [0.95, 0.5, 0.12, 0.2],
  sky: [1, 1, 1, 0.12],
  space: [0, 0, 0, 0],
  floor: [0, 0, 0, 0],
};

/**
 * Needs `gTime`, `crestTint` and `horizon` from `seaFunctions`. `wobble` moves a point by at most
 * 0.12 cells on each axis, as two sines are scaled by 0.06. `crest` keeps just the top of its
 * sine, above 0.78, which leaves thin lines about 4.2 cells apart (2π / 1.5). In `withWaves`,
 * black water still takes 15% of the tint.
 */
const WAVES = /* glsl */ `
  varying vec3 vGround;
  uniform float gTime;
  uniform vec3 crestTint, horizon;

  // How far the moving surface shifts what is seen through it, in cells.
  vec2 wobble(vec2 p) {
    return 0.06 * vec2(
      sin(1.7 * p.y + 1.6 * gTime) + sin(0.9 * p.x - 1.1 * gTime),
      sin(1.5 * p.x + 1.3 * gTime) + sin(1.1 * p.y + 0.9 * gTime));
  }

  float meander(vec2 p) {
    return 1.4 * sin(0.35 * dot(p, vec2(-0.6, 0.8)) + 0.4 * gTime);
  }

  float crest(vec2 p, float bend) {
    return smoothstep(0.78, 1.0, sin(1.5 * (dot(p, vec2(0.8, 0.6)) + bend) - 1.3 * gTime));
  }

  // A slow swell, and crests that break into patches.
  vec3 withWaves(vec3 color, vec2 p) {
    float swell = 0.05 * sin(0.31 * p.x + 0.23 * p.y + 0.8 * gTime);
    float bend = meander(p) + 0.9 * sin(0.21 * p.x + 0.47 * p.y - 0.3 * gTime);
    float patches = sin(0.53 * p.x - 0.19 * p.y + 0.35 * gTime) * sin(0.61 * p.y + 0.17 * p.x - 0.27 * gTime);
    // Dark water lends its hue: plain white would lie on it as grey.
    vec3 tint = crestTint * min(0.15 + 1.5 * sqrt(color), 1.0);
    return color * (1.0 + swell) + tint * crest(p, bend) * smoothstep(-0.2, 0.8, patches + 0.3);
  }`;

/**
 * Starts from the plain horizon colour, so the fade in `fadedEdges` has little left to hide. It
 * calls `withWaves` and must therefore follow WAVES.
 */
const OPEN_WATER = /* glsl */ `
  vec3 openSea(vec2 p) {
    return withWaves(horizon, p);
  }`;

/**
 * Same signature as the water version, so later steps call `openSea` without knowing which one
 * they got. `toFixed(1)` keeps a decimal point in the number, since GLSL would read a bare 8 as an
 * integer.
 */
const OPEN_LAVA = /* glsl */ `
  uniform sampler2D lava;

  vec3 openSea(vec2 p) {
    vec3 color = textureLod(lava, (p + wobble(p)) / ${(TEXTURE_SIDE / GRID.cell).toFixed(1)}, 0.0).rgb;
    return (color + crestTint * crest(p, meander(p))) * gradeMul + gradeAdd;
  }`;

export function createLavaTexture(): Texture {
  const texture = canvasTexture(lavaTexture());
  texture.wrapS = texture.wrapT = RepeatWrapping;
  texture.flipY = false;
  return texture;
}

/** Gives the steps after it `vGround`, the waves and `openSea`. */
export function seaFunctions(
  { clock, horizon }: Stage,
  surface: SurfaceKind,
  lava: Texture | null,
): ShadingStep {
  const [r, g, b, strength] = CREST_TINTS[surface];
  // `clock` itself serves as the uniform, so time advances without any work here. Whether `lava`
  // is null picks the `openSea` chunk; `surface` sets just the crests.
  return {
    uniforms: {
      gTime: clock,
      horizon: { value: horizon },
      crestTint: { value: new Vector3(r, g, b).multiplyScalar(strength) },
      lava: { value: lava },
    },
    vertexHead: "varying vec3 vGround;",
    vertex: "vGround = transformed;",
    fragmentHead: WAVES + (lava ? OPEN_LAVA : OPEN_WATER),
  };
}

export const OPEN_SEA: ShadingStep = { fragment: "diffuseColor.rgb = openSea(vGround.xz);" };

/** The window's picture, moving where it shows water. Leaves `water`, 0..1, to the steps after it. */
export function paintedGround(window: Texture): ShadingStep {
  // World cells divided by the window's size need no offset, because the texture repeats: x = 100
  // gives 100 / 86, which wraps to column 14, where `wrapPieces` puts that cell. Ground up to 0.04
  // high is fully water, from 0.24 on fully land. The second lookup names its mip level because
  // implicit derivatives are undefined inside a branch.
  return {
    uniforms: { groundMap: { value: window }, winSize: { value: new Vector2(WINDOW.w, WINDOW.h) } },
    fragmentHead: "uniform sampler2D groundMap;\nuniform vec2 winSize;",
    fragment: /* glsl */ `
    diffuseColor.rgb = texture2D(groundMap, vGround.xz / winSize).rgb;
    float water = 1.0 - smoothstep(0.04, 0.24, vGround.y);
    if (water > 0.002) {
      vec3 seenThrough = textureLod(groundMap, (vGround.xz + wobble(vGround.xz)) / winSize, 0.0).rgb;
      diffuseColor.rgb = mix(diffuseColor.rgb, withWaves(seenThrough, vGround.xz), water);
    }`,
  };
}

/** Water melts into the open sea at the edge of the map, and everything into the horizon at that of the window. */
export function fadedEdges(windowCentre: Vector2): ShadingStep {
  // Must come after `seaFunctions` and `paintedGround`, whose `openSea`, `horizon`, `water` and
  // `winSize` it reads. `winC` holds the vector by reference, so moving the centre in place moves
  // the fade. Beyond the map `inMap` is negative and water turns wholly into open sea. The horizon
  // goes last, over the outer 4% of the window (about 3.4 columns), and hides the repeated cells
  // past its edge.
  return {
    uniforms: { winC: { value: windowCentre }, mapSize: { value: new Vector2(GRID.w, GRID.h) } },
    fragmentHead: "uniform vec2 winC, mapSize;",
    fragment: /* glsl */ `
      vec2 inMap = min(vGround.xz, mapSize - vGround.xz);
      float open = water * (1.0 - smoothstep(0.0, 3.0, min(inMap.x, inMap.y)));
      if (open > 0.0) diffuseColor.rgb = mix(diffuseColor.rgb, openSea(vGround.xz), open);
      vec2 inWindow = 0.5 - abs(vGround.xz - winC) / winSize;
      diffuseColor.rgb = mix(horizon, diffuseColor.rgb, smoothstep(0.0, 0.04, min(inWindow.x, inWindow.y)));`,
  };
}
