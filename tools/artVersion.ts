import { createHash } from "node:crypto";
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

/** Folders of `src` whose code or tables decide how a portrait or a world's picture looks. */
const DRAWING_CODE = ["art", "scenery", "render2d", "shell/portraits", "sim/world", "data", "core"];
const SOURCE = /(?<!\.test|\.sheet|\.shots|bench)\.tsx?$/;

/** Twelve hexadecimal digits that change whenever the drawing code in the source folder `src` does. */
export function artVersion(src: string): string {
  const hash = createHash("sha256");
  for (const folder of DRAWING_CODE) {
    const files = readdirSync(join(src, folder), { recursive: true, encoding: "utf8" }).sort();
    for (const file of files) if (SOURCE.test(file)) hash.update(readFileSync(join(src, folder, file)));
  }
  return hash.digest("hex").slice(0, 12);
}
