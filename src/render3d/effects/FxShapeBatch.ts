/** Rings, dots, squares and stars over the frame, all in one draw. Measures are pixels of the frame. */
import {
  Color,
  CustomBlending,
  DoubleSide,
  InstancedInterleavedBuffer,
  Mesh,
  OneFactor,
  RawShaderMaterial,
  Vector2,
  type WebGLRenderer,
} from "three";
import { uploadFirst } from "../buffers";
import { growInstances, NO_CAMERA, unitSquare } from "../characters/QuadBatch";

export const SHAPE = { ellipse: 0, circle: 1, square: 2, star: 3 } as const;

/** Four floats each: centre and radii; line width, shape and turn; colour and opacity. */
const LAYOUT = { iA: 4, iB: 4, iC: 4 };
const STRIDE = 12;
const MAX_COLORS = 256;

const vertexShader = /* glsl */ `
  precision highp float;
  uniform vec2 screen;
  attribute vec3 position;
  attribute vec4 iA, iB, iC;
  varying vec2 vLocal;
  varying vec4 vForm, vColor;

  void main() {
    vec2 reach = (iB.y == ${SHAPE.star}.0 ? vec2(1.9 * iA.z) : iA.zw) + iB.x + 2.0;
    vLocal = (2.0 * position.xy - 1.0) * reach;
    vForm = vec4(iA.zw, iB.xy);
    vColor = iC;
    vec2 pixel = iA.xy + mat2(cos(iB.z), sin(iB.z), -sin(iB.z), cos(iB.z)) * vLocal;
    gl_Position = vec4((2.0 * pixel / screen - 1.0) * vec2(1.0, -1.0), 0.0, 1.0);
  }`;

const fragmentShader = /* glsl */ `
  precision highp float;
  varying vec2 vLocal;
  varying vec4 vForm, vColor;

  // Pixels from the shape's edge, negative inside.
  float outside(vec2 p, vec2 radii, float line, int shape) {
    if (shape == ${SHAPE.ellipse}) {
      float k = max(length(p / radii), 0.0001);
      float d = (k - 1.0) / max(length(p / (radii * radii * k)), 0.0001);
      return line > 0.0 ? abs(d) - 0.5 * line : d;
    }
    if (shape == ${SHAPE.circle}) return length(p) - radii.x;
    vec2 folded = vec2(max(abs(p.x), abs(p.y)), min(abs(p.x), abs(p.y)));
    if (shape == ${SHAPE.square}) return folded.x - radii.x;
    // An eighth of the star: the edge from its tip at 1.9 radii to its waist at 0.6 on the diagonal.
    float waist = 0.6 * 0.7071;
    return dot(folded - vec2(1.9 * radii.x, 0.0), normalize(vec2(waist, 1.9 - waist)));
  }

  void main() {
    float cover = clamp(0.5 - outside(vLocal, vForm.xy, vForm.z, int(vForm.w + 0.5)), 0.0, 1.0) * vColor.a;
    if (cover <= 0.0) discard;
    gl_FragColor = vec4(vColor.rgb * cover, cover);
  }`;

export class FxShapeBatch {
  private readonly mesh = new Mesh(
    unitSquare(),
    new RawShaderMaterial({
      vertexShader,
      fragmentShader,
      uniforms: { screen: { value: new Vector2() } },
      blending: CustomBlending,
      blendSrc: OneFactor,
      side: DoubleSide,
      depthTest: false,
      depthWrite: false,
    }),
  );
  private buffer = new InstancedInterleavedBuffer(new Float32Array(0), STRIDE);
  private count = 0;
  /** From CSS text to 0xRRGGBB. */
  private readonly colors = new Map<string, number>();

  constructor() {
    // Out of sight. The first frame compiles the shader for it, and no later one has to wait for that.
    this.add(SHAPE.circle, -9, -9, 1, 1, 0, 0, "#ffffff", 1);
  }

  /** A `line` of 0 fills the shape; only an ellipse has a line, or a second radius. `turn` is in radians. */
  add(
    shape: number,
    x: number,
    y: number,
    rx: number,
    ry: number,
    line: number,
    turn: number,
    color: string,
    alpha: number,
  ): void {
    if (!(alpha > 0 && rx > 0 && ry > 0)) return;
    if (this.count === this.buffer.count)
      this.buffer = growInstances(this.mesh, this.buffer, LAYOUT, this.count);
    const data = this.buffer.array;
    const rgb = this.rgb(color);
    const at = STRIDE * this.count++;
    data[at] = x;
    data[at + 1] = y;
    data[at + 2] = rx;
    data[at + 3] = ry;
    data[at + 4] = line;
    data[at + 5] = shape;
    data[at + 6] = turn;
    data[at + 8] = (rgb >> 16) / 255;
    data[at + 9] = ((rgb >> 8) & 255) / 255;
    data[at + 10] = (rgb & 255) / 255;
    data[at + 11] = Math.min(1, alpha);
  }

  /** Draws what was added over the frame, which `screen` measures, and forgets it. */
  draw(renderer: WebGLRenderer, screen: Vector2): void {
    const { mesh, count } = this;
    if (count === 0) return;
    this.count = 0;
    uploadFirst(this.buffer, count);
    mesh.geometry.instanceCount = count;
    mesh.frustumCulled = false;
    mesh.material.uniforms.screen.value.copy(screen);
    renderer.autoClear = false;
    renderer.render(mesh, NO_CAMERA);
    renderer.autoClear = true;
  }

  dispose(): void {
    this.mesh.geometry.dispose();
    this.mesh.material.dispose();
  }

  private rgb(color: string): number {
    let rgb = this.colors.get(color);
    if (rgb === undefined) {
      if (this.colors.size > MAX_COLORS) this.colors.clear();
      rgb = new Color(color).getHex();
      this.colors.set(color, rgb);
    }
    return rgb;
  }
}
