/** Any number of recorded quads in one draw call. Everything here is in pixels from the upper left corner. */
import {
  CustomBlending,
  DoubleSide,
  DynamicDrawUsage,
  Float32BufferAttribute,
  InstancedBufferGeometry,
  InstancedInterleavedBuffer,
  InterleavedBufferAttribute,
  Mesh,
  OneFactor,
  OrthographicCamera,
  RawShaderMaterial,
  Vector2,
} from "three";
import { uploadFirst } from "../buffers";
import type { RecordedQuad } from "./OpRecorder";
import type { ShelfAtlas } from "./ShelfAtlas";

export type Rect = readonly [x: number, y: number, w: number, h: number];

/** What a quad's floats mean, in their order. */
const LAYOUT = { sides: 4, corner: 2, source: 4, clip: 4, alpha: 1 };
const STRIDE = 15;
const SMALLEST_CAPACITY = 64;

const vertexShader = /* glsl */ `
  precision highp float;
  uniform vec2 targetSize;
  attribute vec3 position;
  attribute vec4 sides, source, clip;
  attribute vec2 corner;
  attribute float alpha;
  varying vec2 vTexel;
  varying vec4 vOwn, vInside;
  varying float vAlpha;

  void main() {
    vec2 pixel = corner + position.x * sides.xy + position.y * sides.zw;
    vTexel = source.xy + position.xy * source.zw;
    // Between the centres of its outermost texels; the middle, where it is narrower than one.
    vec2 middle = source.xy + 0.5 * source.zw;
    vec2 reach = max(0.5 * abs(source.zw) - 0.5, 0.0);
    vOwn = vec4(middle - reach, middle + reach);
    vInside = vec4(pixel - clip.xy, clip.xy + clip.zw - pixel);
    vAlpha = alpha;
    gl_Position = vec4((2.0 * pixel / targetSize - 1.0) * vec2(1.0, -1.0), 0.0, 1.0);
  }`;

const fragmentShader = /* glsl */ `
  precision highp float;
  uniform sampler2D atlas;
  uniform vec2 atlasSize;
  varying vec2 vTexel;
  varying vec4 vOwn, vInside;
  varying float vAlpha;

  void main() {
    if (any(lessThan(vInside, vec4(0.0)))) discard;
    // Multisampling shades points outside the quad, which would read the neighbouring image.
    vec2 uv = clamp(vTexel, vOwn.xy, vOwn.zw) / atlasSize;
    gl_FragColor = vAlpha * texture2D(atlas, vec2(uv.x, 1.0 - uv.y));
  }`;

/** For shaders that place everything themselves. */
export const NO_CAMERA = new OrthographicCamera();

/** From (0, 0) to (1, 1). */
export function unitSquare(): InstancedBufferGeometry {
  const geometry = new InstancedBufferGeometry();
  geometry.instanceCount = 1;
  geometry.setIndex([0, 1, 2, 0, 2, 3]);
  return geometry.setAttribute(
    "position",
    new Float32BufferAttribute([0, 0, 0, 1, 0, 0, 1, 1, 0, 0, 1, 0], 3),
  );
}

/** Moves a mesh of unit squares to a buffer with room for `count` and more. `layout` names the floats of one. */
export function growInstances(
  mesh: Mesh<InstancedBufferGeometry>,
  full: InstancedInterleavedBuffer,
  layout: Readonly<Record<string, number>>,
  count: number,
): InstancedInterleavedBuffer {
  const data = new Float32Array(full.stride * Math.max(SMALLEST_CAPACITY, Math.ceil(1.5 * count)));
  data.set(full.array);
  const buffer = new InstancedInterleavedBuffer(data, full.stride).setUsage(DynamicDrawUsage);
  // The library frees a buffer only with its geometry.
  mesh.geometry.dispose();
  mesh.geometry = unitSquare();
  let offset = 0;
  for (const [name, size] of Object.entries(layout)) {
    mesh.geometry.setAttribute(name, new InterleavedBufferAttribute(buffer, size, offset));
    offset += size;
  }
  return buffer;
}

export class QuadBatch {
  private readonly mesh: Mesh<InstancedBufferGeometry, RawShaderMaterial>;
  private readonly atlas: ShelfAtlas;
  private readonly targetSize = new Vector2();
  private buffer = new InstancedInterleavedBuffer(new Float32Array(0), STRIDE);
  private count = 0;

  constructor(atlas: ShelfAtlas) {
    const { texture, width, height } = atlas.target;
    const material = new RawShaderMaterial({
      vertexShader,
      fragmentShader,
      uniforms: {
        atlas: { value: texture },
        atlasSize: { value: new Vector2(width, height) },
        targetSize: { value: this.targetSize },
      },
      // Premultiplied in, premultiplied out.
      blending: CustomBlending,
      blendSrc: OneFactor,
      side: DoubleSide,
      depthTest: false,
      depthWrite: false,
    });
    this.atlas = atlas;
    this.mesh = new Mesh(unitSquare(), material);
    this.mesh.frustumCulled = false;
  }

  /** Adds quads whose images are in the atlas, moved by (dx, dy) and cut off at `clip`. */
  add(quads: readonly RecordedQuad[], clip: Rect, dx = 0, dy = 0): void {
    const needed = this.count + quads.length;
    if (needed > this.buffer.count) this.buffer = growInstances(this.mesh, this.buffer, LAYOUT, needed);
    const data = this.buffer.array;
    for (const { img, sx, sy, sw, sh, alpha, m } of quads) {
      const slot = this.atlas.find(img)!;
      let at = STRIDE * this.count++;
      for (let i = 0; i < 4; i++) data[at++] = m[i];
      data[at++] = m[4] + dx;
      data[at++] = m[5] + dy;
      data[at++] = slot.x + sx;
      data[at++] = slot.y + sy;
      data[at++] = sw;
      data[at++] = sh;
      for (let i = 0; i < 4; i++) data[at++] = clip[i];
      data[at] = alpha;
    }
  }

  /** Empties the batch into a mesh to be drawn at once on a target of this size; null when there is nothing. */
  finish(width: number, height: number): Mesh<InstancedBufferGeometry> | null {
    const { count, buffer, mesh } = this;
    if (count === 0) return null;
    this.count = 0;
    this.targetSize.set(width, height);
    uploadFirst(buffer, count);
    mesh.geometry.instanceCount = count;
    return mesh;
  }

  dispose(): void {
    this.mesh.geometry.dispose();
    this.mesh.material.dispose();
  }
}
