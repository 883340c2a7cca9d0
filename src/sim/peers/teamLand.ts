/** What whole teams own. Who leaves a team mode leaves their land to the team, and nobody else would tell of it. */
import type { ColorPair } from "../../core/color";
import { setOwner } from "../territory";
import type { MatchEntity, MatchState } from "../types";
import { eachRun } from "./codec";
import { formerMate } from "./remote";

export interface TeamLand {
  team: string;
  /** Of all land that its members hold or have left behind. */
  runs: number[];
}

const teamOn = ({ entities, owner }: MatchState, cell: number): string | undefined =>
  owner[cell] < 0 ? undefined : entities[owner[cell]].team;

/** The land of every team, in one pass. */
export function encodeTeamLand(state: MatchState): TeamLand[] {
  const lands = new Map<string, number[]>();
  const end = state.owner.length;
  let start = 0;
  while (start < end) {
    const team = teamOn(state, start);
    let next = start + 1;
    while (next < end && teamOn(state, next) === team) next++;
    if (team !== undefined) {
      const runs = lands.get(team);
      if (runs) runs.push(start, next - start);
      else lands.set(team, [start, next - start]);
    }
    start = next;
  }
  return Array.from(lands, ([team, runs]) => ({ team, runs }));
}

/** Whoever is present tells of their own land. */
const speaksForItself = ({ departed, alive, remote }: MatchEntity): boolean =>
  !departed && (alive || !remote);

/**
 * Gives each team the land that a peer counts as its own and that nobody present holds. Teams without colours are
 * passed over. True when land is left here of which the peer knows nothing.
 */
export function applyTeamLand(
  state: MatchState,
  lands: readonly TeamLand[],
  colorsOf: (team: string) => ColorPair | null,
): boolean {
  const { entities, owner, world } = state;
  const known = new Uint8Array(owner.length);
  for (const { team, runs } of lands) {
    const colors = colorsOf(team);
    if (!colors) continue;
    let heir: MatchEntity | null = null;
    eachRun(runs, (start, end) => {
      known.fill(1, start, end);
      for (let cell = start; cell < end; cell++) {
        if (world.land[cell] === 0 || teamOn(state, cell) === team) continue;
        if (owner[cell] >= 0 && speaksForItself(entities[owner[cell]])) continue;
        heir ??= formerMate(state, team, colors);
        setOwner(state, cell, heir.id);
      }
    });
  }
  return owner.some((id, cell) => id >= 0 && known[cell] === 0 && entities[id].departed);
}
