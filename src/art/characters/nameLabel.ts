/** The name above a character, and the crown of the leader. */
import type { Box } from "../kit/artKit";
import type { SpriteContext } from "../kit/bakeCache";
import type { CharacterFrame } from "./types";

/**
 * Draws both above the ground point (x, y), in the caller's frame. Returns their rectangle, or null without
 * a label.
 */
export function drawNameLabel(
  _ctx: SpriteContext,
  _frame: CharacterFrame,
  _x: number,
  _y: number,
): Box | null {
  return null;
}

/** All sprites of the crown, for a renderer that uploads them before they are needed. */
export function prebuildCrownSprites(): HTMLCanvasElement[] {
  return [];
}
