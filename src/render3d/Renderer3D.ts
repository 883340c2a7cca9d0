import {
  type BufferGeometry,
  Fog,
  Group,
  InstancedMesh,
  type Material,
  type Object3D,
  Scene,
  type Texture,
  type WebGLRenderer,
} from "three";
import { probeBegin, probeEnabled, probeEnd } from "../core/frameProbe";
import { firstRate } from "../core/pacing";
import type { Viewport } from "../render2d/types";
import { shownPosition } from "../sim/entity";
import type { MatchEntity, MatchState, WorldMap } from "../sim/types";
import { FollowCamera } from "./camera";
import { createCharGpu } from "./characters/charSheet";
import { GpuContext } from "./GpuContext";
import { QualityGovernor } from "./governor";
import { setGrade } from "./grades";
import { offMapColor } from "./ground/painting";
import { standingWorld } from "./ground/relief";
import { LAYERS } from "./layers";
import { prewarm2D } from "./prewarm";
import { debugSwitches, QUALITY } from "./settings";
import { createShadowDiscs } from "./shadowDiscs";
import type { Layer, Stage } from "./stage";

declare global {
  /** The renderer on show, while the frame probe is on. */
  var __r3d: Renderer3D | undefined;
}

/** A turning device reports several sizes; the buffer follows after so many ms. */
const TURN_WAIT_MS = 600;
/** Where the fog begins and where it hides everything, in camera distances. */
const FOG_NEAR = 1.8;
const FOG_FAR = 4.5;

/** Whatever of these an object of the scene has. */
type Drawn = Object3D & { geometry?: BufferGeometry; material?: Material & { map?: Texture | null } };

function followedEntity({ entities, spectateId }: MatchState): MatchEntity {
  return entities[spectateId ?? 0] ?? entities[0];
}

/** Draws a match in perspective. It owns the frame and the camera; what is seen belongs to the `LAYERS`. */
export class Renderer3D {
  readonly canvas: HTMLCanvasElement;
  readonly governor: QualityGovernor;
  private readonly context: GpuContext;
  private readonly renderer: WebGLRenderer;
  private readonly scene = new Scene();
  private readonly fog = new Fog(0);
  private readonly camera = new FollowCamera();
  private readonly discs = createShadowDiscs();
  private stage: Stage | null = null;
  /** The match's world for which the stage was built. */
  private world: WorldMap | null = null;
  private layers: { mark: string; layer: Layer }[] = [];
  /** The last world's materials. The next one's first frame reuses their programs, then they are disposed. */
  private readonly retired = new Set<Material>();
  /** When a turn of the device was first seen, in ms; -1 while the canvas fits. */
  private turnSince = -1;

  /** Throws where the device gives no GPU context. */
  constructor(canvas: HTMLCanvasElement) {
    this.context = new GpuContext(canvas, {
      alpha: false,
      antialias: debugSwitches.antialias(),
      powerPreference: "high-performance",
    });
    this.canvas = canvas;
    this.renderer = this.context.renderer;
    // A frame has several passes.
    this.renderer.info.autoReset = false;
    this.scene.fog = this.fog;

    const maxRatio = Math.min(window.devicePixelRatio || 1, debugSwitches.maxPixelRatio());
    const minRatio = Math.min(maxRatio, QUALITY.minPixelRatio);
    this.governor = new QualityGovernor(firstRate(), minRatio, maxRatio);
    prewarm2D(this.renderer);
    if (probeEnabled) globalThis.__r3d = this;
  }

  /** The context was lost or a shader refused: nothing more can be drawn. */
  get hasFailed(): boolean {
    return this.context.hasFailed;
  }

  /** The context was lost. A new renderer may work, while a refused shader would be refused again. */
  get wasLost(): boolean {
    return this.hasFailed && !this.context.refusesShaders;
  }

  /** Draws a frame, or leaves the one before; `dt` is the page's step in seconds. */
  render(state: MatchState, viewport: Viewport, dt: number): void {
    const { governor, renderer, camera } = this;
    if (viewport.w < 1 || viewport.h < 1) return;
    if (!governor.tick(dt, this.fitCanvas(viewport))) return;
    const start = performance.now();
    renderer.info.reset();

    const followed = followedEntity(state);
    camera.follow(shownPosition(followed), state, viewport, governor.step, governor.time);
    this.fog.near = FOG_NEAR * camera.distance;
    this.fog.far = FOG_FAR * camera.distance;
    const stage = this.stage && this.world === state.world ? this.stage : this.buildWorld(state, viewport);
    stage.followed = followed;
    stage.viewport = viewport;
    stage.clock.value = governor.time;

    this.runLayers("update", state);
    probeBegin("3d.gl");
    renderer.render(this.scene, camera.lens);
    probeEnd("3d.gl");
    this.runLayers("drawOver", state);
    governor.drawCalls = renderer.info.render.calls;
    if (this.retired.size > 0) this.dropRetired();

    for (const { layer } of this.layers) {
      layer.workAhead?.(state, performance.now() - start, 1000 * governor.frameMin);
    }
  }

  /** What the last frame drew, and what lives on the GPU. */
  stats(): Record<"calls" | "triangles" | "geometries" | "textures" | "pixelRatio", number> {
    const { render, memory } = this.renderer.info;
    const { calls, triangles } = render;
    const { geometries, textures } = memory;
    return { calls, triangles, geometries, textures, pixelRatio: this.governor.pixelRatio };
  }

  /** Frees everything and gives the context back. The canvas is of no more use. */
  dispose(): void {
    this.clearWorld();
    this.dropRetired();
    this.context.dispose();
    if (globalThis.__r3d === this) globalThis.__r3d = undefined;
  }

  /** Sizes the buffer for the viewport; true when the picture must be drawn again at once. */
  private fitCanvas({ w, h, dpr }: Viewport): boolean {
    const { canvas, governor } = this;
    const ratio = Math.min(window.devicePixelRatio || dpr, governor.pixelRatio);
    if (canvas.width === Math.floor(w * ratio) && canvas.height === Math.floor(h * ratio)) {
      this.turnSince = -1;
      return false;
    }
    const isTurn = governor.time > 0 && canvas.width > canvas.height !== w > h;
    if (isTurn && this.turnSince < 0) {
      this.turnSince = performance.now();
    } else if (isTurn && performance.now() - this.turnSince <= TURN_WAIT_MS) {
      return false;
    } else {
      this.turnSince = -1;
      this.renderer.setDrawingBufferSize(w, h, ratio);
    }
    governor.startOver();
    return true;
  }

  private runLayers(pass: "update" | "drawOver", state: MatchState): void {
    for (const { mark, layer } of this.layers) {
      probeBegin(mark);
      layer[pass]?.(state);
      probeEnd(mark);
    }
  }

  private buildWorld(state: MatchState, viewport: Viewport): Stage {
    this.clearWorld();
    this.world = state.world;
    const world = standingWorld(state.world);
    const horizon = offMapColor(state, world);
    this.scene.background = horizon;
    this.fog.color.copy(horizon);
    setGrade(state.world.theme.lighting);

    const stage: Stage = {
      renderer: this.renderer,
      world,
      horizon,
      root: new Group(),
      discs: this.discs,
      gpu: createCharGpu(this.renderer),
      camTarget: this.camera.target,
      clock: { value: this.governor.time },
      followed: followedEntity(state),
      viewport,
      toScreen: this.camera.toScreen,
      expectStall: () => this.governor.expectStall(),
    };
    this.stage = stage;
    this.scene.add(stage.root);
    for (const [mark, build] of LAYERS) this.layers.push({ mark, layer: build(stage, state) });
    return stage;
  }

  private clearWorld(): void {
    for (const { layer } of this.layers) layer.dispose?.();
    this.layers = [];
    this.stage?.gpu.dispose();
    // What worlds share, such as the shadow discs, returns to the GPU when it is next drawn.
    this.stage?.root.removeFromParent().traverse((object: Drawn) => {
      if (object instanceof InstancedMesh) object.dispose();
      const { geometry, material } = object as Drawn;
      geometry?.dispose();
      material?.map?.dispose();
      if (material) this.retired.add(material);
    });
    this.stage = null;
  }

  private dropRetired(): void {
    for (const material of this.retired) material.dispose();
    this.retired.clear();
  }
}
