/** What the outcomes of all rounds share. Clients that know the same facts compute the same places. */
import { placeIn, type RoundPlace, type RoundResult } from "../../../online/rooms/results";
import { type TeamId, teamById } from "../../../online/rooms/teams";
import type { MatchEntity, MatchState } from "../../../sim/types";
import type { TeamScore } from "../../hud/standings";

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

/** The player's outcome under a result of land, where this client knows of so many players. */
export function roundOutcome(
  { entities, elimination }: MatchState,
  inTeams: boolean,
  result: RoundResult | null,
  players: number,
): RoundOutcome {
  const [player] = entities;
  const ownId = inTeams && player.team ? player.team : player.uid;
  const known = new Map(entities.map(({ uid, name, base }) => [uid, { name, color: base }]));
  const rows = (result ?? []).map((place) => ({
    ...place,
    ...known.get(place.id),
    team: teamById(place.id)?.id,
    isPlayer: place.id === ownId,
  }));
  const position = placeIn(result, ownId);
  return {
    rows,
    position,
    totalPlayers: Math.max(rows.length, position, players),
    percent: rows[position - 1]?.percent ?? 0,
    eliminated: elimination.eliminated,
    won: position === 1 && !rows[0].eliminated,
  };
}

/** Also those who left. A player who came back may have two entities, and counts once. */
export function playersOf({ entities }: MatchState): MatchEntity[] {
  const byUid = new Map<string, MatchEntity>();
  for (const entity of entities)
    if (!entity.departed || !byUid.has(entity.uid)) byUid.set(entity.uid, entity);
  return [...byUid.values()];
}

export const playerPlace = (player: MatchEntity, percent: number): RoundPlace => ({
  id: player.uid,
  name: player.name,
  color: player.base,
  percent,
  kos: player.kos,
  eliminated: false,
});

export const teamPlace = ({ team, members, value }: TeamScore): RoundPlace => ({
  id: team.id,
  name: team.name,
  color: team.base,
  percent: value,
  kos: members.reduce((sum, { kos }) => sum + kos, 0),
  eliminated: false,
});
