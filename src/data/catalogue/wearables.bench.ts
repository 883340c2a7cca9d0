/*
 * Measures how long parsing a mix of hat, shirt and glasses codes takes. The codes are built
 * beforehand, so the timed callback contains just the three parsers.
 */
import { type BenchRow, meanTime } from "../../core/bench";
import { GLASSES, parseGlassesCode } from "./glasses";
import { HATS, hatCode, parseHatCode } from "./hats";
import { parseShirtCode, SHIRTS } from "./shirts";
import { wearableCode } from "./wearables";

const CODES = 400;

export default [
  {
    name: "400 mixed look codes",
    limit: 0.5,
    run() {
      const hats: string[] = [];
      const shirts: string[] = [];
      const glasses: string[] = [];
      // Steps by 4 because each turn adds four codes: one hat, two shirts and one glasses. The 100
      // turns thus give 400.
      for (let i = 0; i < CODES; i += 4) {
        const tint = `#${(i * 4099).toString(16).padStart(6, "0")}`;
        hats.push(hatCode(HATS[i % HATS.length].id, tint));
        shirts.push(wearableCode(SHIRTS[i % SHIRTS.length].id, tint, tint, tint));
        shirts.push(wearableCode(SHIRTS[(i + 7) % SHIRTS.length].id, tint));
        glasses.push(wearableCode(GLASSES[i % GLASSES.length].id, tint));
      }
      return meanTime(() => {
        hats.forEach(parseHatCode);
        shirts.forEach(parseShirtCode);
        glasses.forEach(parseGlassesCode);
      });
    },
  },
] satisfies BenchRow[];
