/** Turns a torso without drawing it anew: its middle slides toward the side it turns to, its outline stays. */
import { resampleRows, type WarpMap } from "../head/headWarp";

/** A torso is baked at every tenth degree, up to where it shows its back. */
const STEP_DEGREES = 10;
/** Units of ink along the edges, which the turn leaves alone. */
const OUTLINE = 2;
/** Narrower rows hold no more than their outline. */
const NARROWEST = 3;

/** The step to bake for a yaw in degrees; 0 faces the viewer. */
export function bodyTurnStep(yaw: number): number {
  return Math.round(Math.abs(yaw) / STEP_DEGREES);
}

const map: number[] = new Array(12);

/** Moves what lies between x = centre - half and centre + half. The list is the same every time. */
function bodyTurnWarp(centre: number, half: number, yaw: number): WarpMap {
  const angle = (Math.min(90, yaw) * Math.PI) / 180;
  const away = Math.max(0, Math.min(1, (yaw - 90) / 30));
  const slide = half * (0.62 * Math.sin(angle) + 0.35 * away);
  const middle = 0.55 * half;
  const far = (0.7 + 0.3 * Math.max(0.42, Math.cos(angle))) * (1 - 0.85 * away);
  const near = Math.max(0.05, Math.min(far, (0.98 * half - slide) / middle));
  map[0] = map[1] = centre - half;
  map[2] = centre - middle;
  map[3] = centre + slide - middle * far;
  map[4] = centre;
  map[5] = centre + slide;
  map[6] = centre + middle;
  map[7] = centre + slide + middle * near;
  map[8] = map[9] = centre + half;
  map[10] = map[11] = centre + half + 100;
  return map;
}

/** Alpha in the highest byte: pixels at least half covered. */
const SOLID = 0x80000000;

export function paintTurnedBody(
  ctx: CanvasRenderingContext2D,
  step: number,
  paint: (ctx: CanvasRenderingContext2D) => void,
): void {
  if (step === 0) {
    paint(ctx);
    return;
  }
  resampleRows(ctx, paint, (_y, line, scale, originX) => {
    let first = 0;
    let last = line.length - 1;
    while (first < last && line[first] < SOLID) first++;
    while (last > first && line[last] < SOLID) last--;
    const left = (first - originX) / scale + OUTLINE;
    const right = (last + 1 - originX) / scale - OUTLINE;
    if (right - left < NARROWEST) return null;
    return bodyTurnWarp((left + right) / 2, (right - left) / 2, step * STEP_DEGREES);
  });
}
