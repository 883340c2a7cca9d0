/** The tune of the menus, a slow calypso in F major for the game's own voices. Runs in a page. */
import { MENU_LOOP } from "../../src/shell/audio/menuTrack";
import { playHiss, playSynthVoice, playTone } from "../../src/shell/audio/voices";

/** The bass note, then the chord from below. */
const CHORDS = {
  F: "F2 A3 C4 F4",
  Gm: "G2 Bb3 D4 G4",
  Am: "A2 A3 C4 E4",
  Bb: "Bb2 Bb3 D4 F4",
  C: "C3 G3 C4 E4",
  Dm: "D3 A3 D4 F4",
};

/** A chord and eight eighth notes, "." for none. */
type Bar = [chord: keyof typeof CHORDS, melody: string];

const OPENING: Bar[] = [
  ["F", "A4 . . C5 . . F5 ."],
  ["Am", "E5 . . C5 . . A4 ."],
  ["Bb", "Bb4 . D5 . F5 . . D5"],
  ["C", "E5 . . C5 . . . ."],
];

/** Three parts of eight bars: the theme, an answer, and the theme on its way home. */
const BARS: Bar[] = [
  ...OPENING,
  ["F", "A4 . . C5 . . F5 G5"],
  ["Dm", "A5 . . F5 . . D5 ."],
  ["Gm", "Bb4 . D5 . G5 . F5 D5"],
  ["C", "E5 . . . . . . ."],

  ["Bb", ". . F5 F5 . D5 F5 ."],
  ["C", "G5 . . E5 . . C5 ."],
  ["Am", ". . E5 E5 . C5 E5 ."],
  ["Dm", "F5 . . D5 . . A4 ."],
  ["Bb", ". . D5 F5 . Bb5 . A5"],
  ["F", "A5 . . F5 . . C5 ."],
  ["Gm", "D5 . . G5 . . Bb4 ."],
  ["C", "C5 . D5 . E5 . G5 ."],

  ...OPENING,
  ["Dm", "F5 . . A5 . . F5 ."],
  ["Bb", "D5 . F5 . Bb5 . A5 ."],
  ["C", "G5 . . E5 . . C5 E5"],
  ["F", "F5 . . . . . . ."],
];

/** Seconds. */
const BAR = MENU_LOOP / BARS.length;
const EIGHTH = BAR / 8;
/** The share of an eighth by which every second one is late. */
const SWING = 0.1;

const SEMITONES = ["C", "Db", "D", "Eb", "E", "F", "Gb", "G", "Ab", "A", "Bb", "B"];

/** The frequency of a note such as "Bb4". */
function pitch(note: string): number {
  return 440 * 2 ** (Number(note.at(-1)) - 4 + (SEMITONES.indexOf(note.slice(0, -1)) - 9) / 12);
}

// ---------------------------------------------------------------- the band

/** A steel pan: a round tone, its octave a little later, and the knock of the mallet. */
function playPan(out: AudioNode, frequency: number, time: number): void {
  playTone(out, { wave: "sine", frequency, time, length: 2.6, level: 0.2, attack: 0.008 });
  playTone(out, {
    wave: "sine",
    frequency: 2 * frequency,
    time,
    length: 1.5,
    level: 0.07,
    attack: 0.03,
    detune: 4,
  });
  playTone(out, { wave: "sine", frequency: 3 * frequency, time, length: 0.35, level: 0.03, attack: 0.004 });
}

function playStrum(out: AudioNode, strings: number[], time: number, level: number): void {
  for (const [n, frequency] of strings.entries()) {
    playSynthVoice(out, 2400, {
      wave: "triangle",
      frequency,
      time: time + 0.016 * n,
      length: 1.3,
      level,
      attack: 0.006,
    });
  }
}

function playBass(out: AudioNode, frequency: number, time: number, level: number): void {
  playSynthVoice(out, 900, { wave: "triangle", frequency, time, length: 2.2, level });
}

function playBar(out: AudioNode, index: number): void {
  const [chord, melody] = BARS[index];
  const [root, ...strings] = CHORDS[chord].split(" ").map(pitch);
  const part = Math.floor(index / 8);
  const at = (eighth: number): number => index * BAR + (eighth + SWING * (eighth % 2)) * EIGHTH;

  for (const [eighth, note] of melody.split(" ").entries()) {
    const time = at(eighth);
    const level = eighth % 2 === 0 ? 0.035 : 0.02;
    playHiss(out, { filter: "bandpass", frequency: 6500, time, length: 0.16, level, attack: 0.015 });
    if (note === ".") continue;
    playPan(out, pitch(note), time);
    // The theme comes back with bells above it.
    if (part === 2)
      playTone(out, {
        wave: "sine",
        frequency: 2 * pitch(note),
        time: time + EIGHTH,
        length: 1.6,
        level: 0.025,
      });
  }

  playBass(out, root, at(0), 0.2);
  playBass(out, 1.5 * root, at(3), 0.13);
  playBass(out, root, at(6), 0.14);
  for (const eighth of [2, 5, 6]) playStrum(out, strings, at(eighth), eighth === 5 ? 0.04 : 0.06);
  for (const [n, frequency] of strings.entries()) {
    const detune = n % 2 === 0 ? -4 : 4;
    playTone(out, {
      wave: "sine",
      frequency,
      time: at(0),
      length: 2.4 * BAR,
      level: 0.035,
      attack: 0.25,
      detune,
    });
  }

  // Hand drums join with the answer.
  for (const [eighth, frequency] of part === 0
    ? []
    : [
        [2, 330],
        [7, 250],
      ]) {
    playTone(out, {
      wave: "sine",
      frequency,
      endFrequency: 0.7 * frequency,
      time: at(eighth),
      length: 0.25,
      level: 0.08,
    });
  }
  // A wave runs up the beach.
  if (index % 4 === 3) {
    playHiss(out, {
      filter: "lowpass",
      frequency: 1400,
      endFrequency: 400,
      time: at(0),
      length: 7,
      level: 0.07,
      attack: 1.8,
    });
  }
}

// ---------------------------------------------------------------- the recording

/** Seconds that the last notes ring on. */
const RING_OUT = 6;
const ECHO_SECONDS = 1.6;
/** The loudest sample; encoding adds a little. */
const PEAK = 0.89;

function createEcho(context: BaseAudioContext): ConvolverNode {
  const buffer = context.createBuffer(1, ECHO_SECONDS * context.sampleRate, context.sampleRate);
  const samples = buffer.getChannelData(0);
  for (let i = 0; i < samples.length; i++)
    samples[i] = (2 * Math.random() - 1) * (1 - i / samples.length) ** 4;
  return new ConvolverNode(context, { buffer });
}

/** One round without a seam: what rings on after its end is part of its beginning. */
export async function renderMenuTune(sampleRate: number): Promise<Float32Array> {
  const context = new OfflineAudioContext(1, (MENU_LOOP + RING_OUT) * sampleRate, sampleRate);
  // The menu plays the file very softly: with its peaks pressed down, all of it can be louder.
  const band = new DynamicsCompressorNode(context, {
    threshold: -23,
    knee: 10,
    ratio: 6,
    attack: 0.002,
    release: 0.12,
  });
  band.connect(context.destination);
  band
    .connect(createEcho(context))
    .connect(new GainNode(context, { gain: 0.5 }))
    .connect(context.destination);
  for (let index = 0; index < BARS.length; index++) playBar(band, index);

  const take = (await context.startRendering()).getChannelData(0);
  const round = take.slice(0, MENU_LOOP * sampleRate);
  for (let i = round.length; i < take.length; i++) round[i - round.length] += take[i];
  const peak = round.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  return round.map((sample) => (sample * PEAK) / peak);
}
