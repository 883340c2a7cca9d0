/** Compares the clients' copies of a match by uid, because entity ids differ between clients. */
import type { MatchEntity, MatchState } from "../../sim/types";

/** Results of `see` for all present entities, by uid. */
export function byUid<T>(game: MatchState, see: (entity: MatchEntity) => T | undefined): Record<string, T> {
  const seen = game.entities.filter((entity) => !entity.departed).map((entity) => [entity.uid, see(entity)]);
  return Object.fromEntries(seen.filter(([, value]) => value !== undefined));
}

/** For each uid, the players whose clients control that entity. */
export function drivers(games: readonly MatchState[]): Record<string, string[]> {
  const found: Record<string, string[]> = {};
  for (const game of games) {
    for (const uid of Object.keys(byUid(game, ({ remote }) => (remote ? undefined : true)))) {
      (found[uid] ??= []).push(game.ioUid);
    }
  }
  return found;
}

/** Cells whose owner differs between the copies. Land of entities that `counts` rejects counts as free. */
export function disputedCells(
  games: readonly MatchState[],
  counts = (_owner: MatchEntity) => true,
): number[] {
  const ownerOf = ({ entities, owner }: MatchState, cell: number): string => {
    const entity = entities[owner[cell]];
    return entity && counts(entity) ? entity.uid : "";
  };
  const [first, ...others] = games;
  return [...first.owner.keys()].filter((cell) =>
    others.some((game) => ownerOf(game, cell) !== ownerOf(first, cell)),
  );
}
