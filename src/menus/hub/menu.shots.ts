/*
 * Lists the pictures to take of the menu at "/", from a guest to an account with large figures, a
 * child and an open about dialog. An entry's prepare fakes replies or storage, and its steps bring
 * the page to the state worth a picture. Before the export each entry goes through
 * inBothDirections, which adds the common waits and a second shot in Hebrew.
 */
import type { Page } from "playwright-core";
import { type ScreenName, type SheetShot, shots } from "../../core/sheet";
import { testSales } from "../shop/sales/testSales";
import { pretendProfile, skipGiftOpening } from "../testPanels";

const SIZES: ScreenName[] = ["small", "phone", "landscape", "tablet", "tabletWide", "desktop"];

/** As much as the top bar and the pedestal ever have to hold. */
const VETERAN = {
  username: "Marguerite Waves",
  level: 128,
  xp: 7450,
  coins: 2_345_678,
  diamonds: 12_345,
  character_id: "sunny",
  color_id: "sky-neon",
  equipped_hat: "wizard",
  campaign_stars: Object.fromEntries(Array.from({ length: 12 }, (_, i) => [`s${i + 1}`, 3])),
};

/**
 * The two routes answer in place of the server. The role "admin" is what makes the footer show its
 * staff button, which waitForAccount waits for.
 */
async function asVeteran(page: Page): Promise<void> {
  await pretendProfile(page, VETERAN);
  await skipGiftOpening(page);
  await page.route("**/rpc/get_shop_sales", (route) => route.fulfill({ json: testSales() }));
  await page.route("**/rpc/my_admin_level", (route) => route.fulfill({ json: "admin" }));
}

const waitForHint = (page: Page) => page.locator("main > button > [aria-hidden]").waitFor();

/** Makes every word two fifths longer, as some languages do. Names stay. */
const lengthenTexts = (page: Page) =>
  page.evaluate(() => {
    // Only the value of a text node is changed, never the tree, so the walker can go on from the
    // same node.
    const texts = document.createTreeWalker(document.querySelector("main")!, NodeFilter.SHOW_TEXT);
    while (texts.nextNode()) {
      const text = texts.currentNode;
      if (
        text.parentElement!.closest("h1, header") ||
        /^(HEROES|ONE CHANCE|ZEVORA RIZU)$/.test(text.nodeValue!)
      )
        continue;
      // Words under three letters stay as they are. "Play" has four: 4 * 0.4 is 1.6, rounded up to
      // 2, so its last two letters are repeated and it reads "Playay".
      text.nodeValue = text.nodeValue!.replace(
        /\p{L}{3,}/gu,
        (word) => word + word.slice(-Math.ceil(word.length * 0.4)),
      );
    }
  });

/** The staff link, the row and the sale come last. */
async function waitForAccount(page: Page): Promise<void> {
  await page.locator("footer button").waitFor();
  await page.getByText(VETERAN.username).waitFor();
  await page.locator("header").getByText("%").first().waitFor();
}

/**
 * The entry's own steps are taken out of the rest so that they run between the wait for the canvas
 * and the final pause. The Hebrew copy shares them and differs only in name and language.
 */
function inBothDirections({ steps, ...rest }: SheetShot): SheetShot[] {
  const shot: SheetShot = {
    ...rest,
    async steps(page) {
      await page.locator("main canvas").waitFor();
      await steps?.(page);
      // The hero takes its size when the page rests.
      await page.waitForTimeout(600);
    },
  };
  return [shot, { ...shot, name: `${shot.name}-he`, language: "he" }];
}

const LIST: SheetShot[] = [
  { name: "guest", path: "/", size: SIZES, steps: waitForHint },
  {
    name: "veteran",
    path: "/",
    size: SIZES,
    account: "marguerite",
    prepare: asVeteran,
    steps: waitForAccount,
  },
  { name: "child", path: "/", size: SIZES, child: true },
  { name: "long-texts", path: "/", size: SIZES, steps: lengthenTexts },
  {
    name: "signed-out",
    path: "/",
    size: ["small", "landscape"],
    // This is the mark that isAccountLinked looks for. An init script runs before the page's own
    // scripts, so the menu finds it on its first render.
    prepare: (page) => page.addInitScript(() => localStorage.setItem("quillmoor.accountLinked.v1", "1")),
  },
  {
    name: "about",
    path: "/",
    size: ["small", "landscape"],
    // The about button is the last one in the dock's list; a button added behind it there would be
    // pressed instead.
    steps: (page) => page.getByRole("navigation").last().getByRole("button").last().click(),
  },
];

export default shots(LIST.flatMap(inBothDirections));
