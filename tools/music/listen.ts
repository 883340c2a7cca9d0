/** Measures the menu's music as a player gets it: decoded from its file and looped by the game. Runs in a page. */
import { createMenuSource, MENU_LOOP, MENU_MARGIN, MENU_MUSIC_LEVEL } from "../../src/shell/audio/menuTrack";
import { worldMusicLevel } from "../../src/shell/audio/musicState";
import { playStep, stepLength } from "../../src/shell/audio/sequencer";
import { setAudioSettings } from "../../src/shell/settings/audio";
import { WORLD_THEMES } from "../../src/sim/world/themes";

export interface Hearing {
  /** Mean levels at full volume in dB below full scale; the worlds' from the softest to the loudest. */
  menu: number;
  worlds: number[];
  /** The loudest sample of the file. */
  peak: number;
  /** How far, at most, the sound after the loop's jump is from what the file would have gone on with. */
  seam: number;
}

/** Not the file's: devices convert it. */
const SAMPLE_RATE = 44100;
const WORLD_STEPS = 64;

async function record(seconds: number, gain: number, play: (out: AudioNode) => void): Promise<Float32Array> {
  const context = new OfflineAudioContext(1, Math.round(seconds * SAMPLE_RATE), SAMPLE_RATE);
  const out = new GainNode(context, { gain });
  out.connect(context.destination);
  play(out);
  return (await context.startRendering()).getChannelData(0);
}

function decibels(samples: Float32Array): number {
  return 10 * Math.log10(samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length);
}

const largest = (samples: Float32Array): number =>
  samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);

export async function listenTo(file: Uint8Array<ArrayBuffer>): Promise<Hearing> {
  const buffer = await new OfflineAudioContext(1, 1, SAMPLE_RATE).decodeAudioData(file.buffer);
  const straight = buffer.getChannelData(0);
  const looped = await record(MENU_LOOP + 1.5 * MENU_MARGIN, 1, (out) => {
    const source = createMenuSource(out.context, buffer);
    source.connect(out);
    source.start();
  });

  setAudioSettings({ muted: false, master: 1, music: 1, sfx: 1 });
  const worlds: number[] = [];
  for (const { id, music } of Object.values(WORLD_THEMES)) {
    const step = stepLength(music);
    const samples = await record(WORLD_STEPS * step, worldMusicLevel(), (out) => {
      for (let n = 0; n < WORLD_STEPS; n++) playStep(out, id, n, n * step);
    });
    worlds.push(decibels(samples));
  }

  return {
    menu: decibels(looped) + 20 * Math.log10(MENU_MUSIC_LEVEL),
    worlds: worlds.sort((a, b) => a - b),
    peak: largest(straight),
    seam: largest(looped.map((sample, i) => sample - straight[i])),
  };
}
