/** Vehicles and snacks: their still bodies, and the parts that move on them. */
import type { Box, Painter } from "../kit/artKit";
import type { SpriteContext } from "../kit/bakeCache";
import { SNACK_BODIES } from "./snacks";
import type { CharacterPalette, SpeciesRig } from "./types";
import { VEHICLE_BODIES } from "./vehicles";

/** Draws a sprite of the local box at the current transform; it is painted once and kept under its key. */
export type DrawSprite = (key: string, x: number, y: number, w: number, h: number, paint: Painter) => void;

/** Holds every body with all that sticks out of it. */
export function objectBodyBox({ headRx, headRy }: SpeciesRig): Box {
  return { x: -headRx - 14, y: -headRy - 16, w: 2 * headRx + 28, h: 2 * headRy + 30 };
}

export function drawObjectBody(ctx: CanvasRenderingContext2D, rig: SpeciesRig, pal: CharacterPalette): void {
  (VEHICLE_BODIES.get(rig.id) ?? SNACK_BODIES.get(rig.id))?.(ctx, rig, pal);
}

/** The moving parts, drawn every frame over the body. `move` is the walking weight, 0..1. */
export function drawObjectParts(
  _ctx: SpriteContext,
  _rig: SpeciesRig,
  _pal: CharacterPalette,
  _time: number,
  _move: number,
  _entityId: number,
  _drawSprite: DrawSprite,
): void {}
