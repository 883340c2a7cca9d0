import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type RowChange, watchRows } from "../../../core/rowFeeds";
import { useBackendStandIn } from "../../../data/player/backendStandIn";
import * as api from "../../../online/rooms/api";
import { roundSeeds } from "../../../online/rooms/plan";
import { testRoom, testSeat } from "../../../online/rooms/testRows";
import { pageHidden } from "../../../shell/pageHidden";
import { Lobby } from "./lobby";

vi.mock("../../../core/rowFeeds");
vi.mock("../../../online/rooms/api");

/** The device's clock runs ahead of the server's by so much. */
const CLOCK_FAULT_MS = 30_000;
const NO_ANSWER = new Error("TypeError: Failed to fetch");
const { id: ROOM_ID, code: CODE } = testRoom();

let room: api.Room | null;
let seats: api.RoomPlayer[];
let lobby: Lobby;
const exits = { toHub: vi.fn(), toRound: vi.fn() };
const mocked = vi.mocked(api);
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  useBackendStandIn().procedures.server_now = () => new Date(Date.now() - CLOCK_FAULT_MS).toISOString();
  room = testRoom();
  seats = [testSeat("host"), testSeat("me", { is_ready: true })];
  mocked.getRoomByCode.mockImplementation(async () => room);
  mocked.listPlayers.mockImplementation(async () => seats);
  mocked.setReady.mockResolvedValue();
  mocked.joinRoom.mockImplementation(async (_room, userId) => {
    seats = [...seats, testSeat(userId)];
  });
  vi.mocked(watchRows).mockReturnValue(() => {});
});

afterEach(() => {
  lobby.dispose();
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});

async function open(userId = "me"): Promise<void> {
  lobby = new Lobby(CODE, userId, exits);
  await pass();
}

function tell(table: string, eventType: RowChange<never>["eventType"], old = {}): Promise<unknown> {
  const feed = vi.mocked(watchRows).mock.calls[0][1].find((each) => each.table === table);
  feed?.onChange({ eventType, old, new: {} } as RowChange<never>);
  return pass();
}

function loseSeat(): Promise<unknown> {
  seats = seats.slice(0, 1);
  return tell("room_players", "DELETE", { room_id: ROOM_ID });
}

function start(inMs: number): Promise<unknown> {
  const match_started_at = new Date(Date.now() - CLOCK_FAULT_MS + inMs).toISOString();
  room = testRoom({ status: "playing", match_id: "match", match_started_at });
  return tell("rooms", "UPDATE");
}

test("only the end of the own room ends the lobby", async () => {
  await open();
  await tell("rooms", "DELETE", { id: "another" });
  expect(lobby.view.get().stopMessage).toBeNull();
  await tell("rooms", "DELETE", { id: ROOM_ID });
  expect(lobby.view.get().stopMessage).toBe("room.hostClosed");
});

test("the seats that go with a closed room are not taken again", async () => {
  await open();
  room = null;
  await loseSeat();
  expect(lobby.view.get().stopMessage).toBe("room.hostClosed");
  expect(mocked.joinRoom).not.toHaveBeenCalled();
});

test("the unchanged flag is written at opening, every minute and on coming back, never upon a press", async () => {
  await open();
  await pass(60_000);
  pageHidden.set(true);
  pageHidden.set(false);
  await pass(59_900);
  await lobby.toggleReady();
  await pass(1000);
  expect(mocked.setReady.mock.calls.map(([, , ready]) => ready)).toEqual([true, true, true, false]);
});

test("a lost seat is taken again, also when the first try gets no answer", async () => {
  await open();
  mocked.joinRoom.mockRejectedValueOnce(NO_ANSWER);
  await loseSeat();
  await pass(2000);
  expect(mocked.joinRoom).toHaveBeenCalledTimes(2);
  expect(lobby.ownSeat?.is_ready).toBe(false);
});

test("a private room shows nothing to whoever has no seat in it", async () => {
  room = testRoom({ is_public: false });
  await open("stranger");
  expect(exits.toHub).toHaveBeenCalledOnce();
  expect(lobby.view.get().room).toBeNull();
});

test.each([
  ["This room is full.", "rooms.roomFull"],
  ["That match has already started.", "online.alreadyStarted"],
  [NO_ANSWER.message, "auth.err.offline"],
])("a visitor who gets no seat is told why: %s", async (message, key) => {
  mocked.joinRoom.mockRejectedValue(new Error(message));
  await open("stranger");
  expect(lobby.view.get().stopMessage).toBe(key);
});

test.each(["me", "host"])("Leave of %s is final, and a silent server holds nobody", async (userId) => {
  await open(userId);
  const [called, spared] =
    userId === "host" ? [api.closeRoom, api.leaveRoom] : [api.leaveRoom, api.closeRoom];
  vi.mocked(called).mockReturnValue(new Promise(() => {}));
  void lobby.leave();
  seats = [];
  await tell("room_players", "DELETE", { room_id: ROOM_ID });
  await pass(2000);
  expect(called).toHaveBeenCalledOnce();
  expect(spared).not.toHaveBeenCalled();
  expect(mocked.joinRoom).not.toHaveBeenCalled();
  expect(exits.toHub).toHaveBeenCalledOnce();
});

test("a slow read never overtakes a newer one", async () => {
  await open();
  const before = seats;
  mocked.listPlayers.mockReturnValueOnce(new Promise((answer) => setTimeout(answer, 500, before)));
  await tell("room_players", "UPDATE");
  seats = [...seats, testSeat("new")];
  await tell("room_players", "INSERT");
  await pass(500);
  expect(lobby.view.get().players).toHaveLength(3);
});

test("the round opens once, on the server's clock, even when the read of its start failed", async () => {
  await open();
  mocked.listPlayers.mockRejectedValueOnce(NO_ANSWER);
  await start(5000);
  expect(lobby.view.get()).toMatchObject({ players: seats, stopMessage: null });
  await pass(2000);
  expect(lobby.view.get().countdown).toBe(3);
  await tell("rooms", "UPDATE");
  await pass(2900);
  expect(exits.toRound).not.toHaveBeenCalled();
  await pass(1000);
  expect(exits.toRound.mock.calls).toEqual([
    [
      {
        ...roundSeeds(77, 1),
        room: CODE,
        roomId: ROOM_ID,
        matchId: "match",
        host: 0,
        world: "summer",
        round: 1,
        npcs: 4,
      },
    ],
  ]);
});

test("a room closed during the count-in starts no round", async () => {
  await open();
  await start(5000);
  await tell("rooms", "DELETE", { id: ROOM_ID });
  await pass(6000);
  expect(lobby.view.get().countdown).toBeNull();
  expect(exits.toRound).not.toHaveBeenCalled();
});
