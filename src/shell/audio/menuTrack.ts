/** The recording that the menus play, as `npm run music` writes it. */
export const MENU_TRACK = "/music/menu.mp3";

/** Gain on the main menu at full volume. */
export const MENU_MUSIC_LEVEL = 0.01504;

/** Seconds of one round of the tune. */
export const MENU_LOOP = 60;

/**
 * Seconds for which the tune runs on before and after its round. An MP3 has silence at both ends, and each decoder
 * keeps another amount of it: a loop between these margins is one round long wherever the sound begins.
 */
export const MENU_MARGIN = 0.48;

/** Loops one round; a recording of another length is a host's own, and loops whole. */
export function createMenuSource(context: BaseAudioContext, buffer: AudioBuffer): AudioBufferSourceNode {
  const source = new AudioBufferSourceNode(context, { buffer, loop: true });
  if (Math.abs(buffer.duration - MENU_LOOP - 2 * MENU_MARGIN) < MENU_MARGIN / 2) {
    source.loopStart = MENU_MARGIN;
    source.loopEnd = MENU_MARGIN + MENU_LOOP;
  }
  return source;
}
