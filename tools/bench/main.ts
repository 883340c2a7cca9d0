/** `npm run bench -- [filter]` measures the rows whose file or name contains the filter. */
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { BenchRow } from "../../src/core/bench";
import { findFiles } from "../files";
import { ROOT, serveSources } from "../vite";
import { type Figure, measureRow } from "./measure";

const filter = process.argv[2] ?? "";

/** A row or a file that fails is reported, and leaves the others alone. */
function orReport<T>(name: string, work: Promise<T>): Promise<T | null> {
  return work.catch((error: Error) => {
    console.log(`${name.padEnd(52)}  failed: ${error.message}`);
    process.exitCode = 1;
    return null;
  });
}

async function print(name: string, measured: Promise<Figure>): Promise<void> {
  const done = await orReport(name, measured);
  if (!done) return;
  const { value, unit, ratio, limit } = done;
  const figure = `${value.toFixed(value < 10 ? 3 : 1)} ${unit}`.padStart(12);
  const multiple = (ratio === null ? "" : `${ratio.toFixed(2)} ×`).padStart(11);
  const reach = limit === null ? "" : `${(ratio ?? value) > limit ? "  OVER" : "  within"} ${limit}`;
  console.log(`${name.padEnd(52)}${figure}${multiple}${reach}`);
}

console.log(`${"".padEnd(52)}${"figure".padStart(12)}${"× loop".padStart(11)}`);

for (const { name: room, file } of findFiles(".bench", "src", "backend", "tools")) {
  const rows: BenchRow[] =
    (await orReport(file, import(pathToFileURL(join(ROOT, file)).href)))?.default ?? [];
  for (const row of rows) {
    if (`${room} ${row.name}`.includes(filter)) await print(row.name, measureRow(row));
  }
}

const browserFiles = findFiles(".browser-bench", "src");
if (browserFiles.length > 0) {
  // Loaded this late because it patches built-ins, and every array loop of the rows above would slow down.
  const { launchBrowser } = await import("../browser");
  const browser = await launchBrowser();
  const vite = await serveSources(["tools/bench/page.ts", ...browserFiles.map(({ file }) => file)]);
  try {
    for (const { name: room, file } of browserFiles) {
      const page = await browser.newPage();
      page.on("pageerror", (error) => console.error(error.message));
      await page.goto(`${vite.url}/tools/bench/index.html`);
      const opening = page.evaluate((url) => window.openBench(url), `/${file}`);
      const names = (await orReport(file, opening)) ?? [];
      for (const [index, name] of names.entries()) {
        if (`${room} ${name}`.includes(filter))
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
