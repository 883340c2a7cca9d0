/** Where everything of the main menu's island stands. All lengths are layout pixels. */
import { clamp } from "../../core/numbers";
import { VIGNETTE_CLEAR } from "./kit";
import { type SunsetLayout, sceneScale } from "./sunset";

export interface LobbyLayoutInput {
  /** The window. */
  w: number;
  h: number;
  dpr: number;
  /** Centre and width of the pedestal that the islet lies under. */
  focusX: number;
  focusY: number;
  stageW: number;
  portrait: boolean;
}

export interface Spot {
  x: number;
  y: number;
}

export interface PalmSpot extends Spot {
  /** Size, before the layout's scale. */
  k: number;
  lean: number;
  bend: number;
  /** Of its swaying. */
  phase: number;
}

export interface IslandLayout extends LobbyLayoutInput, SunsetLayout {
  islet: Spot & { rx: number; ry: number };
  /** About where the beach in the foreground begins. */
  shore: number;
  /** The upper edge of the front layer, which reaches to the bottom of the window. */
  frontTop: number;
  /** The feet of the two torch posts. */
  torches: Spot[];
  palms: PalmSpot[];
  motes: number;
}

/** How high the plants in the bottom corners reach, before the layout's scale. */
const PLANTS_HEIGHT = 120;
/** Size of the torch posts, before the layout's scale. */
export const TORCH_SIZE = 0.9;

export function layOutIsland(input: LobbyLayoutInput): IslandLayout {
  const { w, h, focusX, focusY, stageW, portrait } = input;
  const v = sceneScale(w, h);
  const horizon = Math.round(clamp(focusY - (portrait ? 92 : 78) * v, 0.28 * h, 0.62 * h));
  const rx = Math.max(0.95 * stageW, Math.min((portrait ? 0.56 : 0.24) * w, 250 * v));
  const ry = Math.max(16, rx * (portrait ? 0.2 : 0.16));
  const y = focusY - 4 * v;
  const shore = h - (portrait ? 70 : 46) * v;
  const torchGap = Math.max(0.62 * stageW, 70 * v);
  return {
    ...input,
    v,
    horizon,
    sun: { x: focusX, y: horizon - (portrait ? 80 : 70) * v, r: 30 * v },
    islet: { x: focusX, y, rx, ry },
    shore,
    frontTop: Math.floor(Math.min(VIGNETTE_CLEAR[1] * h, h - PLANTS_HEIGHT * v)),
    torches: [-1, 1].map((side) => ({ x: focusX + side * torchGap, y: y + 0.12 * ry })),
    palms: portrait
      ? [
          { x: 0.02 * w, y: y + 0.4 * ry, k: 1.45, lean: 0.3, bend: -0.7, phase: 0 },
          { x: 0.98 * w, y: y + 0.1 * ry, k: 1.25, lean: -0.3, bend: 0.6, phase: 1.7 },
        ]
      : [
          { x: focusX - 0.92 * rx, y: y + 0.1 * ry, k: 1.18, lean: -0.6, bend: 0.5, phase: 0 },
          { x: focusX + 0.92 * rx, y: y + 0.2 * ry, k: 1.02, lean: 0.65, bend: -0.4, phase: 1.7 },
          { x: 0.04 * w, y: shore + 30 * v, k: 1.3, lean: 0.35, bend: -0.5, phase: 3.1 },
        ],
    motes: Math.round(Math.min(28, 14 + (w * h) / 60000)),
  };
}

/** Begins the path of the beach's edge, raised by `lift`. */
export function shorePath(
  ctx: CanvasDrawPath & CanvasPath,
  { w, v, shore }: IslandLayout,
  lift: number,
): void {
  const y = shore - lift;
  ctx.beginPath();
  ctx.moveTo(-10, y + 14 * v);
  ctx.bezierCurveTo(0.3 * w, y - 12 * v, 0.62 * w, y - 2 * v, w + 10, y - 16 * v);
}
