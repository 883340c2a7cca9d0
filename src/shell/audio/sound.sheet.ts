/*
 * Renders each sound offline, draws its waveform in a cell and throws when the samples are silent,
 * clipped or click. soundCell does all of this: it makes a short-lived context the shared one,
 * lets the given callback schedule its sound, renders and measures. The effects page passes
 * callbacks that take no context, while the music page builds a master gain on it and runs the
 * sequencer through one loop. Since the curve is drawn before the checks, it is on the canvas even
 * when the cell fails.
 */
import { type SheetCell, sheet } from "../../core/sheet";
import { POWER_UPS, type PowerUpKind } from "../../core/tuning";
import { WORLD_THEMES } from "../../sim/world/themes";
import { setAudioSettings } from "../settings/audio";
import { SILENCE, setAudioContext } from "./context";
import * as effects from "./effects";
import { worldMusicLevel } from "./musicState";
import { LOOP_STEPS, playStep, stepLength } from "./sequencer";

const SAMPLE_RATE = 44100;
/** Quieter than this at its loudest counts as silent. */
const AUDIBLE = 0.01;
/** A sound whose first or last step is larger clicks. */
const CLICK = 0.005;

/** A sound's curve; throws when it is silent, clipped, or clicks. */
function soundCell(label: string, seconds: number, play: (context: OfflineAudioContext) => void): SheetCell {
  return {
    label,
    w: 220,
    h: 90,
    async draw(ctx, w, h) {
      const context = new OfflineAudioContext(1, seconds * SAMPLE_RATE, SAMPLE_RATE);
      // Full volume, set before anything plays, so that the peak doesn't depend on the settings in
      // force.
      setAudioSettings({ muted: false, master: 1, music: 1, sfx: 1 });
      // No await stands between setting the context and playing, so no other cell can swap it in
      // between.
      setAudioContext(context);
      play(context);
      const samples = (await context.startRendering()).getChannelData(0);
      setAudioContext(null);

      // Folds over the samples instead of spreading them into Math.max, which fails on arrays this
      // long. An empty part gives 0.
      const loudest = (part: Float32Array): number =>
        part.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
      const peak = loudest(samples);
      const columns = w - 8;
      const width = samples.length / columns;
      ctx.fillStyle = "#3a2a8c";
      for (let x = 0; x < columns; x++) {
        // Scaled to the sound's own peak, so a quiet sound fills the cell too: with h = 90 the
        // loudest column is 1 + 66 = 67 high.
        const height = 1 + (loudest(samples.subarray(x * width, (x + 1) * width)) / peak) * (h - 24);
        ctx.fillRect(x + 4, (h - 12 - height) / 2, 1, height);
      }
      ctx.font = "11px sans-serif";
      ctx.fillText(`peak ${peak.toFixed(3)}   ${seconds.toFixed(1)} s`, 6, h - 4);

      if (peak < AUDIBLE) throw new Error("silent");
      if (peak >= 1) throw new Error("clipped");
      const sounds = (sample: number): boolean => Math.abs(sample) > SILENCE;
      // The check for silence has to come first, because without a sample above SILENCE both
      // searches find nothing.
      const edges = [samples.find(sounds)!, samples.findLast(sounds)!];
      if (edges.some((sample) => Math.abs(sample) > CLICK)) {
        throw new Error(`clicks: ${edges.map((sample) => sample.toFixed(3)).join(", ")}`);
      }
    },
  };
}

/**
 * The seconds must outlast the sound, or the cut at the end counts as a click. soundCell passes
 * its context to play, and the chime's arrow function drops that argument.
 */
const EFFECTS: Record<string, [seconds: number, play: () => void]> = {
  "capture chime": [0.5, () => effects.playCaptureChime()],
  "rising run": [1.5, effects.playRisingRun],
  "box open": [0.5, effects.playBoxOpen],
  coin: [0.3, effects.playCoin],
  dash: [0.3, effects.playDash],
  "dash blocked": [0.3, effects.playDashBlocked],
  "knock-out": [0.3, effects.playKo],
  win: [1, effects.playWin],
  lose: [1, effects.playLose],
  click: [0.2, effects.playClick],
};

const POWER_UP_KINDS = Object.keys(POWER_UPS) as PowerUpKind[];

export default sheet({
  title: "Sounds",
  pages: () => [
    {
      name: "effects",
      cells: () => [
        ...Object.entries(EFFECTS).map(([label, [seconds, play]]) => soundCell(label, seconds, play)),
        ...POWER_UP_KINDS.map((kind) => soundCell(`power-up ${kind}`, 1, () => effects.playPowerUp(kind))),
      ],
    },
    {
      name: "music",
      cells: () =>
        Object.values(WORLD_THEMES).map(({ id, music }) => {
          const step = stepLength(music);
          // The eight extra steps let the last notes fade: the bass of step 31 lasts 1.6 steps and
          // so ends after the loop's 32.
          return soundCell(id, (LOOP_STEPS + 8) * step, (context) => {
            const master = new GainNode(context, { gain: worldMusicLevel() });
            master.connect(context.destination);
            for (let i = 0; i < LOOP_STEPS; i++) playStep(master, id, i, i * step);
          });
        }),
    },
  ],
});
