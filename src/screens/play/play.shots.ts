import type { Page } from "playwright-core";
import { shots } from "../../core/sheet";

/** Waits for the end of the count-in, then steers into the open land for a while. */
async function play(page: Page): Promise<void> {
  await page.getByText("GO!").first().waitFor({ timeout: 60_000 });
  await page.keyboard.down("ArrowDown");
  await page.waitForTimeout(2500);
  await page.keyboard.press("Space");
  await page.waitForTimeout(300);
}

export default shots([
  { name: "level", path: "/play?level=s2", steps: play },
  { name: "map", path: "/play?stage=4", steps: play },
  {
    name: "hebrew",
    path: "/play?level=s1",
    size: "phone",
    steps: async (page) => {
      await page.evaluate(() => localStorage.setItem("quillmoor.lang", "he"));
      await page.reload();
      await play(page);
    },
  },
  {
    name: "large-controls",
    path: "/play?level=s2",
    size: ["small", "landscape"],
    prepare: (page) =>
      page.addInitScript(() => {
        localStorage["quillmoor.controller.v1"] = JSON.stringify({ minimapSize: "large", dashSize: "large" });
      }),
    steps: play,
  },
  {
    name: "count-in",
    path: "/play",
    size: ["small", "landscape", "desktop"],
    steps: async (page) => {
      await page.getByText("2", { exact: true }).first().waitFor({ timeout: 60_000 });
    },
  },
]);
