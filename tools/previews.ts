/** `npm run previews` draws the menus' picture of every world, to be run again whenever the art has changed. */
import { createHash } from "node:crypto";
import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { PreviewManifest } from "../src/render2d/previews/previews";
import { WORLD_THEMES } from "../src/sim/world/themes";
import { launchBrowser } from "./browser";
import { openSheet } from "./sheet/open";
import { ROOT } from "./vite";

const PX = 512;
const FOLDER = join(ROOT, "public/map-previews");
const ART_ID = join(ROOT, "src/render2d/previews/previewArt.ts");

interface PreviewTask {
  /** Address of the module that draws. */
  painters: string;
  worldId: string;
  px: number;
}

/** Runs in the page: the picture as WebP in base 64. */
async function drawPreview({ painters, worldId, px }: PreviewTask): Promise<string> {
  const { buildPreviewFrame } = await import(painters);
  const frame = buildPreviewFrame(worldId, px);
  while (!frame.step());
  if (!frame.ok) throw new Error(`The picture of "${worldId}" failed`);
  return frame.canvas.toDataURL("image/webp", 0.85).split(",")[1];
}

/** The pictures of these worlds, as files. */
async function drawPreviews(worlds: string[]): Promise<Buffer[]> {
  const browser = await launchBrowser();
  try {
    // A contact sheet's page has the fonts, and clocks that stand still.
    const { page, close } = await openSheet(browser, "src/render2d/previews/previews.sheet.tsx");
    try {
      const pictures: Buffer[] = [];
      for (const worldId of worlds) {
        const task = { painters: "/src/render2d/previews/previewFrame.ts", worldId, px: PX };
        pictures.push(Buffer.from(await page.evaluate(drawPreview, task), "base64"));
      }
      return pictures;
    } finally {
      await close();
    }
  } finally {
    await browser.close();
  }
}

const worlds = Object.keys(WORLD_THEMES);
const pictures = await drawPreviews(worlds);
const hash = createHash("sha256");
rmSync(FOLDER, { recursive: true, force: true });
mkdirSync(FOLDER, { recursive: true });
worlds.forEach((worldId, index) => {
  hash.update(pictures[index]);
  writeFileSync(join(FOLDER, `${worldId}.webp`), pictures[index]);
});
const artId = hash.digest("hex").slice(0, 16);
const manifest: PreviewManifest = { artId, px: PX, worlds };
writeFileSync(join(FOLDER, "manifest.json"), `${JSON.stringify(manifest, null, 2)}\n`);
writeFileSync(
  ART_ID,
  `/** Written by \`npm run previews\` together with the pictures: the version of the art that they show. */
export const PREVIEW_ART_ID = "${artId}";
`,
);
console.log(`${worlds.length} pictures, art ${artId}`);
