/*
 * Drives followNextRound on a fake clock, with mocks answering for the room's row and for the call
 * that starts a round, and checks which events come out. A test sets the answers, calls follow and
 * then moves the time on in steps: the first poll comes after 5 s, later ones 700 ms after the
 * last read has ended or was given up. Where an answer changes between two steps, the next poll is
 * the first to see it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { getRoomById } from "../../../online/rooms/api";
import { startNextRound } from "../../../online/rooms/calls";
import { testRoom } from "../../../online/rooms/testRows";
import { syncServerClock } from "../../../online/serverClock";
import { followNextRound } from "./nextRound";

vi.mock("../../../online/rooms/api");
vi.mock("../../../online/rooms/calls");
// Date.now is looked up at each call, so this clock moves with the fake timers.
vi.mock("../../../online/serverClock", () => ({
  serverClockNow: () => Date.now(),
  syncServerClock: vi.fn(),
}));

beforeEach(() => {
  vi.useFakeTimers();
  // Must come before the default answers, which it would wipe. They are needed because poll calls
  // catch on what startNextRound returns, and a bare mock returns undefined.
  vi.resetAllMocks();
  vi.mocked(syncServerClock).mockResolvedValue();
  vi.mocked(startNextRound).mockResolvedValue();
});
afterEach(() => void vi.useRealTimers());

const DOWN = new Error("Failed to fetch");

/**
 * The page has just played match "first" as round 1, so a row with that match_id is still the old
 * round, and another id with a start time is the next one.
 */
function follow(host: boolean) {
  const events = { countdown: vi.fn(), play: vi.fn(), hostAway: vi.fn(), roomGone: vi.fn() };
  const address = { roomId: "room", matchId: "first", round: 1, host, world: "summer", seed: 1 };
  return { ...events, stop: followNextRound(address, events) };
}

test("a host whose calls fail now and then still leads the room into the voted round", async () => {
  const match_started_at = new Date(Date.now() + 9000).toISOString();
  vi.mocked(startNextRound).mockRejectedValueOnce(DOWN).mockResolvedValue();
  // The poll at 5 s fails in both calls. The one at 5.7 s finds the start 3.3 s ahead, so the
  // countdown begins at 4.
  vi.mocked(getRoomById)
    .mockRejectedValueOnce(DOWN)
    .mockResolvedValue(testRoom({ match_id: "second", match_started_at, round_no: 2, world: "ice" }));
  const { countdown, play, roomGone } = follow(true);

  await vi.advanceTimersByTimeAsync(4900);
  expect(startNextRound).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(10_000);
  // Once the countdown runs, later polls only read the room, so the second call is the last.
  expect(startNextRound).toHaveBeenCalledTimes(2);
  expect([...new Set(countdown.mock.calls.flat())]).toEqual([4, 3, 2, 1, 0]);
  expect(play).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ matchId: "second", round: 2, world: "ice", host: 1 }),
  );
  expect(roomGone).not.toHaveBeenCalled();
});

test("answers that never come keep nobody from the next round", async () => {
  const match_started_at = new Date(Date.now() + 9000).toISOString();
  const hangs = () => new Promise<never>(() => {});
  vi.mocked(startNextRound).mockImplementation(hangs);
  vi.mocked(syncServerClock).mockImplementation(hangs);
  // The read begun at 5 s is given up at 7 s, and the poll at 7.7 s still comes before the start
  // at 9 s.
  vi.mocked(getRoomById)
    .mockImplementationOnce(hangs)
    .mockResolvedValue(testRoom({ match_id: "second", match_started_at, round_no: 2, world: "ice" }));
  const { play } = follow(true);
  await vi.advanceTimersByTimeAsync(13_000);
  expect(play).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ round: 2, world: "ice" }));
});

test("a guest starts nothing, and waits until the room is gone or it leaves itself", async () => {
  vi.mocked(getRoomById).mockResolvedValue(testRoom({ match_id: "first", match_started_at: "2020-01-01" }));
  const [stays, leaves] = [follow(false), follow(false)];
  await vi.advanceTimersByTimeAsync(20_000);
  leaves.stop();
  vi.mocked(getRoomById).mockResolvedValue(null);
  await vi.advanceTimersByTimeAsync(5000);
  expect(stays.roomGone).toHaveBeenCalledOnce();
  // Stopping sets ended, so the polls that find no room tell only the guest who stayed.
  for (const never of [stays.play, leaves.roomGone, startNextRound]) expect(never).not.toHaveBeenCalled();
});

test("friends wait for a host who is away, and go on with one who is back", async () => {
  vi.mocked(getRoomById).mockResolvedValue(testRoom({ match_id: "first", match_started_at: "2020-01-01" }));
  const { hostAway, roomGone, play } = follow(false);
  // A guest calls the host away only after 15 s, the pause of 5 s and 10 s for the start.
  await vi.advanceTimersByTimeAsync(12_000);
  expect(hostAway).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(600_000);
  expect(hostAway).toHaveBeenCalled();
  const match_started_at = new Date(Date.now() + 5000).toISOString();
  vi.mocked(getRoomById).mockResolvedValue(testRoom({ match_id: "second", match_started_at, round_no: 2 }));
  await vi.advanceTimersByTimeAsync(7000);
  expect(play).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ round: 2 }));
  expect(roomGone).not.toHaveBeenCalled();
});

test("a host who leaves while the next round is counted down ends the room", async () => {
  const match_started_at = new Date(Date.now() + 9000).toISOString();
  vi.mocked(getRoomById).mockResolvedValue(testRoom({ match_id: "second", match_started_at, round_no: 2 }));
  const { countdown, play, roomGone } = follow(false);
  await vi.advanceTimersByTimeAsync(7000);
  expect(countdown).toHaveBeenLastCalledWith(2);
  vi.mocked(getRoomById).mockResolvedValue(null);
  // Goes well past the start at 9 s, so a countdown that was still running would have called play.
  await vi.advanceTimersByTimeAsync(9000);
  expect(roomGone).toHaveBeenCalledOnce();
  expect(play).not.toHaveBeenCalled();
});
