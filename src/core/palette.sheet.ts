/*
 * Lays out a contact sheet with two pages of colour swatches, one for the generated shades and one
 * for the opponents' colours.
 */
import { GENERATED_COLORS, OPPONENT_COLORS } from "./color";
import { type SheetCell, sheet } from "./sheet";

function swatch(label: string, base: string, light = base): SheetCell {
  return {
    label,
    w: 104,
    h: 48,
    bleed: true,
    draw(ctx, w, h) {
      ctx.fillStyle = base;
      ctx.fillRect(0, 0, w, h);
      // Painted over the base, so the order matters. An opponent's colour passes no `light`, and
      // its band vanishes into the base.
      ctx.fillStyle = light;
      ctx.fillRect(0, 0, w, h / 3);
    },
  };
}

export default sheet({
  title: "Colour palette, the lighter shade on top",
  pages: () => [
    {
      name: "shades",
      cells: () => GENERATED_COLORS.map(({ name, base, light }) => swatch(name, base, light)),
    },
    { name: "opponents", cells: () => OPPONENT_COLORS.map((hex) => swatch(hex, hex)) },
  ],
});
