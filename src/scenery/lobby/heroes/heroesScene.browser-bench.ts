/*
 * Measures how long the script of one frame of the lobby takes, in a phone's and a desktop's
 * window. Each row lays out a scene once, draws it in 60 successive animation frames and returns
 * the mean in milliseconds.
 */
import type { BenchRow } from "../../../core/bench";
import { makeCanvas } from "../kit";
import { createHeroesLobbyScene } from "./scene";

const FRAMES = 60;

const frameRow = (w: number, h: number): BenchRow => ({
  name: `heroes' lobby, script of a frame of ${w} x ${h} at ratio 2`,
  unit: "ms",
  limit: 4,
  async run() {
    const scene = createHeroesLobbyScene(makeCanvas(1, 1), makeCanvas(1, 1));
    scene.layout({ w, h, dpr: 2 });
    let spent = 0;
    for (let n = 0; n < FRAMES; n++) {
      // The wait for the browser's next frame lies outside the measured span, as does the layout
      // above. The timestamp is in milliseconds, the scene wants seconds.
      const time = await new Promise(requestAnimationFrame);
      const start = performance.now();
      scene.frame(time / 1000);
      spent += performance.now() - start;
    }
    scene.dispose();
    return spent / FRAMES;
  },
});

export default [frameRow(390, 844), frameRow(1440, 900)] satisfies BenchRow[];
