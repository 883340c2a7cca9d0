/** Where the player is. An answer may lead on to another page, but come when the player has long gone elsewhere. */
import type { RouterHistory } from "@tanstack/react-router";

let address = "";
/** How many pages the player has gone to. */
let moves = 0;

/** Follows the address from now on. Returns its stop. */
export function followAddress(history: RouterHistory): () => void {
  let path = history.location.pathname;
  address = history.location.href;
  return history.subscribe(({ location }) => {
    if (location.pathname !== path) moves++;
    path = location.pathname;
    address = location.href;
  });
}

/**
 * Called before a page waits for something. The result tells, then and later, whether the player is still there:
 * whoever has gone is led nowhere. Somebody who went and came back has gone, too.
 */
export function stayHere(): () => boolean {
  const here = moves;
  return () => moves === here;
}

/**
 * Whether the address names this page, room or run. Between two pages the old one still runs while the next is fetched,
 * and the address is the next one's already. Players may type it in any case.
 */
export const isAt = (name: string): boolean => address.toLowerCase().includes(name.toLowerCase());
