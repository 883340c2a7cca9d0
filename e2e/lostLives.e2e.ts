import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { IoVisit } from "../src/screens/io/match/visit";
import { fall, handedDown } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";
import { type Flow, playWithLosses } from "./losing";
import { find } from "./visiting";

const game = await startGame();

/** What the server has paid for an account's lives in open worlds, and what the account has. */
async function livesOf(
  account: string,
): Promise<{ lives: { xp: number }[]; total: number; cleared: number }> {
  const [{ id, ...figures }] = await game.sql(
    `select user_id as id, xp::int as total, aon_cleared::int as cleared from private.player_state
      where user_id = (select id from public.profiles where username = $1)`,
    [account],
  );
  const lives = await game.sql(
    "select (paid ->> 'xp')::int as xp from private.lives where user_id = $1 order by no",
    [id],
  );
  return { ...figures, lives } as Awaited<ReturnType<typeof livesOf>>;
}

/** Falls after some seconds, and gives the experience that the card promises. */
async function endLife(page: Page): Promise<string> {
  await handedDown(page, "visit");
  // A shorter life brings nothing.
  await page.waitForTimeout(5000);
  await fall(page);
  const card = page.getByRole("dialog");
  await card.getByText("+").first().waitFor();
  expect(await card.innerText()).not.toContain("Connection failed");
  // The figures count up.
  await page.waitForTimeout(1500);
  return card
    .getByText(/^\+\d+$/)
    .last()
    .innerText();
}

/** A life in an open world, and the next one. */
const lives: Flow = {
  dear: /session/,
  last: /second life.*settle/,
  async isPaid(run) {
    const { lives } = await livesOf(run.nameOf("lena"));
    return lives.length === 2 && lives.every(({ xp }) => xp > 0);
  },
  async play(run) {
    run.step = "first life";
    const page = await run.open("lena", "/io/summer");
    const promised = [await endLife(page)];
    run.step = "second life";
    await page.getByRole("button", { name: "NEW LIFE" }).click();
    promised.push(await endLife(page));
    run.step = "way out";
    await page.getByRole("dialog").getByRole("button", { name: "Exit IO" }).click();
    await page.waitForURL("**/io/classic");
    const { lives, total } = await livesOf(run.nameOf("lena"));
    const paid = lives.map(({ xp }) => xp);
    return {
      lives: lives.length,
      allPaid: paid.every((xp) => xp > 0) && paid.reduce((sum, xp) => sum + xp) === total,
      asPromised: paid.map((xp) => `+${xp}`).join() === promised.join(),
    };
  },
};

/** Runs in the page: gives the player all land, as a long walk would. */
function takeAllLand({ session: { game: match } }: IoVisit): void {
  const { owner, world } = match;
  for (let cell = 0; cell < owner.length; cell++) if (world.land[cell] !== 0) owner[cell] = 0;
  for (const entity of match.entities) entity.cells = entity.id === 0 ? match.landCells : 0;
  match.landVersion++;
}

/** A land of the all-or-nothing campaign is won, and the next round begins. One player at a time, who needs all land. */
const land: Flow = {
  dear: /session|win/,
  last: /win:.*campaign_win/,
  isPaid: async (run) => (await livesOf(run.nameOf("lars"))).cleared === 1,
  async play(run) {
    run.step = "life";
    const page = await run.open("lars", "/io/summer?mode=aoncamp");
    const visit = await handedDown<IoVisit>(page, "visit");
    run.step = "win";
    await visit.evaluate(takeAllLand);
    await find(page, "Unlocked: ");
    run.step = "next round";
    await page.getByRole("dialog").waitFor({ state: "detached" });
    // The start of the next life is repeated after 3 s where it was lost.
    await page.waitForTimeout(6000);
    run.step = "way out";
    await page.goto("/aon-campaign");
    await find(page, "Conquered 1 of 24");
    // The page was left in the middle of the second life, which this one reports.
    const paid = async () => (await livesOf(run.nameOf("lars"))).lives.map(({ xp }) => xp > 0);
    await expect.poll(paid, { timeout: 20_000 }).toEqual([true, true]);
    const { cleared } = await livesOf(run.nameOf("lars"));
    return { cleared };
  },
};

test("lives in an open world are paid and a won land is conquered, whichever calls are lost", async () => {
  const differences = await Promise.all([playWithLosses(game, lives), playWithLosses(game, land, 1)]);
  expect(differences).toEqual([[], []]);
});
