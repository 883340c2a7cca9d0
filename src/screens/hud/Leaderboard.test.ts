/*
 * Checks which places `topStandings` picks, with the player always built as entity 0.
 */
import { expect, test } from "vitest";
import type { MatchEntity } from "../../sim/types";
import { topStandings } from "./Leaderboard";

const entity = (id: number, cells: number, alive = true) =>
  ({ id, cells, alive, isPlayer: id === 0 }) as MatchEntity;

test("the board shows the best five, or four and the player", () => {
  const rivals = [9, 8, 7, 6, 5, 4].map((cells, index) => entity(index + 1, cells));
  const places = (...entities: MatchEntity[]) => topStandings({ entities }).map(({ place }) => place);
  // The player's 3 cells come after six living rivals, hence place 7. The fallen one ranks eighth
  // despite 99 cells.
  expect(places(entity(0, 3), ...rivals, entity(7, 99, false))).toEqual([1, 2, 3, 4, 7]);
  expect(places(entity(0, 5.5), ...rivals)).toEqual([1, 2, 3, 4, 5]);
  expect(places(entity(0, 3), ...rivals.slice(0, 2))).toEqual([1, 2, 3]);
});
