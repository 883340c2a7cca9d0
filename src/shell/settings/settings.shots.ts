import { type SheetShot, shots } from "../../core/sheet";

const TABS = ["controller", "audio", "graphics", "language"];

/** The settings panel of the menu, open at this tab. */
const tab = (index: number, lang: "en" | "he"): SheetShot => ({
  name: `${TABS[index]}-${lang}`,
  path: "/",
  async steps(page) {
    await page.evaluate((chosen) => localStorage.setItem("quillmoor.lang", chosen), lang);
    await page.reload({ waitUntil: "networkidle" });
    await page.getByRole("button", { name: /^(Settings|הגדרות)$/ }).click();
    await page.getByRole("tab").nth(index).click();
    await page.waitForTimeout(400);
  },
});

export default shots(TABS.flatMap((_, index) => [tab(index, "en"), tab(index, "he")]));
