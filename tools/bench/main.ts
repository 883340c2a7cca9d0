/** `npm run bench -- [filter]` measures the rows whose file or name contains the filter. */
import { fork } from "node:child_process";
import { once } from "node:events";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { BenchRow } from "../../src/core/bench";
import { launchBrowser } from "../browser";
import { findFiles, type NamedFile } from "../files";
import { ROOT, serveSources } from "../vite";
import { orReport, print } from "./print";

const filter = process.argv[2] ?? "";
/**
 * Without an argument the filter is empty, which every text contains, so all rows are wanted.
 */
const isWanted = (file: NamedFile, row: string): boolean => `${file.name} ${row}`.includes(filter);

console.log(`${"".padEnd(52)}${"figure".padStart(12)}${"× loop".padStart(11)}`);

for (const file of findFiles(".bench", "src", "backend", "tools")) {
  const { href } = pathToFileURL(join(ROOT, file.file));
  // The import here serves only to learn the names. A file that fails to load is reported, gives
  // an empty list and is skipped.
  const rows: BenchRow[] = (await orReport(file.file, import(href)))?.default ?? [];
  const names = rows.flatMap(({ name }) => (isWanted(file, name) ? [name] : []));
  if (names.length === 0) continue;
  // Waiting for the exit keeps two files from being measured at once. The code is null if a signal
  // ended the process, which counts as a failure too.
  const [code] = await once(fork(new URL("rows.ts", import.meta.url), [href, ...names]), "exit");
  if (code !== 0) process.exitCode = 1;
}

const browserFiles = findFiles(".browser-bench", "src");
if (browserFiles.length > 0) {
  const browser = await launchBrowser();
  const vite = await serveSources(["tools/bench/page.ts", ...browserFiles.map(({ file }) => file)]);
  try {
    for (const file of browserFiles) {
      const page = await browser.newPage();
      page.on("pageerror", (error) => console.error(error.message));
      await page.goto(`${vite.url}/tools/bench/index.html`);
      const opening = page.evaluate((url) => window.openBench(url), `/${file.file}`);
      const names = (await orReport(file.file, opening)) ?? [];
      for (const [index, name] of names.entries()) {
        // The filter is applied inside the loop because the page looks rows up by their place in
        // the whole list: if only the third is wanted, its index must stay 2.
        if (isWanted(file, name))
          await print(
            name,
            page.evaluate((i) => window.measureBenchRow(i), index),
          );
      }
      await page.close();
    }
  } finally {
    await vite.close();
    await browser.close();
  }
}
