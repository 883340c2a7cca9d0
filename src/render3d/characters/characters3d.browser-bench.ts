import { drawCharacter } from "../../art/characters/drawCharacter";
import { FACE_MOODS } from "../../art/characters/types";
import { type BenchRow, meanTime } from "../../core/bench";
import { SPECIES } from "../../data/catalogue/species";
import type { MatchState } from "../../sim/types";
import type { Layer, Stage } from "../stage";
import { withTestView } from "../testView";
import { OpRecorder } from "./OpRecorder";
import { crowdMatch, dress, standAt } from "./testCrowd";

/** Square, so that a whole crowd is in view, and small, as software draws it. */
const VIEW = { w: 280, h: 280, dpr: 0.25 };
const WARM_FRAMES = 480;
const FRAMES = 240;

/** What the renderer keeps to itself. */
interface Inside {
  stage: Stage;
  layers: { layer: Layer }[];
}

interface Walk {
  /** Of the measured frames, in ascending order: milliseconds in the layers, and draw calls. */
  times: number[];
  calls: number[];
  canvases: number;
}

const realTime = performance.now.bind(performance);

function walkInCircles(state: MatchState, time: number): void {
  state.fxTime = time;
  for (const entity of state.entities) {
    const { id } = entity;
    const angle = 3 * time + id;
    const spread = id === 0 ? 0 : 1.8;
    const [x, y] = [spread * ((id % 6) - 2.5), spread * (Math.floor(id / 6) - 2)];
    standAt(entity, x + 2 * Math.sin(angle), y - 2 * Math.cos(angle), angle);
  }
}

function walk(count: number): Walk {
  const state = crowdMatch(count);
  return withTestView(VIEW, ({ renderer, draw }) => {
    draw(state);
    const { stage, layers } = renderer as unknown as Inside;
    let spent = 0;
    for (const { layer } of layers) {
      for (const pass of ["update", "drawOver"] as const) {
        const run = layer[pass]?.bind(layer);
        layer[pass] = (match) => {
          const start = realTime();
          run?.(match);
          spent += realTime() - start;
        };
      }
    }
    const gl = stage.renderer.getContext() as WebGL2RenderingContext;
    // Software would take a hundred times as long for the pixels as the script does for all the rest.
    gl.enable(gl.RASTERIZER_DISCARD);
    const began = realTime();
    const times: number[] = [];
    const calls: number[] = [];
    for (let frame = 0; frame < WARM_FRAMES + FRAMES; frame++) {
      spent = 0;
      // The caches tell what is on screen by the page's clock: they shall see frames that come on time.
      performance.now = () => began + (1000 * frame) / 60;
      walkInCircles(state, frame / 60);
      draw(state);
      // Waits for the GPU here, or some call of the next frame would.
      gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4));
      if (frame < WARM_FRAMES) continue;
      times.push(spent);
      calls.push(renderer.stats().calls);
    }
    for (const figures of [times, calls]) figures.sort((a, b) => a - b);
    return { times, calls, canvases: stage.gpu.stats.canvases };
  });
}

const walks: Walk[] = [];

function walkOf(count: number): Walk {
  try {
    return (walks[count] ??= walk(count));
  } finally {
    performance.now = realTime;
  }
}

const share = (figures: number[], part: number): number => figures[Math.floor(part * figures.length)];

/** Every species, dressed, turning through every mood with all its effects, and falling. */
function unrecordable(): number {
  const rec = new OpRecorder();
  const [entity] = crowdMatch(1).entities;
  let count = 0;
  for (let look = 0; look < SPECIES.size; look++) {
    dress(entity, look);
    Object.assign(entity, { aonLeader: true, dashTimer: 1, boosts: { SPEED: 1, FREEZE: 1, SHIELD: 1 } });
    FACE_MOODS.forEach((mood, step) => {
      Object.assign(entity, { mood, heading: step, alive: mood !== "DEFEATED" });
      rec.recycle();
      rec.reset(1, 0, 0, 1, 0, 0);
      drawCharacter(rec, entity, { x: step, y: 0 }, look + step / 10);
      if (rec.unsupported) count++;
    });
  }
  return count;
}

function recordQuads(): number {
  const rec = new OpRecorder();
  const image = document.createElement("canvas");
  return meanTime(() => {
    rec.recycle();
    rec.reset(4, 0, 0, 4, 0, 0);
    for (let quad = 0; quad < 2000; quad++) {
      rec.save();
      rec.translate(quad, 1);
      rec.rotate(quad / 1000);
      rec.drawImage(image, -8, -8, 16, 16);
      rec.restore();
    }
  });
}

export default [
  { name: "recording 2,000 quads", limit: 4, run: recordQuads },
  { name: "script of a frame with 16 walking: median", limit: 25, run: () => share(walkOf(16).times, 0.5) },
  {
    name: "script of a frame with 16 walking: 95 of 100",
    limit: 70,
    run: () => share(walkOf(16).times, 0.95),
  },
  {
    name: "draw calls with 30 walking: 95 of 100",
    unit: "calls",
    limit: 170,
    run: () => share(walkOf(30).calls, 0.95),
  },
  {
    name: "drawings that fall back to a canvas",
    unit: "drawings",
    limit: 0,
    run: () => unrecordable() + walkOf(16).canvases + walkOf(30).canvases,
  },
] satisfies BenchRow[];
