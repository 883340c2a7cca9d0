/** The places of an ended round. Screens that have heard the same give the same places, whoever sits before them. */
import { isBoxRushMode } from "../../../core/worldFields";
import { type GameMode, isTeamMode, type TeamId } from "../../../online/rooms/teams";
import { teamPercent, territoryPercent } from "../../../sim/territory";
import type { MatchEntity, MatchState } from "../../../sim/types";
import { boxesText, rankEntities, rankTeams } from "../../hud/standings";

/** A player, or a team. */
interface RoundRow {
  id: string;
  name: string;
  /** Set for a team, whose name is then translated. */
  team?: TeamId;
  color: string;
  /** Of the land; in a box rush the boxes, which `display` shows. */
  percent: number;
  display?: string;
  kos: number;
  eliminated: boolean;
  isPlayer: boolean;
}

export interface RoundOutcome {
  /** The winner first. */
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

export function roundOutcome(match: MatchState, mode: GameMode): RoundOutcome {
  const boxRush = isBoxRushMode(mode);
  const field = boxRush ? match.entities.filter(({ departed }) => !departed) : everybody(match);
  const rows = isTeamMode(mode) ? teamRows(match, boxRush) : playerRows(match, field, boxRush);
  return {
    rows: boxRush ? rows.map((row) => ({ ...row, display: boxesText(row.percent) })) : rows,
    position: Math.max(1, rows.findIndex(({ isPlayer }) => isPlayer) + 1),
    totalPlayers: field.length,
    percent: boxRush ? 0 : teamPercent(match, match.entities[0]),
    eliminated: !boxRush && match.elimination.eliminated,
    won: rows[0].isPlayer && !rows[0].eliminated,
  };
}

/** Those who have left too. One who has come back may have a second entity, and counts once. */
function everybody({ entities }: MatchState): MatchEntity[] {
  const byUid = new Map<string, MatchEntity>();
  for (const entity of entities)
    if (!entity.departed || !byUid.has(entity.uid)) byUid.set(entity.uid, entity);
  return [...byUid.values()];
}

function playerRows(match: MatchState, field: MatchEntity[], boxRush: boolean): RoundRow[] {
  return rankEntities(field, boxRush).map((entity) => ({
    id: entity.uid,
    name: entity.name,
    color: entity.base,
    percent: boxRush ? entity.boxes : territoryPercent(match, entity),
    kos: entity.kos,
    eliminated: !boxRush && !entity.alive,
    isPlayer: entity.isPlayer,
  }));
}

/** As with players, the team that stands is ahead of one that fell with more land. */
function teamRows(match: MatchState, boxRush: boolean): RoundRow[] {
  return rankTeams(match, boxRush)
    .map(({ team, members, value }) => ({
      id: team.id,
      name: team.name,
      team: team.id,
      color: team.base,
      percent: value,
      kos: members.reduce((sum, { kos }) => sum + kos, 0),
      eliminated: !boxRush && !members.some(({ alive }) => alive),
      isPlayer: members.includes(match.entities[0]),
    }))
    .sort((a, b) => Number(a.eliminated) - Number(b.eliminated));
}
