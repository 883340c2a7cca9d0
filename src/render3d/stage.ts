/** What the frame shares with its layers. */
import type { Color, Group, Vector3, WebGLRenderer } from "three";
import type { Viewport } from "../render2d/types";
import type { MatchEntity, MatchState, WorldMap } from "../sim/types";
import type { CharGpu } from "./characters/CharGpu";
import type { ShadowDiscs } from "./shadowDiscs";

/** Where a point of the scene is seen. */
export interface ScreenPoint {
  /** Layout pixels from the viewport's upper left corner. */
  sx: number;
  sy: number;
  /** Layout pixels per cell there. */
  unit: number;
  /** Behind the camera, or beyond its reach. */
  behind: boolean;
}

/** One world on show. The frame keeps it current, camera included, before any layer runs; layers only read it. */
export interface Stage {
  readonly renderer: WebGLRenderer;
  /** The match's, without the props that this view leaves out. */
  readonly world: WorldMap;
  /** The colour of the world far beyond its map, and of the fog. */
  readonly horizon: Color;
  /** Takes everything that the layers show. */
  readonly root: Group;
  readonly discs: ShadowDiscs;
  /** Repeats what an `OpRecorder` has noted. Its cells belong to the characters. */
  readonly gpu: CharGpu;
  /** Where the followed entity is shown, on top of the land. */
  readonly camTarget: Vector3;
  /** Seconds of all drawn frames, in the form that shaders take. */
  readonly clock: { value: number };
  followed: MatchEntity;
  viewport: Viewport;
  /** The result is one record, overwritten by the next call, unless `out` is given. */
  toScreen(x: number, y: number, z: number, out?: ScreenPoint): ScreenPoint;
  /** Excuses the frames after a piece of work that cannot be spread: they say nothing about the device. */
  expectStall(): void;
}

/** One kind of thing in the picture. It is built for a world and ends with it. */
export interface Layer {
  /** Before the scene is drawn. */
  update?(state: MatchState): void;
  /** After it: draws flat over the picture. */
  drawOver?(state: MatchState): void;
  /** Last of all: work for the frames to come. `spent` of the frame's `budget` is gone, both in ms. */
  workAhead?(state: MatchState, spent: number, budget: number): void;
  /**
   * Frees what the frame cannot find: render targets, textures that only a shader or a cache holds, elements. The
   * geometry, material and `map` of everything under `root` are freed for it.
   */
  dispose?(): void;
}

export type LayerBuilder = (stage: Stage, state: MatchState) => Layer;
