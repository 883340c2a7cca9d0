/** The props of the desert temples. */
import { registerProps } from "../kit";
import { EGYPT_DESERT } from "./egyptDesert";
import { EGYPT_TEMPLES } from "./egyptTemples";

// Merges the art of temples and desert into one table and registers it on loading; the moving
// overlays come from the temples alone. The tables join by prop name, and a bucket count must
// match the looks its painter derives from hue, such as 3 for markettent.
registerProps({
  art: { ...EGYPT_TEMPLES.art, ...EGYPT_DESERT.art },
  live: EGYPT_TEMPLES.live,
  tall: ["greatpyramid", "pharaohtemple", "tombgate", "obelisk", "markettent"],
  shadow: {
    greatpyramid: [46, 11, 7, 1.5],
    pharaohtemple: [50, 12, 7, 2],
    tombgate: [34, 10, 6, 1.5],
    obelisk: [12, 4.6, 5, 1.5],
    anubisstatue: [16, 5.4, 5, 1.5],
    fallencolumn: [34, 8, 5, 1.5],
    brokenwall: [30, 8, 5, 1.5],
    oasispool: [36, 12, 5, 1],
    markettent: [26, 8, 5, 1.5],
    potterystack: [20, 6, 4, 1.5],
    scarabidol: [13, 4.6, 4, 1.5],
    sanddune: [24, 4, 3, 1],
    desertrock: [17, 6, 4, 1.5],
  },
  buckets: {
    greatpyramid: 2,
    anubisstatue: 2,
    fallencolumn: 2,
    brokenwall: 3,
    markettent: 3,
    potterystack: 2,
    sanddune: 2,
    desertrock: 2,
  },
});
