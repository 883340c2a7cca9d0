/** The wave of light over captured land. */
import { hexToRgb, type Rgb } from "../../core/color";
import { GRID } from "../../core/tuning";
import type { CellBox, Ctx } from "../../scenery/types";
import type { MatchState, PaintWave } from "../../sim/types";
import { CHUNK_CELLS } from "../ground/groundGrid";
import { localTerritoryArea, territoryFrame } from "./territory";

/** The capture wave at one moment. */
interface WaveFront {
  /** Radius the wave has reached, in cells. */
  r: number;
  /** Width of the coloured band behind the front, in cells. */
  band: number;
  /** Strength of the front, 0..1. */
  front: number;
  /** Strength of the tint over the captured land, 0..1. */
  glaze: number;
  /** Strength of the pale veil ahead of the front, 0..1. */
  veil: number;
}

type WaveTone = "light" | "mid" | "white" | "pale";

/** Distance from the wave's origin in cells, tone, alpha. */
type WaveStop = [distance: number, tone: WaveTone, alpha: number];

/** Seconds the tint stays after the wave has arrived. */
const PAINT_WAVE_GLAZE_TAIL = 0.5;
/** Seconds the front takes to fade after the wave has arrived. */
const PAINT_WAVE_FRONT_TAIL = 0.18;

/** The wave `t` seconds after it began, or null when it isn't to be seen. `reach` in cells, `dur` in seconds. */
export function paintWaveFront(wave: { reach: number; dur: number }, t: number): WaveFront | null {
  const { reach, dur } = wave;
  if (t < 0 || t > dur + PAINT_WAVE_GLAZE_TAIL) return null;
  const rest = 1 - Math.min(1, t / dur);
  return {
    r: reach * (1 - rest * rest * rest),
    band: Math.max(2.2, 0.22 * reach),
    front: t < dur ? 1 : Math.max(0, 1 - (t - dur) / PAINT_WAVE_FRONT_TAIL),
    glaze: 0.34 * Math.max(0, 1 - t / (dur + PAINT_WAVE_GLAZE_TAIL)),
    veil: t < dur ? 0.55 : 0,
  };
}

/** The colours of the wave from its origin outwards. */
export function paintWaveStops(wave: WaveFront): WaveStop[] {
  const radius = Math.max(0.001, wave.r);
  const inner = Math.max(0, radius - wave.band);
  const rim = Math.max(inner, radius - 0.55);
  return [
    [0, "light", wave.glaze],
    [inner, "mid", Math.min(0.6, 1.6 * wave.glaze) * wave.front],
    [rim, "mid", 0.55 * wave.front],
    [radius, "white", 0.95 * wave.front],
    [radius + 0.8, "pale", wave.veil],
  ];
}

// ---------------------------------------------------------------- drawing it

/** The newest wave, and the frame in which it was first seen. */
let seenWave: { n: number; frame: number } | null = null;

function waveTones({ base, light }: PaintWave): Record<WaveTone, Readonly<Rgb>> {
  const from = hexToRgb(base);
  const to = hexToRgb(light);
  const mid = from.map((channel, i) => Math.round(channel + 0.45 * (to[i] - channel))) as Rgb;
  return { light: to, mid, white: [255, 255, 255], pale: [255, 250, 236] };
}

function waveGradient(ctx: Ctx, wave: PaintWave, front: WaveFront): CanvasGradient {
  const { cell } = GRID;
  const outer = (wave.reach + 2) * cell;
  const tones = waveTones(wave);
  const gradient = ctx.createRadialGradient(
    wave.ox * cell,
    wave.oy * cell,
    0,
    wave.ox * cell,
    wave.oy * cell,
    outer,
  );
  const addStop = (offset: number, tone: WaveTone, alpha: number) =>
    gradient.addColorStop(offset, `rgba(${tones[tone].join(",")},${alpha})`);
  for (const [distance, tone, alpha] of paintWaveStops(front)) {
    addStop(Math.min(1, (distance * cell) / outer), tone, alpha);
  }
  addStop(1, "pale", front.veil);
  return gradient;
}

/** The wave over the land that the local player has just taken. It follows the territory, piece by piece. */
export function drawPaintWave(ctx: Ctx, state: MatchState, box: CellBox): void {
  const { paintWave: wave, fxTime } = state;
  const front = wave && paintWaveFront(wave, fxTime - wave.at);
  if (!front) return;
  // One more cell on all sides: the smooth outlines of the land wander across the steps of its cells.
  const x0 = Math.max(wave.x0 - 1, box.x0);
  const x1 = Math.min(wave.x1 + 1, box.x1);
  const y0 = Math.max(wave.y0 - 1, box.y0);
  const y1 = Math.min(wave.y1 + 1, box.y1);
  if (x0 > x1 || y0 > y1) return;
  if (seenWave?.n !== wave.n) seenWave = { n: wave.n, frame: territoryFrame };

  // Edges on whole device pixels, as the ground's: neighbouring pieces meet without a seam.
  const { a, e, f } = ctx.getTransform();
  const snapX = (x: number) => (Math.round(x * GRID.cell * a + e) - e) / a;
  const snapY = (y: number) => (Math.round(y * GRID.cell * a + f) - f) / a;

  ctx.save();
  ctx.fillStyle = waveGradient(ctx, wave, front);
  for (let cy = Math.floor(y0 / CHUNK_CELLS); cy * CHUNK_CELLS <= y1; cy++) {
    for (let cx = Math.floor(x0 / CHUNK_CELLS); cx * CHUNK_CELLS <= x1; cx++) {
      const area = localTerritoryArea(cx, cy, seenWave.frame);
      if (!area) continue;
      const left = snapX(Math.max(x0, cx * CHUNK_CELLS));
      const top = snapY(Math.max(y0, cy * CHUNK_CELLS));
      const right = snapX(Math.min(x1 + 1, (cx + 1) * CHUNK_CELLS));
      const bottom = snapY(Math.min(y1 + 1, (cy + 1) * CHUNK_CELLS));
      ctx.save();
      ctx.clip(area, "evenodd");
      ctx.fillRect(left, top, right - left, bottom - top);
      ctx.restore();
    }
  }
  ctx.restore();
}
