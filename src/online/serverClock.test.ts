/*
 * Tests how the server clock is measured through a mocked RPC: after a lost or late answer, and
 * when the device's clock is set while the page is open. The tests compare the module's reading
 * with a simulated server half a minute ahead. Each loads the module anew, since its measurement
 * would otherwise carry over.
 */
import { describe, expect, onTestFinished, test, vi } from "vitest";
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
  // Real time passes here, hence the tolerance.
  expect(Math.abs(serverClockNow() - Date.now() - 30_000)).toBeLessThan(250);
});

test("an answer that a busy page read late does not set the clock", async () => {
  const { serverClockNow, syncServerClock } = await freshClock();
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // The first answer is 2000 ms old when it is read, the second arrives at once. Only the second
  // yields exactly 30,000.
  const waits = [2000, 0];
  vi.mocked(callRpc).mockImplementation(async () => {
    const now = new Date(Date.now() + 30_000).toISOString();
    vi.advanceTimersByTime(waits.shift()!);
    return now;
  });
  await syncServerClock();
  expect(serverClockNow() - Date.now()).toBe(30_000);
});

describe("a clock that is set while the page is open", () => {
  /** A page that has measured the clock of a server half a minute ahead, and draws sixty frames a second. */
  async function open() {
    vi.useFakeTimers();
    onTestFinished(() => void vi.useRealTimers());
    const { serverClockNow, syncServerClock } = await freshClock();
    // The server runs on `performance.now()`, which `setSystemTime` leaves alone. A leap therefore
    // moves only the device's date, and `fault` shows how far the module was misled.
    const ahead = Date.now() - performance.now() + 30_000;
    const server = (): number => ahead + performance.now();
    const answer = async (): Promise<string> => new Date(server()).toISOString();
    // The reset also clears the calls counted in earlier tests.
    vi.mocked(callRpc).mockReset().mockImplementation(answer);
    await syncServerClock();
    return {
      ...{ answer, syncServerClock },
      set: (leap: number) => vi.setSystemTime(Date.now() + leap),
      fault: () => Math.abs(serverClockNow() - server()),
      async draw(seconds: number) {
        for (let frame = 0; frame < 60 * seconds; frame++) {
          // Reading the clock in every frame gives the module its chance to notice a leap; the
          // async advance then lets answers arrive.
          serverClockNow();
          await vi.advanceTimersByTimeAsync(1000 / 60);
        }
      },
    };
  }

  test.each([-3_600_000, 3_600_000])("by %i ms is measured once more", async (leap) => {
    const { set, fault, draw } = await open();
    set(leap);
    // Nobody's claim may be the earlier one for that.
    if (leap < 0) expect(fault()).toBeLessThan(5);
    await draw(3);
    expect(fault()).toBeLessThan(5);
    // One call from `open`, one after the leap.
    expect(callRpc).toHaveBeenCalledTimes(2);
  });

  test("spoils no measurement that is under way", async () => {
    const { answer, set, fault, syncServerClock } = await open();
    set(270_000);
    vi.mocked(callRpc).mockImplementationOnce(async () => {
      const now = await answer();
      // The device's clock leaps between the server's stamp and the arrival of the answer, so
      // dates taken before and after it don't belong together.
      set(-3_600_000);
      return now;
    });
    await syncServerClock();
    expect(fault()).toBeLessThan(5);
  });

  test("is asked for without haste while the server is out of reach", async () => {
    const { answer, set, fault, draw } = await open();
    vi.mocked(callRpc).mockReset().mockRejectedValue(new Error("Failed to fetch"));
    set(3_600_000);
    await draw(20);
    // Twenty seconds are 1200 frames, so a request per frame would far exceed this.
    expect(vi.mocked(callRpc).mock.calls.length).toBeLessThan(40);
    vi.mocked(callRpc).mockImplementation(answer);
    await draw(3);
    expect(fault()).toBeLessThan(5);
  });
});
