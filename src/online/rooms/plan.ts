/** Map, seeds, seats and teams of a round. All clients of a room derive the same ones from its rows. */
import { requireUserId, serverFn } from "../../core/rpc";
import { CAMPAIGN_WORLDS } from "../../data/campaign/campaignTable";
import type { PlaySearch } from "../../shell/routeSearch";
import { getRoomById, listPlayers, ROOM_SEATS, type Room, type RoomPlayer } from "./api";
import {
  assignNpcTeams,
  autoFillNpcTeams,
  type GameMode,
  gameModeOf,
  isTeamMode,
  resolveTeam,
  type TeamCount,
  type TeamId,
  type TeamSizes,
  teamCountOf,
} from "./teams";

interface OnlineMap {
  worldId: string;
  icon: string;
  /** Seed of the world's first level, for an address without a seed. */
  seed: number;
}

export const ONLINE_MAPS: readonly OnlineMap[] = CAMPAIGN_WORLDS.map(({ id, icon, levels }) => ({
  worldId: id,
  icon,
  seed: levels[0].seed,
}));

/** An unknown world is shown and played as the first. */
export function onlineMapById(worldId: string | null | undefined): OnlineMap {
  return ONLINE_MAPS.find((map) => map.worldId === worldId) ?? ONLINE_MAPS[0];
}

export const NPC_COUNT_CHOICES: readonly number[] = [2, 3, 4, 5, 6];

/**
 * The seeds of a round's world and of its spawn layout. The factors only scatter them, but clients with another
 * version of the game must get the same.
 */
export function roundSeeds(roomSeed: number, round: number): { seed: number; spawnSeed: number } {
  return {
    seed: ((roomSeed + round * 1013) >>> 0) % 100_000,
    spawnSeed: (roomSeed * 7919 + round * 104_729) >>> 0,
  };
}

/** The number of computer players that the host has set. */
export function npcSettingOf(room: Room): number {
  return room.npc_enabled ? room.npc_count : 0;
}

/** The address of the play page for the room's current round. */
export function roundSearch(room: Room, isHost: boolean): PlaySearch {
  return {
    ...roundSeeds(room.seed, room.round_no),
    room: room.code,
    roomId: room.id,
    matchId: room.match_id ?? undefined,
    host: isHost ? 1 : 0,
    world: room.world,
    round: room.round_no,
    npcs: npcSettingOf(room),
  };
}

/** Who would play if the round began now. */
interface LineUp {
  /** The host's number of computer players, as far as spawn points are left for them. */
  npcsAsked: number;
  /** Computer players that take part. */
  npcs: number;
  /** The team of each seat and of each computer player; both empty outside team modes. */
  teams: TeamId[];
  npcTeams: TeamId[];
}

/** `players` in seat order. The lobby shows this, and the round plays it. */
export function lineUp(room: Room, players: readonly RoomPlayer[]): LineUp {
  const npcsAsked = Math.max(0, Math.min(npcSettingOf(room), ROOM_SEATS - players.length));
  if (!isTeamMode(room.game_mode)) return { npcsAsked, npcs: npcsAsked, teams: [], npcTeams: [] };

  const teams = players.map(({ team }, seat) => resolveTeam(team, room.team_count, seat));
  const sizes: TeamSizes = {};
  for (const team of teams) sizes[team] = (sizes[team] ?? 0) + 1;
  const npcTeams = (room.auto_npc ? autoFillNpcTeams : assignNpcTeams)(sizes, npcsAsked, room.team_count);
  return { npcsAsked, npcs: npcTeams.length, teams, npcTeams };
}

/** The seating of one round, as one player sees it. */
export interface MatchPlan extends Omit<LineUp, "npcsAsked"> {
  gameMode: GameMode;
  teamCount: TeamCount;
  /** Null outside team modes. */
  myTeam: TeamId | null;
  /** The player's seat. */
  slot: number;
  /** Seated players. */
  humans: number;
  /** Places of the spawn layout. */
  slots: number;
  spawnSeed: number;
  /** Milliseconds on the server's clock. Null before the first round, as `matchId`. */
  roundStartAt: number | null;
  matchId: string | null;
  isHost: boolean;
}

/** Null for a player without a seat: an address alone lets nobody play. */
export function planRound(room: Room, players: readonly RoomPlayer[], userId: string): MatchPlan | null {
  const slot = players.findIndex(({ user_id, left_at }) => user_id === userId && !left_at);
  if (slot < 0) return null;
  const { npcs, teams, npcTeams } = lineUp(room, players);
  const humans = players.length;
  return {
    gameMode: gameModeOf(room.game_mode),
    teamCount: teamCountOf(room.team_count),
    myTeam: teams[slot] ?? null,
    teams,
    npcTeams,
    slot,
    humans,
    npcs,
    slots: humans + npcs,
    spawnSeed: roundSeeds(room.seed, room.round_no).spawnSeed,
    roundStartAt: room.match_started_at ? Date.parse(room.match_started_at) : null,
    matchId: room.match_id,
    isHost: room.host_id === userId,
  };
}

/** The plan of the room's current round. Null when the player has no seat in it, or the room is gone. */
export const loadMatchPlan = serverFn(
  async ({ data }: { data: { roomId: string } }): Promise<MatchPlan | null> => {
    const userId = await requireUserId();
    const [room, players] = await Promise.all([getRoomById(data.roomId), listPlayers(data.roomId)]);
    return room && planRound(room, players, userId);
  },
);
