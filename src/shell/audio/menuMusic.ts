import { musicVolume, subscribeAudioSettings } from "../settings/audio";
import { createFadeIn, fadeGain, fetchTrack, getAudioContext, isBuiltIn, resumeAudio } from "./context";
import { createMenuSource, MENU_MUSIC_LEVEL, MENU_TRACK } from "./menuTrack";

/** Each of them makes the music softer: an open dialog, and any page but the main menu. */
const DUCK_FACTOR = 0.71;
const AWAY_FACTOR = 0.71;

const FADE_IN_SECONDS = 2;
const FADE_OUT_SECONDS = 1;

let track: Promise<AudioBuffer | null> | undefined;
let playing: { source: AudioBufferSourceNode; gain: GainNode } | null = null;
/** Asked to play, whether or not it can yet. */
let wanted = false;
let ducked = false;
let awayFromHome = false;

function targetLevel(): number {
  return MENU_MUSIC_LEVEL * musicVolume() * (ducked ? DUCK_FACTOR : 1) * (awayFromHome ? AWAY_FACTOR : 1);
}

/** Fetched once in a run, also when that fails. */
function loadMenuTrack(context: AudioContext): Promise<AudioBuffer | null> {
  track ??= isBuiltIn(MENU_TRACK) ? fetchTrack(context, MENU_TRACK) : Promise.resolve(null);
  return track;
}

async function startMenuMusic(): Promise<void> {
  wanted = true;
  if (playing || musicVolume() <= 0) return;
  const context = getAudioContext();
  if (!context) return;
  resumeAudio(context);
  const buffer = await loadMenuTrack(context);
  if (!buffer || !wanted || playing) return;
  const gain = createFadeIn(context, targetLevel(), FADE_IN_SECONDS);
  const source = createMenuSource(context, buffer);
  source.connect(gain);
  source.start();
  playing = { source, gain };
}

function stopMenuMusic(): void {
  wanted = false;
  if (!playing) return;
  const { source, gain } = playing;
  playing = null;
  fadeGain(gain, 0, FADE_OUT_SECONDS);
  setTimeout(
    () => {
      source.stop();
      gain.disconnect();
    },
    FADE_OUT_SECONDS * 1000 + 100,
  );
}

function refadeMenuMusic(seconds: number): void {
  if (playing) fadeGain(playing.gain, targetLevel(), seconds);
}

/** Softer while a panel or dialog covers the menu. */
export function setMenuMusicDuck(duck: boolean): void {
  if (duck === ducked) return;
  ducked = duck;
  refadeMenuMusic(0.4);
}

/** Matches play the music of their world. */
export function isGameplayRoute(path: string): boolean {
  return /^\/(play|heroes|box-hunt\/play|boss-rush\/[^/]+|io\/(?!classic\/?$)[^/]+)\/?$/.test(path);
}

/** Plays or stops the menu music as the path asks; `gesture` tells that the player has just touched the screen. */
export function menuMusicForRoute(path: string, gesture = false): void {
  if (isGameplayRoute(path)) {
    stopMenuMusic();
    return;
  }
  const away = path !== "/";
  if (away !== awayFromHome) {
    awayFromHome = away;
    refadeMenuMusic(0.6);
  }
  if (gesture || getAudioContext()?.state === "running") startMenuMusic();
}

if (typeof window !== "undefined") {
  subscribeAudioSettings(() => {
    if (playing) refadeMenuMusic(0.2);
    else if (wanted && musicVolume() > 0) startMenuMusic();
  });
}
