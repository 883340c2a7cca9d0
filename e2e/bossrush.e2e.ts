import type { JSHandle, Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Run } from "../src/bossrush/run/state";
import { goToPost, holdRun, meetMonster } from "../src/bossrush/run/testSteps";
import { press } from "../src/screens/play/round/testSteps";
import { startGame } from "./harness";

const game = await startGame();

async function openLobby(account: string): Promise<Page> {
  const page = await game.open("/boss-rush", "small", { account });
  page.setDefaultTimeout(60_000);
  await page.setViewportSize({ width: 320, height: 400 });
  return page;
}

const coinsOf = async (name: string): Promise<number> =>
  (await game.sql<{ coins: number }>("select coins from profiles where username = $1", [name]))[0].coins;

/** As the panels of the fallen name a monster: with its colour. */
const FELLED_BY = /^By .+ · /;

const postOf = (run: JSHandle<Run>) => run.evaluate(({ match }) => match.shop);

test("two players meet, one buys the other back, both are paid once, and the monsters outlive their leader", async () => {
  const [ana, ben] = await Promise.all([openLobby("ana"), openLobby("ben")]);
  await press(ana, "CREATE ROOM");
  const anasRun = await holdRun(ana);
  await press(ben, "TRY AGAIN");
  await ben.getByRole("button", { name: "JOIN", exact: true }).click();
  const bensRun = await holdRun(ben);
  // Whoever came in beside a monster is moved, and the land of the first place stays with the team.
  await ana.getByText(/^[01]% of 51%$/).waitFor();
  await ana.getByRole("list", { name: "TEAM" }).getByText("ben").waitFor();
  expect(await postOf(bensRun)).toEqual(await postOf(anasRun));
  await ben.waitForFunction(({ monsters }) => !monsters.inCharge, bensRun);

  // So far up that the stage's XP brings no level, and with it no coins.
  await game.sql("update profiles set coins = 1000, level = 40");
  await meetMonster(ana, anasRun);
  await ana.getByRole("heading", { name: "YOU ARE DOWN" }).waitFor();
  await ana.getByText(FELLED_BY).waitFor();
  const revive = ben.getByRole("button", { name: "IS DOWN" });
  await ben.getByText("Reach the wizard to revive").waitFor();
  expect(await revive.isDisabled()).toBe(true);
  await goToPost(bensRun);
  await revive.click();
  await ana.getByRole("button", { name: "Dash" }).waitFor();
  expect(await coinsOf("ben")).toBe(750);

  // The new stage is on her board before the answer that brings the card of the last one.
  let counted = "";
  await ana.route("**/boss_rush_complete_stage", async (route) => {
    const response = await route.fetch();
    await ana.waitForTimeout(300);
    counted = await ana.locator("main").innerText();
    await route.fulfill({ response });
  });
  await game.sql("update private.boss_runs set stage_started_at = stage_started_at - interval '10 seconds'");
  const token = await ben.evaluate(() => JSON.parse(localStorage["quillmoor.auth"]).access_token);
  const completion = await ben.request.post("/rest/v1/rpc/boss_rush_complete_stage", {
    headers: { authorization: `Bearer ${token}` },
    data: { p_run_id: ben.url().split("/").at(-1), p_stage: 1 },
  });
  expect(await completion.json()).toMatchObject({ granted: { coins: 100 } });
  // Ben's page has not seen the answer that paid him, and tells of the coins all the same.
  for (const page of [ana, ben]) {
    await page.getByRole("dialog", { name: "STAGE 1 CLEAR" }).getByText("+100").waitFor();
    await press(page, "NEXT STAGE");
  }
  await ben.getByRole("img", { name: "14 monsters" }).waitFor();
  expect([await coinsOf("ana"), await coinsOf("ben")]).toEqual([1100, 850]);
  expect(counted).not.toContain("STAGE 2");

  // She came first, but a page too slow for its count-in leaves the monsters to the other.
  const leads = (run: JSHandle<Run>) => run.evaluate(({ monsters }) => monsters.inCharge);
  await ana.waitForFunction(({ countInLeft }) => countInLeft === 0, anasRun);
  await expect.poll(async () => (await leads(anasRun)) !== (await leads(bensRun))).toBe(true);
  const [leader, heir, heirsRun] = (await leads(anasRun)) ? [ana, ben, bensRun] : [ben, ana, anasRun];
  await leader.close();
  await heir.waitForFunction(({ monsters }) => monsters.inCharge, heirsRun);
  const places = await heirsRun.evaluate(({ monsters }) => monsters.monsters.map(({ x, y }) => ({ x, y })));
  await heir.waitForFunction(
    ([{ monsters }, before]) =>
      monsters.monsters.filter(({ id, x, y }) => Math.hypot(x - before[id].x, y - before[id].y) > 2).length >
      7,
    [heirsRun, places] as const,
  );

  // The lobby leads back whoever still has a place, and nobody else.
  const back = await leader.context().newPage();
  await back.goto("/boss-rush");
  await press(back, "REJOIN");
  const lastRun = await holdRun(back);
  await press(heir, "Leave the run");
  await heir.getByRole("button", { name: "Leave", exact: true }).click();
  await heir.getByText("Past stage 1").waitFor();
  expect(await heir.getByRole("button", { name: "REJOIN" }).count()).toBe(0);
  expect(await game.sql("select 1 from private.boss_members")).toHaveLength(1);

  await meetMonster(back, lastRun);
  await back.getByRole("dialog", { name: "MISSION FAILED" }).getByText(FELLED_BY).waitFor();
});

test("a room that has gone, and a server or a run out of reach, are told and can be tried again", async () => {
  const page = await openLobby("cleo");
  const room = {
    id: crypto.randomUUID(),
    code: "ZR-1234",
    state: "OPEN",
    stage: 1,
    players: 1,
    maxPlayers: 6,
  };
  await page.route("**/boss_rush_list_runs", (route) => route.fulfill({ json: [room] }));
  await page.getByRole("listitem", { name: "ZR-1234" }).getByRole("button").click();
  await page.getByText("That room would not take a new player.").waitFor();

  await page.route("**/boss_rush_list_runs", (route) => route.abort());
  await page.getByText("Could not reach Zevora Rizu.").waitFor();
  expect(await page.getByText("ZR-1234").count()).toBe(1);

  // In a run the player tries again on the spot.
  await page.route("**/boss_rush_reconnect", (route) => route.abort());
  await press(page, "CREATE ROOM");
  await page.getByRole("button", { name: "BACK TO LOBBY" }).waitFor();
  await page.unroute("**/boss_rush_reconnect");
  await press(page, "TRY AGAIN");
  await holdRun(page);
  await page.close();
  expect(game.errors.splice(0).filter((error) => !error.includes("/boss_rush_"))).toEqual([]);
});
