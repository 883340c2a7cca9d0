/*
 * Checks that changing worlds quickly leaves no sound source running. It wraps the `start` methods
 * so that a node is counted from its start to its "ended" event, switches worlds, stops the music
 * and returns how many remain.
 */
import type { BenchRow } from "../../core/bench";
import { WORLD_THEMES } from "../../sim/world/themes";
import { stopWorldMusic } from "./musicState";
import { startWorldMusic } from "./worldMusic";

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

export default [
  {
    name: "sound sources left after 50 changes of world",
    unit: "sources",
    limit: 0,
    async run() {
      const alive = new Set<AudioNode>();
      // Each kind of source has a method of its own.
      const kinds: AudioScheduledSourceNode[] = [
        AudioScheduledSourceNode.prototype,
        AudioBufferSourceNode.prototype,
      ];
      const starts = kinds.map(({ start }) => start);
      for (const [i, kind] of kinds.entries()) {
        kind.start = function (...when) {
          alive.add(this);
          this.addEventListener("ended", () => alive.delete(this));
          // The saved method still does the real start, on the same node.
          starts[i].apply(this, when);
        };
      }
      const worlds = Object.keys(WORLD_THEMES);
      for (let i = 0; i < 50; i++) {
        startWorldMusic(worlds[i % worlds.length]);
        // Shorter than a fade-out, so retired worlds overlap with new ones.
        await pause(40);
      }
      stopWorldMusic();
      // The longest notes and fades end.
      await pause(4000);
      // The prototypes are shared by the whole page, so the wrappers must come off again.
      for (const [i, kind] of kinds.entries()) kind.start = starts[i];
      return alive.size;
    },
  },
] satisfies BenchRow[];
