/*
 * Takes pictures of a level with 3D graphics chosen, once as loaded and once after the window has
 * changed its size.
 */
import type { Page } from "playwright-core";
import { shots } from "../core/sheet";

/**
 * An init script runs before the page's own scripts, so they find the choice already stored.
 */
const choose3d = (page: Page) => page.addInitScript(() => localStorage.setItem("qm.graphics", "3d"));

async function untilDrawn(page: Page): Promise<void> {
  // A hidden canvas would never pass the default wait for a visible element.
  await page.locator("main > canvas[hidden]").waitFor({ state: "attached", timeout: 120_000 });
  await page.getByText("GO!").first().waitFor({ timeout: 120_000 });
}

export default shots([
  { name: "level", path: "/play?level=s1", size: "phone", prepare: choose3d, steps: untilDrawn },
  {
    name: "turned",
    path: "/play?level=s1",
    size: "small",
    prepare: choose3d,
    async steps(page) {
      await untilDrawn(page);
      await page.setViewportSize({ width: 568, height: 320 });
      // The picture has to wait until a canvas has the new width.
      await page.waitForFunction(() => document.querySelector("main > div > canvas[width='568']"));
    },
  },
]);
