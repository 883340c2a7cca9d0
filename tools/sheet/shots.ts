import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Browser, Page } from "playwright-core";
import { startServer } from "../../backend/server/main";
import type { SheetShot } from "../../src/core/sheet";
import { newVisitor } from "../browser";
import { buildForRun } from "../build";
import { ROOT } from "../vite";

/** The pages of a `*.shots.ts`, named by its path from the project's root. */
export async function loadShots(file: string): Promise<SheetShot[]> {
  return (await import(pathToFileURL(join(ROOT, file)).href)).default;
}

/** Takes a blank page to what the shot shows. */
export async function playShot(page: Page, shot: SheetShot): Promise<void> {
  await shot.prepare?.(page);
  await page.goto(shot.path, { waitUntil: "networkidle" });
  await page.evaluate(() => document.fonts.ready);
  await shot.steps?.(page);
}

/** Photographs the running game, each time on a new device; all share one backend, empty at first. */
export async function takeShots(
  browser: Browser,
  file: string,
  wanted: string | undefined,
  pictureFile: (page: string) => string,
): Promise<void> {
  const all = await loadShots(file);
  const chosen = all.filter((shot) => !wanted || shot.name === wanted);
  if (chosen.length === 0) throw new Error(`Pages: ${all.map((shot) => shot.name).join(", ")}`);
  const { dist, remove } = buildForRun();
  const backend = await startServer({ dist });
  try {
    for (const shot of chosen) {
      for (const size of [shot.size ?? (["phone", "desktop"] as const)].flat()) {
        const page = await newVisitor(browser, backend.url, size, shot);
        page.on("pageerror", (error) => console.error(`${shot.name}: ${error.message}`));
        await playShot(page, shot);
        await page.screenshot({ path: pictureFile(`${shot.name}-${size}`), animations: "disabled" });
        await page.context().close();
      }
    }
  } finally {
    await backend.close();
    remove();
  }
}
