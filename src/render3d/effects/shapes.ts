/** The effects that are plain shapes. `ratio` is buffer pixels for each layout pixel. */
import { GRID } from "../../core/tuning";
import type { MatchState, ParticleShape } from "../../sim/types";
import { monsterArt } from "../figures/monsters";
import { LAND_TOP } from "../space";
import type { Stage } from "../stage";
import { type FxShapeBatch, SHAPE } from "./FxShapeBatch";

/**
 * Stars and sparks share a form, so both turn as they fade.
 */
const PARTICLE_SHAPES: Readonly<Record<ParticleShape, number>> = {
  dot: SHAPE.circle,
  pixel: SHAPE.square,
  star: SHAPE.star,
  spark: SHAPE.star,
};

/**
 * Only queues the shapes; the batch's draw shows them. Later ones cover earlier ones: bursts, then
 * particles, then warnings.
 */
export function addShapes(batch: FxShapeBatch, { toScreen }: Stage, state: MatchState, ratio: number): void {
  for (const { x, y, r, color, life } of state.bursts) {
    const { sx, sy, unit, behind } = toScreen(x, 0.55, y);
    if (behind) continue;
    // With r 2 and 40 pixels a cell the radii are 29 and 15 before `ratio`. The added pixel keeps
    // them above 0, as the batch drops a shape without a radius.
    const rx = (0.35 * r * unit + 1) * ratio;
    const ry = (0.175 * r * unit + 1) * ratio;
    batch.add(SHAPE.ellipse, sx * ratio, sy * ratio, rx, ry, 5 * ratio, 0, color, life);
  }

  for (const { x, y, life, max, size, shape, color } of state.particles) {
    const { sx, sy, unit, behind } = toScreen(x, 1.3, y);
    if (behind) continue;
    // Runs down to 0 and serves as opacity and, for stars, as turn, 3 radians in a whole life.
    const left = life / max;
    const radius = (1.2 * size * unit * ratio) / GRID.cell;
    const form = PARTICLE_SHAPES[shape];
    batch.add(
      form,
      sx * ratio,
      sy * ratio,
      radius,
      radius,
      0,
      form === SHAPE.star ? 3 * left : 0,
      color,
      left,
    );
  }

  // The warning around a monster that is about to shoot.
  for (const monster of state.creatures ?? []) {
    const art = monster.state === "AIM" ? monsterArt(monster, state) : null;
    if (!art?.aim) continue;
    // The height is in cells, so the art's pixels are divided by the cell size.
    const { sx, sy, unit, behind } = toScreen(monster.x, LAND_TOP + (9 * art.size) / GRID.cell, monster.y);
    if (behind) continue;
    const { pulse, glow } = art.aim;
    const scale = (unit * ratio) / GRID.cell;
    // From pulse 0 to 1 the radius grows from 16 to 23, the line from 3 to 5 and the opacity from
    // 0.3 to 0.75.
    const radius = (16 + 7 * pulse) * art.size * scale;
    const line = (3 + 2 * pulse) * scale;
    batch.add(SHAPE.ellipse, sx * ratio, sy * ratio, radius, radius, line, 0, glow, 0.3 + 0.45 * pulse);
  }
}
