/** Hats, glasses and prints by themselves: on characters, and as pictures of items in shops and wardrobes. */
import { type Box, type CharacterView, OUTLINE_INK, type Painter, setHatView } from "../../kit/artKit";
import { bakeGroup, bakeOutlined, bakePart, bakeScale, drawBaked, drawnBounds } from "../../kit/bakeCache";
import {
  ANIMATED_GLASSES,
  ANIMATED_HATS,
  ANIMATED_SHIRTS,
  accessoryFrame,
  setAccessoryPhase,
} from "../../kit/wearKit";
import { drawGlassesShape, drawHatShape, drawShirtPrintShape } from "./accessories";

/** Hats are designed within this box round their anchor; the sheen runs over it. */
const HAT_BOX: Box = { x: -26, y: -34, w: 52, h: 54 };
/** Wider than any design. */
const HAT_ROOM: Box = { x: -40, y: -34, w: 80, h: 64 };
const GLASSES_ROOM: Box = { x: -32, y: -24, w: 64, h: 44 };
/** Room for the outline, which is added after the drawing has been measured. */
const OUTLINE_MARGIN = 3;
const HAT_OUTLINE = 1.15;

const bounds = new Map<string, Box | null>();

/** Measures an item once, whatever its colours and scale. */
function itemBounds(key: string, room: Box, paint: Painter): Box | null {
  let box = bounds.get(key);
  if (box === undefined) {
    box = drawnBounds(room, paint, OUTLINE_MARGIN);
    bounds.set(key, box);
  }
  return box;
}

/** The frame to show: -1 for a still shape, the page clock's where none is given. */
function frameFor(animated: boolean, frame?: number): number {
  return animated ? (frame ?? accessoryFrame(performance.now() / 1000)) : -1;
}

function hatPainter(
  shape: string,
  color: string,
  accent: string,
  shown: number,
  view: CharacterView,
): Painter {
  return (surface) => {
    setAccessoryPhase(shown);
    setHatView(view);
    try {
      drawHatShape(surface, shape, color, accent);
    } finally {
      setHatView("front");
    }
  };
}

/** What a hat covers round its anchor, seen from the front in its first frame; null when it draws nothing. */
export function measureHatBox(shape: string, color: string, accent: string): Box | null {
  const shown = frameFor(ANIMATED_HATS.has(shape), 0);
  const paint = hatPainter(shape, color, accent, shown, "front");
  const box = itemBounds(`hat|${shape}|${shown}|front`, HAT_ROOM, paint);
  const spare = OUTLINE_MARGIN - HAT_OUTLINE;
  return box && { x: box.x + spare, y: box.y + spare, w: box.w - 2 * spare, h: box.h - 2 * spare };
}

/** Draws a hat round its anchor at the origin. */
export function drawHat(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
  frame?: number,
  view: CharacterView = "front",
): void {
  const shown = frameFor(ANIMATED_HATS.has(shape), frame);
  const scale = bakeScale(ctx);
  const variant = `${shown}|${view}`;
  const image = bakePart(bakeGroup(`hat|${shape}|${color}|${accent}|${scale}`), variant, () => {
    const paint = hatPainter(shape, color, accent, shown, view);
    const box = itemBounds(`hat|${shape}|${variant}`, HAT_ROOM, paint);
    return box && bakeOutlined(scale, box, paint, OUTLINE_INK, HAT_OUTLINE, HAT_BOX);
  });
  drawBaked(ctx, image);
}

/** Draws glasses round the middle of the eye line at the origin. */
export function drawGlasses(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
  frame?: number,
): void {
  const shown = frameFor(ANIMATED_GLASSES.has(shape), frame);
  const scale = bakeScale(ctx);
  const paint: Painter = (surface) => {
    setAccessoryPhase(shown);
    drawGlassesShape(surface, shape, color, accent);
  };
  const image = bakePart(bakeGroup(`gl|${shape}|${color}|${accent}|${scale}`), String(shown), () => {
    const box = itemBounds(`gl|${shape}|${shown}`, GLASSES_ROOM, paint);
    return box && bakeOutlined(scale, box, paint, OUTLINE_INK, 0.9, null);
  });
  drawBaked(ctx, image);
}

/** Paints a print round its slot on the chest, without a bake of its own. */
export function drawShirtPrint(
  ctx: CanvasRenderingContext2D,
  shape: string,
  color: string,
  accent: string,
  frame?: number,
  background: string | null = null,
): void {
  setAccessoryPhase(frameFor(ANIMATED_SHIRTS.has(shape), frame));
  drawShirtPrintShape(ctx, shape, color, accent, background);
}
