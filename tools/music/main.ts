/** `npm run music` records the menus' tune into its file, to be run again whenever the tune or the voices change. */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { Mp3Encoder } from "@breezystack/lamejs";
import { MENU_MARGIN, MENU_TRACK } from "../../src/shell/audio/menuTrack";
import { launchBrowser } from "../browser";
import { openSheet } from "../sheet/open";
import { ROOT } from "../vite";
import type { Hearing } from "./listen";

/** At this rate a round is a whole number of MP3 frames, so both ends of the loop are encoded alike. */
const SAMPLE_RATE = 48000;
const KILOBITS = 80;
/** Of full scale; a larger jump at the seam could be heard as a click. */
const SEAM_LIMIT = 0.02;

/** Runs in the page: one round as 16-bit samples in base 64. */
async function recordRound(sampleRate: number): Promise<string> {
  const { renderMenuTune } = await import("/tools/music/menuTune.ts" as string);
  const samples = Int16Array.from(await renderMenuTune(sampleRate), (sample: number) =>
    Math.round(sample * 32767),
  );
  return btoa(Array.from(new Uint8Array(samples.buffer), (byte) => String.fromCharCode(byte)).join(""));
}

/** Runs in the page. */
async function listen(base64: string): Promise<Hearing> {
  const { listenTo } = await import("/tools/music/listen.ts" as string);
  return listenTo(Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0)));
}

/** The round between its own end and its own beginning, as an MP3. */
function encode(round: Int16Array): Buffer {
  const margin = Math.round(MENU_MARGIN * SAMPLE_RATE);
  const encoder = new Mp3Encoder(1, SAMPLE_RATE, KILOBITS);
  const parts = [round.subarray(-margin), round, round.subarray(0, margin)];
  return Buffer.concat([
    ...parts.map((part) => Buffer.from(encoder.encodeBuffer(part))),
    Buffer.from(encoder.flush()),
  ]);
}

const browser = await launchBrowser();
try {
  // A contact sheet's page has random numbers that repeat: the same noise in every recording.
  const { page, close } = await openSheet(browser, "src/shell/audio/sound.sheet.ts");
  try {
    const bytes = Uint8Array.from(Buffer.from(await page.evaluate(recordRound, SAMPLE_RATE), "base64"));
    const file = encode(new Int16Array(bytes.buffer));
    const { menu, worlds, peak, seam } = await page.evaluate(listen, file.toString("base64"));
    const [least, middle, most] = [0, worlds.length >> 1, -1].map((n) => worlds.at(n)!.toFixed(1));
    console.log(`${Math.round(file.length / 1000)} KB, peak ${peak.toFixed(2)}, seam ${seam.toFixed(4)}`);
    console.log(`Menu ${menu.toFixed(1)} dB; the worlds ${least} to ${most} dB, their median ${middle} dB`);
    if (peak >= 1 || seam > SEAM_LIMIT) throw new Error("The recording clips or clicks: the old file stays.");
    writeFileSync(join(ROOT, "public", MENU_TRACK), file);
  } finally {
    await close();
  }
} finally {
  await browser.close();
}
