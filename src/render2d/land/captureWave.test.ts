/*
 * Checks the timing and the colour stops of the capture wave with plain numbers, without a canvas.
 */
import { expect, test } from "vitest";
import { paintWaveDuration } from "../../sim/effects";
import { paintWaveFront, paintWaveStops } from "./captureWave";

test("a capture wave runs out to its reach, fades and ends", () => {
  const wave = { reach: 20, dur: paintWaveDuration(900) };
  expect(wave.dur).toBeCloseTo(0.7);
  expect(paintWaveFront(wave, -0.01)).toBeNull();
  // Half the time is left, so r = 20 * (1 - 0.5 ** 3) = 17.5, and the band is 0.22 * 20 = 4.4.
  expect(paintWaveFront(wave, 0.35)).toMatchObject({ r: 17.5, band: 4.4, front: 1, veil: 0.55 });
  expect(paintWaveFront(wave, 0.7)).toMatchObject({ r: 20, front: 1, veil: 0 });
  expect(paintWaveFront(wave, 0.88)?.front).toBeCloseTo(0);
  // The tint ends at 0.7 + 0.5 = 1.2 seconds.
  expect(paintWaveFront(wave, 1.21)).toBeNull();
});

test("the wave's stops never run backwards", () => {
  // Early on the radius is smaller than the band, where the inner stops would turn negative
  // without their limits.
  for (const t of [0, 0.01, 0.05, 0.3]) {
    const front = paintWaveFront({ reach: 5, dur: 0.4 }, t);
    const distances = paintWaveStops(front!).map(([distance]) => distance);
    expect(distances).toEqual([...distances].sort((a, b) => a - b));
  }
});
