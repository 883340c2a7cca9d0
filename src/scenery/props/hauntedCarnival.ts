/** The props of the haunted carnival. */
import { registerProps } from "../kit";
import { RIDES } from "./carnivalRides";
import { STALLS } from "./carnivalStalls";

// Stall entries are spread last and would replace a ride of the same id. The painters come from
// two other modules, while tall, shadow and buckets name the props by id here, so renaming a prop
// there means changing its id in these tables as well, or its settings no longer belong to it.
registerProps({
  art: { ...RIDES.art, ...STALLS.art },
  live: { ...RIDES.live, ...STALLS.live },
  tall: [
    "hauntedarch",
    "ghostcarousel",
    "funhouse",
    "hauntedwheel",
    "coasterruin",
    "prizebooth",
    "ticketstand",
  ],
  shadow: {
    hauntedarch: [40, 10, 6, 1.5],
    ticketstand: [24, 8.5, 5, 1.5],
    ghostcarousel: [34, 11, 6, 2],
    funhouse: [30, 10, 6, 2],
    hauntedwheel: [27, 9, 6, 2],
    coasterruin: [50, 11, 6, 2],
    prizebooth: [27, 9, 5, 1.5],
    servicetent: [24, 8, 5, 1.5],
    backstagecrates: [21, 7, 4, 1.5],
    carnivalpost: [8, 3.4, 4, 1.5],
    balloonbunch: [6, 2.6, 3, 1],
    tornpennant: [5, 2.2, 3, 1],
    carnivalpumpkin: [17, 6, 4, 1.5],
    smallgrave: [9, 3.6, 2, 1],
  },
  buckets: {
    ticketstand: 2,
    coasterruin: 2,
    prizebooth: 3,
    servicetent: 2,
    backstagecrates: 2,
    balloonbunch: 3,
    tornpennant: 3,
    carnivalpumpkin: 2,
    smallgrave: 3,
  },
});
