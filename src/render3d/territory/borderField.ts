/**
 * Smooth borders from square cells. A pass on the GPU turns the owner of each cell into a finer field: in red the
 * nearest owner (id + 1), in green the distance to its border (from 8 world pixels outside to 24 inside), in blue
 * and alpha that border's outward normal.
 */
import {
  Box2,
  BufferGeometry,
  Camera,
  DataTexture,
  Float32BufferAttribute,
  Mesh,
  NoBlending,
  RedFormat,
  ShaderMaterial,
  type WebGLRenderer,
  WebGLRenderTarget,
} from "three";
import { probeCount } from "../../core/frameProbe";
import { GRID } from "../../core/tuning";
import { byteTexture } from "./dataTexture";

export const FIELD_TEXELS_PER_CELL = 8;
/** Cells around a changed one whose field changes with it. */
const REACH = 3;

const FIELD_SHADER = /* glsl */ `
  uniform sampler2D ownerTex;

  float ownerAt(ivec2 cell) {
    bool inside = all(greaterThanEqual(cell, ivec2(0))) && all(lessThan(cell, textureSize(ownerTex, 0)));
    return inside ? texelFetch(ownerTex, cell, 0).r : 0.0;
  }

  // Weights of a cubic B-spline over four cells, t of the way from the second to the third, and their slopes.
  vec4 weights(float t) {
    float s = 1.0 - t;
    return vec4(s * s * s, 4.0 - 6.0 * t * t + 3.0 * t * t * t, 4.0 - 6.0 * s * s + 3.0 * s * s * s, t * t * t) / 6.0;
  }

  vec4 slopes(float t) {
    float s = 1.0 - t;
    return vec4(-s * s, 3.0 * t * t - 4.0 * t, 4.0 * s - 3.0 * s * s, t * t) / 2.0;
  }

  void main() {
    vec2 p = gl_FragCoord.xy / ${FIELD_TEXELS_PER_CELL}.0 - 0.5;
    ivec2 first = ivec2(floor(p)) - 1;
    vec2 t = fract(p);
    mat4 owners;
    for (int y = 0; y < 4; y++) for (int x = 0; x < 4; x++) owners[y][x] = ownerAt(first + ivec2(x, y));

    float winner = 0.0;
    float cover = 0.0;
    vec2 gradient = vec2(0.0);
    for (int i = 0; i < 4; i++) {
      float owner = owners[1 + i / 2][1 + i % 2];
      if (owner == 0.0) continue;
      mat4 owned;
      for (int y = 0; y < 4; y++) owned[y] = vec4(equal(owners[y], vec4(owner)));
      vec4 columns = owned * weights(t.y);
      float share = dot(columns, weights(t.x));
      if (share <= cover) continue;
      winner = owner;
      cover = share;
      gradient = vec2(dot(columns, slopes(t.x)), dot(owned * slopes(t.y), weights(t.x)));
    }

    float steepness = max(length(gradient), 0.001);
    float d = winner == 0.0 ? -8.0 : (cover - 0.5) / steepness * ${GRID.cell}.0;
    gl_FragColor = vec4(winner, (clamp(d, -8.0, 24.0) + 8.0) / 32.0, 0.5 - 0.5 * gradient / steepness);
  }`;

/** Brings `texels` up to the board and sets `changed` around the cells that differed, both corners included. */
function copyOwners(owner: Int8Array, texels: Uint8Array, changed: Box2): void {
  const { w, h } = GRID;
  const { min, max } = changed.makeEmpty();
  for (let y = 0, i = 0; y < h; y++) {
    for (let x = 0; x < w; x++, i++) {
      if (texels[i] === owner[i] + 1) continue;
      texels[i] = owner[i] + 1;
      min.set(Math.min(min.x, x), Math.min(min.y, y));
      max.set(Math.max(max.x, x), y);
    }
  }
}

export class BorderField {
  /** Starts as zeros, which is how a texel far from all land reads. */
  readonly target = new WebGLRenderTarget(GRID.w * FIELD_TEXELS_PER_CELL, GRID.h * FIELD_TEXELS_PER_CELL, {
    depthBuffer: false,
  });
  private readonly renderer: WebGLRenderer;
  private readonly owners = byteTexture(GRID.w, GRID.h, 1);
  /** The same bytes, never on the GPU: the library copies a part of a texture only from another one. */
  private readonly ownerSource = new DataTexture(this.owners.image.data, GRID.w, GRID.h, RedFormat);
  private readonly changed = new Box2();
  private readonly camera = new Camera();
  /** One triangle over the whole target. */
  private readonly pass = new Mesh(
    new BufferGeometry().setAttribute(
      "position",
      new Float32BufferAttribute([-1, -1, 0, 3, -1, 0, -1, 3, 0], 3),
    ),
    new ShaderMaterial({
      uniforms: { ownerTex: { value: this.owners } },
      vertexShader: "void main() { gl_Position = vec4(position, 1.0); }",
      fragmentShader: FIELD_SHADER,
      blending: NoBlending,
      depthTest: false,
      depthWrite: false,
    }),
  );

  constructor(renderer: WebGLRenderer) {
    this.renderer = renderer;
    this.pass.frustumCulled = false;
    this.target.scissorTest = true;
    renderer.initRenderTarget(this.target);
  }

  /** Follows the board; only the box around what has changed is sent and drawn. */
  update(owner: Int8Array): void {
    const { renderer, changed, target } = this;
    copyOwners(owner, this.owners.image.data, changed);
    if (changed.isEmpty()) return;
    const { min, max } = changed;
    max.addScalar(1);
    renderer.copyTextureToTexture(this.ownerSource, this.owners, changed, min);
    probeCount("#own", (max.x - min.x) * (max.y - min.y));

    changed.expandByScalar(REACH);
    target.scissor.set(min.x, min.y, max.x - min.x, max.y - min.y).multiplyScalar(FIELD_TEXELS_PER_CELL);
    const before = renderer.getRenderTarget();
    renderer.setRenderTarget(target);
    renderer.render(this.pass, this.camera);
    renderer.setRenderTarget(before);
  }

  dispose(): void {
    this.target.dispose();
    this.owners.dispose();
    this.pass.geometry.dispose();
    this.pass.material.dispose();
  }
}
