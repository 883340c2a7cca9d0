/*
 * Loads the profiler with chosen local storage contents and reads the globals it publishes. Its
 * switch is evaluated once, at import, so storage is stubbed first and the module loaded anew each
 * time. Plain objects stand in for the drawing context.
 */
import { afterEach, expect, test, vi } from "vitest";

async function loadProbe(stored: Record<string, string>) {
  vi.stubGlobal("localStorage", { getItem: (key: string) => stored[key] ?? null });
  vi.resetModules();
  return import("./frameProbe");
}

afterEach(() => {
  vi.unstubAllGlobals();
  globalThis.__probe = undefined;
});

const minutesAgo = (minutes: number) => String(Date.now() - minutes * 60_000);

// "5" fails the test for exceeding 1e12; a future stamp has a negative age, which is below the
// 15-minute limit.
test.each([
  ["never switched on", undefined, false],
  ["switched on just now", minutesAgo(1), true],
  ["switched on too long ago", minutesAgo(16), false],
  ["given a small number", "5", false],
  ["given a time to come", minutesAgo(-60), true],
])("%s", async (_, stamp, enabled) => {
  const probe = await loadProbe({ ...(stamp && { "qm.probe": stamp }), "qm.immortal": "1" });
  expect([probe.probeEnabled, probe.debugImmortal]).toEqual([enabled, enabled]);
  probe.probeFrameStart(0);
  probe.probeFrameEnd();
  expect(globalThis.__probe?.frames).toBe(enabled ? 1 : undefined);
});

test("records late frames with what the frames before them did", async () => {
  const probe = await loadProbe({ "qm.probe": minutesAgo(0) });
  const gl = { draws: 0, drawArrays: () => ++gl.draws, texImage2D: () => {} };
  probe.probeInstrumentGl(gl);
  // The gaps are 12.6 and 12.7 ms, so only the third frame is late. Its record holds the second
  // frame's 2 draws and the first's 1; its own 3 appear only in the totals.
  for (const [time, draws] of [
    [100, 1],
    [112.6, 2],
    [125.3, 3],
  ]) {
    probe.probeFrameStart(time);
    for (let i = 0; i < draws; i++) gl.drawArrays();
    probe.probeFrameEnd();
  }
  expect(gl.draws).toBe(6);
  expect(globalThis.__probe).toMatchObject({
    frames: 3,
    late: [{ at: 125, gap: 12.7, parts: { "#draw": 2 }, before: { "#draw": 1 } }],
    totals: { "#draw": 6 },
  });
});

test("names who uploads large textures", async () => {
  const probe = await loadProbe({ "qm.probe": minutesAgo(0) });
  const gl = { texImage2D: (..._: unknown[]) => {} };
  probe.probeInstrumentGl(gl);
  function paintIsland() {
    // 256 × 256 × 4 / 1024 gives 256 KB, above the limit of 64; the 8 × 8 upload rounds to 0 and
    // adds no key.
    gl.texImage2D(0, 0, 0, { width: 256, height: 256 });
    gl.texImage2D(0, 0, 0, 8, 8, 0);
  }
  paintIsland();
  expect(Object.keys(globalThis.__probeBig!)).toEqual([
    expect.stringMatching(/^texImage2D 256KB paintIsland < /),
  ]);
});
