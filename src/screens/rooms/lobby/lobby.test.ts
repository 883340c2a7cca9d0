/*
 * Runs a real Lobby against a small server in memory, under fake timers. The variables room and
 * seats are its tables: the mocked calls change them, and tell() reports a change through the
 * handler that the lobby gave to watchRows. A test sets the tables, opens a lobby, causes events,
 * lets time pass and then looks at the view, the exits and the calls made. The tables are rebuilt
 * before each test, and afterwards the lobby must have left no timer behind.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type RowChange, watchRows } from "../../../core/rowFeeds";
import { Refusal } from "../../../core/rpc";
import { useBackendStandIn } from "../../../data/player/backendStandIn";
import * as api from "../../../online/rooms/api";
import * as calls from "../../../online/rooms/calls";
import { npcSettingOf, roundSeeds } from "../../../online/rooms/plan";
import { testRoom, testSeat } from "../../../online/rooms/testRows";
import { pageHidden } from "../../../shell/pageHidden";
import { Lobby } from "./lobby";
import { modeSettings, npcStepSettings } from "./settings";

vi.mock("../../../core/rowFeeds");
// Spied modules keep their real functions where a test sets nothing else, and settingColumns is
// used that way below.
vi.mock("../../../online/rooms/api", { spy: true });
vi.mock("../../../online/rooms/calls", { spy: true });

/** The device's clock runs ahead of the server's by so much. */
const CLOCK_FAULT_MS = 30_000;
/**
 * A call that got no reply, which the lobby repeats. A Refusal is the opposite: the server did
 * answer, and said no.
 */
const NO_ANSWER = new Error("TypeError: Failed to fetch");
const { id: ROOM_ID, code: CODE } = testRoom();

/**
 * Null once the room is gone.
 */
let room: api.Room | null;
let seats: api.RoomPlayer[];
let lobby: Lobby;
const exits = { toHub: vi.fn(), toRound: vi.fn() };
const mocked = vi.mocked({ ...api, ...calls });
/**
 * Even zero milliseconds are useful: pending promises get to settle.
 */
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms);
/**
 * The server's time, in the future for a positive inMs. A lobby that trusted the device's clock
 * would take a seat seen just now for one seen 30 seconds ago.
 */
const serverTime = (inMs = 0) => new Date(Date.now() - CLOCK_FAULT_MS + inMs).toISOString();

/**
 * Builds a new list and a new row instead of changing the old ones, so a list that a test put
 * aside earlier stays as it was. The write also renews seen_at.
 */
function writeSeat(userId: string, columns: Partial<api.RoomPlayer>): Promise<unknown> {
  seats = seats.map((seat) =>
    seat.user_id === userId ? { ...seat, ...columns, seen_at: serverTime() } : seat,
  );
  return tell("room_players", "UPDATE");
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetAllMocks();
  // Lets the lobby learn how far the device's clock is off.
  useBackendStandIn().procedures.server_now = () => serverTime();
  room = testRoom();
  // The guest is ready and the host is not.
  seats = ["host", "me"].map((id) => testSeat(id, { is_ready: id === "me", seen_at: serverTime() }));
  mocked.getRoomByCode.mockImplementation(async () => room);
  mocked.listPlayers.mockImplementation(async () => seats);
  // A seat taken again is a new row at the end of the list, not ready. No change is told here, so
  // the lobby has to read the seats by itself after joining.
  mocked.joinRoom.mockImplementation(async (_room, userId) => {
    seats = [
      ...seats.filter(({ user_id }) => user_id !== userId),
      testSeat(userId, { seen_at: serverTime() }),
    ];
  });
  // The news of this write reaches the lobby before the call's own answer does, as in the two
  // mocks below.
  mocked.setReady.mockImplementation(async (_id, userId, is_ready) => void writeSeat(userId, { is_ready }));
  mocked.setPlayerTeam.mockImplementation(async (_id, userId, team) => void writeSeat(userId, { team }));
  mocked.updateRoomSettings.mockImplementation(async (_id, settings) => {
    room = { ...room!, ...api.settingColumns(settings) };
    void tell("rooms", "UPDATE");
  });
  for (const way of [mocked.leaveRoom, mocked.closeRoom]) way.mockResolvedValue();
  // The server sets the start five seconds ahead, which leaves time for the count-in.
  mocked.startOnlineMatch.mockImplementation(async () => void start(5000));
  vi.mocked(watchRows).mockReturnValue(() => {});
  vi.spyOn(console, "warn").mockReturnValue(); // of repeated calls
});

afterEach(async () => {
  lobby.dispose();
  await pass(3000); // the last pause between two tries
  // A lobby that went on reading or writing after dispose would show up as a timer here.
  expect(vi.getTimerCount()).toBe(0);
  vi.useRealTimers();
});

/**
 * Returns once the first reads have settled. The lobby goes into the shared variable because the
 * cleanup disposes of it.
 */
async function open(userId = "me"): Promise<void> {
  lobby = new Lobby(CODE, userId, exits);
  await pass();
}

/**
 * Finds the handler for the table among the feeds of the first watchRows call. The new row is
 * always empty, so the lobby can learn what changed only by reading the tables again.
 */
function tell(table: string, eventType: RowChange<never>["eventType"], old = {}): Promise<unknown> {
  const feed = vi.mocked(watchRows).mock.calls[0]?.[1].find((each) => each.table === table);
  feed?.onChange({ eventType, old, new: {} } as RowChange<never>);
  return pass();
}

/**
 * Keeps the first seat, which is the host's.
 */
function loseSeat(): Promise<unknown> {
  seats = seats.slice(0, 1);
  return tell("room_players", "DELETE", { room_id: ROOM_ID });
}

/**
 * Changes the room as the server does at a start; inMs counts from now on the server's clock.
 */
function start(inMs: number): Promise<unknown> {
  room = { ...room!, status: "playing", match_id: "match", match_started_at: serverTime(inMs) };
  return tell("rooms", "UPDATE");
}

test("only the end of the own room ends the lobby", async () => {
  await open();
  await tell("rooms", "DELETE", { id: "another" });
  expect(lobby.view.get().stopMessage).toBeNull();
  await tell("rooms", "DELETE", { id: ROOM_ID });
  expect(lobby.view.get().stopMessage).toBe("room.hostClosed");
});

// Only the loss of the seat is told, so the lobby must find out by reading that the room is gone
// too.
test("the seats that go with a closed room are not taken again", async () => {
  await open();
  room = null;
  await loseSeat();
  expect(lobby.view.get().stopMessage).toBe("room.hostClosed");
  expect(mocked.joinRoom).not.toHaveBeenCalled();
});

test("the unchanged flag is written at opening, every 45 s and on coming back, never upon a press", async () => {
  await open();
  await pass(45_000);
  pageHidden.set(true);
  pageHidden.set(false);
  // Stops 100 ms short of the next write that is due. The press then writes false, and the
  // following second passes the due moment without another write: a press begins the 45 seconds
  // anew.
  await pass(44_900);
  void lobby.toggleReady();
  await pass(1000);
  expect(mocked.setReady.mock.calls.map(([, , ready]) => ready)).toEqual([true, true, true, false]);
});

test("a lost seat is taken again, also when the first try gets no answer", async () => {
  await open();
  // The first attempt fails, and the two seconds below give the lobby time for the second. The new
  // seat is not ready, although the lost one was.
  mocked.joinRoom.mockRejectedValueOnce(NO_ANSWER);
  await loseSeat();
  await pass(2000);
  expect(mocked.joinRoom).toHaveBeenCalledTimes(2);
  expect(lobby.ownSeat?.is_ready).toBe(false);
});

test("who has left a private room between two rounds needs no PIN to come back", async () => {
  room = testRoom({ is_public: false, status: "playing", match_id: "match", match_started_at: serverTime() });
  // The row is still there with left_at set, so the player counts as seated and is led straight
  // into the running round.
  seats = seats.map((seat) => ({ ...seat, left_at: serverTime() }));
  await open();
  await pass(100);
  expect(exits.toRound).toHaveBeenCalledOnce();
  expect(exits.toHub).not.toHaveBeenCalled();
});

test("a private room shows nothing to whoever has no seat in it", async () => {
  room = testRoom({ is_public: false });
  await open("stranger");
  expect(exits.toHub).toHaveBeenCalledOnce();
  // The room was read but must not reach the view, not even on the way out.
  expect(lobby.view.get().room).toBeNull();
});

test.each([
  ["This room is full.", "rooms.roomFull"],
  ["That match has already started.", "online.alreadyStarted"],
])("a visitor who gets no seat is told why: %s", async (message, key) => {
  // A refusal is final, so its reason shows at once.
  mocked.joinRoom.mockRejectedValue(new Refusal(message));
  await open("stranger");
  expect(lobby.view.get().stopMessage).toBe(key);
});

test.each(["me", "host"])("Leave of %s is final, and a silent server holds nobody", async (userId) => {
  await open(userId);
  // Leaving means closing the room for the host and freeing the seat for a guest, never both.
  const [called, spared] =
    userId === "host" ? [api.closeRoom, api.leaveRoom] : [api.leaveRoom, api.closeRoom];
  // This promise never settles, so the exit must come without an answer.
  vi.mocked(called).mockReturnValue(new Promise(() => {}));
  void lobby.leave();
  // The news that the own seat is gone arrives while leaving, and must not be taken for a lost
  // seat to win back.
  seats = [];
  await tell("room_players", "DELETE", { room_id: ROOM_ID });
  await pass(2000);
  expect(called).toHaveBeenCalledOnce();
  expect(spared).not.toHaveBeenCalled();
  expect(mocked.joinRoom).not.toHaveBeenCalled();
  expect(exits.toHub).toHaveBeenCalledOnce();
});

// The last two columns are the expected calls of leaveRoom and closeRoom. A host who abandons the
// page makes neither call, so the room stays open for a return.
test.each([
  ["me", "abandon", [[ROOM_ID, "me"]], []],
  ["me", "leave", [[ROOM_ID, "me"]], []],
  ["host", "abandon", [], []],
  ["host", "leave", [], [[ROOM_ID]]],
] as const)("%s can %s a room that was not read yet", async (userId, way, freed, closed) => {
  // Only the first read hangs. The calls need the room's id, so the lobby has to read the room
  // once more to get it.
  mocked.getRoomByCode.mockReturnValueOnce(new Promise(() => {}));
  await open(userId);
  void lobby[way]();
  await pass();
  expect([mocked.leaveRoom.mock.calls, mocked.closeRoom.mock.calls]).toEqual([freed, closed]);
});

// The message comes after two failed reads, but the lobby goes on trying behind it, and a later
// success clears it.
test("whoever opens a room without a line reads that, leaves nothing behind, and gets in when it is back", async () => {
  mocked.getRoomByCode.mockRejectedValueOnce(NO_ANSWER).mockRejectedValueOnce(NO_ANSWER);
  await open("host");
  await pass(2000);
  expect(lobby.view.get()).toMatchObject({ room: null, stopMessage: "auth.err.offline" });
  await pass(2000);
  expect(lobby.view.get()).toMatchObject({ room, stopMessage: null });
});

/**
 * With "request" the server does nothing; with "reply" it does the work and the answer is lost;
 * with "silence" it does the work and the call fails only after five seconds. In the last two, a
 * repeat meets a change that is already made.
 */
const LOSSES = ["request", "reply", "silence"] as const;

/** Of the next call. A request that gets no answer is given up in the end. */
function lose(call: keyof typeof mocked, loss: (typeof LOSSES)[number]): void {
  const mock = vi.mocked(mocked[call] as (...given: unknown[]) => Promise<unknown>);
  // Fetched before the next call is replaced, so the usual work can still run inside the failing
  // one.
  const work = mock.getMockImplementation()!;
  mock.mockImplementationOnce(async (...given) => {
    if (loss !== "request") await work(...given);
    if (loss === "silence") await new Promise((due) => setTimeout(due, 5000));
    throw NO_ANSWER;
  });
}

/**
 * The last two columns must agree in the end: what the player sees and what the server holds. A
 * readiness call carries the wanted value, so repeating it after a lost reply does not flip it
 * back.
 */
const WRITES: [call: keyof typeof mocked, press: () => void, shown: () => unknown, saved: () => unknown][] = [
  ["startOnlineMatch", () => lobby.start(), () => exits.toRound.mock.calls.length, () => 1],
  ["setReady", () => lobby.toggleReady(), () => lobby.ownSeat?.is_ready, () => seats[0].is_ready],
  ["setPlayerTeam", () => lobby.moveToTeam("red"), () => lobby.ownSeat?.team, () => seats[0].team],
  [
    "updateRoomSettings",
    () => lobby.changeSettings({ world: "winter" }),
    () => lobby.view.get().room?.world,
    () => room?.world,
  ],
];

test.each(WRITES.flatMap(([call, ...rest]) => LOSSES.map((loss) => [call, loss, ...rest] as const)))(
  "%s with its %s lost does what was pressed, and ends no lobby",
  async (call, loss, press, shown, saved) => {
    await open("host");
    const before = shown();
    lose(call, loss);
    press();
    // Long enough for the five silent seconds, a repeat and the five seconds before a round.
    await pass(15_000);
    expect(shown()).not.toEqual(before);
    expect(shown()).toEqual(saved());
    expect(lobby.view.get().stopMessage).toBeNull();
  },
);

test("quick taps add up, nothing jumps back, and the round waits for the last of them", async () => {
  // Each write now takes 240 ms and reaches the table halfway, while the taps come every 100 ms.
  // Later taps therefore fall into a write that is still running.
  const slowly = mocked.updateRoomSettings.getMockImplementation()!;
  mocked.updateRoomSettings.mockImplementation(async (...given) => {
    await new Promise((due) => setTimeout(due, 120));
    await slowly(...given);
    await new Promise((due) => setTimeout(due, 120));
  });
  await open("host");
  // Records each number that differs from the one before. Three steps down from 4 give 3, 2 and 0;
  // an old answer that overwrote the view would add an entry.
  const shown: number[] = [];
  lobby.view.subscribe(({ room }) => {
    if (room && shown.at(-1) !== npcSettingOf(room)) shown.push(npcSettingOf(room));
  });
  for (let tap = 0; tap < 3; tap++) {
    void lobby.changeSettings(npcStepSettings(lobby.view.get().room!, -1)!);
    await pass(100);
  }
  void lobby.changeSettings(modeSettings(true, 0));
  // Reads the mode from the view right after the press before it. If the view waited for the
  // server, this would ask for a battle and the final mode would be wrong.
  void lobby.changeSettings(modeSettings(lobby.view.get().room!.game_mode === "box_rush", 2));
  void lobby.start();
  await pass(5000);
  expect(shown).toEqual([3, 2, 0]);
  expect(room).toMatchObject({ npc_enabled: false, game_mode: "team_box_rush", status: "playing" });
  // The call order counts across all mocks, so the two numbers can be compared.
  const lastWrite = mocked.updateRoomSettings.mock.invocationCallOrder.at(-1)!;
  expect(mocked.startOnlineMatch.mock.invocationCallOrder[0]).toBeGreaterThan(lastWrite);
});

test("a read that hangs hides no start, and its late answer takes nothing back", async () => {
  await open();
  const [before, lobbyRoom] = [seats, room];
  // Both reads answer after three seconds with the state from before the start. The first check
  // comes while they hang, and the second at 3.5 seconds, when their old rows have arrived and
  // must be ignored.
  mocked.getRoomByCode.mockReturnValueOnce(new Promise((answer) => setTimeout(answer, 3000, lobbyRoom)));
  mocked.listPlayers.mockReturnValueOnce(new Promise((answer) => setTimeout(answer, 3000, before)));
  await tell("room_players", "UPDATE");
  seats = [...seats, testSeat("new")];
  await start(5000);
  await pass(2000);
  expect(lobby.view.get()).toMatchObject({ room: { status: "playing" }, players: seats, countdown: 3 });
  await pass(1500);
  expect(lobby.view.get()).toMatchObject({ room: { status: "playing" }, players: seats });
});

test("the start waits a minute for a guest who has gone, and always for the player who is here", async () => {
  // Nobody is ready here, so both are awaited at first. After 60 seconds the guest drops out of
  // that count but keeps the seat in the list.
  seats = ["host", "me"].map((id) => testSeat(id, { seen_at: serverTime() }));
  await open("host");
  await pass(59_000);
  expect(lobby.view.get().awaited).toBe(2);
  await pass(1000);
  expect(lobby.view.get()).toMatchObject({ awaited: 1, players: [{}, {}] });
});

test("the round opens once, on the server's clock, even when the read of its start failed", async () => {
  await open();
  // The news of the start comes once, so the lobby has to repeat this failed read by itself.
  mocked.listPlayers.mockRejectedValueOnce(NO_ANSWER);
  await start(5000);
  expect(lobby.view.get()).toMatchObject({ players: seats, stopMessage: null });
  await pass(2000);
  expect(lobby.view.get().countdown).toBe(3);
  // A second report of the same start must not set off a second count-in. The checks then fall at
  // 4.9 seconds, before the start, and at 5.9 seconds, after it. By the device's own clock, 30
  // seconds ahead, the round would have opened at once.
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
  // Goes past the moment at which the round would have begun, five seconds after the start.
  await pass(6000);
  expect(lobby.view.get().countdown).toBeNull();
  expect(exits.toRound).not.toHaveBeenCalled();
});
