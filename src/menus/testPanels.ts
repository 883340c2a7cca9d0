/** How browser tests and pictures find their way through the menu, in any language. */
import type { Page } from "playwright-core";
import type { SheetShot } from "../core/sheet";
import { pressText } from "../i18n/testTexts";

/** The text on the button that opens each. */
const OPENERS = {
  missions: "dm.open",
  gift: "gift.open",
  pass: "pass.open",
  top: "menu.topplayers",
  look: "presets.title",
  invite: "menu.invite",
  share: "share.menu",
  profile: "menu.profile",
} as const;

/** The button of ONE CHANCE reads the same in every language. */
export type TestPanel = keyof typeof OPENERS | "onechance";

export async function openPanel(page: Page, panel: TestPanel): Promise<void> {
  if (panel === "onechance") await page.getByRole("button", { name: "ONE CHANCE" }).last().click();
  else await pressText(page, OPENERS[panel]);
  if (panel === "share") await passGate(page);
}

/** Answers the question for grown-ups. */
export async function passGate(page: Page): Promise<void> {
  const question = page.getByRole("dialog").getByText(/\d+ × \d+/);
  const [a, b] = (await question.innerText()).match(/\d+/g)!.map(Number);
  await page.getByRole("textbox").fill(String(a * b));
  await page.keyboard.press("Enter");
}

/** A shot on the screens that differ most, and its twin from right to left. */
export const everywhere = (shot: SheetShot): SheetShot[] => [
  { ...shot, size: ["small", "landscape", "desktop"] },
  { ...shot, name: `${shot.name}-he`, size: "phone", language: "he" },
];

/** From the next load on, the gift has already shown itself today. */
export async function skipGiftOpening(page: Page): Promise<void> {
  await page.addInitScript(() => {
    const session = JSON.parse(localStorage.getItem("quillmoor.auth") ?? "null");
    localStorage.setItem(`quillmoor.giftShown.${session?.user.id}`, new Date().toISOString().slice(0, 10));
  });
}

/** The account's row reaches the page with these columns in place of its own, until the page writes others. */
export async function pretendProfile(page: Page, columns: object): Promise<void> {
  const pretended = { ...columns };
  await page.routeWebSocket(/realtime/, () => {});
  await page.route("**/rest/v1/profiles*", async (route) => {
    const response = await route.fetch();
    const answer = await response.json();
    if (route.request().method() === "PATCH") Object.assign(pretended, route.request().postDataJSON());
    const dress = (row: object) => ({ ...row, ...pretended });
    await route.fulfill({ response, json: Array.isArray(answer) ? answer.map(dress) : dress(answer) });
  });
}
