/*
 * Draws how each headless match ends, one tile per match. A tile's draw callback plays the whole
 * match, then drawBoard paints the final state as one pixel per cell, scales that picture up to
 * the tile and marks where the entities stand. The match is played only when its tile is drawn.
 */
import { hexToRgb } from "../../core/color";
import { sheet } from "../../core/sheet";
import { setGridSize } from "../../core/tuning";
import type { MatchState } from "../types";
import { HEADLESS_MATCHES, type HeadlessMatch, playMatch } from "./headless";

const SIDE = 360;

function drawBoard(ctx: CanvasRenderingContext2D, state: MatchState, size: number): void {
  const { world, owner, trailOwner, entities } = state;
  const picture = new ImageData(size, size);
  for (let cell = 0; cell < owner.length; cell++) {
    // A cell without a trail holds a negative owner, so this lookup gives undefined and the land
    // colour stays.
    const entity = entities[trailOwner[cell]];
    let color = world.land[cell] === 1 ? "#efe6cf" : "#7fb4d6";
    if (owner[cell] >= 0) color = entities[owner[cell]].base;
    if (entity) color = entity.light;
    // Four bytes per pixel, the last one opaque alpha: cell 5 starts at byte 20.
    picture.data.set([...hexToRgb(color), 255], cell * 4);
  }
  const board = new OffscreenCanvas(size, size);
  board.getContext("2d")?.putImageData(picture, 0, 0);
  ctx.imageSmoothingEnabled = false;
  ctx.drawImage(board, 0, 0, SIDE, SIDE);
  const scale = SIDE / size;
  for (const { cx, cy, alive, light } of entities) {
    ctx.beginPath();
    ctx.arc((cx + 0.5) * scale, (cy + 0.5) * scale, 4, 0, 2 * Math.PI);
    ctx.fillStyle = alive ? light : "#000";
    ctx.fill();
    ctx.stroke();
  }
}

function drawEnd(ctx: CanvasRenderingContext2D, match: HeadlessMatch): void {
  const state = playMatch(match);
  setGridSize(120);
  drawBoard(ctx, state, match.size);
}

export default sheet({
  title: "Final boards of matches between bots",
  pages: () => [
    {
      name: "ends",
      cells: () =>
        HEADLESS_MATCHES.map((match) => ({
          label: match.name,
          w: SIDE,
          h: SIDE,
          bleed: true,
          draw: (ctx) => drawEnd(ctx, match),
        })),
    },
  ],
});
