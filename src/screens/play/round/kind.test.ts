/*
 * Giving up a round ends in one of two room calls, chosen by the host flag, and the mocked API
 * records which one ran.
 */
import type { User } from "@supabase/supabase-js";
import { expect, test, vi } from "vitest";
import { accountStore } from "../../../data/player/account";
import { closeRoom, leaveRoom } from "../../../online/rooms/api";
import { roomRound } from "./kind";

vi.mock("../../../online/rooms/api");

test("a guest who leaves frees the seat, and a host closes the room", () => {
  // Without a user in the store, giveUp would call neither function.
  accountStore.set({ ...accountStore.get(), user: { id: "ana" } as User });
  const address = { matchId: "match", round: 1, world: "ice", seed: 1 };
  roomRound({ ...address, roomId: "theirs", host: false }).giveUp?.();
  roomRound({ ...address, roomId: "own", host: true }).giveUp?.();
  expect(leaveRoom).toHaveBeenCalledExactlyOnceWith("theirs", "ana");
  expect(closeRoom).toHaveBeenCalledExactlyOnceWith("own");
});
