import "../../scenery/props/all";
import { fnv1a } from "../../core/hash";
import { GRID, setGridSize } from "../../core/tuning";
import { createContext } from "../../scenery/baking";
import { drawProp, setPropOccluders } from "../../scenery/drawProp";
import { withoutBakeBudget } from "../../scenery/propSprites";
import { drawShips } from "../../scenery/ships/ships";
import type { CellBox, Ctx } from "../../scenery/types";
import { generateWorld } from "../../sim/world/generate";
import { drawAmbientParticles } from "../air/ambient";
import { drawCloudShadows, drawVignette } from "../air/atmosphere";
import { drawLighting } from "../air/lighting";
import { quantizeRenderScale } from "../ground/groundChunks";
import { groundStyleFor } from "../ground/groundStyles";
import { drawTerrain } from "../ground/surface";
import { drawWaterSparkles } from "../things/effects";
import { fillBackdrop } from "./previewBackdrop";

/** Cells on each side of the small world that a preview shows whole. */
const PREVIEW_CELLS = 56;
const SEED = 7;
const SPAWNS = 4;
/** Milliseconds of props drawn in one step. */
const SLICE_MS = 12;

/** A picture of a world in the making. */
export interface PreviewFrame {
  canvas: HTMLCanvasElement;
  /** False once a stage has failed: the canvas then holds what was drawn before. */
  ok: boolean;
  /** Draws the next stage; true when the picture is complete. */
  step(): boolean;
}

/** The moment at which a world's moving things are shown, in seconds: always the same, and no two worlds share it. */
const previewClock = (worldId: string): number => 9 + (fnv1a(worldId) % 100_000) / 100_000;

/** Draws the world, with a pause wherever the browser may do something else. */
function* paintWorld(ctx: Ctx, worldId: string, px: number): Generator<void, void> {
  const world = generateWorld(SEED, SPAWNS, SEED, worldId);
  const props = [...world.deco].sort((a, b) => a.y - b.y);
  const last = PREVIEW_CELLS - 1;
  const box: CellBox = { x0: 0, x1: last, y0: 0, y1: last };
  const clock = previewClock(worldId);
  const scale = px / (PREVIEW_CELLS * GRID.cell);
  const { ink } = groundStyleFor(world.theme);
  yield;

  ctx.setTransform(scale, 0, 0, scale, 0, 0);
  const base = ctx.getTransform();
  const sparkle = (): void => drawWaterSparkles(ctx, world, 0, last, 0, last, clock);
  drawTerrain(ctx, world, box, clock, quantizeRenderScale(scale), px, px, sparkle);
  drawShips(ctx, world, box, clock, scale, ink);
  yield;

  setPropOccluders([]);
  let start = performance.now();
  for (const prop of props) {
    withoutBakeBudget(() => drawProp(ctx, prop, clock, world.id, base, ink, scale));
    if (performance.now() - start < SLICE_MS) continue;
    yield;
    start = performance.now();
  }
  yield;

  ctx.setTransform(base);
  drawCloudShadows(ctx, world, box, clock);
  drawLighting(ctx, world, 0, last, 0, last, clock);
  drawAmbientParticles(ctx, world, 0, last, 0, last, clock);
  ctx.resetTransform();
  drawVignette(ctx, { w: px, h: px, dpr: 1 }, world.theme.lighting);
}

/** Begins a picture of `px` x `px` pixels; null where nothing can be drawn. */
export function buildPreviewFrame(worldId: string, px: number): PreviewFrame | null {
  if (typeof document === "undefined") return null;
  const ctx = createContext(px, px);
  if (!ctx) return null;
  fillBackdrop(ctx, worldId, px);
  const stages = paintWorld(ctx, worldId, px);
  const frame: PreviewFrame = {
    canvas: ctx.canvas,
    ok: true,
    step() {
      const { w, h } = GRID;
      setGridSize(PREVIEW_CELLS);
      try {
        return stages.next().done === true;
      } catch {
        frame.ok = false;
        return true;
      } finally {
        setGridSize(w, h);
      }
    },
  };
  return frame;
}
