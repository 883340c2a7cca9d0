/** The server's procedures of rooms: listing, PINs, rounds and the vote on the next map. */
import { backend } from "../../core/backend";
import { soon } from "../../core/patience";
import { callRpc, dataOf, requireUserId, serverFn } from "../../core/rpc";
import type { Room, RoomLook } from "./api";

export interface LobbyRoomEntry extends Pick<Room, "id" | "code" | "world" | "max_players" | "game_mode"> {
  /** Seats taken. */
  players: number;
  is_private: boolean;
}

type PrivateJoinResult = { ok: true; room: Room } | { ok: false; reason: string };

export interface MapVote {
  /** World ids. */
  options: string[];
  /** The map just played. */
  current: string;
  /** The round that is voted on. */
  round: number;
}

export interface VoteTally {
  /** Votes by world id. */
  counts: Record<string, number>;
  mine: string | null;
}

export interface RoundReward {
  xp: number;
  coins: number;
}

/** How a round went for the caller. */
interface RoundOutcome {
  position: number;
  totalPlayers: number;
  percent: number;
  kos: number;
  eliminated: boolean;
}

type RoundCall<More = unknown> = { data: { roomId: string; round: number } & More };

const roundParams = ({ data }: RoundCall) => ({ p_room_id: data.roomId, p_round: data.round });

/** Seats the player in a room that waits for players, or in a new one. Two simultaneous calls meet. */
export const quickMatch = ({ character_id, color_id }: RoomLook): Promise<Room> =>
  callRpc("quick_match", { p_character_id: character_id, p_color_id: color_id }, soon());

/** Rooms that have not started and whose host is present, the newest first. */
export async function listLobbyRooms(): Promise<LobbyRoomEntry[]> {
  return (await callRpc<LobbyRoomEntry[] | null>("list_lobby_rooms")) ?? [];
}

export const setRoomPrivacy = serverFn(
  ({ data }: { data: { roomId: string; isPrivate: boolean; pin?: string } }) =>
    callRpc<Room>(
      "set_room_privacy",
      { p_room_id: data.roomId, p_private: data.isPrivate, p_pin: data.isPrivate ? (data.pin ?? "") : null },
      soon(),
    ),
);

export const joinPrivateRoom = serverFn(({ data }: { data: { code: string; pin: string; look: RoomLook } }) =>
  callRpc<PrivateJoinResult>(
    "join_private_room",
    {
      p_code: data.code,
      p_pin: data.pin,
      p_username: data.look.username,
      p_character_id: data.look.character_id,
      p_color_id: data.look.color_id,
    },
    soon(),
  ),
);

export const startOnlineMatch = serverFn(({ data }: { data: { roomId: string } }) =>
  callRpc<void>("online_start_match", { p_room_id: data.roomId }, soon()),
);

/** `round` is the number of the round to start. */
export const startNextRound = serverFn((call: RoundCall) =>
  callRpc<void>("online_start_next_round", roundParams(call), soon()),
);

/** Pays once; a repeated call returns the same amounts. */
export const settleOnlineRound = serverFn((call: RoundCall<RoundOutcome>) =>
  callRpc<RoundReward>(
    "online_settle_round",
    {
      ...roundParams(call),
      p_position: call.data.position,
      p_total_players: call.data.totalPlayers,
      p_percent: call.data.percent,
      p_kos: call.data.kos,
      p_eliminated: call.data.eliminated,
    },
    soon(),
  ),
);

/** Milliseconds after which a call of the vote is given up and repeated: the vote is open for five seconds. */
const VOTE_ANSWER_MS = 1500;

export const openMapVote = serverFn((call: RoundCall) =>
  callRpc<MapVote>("open_map_vote", roundParams(call), AbortSignal.timeout(VOTE_ANSWER_MS)),
);

export const castMapVote = serverFn((call: RoundCall<{ mapId: string }>) =>
  callRpc<Pick<VoteTally, "counts">>(
    "cast_map_vote",
    { ...roundParams(call), p_map_id: call.data.mapId },
    AbortSignal.timeout(VOTE_ANSWER_MS),
  ),
);

export async function tallyMapVotes(roomId: string, round: number): Promise<VoteTally> {
  const userId = await requireUserId();
  const votes = dataOf(
    await backend().from("room_map_votes").select("user_id, map_id").eq("room_id", roomId).eq("round", round),
  );
  const tally: VoteTally = { counts: {}, mine: null };
  for (const { user_id, map_id } of votes ?? []) {
    tally.counts[map_id] = (tally.counts[map_id] ?? 0) + 1;
    if (user_id === userId) tally.mine = map_id;
  }
  return tally;
}
