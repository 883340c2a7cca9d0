/**
 * Installs what is missing, and says nothing when all is there: the packages, and with `--tests` also the programs
 * that the tests and the drawing tools run.
 */
import { spawnSync } from "node:child_process";
import { existsSync, statSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { findPostgres } from "../backend/lab/findPostgres.mjs";
import { checkAccess } from "../backend/server/database/access.mjs";
import { findChromium } from "./programs.mjs";

const root = fileURLToPath(new URL("..", import.meta.url));

/**
 * True when the command succeeded.
 * @param {string[]} words
 */
function run(...words) {
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  // On Windows, npm is a script that only a shell can start.
  const { status } = spawnSync(words.join(" "), {
    cwd: root,
    env,
    shell: true,
    stdio: ["ignore", "ignore", "inherit"],
  });
  return status === 0;
}

/** @param {string} message */
function stop(message) {
  console.error(message);
  process.exit(1);
}

/** @param {string} file */
const changedAt = (file) => (existsSync(root + file) ? statSync(root + file).mtimeMs : 0);

if (changedAt("node_modules/.package-lock.json") < changedAt("package-lock.json")) {
  console.log("Installing the packages ...");
  try {
    checkAccess(`${root}node_modules`); // npm would advise to try again as root
  } catch (error) {
    stop(/** @type {Error} */ (error).message);
  }
  if (!run("npm", "ci", "--loglevel", "error")) stop("The packages could not be installed.");
}

if (process.argv.includes("--tests")) {
  const missing = [
    // The game's texts hold emoji, which Debian's browser cannot draw by itself.
    ...(findChromium() ? [] : ["chromium", "fonts-noto-color-emoji"]),
    ...(findPostgres() ? [] : ["postgresql"]),
  ];
  if (missing.length > 0) {
    const names = missing.join(", ");
    if (process.getuid?.() !== 0 || !existsSync("/usr/bin/apt-get")) {
      stop(`Please install ${names} (on Debian: sudo apt install ${missing.join(" ")}).`);
    }
    console.log(`Installing ${names} ...`);
    const installed =
      run("apt-get", "update") && run("apt-get", "install", "--yes", "--no-install-recommends", ...missing);
    if (!installed) stop(`${names} could not be installed.`);
  }
}
