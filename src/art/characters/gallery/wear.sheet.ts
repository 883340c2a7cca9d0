/*
 * Shows hats, glasses and shirt prints close up, sorted into pages by the drawing function that
 * handles their shape, and then glasses and shirts as worn by a character. To sort them, family
 * calls the drawing functions on a scratch canvas and goes by the boolean they return. The first
 * family that accepts a shape keeps it, so the order of the family lists matters, and a last page
 * of each kind takes what is left. Cells are worked out only when a page asks for them.
 */
import { type SheetCell, type SheetPage, sheet } from "../../../core/sheet";
import { GLASSES } from "../../../data/catalogue/glasses";
import { HATS } from "../../../data/catalogue/hats";
import { SHIRTS } from "../../../data/catalogue/shirts";
import { drawClassicTee } from "../../cosmetics/classicTees";
import { drawCoolGlasses } from "../../cosmetics/coolGlasses";
import { drawCoolHat } from "../../cosmetics/coolHats";
import { drawCoolPrint } from "../../cosmetics/coolPrints";
import { drawLiveGlasses } from "../../cosmetics/liveGlasses";
import { drawLiveHat } from "../../cosmetics/liveHats";
import { drawLiveTee } from "../../cosmetics/liveTees";
import { drawNeoGlasses } from "../../cosmetics/neoGlasses";
import { drawNeoHat } from "../../cosmetics/neoHats";
import { drawNeoTee } from "../../cosmetics/neoTees";
import { drawPrintShirt } from "../../cosmetics/printShirts";
import { drawWorldGlasses } from "../../cosmetics/worldGlasses";
import { drawWorldHat } from "../../cosmetics/worldHats";
import { drawWorldPrint } from "../../cosmetics/worldPrints";
import type { Box, CharacterView, Painter } from "../../kit/artKit";
import { newCanvas } from "../../kit/bakeCache";
import { ANIMATED_GLASSES, ANIMATED_HATS, ANIMATED_SHIRTS } from "../../kit/wearKit";
import { drawCharacter } from "../drawCharacter";
import { drawGlasses, drawHat, drawShirtPrint } from "../wear/wornItems";
import { boxCell, GRASS, sheetEntity } from "./sheetKit";

/**
 * Stands in for the item's colour, or for the accent of a print, to show which parts follow it.
 */
const TINT = "#2fb8d6";
/**
 * Frame 0 is already in the still cells, so animated items add only the other eleven.
 */
const ALL_FRAMES = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11];

interface Item {
  shape: string;
  color: string;
  accent: string;
}

/**
 * True means that the family has the shape; family and familyPages sort by this result alone.
 */
type Draws = (ctx: CanvasRenderingContext2D, item: Item) => boolean;

/** The family that draws each shape, so that every page shows one family. */
function family(
  items: readonly { shape: string | null; color: string; accent: string }[],
  draws: Draws,
): Item[] {
  // The functions answer by painting, so they need a real context, but one pixel will do because
  // the picture is thrown away.
  const ctx = newCanvas(1, 1)!.getContext("2d")!;
  // The null test comes first, so draws is never called without a shape and the cast holds.
  return items.filter((item): item is Item => item.shape !== null && draws(ctx, item as Item));
}

const HAT_FAMILIES: [name: string, draws: Draws][] = [
  ["world", (ctx, { shape, color, accent }) => drawWorldHat(ctx, shape, color, accent)],
  ["cool", (ctx, { shape, color, accent }) => drawCoolHat(ctx, shape, color, accent)],
  ["neo", (ctx, { shape, color }) => drawNeoHat(ctx, shape, color)],
  ["live", (ctx, { shape, color, accent }) => drawLiveHat(ctx, shape, color, accent, 0)],
];

const GLASSES_FAMILIES: [name: string, draws: Draws][] = [
  ["world", (ctx, { shape, color, accent }) => drawWorldGlasses(ctx, shape, color, accent)],
  ["cool", (ctx, { shape, color, accent }) => drawCoolGlasses(ctx, shape, color, accent)],
  ["neo", (ctx, { shape, color, accent }) => drawNeoGlasses(ctx, shape, color, accent)],
  ["live", (ctx, { shape, color, accent }) => drawLiveGlasses(ctx, shape, color, accent, 0)],
];

const PRINT_FAMILIES: [name: string, draws: Draws][] = [
  ["classic", (ctx, { shape, color, accent }) => drawClassicTee(ctx, shape, color, accent, 0)],
  ["world", (ctx, { shape, accent }) => drawWorldPrint(ctx, shape, accent)],
  ["cool", (ctx, { shape, accent }) => drawCoolPrint(ctx, shape, accent)],
  ["base", (ctx, { shape, color, accent }) => drawPrintShirt(ctx, shape, color, accent)],
  ["neo", (ctx, { shape, color, accent }) => drawNeoTee(ctx, shape, color, accent)],
  ["live", (ctx, { shape, color, accent }) => drawLiveTee(ctx, shape, color, accent, 0)],
];

/** One page a family, and one for the shapes that no family draws. */
function familyPages(
  kind: string,
  items: Parameters<typeof family>[0],
  families: [string, Draws][],
  cells: (item: Item) => SheetCell[],
): SheetPage[] {
  // Grows while the pages are mapped, and holds every family by the time any cells function runs.
  const earlier: Draws[] = [];
  const pages = families.map(([name, draws]): SheetPage => {
    // A copy, because cells run later. Reading the shared list then would find this family in it
    // too, so each shape it accepts would count as taken and its page would be empty.
    const before = [...earlier];
    earlier.push(draws);
    return {
      name: `${kind}-${name}`,
      background: GRASS,
      // A shape that both "world" and "neo" accept shows only under "world", which comes first.
      cells: () =>
        family(items, (ctx, item) => !before.some((other) => other(ctx, item)) && draws(ctx, item)).flatMap(
          cells,
        ),
    };
  });
  return [
    ...pages,
    {
      name: `${kind}-built-in`,
      background: GRASS,
      // Here the full shared list is wanted: an item belongs on this page when every family has
      // turned it down.
      cells: () => family(items, (ctx, item) => !earlier.some((draws) => draws(ctx, item))).flatMap(cells),
    },
  ];
}

function hatCells({ shape, color, accent }: Item): SheetCell[] {
  // Only the tint, the frame and the view vary between cells; the accent stays the item's own.
  const cell = (label: string, tint: string, frame: number, view: CharacterView): SheetCell =>
    boxCell(`${shape} ${label}`, { x: -32, y: -38, w: 70, h: 62 }, 2.5, (ctx) => {
      // The head that hats are designed for.
      ctx.fillStyle = "#f7cfa6";
      ctx.beginPath();
      // The arc runs over the top from 153 to 387 degrees, and the fill closes it with a straight
      // line at about y = 16.6, so the chin is left off.
      ctx.ellipse(0, 10.5, 14.2, 13.5, 0, Math.PI * 0.85, Math.PI * 2.15);
      ctx.fill();
      drawHat(ctx, shape, tint, accent, frame, view);
    });
  return [
    cell("front", color, 0, "front"),
    cell("tint", TINT, 0, "front"),
    cell("side", color, 0, "side"),
    cell("back", color, 0, "back"),
    ...(ANIMATED_HATS.has(shape) ? ALL_FRAMES.slice(1) : []).map((frame) =>
      cell(`${frame}`, color, frame, "front"),
    ),
  ];
}

function glassesCells({ shape, color, accent }: Item): SheetCell[] {
  const cell = (label: string, tint: string, frame: number): SheetCell =>
    boxCell(`${shape} ${label}`, { x: -24, y: -18, w: 48, h: 34 }, 4, (ctx) => {
      // The head goes first, so that the glasses lie over it. Here it is a full ellipse, unlike
      // the one under the hats.
      ctx.fillStyle = "#f7cfa6";
      ctx.beginPath();
      ctx.ellipse(0, -2, 14.5, 13.5, 0, 0, Math.PI * 2);
      ctx.fill();
      drawGlasses(ctx, shape, tint, accent, frame);
    });
  return [
    cell("", color, 0),
    cell("tint", TINT, 0),
    ...(ANIMATED_GLASSES.has(shape) ? ALL_FRAMES.slice(1) : []).map((frame) =>
      cell(`${frame}`, color, frame),
    ),
  ];
}

/** As wide as the torso that most characters have, seen from the print slot. */
const CHEST: Box = { x: -14, y: -15, w: 28, h: 26 };

function printCells({ shape, color, accent }: Item): SheetCell[] {
  // The varying colour is the print's. The cloth keeps the item's colour in each cell, so the tint
  // cell replaces the accent and not the main colour as for hats.
  const cell = (label: string, print: string, frame: number, background: string | null = null): SheetCell => {
    const paint: Painter = (ctx) => {
      ctx.beginPath();
      ctx.roundRect(-11, -13, 22, 22, 4);
      ctx.fillStyle = color;
      ctx.fill();
      // Filling keeps the current path, so the same rounded box now holds the print within the
      // cloth.
      ctx.clip();
      drawShirtPrint(ctx, shape, color, print, frame, background);
    };
    return boxCell(`${shape} ${label}`, CHEST, 6, paint);
  };
  // The badge cell is the only one that passes a background; the others leave it null.
  return [
    cell("", accent, 0),
    cell("tint", TINT, 0),
    cell("badge", accent, 0, "#6c4dff"),
    ...(ANIMATED_SHIRTS.has(shape) ? ALL_FRAMES.slice(1) : []).map((frame) =>
      cell(`${frame}`, accent, frame),
    ),
  ];
}

/** Every item of a kind where it is worn. */
function wornPage(
  kind: "glasses" | "shirt",
  items: readonly { id: string; shape: string | null }[],
  box: Box,
): SheetPage {
  return {
    name: `worn-${kind}`,
    background: GRASS,
    // Items without a shape have nothing to show and are left out. The kind doubles as the name of
    // the entity's field, so one function serves both glasses and shirts.
    cells: () =>
      items
        .filter(({ shape }) => shape)
        .map(({ id }) => ({
          ...boxCell(id, box, 4, (ctx) =>
            drawCharacter(ctx, sheetEntity("kid", { [kind]: id }), { x: 0, y: 0 }, 1),
          ),
          bleed: true,
        })),
  };
}

export default sheet({
  title: "Hats, glasses and prints",
  pages: () => [
    ...familyPages("hats", HATS, HAT_FAMILIES, hatCells),
    ...familyPages("glasses", GLASSES, GLASSES_FAMILIES, glassesCells),
    ...familyPages("prints", SHIRTS, PRINT_FAMILIES, printCells),
    wornPage("glasses", GLASSES, { x: -22, y: -50, w: 44, h: 36 }),
    wornPage("shirt", SHIRTS, { x: -16, y: -20, w: 32, h: 28 }),
  ],
});
