/** How a family of hats with shades of one colour finds and paints a hat. */
import { shadeColor } from "../kit/wearKit";
import { paintShape } from "./painters";

interface HatTones {
  /** The hat's colour, as tinted. */
  color: string;
  accent: string;
  light: string;
  dark: string;
  darker: string;
}

export type HatPainter = (ctx: CanvasRenderingContext2D, tones: HatTones) => void;

/** True when the family knows the shape and has painted it. */
export function paintHat(
  hats: ReadonlyMap<string, HatPainter>,
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
): boolean {
  return paintShape(hats, ctx, shape, (paint) =>
    paint(ctx, {
      color,
      accent,
      light: shadeColor(color, 0.3),
      dark: shadeColor(color, -0.3),
      darker: shadeColor(color, -0.5),
    }),
  );
}
