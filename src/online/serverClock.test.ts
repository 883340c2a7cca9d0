import { expect, onTestFinished, test, vi } from "vitest";
import { callRpc } from "../core/rpc";

vi.mock("../core/rpc");

/** The module as a fresh page has it. */
const freshClock = async (): Promise<typeof import("./serverClock")> => {
  vi.resetModules();
  return import("./serverClock");
};

test("a lost answer is asked for again at once", async () => {
  const { serverClockNow, syncServerClock } = await freshClock();
  vi.mocked(callRpc).mockRejectedValueOnce(new Error("Failed to fetch"));
  vi.mocked(callRpc).mockImplementation(async () => new Date(Date.now() + 30_000).toISOString());
  await syncServerClock();
  expect(Math.abs(serverClockNow() - Date.now() - 30_000)).toBeLessThan(250);
});

test("an answer that a busy page read late does not set the clock", async () => {
  const { serverClockNow, syncServerClock } = await freshClock();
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
