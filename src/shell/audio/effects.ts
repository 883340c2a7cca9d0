/** The sound effects of the game. All are synthesised at the moment they are needed. */
import type { PowerUpKind } from "../../core/tuning";
import { sfxVolume } from "../settings/audio";
import { getAudioContext, resumeAudio } from "./context";
import { playHiss, playTone } from "./voices";

/** One part of an effect, scheduled from now on. */
type Sound = (context: AudioContext) => void;

/** The context to play on; null while effects are switched off, which also keeps it from being made. */
function effectsContext(): AudioContext | null {
  const context = sfxVolume() > 0 ? getAudioContext() : null;
  if (context) resumeAudio(context);
  return context;
}

function playEffect(sounds: readonly Sound[]): void {
  const context = effectsContext();
  if (context) for (const sound of sounds) sound(context);
}

const loudness = (level: number): number => Math.max(0.0002, level * sfxVolume());

/** Frequencies in Hz, delay and length in seconds, level as peak gain at full volume. */
function tone(
  frequency: number,
  endFrequency: number,
  delay: number,
  length: number,
  level: number,
  wave: OscillatorType,
  attack = 0.02,
): Sound {
  return (context) => {
    const time = context.currentTime + delay;
    playTone(context.destination, {
      wave,
      frequency,
      endFrequency,
      time,
      length,
      level: loudness(level),
      attack,
    });
  };
}

/** A short puff of noise around a frequency. */
function burst(delay: number, length: number, level: number, frequency: number): Sound {
  return (context) => {
    const time = context.currentTime + delay;
    const fade = new GainNode(context);
    fade.gain.setValueAtTime(1, time);
    fade.gain.linearRampToValueAtTime(0, time + length);
    fade.connect(context.destination);
    playHiss(fade, { filter: "bandpass", frequency, time, length, level: loudness(level) });
  };
}

interface SweepShape {
  filter: BiquadFilterType;
  from: number;
  to?: number;
  q?: number;
  /** Rises past its middle instead of starting at its peak. */
  swell?: boolean;
}

function sweep(delay: number, length: number, level: number, shape: SweepShape): Sound {
  return (context) =>
    playHiss(context.destination, {
      filter: shape.filter,
      frequency: shape.from,
      endFrequency: shape.to,
      q: shape.q,
      time: context.currentTime + delay,
      length,
      level: loudness(level),
      attack: shape.swell ? 0.55 * length : undefined,
    });
}

/** The overtones of struck metal. */
const BELL_RATIOS = [1, 2.76, 5.4, 8.93, 13.3];

const bell = (delay: number, base: number, length: number, level: number): Sound[] =>
  BELL_RATIOS.map((ratio, k) => {
    const frequency = base * ratio;
    return tone(frequency, 0.999 * frequency, delay, length / (1 + 0.5 * k), level / (1 + 0.8 * k), "sine");
  });

const WAVES: OscillatorType[] = ["sine", "triangle", "square", "sawtooth"];

/** Lets the game sound: call it in the player's first gesture on a match page. */
export function unlockAudio(): void {
  const context = effectsContext();
  // A browser builds the tables of a wave at its first use, which would stall the frame of the first fall.
  if (context) for (const type of WAVES) new OscillatorNode(context, { type });
}

/** The offset, in Hz, lifts the whole chime. */
export function playCaptureChime(offset = 80): void {
  playEffect([
    tone(520 + offset, 700 + offset, 0, 0.16, 0.14, "triangle"),
    tone(660 + offset, 900 + offset, 0.07, 0.18, 0.12, "triangle"),
    tone(880 + offset, 1180 + offset, 0.14, 0.24, 0.1, "sine"),
  ]);
}

const RISING_RUN = Array.from({ length: 20 }, (_, n) => {
  const level = n < 14 ? 0.11 : 0.11 * (1 - (n - 13) / 8);
  return tone(300 + 55 * n, 520 + 70 * n, 0.065 * n, 0.09, level, "sine", 0.004);
});

export const playRisingRun = (): void => playEffect(RISING_RUN);

const BOX_OPEN = [
  tone(300, 620, 0, 0.1, 0.16, "square"),
  burst(0.02, 0.12, 0.1, 2400),
  tone(980, 1500, 0.1, 0.22, 0.1, "sine"),
];

export const playBoxOpen = (): void => playEffect(BOX_OPEN);

const COIN = [tone(220, 140, 0, 0.05, 0.07, "sine"), tone(1760, 2000, 0.02, 0.07, 0.034, "sine")];

export const playCoin = (): void => playEffect(COIN);

const DASH = [sweep(0, 0.18, 0.34, { filter: "bandpass", from: 900, to: 5000, q: 3, swell: true })];

export const playDash = (): void => playEffect(DASH);

const KO = [burst(0, 0.05, 0.09, 2600), tone(180, 70, 0.02, 0.16, 0.09, "square")];

export const playKo = (): void => playEffect(KO);

const WIN = [
  ...[523, 659, 784, 1047].map((f, n) => tone(f, 1.02 * f, 0.11 * n, 0.32, 0.13, "triangle")),
  burst(0.44, 0.4, 0.08, 3200),
];

export const playWin = (): void => playEffect(WIN);

const LOSE = [
  tone(420, 147, 0, 0.35, 0.18, "square"),
  tone(260, 91, 0.12, 0.45, 0.16, "sawtooth"),
  tone(120, 42, 0.3, 0.6, 0.14, "triangle"),
];

export const playLose = (): void => playEffect(LOSE);

const CLICK = [tone(660, 880, 0, 0.07, 0.09, "triangle")];

export const playClick = (): void => playEffect(CLICK);

const POWER_UP = [tone(420, 900, 0, 0.18, 0.12, "sawtooth"), tone(700, 1320, 0.1, 0.26, 0.1, "triangle")];

/** What some kinds add to the common sound. */
const POWER_UP_LAYERS: Partial<Record<PowerUpKind, readonly Sound[]>> = {
  SHIELD: [
    sweep(0, 0.05, 0.081, { filter: "highpass", from: 2500 }),
    ...bell(0, 520, 0.7, 0.045),
    tone(180, 90, 0, 0.12, 0.03825, "triangle"),
  ],
  FREEZE: [
    sweep(0, 0.9, 0.0992, { filter: "bandpass", from: 6000, to: 2500, q: 3, swell: true }),
    sweep(0, 0.9, 0.0434, { filter: "highpass", from: 9000, swell: true }),
    ...[2093, 2637, 3136].map((f, n) => tone(f, 0.999 * f, 0.25 + 0.09 * n, 0.5, 0.0155, "sine")),
  ],
  MAGNET: [
    sweep(0, 0.03, 0.14, { filter: "highpass", from: 2000 }),
    tone(2400, 200, 0, 0.12, 0.054, "square"),
    sweep(0.03, 0.25, 0.084, { filter: "bandpass", from: 5000, to: 2000, q: 6 }),
  ],
  SPEED: [sweep(0, 0.45, 0.28, { filter: "bandpass", from: 400, to: 3500, q: 2.5, swell: true })],
  DASH,
};

export function playPowerUp(kind?: PowerUpKind | null): void {
  playEffect([...POWER_UP, ...((kind && POWER_UP_LAYERS[kind]) ?? [])]);
}

const THUD_PAUSE_MS = 250;
let lastThud = Number.NEGATIVE_INFINITY;

/** A low thud for a dash that isn't ready; holding the key doesn't drum. */
export function playDashBlocked(): void {
  if (performance.now() - lastThud < THUD_PAUSE_MS) return;
  const context = effectsContext();
  if (!context) return;
  lastThud = performance.now();
  const dull = new BiquadFilterNode(context, { frequency: 650, Q: 0.7 });
  dull.connect(context.destination);
  for (const [frequency, level] of [
    [98, 0.12],
    [147, 0.045],
  ]) {
    playTone(dull, {
      wave: "sawtooth",
      frequency,
      endFrequency: 0.98 * frequency,
      time: context.currentTime,
      length: 0.16,
      level: loudness(level),
      attack: 0.005,
    });
  }
}
