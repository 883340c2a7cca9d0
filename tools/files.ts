import { readdirSync } from "node:fs";
import { basename, join } from "node:path";
import { ROOT } from "./vite";

export interface NamedFile {
  /** File name without the suffix. */
  name: string;
  /** Path from the project's root. */
  file: string;
}

/** The TypeScript files under `folders` whose names end with `suffix`. */
export function findFiles(suffix: string, ...folders: string[]): NamedFile[] {
  return folders.flatMap((folder) =>
    readdirSync(join(ROOT, folder), { recursive: true, encoding: "utf8" })
      .sort()
      .map((path) => ({ name: basename(path).replace(/\.tsx?$/, ""), file: `${folder}/${path}` }))
      .filter(({ name }) => name.endsWith(suffix))
      .map(({ name, file }) => ({ name: name.slice(0, -suffix.length), file })),
  );
}
