/** The sounds of a world under its music: beds of noise, drones, and calls that come at random. */
import type { SoundLayer } from "../../sim/types";
import { themeFor } from "../../sim/world/themes";
import { musicState, startEndless } from "./musicState";
import { noiseBuffer, playHiss, playSynthVoice, playTone } from "./voices";

const chance = Math.random;

interface Bed {
  /**
   * Not yet started when it is handed over: `startBed` starts it, and a scheduled source can be
   * started only once.
   */
  source: AudioScheduledSourceNode;
  filter: BiquadFilterOptions;
  /**
   * The middle gain around which the tremolo swings, not a peak.
   */
  level: number;
  /** How often the level swings in a second, and how far, as a part of it. */
  tremolo: number;
  depth: number;
}

/**
 * Wires source, filter, gain and master in a row. A second, slow oscillator feeds the gain's own
 * parameter. For `ocean`, level 0.05 and depth 0.7 give a swing of 0.035 either way, so the gain
 * moves between 0.015 and 0.085 about every nine seconds.
 */
function startBed(master: GainNode, { source, filter, level, tremolo, depth }: Bed): void {
  const { context } = master;
  const gain = new GainNode(context, { gain: level });
  source.connect(new BiquadFilterNode(context, filter)).connect(gain).connect(master);
  startEndless(master, source);
  // A steady bed, such as the 110 Hz drone of `jungle`, needs no second oscillator.
  if (tremolo === 0) return;
  const swing = new OscillatorNode(context, { frequency: tremolo });
  // A signal connected to a parameter is added to the parameter's own value. Scaling by `level`
  // keeps the swing in proportion, and a depth below 1 keeps the gain above zero.
  swing.connect(new GainNode(context, { gain: depth * level })).connect(gain.gain);
  // The swing has no end of its own either. Registered under the same master, it is stopped by
  // `retireGain` along with the source it modulates.
  startEndless(master, swing);
}

function startDrone(
  master: GainNode,
  frequency: number,
  type: OscillatorType,
  cutoff: number,
  level: number,
  tremolo = 0,
): void {
  const source = new OscillatorNode(master.context, { type, frequency });
  // Without a type the filter is a lowpass, so `cutoff` dulls the overtones of the richer waves.
  startBed(master, { source, filter: { frequency: cutoff }, level, tremolo, depth: 0.6 });
}

function startNoiseBed(
  master: GainNode,
  type: BiquadFilterType,
  frequency: number,
  level: number,
  tremolo: number,
): void {
  const buffer = noiseBuffer(master.context);
  // The buffer is finite, so it must loop to last until the master is retired.
  const source = new AudioBufferSourceNode(master.context, { buffer, loop: true });
  startBed(master, { source, filter: { type, frequency, Q: 0.8 }, level, tremolo, depth: 0.7 });
}

/** Layers that sound all the time. */
const BEDS: Partial<Record<SoundLayer, (master: GainNode) => void>> = {
  ocean: (master) => startNoiseBed(master, "lowpass", 420, 0.05, 0.11),
  coast: (master) => startNoiseBed(master, "lowpass", 320, 0.04, 0.07),
  wind: (master) => startNoiseBed(master, "bandpass", 700, 0.014, 0.05),
  jungle(master) {
    startNoiseBed(master, "bandpass", 1600, 0.012, 0.3);
    startDrone(master, 110, "sine", 300, 0.012);
  },
  magic(master) {
    // The two drones swing at different rates, one in 5 seconds and the other in about 7.7, so
    // their swells keep drifting apart and together.
    startDrone(master, 220, "sine", 900, 0.012, 0.2);
    startDrone(master, 330, "sine", 900, 0.008, 0.13);
  },
  volcano(master) {
    // With a cutoff of 160 Hz, mainly the sawtooth's first three partials come through: 48, 96 and
    // 144 Hz.
    startDrone(master, 48, "sawtooth", 160, 0.05, 0.5);
    startNoiseBed(master, "lowpass", 180, 0.03, 0.25);
  },
  sky(master) {
    startNoiseBed(master, "bandpass", 1100, 0.012, 0.08);
    startDrone(master, 293, "sine", 1200, 0.006, 0.1);
  },
  cosmic(master) {
    startDrone(master, 36, "sawtooth", 120, 0.03, 0.07);
    startDrone(master, 523, "sine", 2000, 0.004, 0.31);
  },
  candy: (master) => startDrone(master, 392, "triangle", 1400, 0.008, 0.22),
  carnival(master) {
    startNoiseBed(master, "bandpass", 900, 0.01, 0.12);
    startDrone(master, 174, "square", 800, 0.005, 0.4);
  },
  frost(master) {
    startNoiseBed(master, "highpass", 2600, 0.016, 0.06);
    startDrone(master, 261, "sine", 1600, 0.006, 0.15);
  },
  reef(master) {
    startNoiseBed(master, "lowpass", 260, 0.045, 0.14);
    startDrone(master, 88, "sine", 240, 0.014, 0.2);
  },
  scifi(master) {
    startDrone(master, 55, "sawtooth", 200, 0.024, 0.09);
    startDrone(master, 660, "sine", 2400, 0.004, 0.28);
  },
  spooky(master) {
    startDrone(master, 73, "triangle", 220, 0.02, 0.5);
    startNoiseBed(master, "bandpass", 500, 0.01, 0.4);
  },
};

/** Layers that call now and then. */
const CALLS: Partial<Record<SoundLayer, (out: AudioNode, time: number) => void>> = {
  birds(out, time) {
    // Drawn once per call, so its two to four chirps share one pitch. At 1800 Hz each glides up to
    // 2520 Hz.
    const frequency = 1800 + 1400 * chance();
    const chirps = 2 + Math.floor(3 * chance());
    for (let i = 0; i < chirps; i++) {
      playTone(out, {
        wave: "sine",
        frequency,
        endFrequency: 1.4 * frequency,
        glide: 0.08,
        time: time + 0.13 * i,
        length: 0.1,
        level: 0.02,
        attack: 0.02,
      });
    }
  },
  insects(out, time) {
    const wings = new OscillatorNode(out.context, { type: "square", frequency: 3800 + 1200 * chance() });
    const beat = new OscillatorNode(out.context, { frequency: 22 });
    const gain = new GainNode(out.context);
    gain.gain.setValueAtTime(0.006, time);
    gain.gain.linearRampToValueAtTime(0.0001, time + 0.9);
    wings.connect(gain).connect(out);
    // The beat adds up to 0.006 either way to a gain that starts at 0.006, so at first the buzz
    // pulses between silence and 0.012, 22 times a second.
    beat.connect(new GainNode(out.context, { gain: 0.006 })).connect(gain.gain);
    for (const source of [wings, beat]) {
      source.start(time);
      // These oscillators bypass `startEndless`, so they need a stop time of their own. It lies
      // just after the ramp's end.
      source.stop(time + 0.95);
    }
  },
  sparkle(out, time) {
    const base = 1200 + 1600 * chance();
    for (let i = 0; i < 4; i++) {
      // Each note is a fifth above the last: a base of 1200 gives 1200, 1800, 2700 and 4050 Hz.
      const frequency = base * 1.5 ** i;
      playSynthVoice(out, 9000, { wave: "sine", frequency, time: time + 0.07 * i, length: 0.5, level: 0.02 });
    }
  },
  lava(out, time) {
    const frequency = 90 + 60 * chance();
    playTone(out, { wave: "sine", frequency, endFrequency: 35, glide: 0.25, time, length: 0.3, level: 0.06 });
    playHiss(out, { filter: "lowpass", frequency: 500, time, length: 0.25, level: 0.02 });
  },
  energy(out, time) {
    const frequency = 300 + 900 * chance();
    const endFrequency = 3 * frequency;
    playTone(out, { wave: "sawtooth", frequency, endFrequency, glide: 0.2, time, length: 0.3, level: 0.012 });
  },
  bubbles(out, time) {
    const frequency = 320 + 260 * chance();
    const endFrequency = 2.4 * frequency;
    playTone(out, { wave: "sine", frequency, endFrequency, glide: 0.12, time, length: 0.16, level: 0.02 });
  },
  chimes(out, time) {
    const base = 700 + 500 * chance();
    for (let i = 0; i < 3; i++) {
      // Steps of a major third: 700, 875 and about 1094 Hz for the lowest base. Notes of 0.9
      // seconds that start 0.16 apart overlap into a chord.
      const frequency = base * 1.25 ** i;
      playSynthVoice(out, 6000, {
        wave: "triangle",
        frequency,
        time: time + 0.16 * i,
        length: 0.9,
        level: 0.016,
      });
    }
  },
  crowd(out, time) {
    playHiss(out, { filter: "lowpass", frequency: 900, time, length: 1.4, level: 0.012 });
    // About one call in three goes on to add a voice, half a second into the murmur.
    if (chance() >= 0.35) return;
    const frequency = 520 + 200 * chance();
    playSynthVoice(out, 3000, { wave: "square", frequency, time: time + 0.5, length: 0.3, level: 0.012 });
  },
  owl(out, time) {
    playSynthVoice(out, 1400, { wave: "sine", frequency: 380, time, length: 0.32, level: 0.022 });
    // Starts 0.04 seconds after the first note's length is over, lower and softer.
    playSynthVoice(out, 1200, { wave: "sine", frequency: 300, time: time + 0.36, length: 0.4, level: 0.018 });
  },
};

/**
 * Keeps a chain of timers going, in which each call sets the next. Only one timer per layer is
 * pending, and its handle lies in `musicState`, so `clearMusicTimers` breaks the chain. The layer
 * must have an entry in `CALLS`.
 */
function scheduleAmbientCalls(layer: SoundLayer, master: GainNode, delay: number): void {
  const call = (): void => {
    // On a suspended clock the calls would pile up and sound all at once when it runs again.
    if (master.context.state === "running") CALLS[layer]!(master, master.context.currentTime + 0.02);
    // Also runs when the call was skipped, so the layer is heard again once the context runs. The
    // wait is 1.5 to 6 seconds.
    scheduleAmbientCalls(layer, master, 1500 + 4500 * chance());
  };
  // Replaces the handle of the timer that has just fired. Starting a layer twice without clearing
  // in between would lose the first chain's handle, and that chain could no longer be stopped.
  musicState.ambienceTimers.set(layer, setTimeout(call, delay));
}

/** Starts a world's layers; they end with their master gain and the timers of the music. */
export function startAmbienceLayers(world: string, master: GainNode): void {
  for (const layer of themeFor(world).music.layers) {
    BEDS[layer]?.(master);
    // Beds begin at once, while first calls wait a random 0.8 to 3.3 seconds, so several layers
    // don't sound together. This check is what allows the `!` in `scheduleAmbientCalls`.
    if (CALLS[layer]) scheduleAmbientCalls(layer, master, 800 + 2500 * chance());
  }
}
