/*
 * Checks with fake timers how `watchTopPlayers` gathers changes. The row feed is mocked, so the
 * test takes the `onChange` handed to it and calls it every 100 ms itself.
 */
import { afterEach, expect, test, vi } from "vitest";
import { watchRows } from "../../core/rowFeeds";
import { isPageHidden } from "../../shell/pageHidden";
import { watchTopPlayers } from "./topPlayers";

vi.mock("../../core/rowFeeds", () => ({ watchRows: vi.fn(() => () => {}) }));
vi.mock("../../shell/pageHidden", () => ({ isPageHidden: vi.fn() }));

afterEach(() => vi.useRealTimers());

test("a busy table is told of every two seconds, and not to a hidden page or a closed board", () => {
  vi.useFakeTimers();
  const changed = vi.fn();
  const stop = watchTopPlayers(changed);
  const [{ onChange }] = vi.mocked(watchRows).mock.calls[0][1];
  function changeFor(ms: number): void {
    for (let passed = 0; passed < ms; passed += 100) {
      onChange({} as never);
      vi.advanceTimersByTime(100);
    }
  }

  // The first change starts a wait of 2000 ms and the first one after it fires starts the next,
  // which makes five calls in 10,000 ms.
  changeFor(10_000);
  expect(changed).toHaveBeenCalledTimes(5);
  vi.mocked(isPageHidden).mockReturnValue(true);
  changeFor(4000);
  vi.mocked(isPageHidden).mockReturnValue(false);
  // Leaves a wait half done, so that `stop` has a pending timer to clear.
  changeFor(1000);
  stop();
  vi.runAllTimers();
  expect(changed).toHaveBeenCalledTimes(5);
});
