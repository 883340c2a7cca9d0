/*
 * Shows the props drawn by the fallback painter on two pages, once painted directly and once
 * through a baked sprite, so that the two can be compared. Both pages use the same list of types
 * and worlds and the same fixed item.
 */
import "./classicProps";
import { type SheetCell, sheet } from "../../core/sheet";
import { bakePropSprite, fallbackPropPainter } from "../propSprites";
import { CLASSIC_GROUPS } from "./classicThemed";

const EVERYWHERE = "palm tree bush rock flower umbrella ball hut boat sailboat shell".split(" ");

/**
 * Each group is shown in its first world, or in cosmic if it names none, with "anything" added as
 * a type for its other props.
 */
const PROPS = [
  ...EVERYWHERE.map((type) => [type, "summer"]),
  ...CLASSIC_GROUPS.flatMap(({ worlds = ["cosmic"], props }) =>
    [...Object.keys(props), "anything"].map((type) => [type, worlds[0]]),
  ),
];

function cell(type: string, worldId: string, isBaked: boolean): SheetCell {
  const item = { type, x: 0, y: 0, s: 1, p: 0, hue: 0.5 };
  return {
    label: type === "anything" ? `${worldId}: other` : type,
    w: 110,
    h: 90,
    bleed: type === "lighthouse",
    draw(ctx) {
      ctx.translate(55, 75);
      if (!isBaked) {
        fallbackPropPainter!(ctx, item, 10, worldId, null);
        return;
      }
      const sprite = bakePropSprite(
        (c, pass) => fallbackPropPainter!(c, item, 0, worldId, pass),
        2,
        "#1c2834a0",
      );
      if (!sprite) return;
      // The sprite's offsets count from the prop's own origin, which the translation above has
      // already set.
      const { canvas, sx, sy, sw, sh, ox, oy, w, h } = sprite;
      ctx.drawImage(canvas, sx, sy, sw, sh, ox, oy, w, h);
    },
  };
}

export default sheet({
  title: "Props without art of their own",
  pages: () =>
    ["live", "baked"].map((name) => ({
      name,
      background: "#8cc06e",
      scale: 1.5,
      cells: () => PROPS.map(([type, worldId]) => cell(type, worldId, name === "baked")),
    })),
});
