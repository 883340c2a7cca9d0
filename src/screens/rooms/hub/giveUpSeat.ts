import { callUntilAnswered } from "../../../core/rpc";
import { closeRoom, leaveRoom, listPlayers, type Room } from "../../../online/rooms/api";
import { serverClockNow, syncServerClock } from "../../../online/serverClock";

/** Milliseconds by which the server's clock may have been misread. */
const CLOCK_FAULT_MS = 1000;

/**
 * Frees the seat that the player took after `askedAt`, by the device's clock, or closes the room that was opened for
 * them. An older one stays: its player may come back to it.
 */
export async function giveUpSeat(room: Room, userId: string, askedAt: number): Promise<void> {
  await syncServerClock();
  const asked = askedAt + serverClockNow() - Date.now() - CLOCK_FAULT_MS;
  if (room.host_id === userId) {
    if (Date.parse(room.created_at) > asked) await closeRoom(room.id);
    return;
  }
  const seats = await callUntilAnswered(() => listPlayers(room.id));
  const isNew = seats.some(({ user_id, joined_at }) => user_id === userId && Date.parse(joined_at) > asked);
  if (isNew) await leaveRoom(room.id, userId);
}
