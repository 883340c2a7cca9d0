/*
 * Lays out picture sheets for checking the island by eye. One page shows the single pieces and
 * lights, baked at the sheet's own scale; the others show the whole scene at several window sizes
 * and times. A scene cell runs the real layout and one frame on its own canvases, then stacks
 * these into the cell.
 */
import { type SheetCell, sheet } from "../../core/sheet";
import type { Ctx } from "../types";
import { createLobbyScene } from "./island";
import {
  type BakeOptions,
  bakeSprite,
  drawSprite,
  makeCanvas,
  makeGlowSprite,
  makeSparkleSprite,
  paintVignette,
  type SpriteBox,
} from "./kit";
import * as pieces from "./pieces";

/** The pedestal stands about where the menu has it. */
const island = (w: number, h: number, seconds: number): SheetCell => ({
  label: `${w} x ${h}, ${seconds} s`,
  w,
  h,
  bleed: true,
  draw(ctx) {
    const layers = [makeCanvas(1, 1), makeCanvas(1, 1), makeCanvas(1, 1)] as const;
    const scene = createLobbyScene(...layers);
    const stage = { focusX: w / 2, focusY: 0.62 * h, stageW: 0.3 * Math.min(w, h) };
    // Array.from runs the layout's steps to the end, which frame() needs before it draws anything.
    // The cell's current scale serves as the pixel ratio, so the layers come out as sharp as the
    // sheet.
    Array.from(scene.layout({ w, h, dpr: ctx.getTransform().a, portrait: h >= w, ...stage }));
    scene.frame(seconds);
    for (const layer of layers) {
      // The height follows from the layer's own proportions, because the front layer is only a
      // strip. At w 390 and h 844, a strip of 780 x 300 pixels becomes 150 high and is drawn from
      // y 694 to the bottom.
      const height = (w * layer.height) / layer.width;
      ctx.drawImage(layer, 0, h - height, w, height);
    }
  },
});

const moments = (w: number, h: number): SheetCell[] => [0, 9, 25, 61].map((seconds) => island(w, h, seconds));

/** The cell is the piece's box: the sheet warns where the piece touches it. */
const piece = (
  label: string,
  box: SpriteBox,
  paint: (ctx: Ctx) => void,
  options?: Partial<BakeOptions>,
): SheetCell => ({
  label,
  w: box[0],
  h: box[1],
  draw(ctx) {
    // The given options come last and so replace the default sun direction.
    const sprite = bakeSprite(...box, ctx.getTransform().a, paint, { sunX: 1, sunY: -1, ...options });
    // The last two numbers of a box are the piece's origin, so drawing there makes the sprite fill
    // the cell exactly.
    drawSprite(ctx, sprite, box[2], box[3], 1);
  },
});

const light = (label: string, make: () => HTMLCanvasElement): SheetCell => ({
  label,
  w: 96,
  h: 96,
  bleed: true,
  // The sprite is made only when the cell is drawn.
  draw: (ctx, w, h) => ctx.drawImage(make(), 0, 0, w, h),
});

const CLOUD_LIGHT = { sunX: 0, sunY: 1, ink: null, shade: 0, rimColor: "#fff1cc" };

const kit = (): SheetCell[] => [
  piece("palm", pieces.palmBox(0.65), (c) => pieces.paintPalmTree(c, 0.65, -0.4)),
  piece("palm", pieces.palmBox(-0.6), (c) => pieces.paintPalmTree(c, -0.6, 0.5)),
  piece("leaf", pieces.LEAF_BOX, (c) => pieces.paintLeaf(c, 150)),
  piece("torch", pieces.TORCH_BOX, pieces.paintTorchPost),
  piece("sailboat", pieces.SAILBOAT_BOX, pieces.paintSailboat),
  ...[8, 4, 13, 29].map((seed) =>
    piece(`bush ${seed}`, pieces.BUSH_BOX, (c) => pieces.paintFlowerBush(c, seed)),
  ),
  ...[6, 2].map((seed) => piece(`rock ${seed}`, pieces.ROCK_BOX, (c) => pieces.paintRock(c, seed))),
  ...[31, 38, 45].map((seed) =>
    piece(`cloud ${seed}`, pieces.CLOUD_BOX, (c) => pieces.paintCloud(c, seed), CLOUD_LIGHT),
  ),
  light("glow", () => makeGlowSprite(96, "rgba(255,210,120,0.9)", "rgba(255,140,60,0.35)")),
  light("sparkle", () => makeSparkleSprite(96)),
  { label: "vignette", w: 96, h: 96, bleed: true, draw: (ctx, w, h) => paintVignette(ctx, w, h, 0, h) },
];

export default sheet({
  title: "The main menu's island",
  // Cells are passed as functions, so a page's scenes are described only when it is asked for.
  pages: () => [
    { name: "kit", scale: 1.5, background: "#7fa6c0", cells: kit },
    { name: "small", cells: () => moments(320, 568) },
    { name: "phone", cells: () => moments(390, 844) },
    { name: "landscape", cells: () => moments(844, 390) },
    { name: "tablet", scale: 0.5, cells: () => [...moments(768, 1024), ...moments(1024, 768)] },
    { name: "desktop", scale: 0.75, cells: () => moments(1440, 900) },
  ],
});
