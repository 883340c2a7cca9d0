/**
 * The tables `rooms` and `room_players`. A read that fails throws, so that null and the empty list always
 * mean "not there": a network failure must not pass for a closed room or a lost seat.
 */
import { backend } from "../../core/backend";
import { soon } from "../../core/patience";
import { callRpc, callUntilAnswered, dataOf, IMPATIENT_TRIES, Refusal } from "../../core/rpc";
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
  /** Server time at which its player last wrote it. */
  seen_at: string;
  /** Set when the player left during a round. The seat still counts, and is removed at the next start. */
  left_at: string | null;
}

export type RoomLook = Pick<RoomPlayer, "username" | "character_id" | "color_id">;

/** What a host can change; absent settings stay as they are. */
export interface RoomSettings {
  world?: string;
  npcEnabled?: boolean;
  npcCount?: number;
  gameMode?: GameMode;
  /** 0 changes nothing, like an absent one. */
  teamCount?: number;
  autoNpc?: boolean;
}

/** Seats of a room, and spawn points of a map. */
export const ROOM_SEATS = 16;
export const ROOM_CODE_PREFIX = "QM-";

/** Codes are random, so one may be taken. */
const CREATE_ATTEMPTS = 5;

const rooms = () => backend().from("rooms");
const seats = () => backend().from("room_players");

/** The columns that these settings write. */
export function settingColumns(settings: RoomSettings): Partial<Room> {
  const columns = {
    world: settings.world,
    npc_enabled: settings.npcEnabled,
    npc_count: settings.npcCount,
    game_mode: settings.gameMode,
    team_count: settings.teamCount || undefined,
    auto_npc: settings.autoNpc,
  };
  return Object.fromEntries(Object.entries(columns).filter(([, value]) => value !== undefined));
}

type NewRoom = Pick<Room, "code" | "host_id" | "seed"> & Partial<Room>;

/** Safe to retry with the same columns: code, host and seed identify a room that an earlier try created. */
async function insertRoom(columns: NewRoom): Promise<Room> {
  try {
    return dataOf(await rooms().insert(columns).abortSignal(soon()).select().single<Room>()) as Room;
  } catch (error) {
    const known = await getRoomByCode(columns.code);
    if (known?.host_id === columns.host_id && known.seed === columns.seed) return known;
    throw error;
  }
}

/** Inserts a room under a random code, and tries other codes while the server refuses them. */
async function openRoom(columns: Omit<NewRoom, "code" | "seed">): Promise<Room> {
  for (let attempt = 1; ; attempt++) {
    const code = `${ROOM_CODE_PREFIX}${Math.floor(1000 + Math.random() * 9000)}`;
    const seed = Math.floor(Math.random() * 100_000);
    try {
      return await callUntilAnswered(() => insertRoom({ ...columns, code, seed }), IMPATIENT_TRIES);
    } catch (error) {
      if (!(error instanceof Refusal) || attempt === CREATE_ATTEMPTS) throw error;
    }
  }
}

/** Opens a room and seats its host. */
export async function createRoom(
  hostId: string,
  look: RoomLook,
  isPublic = true,
  settings: RoomSettings = {},
): Promise<Room> {
  const columns = {
    host_id: hostId,
    max_players: ROOM_SEATS,
    is_public: isPublic,
    ...settingColumns(settings),
  };
  return enterRoom(await openRoom(columns), hostId, look);
}

/** Finds private rooms too, so that their PIN can be asked for. */
export async function getRoomByCode(code: string): Promise<Room | null> {
  const found = await callRpc<Room[] | null>("find_room_by_code", { p_code: code.toUpperCase() }, soon());
  return found?.[0] ?? null;
}

/** Null when the room is gone, or private and without a seat of the caller. */
export async function getRoomById(roomId: string): Promise<Room | null> {
  return dataOf(await rooms().select("*").eq("id", roomId).abortSignal(soon()).maybeSingle<Room>());
}

/** A player who is seated already keeps seat and team, and is no longer ready. */
export async function joinRoom(room: Room, userId: string, look: RoomLook): Promise<void> {
  const seat = { room_id: room.id, user_id: userId, ...look, is_ready: false };
  dataOf(await seats().upsert(seat, { onConflict: "room_id,user_id" }).abortSignal(soon()));
}

/** Called on the way into the lobby. Throws only refusals: after a network failure the lobby seats them. */
export async function enterRoom(room: Room, userId: string, look: RoomLook): Promise<Room> {
  await joinRoom(room, userId, look).catch((error) => {
    if (error instanceof Refusal) throw error;
  });
  return room;
}

/** In seat order, which is the same on every client. */
export async function listPlayers(roomId: string): Promise<RoomPlayer[]> {
  const listed = seats().select("*").eq("room_id", roomId).order("joined_at").order("user_id");
  return dataOf(await listed.abortSignal(soon())) ?? [];
}

export async function setPlayerTeam(roomId: string, userId: string, team: TeamId): Promise<void> {
  dataOf(await seats().update({ team }).eq("room_id", roomId).eq("user_id", userId).abortSignal(soon()));
}

/** Also called without a change, as a heartbeat. */
export async function setReady(roomId: string, userId: string, ready: boolean): Promise<void> {
  const seat = seats().update({ is_ready: ready }).eq("room_id", roomId).eq("user_id", userId);
  dataOf(await seat.abortSignal(soon()));
}

export async function updateRoomSettings(roomId: string, settings: RoomSettings): Promise<void> {
  dataOf(await rooms().update(settingColumns(settings)).eq("id", roomId).abortSignal(soon()));
}

// The screen doesn't wait for these two. They never throw, and retry until the server has answered: otherwise
// friends would wait in a room without its host, or for a player who has left.

export async function leaveRoom(roomId: string, userId: string): Promise<void> {
  const leave = async () => dataOf(await seats().delete().eq("room_id", roomId).eq("user_id", userId));
  await callUntilAnswered(leave).catch(() => {});
}

export async function closeRoom(roomId: string): Promise<void> {
  const close = async () => dataOf(await rooms().delete().eq("id", roomId));
  await callUntilAnswered(close).catch(() => {});
}
