/*
 * Builds a contact sheet with two pages: each ship look as a still picture, and ships of two
 * fleets at chosen moments of their voyage. The sailing cells go through the same `fleetFor` and
 * `drawShips` as the game's code, so the grid must have the world's size before a fleet is
 * requested.
 */
import { type SheetCell, sheet } from "../../core/sheet";
import { GRID, setGridSize } from "../../core/tuning";
import { generateWorld } from "../../sim/world/generate";
import { WORLD_THEMES } from "../../sim/world/themes";
import { fillRect } from "../kit";
import { paintShipFlags } from "./shipArt";
import { shipMotion } from "./shipLanes";
import { bakeShipSprite, drawShips, fleetFor } from "./ships";
import { SHIP_FLEETS, SHIP_LOOKS, SHIP_SPRITE_BOX } from "./shipTables";

const INK = "rgba(28,40,52,0.62)";

function lookCell(look: string): SheetCell {
  const { x0, y0, w, h } = SHIP_SPRITE_BOX;
  return {
    label: look,
    w: w + 8,
    h: h + 8,
    draw(ctx) {
      // Moves the sprite box's top left corner to (4, 4), which leaves a margin of 4 units on all
      // sides.
      ctx.translate(4 - x0, 4 - y0);
      ctx.drawImage(bakeShipSprite(look, ctx.getTransform().a, INK)!, x0, y0, w, h);
      paintShipFlags(ctx, SHIP_LOOKS[look], 10, 1, INK);
    },
  };
}

/** One ship of a fleet on its lane, so many seconds after it left the left end. */
function sailingCell(worldId: string, index: number, seconds: number): SheetCell {
  return {
    label: `${worldId}, ship ${index}, ${seconds} s`,
    w: 260,
    h: 220,
    bleed: true,
    draw(ctx, w, h) {
      // Must come before `fleetFor`, which gives null when the world's land doesn't match the
      // grid.
      setGridSize(worldId === "heroes" ? 180 : 120);
      const world = generateWorld(7, 8, 7, worldId);
      const ship = fleetFor(world)!.ships[index];
      // Cancels the ship's own phase: `clock / leg + phase` is 2 + `seconds / leg`. With phase
      // 0.5, leg 40 and 20 seconds, the clock is 80 and the sum 2.5.
      const clock = (2 - ship.phase) * ship.leg + seconds;
      const { x, y } = shipMotion(ship, clock);
      fillRect(ctx, 0, 0, w, h, WORLD_THEMES[worldId].palette.water);
      ctx.translate(w / 2 - x * GRID.cell, 0.75 * h - y * GRID.cell);
      const view = { x0: x - 5, x1: x + 5, y0: y - 5, y1: y + 3 };
      drawShips(ctx, world, view, clock, ctx.getTransform().a, INK);
    },
  };
}

export default sheet({
  title: "Ships",
  pages: () => [
    { name: "looks", scale: 3, background: "#3fb4d8", cells: () => Object.keys(SHIP_LOOKS).map(lookCell) },
    {
      name: "sailing",
      scale: 2,
      cells: () => [
        ...[0, 0.5, 2, 12, 25].map((seconds) => sailingCell("pirate", 0, seconds)),
        ...[1, 2, 3, 4, 5].map((index) => sailingCell("pirate", index, 20)),
        ...Array.from({ length: SHIP_FLEETS.heroes!.ships }, (_, i) => sailingCell("heroes", i, 20)),
      ],
    },
  ],
});
