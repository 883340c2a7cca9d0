/** Finds the programs of this machine that the tools and tests run. */
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

/**
 * The file of a program on PATH; null where there is none.
 * @param {string} name
 */
function onPath(name) {
  for (const folder of (process.env.PATH ?? "").split(delimiter)) {
    const file = join(folder, name);
    try {
      accessSync(file, constants.X_OK);
      return file;
    } catch {}
  }
  return null;
}

/** The program named in the setting CHROMIUM, or else one on PATH. */
export function findChromium() {
  return (
    process.env.CHROMIUM ||
    onPath("chromium") ||
    onPath("chromium-browser") ||
    onPath("google-chrome") ||
    onPath("google-chrome-stable")
  );
}
