/*
 * Checks the display rate control against a mocked phone shell, reading the requested rates from
 * the recorded calls. Each test imports the module afresh, because its renderer count and thermal
 * level live at module level and would carry over. Fake timers drive the five-second heat poll.
 */
import { beforeEach, expect, test, vi } from "vitest";
import * as phone from "./phone";

vi.mock("./phone", () => ({
  isPhone: vi.fn(),
  displayRate: { set: vi.fn(), thermal: vi.fn(), lowLatencyNet: vi.fn() },
}));

const { set, thermal, lowLatencyNet } = vi.mocked(phone.displayRate);
const rates = (): number[] => set.mock.calls.map(([hz]) => hz);

/** The module as it is at the start of a run. */
async function startUp(onPhone = true) {
  vi.resetModules();
  vi.mocked(phone.isPhone).mockReturnValue(onPhone);
  return import("./displayRate");
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  set.mockImplementation(async (hz) => ({ hz }));
  thermal.mockResolvedValue({ status: 0 });
  // The module chains `.catch` onto this call's result, so the mock has to return a promise.
  lowLatencyNet.mockResolvedValue(undefined);
});

test("the menus slow down when the device turns hot, and once only", async () => {
  const { startDisplayRateControl } = await startUp();
  const stop = startDisplayRateControl();
  const asked: number[][] = [];
  // Only a crossing between 2 and 3 changes the rate: 3 asks for 60, 4 is still hot, -1 counts as
  // no reading and keeps the hot state, 0 asks for 144.
  for (const status of [1, 2, 2, 3, 4, -1, 0]) {
    thermal.mockResolvedValue({ status });
    set.mockClear();
    await vi.advanceTimersByTimeAsync(5000);
    asked.push(rates());
  }
  expect(asked).toEqual([[], [], [], [60], [], [], [144]]);
  stop();
  expect(vi.getTimerCount()).toBe(0);
});

test("the match renderers own the rate until the last one stops", async () => {
  const { setRendererActive, startDisplayRateControl } = await startUp();
  const stop = startDisplayRateControl();
  set.mockClear();
  setRendererActive(true);
  setRendererActive(true);
  setRendererActive(false);
  thermal.mockResolvedValue({ status: 3 });
  await vi.advanceTimersByTimeAsync(5000);
  expect(rates()).toEqual([]);
  expect(lowLatencyNet.mock.calls).toEqual([[true]]);
  // The first stop takes the count from 1 to 0; the second is held at 0. With a count of -1, the
  // next start would only reach 0 and leave the low-latency network off. The rate is 144, not 60,
  // because the poll read no heat during the match.
  setRendererActive(false);
  setRendererActive(false);
  setRendererActive(true);
  expect(rates()).toEqual([144, 144]);
  expect(lowLatencyNet.mock.calls).toEqual([[true], [false], [true]]);
  stop();
});

test("a failing or silent device grants nothing", async () => {
  const { readThermal, setDisplayRate } = await startUp();
  set.mockRejectedValueOnce(new Error("gone")).mockResolvedValueOnce({});
  thermal.mockRejectedValueOnce(new Error("gone")).mockResolvedValueOnce({});
  expect([await setDisplayRate(144), await setDisplayRate(144)]).toEqual([0, 0]);
  expect([await readThermal(), await readThermal()]).toEqual([-1, -1]);
});

test("on the web nothing is polled", async () => {
  const { startDisplayRateControl } = await startUp(false);
  startDisplayRateControl()();
  expect(vi.getTimerCount()).toBe(0);
  expect(set).not.toHaveBeenCalled();
});
