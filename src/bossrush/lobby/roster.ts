import type { MonsterKind } from "../../sim/types";
import { KIND_ELEMENTS, type MonsterElement, monsterElement } from "../art/monsterLooks";

export interface Portrayed {
  kind: MonsterKind;
  element?: MonsterElement;
}

/** In the order of the brief; a room's card shows the one with the number of its stage. */
export const LOBBY_ROSTER: readonly Portrayed[] = (Object.keys(KIND_ELEMENTS) as MonsterKind[]).map(
  // Champions and the boss as they look in the last stages.
  (kind) => ({ kind, element: monsterElement(kind, "hex") }),
);
