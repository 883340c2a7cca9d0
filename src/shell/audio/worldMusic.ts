import { themeFor } from "../../sim/world/themes";
import { startAmbienceLayers } from "./ambience";
import { createFadeIn, fadeGain, getAudioContext, resumeAudio } from "./context";
import {
  clearMusicTimers,
  loadTrack,
  musicState,
  retireGain,
  startEndless,
  worldMusicLevel,
  worldTrack,
} from "./musicState";
import { playStep, stepLength } from "./sequencer";

/** The sequencer schedules this far ahead, in seconds, so that a late timer doesn't break the rhythm. */
const LOOK_AHEAD = 0.35;
const WAKE_MS = 120;

/** Schedules the steps that come next, and wakes again until the music's timers are cleared. */
function runSequencer(world: string, master: GainNode): void {
  const step = stepLength(themeFor(world).music);
  const horizon = master.context.currentTime + LOOK_AHEAD;
  for (; musicState.nextNoteTime < horizon; musicState.nextNoteTime += step) {
    playStep(master, world, musicState.musicStep++, musicState.nextNoteTime);
  }
  musicState.sequencerTimer = setTimeout(runSequencer, WAKE_MS, world, master);
}

/** Plays a world's recorded track or, without one, its sequenced music. */
async function startWorldTrack(world: string, master: GainNode): Promise<void> {
  const { context } = master;
  const track = worldTrack(world);
  const buffer = track ? await loadTrack(context, track.url) : null;
  if (musicState.musicGain !== master) return;
  if (!track || !buffer) {
    musicState.musicStep = 0;
    musicState.nextNoteTime = context.currentTime + 0.1;
    runSequencer(world, master);
    return;
  }
  const loopEnd = Math.min(track.end ?? buffer.duration, buffer.duration);
  const source = new AudioBufferSourceNode(context, { buffer, loop: true, loopEnd });
  source.connect(new GainNode(context, { gain: track.gain })).connect(master);
  startEndless(master, source);
}

/** Starts the music of a match's world; it takes over from the one that plays. */
export function startWorldMusic(world: string): void {
  const context = getAudioContext();
  if (!context || musicState.musicWorld === world) return;
  clearMusicTimers();
  resumeAudio(context);
  const before = musicState.musicGain;
  if (before) {
    fadeGain(before, 0, 1.1);
    retireGain(before, 1200);
  }
  const master = createFadeIn(context, worldMusicLevel(), 1.4);
  musicState.musicWorld = world;
  musicState.musicGain = master;
  startAmbienceLayers(world, master);
  startWorldTrack(world, master);
}
