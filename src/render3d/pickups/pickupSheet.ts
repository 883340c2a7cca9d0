/** The moving art of one kind of pickup: a sheet of two by two cells, one for each phase. */
import { Vector4, type WebGLRenderTarget } from "three";
import { wrapped } from "../../core/numbers";
import { drawPickup, type ShownPickup } from "../../render2d/things/pickups";
import { createContext } from "../../scenery/baking";
import type { Ctx } from "../../scenery/types";
import type { Pickup } from "../../sim/types";
import type { SheetItem } from "../characters/CharGpu";
import { OpRecorder } from "../characters/OpRecorder";
import { createSheetTarget } from "../characters/ShelfAtlas";
import type { Stage } from "../stage";

export const PHASES = 4;
/** Side of a cell, in world pixels. */
export const PICKUP_CELL = 76;
/** World pixels from a cell's top to the art's origin: the glow of a box, which floats 6 higher, just fits. */
export const ORIGIN_DOWN = 44;
/** Texels for each world pixel. */
export const PICKUP_RES = 3;
/** World pixels by which a pickup bobs up and down. */
export const BOB = 3;

const CELL = PICKUP_CELL * PICKUP_RES;
export const SHEET_SIDE = 2 * CELL;
/** Seconds between two pictures on a canvas, which is slow. */
const CANVAS_EVERY = 1 / 10 - 0.002;

export interface PickupSheet {
  target: WebGLRenderTarget;
  /** What every cell shows, at the origin. */
  sample: ShownPickup;
  /** For when the GPU cannot draw the art, and the time of its last picture. */
  ctx: Ctx | null;
  drawnAt: number;
}

/** A full turn, and the part of it between two phases, in radians. */
const TURN = 6.283;
const PHASE_STEP = 1.571;

export const phaseOf = ({ p }: Pickup): number => Math.floor(wrapped(p, TURN) / PHASE_STEP);
/** An angle within the phase, which stands for all of it. */
const phaseAngle = (phase: number): number => PHASE_STEP * phase + 0.4;

/** From -1 at the top of a phase's bob to 1 at its bottom. */
export const dipOf = (phase: number, fxTime: number): number => Math.sin(3 * fxTime + phaseAngle(phase));

/** Low u, low v, high u, high v, half a texel inside the cell. */
export function phaseUv(phase: number): Vector4 {
  const inset = 0.5 / SHEET_SIDE;
  const u = (phase % 2) / 2;
  const v = 0.5 - (phase >> 1) / 2;
  return new Vector4(u + inset, v + inset, u + 0.5 - inset, v + 0.5 - inset);
}

export function createPickupSheet({ kind, big }: Pickup): PickupSheet {
  const target = createSheetTarget(SHEET_SIDE, SHEET_SIDE);
  return { target, sample: { x: 0, y: 0, p: 0, kind, big }, ctx: null, drawnAt: -1 };
}

const recorder = new OpRecorder();
const cells: SheetItem[] = Array.from({ length: PHASES }, (_, phase) => ({
  quads: null,
  canvas: null,
  rect: [(phase % 2) * CELL, (phase >> 1) * CELL, CELL, CELL],
}));

function drawCell(
  ctx: Ctx | OpRecorder,
  { sample }: PickupSheet,
  phase: number,
  stage: Stage,
  fxTime: number,
) {
  const { accent, glow } = stage.world.theme.palette;
  const [left, top] = cells[phase].rect;
  // The art is held still: its quad does the bobbing.
  const down = ORIGIN_DOWN - BOB * dipOf(phase, fxTime);
  ctx.setTransform(PICKUP_RES, 0, 0, PICKUP_RES, left + CELL / 2, top + down * PICKUP_RES);
  sample.p = phaseAngle(phase);
  drawPickup(ctx, sample, fxTime, accent, glow, PICKUP_RES, false);
}

function drawOnGpu(sheet: PickupSheet, stage: Stage, fxTime: number): boolean {
  recorder.recycle();
  for (let phase = 0; phase < PHASES; phase++) {
    recorder.reset(1, 0, 0, 1, 0, 0);
    drawCell(recorder, sheet, phase, stage, fxTime);
    if (recorder.unsupported) return false;
    cells[phase].quads = recorder.quads;
  }
  return stage.gpu.drawSheet(cells, sheet.target);
}

function drawOnCanvas(sheet: PickupSheet, stage: Stage, fxTime: number): void {
  const ctx = (sheet.ctx ??= createContext(SHEET_SIDE, SHEET_SIDE)!);
  sheet.drawnAt = stage.clock.value;
  ctx.clearRect(0, 0, SHEET_SIDE, SHEET_SIDE);
  cells.forEach(({ rect }, phase) => {
    ctx.save();
    ctx.beginPath();
    ctx.rect(...rect);
    ctx.clip();
    drawCell(ctx, sheet, phase, stage, fxTime);
    ctx.restore();
  });
  stage.gpu.drawSheet(
    [{ quads: null, canvas: ctx.canvas, rect: [0, 0, SHEET_SIDE, SHEET_SIDE] }],
    sheet.target,
  );
}

export function redrawSheet(sheet: PickupSheet, stage: Stage, fxTime: number): void {
  if (drawOnGpu(sheet, stage, fxTime)) return;
  if (stage.clock.value - sheet.drawnAt >= CANVAS_EVERY) drawOnCanvas(sheet, stage, fxTime);
}
