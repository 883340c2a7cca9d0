/** Everybody near the camera, drawn by the painter of the 2D view into a cell of one sheet and shown on a billboard. */
import { drawCharacter } from "../../art/characters/drawCharacter";
import { speciesFloats } from "../../art/characters/speciesRig";
import type { Box } from "../../art/kit/artKit";
import { dropUnseenLooks, newCanvas } from "../../art/kit/bakeCache";
import { DEATH_SECONDS, GRID } from "../../core/tuning";
import { shownPosition } from "../../sim/entity";
import type { MatchEntity, MatchState, Point } from "../../sim/types";
import { LAND_TOP } from "../space";
import type { Layer, Stage } from "../stage";
import { type CharBillboard, charBillboard, noteLabel, placeBillboard, showBillboard } from "./billboard";
import type { ComposeItem } from "./CharGpu";
import { CHAR_BOX, cellFor, charRes, fitIntoCell } from "./charSheet";
import { OpRecorder } from "./OpRecorder";
import { type WarmQueue, warmChars } from "./warmChars";

/** Seconds between redraws; a little less than whole frames, which never come on the dot. */
const NEAR_REDRAW = 1 / 30 - 0.002;
const FAR_REDRAW = 1 / 15 - 0.002;
/** Layout pixels. */
const SCREEN_MARGIN = 24;

/**
 * Tests the usual box round the feet, not one that has grown, so it works before the character has
 * a billboard.
 */
function charOnScreen(stage: Stage, { x, y }: Point): boolean {
  const dz = y - stage.camTarget.z;
  // In cells. Whoever is farther away is not worth projecting.
  if (Math.abs(x - stage.camTarget.x) > 60 || dz < -80 || dz > 40) return false;
  const { sx, sy, unit, behind } = stage.toScreen(x, LAND_TOP, y);
  // Layout pixels for one world pixel, the unit of the box.
  const k = unit / GRID.cell;
  const left = sx + k * CHAR_BOX.x;
  const top = sy + k * CHAR_BOX.y;
  return (
    !behind &&
    left < stage.viewport.w + SCREEN_MARGIN &&
    top < stage.viewport.h + SCREEN_MARGIN &&
    left + k * CHAR_BOX.w > -SCREEN_MARGIN &&
    top + k * CHAR_BOX.h > -SCREEN_MARGIN
  );
}

/**
 * At 60 frames a second a near one is due after two frames (0.0333 s against 0.0313) and a far one
 * after four (0.0667 against 0.0647). The local player is redrawn every frame.
 */
function isDue({ camTarget, clock }: Stage, { entity, at, lastDraw }: CharBillboard): boolean {
  if (entity.isPlayer && !entity.remote) return true;
  const isFar = Math.abs(at.x - camTarget.x) > 14 || at.y - camTarget.z < -20;
  return clock.value - lastDraw >= (isFar ? FAR_REDRAW : NEAR_REDRAW);
}

/**
 * The fallen stay until their death time has run out; the departed go at once.
 */
const isPresent = (entity: MatchEntity): boolean =>
  !entity.departed && (entity.alive || entity.deathT < DEATH_SECONDS);

export function buildCharacters(stage: Stage, { entities }: MatchState): Layer {
  const { gpu, clock, camTarget } = stage;
  const res = charRes(stage.renderer);
  const rec = new OpRecorder();
  const chars = new Map<number, CharBillboard>();
  const warmQueue: WarmQueue = { unseen: [...entities], seen: [] };
  const jobs: ComposeItem[] = [];
  let hasReported = false;
  dropUnseenLooks();

  // Makes the billboard at first sight and keeps it for later ones. The entity is set anew each
  // time, as the map goes by id and not by object.
  function markSeen(entity: MatchEntity, at: Point): void {
    let char = chars.get(entity.id);
    if (!char) {
      char = charBillboard(stage, entity, chars.size);
      chars.set(entity.id, char);
      warmQueue.seen.push(entity);
    }
    char.entity = entity;
    char.at = at;
    // Doubles as a mark of this frame: being in view means an equal clock value, so the clock must
    // stand still during an update.
    char.seenAt = clock.value;
    char.vital = entity.id === 0 || entity === stage.followed;
    char.distance = Math.hypot(at.x - camTarget.x, at.y - camTarget.z);
  }

  /** Draws it with its position at (x, y) texels. */
  function paint(
    ctx: OpRecorder | CanvasRenderingContext2D,
    char: CharBillboard,
    x: number,
    y: number,
    time: number,
  ): Box | null {
    const { entity, at } = char;
    // Maps the character's world position to (x, y): with `res` 4 and x = 0, a point 10 world
    // pixels to its right lands at texel 40.
    ctx.setTransform(res, 0, 0, res, x - res * GRID.cell * at.x, y - res * GRID.cell * at.y);
    return drawCharacter(ctx, entity, at, time, !speciesFloats(entity.species));
  }

  /** Null when the GPU cannot repeat the drawing. */
  function record(char: CharBillboard, time: number): ComposeItem | null {
    try {
      rec.reset(1, 0, 0, 1, 0, 0);
      const label = paint(rec, char, 0, 0, time);
      if (rec.unsupported) return null;
      // Must come before the label is noted, which measures against the box as it is now.
      fitIntoCell(rec.quads, res, char.box);
      noteLabel(char, label);
      return { cell: char.cell, quads: rec.quads, canvas: null };
    } catch {
      // The error is not lost: the canvas path paints the same character again and reports what
      // fails there.
      return null;
    }
  }

  function charCanvas(char: CharBillboard, time: number): ComposeItem {
    const canvas = (char.canvas ??= newCanvas(gpu.cellW, gpu.cellH)!);
    // A recording may have let the box grow, but the canvas shows just the usual one. At `res` 4
    // the feet then lie at texel (180, 512).
    Object.assign(char.box, CHAR_BOX);
    try {
      const ctx = canvas.getContext("2d")!;
      ctx.resetTransform();
      ctx.clearRect(0, 0, canvas.width, canvas.height);
      noteLabel(char, paint(ctx, char, -res * CHAR_BOX.x, -res * CHAR_BOX.y, time));
    } catch (error) {
      // One broken look must not end the picture of the others.
      if (!hasReported) console.error("[3d] a character cannot be drawn", char.entity.species, error);
      hasReported = true;
    }
    return { cell: char.cell, quads: null, canvas };
  }

  function redraw(char: CharBillboard, time: number): void {
    // An odd billboard's first redraw is dated 1/60 s back, so its second comes a frame early and
    // it keeps to the other frames from then on.
    char.lastDraw = clock.value - char.stagger;
    char.stagger = 0;
    jobs.push(record(char, time) ?? charCanvas(char, time));
  }

  const isInView = (char: CharBillboard): boolean => char.seenAt === clock.value;

  function update({ entities, fxTime }: MatchState): void {
    for (const entity of entities) {
      if (!isPresent(entity)) continue;
      const at = shownPosition(entity);
      if (charOnScreen(stage, at)) markSeen(entity, at);
    }

    // Cells change hands before anybody draws into them.
    for (const char of chars.values()) {
      if (char.entity.departed) {
        gpu.give(char.cell);
        char.cell = -1;
      }
      if (char.cell >= 0 || !isInView(char)) continue;
      cellFor(char, chars.values(), gpu);
      // The cell may still show its former owner, so a redraw is forced whatever the interval.
      char.lastDraw = -1;
      // Written into the same vector, since the materials hold it; noting the label reads it too.
      if (char.cell >= 0) gpu.cellUv(char.cell, char.cellUv);
    }

    // Once a frame, not once a character: the jobs gathered below refer to recorded quads until
    // they are composed.
    rec.recycle();
    jobs.length = 0;
    for (const char of chars.values()) {
      showBillboard(char, char.cell >= 0 && isInView(char));
      if (char.sprite.visible && isDue(stage, char)) redraw(char, fxTime);
    }
    // Cells handed back here are painted again on canvases in the same frame, which also sets
    // their boxes back.
    const dropped = gpu.compose(jobs);
    if (dropped.length > 0) {
      const undrawn = [...chars.values()].filter(({ cell }) => dropped.includes(cell));
      gpu.compose(undrawn.map((char) => charCanvas(char, fxTime)));
    }
    // Last, because either way of drawing can change the box. It runs without a redraw too, as the
    // position moves on every frame.
    for (const char of chars.values()) if (char.sprite.visible) placeBillboard(char);
  }

  // Warming is told whether less than half of the budget is spent.
  return { update, workAhead: (_state, spent, budget) => warmChars(warmQueue, res, spent < budget / 2) };
}
