import type { MonsterKind } from "../../sim/types";
import type { MonsterElement } from "../art/monsterLooks";

export interface Portrayed {
  kind: MonsterKind;
  element?: MonsterElement;
}

const ELEMENTS: Record<MonsterKind, MonsterElement> = {
  splotch: "plain",
  ember: "fire",
  volt: "volt",
  tide: "wave",
  gale: "gust",
  hexer: "hex",
  brute: "plain",
  wraith: "plain",
  champion: "hex",
  boss: "hex",
};

/** In the order of the brief; a room's card shows the one with the number of its stage. */
export const LOBBY_ROSTER: readonly Portrayed[] = Object.entries(ELEMENTS).map(([kind, element]) => ({
  kind: kind as MonsterKind,
  element,
}));
