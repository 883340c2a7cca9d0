/** The props of the cemetery and the dark castle. */
import { registerProps } from "../kit";
import { CASTLE_SET } from "./graveyardCastle";
import { CEMETERY_SET } from "./graveyardCemetery";

/**
 * `ghost` and `rubble` are drawn too but have no entry here, so their size is left to
 * `registerProps`.
 */
const GRAVE_SCALE = {
  ruinwall: 0.95,
  fogstone: 0.9,
  chapel: 0.95,
  cryptgate: 0.9,
  gravestone: 0.9,
  pumpkinpatch: 1.05,
  ironfence: 0.85,
  lanternpost: 0.9,
  crookedtree: 0.95,
  glowshroom: 1.05,
  castlegate: 0.95,
  castlewall: 0.9,
  brazier: 0.9,
  gargoyle: 0.9,
  bannerpole: 0.85,
  armorknight: 0.9,
  ravens: 1.2,
};

// This call runs as soon as the module is imported. The two sets are spread into one object, where
// a name used in both would take the castle's entry; at present they share none. Each drawn prop
// has a row in `shadow`. `rubble` gets 2 buckets, matching the two heaps that its painter chooses
// between by hue.
registerProps({
  scale: GRAVE_SCALE,
  art: { ...CEMETERY_SET.art, ...CASTLE_SET.art },
  live: { ...CEMETERY_SET.live, ...CASTLE_SET.live },
  tall: [
    "chapel",
    "cryptgate",
    "lanternpost",
    "crookedtree",
    "castlegate",
    "bannerpole",
    "armorknight",
    "gargoyle",
  ],
  shadow: {
    chapel: [40, 8, 5, 1.5],
    cryptgate: [28, 6, 4, 1.2],
    gravestone: [11, 3, 2, 1],
    pumpkinpatch: [18, 4, 2, 1],
    ghost: [9, 2.4, 0, 1],
    ironfence: [24, 3.4, 2, 1],
    lanternpost: [7, 2.4, 2, 1],
    crookedtree: [16, 4.4, 3, 1.2],
    glowshroom: [9, 2.6, 2, 1],
    ruinwall: [30, 5, 3, 1.2],
    fogstone: [10, 3, 2, 1],
    castlegate: [36, 8, 5, 1.5],
    castlewall: [32, 6, 4, 1.2],
    brazier: [10, 3, 2, 1],
    gargoyle: [13, 3.4, 3, 1],
    bannerpole: [8, 2.6, 2, 1],
    armorknight: [11, 3, 2, 1],
    ravens: [14, 3, 2, 1],
    rubble: [16, 3.6, 2, 1],
  },
  buckets: { rubble: 2 },
});
