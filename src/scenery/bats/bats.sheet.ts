/*
 * Shows the wing positions of a bat, one cell for each entry of the angle table, whose index also
 * picks the frame to draw.
 */
import { sheet } from "../../core/sheet";
import { batFrames } from "./bats";
import { BAT_SPRITE_BOX, BAT_WING_ANGLES } from "./batTables";

const { w, h } = BAT_SPRITE_BOX;

export default sheet({
  title: "Bats",
  pages: () => [
    {
      name: "frames",
      scale: 5,
      background: "#5d6b58",
      cells: () =>
        BAT_WING_ANGLES.map((angle, frame) => ({
          label: `wings at ${angle}`,
          w,
          h,
          draw: (ctx) => ctx.drawImage(batFrames(3)![frame], 0, 0, w, h),
        })),
    },
  ],
});
