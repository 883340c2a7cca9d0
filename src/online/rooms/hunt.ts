/** The boxes of a box rush: where they are placed, and who gets them. */
import { BOX_RUSH, GRID } from "../../core/tuning";
import { addBurst, addSplash } from "../../sim/effects";
import type { MatchEntity, MatchState, Pickup } from "../../sim/types";
import type { HuntClaim } from "./protocol";

const HUNT_COLOR = "#ffd84a";
const PLACE_TRIES = 200;
/** Cells kept free at the grid's edges, and around everybody alive. */
const MARGIN = 2;
const CLEARANCE = 6;

/** What a client needs to place boxes while that is its task. */
export interface HuntSupply {
  /** Uid of the client's player. It keeps the ids of boxes apart from those of other clients. */
  owner: string;
  /** Seconds since the last box. */
  waited: number;
  /** Number in the id of the latest box. */
  dropped: number;
}

/** Places a box when one is due, and returns it. */
export function topUpHunts(supply: HuntSupply, game: MatchState, dt: number): Pickup | null {
  supply.waited += dt;
  let lying = 0;
  for (const pickup of game.pickups) if (pickup.kind === "HUNT" && !pickup.taken) lying++;
  if (lying >= BOX_RUSH.activeBoxes || (lying > 0 && supply.waited < BOX_RUSH.spawnEvery)) return null;

  supply.waited = 0;
  for (let attempt = 0; attempt < PLACE_TRIES; attempt++) {
    const x = MARGIN + Math.floor(Math.random() * (GRID.w - 2 * MARGIN));
    const y = MARGIN + Math.floor(Math.random() * (GRID.h - 2 * MARGIN));
    const isNear = ({ alive, cx, cy }: MatchEntity) => alive && Math.hypot(cx - x, cy - y) < CLEARANCE;
    if (game.world.land[y * GRID.w + x] !== 1 || game.entities.some(isNear)) continue;
    const nid = `h:${supply.owner}:${++supply.dropped}`;
    const box: Pickup = { x: x + 0.5, y: y + 0.5, kind: "HUNT", taken: false, p: Math.random() * 6.28, nid };
    game.pickups.push(box);
    return box;
  }
  return null;
}

/** The earlier claim wins; of two at once the one with the smaller uid. Order of arrival doesn't matter. */
export function beats(claim: HuntClaim, known: HuntClaim | undefined): boolean {
  return !known || claim.at < known.at || (claim.at === known.at && claim.by < known.by);
}

export function awardBox(game: MatchState, entity: MatchEntity, { x, y }: Pickup): void {
  entity.boxes++;
  addBurst(game, x, y, HUNT_COLOR, 0.6, 0);
  if (!entity.isPlayer) return;
  game.boxesOpened++;
  addSplash(game, x, y, "+1", HUNT_COLOR, 1);
}

export function takeBoxBack(game: MatchState, entity: MatchEntity): void {
  entity.boxes = Math.max(0, entity.boxes - 1);
  if (entity.isPlayer) game.boxesOpened = Math.max(0, game.boxesOpened - 1);
}
