import { Vector2 } from "three";
import { GRID } from "../../core/tuning";
import { paintWaveFront } from "../../render2d/land/captureWave";
import type { MatchState } from "../../sim/types";
import { byteTexture } from "./dataTexture";

/** The shader's inputs for the wave that sweeps over the land which the local player has just captured. */
export class CaptureWave {
  /** Full on the captured cells. */
  readonly texture = byteTexture(GRID.w, GRID.h, 1);
  readonly uniforms = {
    freshTex: { value: this.texture },
    waveOn: { value: false },
    /** Its origin and the radius that it has reached, in cells. */
    waveO: { value: new Vector2() },
    waveR: { value: 0 },
    waveBand: { value: 0 },
    waveFront: { value: 0 },
    waveGlaze: { value: 0 },
    waveVeil: { value: 0 },
  };
  /** Serial of the wave in the texture. */
  private shown = -1;

  update({ paintWave: wave, fxTime }: MatchState): void {
    const { uniforms, texture } = this;
    const front = wave && paintWaveFront(wave, fxTime - wave.at);
    uniforms.waveOn.value = Boolean(front);
    if (!wave || !front) return;
    if (wave.n !== this.shown) {
      this.shown = wave.n;
      const cells = texture.image.data.fill(0);
      for (let i = 0; i < wave.runs.length; i += 2) cells.fill(255, wave.runs[i], wave.runs[i + 1] + 1);
      texture.needsUpdate = true;
    }
    uniforms.waveO.value.set(wave.ox, wave.oy);
    uniforms.waveR.value = front.r;
    uniforms.waveBand.value = front.band;
    uniforms.waveFront.value = front.front;
    uniforms.waveGlaze.value = front.glaze;
    uniforms.waveVeil.value = front.veil;
  }
}
