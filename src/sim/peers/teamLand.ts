/** The land of whole teams. Players who leave a team mode leave land that no client reports as its own. */
import type { ColorPair } from "../../core/color";
import { setOwner } from "../territory";
import type { MatchEntity, MatchState } from "../types";
import { eachRun } from "./codec";
import { formerMate } from "./remote";

export interface TeamLand {
  team: string;
  /** Runs of all land that its members own, departed ones included. */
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

/** Whether some client reports the entity's land as its own. */
const speaksForItself = ({ departed, alive, remote }: MatchEntity): boolean =>
  !departed && (alive || !remote);

/**
 * Gives each team the land that a peer lists for it, except cells of entities whose own clients report them.
 * Skips teams without colours. Returns true when departed entities own land here that the peer didn't list.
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
