/*
 * Checks that a host ends up with one stored room when a single write gets lost on the network.
 * Each case wipes the rooms, spoils one `fetch` to a table and lets `createRoom` recover; the room
 * it returns must be the only one.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { setBackendClient } from "../src/core/backend";
import { createRoom } from "../src/online/rooms/api";
import { type Player, startBackend, type TestBackend } from "./testing";

const LOOK = { username: "", character_id: "fox", color_id: "blue" };

let backend: TestBackend;
let host: Player;

beforeAll(async () => {
  backend = await startBackend();
  host = await backend.player("Ana");
  setBackendClient(host.client);
});
afterAll(async () => {
  setBackendClient(null);
  await backend.close();
});

/** The next request to this table gets lost, or only its answer. */
function loseNext(table: string, lost: "request" | "answer"): void {
  const { fetch } = globalThis;
  const spy = vi.spyOn(globalThis, "fetch").mockImplementation(async (...request) => {
    if (!String(request[0]).includes(`/${table}?`)) return fetch(...request);
    // Restored before the loss, so that just this one request fails and the repeat gets through.
    spy.mockRestore();
    // The write reaches the server here, so the repeat meets a row that is already stored.
    if (lost === "answer") await fetch(...request);
    throw new TypeError("Failed to fetch");
  });
}

test.each([
  ["rooms", "request"],
  ["rooms", "answer"],
  ["room_players", "request"],
  ["room_players", "answer"],
] as const)(
  "a host has one room, that of the lobby, when a write to %s loses its %s",
  async (table, lost) => {
    await backend.sql("delete from public.rooms");
    vi.spyOn(console, "warn").mockReturnValueOnce(); // of the repeated call
    loseNext(table, lost);
    const { id } = await createRoom(host.id, LOOK);
    expect(await backend.sql("select id from public.rooms")).toEqual([{ id }]);
  },
);
