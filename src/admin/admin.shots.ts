/*
 * Lists the admin console's screenshots: one for each tab of three staff roles, and a few special
 * states. A shot made by `view` puts test replies in place of the server's, opens Amelia's card,
 * then the tab, and then takes any steps of its own. The last shot sets up no replies and waits
 * for the text that bars the viewer.
 */
import type { Page } from "playwright-core";
import { type SheetShot, shots } from "../core/sheet";
import { testSales } from "../menus/shop/sales/testSales";
import type { StaffRole } from "../shell/accounts/staffRole";
import { type StaffTab, tabsFor } from "./roles";
import { TEST_AUDIT, TEST_PLAYERS, testDetail } from "./testReplies";

/** Answers in the backend's place. Of all grants only the first gets through. */
async function answerAs(page: Page, role: StaffRole): Promise<void> {
  const staff = TEST_PLAYERS.filter((player) => player.role !== "player");
  const replies = {
    my_admin_level: JSON.stringify(role),
    admin_list_players: { players: TEST_PLAYERS, total: TEST_PLAYERS.length },
    admin_list_staff: { staff: staff.map((member) => ({ ...member, userId: member.id })) },
    admin_get_player: testDetail("Amelia"),
    admin_audit_entries: TEST_AUDIT,
    admin_list_sales: testSales(),
  };
  for (const [name, json] of Object.entries(replies)) {
    // A string goes out as the body just as it is, which is why the role was turned into JSON
    // beforehand, quotes included.
    await page.route(`**/rpc/${name}`, (route) =>
      route.fulfill(typeof json === "string" ? { body: json } : { json }),
    );
  }
  // Counts anew for each shot, since every page gets its own `answerAs`.
  let grants = 0;
  const message = "Too many changes. Wait a minute and try again.";
  await page.route("**/rpc/admin_grant", (route) =>
    route.fulfill(grants++ === 0 ? { json: { ok: true } } : { status: 400, json: { message } }),
  );
}

function view(role: StaffRole, tab: StaffTab, then?: (page: Page) => Promise<unknown>): SheetShot {
  // "super_admin" with "SHOP SALES" gives `super-admin-shop-sales`.
  return {
    name: `${role}-${tab}`.toLowerCase().replace(/[ _]/g, "-"),
    path: "/admin",
    account: "ines",
    prepare: (page) => answerAs(page, role),
    async steps(page) {
      await page.getByRole("button", { name: /^Amelia/ }).click();
      // The address comes with the card and not with the list, so the tab is pressed once the card
      // has been read.
      await page.getByText("amelia@example.org").waitFor();
      await page.getByRole("tab", { name: tab }).click();
      if (tab === "SHOP SALES") await page.getByText("RUNNING").first().waitFor();
      // On a phone the tab's own cards stand below the list of players.
      if (tab !== "DASHBOARD" && page.viewportSize()!.width < 1024) {
        await page.getByRole("tabpanel").evaluate((panel) => panel.scrollIntoView());
      }
      await then?.(page);
    },
  };
}

async function unlockThree(page: Page): Promise<void> {
  for (const n of [0, 1, 2]) await page.getByRole("checkbox").nth(n).check();
  await page.getByRole("button", { name: "UNLOCK SELECTED" }).click();
  // While the action runs the notice says "Unlocking", so this text appears only with the final
  // count.
  await page.getByText("Unlocked 1 of 3").waitFor();
}

const showSets = (page: Page) => page.getByRole("button", { name: "SAVE SET" }).scrollIntoViewIfNeeded();

export default shots([
  ...(["owner", "super_admin", "admin"] as const).flatMap((role) =>
    tabsFor(role).map((tab) => view(role, tab)),
  ),
  { ...view("owner", "SHOP SALES", showSets), name: "sets" },
  { ...view("admin", "CAMPAIGN", unlockThree), name: "partly-failed", size: ["small", "desktop"] },
  { ...view("owner", "DASHBOARD"), name: "he", language: "he", size: ["small", "landscape"] },
  {
    name: "staff-only",
    path: "/admin",
    account: "ines",
    size: "small",
    steps: (page) => page.getByText("STAFF ONLY").waitFor(),
  },
]);
