/** What plays as the music of a match's world: the recorded tracks, and the state that their player shares. */
import type { SoundLayer } from "../../sim/types";
import { musicVolume, subscribeAudioSettings } from "../settings/audio";
import { fadeGain, fetchTrack, isBuiltIn } from "./context";

/** Master gain of the world music at full volume. */
const MUSIC_LEVEL = 0.2272;
/** Decoded tracks take some 20 MB a minute: a phone keeps no more than these. */
const TRACK_LIMIT = 3;

interface WorldTrack {
  /** On the app's own origin. */
  url: string;
  gain: number;
  /** Where the loop ends, in seconds; at the track's end when absent. */
  end?: number;
}

const SUMMER: WorldTrack = { url: "/music/summer.mp3", gain: 0.099 };

/** Tracks by world id. The game comes without them: a host may put any into `public/music`. */
const WORLD_TRACKS: ReadonlyMap<string, WorldTrack> = new Map([
  ["island", SUMMER],
  ["summer", SUMMER],
  ["jungle", { url: "/music/jungle.mp3", gain: 0.091 }],
  ["magic", { url: "/music/magic.mp3", gain: 0.093 }],
  ["sunset", { url: "/music/sunset.mp3", gain: 0.093, end: 173.5 }],
  ["volcano", { url: "/music/volcano.mp3", gain: 0.086 }],
  ["cloud", { url: "/music/cloud.mp3", gain: 0.118 }],
  ["cosmic", { url: "/music/cosmic.mp3", gain: 0.11 }],
  ["candy", { url: "/music/candy.mp3", gain: 0.114 }],
  ["park", { url: "/music/park.mp3", gain: 0.106 }],
  ["ice", { url: "/music/ice.mp3", gain: 0.09 }],
  ["underwater", { url: "/music/underwater.mp3", gain: 0.091 }],
  ["space", { url: "/music/space.mp3", gain: 0.088 }],
  ["cemetery", { url: "/music/cemetery.mp3", gain: 0.087 }],
  ["dragon", { url: "/music/dragon.mp3", gain: 0.112 }],
  ["darkcastle", { url: "/music/darkcastle.mp3", gain: 0.091 }],
  ["ninja", { url: "/music/ninja.mp3", gain: 0.104 }],
  ["robot", { url: "/music/robot.mp3", gain: 0.123 }],
  ["pirate", { url: "/music/pirate.mp3", gain: 0.087 }],
  ["carnival", { url: "/music/carnival.mp3", gain: 0.076 }],
  ["savanna", { url: "/music/savanna.mp3", gain: 0.095 }],
  ["wildwest", { url: "/music/wildwest.mp3", gain: 0.098 }],
  ["music", { url: "/music/music.mp3", gain: 0.105 }],
  ["chocolate", { url: "/music/chocolate.mp3", gain: 0.094 }],
  ["egypt", { url: "/music/egypt.mp3", gain: 0.103 }],
  ["bossrush", { url: "/music/bossrush.mp3", gain: 0.124 }],
  ["heroes", { url: "/music/heroes.mp3", gain: 0.106 }],
]);

/** A world's track, if the build has its file. A world without one plays sequenced music. */
export function worldTrack(world: string): WorldTrack | undefined {
  const track = WORLD_TRACKS.get(world);
  return track && isBuiltIn(track.url) ? track : undefined;
}

export const musicState = {
  /** World whose music is wanted; null for silence. */
  musicWorld: null as string | null,
  /** Its master gain. */
  musicGain: null as GainNode | null,
  /** Steps that the sequencer has scheduled. */
  musicStep: 0,
  /** When the next one sounds, on the audio clock. */
  nextNoteTime: 0,
  sequencerTimer: undefined as ReturnType<typeof setTimeout> | undefined,
  /** The next call of each layer. */
  ambienceTimers: new Map<SoundLayer, ReturnType<typeof setTimeout>>(),
};

export const worldMusicLevel = (): number => MUSIC_LEVEL * musicVolume();

// ---------------------------------------------------------------- recorded tracks

/** Tracks by file, the one asked for last at the end. Failed ones stay, as null. */
const trackCache = new Map<string, Promise<AudioBuffer | null>>();
/** Files whose decoded sound is held. */
const decodedTracks = new Set<string>();

/** Returns null for a track that can't be had; such a file is not asked for again. */
export function loadTrack(context: BaseAudioContext, file: string): Promise<AudioBuffer | null> {
  const track = trackCache.get(file) ?? fetchTrack(context, file).then((sound) => keepTrack(file, sound));
  trackCache.delete(file);
  trackCache.set(file, track);
  return track;
}

/** Makes room for a new track by dropping the one unused longest. */
function keepTrack(file: string, sound: AudioBuffer | null): AudioBuffer | null {
  if (sound) decodedTracks.add(file);
  if (decodedTracks.size > TRACK_LIMIT) {
    const oldest = [...trackCache.keys()].find((held) => decodedTracks.has(held))!;
    decodedTracks.delete(oldest);
    trackCache.delete(oldest);
  }
  return sound;
}

// ---------------------------------------------------------------- start and stop

/** Sources that never end by themselves, by the master gain they play into. */
const endlessSources = new WeakMap<GainNode, AudioScheduledSourceNode[]>();

/** Starts a source that plays until its master gain is retired. */
export function startEndless(master: GainNode, source: AudioScheduledSourceNode): void {
  source.start();
  const sources = endlessSources.get(master);
  if (sources) sources.push(source);
  else endlessSources.set(master, [source]);
}

/** After the delay, in ms, stops everything that plays into a master gain. */
export function retireGain(master: GainNode, delay: number): void {
  setTimeout(() => {
    for (const source of endlessSources.get(master) ?? []) source.stop();
    master.disconnect();
  }, delay);
}

export function clearMusicTimers(): void {
  clearTimeout(musicState.sequencerTimer);
  for (const timer of musicState.ambienceTimers.values()) clearTimeout(timer);
  musicState.ambienceTimers.clear();
}

/** Every match page calls it when it leaves. */
export function stopWorldMusic(): void {
  clearMusicTimers();
  const { musicGain } = musicState;
  musicState.musicWorld = null;
  musicState.musicGain = null;
  if (!musicGain) return;
  fadeGain(musicGain, 0, 0.5);
  retireGain(musicGain, 600);
}

if (typeof window !== "undefined") {
  subscribeAudioSettings(() => {
    if (musicState.musicGain) fadeGain(musicState.musicGain, worldMusicLevel(), 0.2);
  });
}
