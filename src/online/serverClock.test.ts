import { expect, onTestFinished, test, vi } from "vitest";
import { callRpc } from "../core/rpc";
import { serverClockNow, syncServerClock } from "./serverClock";

vi.mock("../core/rpc");

test("an answer that a busy page read late does not set the clock", async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const waits = [2000, 0];
  vi.mocked(callRpc).mockImplementation(async () => {
    const now = new Date(Date.now() + 30_000).toISOString();
    vi.advanceTimersByTime(waits.shift()!);
    return now;
  });
  await syncServerClock();
  expect(serverClockNow() - Date.now()).toBe(30_000);
});
