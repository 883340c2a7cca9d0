/** The sequenced music of a world: one step after the other, from its theme's notes. */
import type { ThemeMusic } from "../../sim/types";
import { themeFor } from "../../sim/world/themes";
import { playHiss, playSynthVoice, playTone } from "./voices";

export const LOOP_STEPS = 32;
/** Steps of the bass and the drums, which play twice in a loop. */
const HALF_LOOP = 16;
const CHORD_STEPS = 8;

/** Worlds whose melody is doubled an octave higher and whose snare is soft. */
const AIRY_WORLDS = ["magic", "cloud"];
const HEAVY_WORLDS = ["volcano", "cosmic"];

/** Seconds of one step, a sixteenth note. */
export const stepLength = (music: ThemeMusic): number => 60 / music.tempo / 4;

/** Frequency of a scale degree, in Hz; degrees past the scale's end climb into the next octave. */
function noteFrequency({ root, scale }: ThemeMusic, degree: number, octaveShift: number): number {
  const octave = Math.floor(degree / scale.length);
  return root * 2 ** (octave + octaveShift + scale[degree - octave * scale.length] / 12);
}

function playDrumHit(out: AudioNode, hit: string, time: number, world: string): void {
  if (hit === "k") {
    const [frequency, level] = HEAVY_WORLDS.includes(world) ? [150, 0.16] : [120, 0.09];
    playTone(out, { wave: "sine", frequency, endFrequency: 40, glide: 0.16, time, length: 0.22, level });
  } else if (hit === "s") {
    const level = AIRY_WORLDS.includes(world) ? 0.03 : 0.07;
    if (world === "jungle") playHiss(out, { filter: "bandpass", frequency: 900, time, length: 0.09, level });
    else playHiss(out, { filter: "highpass", frequency: 1800, time, length: 0.16, level });
  } else {
    const frequency = world === "cosmic" ? 9000 : 6000;
    playHiss(out, { filter: "highpass", frequency, time, length: 0.05, level: 0.028 });
  }
}

/** Schedules a step of a world's music, counted from the music's start. */
export function playStep(out: AudioNode, world: string, step: number, beat: number): void {
  const { music } = themeFor(world);
  const s = step % LOOP_STEPS;
  const length = stepLength(music);
  const time = s % 2 === 1 ? beat + length * music.swing : beat;

  const note = music.melody[s];
  if (note >= 0) {
    const ringsOn = music.melody[(s + 1) % LOOP_STEPS] < 0;
    const held = length * (ringsOn ? 1.8 : 0.95);
    const frequency = noteFrequency(music, note, 1);
    playSynthVoice(out, music.brightness, { wave: music.wave, frequency, time, length: held, level: 0.05 });
    if (AIRY_WORLDS.includes(world)) {
      playSynthVoice(out, 6000, {
        wave: "sine",
        frequency: 2 * frequency,
        time,
        length: 0.6 * held,
        level: 0.018,
        detune: 4,
      });
    }
  }

  const bass = music.bass[s % HALF_LOOP];
  if (bass >= 0) {
    const frequency = noteFrequency(music, bass, -1);
    playSynthVoice(out, 700, { wave: music.bassWave, frequency, time, length: 1.6 * length, level: 0.07 });
  }

  if (s % CHORD_STEPS === 0) {
    // Each loop begins one chord later than the one before it.
    const turn = s / CHORD_STEPS + Math.floor(step / LOOP_STEPS);
    for (const degree of music.chords[turn % music.chords.length]) {
      playSynthVoice(out, 1400, {
        wave: music.padWave,
        frequency: noteFrequency(music, degree, 0),
        time,
        length: 7.5 * length,
        level: 0.016,
        detune: degree % 2 === 0 ? -3 : 3,
      });
    }
  }

  const hit = music.drums[s % HALF_LOOP];
  if (hit !== ".") playDrumHit(out, hit, time, world);
}
