/** The props of the amusement park. */
import { registerProps } from "../kit";
import { PARK_RIDES } from "./parkRides";
import { PARK_STALLS } from "./parkStalls";

/**
 * The keys are the same prop names as in `art`. Props with no entry, such as ferriswheel and
 * carousel, have their size set by their drawing code alone here.
 */
const PARK_SCALE = { circustent: 0.85, bumpercars: 0.9, popcornmachine: 0.6, clawmachine: 0.62 };

// The spreads merge both sets by name, so a name present in both would take its painter from
// `PARK_STALLS`. The three props under `buckets` are the ones whose painters choose between two
// colours by hue.
registerProps({
  scale: PARK_SCALE,
  art: { ...PARK_RIDES.art, ...PARK_STALLS.art },
  live: { ...PARK_RIDES.live, ...PARK_STALLS.live },
  tall: [
    "circustent",
    "clawmachine",
    "popcornmachine",
    "ferriswheel",
    "rollercoaster",
    "carousel",
    "gamebooth",
  ],
  shadow: {
    circustent: [43, 10, 5, 1.5],
    bumpercars: [49, 11, 4, 5],
    popcornmachine: [15, 4.5, 3, 1.2],
    clawmachine: [14, 4.5, 3, 1.2],
    ferriswheel: [32, 8, 4, 1.5],
    rollercoaster: [56, 9, 4, 1.5],
    carousel: [36, 9, 4, 1],
    balloonstand: [16, 5, 3, 1.2],
    parklight: [6, 2.4, 2, 1],
    gamebooth: [30, 8, 4, 1.5],
    bunting: [32, 3, 2, 1],
  },
  buckets: { circustent: 2, clawmachine: 2, gamebooth: 2 },
});
