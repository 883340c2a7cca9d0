/** `npm run arrows`: imports only go down through the rooms of `src`, from `backend` into `src`, and never in a circle. */
import { existsSync, readdirSync, readFileSync, statSync } from "node:fs";
import { dirname, join, relative, resolve, sep } from "node:path";
import { fileURLToPath } from "node:url";

/** From top to bottom: a room uses itself and the rooms after it. */
// biome-ignore format: the pages, then what they stand on
const ROOMS = [
  "admin", "menus", "bossrush", "screens",
  "online", "shell", "render3d", "render2d", "scenery", "art", "sim", "data", "i18n", "core",
];
const PAGES = new Set(ROOMS.slice(0, 4));
/** Files above all rooms; nothing imports them. */
const ROOF = new Set(["main.tsx", "routes.tsx"]);

const IMPORT = /\b(?:from\s*|import\s*(\(\s*)?)["'](\.[^"'\n]*)["']/g;

/**
 * What the files of a folder import. All paths are from that folder.
 * @typedef {Map<string, { target: string, lazy: boolean }[]>} Imports
 */

/**
 * The sentences that say what is wrong in the source folder `src`; none when all is well.
 * @param {string} src
 */
export function checkArrows(src) {
  /** @type {string[]} */
  const faults = [];
  const imports = readImports(src);
  for (const [file, targets] of imports) {
    const room = roomOf(file);
    if (!room) faults.push(`${file}: stands in no known room`);
    for (const { target, lazy } of targets) {
      const fault = room && judge(room, target, lazy);
      if (fault) faults.push(`${file} imports ${target}: ${fault}`);
    }
  }
  return [...faults, ...findCycles(imports)];
}

/**
 * The same for the folder `backend`, which uses itself and `src` beside it.
 * @param {string} backend
 */
export function checkBackendArrows(backend) {
  const imports = readImports(backend);
  const faults = [...imports].flatMap(([file, targets]) =>
    targets
      .filter(({ target }) => target.startsWith("../") && !target.startsWith("../src/"))
      .map(({ target }) => `${file} imports ${target}: it stands above the backend`),
  );
  return [...faults, ...findCycles(imports)];
}

/** @param {string} folder */
function readImports(folder) {
  /** @param {string} path */
  const slashed = (path) => path.split(sep).join("/");
  /** @type {Imports} */
  const imports = new Map();
  for (const entry of readdirSync(folder, { recursive: true, encoding: "utf8" })) {
    if (!/\.(tsx?|mjs)$/.test(entry) || entry.endsWith(".d.ts")) continue;
    const found = [...readFileSync(join(folder, entry), "utf8").matchAll(IMPORT)];
    const targets = found.map(([, lazy, path]) => ({
      target: slashed(relative(folder, resolveFile(join(folder, dirname(entry), path)))),
      lazy: lazy !== undefined,
    }));
    imports.set(slashed(entry), targets);
  }
  return imports;
}

/** @param {string} file */
function roomOf(file) {
  const room = file.split("/")[0];
  return ROOF.has(file) ? "roof" : ROOMS.includes(room) ? room : null;
}

/** @param {string} path */
function resolveFile(path) {
  const found = ["", ".ts", ".tsx"].map((ending) => path + ending);
  return found.find((file) => existsSync(file) && statSync(file).isFile()) ?? path;
}

/**
 * What is wrong with an import, if anything.
 * @param {string} room Where the import stands.
 * @param {string} target
 * @param {boolean} lazy
 */
function judge(room, target, lazy) {
  if (target.startsWith("../")) return "it stands outside of src";
  const below = roomOf(target);
  if (room === "roof") {
    return below && PAGES.has(below) && !lazy ? "pages are reached through lazy imports only" : null;
  }
  if (!below) return "it stands in no known room";
  if (below === "roof") return "nothing imports the roof";
  return ROOMS.indexOf(below) < ROOMS.indexOf(room) ? `${room} stands below ${below}` : null;
}

/** @param {Imports} imports */
function findCycles(imports) {
  /** @type {string[]} */
  const cycles = [];
  const done = new Set();
  /** @type {string[]} */
  const path = [];
  /** @param {string} file */
  const visit = (file) => {
    if (done.has(file)) return;
    const start = path.indexOf(file);
    if (start >= 0) {
      cycles.push(`circle: ${[...path.slice(start), file].join(" → ")}`);
      return;
    }
    path.push(file);
    for (const { target } of imports.get(file) ?? []) visit(target);
    path.pop();
    done.add(file);
  };
  for (const file of imports.keys()) visit(file);
  return cycles;
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const root = resolve(dirname(process.argv[1]), "..");
  const faults = [...checkArrows(join(root, "src")), ...checkBackendArrows(join(root, "backend"))];
  for (const fault of faults) console.error(fault);
  process.exitCode = faults.length > 0 ? 1 : 0;
}
