import type { Page } from "playwright-core";
import { type SheetShot, shots } from "../../core/sheet";
import { textOf } from "../../i18n/testTexts";
import { fall } from "./round/testSteps";

/** Waits for the end of the count-in, then steers into the open land for a while. */
async function play(page: Page): Promise<void> {
  await page
    .getByText(await textOf(page, "round.go"))
    .first()
    .waitFor({ timeout: 60_000 });
  await page.keyboard.down("ArrowDown");
  await page.waitForTimeout(2500);
  await page.keyboard.press("Space");
  await page.waitForTimeout(300);
}

async function lose(page: Page): Promise<void> {
  await play(page);
  await page.keyboard.up("ArrowDown");
  await fall(page);
  await page.getByRole("dialog").getByRole("button").first().click({ trial: true });
}

export default shots([
  { name: "level", path: "/play?level=s2", steps: play },
  { name: "map", path: "/play?stage=4", steps: play },
  { name: "hebrew", path: "/play?level=s1", size: "phone", language: "he", steps: play },
  ...Object.entries({ "level-lost": "/play?level=s2", "map-lost": "/play?stage=4" }).map(
    ([name, path]): SheetShot => ({ name, path, size: "small", steps: lose }),
  ),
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
