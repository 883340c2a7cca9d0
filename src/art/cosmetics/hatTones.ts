/** How a family of hats with shades of one colour finds and paints a hat. */
import { shadeColor } from "../kit/wearKit";
import { paintShape } from "./painters";

interface HatTones {
  /** The hat's colour, as tinted. */
  colour: string;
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
  colour: string,
  accent: string,
): boolean {
  return paintShape(hats, ctx, shape, (paint) =>
    paint(ctx, {
      colour,
      accent,
      light: shadeColor(colour, 0.3),
      dark: shadeColor(colour, -0.3),
      darker: shadeColor(colour, -0.5),
    }),
  );
}
