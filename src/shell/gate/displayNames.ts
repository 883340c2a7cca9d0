import { isKidAccount } from "../../data/names/kidNames";
import { childSafeName, setDisplayNameMapper } from "../../data/names/names";
import { accountStore } from "../../data/player/account";
import { isNotAdult, setKidAccountFlag, subscribeAgeGate } from "../family/ageGate";

function protect(): void {
  const kid = isKidAccount(accountStore.get().user);
  setDisplayNameMapper(isNotAdult() || kid ? childSafeName : null);
  setKidAccountFlag(kid);
}

/**
 * Keeps typed names of other players from children's eyes. It follows the stores and not a component: a match
 * opened by its address takes its names before the effects of the gate around it run.
 */
export function protectDisplayNames(): void {
  protect();
  subscribeAgeGate(protect);
  accountStore.subscribe(protect);
}
