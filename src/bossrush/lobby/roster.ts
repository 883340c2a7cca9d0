import type { MonsterKind } from "../../sim/types";
import type { MonsterElement } from "../art/monsterLooks";

export interface Portrayed {
  kind: MonsterKind;
  element?: MonsterElement;
}

/** In the order of the brief; a room's card shows the one with the number of its stage. */
export const LOBBY_ROSTER: readonly Portrayed[] = [
  { kind: "splotch" },
  { kind: "ember", element: "fire" },
  { kind: "volt", element: "volt" },
  { kind: "tide", element: "wave" },
  { kind: "gale", element: "gust" },
  { kind: "hexer", element: "hex" },
  { kind: "brute" },
  { kind: "wraith" },
  { kind: "champion", element: "hex" },
  { kind: "boss", element: "hex" },
];
