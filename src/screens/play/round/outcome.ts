/** The places of an ended round. Screens that have heard the same give the same places, whoever sits before them. */
import { isBoxRushMode } from "../../../core/worldFields";
import type { RoundPlace, RoundResult } from "../../../online/rooms/results";
import { type GameMode, isTeamMode, TEAMS, type TeamId, teamById } from "../../../online/rooms/teams";
import { teamStandings, territoryPercent } from "../../../sim/territory";
import type { MatchEntity, MatchState } from "../../../sim/types";
import { boxesText, rankEntities, rankTeams } from "../../hud/standings";

/** Who stood when last heard of, with the time of the loss. */
type Missing = ReadonlyMap<string, number>;

/** A place as the card shows it. */
interface RoundRow extends RoundPlace {
  /** Set for a team, whose name is then translated. */
  team?: TeamId;
  display?: string;
  isPlayer: boolean;
}

export interface RoundOutcome {
  /** The winner first; none when nobody has seen the end. */
  rows: RoundRow[];
  /** The player's row, from 1. */
  position: number;
  totalPlayers: number;
  /** Of the land, the player's or their team's. */
  percent: number;
  eliminated: boolean;
  /** The player's row is the first, and still stands. */
  won: boolean;
}

/** What the player gets from a result, which may be that of somebody who has seen more. */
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
  const seen = playersOf(match, boxRush).length;
  const index = rows.findIndex(({ isPlayer }) => isPlayer);
  // Whom its teller has not met comes after all others, also for a page that is loaded anew and sees fewer.
  const last = rows.length > 0 ? rows.length + 1 : seen;
  const position = index < 0 ? last : index + 1;
  return {
    rows,
    position,
    totalPlayers: Math.max(rows.length, position, seen),
    percent: boxRush ? 0 : (rows[index]?.percent ?? 0),
    eliminated: !boxRush && match.elimination.eliminated,
    won: index === 0 && !rows[0].eliminated,
  };
}

/** The result as this client has seen it. */
export function countPlaces(match: MatchState, mode: GameMode, missing: Missing): RoundPlace[] {
  const boxRush = isBoxRushMode(mode);
  const players = playersOf(match, boxRush);
  if (boxRush) return isTeamMode(mode) ? teamBoxes(match) : playerBoxes(players);

  const places = isTeamMode(mode) ? teamPlaces(match, players) : playerPlaces(match, players);
  const lostAt = ({ members }: Contender): number =>
    Math.max(...members.map(({ uid, alive }) => (alive ? Infinity : (missing.get(uid) ?? -Infinity))));
  // Where nobody is left, whoever was heard longest has outlived the others.
  places.sort((a, b) => Number(lostAt(a) < lostAt(b)) - Number(lostAt(a) > lostAt(b)));
  return places.map((contender, index) => {
    const { members, ...place } = contender;
    return { ...place, eliminated: lostAt(contender) < (index === 0 ? 0 : Infinity) };
  });
}

/** In a battle those who have left too. One who has come back may have a second entity, and counts once. */
function playersOf({ entities }: MatchState, boxRush: boolean): MatchEntity[] {
  if (boxRush) return entities.filter(({ departed }) => !departed);
  const byUid = new Map<string, MatchEntity>();
  for (const entity of entities)
    if (!entity.departed || !byUid.has(entity.uid)) byUid.set(entity.uid, entity);
  return [...byUid.values()];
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

const teamBoxes = (match: MatchState): RoundPlace[] =>
  rankTeams(match, true).map(({ team, members, value }) => ({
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
