/** The one audio context that every sound of the game shares, and the gain fades of its music. */
import { isPageHidden, pageHidden } from "../pageHidden";
import { musicVolume, sfxVolume } from "../settings/audio";

declare global {
  /** The constructor's name in older browsers. */
  var webkitAudioContext: typeof AudioContext | undefined;
}

/** Stands for silence: exponential ramps never reach 0. */
export const SILENCE = 0.0001;

let shared: AudioContext | null = null;

/** Made at the first call; null where the platform has no audio. It may be suspended. */
export function getAudioContext(): AudioContext | null {
  const Context = globalThis.AudioContext ?? globalThis.webkitAudioContext;
  if (!shared && Context) shared = new Context();
  return shared;
}

/** Lets tests and contact sheets listen on a context of their own; null makes the next call build a real one. */
export function setAudioContext(standIn: BaseAudioContext | null): void {
  shared = standIn as AudioContext | null;
}

/** Browsers refuse until the player's first gesture; the listeners below ask again at every gesture. */
export function resumeAudio(context: AudioContext): void {
  if (!isPageHidden() && context.state !== "running") context.resume().catch(() => {});
}

interface Fade {
  from: number;
  to: number;
  /** On the audio clock, in seconds. */
  start: number;
  end: number;
}

/** The latest fade of each gain: not every browser tells a gain's value while it ramps. */
const fades = new WeakMap<GainNode, Fade>();

function currentLevel(node: GainNode): number {
  const fade = fades.get(node);
  if (!fade) return SILENCE;
  const done = Math.min(1, (node.context.currentTime - fade.start) / (fade.end - fade.start));
  return fade.from * (fade.to / fade.from) ** done;
}

/** Ramps a gain from where it stands to a level. */
export function fadeGain(node: GainNode, level: number, seconds: number): void {
  const start = node.context.currentTime;
  const fade = { from: currentLevel(node), to: Math.max(SILENCE, level), start, end: start + seconds };
  fades.set(node, fade);
  node.gain.cancelScheduledValues(start);
  node.gain.setValueAtTime(fade.from, start);
  node.gain.exponentialRampToValueAtTime(fade.to, fade.end);
}

/** A gain stage into the context's output that rises from silence to a level. */
export function createFadeIn(context: BaseAudioContext, level: number, seconds: number): GainNode {
  const node = new GainNode(context, { gain: SILENCE });
  node.connect(context.destination);
  fadeGain(node, level, seconds);
  return node;
}

/** Whether the build has this music file. The game asks for no other. */
export function isBuiltIn(file: string): boolean {
  return import.meta.env.VITE_MUSIC_FILES.split("|").some((name) => file === `/music/${name}`);
}

/** Fetches and decodes a music file; null when that fails. */
export async function fetchTrack(context: BaseAudioContext, file: string): Promise<AudioBuffer | null> {
  try {
    const response = await fetch(file);
    if (!response.ok) throw new Error(`${file}: ${response.status}`);
    return await context.decodeAudioData(await response.arrayBuffer());
  } catch {
    return null;
  }
}

const soundWanted = (): boolean => musicVolume() > 0 || sfxVolume() > 0;

function unlockByGesture(): void {
  const context = soundWanted() && getAudioContext();
  if (context) resumeAudio(context);
}

if (typeof window !== "undefined") {
  // A finger's press gives no permission to sound, only its lift does. The listeners stay for good:
  // phones also suspend the context for a call.
  for (const gesture of ["pointerdown", "pointerup", "keydown"]) {
    window.addEventListener(gesture, unlockByGesture, { capture: true, passive: true });
  }
  pageHidden.subscribe((hidden) => {
    if (!shared) return;
    if (hidden) shared.suspend().catch(() => {});
    else if (soundWanted()) resumeAudio(shared);
  });
}
