/*
 * Lists the states and window sizes in which the campaign screen is pictured. Progress and
 * language are set up by writing to localStorage and reloading, so that the page starts with them.
 * Sizes that a scene needs beyond its named one are set in its steps.
 */
import type { Page } from "playwright-core";
import { shots } from "../../core/sheet";
import { CAMPAIGN_LEVELS } from "../../data/campaign/campaignTable";

/** Comes back with so many levels won. */
const withLevels =
  (count: number) =>
  async (page: Page): Promise<void> => {
    // A count of 14 gives the first 14 levels 3 stars each, 42 in all.
    const stars = Object.fromEntries(CAMPAIGN_LEVELS.slice(0, count).map(({ id }) => [id, 3]));
    const save = { campaign: { stars, claimed: {}, best: {} }, equipped: { hat: "crown" } };
    // The callback runs inside the browser and can't see variables from here, so the save is
    // passed in as an argument.
    await page.evaluate((text) => localStorage.setItem("quillmoor.save.v1", text), JSON.stringify(save));
    await page.reload({ waitUntil: "networkidle" });
  };

/**
 * 844 by 390 is wider than 4:3 but narrower than 1000 pixels, which gives the "wide" layout, not
 * "desktop".
 */
const onItsSide = async (page: Page): Promise<void> => {
  await page.setViewportSize({ width: 844, height: 390 });
  await page.getByRole("navigation").waitFor();
};

export default shots([
  {
    name: "new",
    path: "/campaign",
    steps: (page) => page.getByRole("navigation").waitFor(),
  },
  {
    name: "new-small",
    path: "/campaign",
    size: "phone",
    // In a browser whose bars are up.
    steps: (page) => page.setViewportSize({ width: 375, height: 553 }),
  },
  { name: "new-wide", path: "/campaign", size: "phone", steps: onItsSide },
  {
    name: "boss-small",
    path: "/campaign",
    size: "phone",
    // The size is set first, so the reload in withLevels already lays the page out for it.
    steps: async (page) => {
      await page.setViewportSize({ width: 360, height: 640 });
      await withLevels(14)(page);
    },
  },
  {
    name: "boss-wide",
    path: "/campaign",
    size: "phone",
    steps: async (page) => {
      await page.setViewportSize({ width: 667, height: 375 });
      await withLevels(14)(page);
    },
  },
  { name: "boss", path: "/campaign", steps: withLevels(14) },
  { name: "all-won", path: "/campaign", size: "small", steps: withLevels(CAMPAIGN_LEVELS.length) },
  {
    name: "no-pictures",
    path: "/campaign",
    size: "phone",
    // Shows the map with its picture requests failing; a route catches only requests made after it
    // is set.
    prepare: (page) => page.route("**/map-previews/*", (route) => route.abort()),
  },
  {
    name: "closed",
    path: "/campaign",
    steps: async (page) => {
      // One step leads to the second world, which is closed to a player without stars.
      await page.getByLabel("Next world").click();
      await page.waitForTimeout(500);
    },
  },
  {
    name: "hebrew",
    path: "/campaign",
    steps: async (page) => {
      // Needs no reload of its own, since withLevels reloads after writing the save.
      await page.evaluate(() => localStorage.setItem("quillmoor.lang", "he"));
      await withLevels(7)(page);
    },
  },
  {
    name: "hebrew-wide",
    path: "/campaign",
    size: "phone",
    steps: async (page) => {
      await page.evaluate(() => localStorage.setItem("quillmoor.lang", "he"));
      // No save is written here, so the language needs this reload to take effect.
      await page.reload({ waitUntil: "networkidle" });
      await onItsSide(page);
    },
  },
]);
