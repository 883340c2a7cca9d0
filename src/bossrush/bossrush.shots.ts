/*
 * Lists the screenshots of the boss rush: the lobby, a run in its various states, and a refused
 * run. Lobby shots answer the list request with fixed rooms. Run shots join a real run, but
 * rewrite the server's answers on the way so that the page believes it is on a later stage with
 * five more members. A step for each shot then drives the held run to the moment to be pictured.
 */
import type { JSHandle, Page } from "playwright-core";
import { type ScreenName, type SheetShot, shots } from "../core/sheet";
import type { BossRushRunSummary } from "../shell/bossRushCalls";
import type { Run } from "./run/state";
import { goToPost, holdRun, meetMonster } from "./run/testSteps";

const SIZES: ScreenName[] = ["small", "landscape", "desktop"];
const MIRRORED = { language: "he", size: "small" } as const;
const MATES = ["Jolly Otter 42", "Maximiliane_2014", "Noa", "Brave Panda 7", "Ben"];

/**
 * The third room, ZR-3056, is the player's own, so the list has a locked room that can be entered
 * beside one that can't. The stages began 0, 47, 94 and 141 seconds ago.
 */
const RUNS = (
  [
    ["OPEN", 1, 2],
    ["FULL", 1, 6],
    ["LOCKED", 4, 3],
    ["LOCKED", 10, 5],
  ] as const
).map(
  ([state, stage, players], i): BossRushRunSummary => ({
    id: String(i),
    code: `ZR-${1234 + 911 * i}`,
    ...{ state, stage, players, maxPlayers: 6, mine: i === 2 },
    stageStartedAt: new Date(Date.now() - 47_000 * i).toISOString(),
  }),
);

/**
 * `more` is spread last, so a shot can replace any default, the steps included: "brief" opens the
 * dialog without waiting for the list.
 */
function lobby(name: string, more: Partial<SheetShot> = {}): SheetShot {
  return {
    name,
    path: "/boss-rush",
    account: "mia",
    size: SIZES,
    prepare: (page) => page.route("**/boss_rush_list_runs", (route) => route.fulfill({ json: RUNS })),
    steps: (page) => page.getByText("ZR-1234").waitFor(),
    ...more,
  };
}

const openBrief = (page: Page) => page.getByRole("button", { name: "👾" }).click();

/** A real run that the server's answers put on a stage, with five mates of whom so many are down. */
function inRun(
  name: string,
  stage: number,
  downed: number,
  then: (page: Page, run: JSHandle<Run>) => Promise<unknown>,
  more: Partial<SheetShot> = {},
): SheetShot {
  // The first `downed` mates are down: 2 gives the first two. Their revives run 0, 1, 2, 0, 1.
  const mates = MATES.map((username, i) => ({
    ...{ userId: username, username, revives: i % 3 },
    ...{ downed: i < downed, present: true },
  }));
  // The routes have to be in place before the click on the key, since that click leads into the
  // run.
  async function steps(page: Page): Promise<void> {
    page.setDefaultTimeout(120_000);
    // Set by the reconnect answer and used again when a stage is completed, so both answers tell
    // of the same run and stage.
    let shown: BossRushRunSummary;
    await page.route("**/boss_rush_reconnect", async (route) => {
      const response = await route.fetch();
      // A refusal passes through unchanged, as it has no run to rewrite.
      if (!response.ok()) return route.fulfill({ response });
      const { run, members } = await response.json();
      shown = { ...run, stage };
      await route.fulfill({ json: { run: shown, members: [...members, ...mates] } });
    });
    // The server itself is still on the first stage, and takes no falls of another.
    await page.route("**/boss_rush_report_downed", (route) => {
      // Only the run's id is forwarded; whatever else the page reported is dropped.
      const { p_run_id } = route.request().postDataJSON();
      return route.continue({ postData: { p_run_id } });
    });
    // The stages before this one were paid when they were cleared.
    await page.route("**/boss_rush_complete_stage", (route) =>
      route.fulfill({ json: { run: shown, granted: null } }),
    );
    await page.getByRole("button").filter({ hasText: "🔑" }).click();
    await then(page, await holdRun(page));
    await page.waitForTimeout(1500);
  }
  return { name, path: "/boss-rush", account: "mia", size: SIZES, steps, ...more };
}

const atPost = (_page: Page, run: JSHandle<Run>) => goToPost(run);

/**
 * The function runs inside the page, where variables of this file don't exist, so the result
 * travels as an argument.
 */
const cleared =
  (stage: number, coins: number, xp: number, diamonds: number) => (_page: Page, run: JSHandle<Run>) =>
    run.evaluate(({ view }, result) => view.set({ ...view.get(), result }), { stage, coins, xp, diamonds });

/**
 * With every mate down already, the player's own fall ends the run, and the dialog appears.
 */
async function fail(page: Page, run: JSHandle<Run>): Promise<void> {
  await meetMonster(page, run);
  await page.getByRole("dialog").waitFor();
}

export default shots([
  lobby("lobby"),
  lobby("lobby-mirrored", { language: "he", size: "phone" }),
  lobby("brief", { size: ["small", "desktop"], steps: openBrief }),
  inRun("post", 10, 2, atPost),
  inRun("mates-down", 4, 5, async () => {}, { size: "small" }),
  inRun("mates-down-mirrored", 4, 5, async () => {}, MIRRORED),
  inRun("down", 6, 2, meetMonster),
  inRun("down-mirrored", 6, 0, meetMonster, MIRRORED),
  inRun("cleared", 1, 0, cleared(1, 100, 50, 0)),
  inRun("cleared-all", 10, 0, cleared(10, 0, 500, 5), { size: "small" }),
  inRun("failed", 2, 5, fail),
  inRun("post-3d", 10, 1, atPost, {
    size: "phone",
    // An init script runs before the page's own scripts, so the setting is there when they first
    // read it.
    prepare: (page) => page.addInitScript(() => localStorage.setItem("qm.graphics", "3d")),
  }),
  {
    name: "refused",
    path: `/boss-rush/${crypto.randomUUID()}`,
    account: "mia",
    size: "small",
    // The id is random, so the player can't be a member of that run.
    steps: (page) => page.getByText("You are not in this run.").waitFor(),
  },
]);
