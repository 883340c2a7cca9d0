import { fillEllipse } from "./kit";
import type { Ctx, PropPass } from "./types";

/** Set while the painter of props without art of their own paints into a sprite; null while it draws live. */
let pass: PropPass | null = null;

export function classicPropPass(): PropPass | null {
  return pass;
}

export function duringPropPass(current: PropPass | null, paint: () => void): void {
  pass = current;
  try {
    paint();
  } finally {
    pass = null;
  }
}

/** A shadow on the ground. Sprites carry none: the ground is painted with theirs. */
export function softShadow(ctx: Ctx, x: number, y: number, rx: number, ry: number): void {
  if (pass === null) fillEllipse(ctx, x, y, rx, ry, "rgba(20, 70, 60, 0.18)");
}
