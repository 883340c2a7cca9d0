/** The ground that the window's next step will need, painted piece by piece in the time that frames leave over. */
import { mix } from "../../core/numbers";
import { bakeGroundChunks, groundChunksReady } from "../../render2d/ground/groundChunks";
import { CHUNK_CELLS } from "../../render2d/ground/groundGrid";
import type { MatchState, Point } from "../../sim/types";
import { debugSwitches } from "../settings";
import type { Stage } from "../stage";
import { createPicture, framePicture, type GroundPicture, PX_PER_CELL, releasePicture } from "./painting";
import { type Axis, type CellRect, contains, grown, stripAhead } from "./windowMath";

/** Cells off the centre from which a strip is begun, and from which it no longer waits for spare time. */
const BEGIN = 2;
const URGENT = 4;
/** Work is begun when this many times its usual length is left. */
const CAUTION = 1.2;
/** Weight of the latest measure in a usual length. */
const LEARNING = 0.2;

/** Painting cells needs the 2D ground of so many more around them. */
export const GROUND_REACH = 4;

interface AheadStrip {
  /** The move that it serves; it runs along the other axis. */
  axis: Axis;
  /** Null while there is none. */
  rect: CellRect | null;
  /** What is still to be painted; null once all is. */
  rest: CellRect | null;
  picture: GroundPicture;
  onGpu: boolean;
}

/** Paints cells into a picture that is valid until the next call. */
type PaintStrip = (state: MatchState, rect: CellRect) => GroundPicture;

/** Cuts the next piece off a strip, where the 2D ground has a seam of its own. */
function nextPiece(rest: CellRect, axis: Axis): [piece: CellRect, rest: CellRect | null] {
  const [from, to] = axis === "x" ? (["y0", "y1"] as const) : (["x0", "x1"] as const);
  const seam = (Math.floor(rest[from] / CHUNK_CELLS) + 1) * CHUNK_CELLS;
  if (seam >= rest[to]) return [rest, null];
  return [
    { ...rest, [to]: seam },
    { ...rest, [from]: seam },
  ];
}

export class AheadStrips {
  private readonly stage: Stage;
  private readonly paint: PaintStrip;
  private readonly uploads = debugSwitches.uploadAhead();
  private readonly strips = (["x", "y"] as const).map(
    (axis): AheadStrip => ({ axis, rect: null, rest: null, picture: createPicture(), onGpu: false }),
  );
  /** Usual ms of painting a piece and of uploading a strip. */
  private paintMs = 4;
  private uploadMs = 2;

  constructor(stage: Stage, paint: PaintStrip) {
    this.stage = stage;
    this.paint = paint;
  }

  /** The finished picture that holds all of these cells, if there is one. */
  find(cells: CellRect): GroundPicture | undefined {
    return this.strips.find(({ rect, rest }) => rect && !rest && contains(rect, cells))?.picture;
  }

  drop(): void {
    for (const strip of this.strips) strip.rect = null;
  }

  /** Does one piece of work for each axis on which the window's centre is `wanted` elsewhere; `budget` in ms. */
  work(state: MatchState, centre: Point, wanted: Point, budget: number): void {
    const end = performance.now() + budget;
    for (const strip of this.strips) {
      const offset = wanted[strip.axis] - centre[strip.axis];
      if (Math.abs(offset) < BEGIN) continue;
      const plan = stripAhead(centre, strip.axis, offset);
      if (!strip.rect || !contains(strip.rect, plan)) {
        strip.rect = strip.rest = plan;
        strip.onGpu = false;
        framePicture(strip.picture, plan);
      }
      const left = Math.abs(offset) >= URGENT ? Number.POSITIVE_INFINITY : end - performance.now();
      if (strip.rest) this.paintPiece(state, strip, strip.rest, left);
      else if (!strip.onGpu && this.uploads && left > CAUTION * this.uploadMs) this.upload(strip);
    }
  }

  dispose(): void {
    for (const { picture } of this.strips) releasePicture(picture);
  }

  private paintPiece(state: MatchState, strip: AheadStrip, unpainted: CellRect, left: number): void {
    if (left < CAUTION * this.paintMs) return;
    const [piece, rest] = nextPiece(unpainted, strip.axis);
    const { x0, x1, y0, y1 } = grown(piece, GROUND_REACH);
    const { world } = this.stage;
    if (Number.isFinite(left) && !groundChunksReady(world, x0, x1, y0, y1)) {
      bakeGroundChunks(world, x0, x1, y0, y1, Math.max(1, left));
      return;
    }
    const start = performance.now();
    copyCells(this.paint(state, piece), strip.picture, piece);
    strip.rest = rest;
    this.paintMs = mix(this.paintMs, performance.now() - start, LEARNING);
  }

  private upload(strip: AheadStrip): void {
    const start = performance.now();
    strip.picture.texture.needsUpdate = true;
    this.stage.renderer.initTexture(strip.picture.texture);
    strip.onGpu = true;
    this.uploadMs = mix(this.uploadMs, performance.now() - start, LEARNING);
  }
}

function copyCells(from: GroundPicture, to: GroundPicture, { x0, x1, y0, y1 }: CellRect): void {
  const k = PX_PER_CELL;
  const w = (x1 - x0) * k;
  const h = (y1 - y0) * k;
  const { canvas } = from.ctx;
  to.ctx.drawImage(
    canvas,
    (x0 - from.x) * k,
    (y0 - from.y) * k,
    w,
    h,
    (x0 - to.x) * k,
    (y0 - to.y) * k,
    w,
    h,
  );
}
