import { Box2, DataTexture, LinearFilter, RepeatWrapping, SRGBColorSpace, Vector2 } from "three";
import { bakeGroundChunks } from "../../render2d/ground/groundChunks";
import type { MatchState, Point } from "../../sim/types";
import { QUALITY } from "../settings";
import type { Stage } from "../stage";
import { AheadStrips, GROUND_REACH } from "./aheadStrips";
import { PaintedLand } from "./paintedLand";
import { createPicture, type GroundPicture, PX_PER_CELL, paintPicture, releasePicture } from "./painting";
import {
  type CellRect,
  enteringStrips,
  grown,
  WINDOW,
  WINDOW_LEAD,
  windowAround,
  windowMove,
  wrapPieces,
} from "./windowMath";

/** Cells painted around a strip and thrown away: strokes that begin outside of it reach in. */
const MARGIN = 2;

/** Lives on the GPU alone, its rows from north to south. */
function createWindowTexture(): DataTexture {
  const texture = new DataTexture(null, WINDOW.w * PX_PER_CELL, WINDOW.h * PX_PER_CELL);
  texture.colorSpace = SRGBColorSpace;
  texture.wrapS = texture.wrapT = RepeatWrapping;
  texture.minFilter = texture.magFilter = LinearFilter;
  texture.anisotropy = QUALITY.anisotropy;
  texture.source.dataReady = false;
  texture.needsUpdate = true;
  return texture;
}

/** Keeps the ground around the camera in one texture. */
export class GroundWindow {
  readonly texture = createWindowTexture();
  /** In whole cells. */
  readonly centre = new Vector2();
  /** Where the camera would have the centre. */
  private readonly wanted: Point = { x: 0, y: 0 };
  private readonly stage: Stage;
  private readonly scratch = createPicture();
  private readonly ahead: AheadStrips;
  /** Null where the shader draws the land. */
  private readonly land: PaintedLand | null;
  /** The board for which the window was painted; null before the first frame. Ground without land suits any. */
  private board: Int8Array | null = null;

  constructor(stage: Stage, paintsLand: boolean) {
    this.stage = stage;
    this.land = paintsLand ? new PaintedLand() : null;
    this.ahead = new AheadStrips(stage, (state, rect) => this.paintStrip(state, rect));
  }

  update(state: MatchState): void {
    const { centre, wanted, land } = this;
    const { camTarget, clock } = this.stage;
    wanted.x = Math.round(camTarget.x);
    wanted.y = Math.round(camTarget.z - WINDOW_LEAD);
    if (land?.noticeChange(state)) this.ahead.drop();

    const move = windowMove(centre, wanted);
    const isNewBoard = land !== null && state.owner !== this.board;
    if (!this.board || isNewBoard || move === "jump") {
      this.repaintAll(state, !this.board ? "first" : isNewBoard ? "new-board" : "jump");
    } else if (move === "step") {
      for (const strip of enteringStrips(centre, wanted)) {
        land?.remember(state, strip);
        this.repaint(state, strip);
      }
      centre.copy(wanted);
    }
    land?.catchUp(state, windowAround(centre), { x: camTarget.x, y: camTarget.z }, clock.value, (rect) =>
      this.repaint(state, rect),
    );
  }

  /** Paints strips ahead, then the 2D ground that they are made of. `spent` of the frame's `budget` is gone, in ms. */
  workAhead(state: MatchState, spent: number, budget: number): void {
    const frameStart = performance.now() - spent;
    this.ahead.work(state, this.centre, this.wanted, Math.min(12, 0.6 * budget) - spent);

    const left = Math.min(9, 0.7 * budget) - (performance.now() - frameStart);
    // A fallen player waits for the jump to where they come back.
    const spawn = state.entities[0].alive ? null : state.spawnHint;
    const { x0, x1, y0, y1 } = spawn
      ? grown(windowAround({ x: spawn.x, y: spawn.y - WINDOW_LEAD }), GROUND_REACH)
      : windowAround(this.centre);
    // A little work is done in full frames too, or the ground would never be ready on a slow device.
    const ms = spawn ? Math.min(5, Math.max(2, left)) : Math.min(3, Math.max(1, left));
    bakeGroundChunks(this.stage.world, x0, x1, y0, y1, ms);
  }

  dispose(): void {
    this.texture.dispose();
    this.ahead.dispose();
    releasePicture(this.scratch);
  }

  private repaintAll(state: MatchState, reason: string): void {
    const start = performance.now();
    this.stage.expectStall();
    this.ahead.drop();
    this.board = state.owner;
    this.centre.copy(this.wanted);

    const cells = windowAround(this.centre);
    const picture = createPicture();
    paintPicture(picture, state, this.stage.world, cells, this.land !== null);
    // Uploads the picture once; else each piece that is copied from it would upload it whole.
    this.stage.renderer.initTexture(picture.texture);
    this.place(picture, cells);
    releasePicture(picture);
    this.land?.remember(state, cells);

    const dead = state.entities[0].alive ? "" : " (dead)";
    const watching = state.spectateId === null ? "" : " (watching)";
    console.info(`[3d] full ground ${reason}${dead}${watching} ${(performance.now() - start).toFixed(1)} ms`);
  }

  private repaint(state: MatchState, cells: CellRect): void {
    this.place(this.ahead.find(cells) ?? this.paintStrip(state, cells), cells);
  }

  private paintStrip(state: MatchState, cells: CellRect): GroundPicture {
    paintPicture(this.scratch, state, this.stage.world, grown(cells, MARGIN), this.land !== null);
    return this.scratch;
  }

  /** Copies cells of a picture to their place in the texture. */
  private place(picture: GroundPicture, cells: CellRect): void {
    const inPicture = (x: number, y: number): Vector2 =>
      new Vector2(x - picture.x, y - picture.y).multiplyScalar(PX_PER_CELL);
    for (const { x0, x1, y0, y1, at } of wrapPieces(cells)) {
      const from = new Box2(inPicture(x0, y0), inPicture(x1, y1));
      const to = new Vector2(at.x, at.y).multiplyScalar(PX_PER_CELL);
      this.stage.renderer.copyTextureToTexture(picture.texture, this.texture, from, to);
    }
  }
}
