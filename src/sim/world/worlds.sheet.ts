/*
 * Draws a map of every themed world for viewing by eye. Each world is painted with one pixel per
 * cell, enlarged to the size of its sheet cell, and then marked with dots for props and spawn
 * points. The number of cells along a side decides both the page a world appears on and how large
 * it is drawn.
 */
import { hexToRgb } from "../../core/color";
import { type SheetCell, sheet } from "../../core/sheet";
import { modeSize, modeWorld } from "../lab/modeWorlds";
import { WORLD_THEMES } from "./themes";

/** Land colours by terrain zone. */
const ZONE_COLORS = [
  "#9fd36f",
  "#ffe08a",
  "#b6e06a",
  "#3f9a4f",
  "#8a6fc0",
  "#6fcfa0",
  "#c96f8f",
  "#e0a050",
].map(hexToRgb);
const WATER = hexToRgb("#2f7fb0");
const SHORE = hexToRgb("#6fb8dc");
const SAND = hexToRgb("#f0dca0");

function drawWorld(ctx: CanvasRenderingContext2D, id: string, side: number): void {
  const world = modeWorld(id);
  const cells = modeSize(id);
  const picture = new ImageData(cells, cells);
  for (let cell = 0; cell < cells * cells; cell++) {
    let color = world.shore[cell] === 1 ? SHORE : WATER;
    if (world.land[cell] === 1) {
      // A terrain zone wins over sand: beach sand with a region of its own shows the zone's
      // colour. Zone 0 without sand takes the first entry.
      color = world.sand[cell] === 1 && world.region[cell] === 0 ? SAND : ZONE_COLORS[world.region[cell]];
    }
    picture.data.set([...color, 255], cell * 4);
  }
  // `putImageData` ignores scaling, so the pixels go through a canvas of their own that
  // `drawImage` can enlarge.
  const board = new OffscreenCanvas(cells, cells);
  board.getContext("2d")?.putImageData(picture, 0, 0);
  ctx.imageSmoothingEnabled = false;
  ctx.drawImage(board, 0, 0, side, side);

  // Takes a place in cells but a radius in pixels: with 120 cells on 300 pixels, x = 48 lands at
  // 120, while dots stay equally large on every map.
  const dot = (x: number, y: number, radius: number, color: string): void => {
    ctx.beginPath();
    ctx.arc((x * side) / cells, (y * side) / cells, radius, 0, 2 * Math.PI);
    ctx.fillStyle = color;
    ctx.fill();
  };
  for (const { x, y, type } of world.deco) {
    if (world.theme.landmarks?.[type]) dot(x, y, 4, "#d0208a");
    else dot(x, y, 1.5, "#4a3a2a");
  }
  // Half a cell more puts the dot in the middle of the spawn's cell. Drawn last, it stays visible
  // above props.
  for (const { x, y } of world.spawns) dot(x + 0.5, y + 0.5, 5, "#e02020");
}

function worldCell(id: string): SheetCell {
  const cells = modeSize(id);
  const side = cells === 120 ? 300 : 460;
  return {
    label: `${id}, ${cells} cells`,
    w: side,
    h: side,
    bleed: true,
    draw: (ctx) => drawWorld(ctx, id, side),
  };
}

const ids = Object.keys(WORLD_THEMES);

/** Water, shore, sand, land and terrain zones; spawn points red, landmarks pink, other props brown. */
export default sheet({
  title: "Worlds",
  pages: () => [
    { name: "campaign", cells: () => ids.filter((id) => modeSize(id) === 120).map(worldCell) },
    { name: "arenas", cells: () => ids.filter((id) => modeSize(id) > 120).map(worldCell) },
  ],
});
