/** Who is ahead. Everybody is entity 0 on their own screen, so ties go by what all screens share. */
import { TEAMS, type Team } from "../../online/rooms/teams";
import { teamStandings } from "../../sim/territory";
import type { MatchEntity, MatchState } from "../../sim/types";

/** By code units: the order must not depend on a device's language. */
const byUid = (a: MatchEntity, b: MatchEntity): number => Number(a.uid > b.uid) - Number(a.uid < b.uid);

/** The best first: by boxes, or the living before the fallen and then by land. */
export function rankEntities(entities: readonly MatchEntity[], byBoxes: boolean): MatchEntity[] {
  return [...entities].sort(
    (a, b) =>
      (byBoxes ? b.boxes - a.boxes : Number(b.alive) - Number(a.alive) || b.cells - a.cells) || byUid(a, b),
  );
}

export interface TeamScore {
  team: Team;
  members: MatchEntity[];
  /** Boxes, or percent of the land. */
  value: number;
}

/**
 * The teams that have a member, the best first; equal ones in the order of `TEAMS`. Members are those who are still in
 * the match, fallen or not, unless `players` names others.
 */
export function rankTeams(
  match: MatchState,
  byBoxes: boolean,
  players = match.entities.filter(({ departed }) => !departed),
): TeamScore[] {
  const land = byBoxes ? [] : teamStandings(match);
  return TEAMS.map((team) => {
    const members = players.filter((player) => player.team === team.id);
    const value = byBoxes
      ? members.reduce((sum, { boxes }) => sum + boxes, 0)
      : (land.find((standing) => standing.team === team.id)?.percent ?? 0);
    return { team, members, value };
  })
    .filter(({ members }) => members.length > 0)
    .sort((a, b) => b.value - a.value);
}

export const boxesText = (boxes: number): string => `📦 ${boxes}`;
