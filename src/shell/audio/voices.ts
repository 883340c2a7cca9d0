/** What every synthesised sound is made of. Times are in seconds on the audio clock, frequencies in Hz. */
import { SILENCE } from "./context";

interface Envelope {
  time: number;
  /** From the start until silence. */
  length: number;
  /** Gain at the peak. */
  level: number;
  /** How long the level takes to rise; when absent, just long enough not to click. */
  attack?: number;
}

interface Tone extends Envelope {
  wave: OscillatorType;
  frequency: number;
  /** Where the pitch glides to; it stands still when absent. */
  endFrequency?: number;
  /** How long it glides; over the whole length when absent. */
  glide?: number;
  /** In cents. */
  detune?: number;
}

interface Hiss extends Envelope {
  filter: BiquadFilterType;
  frequency: number;
  /** Where the filter glides to; it stands still when absent. */
  endFrequency?: number;
  q?: number;
}

function glideTo(param: AudioParam, from: number, to: number, start: number, end: number): void {
  param.setValueAtTime(from, start);
  param.exponentialRampToValueAtTime(to, end);
}

function envelope(out: AudioNode, { time, length, level, attack = 0.002 }: Envelope): GainNode {
  const node = new GainNode(out.context, { gain: SILENCE });
  glideTo(node.gain, SILENCE, level, time, time + attack);
  node.gain.exponentialRampToValueAtTime(SILENCE, time + length);
  node.connect(out);
  return node;
}

export function playTone(out: AudioNode, tone: Tone): void {
  const { wave, frequency, endFrequency, time, length, glide = length, detune } = tone;
  const source = new OscillatorNode(out.context, { type: wave, frequency, detune });
  if (endFrequency) glideTo(source.frequency, frequency, endFrequency, time, time + glide);
  source.connect(envelope(out, tone));
  source.start(time);
  source.stop(time + length + 0.02);
}

/** A tone that grows duller while it fades, from a low-pass cutoff on. */
export function playSynthVoice(out: AudioNode, cutoff: number, tone: Tone): void {
  const filter = new BiquadFilterNode(out.context);
  glideTo(filter.frequency, cutoff, Math.max(120, 0.35 * cutoff), tone.time, tone.time + tone.length);
  filter.connect(out);
  playTone(filter, { attack: 0.02, ...tone });
}

let noise: AudioBuffer | undefined;

/** Two seconds of white noise, shared by everything that hisses. */
export function noiseBuffer(context: BaseAudioContext): AudioBuffer {
  if (!noise) {
    noise = context.createBuffer(1, 2 * context.sampleRate, context.sampleRate);
    const samples = noise.getChannelData(0);
    for (let i = 0; i < samples.length; i++) samples[i] = Math.random() * 2 - 1;
  }
  return noise;
}

/** Filtered noise, from another place of the buffer each time. */
export function playHiss(out: AudioNode, hiss: Hiss): void {
  const { filter: type, frequency, endFrequency, q = 1, time, length } = hiss;
  const buffer = noiseBuffer(out.context);
  const source = new AudioBufferSourceNode(out.context, { buffer, loop: true });
  const filter = new BiquadFilterNode(out.context, { type, frequency, Q: q });
  if (endFrequency) glideTo(filter.frequency, frequency, endFrequency, time, time + length);
  source.connect(filter).connect(envelope(out, hiss));
  source.start(time, Math.random() * buffer.duration);
  source.stop(time + length + 0.02);
}
