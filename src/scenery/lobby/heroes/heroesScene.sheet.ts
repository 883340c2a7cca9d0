/*
 * Lays out pictures of the lobby for viewing: every flower sprite by itself, and the whole scene
 * at four fixed times in three window sizes. The scene depends only on size and time, so a cell
 * shows the same moment whenever it is drawn.
 */
import { type SheetCell, sheet } from "../../../core/sheet";
import { drawSprite, makeCanvas } from "../kit";
import { bakeFlowers } from "./flowers";
import { createHeroesLobbyScene } from "./scene";

const moments = (w: number, h: number): SheetCell[] =>
  [0, 7.5, 25, 61].map((seconds) => ({
    label: `${w} x ${h}, ${seconds} s`,
    w,
    h,
    bleed: true,
    draw(ctx) {
      const layers = [makeCanvas(1, 1), makeCanvas(1, 1)] as const;
      const scene = createHeroesLobbyScene(...layers);
      // Takes the pixel ratio from the cell's own horizontal scale, so that the layers are as fine
      // as the sheet.
      scene.layout({ w, h, dpr: ctx.getTransform().a });
      scene.frame(seconds);
      for (const layer of layers) ctx.drawImage(layer, 0, 0, w, h);
    },
  }));

const flowers = (): SheetCell[] =>
  bakeFlowers(4).map((sprite, n) => ({
    label: `flower ${n + 1}`,
    w: 96,
    h: 96,
    // At 4 pixels to a unit the box of 24 units fills the 96 pixels of the cell, with the foot at
    // (48, 76).
    draw: (ctx) => drawSprite(ctx, sprite, 4 * sprite.ox, 4 * sprite.oy, 4),
  }));

export default sheet({
  title: "The scenery of the heroes' lobby",
  pages: () => [
    { name: "flowers", background: "#5fbf55", cells: flowers },
    { name: "phone", cells: () => moments(390, 844) },
    { name: "landscape", cells: () => moments(844, 390) },
    { name: "desktop", scale: 0.75, cells: () => moments(1440, 900) },
  ],
});
