/*
 * Times a full layout of the island scene plus its first frame, on three canvases reused between
 * runs, for a phone-sized and a desktop-sized window.
 */
import { type BenchRow, meanTime } from "../../core/bench";
import { createLobbyScene } from "./island";
import { makeCanvas } from "./kit";

const layoutRow = (w: number, h: number, limit: number): BenchRow => ({
  name: `island, one layout of ${w} x ${h} at ratio 2`,
  unit: "ms",
  limit,
  run() {
    const layers = [makeCanvas(1, 1), makeCanvas(1, 1), makeCanvas(1, 1)] as const;
    const scene = createLobbyScene(...layers);
    const time = meanTime(() => {
      const stage = { focusX: w / 2, focusY: 0.62 * h, stageW: 140 };
      // The layout is a generator: without Array.from running it to its end, nothing would be
      // painted.
      Array.from(scene.layout({ w, h, dpr: 2, portrait: h >= w, ...stage }));
      scene.frame(0);
      // Reading makes the browser draw at once.
      for (const layer of layers) layer.getContext("2d")!.getImageData(0, 0, 1, 1);
    }, 1500);
    scene.dispose();
    return time;
  },
});

export default [layoutRow(390, 844, 120), layoutRow(2560, 1440, 350)] satisfies BenchRow[];
