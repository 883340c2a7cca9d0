/*
 * Checks that a life begun in a crowded world starts on land that is still there seconds later.
 * Each case takes a lab world of two players, paints its land for the first player and the
 * computer players alike in both copies, and then runs three lives for each client. Once the
 * copies have settled, the connected land around each player's home is measured in each client's
 * copy.
 */
import { expect, test } from "vitest";
import { GRID } from "../../core/tuning";
import { entityByUid, START_MIN_CELLS } from "../../sim/entity";
import { setOwner } from "../../sim/territory";
import type { MatchEntity, MatchState } from "../../sim/types";
import { enterWorld, fillWorld, gridSizeOf, type WorldKind, type WorldLab } from "../lab/labWorld";
import { inLab, labSeeds } from "../lab/linkLab";
import { isNpc } from "../npcs";
import type { IoWorldSession } from "./session";

const seen = (game: MatchState, uid: string) => entityByUid(game, uid) as MatchEntity;

/** Size of an entity's connected land around its home, in one client's copy. */
function landAtHome(game: MatchState, uid: string): number {
  const { id, home } = seen(game, uid);
  const isOwn = (cell: number) => game.owner[cell] === id;
  // The loop below also visits cells that are added to the set while it runs, so it spreads until
  // no new neighbour is found. If the home cell belongs to somebody else, the set starts empty and
  // the size is 0.
  const found = new Set([home.y * GRID.w + home.x].filter(isOwn));
  for (const cell of found) {
    for (const next of [cell + 1, cell - 1, cell + GRID.w, cell - GRID.w]) if (isOwn(next)) found.add(next);
  }
  return found.size;
}

/** A world of two players: one holds so many columns of land, and the computer players hold the rest. */
const inFullWorld = (
  kind: WorldKind,
  seed: number,
  columns: number,
  run: (lab: WorldLab) => Promise<void>,
): Promise<void> =>
  inLab<IoWorldSession, void>(seed, gridSizeOf(kind), async (lab) => {
    const [{ uid }] = await fillWorld(lab, kind, 2);
    await lab.play(12);
    for (const { game } of lab.clients) {
      const army = game.entities.filter((entity) => isNpc(entity.uid) && entity.alive);
      // The copies are painted separately, so the holders need the same order in both.
      army.sort((a, b) => (a.uid < b.uid ? -1 : 1));
      game.world.land.forEach((land, cell) => {
        const x = cell % GRID.w;
        // Strips of seven columns take turns: with 3 computer players, x = 15 falls to the third
        // and x = 21 to the first again.
        const holder = x < columns ? seen(game, uid) : army[Math.floor(x / 7) % army.length];
        if (land === 1) setOwner(game, cell, holder.id);
      });
    }
    await lab.rest(4);
    await run(lab);
  });

const WORLDS = [
  { kind: "heroes", columns: 40 },
  { kind: "heroes", columns: 0 },
  { kind: "all or nothing", columns: 0 },
] as const;

test.each(labSeeds(1, 2).flatMap((seed) => WORLDS.map((world) => ({ ...world, seed }))))(
  "each life begins on land that stays, though computer players hold a $kind world but for $columns columns, seed $seed",
  ({ kind, columns, seed }) =>
    inFullWorld(kind, seed, columns, async (lab) => {
      for (let life = 0; life < 3; life++) {
        for (const { session } of lab.clients) {
          session.enterNewLife();
          if (columns > 0) expect(session.player.home.x).toBeLessThan(columns + 4);
          await lab.rest(1);
        }
        // The newcomer takes part in the second and third life too, and its copy is checked like
        // the others.
        if (life === 0) enterWorld(lab, kind);
        await lab.rest(2);
        const games = lab.clients.map(({ game }) => game);
        for (const { entities } of games) for (const entity of entities) entity.protect = 0;
        await lab.settle(5);
        for (const game of games) {
          for (const { uid } of lab.clients) {
            expect(landAtHome(game, uid), `${uid} on ${game.ioUid}`).toBeGreaterThanOrEqual(START_MIN_CELLS);
          }
        }
      }
    }),
);
