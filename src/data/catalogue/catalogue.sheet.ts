/*
 * Lays the shop's items out as small drawn cards, one page a category, so that their colours can
 * be judged by eye. Each page maps its list of items to cells when it is asked for them. The card
 * function supplies label, size and rarity bar, while a Painter built by land, hat, shirt or
 * glasses holds the item's colours and draws the rest. The painters use fixed coordinates for a
 * card of 106 by 76, so that size and their numbers have to change together.
 */
import { colorPair, darken, lighten } from "../../core/color";
import { type SheetCell, sheet } from "../../core/sheet";
import { RARITY_COLORS } from "../../core/tuning";
import type { ItemRarity } from "../types";
import { CHARACTERS } from "./characters";
import { COLORS } from "./colorCatalogue";
import { GLASSES } from "./glasses";
import { HATS } from "./hats";
import { itemCurrency, type ShopCategory } from "./items";
import { SHIRTS } from "./shirts";

type Painter = (ctx: CanvasRenderingContext2D) => void;

/** What every card shows of its item: the rarity's bar, and around it whatever the kind is painted with. */
function card(
  category: ShopCategory,
  item: { id: string; name: string; price: number; rarity: ItemRarity },
  colors: string,
  paint: Painter,
): SheetCell {
  // A free item names no currency, so its label shows just the 0.
  const currency = item.price > 0 ? itemCurrency(category, item.id) : "";
  return {
    label: `${item.name} · ${item.price} ${currency} ${colors}`,
    w: 106,
    h: 76,
    bleed: true,
    draw(ctx, w, h) {
      // The picture comes first because land and glasses cover the full height; painted later,
      // they would hide the bar.
      paint(ctx);
      ctx.fillStyle = RARITY_COLORS[item.rarity];
      ctx.fillRect(0, h - 5, w, 5);
    },
  };
}

/** The colours on the grass and the water that they have to stand out from. */
function land(base: string, light: string): Painter {
  return (ctx) => {
    ctx.fillStyle = "#72d956";
    ctx.fillRect(0, 0, 53, 76);
    ctx.fillStyle = "#2bc9df";
    ctx.fillRect(53, 0, 53, 76);
    ctx.fillStyle = base;
    ctx.fillRect(10, 10, 86, 50);
    ctx.fillStyle = light;
    ctx.fillRect(10, 10, 86, 14);
  };
}

function fill(ctx: CanvasRenderingContext2D, color: string, path: () => void): void {
  // Without a new path the shapes of earlier calls would be filled again in this colour.
  ctx.beginPath();
  path();
  ctx.fillStyle = color;
  ctx.fill();
}

function hat(color: string, accent: string): Painter {
  return (ctx) => {
    // An end angle of 7 is more than a full turn of about 6.28, so the ellipse closes.
    fill(ctx, darken(color, 0.2), () => ctx.ellipse(53, 54, 44, 9, 0, 0, 7));
    // Clockwise from PI to 0 runs over the top, which leaves the upper half: a dome from y 12 to
    // 50.
    fill(ctx, color, () => ctx.ellipse(53, 50, 28, 38, 0, Math.PI, 0));
    fill(ctx, accent, () => ctx.rect(25, 40, 56, 11));
  };
}

function shirt(color: string, accent: string): Painter {
  return (ctx) => {
    // Body and sleeves share one path, so they fill as one silhouette where they overlap.
    fill(ctx, color, () => {
      ctx.roundRect(28, 6, 50, 62, 8);
      ctx.roundRect(10, 8, 86, 20, 8);
    });
    fill(ctx, darken(accent, 0.3), () => ctx.arc(53, 38, 16, 0, 7));
    fill(ctx, accent, () => ctx.arc(53, 38, 13, 0, 7));
    fill(ctx, lighten(accent, 0.55), () => ctx.arc(49, 33, 5, 0, 7));
  };
}

function glasses(color: string, accent: string): Painter {
  return (ctx) => {
    fill(ctx, "#f3c9a0", () => ctx.rect(0, 0, 106, 76));
    fill(ctx, color, () => {
      ctx.roundRect(8, 18, 42, 34, 12);
      ctx.roundRect(56, 18, 42, 34, 12);
      ctx.rect(46, 28, 14, 6);
    });
    fill(ctx, accent, () => {
      ctx.roundRect(14, 24, 30, 22, 8);
      ctx.roundRect(62, 24, 30, 22, 8);
    });
  };
}

export default sheet({
  title: "Catalogue",
  pages: () => [
    {
      name: "characters",
      cells: () =>
        CHARACTERS.map((character) => {
          const { base, light } = colorPair(character.accent);
          return card("characters", character, base, land(base, light));
        }),
    },
    {
      name: "colors",
      cells: () => COLORS.map((color) => card("colors", color, color.base, land(color.base, color.light))),
    },
    ...(
      [
        ["hats", HATS, hat],
        ["shirts", SHIRTS, shirt],
        ["glasses", GLASSES, glasses],
      ] as const
    ).map(([name, items, painter]) => ({
      name,
      cells: () =>
        items.map((item) =>
          card(name, item, `${item.color} ${item.accent}`, painter(item.color, item.accent)),
        ),
    })),
  ],
});
