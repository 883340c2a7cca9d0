/** Copies of a match, seen by uid: entity ids differ from client to client. */
import type { MatchEntity, MatchState } from "../../sim/types";

/** What `see` finds of each present entity. */
export function byUid<T>(game: MatchState, see: (entity: MatchEntity) => T | undefined): Record<string, T> {
  const seen = game.entities.filter((entity) => !entity.departed).map((entity) => [entity.uid, see(entity)]);
  return Object.fromEntries(seen.filter(([, value]) => value !== undefined));
}

/** For each uid, the players on whose clients it is played. */
export function drivers(games: readonly MatchState[]): Record<string, string[]> {
  const found: Record<string, string[]> = {};
  for (const game of games) {
    for (const uid of Object.keys(byUid(game, ({ remote }) => (remote ? undefined : true)))) {
      (found[uid] ??= []).push(game.ioUid);
    }
  }
  return found;
}

/** The cells on whose owner the copies disagree. Land of those who don't count is nobody's. */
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
