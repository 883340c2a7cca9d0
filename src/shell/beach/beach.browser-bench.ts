/*
 * Times one whole frame of the moving beach: the layers are painted once beforehand, so only the
 * cost of `drawBeach` and its read-back counts.
 */
import { type BenchRow, meanTime } from "../../core/bench";
import { createBeach, drawBeach } from "./beach";

export default [
  {
    name: "beach backdrop, a frame of 1440 x 900 at ratio 2",
    limit: 40,
    run() {
      const canvas = document.createElement("canvas");
      canvas.width = 2880;
      canvas.height = 1800;
      const ctx = canvas.getContext("2d", { alpha: false, willReadFrequently: true })!;
      const beach = createBeach(1440, 900, 2);
      let t = 0;
      return meanTime(() => {
        // The clock moves on by a frame, so waves and clouds shift between rounds.
        drawBeach(ctx, beach, (t += 1 / 60));
        // Reading makes the browser draw at once.
        ctx.getImageData(0, 0, 1, 1);
      }, 1000);
    },
  },
] satisfies BenchRow[];
