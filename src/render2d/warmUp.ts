import { warmCharacter } from "../art/characters/drawCharacter";
import { warmLook } from "../art/characters/warmLook";
import { dropUnseenLooks } from "../art/kit/bakeCache";
import { secondsSinceLoad } from "../core/clock";
import { viewScale } from "../core/tuning";
import { createContext } from "../scenery/baking";
import { warmProp } from "../scenery/drawProp";
import { warmShips } from "../scenery/ships/ships";
import type { MatchState, Point } from "../sim/types";
import { groundStyleFor } from "./ground/groundStyles";
import { creaturePainters } from "./things/creaturePainters";
import { warmEffectFonts } from "./things/effects";
import { drawPickup, dropPickupSprites, type ShownPickup } from "./things/pickups";
import type { Viewport } from "./types";

/** Milliseconds of a frame that may go into sprites of later frames. */
const WARM_MS = 4;

/** Seconds in which a pickup has shown all its sprites, and the shortest time for which it shows one. */
const PICKUP_CYCLE = 3;
const PICKUP_STEP = 0.019;
const PICKUPS: readonly ShownPickup[] = [
  { x: 0, y: 0, p: 0, kind: "COIN" },
  { x: 0, y: 0, p: 0, kind: "COIN", big: true },
  { x: 0, y: 0, p: 0, kind: "BOX" },
];

function* warmPickupsAndFonts({ world }: MatchState, pixelScale: number): Generator<void, void> {
  const ctx = createContext(1, 1);
  if (!ctx) return;
  warmEffectFonts(ctx);
  yield;
  const { accent, glow } = world.theme.palette;
  for (let clock = 0; clock < PICKUP_CYCLE; clock += PICKUP_STEP) {
    for (const pickup of PICKUPS) drawPickup(ctx, pickup, clock, accent, glow, pixelScale, false);
    yield;
  }
}

function* warmAll(state: MatchState, pixelScale: number): Generator<void, void> {
  const { world, entities } = state;
  const { ink } = groundStyleFor(world.theme);
  for (const entity of entities) while (!warmCharacter(entity, pixelScale)) yield;
  for (const item of world.deco) {
    warmProp(item, secondsSinceLoad(), world.id, ink, pixelScale);
    yield;
  }
  yield* warmShips(world, pixelScale, ink);
  yield* warmPickupsAndFonts(state, pixelScale);
  for (const entity of entities) while (!warmLook(entity, pixelScale)) yield;
}

/** Bakes at once the props within `reach` cells of a place, for a picture that has no cover to wait behind. */
export function warmPropsAround(
  { world }: MatchState,
  { w, h, dpr }: Viewport,
  at: Point,
  reach: number,
): void {
  const { ink } = groundStyleFor(world.theme);
  for (const item of world.deco) {
    if (Math.abs(item.x - at.x) > reach || Math.abs(item.y - at.y) > reach) continue;
    warmProp(item, secondsSinceLoad(), world.id, ink, dpr * viewScale(Math.min(w, h)));
  }
}

/** What is being baked, and for which scale of the view. */
let job: { state: MatchState; pixelScale: number; steps: Iterator<void, void>; done: boolean } | null = null;

/**
 * Bakes what a match is going to show before it comes into view. To be called after every frame: it takes a little
 * of the first ones, most of which a loading cover hides. True once everything is ready.
 */
export function warmMatch(state: MatchState, { w, h, dpr }: Viewport): boolean {
  const pixelScale = dpr * viewScale(Math.min(w, h));
  if (job?.state !== state || job.pixelScale !== pixelScale) {
    dropUnseenLooks();
    dropPickupSprites();
    job = { state, pixelScale, steps: warmAll(state, pixelScale), done: false };
  }
  // Never done: every stage brings new ones.
  if (state.creatures) creaturePainters.warmMonsters?.(state.creatures, pixelScale, state.creatureShot);
  const end = performance.now() + WARM_MS;
  while (!job.done && performance.now() < end) {
    try {
      job.done = job.steps.next().done === true;
    } catch {
      // Whoever draws the frame will report it.
      job.done = true;
    }
  }
  return job.done;
}
