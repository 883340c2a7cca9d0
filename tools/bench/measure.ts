import { type BenchRow, meanTime } from "../../src/core/bench";

export interface Figure {
  value: number;
  unit: string;
  /** Multiples of the calibration loop; null for a figure that is no time. */
  ratio: number | null;
  limit: number | null;
}

const SIDE = 200;
const filled = new Uint8Array(SIDE * SIDE);
const queue = new Int32Array(SIDE * SIDE);

/** The calibration loop: what a machine needs for this, it needs in proportion for the game's own work. */
function floodFill(): void {
  filled.fill(0);
  filled[0] = 1;
  queue[0] = 0;
  let tail = 1;
  for (let head = 0; head < tail; head++) {
    const cell = queue[head]!;
    const x = cell % SIDE;
    if (x > 0 && !filled[cell - 1]) tail = reach(cell - 1, tail);
    if (x < SIDE - 1 && !filled[cell + 1]) tail = reach(cell + 1, tail);
    if (cell >= SIDE && !filled[cell - SIDE]) tail = reach(cell - SIDE, tail);
    if (cell < SIDE * (SIDE - 1) && !filled[cell + SIDE]) tail = reach(cell + SIDE, tail);
  }
}

function reach(cell: number, tail: number): number {
  filled[cell] = 1;
  queue[tail] = cell;
  return tail + 1;
}

/** Measures a row between two runs of the calibration loop, so that both meet the machine in the same mood. */
export async function measureRow(row: BenchRow): Promise<Figure> {
  const before = meanTime(floodFill, 50);
  const value = await row.run();
  const loop = (before + meanTime(floodFill, 50)) / 2;
  return {
    value,
    unit: row.unit ?? "ms",
    ratio: row.unit ? null : value / loop,
    limit: row.limit ?? null,
  };
}
