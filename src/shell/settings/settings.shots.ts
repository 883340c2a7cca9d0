/*
 * Builds two shots for each tab of the settings panel, without a language and in "he". Tabs are
 * clicked by position, so `TABS` must keep the panel's own order.
 */
import { type SheetShot, shots } from "../../core/sheet";
import { pressText } from "../../i18n/testTexts";

const TABS = ["controller", "audio", "graphics", "language"];

/** The settings panel of the menu, open at this tab. */
const tab = (index: number, language?: "he"): SheetShot => ({
  name: `${TABS[index]}-${language ?? "en"}`,
  path: "/",
  language,
  async steps(page) {
    await pressText(page, "settings.title");
    await page.getByRole("tab").nth(index).click();
    await page.waitForTimeout(400);
  },
});

export default shots(TABS.flatMap((_, index) => [tab(index), tab(index, "he")]));
