/** Rows of a room as the server would give them, for tests and pictures. */
import type { Room, RoomPlayer } from "./api";

/**
 * The given columns are spread last, so they replace the defaults, and each call builds a new
 * object that a test may change freely.
 */
export const testRoom = (columns: Partial<Room> = {}): Room => ({
  id: "00000000-0000-4000-8000-000000000001",
  code: "QM-4821",
  host_id: "host",
  seed: 77,
  max_players: 16,
  is_public: true,
  world: "summer",
  npc_enabled: true,
  npc_count: 4,
  game_mode: "deathmatch",
  team_count: 2,
  auto_npc: false,
  status: "lobby",
  created_at: "2030-01-01T12:00:00Z",
  round_no: 1,
  match_id: null,
  match_started_at: null,
  ...columns,
});

/**
 * The seat belongs to the default room; for a room with another id, pass `room_id` too. Two seats
 * of one user share an id unless it is given.
 */
export const testSeat = (userId: string, columns: Partial<RoomPlayer> = {}): RoomPlayer => ({
  id: `seat of ${userId}`,
  room_id: testRoom().id,
  user_id: userId,
  username: userId,
  character_id: "sunny",
  color_id: "pink",
  is_ready: false,
  team: null,
  joined_at: "2030-01-01T12:00:00Z",
  seen_at: "2030-01-01T12:00:00Z",
  left_at: null,
  ...columns,
});
