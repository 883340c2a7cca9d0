import { type BenchRow, meanTime } from "../../core/bench";
import { GENERATED_COLORS } from "../../core/color";
import { GLASSES } from "../../data/catalogue/glasses";
import { HATS } from "../../data/catalogue/hats";
import { SHIRTS } from "../../data/catalogue/shirts";
import { SPECIES } from "../../data/catalogue/species";
import { bakedPixels, newCanvas } from "../kit/bakeCache";
import { drawCharacter, warmCharacter } from "./drawCharacter";
import { facing, sheetEntity } from "./gallery/sheetKit";
import { drawFrontHair } from "./head/hair";
import { derivePalette } from "./palette";
import { speciesRig } from "./speciesRig";
import type { DrawableEntity } from "./types";
import { warmLook } from "./warmLook";

/** Draws hair with goggles over it, half turned, on a canvas as large as the one that holds a whole head. */
function turnedFringe(scale: number): number {
  const rig = speciesRig("diver");
  const width = (2 * rig.headRx + 20) * scale;
  const height = (2 * rig.headRy + 20) * scale;
  const ctx = newCanvas(Math.ceil(width), Math.ceil(height))!.getContext("2d", { willReadFrequently: true })!;
  ctx.setTransform(scale, 0, 0, scale, width / 2, height / 2);
  const pal = derivePalette(rig, "#3a7bd5", "#8fb8ff", null);
  return meanTime(() => drawFrontHair(ctx, rig, pal, "front", 0.5), 200);
}

const IDS = [...SPECIES.keys()];

/** Players as different as they can be. */
function crowd(count: number, first = 0): DrawableEntity[] {
  const pick = <T>(list: readonly T[], i: number, step: number): T => list[(i * step) % list.length];
  return Array.from({ length: count }, (_, k) => {
    const i = first + k;
    const { base, light } = pick(GENERATED_COLORS, i, 17);
    return sheetEntity(pick(IDS, i, 11), {
      id: k,
      base,
      light,
      hat: pick(HATS, i, 7).id,
      shirt: pick(SHIRTS, i, 5).id,
      glasses: pick(GLASSES, i, 3).id,
    });
  });
}

/** Small, so that what the browser's own drawing takes stays out of the figures. */
function screen(scale: number): CanvasRenderingContext2D {
  const ctx = newCanvas(128, 128)!.getContext("2d")!;
  ctx.setTransform(scale, 0, 0, scale, 64, 64);
  return ctx;
}

/** Lets the browser do its own work, as between two frames. */
const pause = (): Promise<void> => new Promise((done) => setTimeout(done));

const FRAMES = 600;

interface Walk {
  /** Milliseconds that 95 of 100 frames stay below. */
  time: number;
  /** Canvases made in all frames. */
  bakes: number;
}

/** Everybody walks in circles for ten seconds, and then for ten seconds more, which are measured. */
async function walkInCircles(count: number, scale: number): Promise<Walk> {
  const ctx = screen(scale);
  const entities = crowd(count);
  const create = document.createElement;
  let bakes = 0;
  document.createElement = function (this: Document, name: string) {
    bakes++;
    return create.call(this, name);
  } as typeof create;
  try {
    const times: number[] = [];
    const began = performance.now();
    let warm = 0;
    for (let frame = 0; times.length < FRAMES; frame++) {
      const time = 1 + frame / 60;
      const start = performance.now();
      for (const entity of entities) {
        const angle = 3 * time + entity.id;
        drawCharacter(ctx, entity, { x: 2 * Math.cos(angle), y: 2 * Math.sin(angle) }, time);
      }
      // Coarser bakes for a crowd need some real seconds to settle.
      if (frame < FRAMES || start - began < 6000 || warm < count) {
        if (start - began > 5000 && warm < count && warmLook(entities[warm], scale)) warm++;
        bakes = 0;
      } else times.push(performance.now() - start);
      await pause();
    }
    times.sort((a, b) => a - b);
    return { time: times[Math.floor(0.95 * FRAMES)], bakes };
  } finally {
    document.createElement = create;
  }
}

const GROUPS: [count: number, scale: number][] = [
  [16, 2],
  [40, 2],
  [16, 4.5],
];

/** Millions of pixels baked for one kid that has faced every way. */
function lookPixels(): number {
  const before = bakedPixels();
  const ctx = screen(2);
  for (let yaw = -180; yaw < 180; yaw += 2) {
    drawCharacter(ctx, sheetEntity("kid", { base: "#123456", ...facing(yaw) }), { x: 0, y: 0 }, 1);
  }
  return (bakedPixels() - before) / 1e6;
}

async function longestWarmUp(): Promise<number> {
  // A page's first canvas starts the browser's own drawing. In the game that is never a character's.
  screen(2);
  let longest = 0;
  for (const entity of crowd(16, 50)) {
    for (const warm of [warmCharacter, warmLook]) {
      for (let done = false; !done; await pause()) {
        const start = performance.now();
        done = warm(entity, 2);
        longest = Math.max(longest, performance.now() - start);
      }
    }
  }
  return longest;
}

const rows: BenchRow[] = [
  { name: "longest frame while 16 new looks warm up", run: longestWarmUp, unit: "ms", limit: 16 },
  { name: "pixels of one kid that has faced every way", run: lookPixels, unit: "million", limit: 0.35 },
  ...GROUPS.flatMap(([count, scale]): BenchRow[] => {
    const name = `${count} characters at scale ${scale}`;
    let walk: Promise<Walk> | undefined;
    const measure = (): Promise<Walk> => (walk ??= walkInCircles(count, scale));
    return [
      {
        name: `${name}: 95 of 100 frames`,
        run: async () => (await measure()).time,
        unit: "ms",
        limit: count === 16 ? 3 : undefined,
      },
      {
        name: `${name}: bakes in 600 frames`,
        run: async () => (await measure()).bakes,
        unit: "canvases",
        limit: 60,
      },
    ];
  }),
  ...[2, 4, 8].map((scale) => ({
    name: `one turned fringe at scale ${scale}`,
    run: () => turnedFringe(scale),
  })),
];

export default rows;
