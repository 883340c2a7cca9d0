import { seededRandom } from "../../core/random";
import { GRID, MOVEMENT } from "../../core/tuning";
import type {
  DecoItem,
  LandMasks,
  Point,
  RandomSource,
  SpawnReport,
  ThemeObjectSpec,
  WorldMap,
  WorldTheme,
} from "../types";
import { buildLandMasks, isClearLand, isLand, labelComponents, largestLabel } from "./land";
import { themeFor } from "./themes";

export const DEFAULT_WORLD_ID = "island";

function distance(a: Point, b: Point): number {
  return Math.sqrt((a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y));
}

function nearestDistance(point: Point, others: readonly Point[]): number {
  let nearest = Infinity;
  for (const other of others) nearest = Math.min(nearest, distance(point, other));
  return nearest;
}

// ---------------------------------------------------------------- spawn points

/** Land within this distance counts as a spawn point's room. */
const ROOM_RADIUS = 11;
const MAX_ATTEMPTS = 72;
/** Points looked at for each one that joins a set. */
const SAMPLES = 64;
/** The smallest room of an accepted set, as a share of its largest. */
const MIN_SPACE_RATIO = 0.76;

interface SpawnPlace extends Point {
  /** Land cells around it. */
  room: number;
}

/** Half the width of each row of the disc that counts as room. */
const ROOM_ROWS = Array.from({ length: 2 * ROOM_RADIUS + 1 }, (_, row) =>
  Math.floor(Math.sqrt(ROOM_RADIUS ** 2 - (row - ROOM_RADIUS) ** 2)),
);

/** Returns a function that counts the land around a cell. */
function roomCounter(land: Uint8Array, w: number, h: number): (x: number, y: number) => number {
  /** Land cells before each cell, in index order. */
  const before = new Int32Array(land.length + 1);
  for (let cell = 0; cell < land.length; cell++) before[cell + 1] = before[cell] + land[cell];
  return (x, y) => {
    let room = 0;
    for (let row = Math.max(0, y - ROOM_RADIUS); row <= Math.min(h - 1, y + ROOM_RADIUS); row++) {
      const half = ROOM_ROWS[row - y + ROOM_RADIUS];
      room += before[row * w + Math.min(w, x + half + 1)] - before[row * w + Math.max(0, x - half)];
    }
    return room;
  };
}

const mostRoom = (places: SpawnPlace[]): number => places.reduce((most, { room }) => Math.max(most, room), 0);

function spaceRatio(places: SpawnPlace[]): number {
  const rooms = places.map(({ room }) => room || 1);
  return Math.min(...rooms) / Math.max(...rooms);
}

/** One random try at a set with the given spacing; shorter than asked when no sample kept its distance. */
function randomSet(
  pool: SpawnPlace[],
  count: number,
  spacing: number,
  most: number,
  random: RandomSource,
): SpawnPlace[] {
  const draw = (): SpawnPlace => pool[Math.floor(random() * pool.length)];
  const set = [draw()];
  while (set.length < count) {
    let best: SpawnPlace | null = null;
    let bestScore = -Infinity;
    for (let i = 0; i < SAMPLES; i++) {
      const place = draw();
      const gap = nearestDistance(place, set);
      const score = gap + (5 * place.room) / Math.max(1, most);
      if (gap < spacing || score <= bestScore) continue;
      best = place;
      bestScore = score;
    }
    if (!best) break;
    set.push(best);
  }
  return set;
}

/** The roomiest place, then always the one farthest from all chosen; fewer than asked when the places run out. */
function spreadSet(places: SpawnPlace[], count: number): SpawnPlace[] {
  const most = mostRoom(places);
  const set = places.filter(({ room }) => room === most).slice(0, 1);
  const gaps = places.map(() => Infinity);
  while (set.length > 0 && set.length < count) {
    const last = set[set.length - 1];
    let farthest = 0;
    for (let i = 0; i < places.length; i++) {
      gaps[i] = Math.min(gaps[i], distance(places[i], last));
      if (gaps[i] > gaps[farthest]) farthest = i;
    }
    if (gaps[farthest] === 0) break;
    set.push(places[farthest]);
  }
  return set;
}

/** Spawn points spread over the main land, in slot order; never an empty list. */
export function pickSpawnPoints(
  land: Uint8Array,
  sand: Uint8Array,
  count: number,
  spawnSeed: number,
): { spawns: Point[]; report: SpawnReport } {
  const { w, h } = GRID;
  // Props draw from the world's seed, which is often the same number. This keeps the two sequences apart.
  const random = seededRandom(spawnSeed ^ 0x9e3779b9);
  const { label, sizes } = labelComponents(land, w, h);
  const main = largestLabel(sizes);
  const countRoom = roomCounter(land, w, h);
  const isMain = (x: number, y: number): boolean => main > 0 && label[y * w + x] === main;
  const placeAt = (x: number, y: number): SpawnPlace => ({ x, y, room: countRoom(x, y) });

  const candidates: SpawnPlace[] = [];
  let area = 0;
  for (let y = 2; y < h - 2; y += 2) {
    for (let x = 2; x < w - 2; x += 2) {
      if (!isLand(land, x, y)) continue;
      area += 4;
      if (!isMain(x, y) || sand[y * w + x] === 1) continue;
      if (isClearLand(land, x, y, MOVEMENT.startRadius + 2)) candidates.push(placeAt(x, y));
    }
  }
  const most = mostRoom(candidates);
  const roomy = candidates.filter(({ room }) => room >= 0.82 * most);
  const pool = roomy.length >= 5 * count ? roomy : candidates;
  // By the land that each point has for itself: at most 42 cells on a grid of 120, and never so few that start
  // land touches.
  const spacing = Math.max(
    2 * MOVEMENT.startRadius + 4,
    Math.min((42 * Math.min(w, h)) / 120, 0.72 * Math.sqrt(area / Math.max(1, count))),
  );

  let chosen: SpawnPlace[] = [];
  let attempts = 0;
  while (chosen.length === 0 && pool.length > 0 && attempts < MAX_ATTEMPTS) {
    attempts++;
    const set = randomSet(pool, count, spacing, most, random);
    if (set.length === count && spaceRatio(set) >= MIN_SPACE_RATIO) chosen = set;
  }

  if (chosen.length === 0) {
    const places = pool.slice();
    if (pool.length < 4 * count) {
      for (let y = 1; y < h - 1; y++) {
        for (let x = 1; x < w - 1; x++) {
          if (isMain(x, y) && isClearLand(land, x, y, MOVEMENT.startRadius)) places.push(placeAt(x, y));
        }
      }
    }
    chosen = spreadSet(places, count);
  }
  if (chosen.length === 0) {
    const first = main > 0 ? label.indexOf(main) : Math.floor(h / 2) * w + Math.floor(w / 2);
    chosen = [placeAt(first % w, Math.floor(first / w))];
  }

  for (let i = chosen.length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1));
    [chosen[i], chosen[j]] = [chosen[j], chosen[i]];
  }
  const achieved = Math.min(...chosen.map((place, i) => nearestDistance(place, chosen.slice(i + 1))));
  return {
    spawns: chosen.map(({ x, y }) => ({ x, y })),
    report: {
      minDistance: Math.round(spacing * 10) / 10,
      achieved: chosen.length < 2 ? 0 : Math.round(achieved * 10) / 10,
      attempts,
      spaceRatio: Math.round(spaceRatio(chosen) * 100) / 100,
    },
  };
}

// ---------------------------------------------------------------- props

/** Thins out the props on grids wider than the standard one. */
const LARGE_GRID_DENSITY = 0.6;
/** Least distance between two large props. */
const LARGE_PROP_GAP = 11;
/** No prop stands closer to a spawn point. */
const SPAWN_KEEP_OUT = 8;
/** Fitting points to choose the most isolated one from. */
const FITTING_POINTS = 10;

const LARGE_CLEARANCE = 6;
const MEDIUM_CLEARANCE = 3.2;
const SMALL_CLEARANCE = 2.2;

// Parts of type ids.
const LARGE_PROPS = (
  "circustent bumpercars gumballmachine cupcaketower snowman ufo chapel hut house lighthouse windmill dome " +
  "tower ruin portal boat arch castle station gate ship wheel coaster carousel booth stand igloo crypt pad " +
  "dish platform skeleton skull dojo pyramid temple oasis"
).split(" ");
const MEDIUM_PROPS = (
  "tree palm crystal stone rock basalt coral clam rover fence gargoyle knight rubble spire pylon lollipop " +
  "column cane obelisk statue dune"
).split(" ");
const TALL_PROPS = (
  "circustent clawmachine popcornmachine gingerbreadhouse gumballmachine snowman frozenfall rocket dish " +
  "chapel banner knight gargoyle tree palm lighthouse tower windmill totem mushroom cactus crystal arch " +
  "wheel coaster castle spire lollipop pylon station gate seaweed column post cane skeleton skull dojo " +
  "pyramid temple obelisk funhouse ghostcarousel"
).split(" ");

/** How far a prop keeps others away, in cells. */
function propClearance(type: string): number {
  if (LARGE_PROPS.some((part) => type.includes(part))) return LARGE_CLEARANCE;
  return MEDIUM_PROPS.some((part) => type.includes(part)) ? MEDIUM_CLEARANCE : SMALL_CLEARANCE;
}

/** Whether a prop needs more space to the grid's edge. */
const isTallProp = (type: string): boolean => TALL_PROPS.some((part) => type.includes(part));

/** A theme's entry with what placing it takes. */
interface PropEntry extends ThemeObjectSpec {
  clearance: number;
  tall: boolean;
}

interface PlacedProp extends DecoItem {
  clearance: number;
}

/** The fields a prop has once it stands. */
const decoItem = ({ x, y, type, s, p, hue }: PlacedProp): DecoItem => ({ x, y, type, s, p, hue });

/**
 * Scatters a theme's props. Clients see the same scenery only while every draw stays in its place, also those
 * whose result isn't needed.
 */
function scatterProps(
  theme: WorldTheme,
  masks: LandMasks,
  spawns: readonly Point[],
  seed: number,
): DecoItem[] {
  const { w, h } = GRID;
  const { land, sand, shore, region } = masks;
  const { density, spread, landmarks = {} } = theme;
  const isArena = theme.id === "heroes" || theme.id === "bossrush";
  const thinning = w > 120 && !isArena ? LARGE_GRID_DENSITY : 1;
  const target = Math.round(density * ((w * h) / 120 ** 2) * thinning);
  const random = seededRandom(seed);
  const placed: PlacedProp[] = [];

  const entries = theme.objects.map(
    (entry): PropEntry => ({ ...entry, clearance: propClearance(entry.type), tall: isTallProp(entry.type) }),
  );
  const scattered = entries.filter(({ type }) => !Object.hasOwn(landmarks, type));
  const totalWeight = scattered.reduce((sum, { weight }) => sum + weight, 0);
  const pickEntry = (): PropEntry => {
    let rest = random() * totalWeight;
    return scattered.find(({ weight }) => (rest -= weight) <= 0) ?? scattered[0];
  };

  function suitsCell(entry: PropEntry, x: number, y: number): boolean {
    const margin = entry.tall ? 3 : 2;
    if (x < margin || x > w - margin - 1 || y < (entry.tall ? 5 : 3) || y > h - 3) return false;
    const cell = y * w + x;
    if (entry.region !== undefined && region[cell] !== entry.region) return false;
    if (entry.zone === "shore") {
      return shore[cell] === 1 && land[cell - 1] + land[cell + 1] + land[cell - w] + land[cell + w] === 0;
    }
    if (land[cell] === 0) return false;
    if (entry.zone !== "land" && (sand[cell] === 1) !== (entry.zone === "sand")) return false;
    return entry.clearance !== LARGE_CLEARANCE || isClearLand(land, x, y, 4);
  }

  function keepsDistance(entry: PropEntry, point: Point): boolean {
    const reach = Math.max(LARGE_PROP_GAP, spread?.same ?? 0);
    for (const other of placed) {
      if (Math.abs(other.x - point.x) >= reach || Math.abs(other.y - point.y) >= reach) continue;
      let least = Math.max(entry.clearance, other.clearance);
      if (entry.clearance === LARGE_CLEARANCE && other.clearance === LARGE_CLEARANCE) least = LARGE_PROP_GAP;
      if (spread) least = Math.max(least, other.type === entry.type ? spread.same : spread.gap);
      if (distance(point, other) < least) return false;
    }
    return true;
  }

  const fits = (entry: PropEntry, point: Point): boolean =>
    suitsCell(entry, Math.floor(point.x), Math.floor(point.y)) &&
    nearestDistance(point, spawns) >= SPAWN_KEEP_OUT &&
    keepsDistance(entry, point);

  const drawPoint = (): Point => ({ x: random() * w, y: random() * h });

  function place({ type, clearance }: PropEntry, { x, y }: Point): void {
    const s = clearance === LARGE_CLEARANCE ? 0.95 + 0.1 * random() : 0.8 + 0.4 * random();
    placed.push({ x, y, type, s, p: 2 * Math.PI * random(), hue: random(), clearance });
  }

  /** Places a prop on the most isolated of up to 10 fitting points and returns the tries it took. */
  function placeIsolated(entry: PropEntry, maxTries: number): number {
    let best: Point | null = null;
    let bestGap = -1;
    let tries = 0;
    for (let found = 0; tries < maxTries && found < FITTING_POINTS; tries++) {
      const point = drawPoint();
      if (!fits(entry, point)) continue;
      found++;
      const gap = nearestDistance(point, placed);
      if (gap <= bestGap) continue;
      best = point;
      bestGap = gap;
    }
    if (best) place(entry, best);
    return tries;
  }

  for (const [type, count] of Object.entries(landmarks)) {
    const entry = entries.find((each) => each.type === type);
    if (!entry) continue;
    const copies = Math.max(1, Math.round((count * target) / density));
    for (let i = 0; i < copies; i++) placeIsolated(entry, 6000);
  }

  if (spread) {
    let budget = 600 * target;
    while (placed.length < target && budget > 0) budget -= placeIsolated(pickEntry(), Math.min(400, budget));
  } else {
    const maxTries = Math.max(14000, 40 * target);
    for (let i = 0; i < maxTries && placed.length < target; i++) {
      const entry = pickEntry();
      const point = drawPoint();
      if (fits(entry, point)) place(entry, point);
    }
  }

  // The arenas lose every fifth of their largest trees.
  let trees = 0;
  return placed
    .filter(({ type }) => !isArena || type !== "twistedtree" || ++trees % 5 !== 0)
    .map(decoItem)
    .sort((a, b) => a.y - b.y);
}

/** The same world on every client for the same arguments and grid size. */
export function generateWorld(
  seed = 7,
  spawnCount = 8,
  spawnSeed = seed,
  worldId: string = DEFAULT_WORLD_ID,
): WorldMap {
  const theme = themeFor(worldId);
  const masks = buildLandMasks(theme.id, seed);
  const count = Math.min(16, Math.max(1, spawnCount));
  const { spawns, report } = pickSpawnPoints(masks.land, masks.sand, count, spawnSeed);
  const deco = scatterProps(theme, masks, spawns, seed);
  return { id: theme.id, theme, ...masks, deco, spawns, spawnReport: report };
}
