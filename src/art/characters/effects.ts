/** What surrounds a character: its shadow, power-ups, the aura of its power, sparks. */
import type { SpriteContext } from "../kit/bakeCache";
import type { CharacterFrame } from "./types";

/** Size of the shadow of species that float. */
export const FLOAT_SHADOW_SCALE = 0.85;

export function drawGroundShadow(
  _ctx: SpriteContext,
  _x: number,
  _y: number,
  _rx: number,
  _ry: number,
): void {}

/** Speed streaks, snowflakes and glow; the origin is the ground point, neither lifted nor mirrored. */
export function drawGroundEffects(_ctx: SpriteContext, _frame: CharacterFrame): void {}

/** Round the lifted body, not mirrored. */
export function drawPowerAura(_ctx: SpriteContext, _frame: CharacterFrame): void {}

/** Over the face of a species that scans; the origin is the head's centre. */
export function drawScanLine(_ctx: SpriteContext, _frame: CharacterFrame): void {}

/** Flame puffs, sparkles, sparks and the shield's badge, in the mirrored frame of the body. */
export function drawBodyEffects(_ctx: SpriteContext, _frame: CharacterFrame): void {}
