import { readJson, readText, writeJson, writeText } from "../../core/storage";
import { createStore, useStore } from "../../core/store";
import { settingsSync } from "./settingsSync";

export interface AudioSettings {
  muted: boolean;
  /** Volumes, 0 to 1. */
  master: number;
  music: number;
  sfx: number;
}

const DEFAULTS: Readonly<AudioSettings> = { muted: false, master: 1, music: 1, sfx: 0.4 };

const KEY = "quillmoor.audio.v1";
const RESET_KEY = "quillmoor.audio.reset";
/** Volumes stored before this mark was written go back to the defaults, once. Another mark would do it again. */
const RESET_MARK = "2026-10-24";

/** Makes settings of values that may be missing or damaged. */
export function parseAudioSettings(stored: unknown): AudioSettings {
  const values = Object(stored) as Record<string, unknown>;
  const volume = (key: "master" | "music" | "sfx"): number =>
    Number.isFinite(values[key]) ? Math.min(1, Math.max(0, values[key] as number)) : DEFAULTS[key];
  return {
    muted: values.muted === true,
    master: volume("master"),
    music: volume("music"),
    sfx: volume("sfx"),
  };
}

const audio = createStore<AudioSettings>(() => {
  const stored = parseAudioSettings(readJson(KEY));
  if (readText(RESET_KEY) === RESET_MARK) return stored;
  const reset = { ...DEFAULTS, muted: stored.muted };
  writeText(RESET_KEY, RESET_MARK);
  writeJson(KEY, reset);
  return reset;
});

export const getAudioSettings = audio.get;
export const subscribeAudioSettings = audio.subscribe;
export const useAudioSettings = (): AudioSettings => useStore(audio);

/** Changes the settings without telling the account, which sent them. */
export function applyAudioSettings(change: Partial<AudioSettings>): void {
  const next = parseAudioSettings({ ...audio.get(), ...change });
  writeJson(KEY, next);
  audio.set(next);
}

export function setAudioSettings(change: Partial<AudioSettings>): void {
  applyAudioSettings(change);
  settingsSync.queuePush?.();
}

export function toggleMute(): void {
  setAudioSettings({ muted: !audio.get().muted });
}

/** How loud music and effects are now, 0 to 1. */
export function musicVolume(): number {
  const { muted, master, music } = audio.get();
  return muted ? 0 : master * music;
}

export function sfxVolume(): number {
  const { muted, master, sfx } = audio.get();
  return muted ? 0 : master * sfx;
}
