/** Finds the programs of this machine that the tools and tests run. */
import { accessSync, constants, existsSync, readdirSync } from "node:fs";
import { delimiter, join } from "node:path";

/** The file of a program on PATH; null where there is none. */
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

/** The folder that holds `initdb` and `postgres`; Debian keeps it off PATH. */
export function findPostgres() {
  const debian = "/usr/lib/postgresql";
  const versions = existsSync(debian) ? readdirSync(debian).sort((a, b) => Number(b) - Number(a)) : [];
  const folders = [
    ...versions.map((version) => join(debian, version, "bin")),
    ...(process.env.PATH ?? "").split(delimiter),
  ];
  return folders.find((folder) => existsSync(join(folder, "initdb"))) ?? null;
}
