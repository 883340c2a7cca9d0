/** What tests and pictures do to a run in a browser. The page has no door for them: they find its record in React. */
import type { JSHandle, Page } from "playwright-core";
import type { Run } from "./state";

interface Fiber {
  child: Fiber | null;
  sibling: Fiber | null;
  memoizedProps: { run?: Run } | null;
}

/** Waits for the page's run to be played. Its player stands still and unharmed from the first frame on. */
export async function holdRun(page: Page): Promise<JSHandle<Run>> {
  const found = await page.waitForFunction(() => {
    const main = document.querySelector("main") ?? document.body;
    const own = Object.entries(main).find(([key]) => key.startsWith("__reactFiber"))?.[1];
    const open: (Fiber | null | undefined)[] = [own, own?.alternate];
    for (const fiber of open) {
      const run = fiber?.memoizedProps?.run;
      if (run?.match) {
        for (const [key, value] of Object.entries({ speed: 0, protect: 0.01 })) {
          Object.defineProperty(run.match.entities[0], key, {
            get() {
              return value;
            },
            set() {},
            configurable: true,
          });
        }
        return run;
      }
      if (fiber) open.push(fiber.child, fiber.sibling);
    }
  });
  await page.waitForFunction((run) => run?.view.get().steady, found);
  return found as JSHandle<Run>;
}

/** Puts the player in a monster's way until it is down. */
export async function meetMonster(page: Page, handle: JSHandle<Run>): Promise<void> {
  await page.waitForFunction((run) => {
    const [player] = run.match.entities;
    const monster = run.monsters.monsters.find(({ active }) => active);
    const down = run.view.get().fall !== null;
    Object.defineProperty(player, "protect", {
      get() {
        return down ? 0.01 : 0;
      },
    });
    if (monster && !down) Object.assign(player, { cx: Math.floor(monster.x), cy: Math.floor(monster.y) });
    return down;
  }, handle);
}

export function goToPost(run: JSHandle<Run>): Promise<void> {
  return run.evaluate(({ match: { entities, shop } }) => {
    if (shop) Object.assign(entities[0], { cx: Math.floor(shop.x) - 3, cy: Math.floor(shop.y) });
  });
}
