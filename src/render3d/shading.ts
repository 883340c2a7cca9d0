/** Steps of our own inside the library's unlit shaders, which keep their fog, alpha test and output conversion. */
import type { IUniform, MeshBasicMaterial, SpriteMaterial } from "three";
import { gradeUniforms } from "./grades";

/** Pieces of GLSL, and their inputs. */
export interface ShadingStep {
  /** Held by reference: a new `value` needs no new material. */
  uniforms?: Record<string, IUniform>;
  vertexHead?: string;
  /** May change `vMapUv` and, on a mesh, the position `transformed`. */
  vertex?: string;
  /** Declarations and functions; `gradeMul` and `gradeAdd` are always there. */
  fragmentHead?: string;
  /** May change `diffuseColor`, which holds the material's colour times its `map`. */
  fragment?: string;
  /** The only place for `discard`: what comes before compares a pixel with its neighbours, so that all must be there. */
  discard?: string;
  /** `fragment` reads the `map` itself: `diffuseColor` arrives without it. */
  readsMap?: boolean;
}

const MAIN = "void main() {";
const TEXTURE_STEP = "#include <map_fragment>";
const ALPHA_TEST = "#include <alphatest_fragment>";

/** Gives a material these steps, in their order. */
export function shade<M extends MeshBasicMaterial | SpriteMaterial>(material: M, ...steps: ShadingStep[]): M {
  const all = (piece: "vertexHead" | "vertex" | "fragmentHead" | "fragment" | "discard"): string =>
    steps.map((step) => step[piece] ?? "").join("\n");
  const vertexAnchor = "isSpriteMaterial" in material ? "#include <uv_vertex>" : "#include <begin_vertex>";
  const vertexHead = `${all("vertexHead")}\n${MAIN}`;
  const vertex = `${vertexAnchor}\n${all("vertex")}`;
  const fragmentHead = `uniform vec3 gradeMul, gradeAdd;\n${all("fragmentHead")}\n${MAIN}`;
  const fragment = `${steps.some((step) => step.readsMap) ? "" : TEXTURE_STEP}\n${all("fragment")}`;
  const discard = `${ALPHA_TEST}\n${all("discard")}`;

  material.onBeforeCompile = (shader) => {
    Object.assign(shader.uniforms, gradeUniforms, ...steps.map((step) => step.uniforms));
    shader.vertexShader = shader.vertexShader.replace(MAIN, vertexHead).replace(vertexAnchor, vertex);
    shader.fragmentShader = shader.fragmentShader
      .replace(MAIN, fragmentHead)
      .replace(TEXTURE_STEP, fragment)
      .replace(ALPHA_TEST, discard);
  };
  // The library tells programs apart by the text of the function above, which is the same for all.
  const key = vertexHead + vertex + fragmentHead + fragment + discard;
  material.customProgramCacheKey = () => key;
  return material;
}
