/** Floating texts as pictures. */
import { splashText } from "../../render2d/things/effects";
import { createContext } from "../../scenery/baking";

export interface SplashArt {
  canvas: HTMLCanvasElement;
  /** The middle of the text's baseline, in the canvas's pixels. */
  ax: number;
  ay: number;
}

const MAX_PICTURES = 120;
/** Pixels of a text: with its margins it fits the narrowest atlas. A longer one is squeezed. */
const MAX_TEXT_WIDTH = 1920;

/**
 * A letter that isn't Latin. The display font lacks it, and the font that stands in needs a heavy weight to match. The
 * display font itself has one weight: asked for more, a browser thickens its letters until they run together.
 */
const OTHER_SCRIPT = /[^\P{L}\p{Script=Latin}]/u;

const splashArt = new Map<string, SplashArt>();

function paintSplash(
  text: string,
  color: string,
  px: number,
  font: string,
  direction: CanvasDirection,
): SplashArt {
  const ctx = createContext(1, 1)!;
  ctx.font = font;
  const measured = ctx.measureText(text);
  const line = 0.28 * px;
  const margin = Math.ceil(line / 2 + 2);
  const ay = margin + Math.ceil(measured.actualBoundingBoxAscent || 0.8 * px);
  const { canvas } = ctx;
  canvas.width = Math.ceil(Math.min(measured.width, MAX_TEXT_WIDTH) + 2 * margin);
  canvas.height = ay + Math.ceil(measured.actualBoundingBoxDescent || 0.2 * px) + margin;
  const ax = canvas.width / 2;

  // Sizing has reset the context.
  ctx.font = font;
  ctx.direction = direction;
  ctx.textAlign = "center";
  ctx.lineJoin = "round";
  ctx.lineWidth = line;
  ctx.strokeStyle = "rgba(255,255,255,0.95)";
  ctx.strokeText(text, ax, ay, MAX_TEXT_WIDTH);
  ctx.fillStyle = color;
  ctx.fillText(text, ax, ay, MAX_TEXT_WIDTH);
  return { canvas, ax, ay };
}

/** `size` is the font's, in layout pixels; the picture has `ratio` pixels for each. */
export function splashImage(text: string, color: string, size: number, ratio: number): SplashArt {
  const px = size * ratio;
  // Outside of the page a canvas inherits none.
  const direction = (document.documentElement.dir || "inherit") as CanvasDirection;
  const key = `${px}|${color}|${direction}|${text}`;
  let art = splashArt.get(key);
  if (art) return art;
  const font = `${OTHER_SCRIPT.test(text) ? 900 : 400} ${px}px "Lilita One", system-ui, sans-serif`;
  art = paintSplash(splashText(text), color, px, font, direction);
  // One in a stand-in font is not worth keeping.
  if (document.fonts?.check(font, text) ?? true) {
    if (splashArt.size > MAX_PICTURES) splashArt.clear();
    splashArt.set(key, art);
  }
  return art;
}
