/*
 * Shows the beach as still cells at several window sizes, each at a fixed second, so a cell shows
 * the same moment whenever it is drawn.
 */
import { sheet } from "../../core/sheet";
import { createBeach, drawBeach, paintFront } from "./beach";

const beach = (label: string, w: number, h: number, seconds: number) => ({
  label,
  w,
  h,
  bleed: true,
  draw(ctx: CanvasRenderingContext2D) {
    const beach = createBeach(w, h, 1);
    drawBeach(ctx, beach, seconds);
    // Last, because the ground and vignette lie over everything `drawBeach` leaves.
    paintFront(ctx, beach);
  },
});

export default sheet({
  title: "Beach backdrop",
  pages: () => [
    {
      name: "sizes",
      cells: () => [
        beach("desktop", 1440, 900, 12),
        beach("phone", 390, 844, 12),
        beach("small phone", 360, 640, 40),
        beach("phone held sideways", 640, 360, 12),
      ],
    },
  ],
});
