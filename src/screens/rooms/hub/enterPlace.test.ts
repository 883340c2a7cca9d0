/*
 * Checks what becomes of a seat when its answer comes late. The first tests run `enterPlace` over
 * a history in memory, where pushed addresses play the player's moves before the answer is let
 * through; `ways` then shows whether the lobby was opened or the seat given up. The last test
 * calls `giveUpSeat` directly and looks at which room call it makes.
 */
import { createMemoryHistory } from "@tanstack/react-router";
import { beforeEach, expect, test, vi } from "vitest";
import { useBackendStandIn } from "../../../data/player/backendStandIn";
import * as api from "../../../online/rooms/api";
import { testRoom, testSeat } from "../../../online/rooms/testRows";
import { followAddress } from "../../../shell/whereabouts";
import { enterPlace } from "./enterPlace";
import { giveUpSeat } from "./giveUpSeat";

vi.mock("../../../online/rooms/api", { spy: true });

const history = createMemoryHistory();
followAddress(history);
const room = testRoom();
const lobby = `/room/${room.code}`;
const ways = { leadTo: async () => history.push(lobby), giveUp: vi.fn(async () => {}) };

/** Presses a button of the hub. The returned function lets the answer come. */
function ask(): () => Promise<void> {
  let answer: (room: api.Room) => void;
  const answered = new Promise<api.Room>((resolve) => {
    answer = resolve;
  });
  const entered = enterPlace(() => answered, ways);
  return () => {
    answer(room);
    return entered;
  };
}

beforeEach(() => {
  // The history and the mocks are shared, so each case needs fresh call counts and a start on the
  // hub.
  vi.resetAllMocks();
  history.push("/online");
});

// Leaving the hub costs the seat even if the player has come back since. A new search on the hub
// is no leaving, and a player who is already in this room's match keeps the seat.
test.each([
  { gone: [], at: lobby, givenUp: 0 },
  { gone: ["/online?room=QM-1"], at: lobby, givenUp: 0 },
  { gone: ["/play"], at: "/play", givenUp: 1 },
  { gone: ["/", "/online"], at: "/online", givenUp: 1 },
  { gone: [`/play?room=${room.code}`], at: `/play?room=${room.code}`, givenUp: 0 },
])("the answer comes to a player who has gone to $gone", async ({ gone, at, givenUp }) => {
  const answer = ask();
  for (const address of gone) history.push(address);
  await answer();
  expect(history.location.href).toBe(at);
  expect(ways.giveUp).toHaveBeenCalledTimes(givenUp);
});

test("a late answer takes no seat from the player's second try", async () => {
  const first = ask();
  history.push("/");
  history.push("/online");
  const second = ask();
  // Let through but not awaited yet, so that the second try is still open when the first answer
  // arrives.
  const late = first();
  await second();
  await late;
  expect(history.location.href).toBe(lobby);
  expect(ways.giveUp).not.toHaveBeenCalled();
});

// An age of -2 is a place made two seconds after the press, so it is given up: a host closes the
// room, a guest leaves it. One that is 60 s old was there before and stays.
test.each([
  { host: "me", age: -2, done: ["closeRoom"] },
  { host: "me", age: 60, done: [] },
  { host: "host", age: -2, done: ["leaveRoom"] },
  { host: "host", age: 60, done: [] },
])("a place of $host that stood $age s before the press", async ({ host, age, done }) => {
  const askedAt = Date.now();
  // The server's clock is an hour ahead.
  const serverTime = (ms: number) => new Date(ms + 3_600_000).toISOString();
  useBackendStandIn().procedures.server_now = () => serverTime(Date.now());
  // Even the place that is 60 s old gets a time 59 minutes after `askedAt`, so it stays only if
  // the gap between the clocks is taken into account.
  const made = serverTime(askedAt - age * 1000);
  vi.mocked(api.listPlayers).mockResolvedValue([testSeat("host"), testSeat("me", { joined_at: made })]);
  const ends = { closeRoom: vi.mocked(api.closeRoom), leaveRoom: vi.mocked(api.leaveRoom) };
  for (const end of Object.values(ends)) end.mockResolvedValue();
  await giveUpSeat(testRoom({ host_id: host, created_at: made }), "me", askedAt);
  const called = Object.entries(ends).filter(([, end]) => end.mock.calls.length > 0);
  expect(called.map(([name]) => name)).toEqual(done);
});
