/**
 * Repeats recorded 2D drawings on the GPU: into cells of its sheet, into a caller's target, or over the frame.
 * All of them hold raw premultiplied sRGB. Every call leaves the renderer as it found it.
 */
import {
  Color,
  LinearFilter,
  Mesh,
  NoBlending,
  RawShaderMaterial,
  Texture,
  type Vector4,
  type WebGLRenderer,
  type WebGLRenderTarget,
} from "three";
import type { QuadImage, RecordedQuad } from "./OpRecorder";
import { NO_CAMERA, QuadBatch, type Rect, unitSquare } from "./QuadBatch";
import { createSheetTarget, ShelfAtlas } from "./ShelfAtlas";

/** A recording, or a canvas with the same picture where it could not be recorded. */
interface Drawing {
  quads: readonly RecordedQuad[] | null;
  canvas: HTMLCanvasElement | null;
}

/** Its quads are placed from the cell's upper left corner. */
export interface ComposeItem extends Drawing {
  cell: number;
}

/** Its quads are placed from the target's upper left corner, and cut off at `rect`. */
export interface SheetItem extends Drawing {
  rect: Rect;
}

const UNCLIPPED: Rect = [-1, -1, 1e6, 1e6];

function atlasFor({ capabilities: { maxTextureSize } }: WebGLRenderer): ShelfAtlas {
  const gigabytes = (navigator as { deviceMemory?: number }).deviceMemory ?? 0;
  const height = maxTextureSize >= 8192 && gigabytes >= 6 ? 4096 : 2048;
  return new ShelfAtlas(Math.min(4096, maxTextureSize), height);
}

function uploadTexture(image: QuadImage): Texture {
  const texture = new Texture(image);
  texture.premultiplyAlpha = true;
  texture.generateMipmaps = false;
  texture.minFilter = LinearFilter;
  texture.needsUpdate = true;
  return texture;
}

/** Replaces the pixels of the viewport with its `map`. */
function copyMaterial(): RawShaderMaterial {
  return new RawShaderMaterial({
    uniforms: { map: { value: null } },
    vertexShader: /* glsl */ `
      precision highp float;
      attribute vec3 position;
      varying vec2 vUv;
      void main() {
        vUv = position.xy;
        gl_Position = vec4(2.0 * vUv - 1.0, 0.0, 1.0);
      }`,
    fragmentShader: /* glsl */ `
      precision highp float;
      uniform sampler2D map;
      varying vec2 vUv;
      void main() { gl_FragColor = texture2D(map, vUv); }`,
    blending: NoBlending,
    depthTest: false,
    depthWrite: false,
  });
}

export class CharGpu {
  /** The sheet. Its rows of cells count from the bottom, as texture coordinates do. */
  readonly cells: WebGLRenderTarget;
  readonly cellW: number;
  readonly cellH: number;
  readonly stats = { composes: 0, quads: 0, canvases: 0, failed: 0, atlasResets: 0, uploads: 0 };
  private readonly renderer: WebGLRenderer;
  private readonly cols: number;
  private readonly free: number[];
  private readonly atlas: ShelfAtlas;
  private readonly batch: QuadBatch;
  private readonly copier = new Mesh(unitSquare(), copyMaterial());
  private readonly fallbackTex = new Map<HTMLCanvasElement, Texture>();
  private readonly theirClearColor = new Color();

  /** Sizes in texels. */
  constructor(renderer: WebGLRenderer, cellW: number, cellH: number, sheetH = 2048, sheetW = sheetH) {
    this.renderer = renderer;
    this.cellW = cellW;
    this.cellH = cellH;
    this.cols = Math.floor(sheetW / cellW);
    const count = this.cols * Math.floor(sheetH / cellH);
    this.free = Array.from({ length: count }, (_, index) => count - 1 - index);
    this.cells = createSheetTarget(sheetW, sheetH);
    this.atlas = atlasFor(renderer);
    this.batch = new QuadBatch(this.atlas);
    this.copier.frustumCulled = false;
  }

  /** A free cell, or -1. */
  take(): number {
    return this.free.pop() ?? -1;
  }

  give(cell: number): void {
    if (cell >= 0) this.free.push(cell);
  }

  /** Low u, low v, high u, high v. */
  cellUv(cell: number, out: Vector4): Vector4 {
    const { width, height } = this.cells;
    const [x, y, w, h] = this.cellRect(cell);
    return out.set(x / width, 1 - (y + h) / height, (x + w) / width, 1 - y / height);
  }

  /** Draws the cells anew. Returns those whose images found no room: they are empty, and want a canvas. */
  compose(items: readonly ComposeItem[]): number[] {
    const dropped: number[] = [];
    if (items.length === 0) return dropped;
    this.stats.composes++;
    if (!this.placeAll(items)) {
      this.atlas.reset();
      for (const item of items) {
        if (this.place(item)) continue;
        item.quads = null;
        dropped.push(item.cell);
        this.stats.failed++;
      }
    }
    this.borrowRenderer(() => {
      const { cells } = this;
      for (const { cell, quads, canvas } of items) {
        const rect = this.cellRect(cell);
        this.clear(cells, rect);
        if (quads) this.batch.add(quads, rect, rect[0], rect[1]);
        else if (canvas) this.copyCanvas(canvas, cells, rect);
      }
      this.drawBatch(cells, cells.width, cells.height);
    });
    return dropped;
  }

  /** Draws the whole target anew; false, with the target untouched, when the images find no room. */
  drawSheet(items: readonly SheetItem[], target: WebGLRenderTarget): boolean {
    if (!this.placeAll(items)) return false;
    this.borrowRenderer(() => {
      this.clear(target);
      for (const { rect, quads, canvas } of items) {
        if (quads) this.batch.add(quads, rect);
        else if (canvas) this.copyCanvas(canvas, target, rect);
      }
      this.drawBatch(target, target.width, target.height);
    });
    return true;
  }

  /** Draws over the frame, which measures `width` by `height` of the quads' pixels; false, with nothing drawn, when the images find no room. */
  drawScreen(quads: readonly RecordedQuad[], width: number, height: number): boolean {
    if (quads.length === 0) return true;
    if (!this.placeAll([{ quads, canvas: null }])) return false;
    this.borrowRenderer(() => {
      this.batch.add(quads, UNCLIPPED);
      this.drawBatch(null, width, height);
    });
    return true;
  }

  /** Frees the GPU's copy of a canvas that will not come again. */
  forget(canvas: HTMLCanvasElement): void {
    this.fallbackTex.get(canvas)?.dispose();
    this.fallbackTex.delete(canvas);
  }

  dispose(): void {
    this.cells.dispose();
    this.atlas.target.dispose();
    this.batch.dispose();
    this.copier.geometry.dispose();
    this.copier.material.dispose();
    for (const canvas of this.fallbackTex.keys()) this.forget(canvas);
  }

  private cellRect(cell: number): Rect {
    const { cols, cellW, cellH } = this;
    return [(cell % cols) * cellW, this.cells.height - (Math.floor(cell / cols) + 1) * cellH, cellW, cellH];
  }

  private readonly place = ({ quads }: Drawing): boolean => {
    if (quads) for (const { img } of quads) if (!this.atlas.find(img)) return false;
    return true;
  };

  /** Gives every image a slot, in an emptied atlas if need be. */
  private placeAll(drawings: readonly Drawing[]): boolean {
    if (drawings.every(this.place)) return true;
    this.atlas.reset();
    this.stats.atlasResets++;
    return drawings.every(this.place);
  }

  /** Runs `draw` with the placed images on the GPU, and a renderer that clears only when told, to nothing. */
  private borrowRenderer(draw: () => void): void {
    const { renderer, theirClearColor } = this;
    const { autoClear } = renderer;
    const target = renderer.getRenderTarget();
    const alpha = renderer.getClearAlpha();
    renderer.getClearColor(theirClearColor);
    renderer.autoClear = false;
    renderer.setClearColor(0, 0);
    this.upload();
    draw();
    renderer.setRenderTarget(target);
    renderer.setClearColor(theirClearColor, alpha);
    renderer.autoClear = autoClear;
  }

  /** Each image is drawn into its slot: writing into a texture that a frame still reads can stall, or copy it whole. */
  private upload(): void {
    const { atlas } = this;
    if (atlas.pending.length === 0) return;
    if (!atlas.cleared) this.clear(atlas.target);
    atlas.cleared = true;
    for (const [image, { x, y, w, h }] of atlas.pending) {
      const texture = uploadTexture(image);
      this.copy(texture, atlas.target, [x, y, w, h]);
      texture.dispose();
    }
    this.stats.uploads += atlas.pending.length;
    atlas.pending.length = 0;
  }

  /** Until the next call, only `rect` of the target is drawn on or cleared. */
  private aim(target: WebGLRenderTarget, rect?: Rect): void {
    const { width, height, viewport, scissor } = target;
    if (rect) viewport.set(rect[0], height - rect[1] - rect[3], rect[2], rect[3]);
    scissor.copy(viewport);
    target.scissorTest = rect !== undefined;
    this.renderer.setRenderTarget(target);
    // The renderer has taken them over.
    viewport.set(0, 0, width, height);
    target.scissorTest = false;
  }

  private clear(target: WebGLRenderTarget, rect?: Rect): void {
    this.aim(target, rect);
    this.renderer.clear(true, false, false);
  }

  private copy(texture: Texture, target: WebGLRenderTarget, rect: Rect): void {
    this.aim(target, rect);
    this.copier.material.uniforms.map.value = texture;
    this.renderer.render(this.copier, NO_CAMERA);
  }

  private copyCanvas(canvas: HTMLCanvasElement, target: WebGLRenderTarget, rect: Rect): void {
    const texture = this.fallbackTex.get(canvas) ?? uploadTexture(canvas);
    this.fallbackTex.set(canvas, texture);
    texture.needsUpdate = true;
    this.copy(texture, target, rect);
    this.stats.canvases++;
  }

  private drawBatch(target: WebGLRenderTarget | null, width: number, height: number): void {
    const mesh = this.batch.finish(width, height);
    if (!mesh) return;
    this.renderer.setRenderTarget(target);
    this.renderer.render(mesh, NO_CAMERA);
    this.stats.quads += mesh.geometry.instanceCount;
  }
}
