// @vitest-environment jsdom
import { readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { WORLD_THEMES } from "../../sim/world/themes";
import { PREVIEW_ART_ID } from "./previewArt";
import type { PreviewFrame } from "./previewFrame";
import { loadPreview, pausePreviews, previewFile, previewFromStatic, requestPreview } from "./previews";

/**
 * World ids in the order in which the mocked renderer was asked for a frame, so a test can tell
 * how often drawing really began.
 */
const built: string[] = [];
vi.mock("./previewFrame", () => ({
  buildPreviewFrame(worldId: string): PreviewFrame {
    built.push(worldId);
    let steps = 0;
    // Each frame counts its own steps and is complete at the third, so a job needs several idle
    // turns.
    return { canvas: document.createElement("canvas"), ok: true, step: () => ++steps === 3 };
  },
}));

const publicFile = (path: string): string => join(import.meta.dirname, "../../../public", path);
const manifest = JSON.parse(readFileSync(publicFile("/map-previews/manifest.json"), "utf8"));

beforeEach(() => {
  const canvas = HTMLCanvasElement.prototype;
  // With no 2D context `findPicture` skips its `drawImage` but still keeps a canvas of the right
  // size, which is all that these tests look at.
  vi.spyOn(canvas, "getContext").mockReturnValue(null);
  vi.spyOn(canvas, "toDataURL").mockReturnValue("");
  vi.spyOn(canvas, "toBlob").mockReturnValue();
  vi.stubGlobal("createImageBitmap", async () => document.createElement("canvas"));
  // Answers from the real public folder. A missing file throws inside the async function and so
  // becomes a rejected fetch.
  vi.stubGlobal("fetch", async (url: string) => new Response(readFileSync(publicFile(url))));
});
afterEach(() => {
  vi.unstubAllGlobals();
  // Pictures in memory outlive a test, which is why the tests ask for different sizes.
  built.length = 0;
});

const settle = (): Promise<void> => new Promise((done) => setTimeout(done, 100));

test("every world has a picture of the art that the app knows", () => {
  expect(manifest).toEqual({ artId: PREVIEW_ART_ID, px: 512, worlds: Object.keys(WORLD_THEMES) });
  for (const worldId of manifest.worlds)
    expect(statSync(publicFile(previewFile(worldId))).size).toBeGreaterThan(5000);
});

test("a shipped picture serves its own size and smaller ones", async () => {
  expect(await previewFromStatic("summer", 512)).not.toBeNull();
  // The manifest says 512 pixels, and a picture is not enlarged: 513 gets null.
  expect(await previewFromStatic("summer", 513)).toBeNull();
  expect(await previewFromStatic("constructor", 64)).toBeNull();
});

test("a picture that nobody has is drawn once for all who wait, and not while a match is on screen", async () => {
  const resume = pausePreviews();
  const first = vi.fn();
  const second = vi.fn();
  const cancelled = vi.fn();
  // 1024 is more than the shipped 512, so these requests end up in the drawing queue.
  requestPreview("summer", 1024, first);
  requestPreview("summer", 1024, second);
  const cancel = requestPreview("ice", 1024, cancelled);
  await settle();
  // Its only callback gone, the waiting "ice" job leaves the queue and is not built after the
  // pause.
  cancel();
  expect(built).toEqual([]);
  resume();
  await vi.waitFor(() => expect(second).toHaveBeenCalled(), 30_000);
  expect(built).toEqual(["summer"]);
  const picture = await loadPreview("summer", 1024);
  expect(first.mock.calls).toEqual([[picture]]);
  expect(second.mock.calls).toEqual([[picture]]);
  expect(cancelled).not.toHaveBeenCalled();
});

test("the ninth picture pushes out the one that came first", async () => {
  const [first, second] = await Promise.all([loadPreview("summer", 1), loadPreview("jungle", 1)]);
  // Two pictures of size 1 and seven of sizes 2 to 8 make nine, one more than are kept. The
  // oldest, "summer" at 1, is freed and its width becomes 0.
  for (let px = 2; px < 9; px++) await loadPreview("summer", px);
  expect([first!.width, second!.width]).toEqual([0, 1]);
});

test("a cancellation that comes too late leaves the next request for the same picture alone", async () => {
  const first = vi.fn();
  const cancel = requestPreview("jungle", 1024, first);
  await vi.waitFor(() => expect(first).toHaveBeenCalled(), 5000);
  // Eight newer pictures push "jungle" out of memory, so that the second request needs a new job.
  for (let px = 11; px < 19; px++) await loadPreview("summer", px);
  const resume = pausePreviews();
  const second = vi.fn();
  requestPreview("jungle", 1024, second);
  await settle();
  // The finished job is no longer in the queue, so its index is -1. Without the check for that,
  // `splice` would remove the last job, which is the new one.
  cancel();
  resume();
  await vi.waitFor(() => expect(second).toHaveBeenCalled(), 5000);
});
