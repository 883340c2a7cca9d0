/*
 * Checks the staff page from both sides: what an owner, an admin, a player and a guest see, and
 * what the server does with their requests. openAs signs an account in and can give it a role
 * through SQL; find then selects the player whom the later clicks change. Results are read from
 * the staff page, from the player's open page or from the database. Refused and lost requests pile
 * up in the shared game.errors, and expectRefusal demands exactly one entry and clears it, so each
 * test has to account for its errors in order.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { startGame } from "./harness";

const game = await startGame();

/**
 * Where several buttons share a name, the last one in the page is meant. A pattern ignores exact,
 * so patterns bring their own anchors.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name, exact: true }).last();
const openTab = (page: Page, name: string) => page.getByRole("tab", { name }).click();
const panel = (page: Page, name: string) => page.getByRole("region", { name });

/** A small page with a still picture, of an account that has its profile. */
async function openAs(account: string, path: string, role?: string): Promise<Page> {
  // The first address only signs the account in. The role is added before the real path loads, so
  // the page meets it from its first request.
  const page = await game.open("/nowhere", "small", { account });
  await page.emulateMedia({ reducedMotion: "reduce" });
  if (role) {
    await game.sql("insert into private.staff_roles select id, $2 from auth.users where email = $1", [
      `${account}@example.org`,
      role,
    ]);
  }
  await page.goto(path);
  // The profile row can come after the page has loaded, and a search for the player needs it. The
  // select names no columns because only the row count matters.
  await expect
    .poll(() => game.sql("select from public.profiles where username = $1", [account]))
    .toHaveLength(1);
  return page;
}

async function find(page: Page, name: string): Promise<void> {
  await page.getByLabel("username or email").fill(`${name}@`);
  await button(page, "SEARCH").click();
  // Waiting for a single row keeps the click from landing in the list of before the search.
  await expect.poll(() => panel(page, "Players").getByRole("listitem").count()).toBe(1);
  await button(page, new RegExp(`^${name}`)).click();
  await panel(page, name).getByText(`${name}@example.org`).waitFor();
}

/** The browser reports each refused request as an error. */
async function expectRefusal(procedure: string): Promise<void> {
  await expect.poll(() => game.errors).toEqual([expect.stringContaining(procedure)]);
  // Emptied in place, because game holds this same array and goes on adding to it.
  game.errors.length = 0;
}

test("what the owner grants, unlocks and puts on sale reaches the player, and the log names it", async () => {
  const player = await openAs("nora", "/");
  await button(player, /^Collect .*!/).click();
  await player.getByText("Collected!").waitFor();
  await button(player, "Close").click();
  const owner = await openAs("olga", "/admin", "owner");
  const devtools = await owner.context().newCDPSession(owner);
  // The owner's clock runs at UTC+5:30, so the sale's end, typed as 12:00 below, must be stored as
  // 06:30Z.
  await devtools.send("Emulation.setTimezoneOverride", { timezoneId: "Asia/Kolkata" });

  await find(owner, "nora");
  await owner.getByLabel("AMOUNT").fill("");
  expect(await button(owner, "GRANT DIAMONDS").isDisabled()).toBe(true);
  // Zero is a valid amount, unlike an empty field, and the reply shows the balance before and
  // after.
  await owner.getByLabel("AMOUNT").fill("0");
  await button(owner, "GRANT DIAMONDS").click();
  await owner.getByText("Done — 0 → 0").waitFor();
  await owner.getByLabel("AMOUNT").fill("250");
  await owner.getByLabel("reason (optional)").fill("lost purchase");
  await button(owner, "GRANT DIAMONDS").click();
  await owner.getByText("Done — 0 → 250").waitFor();
  // The player's page is not reloaded: the new balance has to reach it while it is open.
  await player.getByLabel("Diamonds: 250").first().waitFor();

  await player.goto("/campaign");
  // The player stays at the locked level while the owner unlocks it, so PLAY must appear without
  // another step.
  await player.getByRole("button", { name: "Level 3 ·" }).click();
  await player.getByText("Win the level before to open this one").waitFor();
  await openTab(owner, "CAMPAIGN");
  await owner.getByRole("checkbox", { name: "Summer Paradise · 3." }).check();
  await button(owner, "UNLOCK SELECTED").click();
  await owner.getByText("UNLOCKED · ADMIN").waitFor();
  await player.getByRole("button", { name: "PLAY" }).waitFor();

  await openTab(owner, "DIAMONDS");
  await panel(owner, "DIAMOND LEDGER")
    .getByText(/STAFF \+250 .*→ 250 · lost purchase/)
    .waitFor();
  await panel(owner, "AUDIT LOG").getByText("GRANT DIAMONDS → nora (250) · 0 → 250").waitFor();
  await panel(owner, "AUDIT LOG").getByText("UNLOCK CAMPAIGN → nora s3 · locked → unlocked").waitFor();

  await openTab(owner, "SHOP SALES");
  await button(owner, "HATS").click();
  await panel(owner, "NEW SALE").getByRole("combobox").selectOption("cap");
  await owner.getByRole("slider").fill("50");
  await owner.getByLabel("ENDS").fill("2099-01-01T12:00");
  await button(owner, "SET SALE").click();
  await owner.getByText("RUNNING HATS: Baseball Cap · 50% · ★").waitFor();
  // The database does the comparison, which keeps the test machine's time zone out of it; the one
  // row also shows that a single sale was made.
  expect(await game.sql("select ends_at = '2099-01-01T06:30Z' as met from private.shop_sales")).toEqual([
    { met: true },
  ]);
  await player.goto("/");
  await button(player, /^Sale: 50% off/).click();
  await player.getByRole("heading", { name: "Baseball Cap" }).waitFor();
  await player.getByLabel("Coins: 2,040").waitFor();
  await player.close();

  await button(owner, "END NOW").click();
  await owner.getByText("ENDED HATS").waitFor();
  await button(owner, "SAVE SET").click();
  await button(owner, "REMOVE").click();
  await owner.getByText("Set removed").waitFor();

  await openTab(owner, "ADMIN MANAGEMENT");
  await button(owner, "MAKE ADMIN").click();
  await button(owner, "REMOVE ADMIN").waitFor();
});

test("lost replies grant and sell nothing twice, and the lists follow what others did", async () => {
  await (await openAs("nick", "/")).close();
  const owner = await openAs("oona", "/admin", "owner");
  // How many of the coming replies get lost. With 1, the first request is dropped and leaves 0, so
  // the next one passes.
  let lost = 0;
  await owner.route(/rpc\/admin_(grant|create_sale)/, async (route) => {
    if (lost-- <= 0) return route.continue();
    // The server carries out the request before the connection breaks, so the page can't tell
    // whether it was applied.
    await route.fetch();
    await route.abort("connectionreset");
  });
  const diamonds = (figure: string) =>
    panel(owner, "nick")
      .locator("dl div", { hasText: "DIAMONDS" })
      .getByText(figure, { exact: true })
      .waitFor();

  await find(owner, "nick");
  await owner.getByLabel("AMOUNT").fill("500");
  // One lost reply is made up for by the page's own repeat, and the balance of 500 shows that the
  // server counted both requests once.
  lost = 1;
  await button(owner, "GRANT DIAMONDS").click();
  await owner.getByText("Done — ").waitFor();
  await diamonds("500");
  // Three losses use up the page's tries. The grant was applied once, from 500 to 1,000, and the
  // next click must finish that same grant instead of adding another 500.
  lost = 3;
  await button(owner, "GRANT DIAMONDS").click();
  await owner.getByText("This may have been applied").waitFor();
  await diamonds("1,000");
  await button(owner, "GRANT DIAMONDS").click();
  await owner.getByText("Done — ").waitFor();
  await diamonds("1,000");

  await openTab(owner, "SHOP SALES");
  lost = 3;
  await button(owner, "SET SALE").click();
  await owner.getByText("This may have been applied").waitFor();
  await owner.getByText("RUNNING SET PIRATE").waitFor();
  await button(owner, "SET SALE").click();
  await owner.getByText("Sale saved").waitFor();
  expect(await game.sql("select from private.shop_sales where set_id = 'set-pirate'")).toHaveLength(1);
  await openTab(owner, "AUDIT LOG");
  await panel(owner, "AUDIT LOG").getByText("CREATE SALE (30) set-pirate").waitFor();

  await openTab(owner, "SHOP SALES");
  // The list must hold the sale before the row is deleted behind its back; otherwise there would
  // be nothing to click.
  await button(owner, "END NOW").waitFor();
  await game.sql("delete from private.shop_sales");
  await button(owner, "END NOW").click();
  await owner.getByText("No sales yet.").waitFor();
  await owner.getByText("There is no such sale.").waitFor();
  // One reply was lost in the first grant, three in the second and three in the sale. Taking out
  // these seven leaves the refused end of the sale alone in the list.
  game.errors.splice(0, 1 + 3 + 3); // the lost replies
  await expectRefusal("admin_end_sale");
});

// The division n / 3 drops the remainder: rows 3, 4 and 5 share microsecond 1, and row 299 gets
// 99. Paging by time alone, or by time cut to milliseconds, would skip or repeat rows here.
test("an admin is held to the limit, pages through the log, and is shut out when the role is gone", async () => {
  // All within one millisecond, and three in each microsecond.
  await game.sql(`insert into private.staff_log (action_id, admin_id, action_type, amount, created_at)
    select gen_random_uuid(), gen_random_uuid(), 'old', n,
      timestamptz '2020-01-01' + n / 3 * interval '1 microsecond' from generate_series(1, 299) n`);
  const admin = await openAs("adam", "/admin", "admin");
  await find(admin, "adam");
  expect(await admin.getByRole("tab", { name: /SHOP SALES|ADMIN MANAGEMENT/ }).count()).toBe(0);
  // One above the limit. The error expected below shows that the server itself refuses it.
  await admin.getByLabel("AMOUNT").fill("1001");
  await button(admin, "GRANT DIAMONDS").click();
  await admin.getByRole("alert").getByText("Your limit for one change is 1000.").waitFor();
  await expectRefusal("admin_grant");

  await openTab(admin, "AUDIT LOG");
  const rows = panel(admin, "AUDIT LOG").getByRole("listitem");
  const more = button(admin, "LOAD MORE");
  while (await more.isVisible()) {
    await more.click();
    // isVisible() doesn't wait, so the loop lets a page of the log finish loading before it looks
    // for the button again.
    await expect.poll(() => admin.locator("[aria-disabled=true]").count()).toBe(0);
  }
  // Keeps the number of each inserted row, 17 from "OLD (17)", and drops the other log entries.
  const shown = (await rows.allTextContents()).flatMap((text) => /^OLD \((\d+)\)/.exec(text)?.[1] ?? []);
  // From 299 down to 1 without a gap or a repeat, also among rows of the same instant.
  expect(shown.map(Number)).toEqual(Array.from({ length: 299 }, (_, i) => 299 - i));

  // The open page still looks like an admin's, so its next request must be refused and close it.
  await game.sql("delete from private.staff_roles where role = 'admin'");
  await button(admin, "SEARCH").click();
  await admin.getByRole("heading", { name: "STAFF ONLY" }).waitFor();
  await expectRefusal("admin_list_players");
});

test("a player gets nothing, from the page or from the server, and a guest is asked to sign in", async () => {
  const page = await openAs("paul", "/admin");
  await page.getByText("Signed in as paul@example.org").waitFor();
  expect(await page.getByRole("tab").count()).toBe(0);
  // With the player's own token the request goes past the page, so the server alone has to refuse
  // it.
  const token = await page.evaluate(() => JSON.parse(localStorage["quillmoor.auth"]).access_token);
  const answer = await page.request.post("/rest/v1/rpc/admin_list_players", {
    headers: { apikey: "local", authorization: `Bearer ${token}` },
    data: { p_query: "", p_limit: 100, p_offset: 0 },
  });
  expect(await answer.json()).toMatchObject({ message: "forbidden" });

  const guest = await game.open("/admin", "small");
  await guest.waitForURL("**/auth");
});
