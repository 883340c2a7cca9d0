import type { BenchRow } from "../core/bench";
import { setGridSize } from "../core/tuning";
import { withSeed } from "../sim/lab/headless";
import { createMatch, stepMatch } from "../sim/match";
import { drawMatch2D } from "./frame";

const VIEW = { w: 390, h: 844, dpr: 1 };
const STEP = 1 / 60;
const WARM_FRAMES = 600;
const FRAMES = 300;

/** Times of the frames of a match from its tenth second on, in ms, ascending. */
function playFrames(worldId: string): number[] {
  setGridSize(worldId === "io" || worldId === "heroes" ? 180 : 120);
  const color = { base: "#ff5ea8", light: "#ffa6d1" };
  const state = createMatch({ color, worldId, spawnSeed: 7, bots: 9, difficulty: "HARD" });
  const canvas = document.createElement("canvas");
  canvas.width = VIEW.w;
  canvas.height = VIEW.h;
  const ctx = canvas.getContext("2d", { willReadFrequently: true })!;
  const times: number[] = [];
  for (let frame = 0; frame < WARM_FRAMES + FRAMES; frame++) {
    stepMatch(state, STEP);
    // The player stands still after a while: a living bot shows more of the world.
    const followed = state.entities[state.spectateId ?? 1];
    if (!followed.alive || state.spectateId === null) {
      state.spectateId = state.entities.find((entity) => entity.alive && !entity.isPlayer)?.id ?? 0;
    }
    const start = performance.now();
    drawMatch2D(ctx, state, VIEW);
    // Drawing is put off until someone looks.
    ctx.getImageData(0, 0, 1, 1);
    if (frame >= WARM_FRAMES) times.push(performance.now() - start);
  }
  canvas.width = 0;
  return times.sort((a, b) => a - b);
}

const played = new Map<string, number[]>();

function frameTime(worldId: string, share: number): number {
  const times = played.get(worldId) ?? playFrames(worldId);
  played.set(worldId, times);
  return times[Math.floor(share * times.length)];
}

/** Percent by which the canvases alive, in pixels, grow from the first to the third match in a row. */
function canvasGrowth(): number {
  const made: HTMLCanvasElement[] = [];
  const create = document.createElement;
  document.createElement = (name: string) => {
    const element = create.call(document, name);
    if (element instanceof HTMLCanvasElement) made.push(element);
    return element;
  };
  const areaAfterMatch = () => {
    withSeed(1, () => playFrames("pirate"));
    return made.reduce((sum, canvas) => sum + canvas.width * canvas.height, 0);
  };
  const first = areaAfterMatch();
  areaAfterMatch();
  const growth = areaAfterMatch() / first - 1;
  document.createElement = create;
  return 100 * growth;
}

export default [
  ...["summer", "volcano", "io", "heroes"].flatMap((worldId): BenchRow[] => [
    { name: `frame of ${worldId}, median`, unit: "ms", limit: 20, run: () => frameTime(worldId, 0.5) },
    {
      name: `frame of ${worldId}, 95th percentile`,
      unit: "ms",
      limit: 40,
      run: () => frameTime(worldId, 0.95),
    },
  ]),
  { name: "frame canvases after three matches", unit: "%", limit: 1, run: canvasGrowth },
] satisfies BenchRow[];
