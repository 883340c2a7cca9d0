import type { WorldMap } from "../sim/types";
import type { CellBox, Ctx } from "./types";

/** Where a ship is at one moment. */
export interface ShipPose {
  /** Cells; the middle of the waterline. */
  x: number;
  y: number;
  /** 1 sails right, -1 left. */
  dir: 1 | -1;
  /** How far the hull is squeezed while it turns, 0.2 to 1. */
  width: number;
  /** Share of full speed, 0 to 1. */
  speed: number;
  scale: number;
  /** Key of the ship's colour scheme. */
  look: string;
  /** Offset of the ship's animations. */
  seed: number;
  /** World pixels, down positive. */
  bob: number;
  /** Radians. */
  roll: number;
}

/** One pose per ship of the world's fleet, always in the same order. */
export function shipPoses(_world: WorldMap, _clock: number): ShipPose[] {
  return [];
}

/** The outlined picture of a ship, `res` pixels to a ship unit; null without a canvas. */
export function bakeShipSprite(_look: string, _res: number, _ink: string): HTMLCanvasElement | null {
  return null;
}

/** Draws the world's fleet in the world transform; `pixelScale` is device pixels per world pixel. */
export function drawShips(
  _ctx: Ctx,
  _world: WorldMap,
  _view: CellBox,
  _clock: number,
  _pixelScale: number,
  _ink: string,
): void {}
