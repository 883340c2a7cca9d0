/**
 * The tables `rooms` and `room_players`. A read that fails throws, so that null and the empty list always mean
 * "not there": a hiccup of the line must not pass for a closed room or a lost seat.
 */
import { backend } from "../../core/backend";
import { callRpc, dataOf } from "../../core/rpc";
import type { GameMode, TeamId } from "./teams";

export interface Room {
  id: string;
  /** "QM-" and four digits: what players type and share. */
  code: string;
  host_id: string;
  /** The base of every round's seeds. */
  seed: number;
  max_players: number;
  is_public: boolean;
  world: string;
  npc_enabled: boolean;
  npc_count: number;
  game_mode: string;
  team_count: number;
  /** Computer players only even out the teams. */
  auto_npc: boolean;
  status: "lobby" | "playing";
  created_at: string;
  round_no: number;
  /** New for every round; null before the first. */
  match_id: string | null;
  /** On the server's clock. */
  match_started_at: string | null;
}

export interface RoomPlayer {
  id: string;
  room_id: string;
  user_id: string;
  username: string;
  character_id: string;
  /** A colour look code. */
  color_id: string;
  is_ready: boolean;
  /** Null until the player picks one. */
  team: string | null;
  joined_at: string;
}

export type RoomLook = Pick<RoomPlayer, "username" | "character_id" | "color_id">;

/** What a host decides; what is left out stays as it is. */
export interface RoomSettings {
  world?: string;
  npcEnabled?: boolean;
  npcCount?: number;
  gameMode?: GameMode;
  teamCount?: number;
  autoNpc?: boolean;
}

/** Seats of a room, and spawn points of a map. */
export const ROOM_SEATS = 16;
export const ROOM_CODE_PREFIX = "QM-";

/** Codes are drawn blindly; one may be taken. */
const CREATE_ATTEMPTS = 5;
const QUICK_MATCH_ROOMS = 20;

const rooms = () => backend().from("rooms");
const seats = () => backend().from("room_players");

/** Undefined columns don't travel. */
function settingColumns(settings: RoomSettings): Partial<Room> {
  return {
    world: settings.world,
    npc_enabled: settings.npcEnabled,
    npc_count: settings.npcCount,
    game_mode: settings.gameMode,
    team_count: settings.teamCount || undefined,
    auto_npc: settings.autoNpc,
  };
}

/** Opens a room and seats its host. */
export async function createRoom(
  hostId: string,
  look: RoomLook,
  isPublic = true,
  settings: RoomSettings = {},
): Promise<Room> {
  let failure = "";
  for (let attempt = 0; attempt < CREATE_ATTEMPTS; attempt++) {
    const { data, error } = await rooms()
      .insert({
        code: `${ROOM_CODE_PREFIX}${Math.floor(1000 + Math.random() * 9000)}`,
        host_id: hostId,
        seed: Math.floor(Math.random() * 100_000),
        max_players: ROOM_SEATS,
        is_public: isPublic,
        ...settingColumns(settings),
      })
      .select()
      .single<Room>();
    if (data) {
      await joinRoom(data, hostId, look);
      return data;
    }
    failure = error?.message || failure;
  }
  throw new Error(failure || "Could not create a room");
}

/** Finds private rooms too, so that their PIN can be asked for. */
export async function getRoomByCode(code: string): Promise<Room | null> {
  return (await callRpc<Room[] | null>("find_room_by_code", { p_code: code.toUpperCase() }))?.[0] ?? null;
}

/** Null when the room is gone, or private and without a seat of the caller. */
export async function getRoomById(roomId: string): Promise<Room | null> {
  return dataOf(await rooms().select("*").eq("id", roomId).maybeSingle<Room>());
}

/** Who is seated already keeps team and place, and is no longer ready. */
export async function joinRoom(room: Room, userId: string, look: RoomLook): Promise<void> {
  const seat = { room_id: room.id, user_id: userId, ...look, is_ready: false };
  dataOf(await seats().upsert(seat, { onConflict: "room_id,user_id" }));
}

/** In seat order, which is the same on every client. */
export async function listPlayers(roomId: string): Promise<RoomPlayer[]> {
  return dataOf(await seats().select("*").eq("room_id", roomId).order("joined_at").order("user_id")) ?? [];
}

/** None when they can't be read. */
async function listPublicLobbyRooms(): Promise<Room[]> {
  const { data } = await rooms()
    .select("*")
    .eq("status", "lobby")
    .eq("is_public", true)
    .order("created_at", { ascending: false })
    .limit(QUICK_MATCH_ROOMS);
  return data ?? [];
}

async function countRoomPlayers(roomId: string): Promise<number> {
  const count = await callRpc("count_room_players", { p_room_id: roomId });
  return typeof count === "number" ? count : 0;
}

/** Seats the player in the newest open room with a free seat, or in a new one of their own. */
export async function quickMatch(userId: string, look: RoomLook): Promise<Room> {
  for (const room of await listPublicLobbyRooms()) {
    const seated = await countRoomPlayers(room.id).catch(() => room.max_players);
    if (seated >= room.max_players) continue;
    await joinRoom(room, userId, look);
    return room;
  }
  return createRoom(userId, look);
}

export async function setPlayerTeam(roomId: string, userId: string, team: TeamId): Promise<void> {
  dataOf(await seats().update({ team }).eq("room_id", roomId).eq("user_id", userId));
}

export async function updateRoomSettings(roomId: string, settings: RoomSettings): Promise<void> {
  dataOf(await rooms().update(settingColumns(settings)).eq("id", roomId));
}

// The three below never fail: the lobby's feed shows what they did, and the server clears away what they missed.

export async function setReady(roomId: string, userId: string, ready: boolean): Promise<void> {
  await seats().update({ is_ready: ready }).eq("room_id", roomId).eq("user_id", userId);
}

export async function leaveRoom(roomId: string, userId: string): Promise<void> {
  await seats().delete().eq("room_id", roomId).eq("user_id", userId);
}

export async function closeRoom(roomId: string): Promise<void> {
  await rooms().delete().eq("id", roomId);
}
