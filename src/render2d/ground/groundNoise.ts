import { seededRandom } from "../../core/random";

/** The smooth step from 0 to 1. */
export const ease = (t: number): number => t * t * (3 - 2 * t);

/** Adds a lattice of n x n random values, smoothly widened to the whole table. */
function addOctave(table: Float32Array, size: number, n: number, amplitude: number, random: () => number) {
  const lattice = new Float64Array(n * n);
  for (let i = 0; i < lattice.length; i++) lattice[i] = random();
  const row = new Float64Array(n + 1);
  const step = size / n;
  for (let y = 0; y < size; y++) {
    const iy = Math.floor(y / step);
    const ty = ease(y / step - iy);
    const below = ((iy + 1) % n) * n;
    for (let i = 0; i < n; i++) row[i] = lattice[iy * n + i] * (1 - ty) + lattice[below + i] * ty;
    row[n] = row[0];
    for (let x = 0; x < size; x++) {
      const ix = Math.floor(x / step);
      table[y * size + x] += amplitude * (row[ix] + (row[ix + 1] - row[ix]) * ease(x / step - ix));
    }
  }
}

/**
 * Smooth noise, `size` x `size` values 0..1, that repeats without a seam. The first octave has `baseCells`
 * lumps along each side; each further one doubles them at half the strength.
 */
export function valueNoiseTable(
  size: number,
  baseCells: number,
  octaves: number,
  seed: number,
): Float32Array {
  const table = new Float32Array(size * size);
  const random = seededRandom(seed);
  for (let k = 0; k < octaves; k++) addOctave(table, size, baseCells * 2 ** k, 0.5 ** k, random);
  let low = Infinity;
  let high = -Infinity;
  for (const value of table) {
    low = Math.min(low, value);
    high = Math.max(high, value);
  }
  const range = Math.max(1e-6, high - low);
  for (let i = 0; i < table.length; i++) table[i] = (table[i] - low) / range;
  return table;
}

interface GroundNoise {
  /** 256 x 256: broad tone variation. */
  toneNoise: Float32Array;
  /** 128 x 128: fine grain and streaks. */
  grainNoise: Float32Array;
  /** 256 x 256: mottling and cracks. */
  patternNoise: Float32Array;
}

let tables: GroundNoise | null = null;

export function groundNoise(): GroundNoise {
  tables ??= {
    toneNoise: valueNoiseTable(256, 8, 4, 38177486),
    grainNoise: valueNoiseTable(128, 32, 3, 20281789),
    patternNoise: valueNoiseTable(256, 4, 3, 12246784),
  };
  return tables;
}

/** An unsigned 32-bit hash of whole numbers. */
export function cellHash(x: number, y: number, salt: number): number {
  const sum = Math.imul(x, 374761393) + Math.imul(y, 668265263) + Math.imul(salt, 2246822519);
  const mixed = Math.imul(sum ^ (sum >>> 13), 1274126177);
  return (mixed ^ (mixed >>> 16)) >>> 0;
}
