/** The places of an ended round. Clients that know the same facts compute the same places. */
import { placeIn, type RoundPlace, type RoundResult } from "../../../online/rooms/results";
import {
  type GameMode,
  isBoxRushMode,
  isTeamMode,
  TEAMS,
  type TeamId,
  teamById,
} from "../../../online/rooms/teams";
import { teamStandings, territoryPercent } from "../../../sim/territory";
import type { MatchEntity, MatchState } from "../../../sim/types";
import { boxesText, rankEntities, rankTeams } from "../../hud/standings";

/** A device time for each player who has vanished or fallen, by uid. */
type Times = ReadonlyMap<string, number>;

/** A place as the card shows it. */
interface RoundRow extends RoundPlace {
  /** Set for a team, whose name is then translated. */
  team?: TeamId;
  /** The number of boxes, which the card shows instead of percent. */
  display?: string;
  isPlayer: boolean;
}

export interface RoundOutcome {
  /** The winner first; none when nobody has seen the end. */
  rows: RoundRow[];
  /** The player's row, from 1. */
  position: number;
  totalPlayers: number;
  /** Percent of the land, the player's or their team's. */
  percent: number;
  eliminated: boolean;
  /** The player's row is the first, and still stands. */
  won: boolean;
}

/** The player's outcome under a result, which another client may have reported. */
export function roundOutcome(match: MatchState, mode: GameMode, result: RoundResult | null): RoundOutcome {
  const boxRush = isBoxRushMode(mode);
  const [player] = match.entities;
  const ownId = isTeamMode(mode) && player.team ? player.team : player.uid;
  const known = new Map(match.entities.map(({ uid, name, base }) => [uid, { name, color: base }]));
  const rows = (result ?? []).map((place) => ({
    ...place,
    ...known.get(place.id),
    team: teamById(place.id)?.id,
    display: boxRush ? boxesText(place.percent) : undefined,
    isPlayer: place.id === ownId,
  }));
  const position = placeIn(result, ownId);
  return {
    rows,
    position,
    totalPlayers: Math.max(rows.length, position, playersOf(match, boxRush).length),
    percent: boxRush ? 0 : (rows[position - 1]?.percent ?? 0),
    eliminated: !boxRush && match.elimination.eliminated,
    won: position === 1 && !rows[0].eliminated,
  };
}

/**
 * This client's own result. `missing` holds the players who vanished while they were alive, `falls` those who
 * fell. In a box rush the missing count with the boxes that they had: leave them out where they have really gone.
 */
export function countPlaces(match: MatchState, mode: GameMode, missing: Times, falls: Times): RoundPlace[] {
  const boxRush = isBoxRushMode(mode);
  const players = playersOf(match, boxRush, missing);
  if (boxRush) return isTeamMode(mode) ? teamBoxes(match, players) : playerBoxes(players);

  const places = isTeamMode(mode) ? teamPlaces(match, players) : playerPlaces(match, players);
  const lastFall = Math.max(...falls.values());
  const latest = (times: Times, { members }: Contender): number =>
    Math.max(...members.map(({ uid }) => times.get(uid) ?? -Infinity));
  /** Infinite while a member lives, else when the last one vanished; -Infinity if somebody fell after that. */
  const outlivedAt = (contender: Contender): number => {
    if (contender.members.some(({ alive }) => alive)) return Infinity;
    const vanishedAt = latest(missing, contender);
    return vanishedAt > lastFall ? vanishedAt : -Infinity;
  };
  // If nobody is left alive, the player who vanished last has outlived the others, but only after the last fall.
  // Before that, whoever vanished has lost all land. Of players or teams with equal land, the one that fell later
  // ranks higher, and after them the one that vanished later.
  places.sort(
    (a, b) =>
      later(outlivedAt(a), outlivedAt(b)) ||
      b.percent - a.percent ||
      later(latest(falls, a), latest(falls, b)) ||
      later(latest(missing, a), latest(missing, b)),
  );
  return places.map((contender, index) => {
    const { members, ...place } = contender;
    // Whoever vanished counts as out, but in the first place as the winner.
    return { ...place, eliminated: outlivedAt(contender) < (index === 0 ? 0 : Infinity) };
  });
}

/** Orders the later time first. */
const later = (a: number, b: number): number => Number(a < b) - Number(a > b);

/** In a battle also those who left. A player who came back may have two entities, and counts once. */
function playersOf({ entities }: MatchState, boxRush: boolean, missing?: Times): MatchEntity[] {
  const byUid = new Map<string, MatchEntity>();
  for (const entity of entities)
    if (!entity.departed || !byUid.has(entity.uid)) byUid.set(entity.uid, entity);
  const players = [...byUid.values()];
  return boxRush ? players.filter(({ departed, uid }) => !departed || missing?.has(uid)) : players;
}

const placeOf = (entity: MatchEntity, percent: number): RoundPlace => ({
  id: entity.uid,
  name: entity.name,
  color: entity.base,
  percent,
  kos: entity.kos,
  eliminated: false,
});

const sumOfKos = (members: readonly MatchEntity[]): number => members.reduce((sum, { kos }) => sum + kos, 0);

// ---------------------------------------------------------------- box rush

const playerBoxes = (players: readonly MatchEntity[]): RoundPlace[] =>
  rankEntities(players, true).map((entity) => placeOf(entity, entity.boxes));

const teamBoxes = (match: MatchState, players: MatchEntity[]): RoundPlace[] =>
  rankTeams(match, true, players).map(({ team, members, value }) => ({
    id: team.id,
    name: team.name,
    color: team.base,
    percent: value,
    kos: sumOfKos(members),
    eliminated: false,
  }));

// ---------------------------------------------------------------- battle

/** A side of a battle. */
interface Contender extends RoundPlace {
  members: readonly MatchEntity[];
}

const playerPlaces = (match: MatchState, players: readonly MatchEntity[]): Contender[] =>
  rankEntities(players, false).map((entity) => ({
    ...placeOf(entity, territoryPercent(match, entity)),
    members: [entity],
  }));

/** The best first by land; equal ones in the order of `TEAMS`. */
function teamPlaces(match: MatchState, players: readonly MatchEntity[]): Contender[] {
  const land = teamStandings(match);
  return TEAMS.map(({ id, name, base }) => {
    const members = players.filter(({ team }) => team === id);
    const percent = land.find(({ team }) => team === id)?.percent ?? 0;
    return { id, name, color: base, percent, kos: sumOfKos(members), eliminated: false, members };
  })
    .filter(({ members }) => members.length > 0)
    .sort((a, b) => b.percent - a.percent);
}
