/*
 * Describes the land of each world as a function that is asked point by point whether there is
 * land, or which zone. A world's outer function runs once and builds its ovals, strips and blobs;
 * the function it returns then combines them for each cell and changes nothing. The order of
 * adding and cutting decides who wins where shapes overlap. `buildLandMasks` turns cells into
 * design units for `designShape`, while the island and the open world take cells directly.
 * Widening, smoothing and joining of pieces happen there afterwards, on the finished mask.
 */
import type { WorldId } from "../types";
import { TERRAIN_ZONES as ZONE } from "./terrainZones";

const { sin, cos, PI } = Math;

/** Whether a point is land. */
type LandShape = (x: number, y: number) => boolean;

/** Whether a point is land, also told its distance and angle from the centre of the design grid. */
type RadialShape = (x: number, y: number, r: number, a: number) => boolean;

function distance(x: number, y: number, cx: number, cy: number): number {
  return Math.sqrt((x - cx) * (x - cx) + (y - cy) * (y - cy));
}

/**
 * Runs from -PI to PI and jumps to the left of the centre. Coasts must therefore use whole
 * multiples of it, such as sin(5 * a), or the outline would have a step there.
 */
const angle = (x: number, y: number, cx: number, cy: number): number => Math.atan2(y - cy, x - cx);

function anyOf(shapes: LandShape[]): LandShape {
  return (x, y) => {
    // Stops at the first hit; an empty list gives no land.
    for (let i = 0; i < shapes.length; i++) if (shapes[i](x, y)) return true;
    return false;
  };
}

/** Ellipses, each given as centre and radii. */
const ovals = (...list: [cx: number, cy: number, rx: number, ry: number][]): LandShape =>
  anyOf(
    list.map(
      ([cx, cy, rx, ry]) =>
        (x, y) =>
          ((x - cx) / rx) ** 2 + ((y - cy) / ry) ** 2 < 1,
    ),
  );

/** Strips with round ends that reach `reach` to each side of the line between two points. */
const strips = (reach: number, ...lines: [x1: number, y1: number, x2: number, y2: number][]): LandShape =>
  anyOf(
    lines.map(([x1, y1, x2, y2]) => {
      const dx = x2 - x1;
      const dy = y2 - y1;
      // The two ends must differ: with equal ends this is 0, `t` becomes NaN and the strip covers
      // nothing.
      const square = dx * dx + dy * dy;
      return (x, y) => {
        // The share of the way along the line at which the point is nearest. Clamping it to 0..1
        // makes the ends round. For the line from (25, 31) to (41, 42), the point (20, 31) gives
        // -80 / 377, so t = 0; its distance of 5 is not below a reach of 5, hence no land.
        const t = Math.min(1, Math.max(0, ((x - x1) * dx + (y - y1) * dy) / square));
        return distance(x, y, x1 + t * dx, y1 + t * dy) < reach;
      };
    }),
  );

/** Round patches with n and n + 3 bulges, whose depths are shares of the radius. */
const blobs = (
  depth: number,
  fineDepth: number,
  ...list: [cx: number, cy: number, radius: number, n: number][]
): LandShape =>
  anyOf(
    list.map(([cx, cy, radius, n]) => (x, y) => {
      const a = angle(x, y, cx, cy);
      // `cx` also shifts the phase, so blobs with the same n are turned differently. The two
      // depths must add up to less than 1 to keep the radius positive: with 0.34 and 0.18, a
      // radius of 22 varies within 10.56 and 33.44.
      return distance(x, y, cx, cy) < radius * (1 + depth * sin(n * a + cx) + fineDepth * sin((n + 3) * a));
    }),
  );

/** Whether v lies strictly within `reach` of the middle. */
const near = (v: number, middle: number, reach: number): boolean => Math.abs(v - middle) < reach;

const between = (v: number, low: number, high: number): boolean => low < v && v < high;

/** The land of every world that is drawn on the 120 x 120 design grid, by world id. */
const DESIGNS: Readonly<Record<string, (seed: number) => RadialShape>> = {
  // Only this world and `jungle` use the seed here. It shifts the phase of the coast's five
  // bulges, so one more turns them by 1/5 radian, while lagoons, islets and bars stay in place.
  summer(seed) {
    const lagoons = ovals([40, 70, 9, 6], [79, 42, 7, 10]);
    const islets = ovals([17, 25, 13, 10], [102, 91, 11, 14]);
    const bars = strips(5, [25, 31, 41, 42], [87, 79, 99, 88]);
    return (x, y, r, a) =>
      (r < 49 * (1 + 0.08 * sin(5 * a + seed)) && !lagoons(x, y)) || islets(x, y) || bars(x, y);
  },

  jungle(seed) {
    const ponds = ovals([80, 27, 8, 7], [43, 91, 7, 8]);
    return (x, y, _, a) => {
      const rx = 52 + 3 * sin(7 * a);
      const ry = 55 + 3 * cos(5 * a);
      if (((x - 60) / rx) ** 2 + ((y - 60) / ry) ** 2 >= 1) return false;
      const river = near(x, 57 + 10 * sin(0.1 * y + seed), 4.5);
      // The three bands are land whatever lies under them, so they cross the river and also fill
      // the ponds in their rows. The outline was tested before, which keeps them from reaching out
      // into the sea.
      return !(river || ponds(x, y)) || between(y, 22, 32) || between(y, 56, 66) || between(y, 88, 98);
    };
  },

  magic() {
    const groves = ovals([38, 42, 31, 30], [79, 38, 31, 28], [61, 82, 39, 31]);
    return (x, y) => {
      // The stream's middle swings between y = 50 and 66, and it is up to 9 wide. The three fords
      // in the next line, each 12 wide, keep the two banks joined.
      const stream = near(y, 58 + 8 * sin(0.11 * x), 4.5);
      return groves(x, y) && (!stream || near(x, 28, 6) || near(x, 61, 6) || near(x, 94, 6));
    };
  },

  sunset() {
    const coast = ovals([58, 60, 54, 49]);
    const bay = ovals([71, 52, 35, 28]);
    const headland = ovals([101, 73, 12, 13]);
    return (x, y) => {
      const pier = between(x, 68, 103) && between(y, 74, 78);
      // The bay is cut out of the coast only where y is at most 74 and x at least 37, which leaves
      // land along its lower and left rim. Pier and headland are added last, so the bay can't cut
      // them.
      return (coast(x, y) && (!bay(x, y) || y > 74 || x < 37)) || pier || headland(x, y);
    };
  },

  volcano() {
    const channels = anyOf([strips(7, [60, 60, 24, 104]), strips(6.5, [60, 60, 106, 72])]);
    return (x, y, r, a) => {
      if (r >= 54 * (1 + 0.06 * sin(8 * a))) return false;
      const lava = r < 14 || channels(x, y);
      // The bands cross the crater as well as the channels: (50, 60) is 10 from the centre and so
      // in the lava, but is land because x lies between 46 and 60.
      return !lava || between(x, 46, 60) || between(y, 78, 92) || between(x, 78, 92);
    };
  },

  cloud: () =>
    anyOf([
      ovals([34, 35, 27, 22], [86, 32, 24, 20], [62, 83, 34, 25], [18, 89, 14, 12], [106, 83, 12, 14]),
      strips(5, [50, 41, 72, 37], [46, 51, 56, 69], [83, 48, 70, 69], [31, 82, 22, 87], [91, 79, 102, 82]),
    ]),

  candy() {
    const hills = ovals([44, 46, 33, 32], [78, 46, 33, 32], [61, 58, 20, 18]);
    return (x, y, _, a) => {
      if (!hills(x, y) && distance(x, y, 61, 84) >= 40 * (1 + 0.07 * sin(4 * a))) return false;
      const across = near(y, 36 + 5 * sin(0.12 * x), 4.5) && between(x, 18, 104);
      const down = near(x, 61 + 6 * sin(0.11 * y), 4.5) && y > 62;
      // The two x bands cross the stream that runs across, and the y band the one that runs down.
      // Neither kind reaches the other stream.
      return !(across || down) || between(x, 34, 46) || between(x, 76, 88) || between(y, 88, 98);
    };
  },

  park() {
    const ponds = ovals([26, 84, 9, 7], [95, 30, 8, 8]);
    return (x, y, r, a) => {
      // One upright, one level and two diagonal paths through the centre, which bridge the ring of
      // water between 33 and 38. (85, 85) is 35.4 from the centre, thus in the ring, but x - y = 0
      // makes it land.
      const paths = near(x, 60, 7) || near(y, 60, 7) || near(x, y, 6) || near(x + y, 120, 6);
      return r < 53 * (1 + 0.04 * sin(6 * a)) && (!between(r, 33, 38) || paths) && !ponds(x, y);
    };
  },

  ice() {
    const glaciers = ovals([60, 22, 34, 16], [26, 92, 20, 17], [96, 92, 20, 17]);
    const holes = ovals([42, 62, 12, 10], [84, 70, 11, 12]);
    const bridges = strips(5, [40, 82, 30, 90], [84, 84, 94, 90]);
    return (x, y, r, a) => {
      const coast = r < 50 * (1 + 0.08 * sin(4 * a + 1.1) + 0.04 * sin(9 * a));
      // Bridges are added after the holes are cut and win over them: (84, 80) lies in the second
      // hole but only 4 from a bridge's end, so it is land.
      return ((coast || glaciers(x, y)) && !holes(x, y)) || bridges(x, y);
    };
  },

  underwater() {
    const reefs = ovals([36, 38, 28, 26], [84, 34, 27, 25], [60, 86, 36, 28], [60, 58, 19, 16]);
    const ridges = strips(6, [44, 52, 60, 58], [78, 50, 60, 58], [60, 72, 60, 58]);
    const trenches = strips(5, [12, 70, 46, 96], [108, 62, 80, 96]);
    // Here the cut comes last, so trenches run through reefs and ridges alike.
    return (x, y) => (reefs(x, y) || ridges(x, y)) && !trenches(x, y);
  },

  space() {
    const core = ovals([60, 58, 9, 8]);
    const pods = ovals([22, 24, 15, 14], [100, 26, 15, 14], [22, 96, 14, 14], [100, 96, 15, 15]);
    const struts = strips(5, [34, 36, 24, 26], [88, 36, 99, 27], [36, 82, 25, 93], [86, 82, 98, 93]);
    return (x, y) => {
      // 0.5 and 0.87 are close to the cosine and sine of 60 degrees: the sum bounds the four
      // slanted sides, `near` the two upright ones. The corners at the top and bottom lie 38 /
      // 0.87, about 43.7, from y = 58.
      const hexagon = 0.5 * Math.abs(x - 60) + 0.87 * Math.abs(y - 58) < 38 && near(x, 60, 38);
      return (hexagon && !core(x, y)) || pods(x, y) || struts(x, y);
    };
  },

  cemetery() {
    const ponds = ovals([52, 92, 14, 10], [88, 78, 10, 9]);
    // Starts about 38 from the centre, inside even the deepest dent of the coast at 51 * 0.86 =
    // 43.9, so it always meets the main land.
    const path = strips(5, [92, 40, 110, 28]);
    const isle = ovals([110, 24, 12, 11]);
    return (x, y, r, a) => {
      const coast = r < 51 * (1 + 0.09 * sin(3 * a - 0.7) + 0.05 * sin(7 * a));
      return (coast && !ponds(x, y)) || path(x, y) || isle(x, y);
    };
  },

  dragon() {
    const outcrops = ovals([26, 28, 20, 18], [102, 66, 17, 18]);
    const pits = ovals([46, 74, 11, 9], [82, 36, 10, 10]);
    const ridges = strips(6, [36, 40, 26, 30], [88, 62, 100, 66]);
    return (x, y, r, a) => {
      const coast = r < 50 * (1 + 0.09 * sin(3 * a + 0.4) + 0.05 * sin(6 * a - 1));
      return ((coast || outcrops(x, y)) && !pits(x, y)) || ridges(x, y);
    };
  },

  darkcastle() {
    const towers = ovals([18, 18, 13, 13], [102, 18, 13, 13], [18, 102, 13, 13], [102, 102, 13, 13]);
    const wells = ovals([40, 44, 6, 6], [80, 76, 6, 6]);
    return (x, y, r) => {
      const keep = near(x, 60, 46) && near(y, 60, 44);
      // The ring is left open for 16 units on each of the four sides; without these gaps the inner
      // keep would be an island.
      const moat = between(r, 30, 35) && !near(x, 60, 8) && !near(y, 60, 8);
      return (keep || towers(x, y)) && !moat && !wells(x, y);
    };
  },

  ninja() {
    const gardens = ovals([40, 88, 34, 28], [82, 62, 32, 28], [42, 32, 30, 26]);
    return (x, y) => {
      const stream = near(y, 60 + 7 * sin(0.1 * x), 4.5);
      return gardens(x, y) && (!stream || near(x, 30, 6) || near(x, 62, 6) || near(x, 96, 6));
    };
  },

  robot() {
    const wings = ovals([20, 96, 16, 14], [100, 96, 16, 14]);
    const links = strips(6, [34, 88, 24, 94], [86, 88, 96, 94]);
    const pits = ovals([44, 44, 8, 7], [78, 70, 8, 7]);
    return (x, y) => {
      const hall = near(x, 60, 40) && near(y, 58, 34);
      return (hall || wings(x, y) || links(x, y)) && !pits(x, y);
    };
  },

  pirate() {
    const bay = ovals([88, 84, 15, 12]);
    const isles = ovals([22, 24, 15, 13], [104, 30, 13, 12]);
    const spits = strips(6, [32, 34, 44, 44], [92, 42, 80, 52]);
    return (x, y, r, a) => {
      const coast = r < 47 * (1 + 0.1 * sin(4 * a - 0.5) + 0.05 * sin(7 * a));
      return (coast && !bay(x, y)) || isles(x, y) || spits(x, y);
    };
  },

  carnival() {
    const fairgrounds = ovals([60, 38, 36, 30], [84, 84, 30, 28], [28, 82, 26, 26]);
    const lane = strips(8, [44, 66, 76, 74]);
    const pools = ovals([40, 40, 9, 8], [96, 76, 8, 9]);
    return (x, y) => {
      const midway = (near(y, 60, 9) && between(x, 16, 104)) || lane(x, y);
      return (fairgrounds(x, y) || midway) && !pools(x, y);
    };
  },

  egypt() {
    const plateaus = ovals([34, 38, 30, 30], [90, 42, 28, 28], [60, 92, 42, 26]);
    const oases = ovals([30, 74, 8, 7], [98, 80, 7, 8]);
    return (x, y, r, a) => {
      const coast = r < 52 * (1 + 0.07 * sin(4 * a + 0.6) + 0.04 * sin(9 * a));
      if (!coast && !plateaus(x, y)) return false;
      const river = near(x, 62 + 9 * sin(0.09 * y), 5);
      const ford = between(y, 24, 34) || between(y, 62, 72) || between(y, 96, 106);
      // Unlike the river, the oases are not bridged by a ford: (30, 70) is in a ford's rows but
      // stays water.
      return (!river || ford) && !oases(x, y);
    };
  },

  savanna() {
    const waterholes = ovals([44, 40, 8, 6], [78, 58, 7, 9], [52, 82, 9, 6]);
    // Begins about 60 from the centre, beyond the farthest coast at 52 * 1.11 = 57.7, and ends
    // inland, so it is open to the sea.
    const inlet = strips(4, [106, 98, 84, 80]);
    return (x, y, r, a) =>
      r < 52 * (1 + 0.06 * sin(3 * a + 1.1) + 0.05 * sin(7 * a + 0.4)) && !waterholes(x, y) && !inlet(x, y);
  },

  wildwest() {
    const canyon = strips(4.5, [46, 114, 54, 94]);
    return (x, y, r, a) => {
      const river = near(y, 59 + 6 * sin(0.11 * x), 4.5);
      const crossing = near(x, 32, 8) || near(x, 60, 8) || near(x, 88, 8);
      const coast = r < 52 * (1 + 0.05 * sin(4 * a + 0.9) + 0.04 * sin(9 * a));
      return coast && (!river || crossing) && !canyon(x, y);
    };
  },

  music() {
    const pads = ovals([20, 66, 16, 17], [100, 66, 16, 17], [40, 92, 17, 15], [80, 92, 17, 15]);
    const pit = ovals([60, 52, 10, 7]);
    return (x, y, _, a) => {
      const rx = 46 + 2 * sin(6 * a);
      const ry = 34 + 2 * cos(4 * a);
      const stage = ((x - 60) / rx) ** 2 + ((y - 54) / ry) ** 2 < 1;
      return (stage || pads(x, y)) && !pit(x, y);
    };
  },

  chocolate() {
    const isles = ovals(
      ...Array.from({ length: 5 }, (_, i): [number, number, number, number] => {
        // Starts at -PI / 2, so the first isle is centred at (60, 20) and the others follow every
        // 72 degrees. They reach inward to 24 from the centre, well within the main land, and need
        // no strips to join it.
        const a = (2 * PI * i) / 5 - PI / 2;
        return [60 + 40 * cos(a), 60 + 40 * sin(a), 16, 16];
      }),
    );
    const channel = strips(5, [14, 92, 46, 66]);
    return (x, y, r, a) => (r < 38 * (1 + 0.06 * sin(5 * a + 0.3)) || isles(x, y)) && !channel(x, y);
  },

  bossrush() {
    const spokes = strips(
      6,
      ...Array.from({ length: 6 }, (_, i): [number, number, number, number] => {
        // Six spokes, 60 degrees apart; the first ends at about (118, 75.4). They run past the
        // outer rim, where the radius test cuts them off.
        const a = (i * PI) / 3 + 0.26;
        return [60, 60, 60 + 60 * cos(a), 60 + 60 * sin(a)];
      }),
    );
    // A core up to 29 and a ring from 35 on, with water between them except on the spokes. At r =
    // 32 only points less than 6 from a spoke's line are land.
    return (x, y, r, a) => r < 29 || (r < 55 * (1 + 0.03 * sin(6 * a + 0.4)) && (r >= 35 || spokes(x, y)));
  },

  cosmic() {
    const land = blobs(
      0.16,
      0.08,
      [60, 58, 36, 5],
      [34, 36, 22, 3],
      [86, 34, 22, 4],
      [62, 88, 24, 4],
      [30, 78, 18, 3],
      [92, 80, 18, 3],
    );
    const craters = ovals([55, 84, 5, 4], [78, 62, 4, 6], [36, 36, 5, 4], [62, 44, 4, 3]);
    return (x, y) => land(x, y) && !craters(x, y);
  },

  heroes() {
    const land = anyOf([
      blobs(0.34, 0.18, [31, 33, 22, 3], [85, 28, 23, 4], [60, 79, 32, 5], [104, 92, 14, 3], [19, 92, 12, 4]),
      strips(3.4, [47, 39, 65, 34], [48, 51, 55, 61], [85, 47, 75, 61], [87, 82, 99, 89]),
      strips(3.2, [30, 60, 40, 74]),
    ]);
    const ponds = ovals([55, 84, 5, 4], [76, 70, 4, 6], [33, 30, 4, 4]);
    return (x, y) => land(x, y) && !ponds(x, y);
  },
} satisfies Record<Exclude<WorldId, "island" | "io">, (seed: number) => RadialShape>;

/** The land of a world drawn on the 120 x 120 design grid; the points are asked in design units. */
export function designShape(worldId: string, seed: number): LandShape {
  // `hasOwn` keeps inherited names such as "toString" from being taken for a world. An unknown id
  // gets the land of `heroes`. The seed is applied once here, not for each point.
  const shape = (Object.hasOwn(DESIGNS, worldId) ? DESIGNS[worldId] : DESIGNS.heroes)(seed);
  return (x, y) => shape(x, y, distance(x, y, 60, 60), angle(x, y, 60, 60));
}

/** The land of the island on a grid of w x h cells. Its lakes keep their size on any grid. */
export function islandShape(w: number, h: number): LandShape {
  const cx = w / 2;
  const cy = h / 2;
  const radius = Math.min(w, h) / 2 - 4;
  // Offsets and radii are in cells. The second lake reaches about 36 cells from the centre, while
  // the coast may come in to 0.84 of `radius`, so on a grid less than about 95 cells across a lake
  // may open to the sea.
  const lakes = ovals([cx - 22, cy + 18, 6, 6], [cx + 24, cy - 20, 5, 5], [cx + 8, cy + 30, 4, 4]);
  return (x, y) => {
    const a = angle(x, y, cx, cy);
    const coast = radius * (1 + 0.1 * sin(3 * a + 0.6) + 0.06 * sin(7 * a - 1.2));
    return distance(x, y, cx, cy) < coast && !lakes(x, y);
  };
}

/** The terrain zone of each cell of the open world, `NONE` for water, on a grid whose shorter side is `size`. */
export function openWorldZones(size: number, seed: number): (x: number, y: number) => number {
  // Drawn 220 units wide.
  const scale = size / 220;
  const ponds = ovals([62, 138, 7, 5], [150, 150, 6, 7]);
  const hiddenIsle = ovals([190, 30, 16, 13]);
  const islets = ovals([34, 178, 12, 9], [184, 186, 10, 11], [24, 60, 9, 8]);
  // In design units: at size 120, a reach of 2 gives a strip only about 2.2 cells wide.
  // `buildLandMasks` widens such strips and makes the added cells grassland.
  const causeways = anyOf([
    strips(2, [48, 168, 38, 176], [170, 172, 182, 182], [36, 74, 28, 64]),
    strips(1.8, [176, 48, 186, 40]),
  ]);

  function isMainland(x: number, y: number, cellX: number): boolean {
    const a = angle(x, y, 108, 108);
    // The seed shifts only the middle one of the three waves, so the broad outline stays the same
    // from seed to seed.
    const coast = 80 * (1 + 0.09 * sin(3 * a + 0.8) + 0.05 * sin(6 * a + seed) + 0.03 * sin(11 * a));
    if (distance(x, y, 108, 108) >= coast) return false;
    if (distance(x, y, 122, 96) < 13 * (1 + 0.08 * sin(5 * a)) || ponds(x, y)) return false;
    // The river climbs from the lake at y = 96 to y = 34 at x = 197, then levels out. At x = 160
    // the share is 38 / 75, which puts its middle near 64.6 before the wave. The wave counts
    // cells, not units, so it is about 70 cells long at any size.
    const middle = 96 - 62 * Math.min(1, Math.max(0, (x - 122) / 75)) + 5 * sin(0.09 * cellX);
    const river = x > 122 && near(y, middle, 2.6);
    return !river || near(x, 140, 2.4) || near(x, 160, 2.4) || near(x, 178, 2.4);
  }

  return (cellX, cellY) => {
    const x = cellX / scale;
    const y = cellY / scale;
    if (hiddenIsle(x, y)) return ZONE.HIDDEN;
    if (islets(x, y)) return ZONE.ISLET;
    // Must come before the zones by distance: (122, 90) is in the lake and only 6 from its centre,
    // so it would otherwise count as lakeside.
    if (!isMainland(x, y, cellX) && !causeways(x, y)) return ZONE.NONE;
    if (distance(x, y, 122, 96) < 26) return ZONE.LAKESIDE;
    // The circles overlap and the first match wins: (62, 104) is within reach of both this one and
    // the next, and becomes jungle.
    if (distance(x, y, 66, 62) < 50) return ZONE.JUNGLE;
    if (distance(x, y, 56, 146) < 44) return ZONE.MAGIC;
    return ZONE.GRASSLAND;
  };
}
